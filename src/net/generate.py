#!/usr/bin/env python3
"""Makes the message records, their codec and the handler interfaces from messages.txt.

usage: generate.py messages.txt FOLDER
       generate.py messages.txt FOLDER state.txt [Area.txt ...]
           records of a server's own, which may hold messages: State.h, records/Area.h, StateFields.h, State.cpp
"""
import os
import re
import sys
import zlib

SIZES = {"u8": 1, "u16": 2, "i32": 4, "f64": 8, "str": 2, "big": 2}
TYPES = {"u8": "int", "u16": "int", "i32": "int", "f64": "double", "str": "std::string", "big": "BigNum"}
CODEC_PARTS = 6  # sources that compile side by side
NOTE = "// Generated from messages.txt.\n"


class Record:
    LINE = re.compile(r"(?:(\d+) (?=C[GL]))?([A-Za-z]\w*)(?: (\((?:unsent|ignored)\)))?((?: \w+:(?:\w+|\[\w+\])!?)*)(?: -> (\w+))?")

    def __init__(self, text, place):
        parts = self.LINE.fullmatch(text)
        if not parts:
            sys.exit(f"{place}: expected [ID] Name [(unsent)|(ignored)] Field:type ... [-> Reply]")
        id_, self.name, self.mark, fields, self.reply = parts.groups()
        self.place = place
        self.id = int(id_) if id_ else None
        self.fields = [Field(word) for word in fields.split()]
        self.request = self.name.endswith("Req")
        self.protocol = self.name[:2]


class Field:
    def __init__(self, word):
        self.name, type_ = word.split(":")
        self.secret = type_.endswith("!")
        type_ = type_.rstrip("!")
        self.list = type_.startswith("[")
        self.type = type_.strip("[]")
        self.record = None if self.type in TYPES else self.type

    def member(self):
        held = TYPES.get(self.type, self.type)
        zero = " = 0" if held in ("int", "double") and not self.list else ""
        return f"    {f'std::vector<{held}>' if self.list else held} {self.name}{zero};\n"

    def visit(self):
        how = "list" if self.list else "one" if self.record else self.type
        return f'a.{how}("{"!" if self.secret else ""}{self.name}", r.{self.name});'


def read(path):
    """A file's records; an indented line continues the one above."""
    lines = []
    with open(path, encoding="utf-8") as file:
        for number, line in enumerate(file, 1):
            if line.startswith(" ") and line.strip() and lines:
                lines[-1][0] += " " + " ".join(line.split())
            elif line.strip() and not line.startswith("#"):
                lines.append([" ".join(line.split()), f"{path}:{number}"])
    return [Record(*line) for line in lines]


def load(*paths):
    """All records, in their order and by name. What doesn't fit together ends the build."""
    records = [record for path in paths for record in read(path)]
    by_name, next_id = {}, {"CG": 101, "CL": 101}
    for r in records:
        if by_name.setdefault(r.name, r) is not r:
            sys.exit(f"{r.place}: {r.name} stands in {by_name[r.name].place} already")
        if r.id:
            if r.id != next_id.get(r.protocol):
                sys.exit(f"{r.place}: expected id {next_id.get(r.protocol)} for {r.name}: ids follow each other")
            next_id[r.protocol] += 1
    for r in records:
        reply = r.reply or (r.name[:-3] + "Res" if r.request else "none")
        if reply != "none" and reply not in by_name:
            sys.exit(f'{r.place}: expected a message {reply}, which answers {r.name}, or another one behind "->"')
        r.reply = by_name.get(reply)
        for f in r.fields:
            if f.record and f.record not in by_name:
                sys.exit(f"{r.place}: {f.name} has the type {f.type}, which is neither a number, a text nor a record")
    return records, by_name


def inner_first(records, by_name):
    """The order in which the records can be defined."""
    done = {}

    def add(r):
        if r.name not in done:
            for f in r.fields:
                if f.record:
                    add(by_name[f.record])
            done[r.name] = r

    for r in records:
        add(r)
    return list(done.values())


def least_size(r, by_name):
    return sum(2 if f.list else least_size(by_name[f.record], by_name) if f.record else SIZES[f.type]
               for f in r.fields)


