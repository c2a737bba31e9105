// How the list of a record's fields is read, written and printed. Only the generated sources include this.
#pragma once

#include <vector>

#include "base/Log.h"
#include "foundation/BigNum.h"
#include "foundation/OneLine.h"
#include "net/Codec.h"
#include "net/Handlers.h"
#include "net/Messages.h"

/// Generated for every record: each(io, record) names its fields in wire order, kLeast is its smallest size.
template <class R>
struct Fields;

template <class... R>
struct RecordTypes {};

struct FieldReader {
    WireReader& in;
    bool oneLine = false;  // for texts: what other people have written

    void u8(const char*, int& v) { v = in.u8(); }
    void u16(const char*, int& v) { v = in.u16(); }
    void i32(const char*, int& v) { v = in.i32(); }
    void f64(const char*, double& v) { v = in.f64(); }
    void str(const char* name, std::string& v) {
        in.text(v);
        if (oneLine && *name != '!') makeOneLine(v);
    }
    void big(const char*, BigNum& v) { in.big(v); }
    template <class R>
    void one(const char*, R& record) {
        Fields<R>::each(*this, record);
    }
    template <class R>
    void list(const char*, std::vector<R>& records) {
        records.clear();
        records.resize(in.count(Fields<R>::kLeast));
        for (R& record : records) Fields<R>::each(*this, record);
    }
};

/// Reads the outermost fields of a kept record, for as long as there are any.
struct OlderFieldReader {
    FieldReader all;

    void u8(const char* name, int& v) {
        if (all.in.left()) all.u8(name, v);
    }
    void u16(const char* name, int& v) {
        if (all.in.left()) all.u16(name, v);
    }
    void i32(const char* name, int& v) {
        if (all.in.left()) all.i32(name, v);
    }
    void f64(const char* name, double& v) {
        if (all.in.left()) all.f64(name, v);
    }
    void str(const char* name, std::string& v) {
        if (all.in.left()) all.str(name, v);
    }
    void big(const char* name, BigNum& v) {
        if (all.in.left()) all.big(name, v);
    }
    void one(const char* name, auto& record) {
        if (all.in.left()) all.one(name, record);
    }
    void list(const char* name, auto& records) {
        if (all.in.left()) all.list(name, records);
    }
};

struct FieldWriter {
    WireWriter& out;

    void u8(const char*, int v) { out.u8(v); }
    void u16(const char*, int v) { out.u16(v); }
    void i32(const char*, int v) { out.i32(v); }
    void f64(const char*, double v) { out.f64(v); }
    void str(const char*, const std::string& v) { out.text(v); }
    void big(const char*, const BigNum& v) { out.text(v.toBigIntStr()); }
    template <class R>
    void one(const char*, const R& record) {
        Fields<R>::each(*this, record);
    }
    template <class R>
    void list(const char*, const std::vector<R>& records) {
        out.count(records.size());
        for (const R& record : records) {
            if (out.tooLong()) break;
            out.room();
            Fields<R>::each(*this, record);
        }
        out.room();
    }
};

struct FieldPrinter {
    std::string& out;

    void u8(const char* name, int v) { i32(name, v); }
    void u16(const char* name, int v) { i32(name, v); }
    void i32(const char* name, int v);
    void f64(const char* name, double v);
    void str(const char* name, const std::string& v);
    void big(const char* name, const BigNum& v);
    template <class R>
    void one(const char* name, const R& record) {
        value(name, "{");
        Fields<R>::each(*this, record);
        out += '}';
    }
    template <class R>
    void list(const char* name, const std::vector<R>& records) {
        value(name, "[");
        for (const R& record : records) {
            out += '{';
            Fields<R>::each(*this, record);
            out += '}';
        }
        out += ']';
    }
    void value(const char* name, std::string_view text);  // a name that begins with "!" is a secret's
};

void logTooLong(const char* name);

template <class M>
bool writeFrame(WireWriter& out, const M& message) {
    static_assert(kFrameHeader + Fields<M>::kLeast <= WireWriter::kSpare);
    out.beginFrame(M::kId);
    FieldWriter io{out};
    Fields<M>::each(io, message);
    if (out.endFrame()) return true;
    logTooLong(M::kName);
    return false;
}

template <class M>
concept IsRequest = requires { typename M::Reply; };

/// What a game's server brings, save for what goes on to a platform as it is. Requests a server judges
/// itself.
template <class M>
constexpr bool kWrittenByPlayers =
    std::string_view(M::kName).starts_with("CG") && !IsRequest<M> &&
    !std::is_same_v<M, CGPeluOrderOptDataRes> && !std::is_same_v<M, CGThirdBuyRes>;

template <class M>
bool readBody(WireReader body, M& message) {
    FieldReader io{body, kWrittenByPlayers<M>};
    Fields<M>::each(io, message);
    return body.ok();
}

template <class R>
bool writeRecord(WireWriter& out, const R& record) {
    static_assert(Fields<R>::kLeast <= WireWriter::kSpare);
    out.beginRecord();
    FieldWriter io{out};
    Fields<R>::each(io, record);
    return !out.tooLong();
}

template <class R>
bool readRecord(WireReader bytes, R& record) {
    OlderFieldReader io{{bytes}};
    Fields<R>::each(io, record);
    return bytes.ok() && !bytes.left();
}

template <class M>
[[gnu::cold]] std::string describe(const M& message) {
    std::string text = M::kName;
    FieldPrinter io{text};
    Fields<M>::each(io, message);
    return text;
}

template <class M>
[[gnu::cold]] std::string describeBody(WireReader body) {
    M message;
    return readBody(body, message) ? describe(message) : std::string(M::kName) + " (cut short)";
}

template <class M, class Handler>
void deliver(Handler& handler, WireReader body) {
    M message;
    if (!readBody(body, message)) return log(std::string(M::kName) + " is cut short and was dropped");
    if (!handler.onAny({M::kId, M::kName, &message})) handler.on(message);
}
