#include "net/RecordIo.h"

#include <cstdio>

void FieldPrinter::value(const char* name, std::string_view text) {
    const bool secret = *name == '!';
    if (!out.ends_with('{')) out += ' ';
    out += secret ? name + 1 : name;
    out += '=';
    out += secret ? "***" : text;
}

void FieldPrinter::i32(const char* name, int v) { value(name, std::to_string(v)); }

void FieldPrinter::big(const char* name, const BigNum& v) { value(name, v.toBigIntStr()); }

void FieldPrinter::f64(const char* name, double v) {
    char text[32];
    std::snprintf(text, sizeof text, "%.16g", v);
    value(name, text);
}

void FieldPrinter::str(const char* name, const std::string& v) {
    std::string quoted = '"' + v + '"';
    for (char& c : quoted) {
        if (static_cast<unsigned char>(c) < ' ') c = '?';  // a player's name can't begin a log line
    }
    value(name, quoted);
}

void logTooLong(const char* name) { log(std::string(name) + " is too long for a frame and was not sent"); }