def struct(r, named):
    out = f"\nstruct {r.name} {{\n"
    if r.id:
        out += f"    static constexpr int kId = {r.id};\n"
    if named:
        out += f'    static constexpr const char* kName = "{r.name}";\n'
    if r.request:
        out += f"    using Reply = {'struct ' + r.reply.name if r.reply else 'void'};\n"
    return out + "".join(f.member() for f in r.fields) + "};\n"


def messages_h(records, by_name):
    out = NOTE + """#pragma once

#include <string>
#include <vector>

#include "foundation/BigNum.h"
"""
    out += "".join(struct(r, named=r.id) for r in inner_first(records, by_name))
    return out + """
/// The record that answers a request; void when nothing does.
template <class Req>
using ReplyOf = typename Req::Reply;

/// A reply's result: 0 is success. Replies without one always succeed.
template <class M>
int resultOf(const M& message) {
    if constexpr (requires { message.Res; }) return message.Res;
    else if constexpr (requires { message.ErrCode; }) return message.ErrCode;
    else if constexpr (requires { message.ErrorCode; }) return message.ErrorCode;
    else return 0;
}
"""


def handlers_h(messages):
    out = NOTE + """// One handler for each message of a server; a class overrides those that it cares for. The record is the
// handler's to take apart. Light to include: the records themselves are in net/Messages.h.
#pragma once

/// A message whose kind is asked for: any.as<CGBuyItemRes>() is the record, or null.
struct AnyMessage {
    int id;
    const char* name;
    void* record;
    template <class M>
    M* as() const {
        return id == M::kId ? static_cast<M*>(record) : nullptr;
    }
};
"""
    for protocol in "CG", "CL":
        here = [r for r in messages if r.protocol == protocol and not r.request]
        out += "\n" + "".join(f"struct {r.name};\n" for r in here)
        out += f"""
class {protocol}IMsgDispatch {{
public:
    virtual ~{protocol}IMsgDispatch();
    /// Sees each message before its own handler does; true: that was all.
    virtual bool onAny(const AnyMessage&) {{ return false; }}
"""
        out += "".join(f"    virtual void on({r.name}&) {{}}\n" for r in here) + "};\n"
    return out


def fields_h(records, by_name, includes=("net/RecordIo.h",)):
    out = NOTE + "#pragma once\n\n" + "".join(f'#include "{file}"\n' for file in includes)
    for r in records:
        out += f"""
template <>
struct Fields<{r.name}> {{
    static constexpr size_t kLeast = {least_size(r, by_name)};
    template <class A, class R>
    static void each([[maybe_unused]] A& a, [[maybe_unused]] R& r) {{
        {" ".join(f.visit() for f in r.fields)}
    }}
}};
"""
    return out


def types(name, records):
    """For a test that goes through all of them."""
    return f"\nusing {name} = RecordTypes<\n    " + ",\n    ".join(r.name for r in records) + ">;\n"


def layout(r, by_name):
    """What the bytes of a record are, and mean."""
    return "(" + ",".join(f.name + "*" * f.list + (layout(by_name[f.record], by_name) if f.record else f.type)
                          for f in r.fields) + ")"


def state(records, by_name, schemas):
    """A header for each schema, so that an area's new record rebuilds only that area."""
    own = [r for r in inner_first(records, by_name) if r.protocol not in ("CG", "CL")]
    files = {}
    for schema in schemas:
        area = os.path.basename(schema)[:-len(".txt")]
        names = {line.split()[0] for line in open(schema, encoding="utf-8") if line[0].isalpha()}
        name, below = ("State.h", "net/Messages.h") if not files else (f"records/{area}.h", "server/State.h")
        files[name] = (NOTE.replace("messages", area) + f'#pragma once\n\n#include "{below}"\n' +
                       "".join(struct(r, named=True) for r in own if r.name in names))
    inner = {f.record for r in own for f in r.fields}
    files["StateFields.h"] = (fields_h(own, by_name, ["net/MessageFields.h", *(f"server/{name}" for name in files)]) +
                              types("SavedRecords", (r for r in own if r.name not in inner)))
    code = NOTE + '#include "server/StateFields.h"\n#include "server/WorldFile.h"\n\n'
    for r in own:
        code += f"template bool writeRecord(WireWriter&, const {r.name}&);\n"
        code += f"template bool readRecord(WireReader, {r.name}&);\n"
    saved = "".join(sorted(r.name + layout(r, by_name) for r in own))
    format_ = "0x%08x" % (zlib.crc32(saved.encode()) & 0x7fffffff)  # older games look whether it is greater
    formats = os.path.join(os.path.dirname(schemas[0]), "WorldFormats.h")
    if f"{format_}}}" not in open(formats, encoding="utf-8").read():
        sys.exit(f"{formats}: a saved record has changed. When it is new, only calls a field otherwise, or has grown at its end "
                 f"and stands in no other: add {format_} as the last format. Else older worlds are lost: see The saved world in "
                 "docs/server.md")
    code += "\nbool isReadable(std::string_view kind, std::string_view bytes) {\n"
    for r in own:
        code += f'    if (kind == "{r.name}") {{ {r.name} record; return readRecord(WireReader(bytes), record); }}\n'
    code += "    return true;\n}\n"
    return files | {"State.cpp": code}


def codec_cpp(messages):
    out = NOTE + '#include "net/MessageFields.h"\n\n'
    for r in messages:
        out += f"template bool writeFrame(WireWriter&, const {r.name}&);\n"
        out += f"template bool readBody(WireReader, {r.name}&);\n"
        out += f"template std::string describe(const {r.name}&);\n"
        out += f"template std::string describeBody<{r.name}>(WireReader);\n"
        if not r.request:
            out += f"template void deliver<{r.name}>({r.protocol}IMsgDispatch&, WireReader);\n"
    return out


def dispatch_cpp(messages, by_name):
    out = NOTE + """#include <string>

#include "base/Log.h"
#include "net/Codec.h"
#include "net/Handlers.h"
#include "net/Messages.h"

template <class M>
std::string describeBody(WireReader body);
template <class M, class Handler>
void deliver(Handler& handler, WireReader body);

namespace {
template <class M>
constexpr MessageInfo info(int reply, size_t least, bool sentByClient) {
    return {M::kId, M::kName, reply, least, sentByClient, describeBody<M>};
}
"""
    for protocol in "CG", "CL":
        here = [r for r in messages if r.protocol == protocol]
        out += f"\nconstexpr MessageInfo k{protocol}[] = {{\n"
        for r in here:
            sent = "true" if r.request and not r.mark else "false"
            out += f"    info<{r.name}>({r.reply.id if r.reply else 0}, {least_size(r, by_name)}, {sent}),\n"
        out += "};\n"
    out += """}  // namespace

std::span<const MessageInfo> allMessages(Protocol protocol) {
    return protocol == Protocol::Game ? std::span(kCG) : std::span<const MessageInfo>(kCL);
}

const MessageInfo* messageInfo(Protocol protocol, int id) {
    const auto all = allMessages(protocol);
    const auto index = static_cast<size_t>(id - 101);
    return index < all.size() ? &all[index] : nullptr;
}
"""
    for protocol in "CG", "CL":
        out += f"""
{protocol}IMsgDispatch::~{protocol}IMsgDispatch() = default;

void dispatch({protocol}IMsgDispatch& handler, int id, WireReader body) {{
    switch (id) {{
"""
        for r in messages:
            if r.protocol == protocol and not r.request:
                out += f"        case {r.id}: return deliver<{r.name}>(handler, body);\n"
        out += '    }\n    log("Unknown message " + std::to_string(id) + " dropped");\n}\n'
    return out


def all_files(records, by_name):
    messages = [r for r in records if r.id]
    files = {
        "Messages.h": messages_h(records, by_name),
        "Handlers.h": handlers_h(messages),
        "MessageFields.h": fields_h(records, by_name) + types("ServerMessages", (r for r in messages if not r.request)),
        "Dispatch.cpp": dispatch_cpp(messages, by_name),
    }
    for part in range(CODEC_PARTS):
        files[f"Codec{part}.cpp"] = codec_cpp(messages[part::CODEC_PARTS])
    return files


def main():
    schema, folder, *own = sys.argv[1:]
    records, by_name = load(schema, *own)
    for name, text in (state(records, by_name, own) if own else all_files(records, by_name)).items():
        path = os.path.join(folder, name)
        os.makedirs(os.path.dirname(path), exist_ok=True)
        if os.path.exists(path) and open(path, encoding="utf-8").read() == text:
            continue
        with open(path, "w", encoding="utf-8") as file:
            file.write(text)


if __name__ == "__main__":
    main()
