#!/usr/bin/env python3
"""generate.py FOLDER makes C++ from tables.txt: for each table its record, its holder and how a row is loaded."""
import itertools
import re
import sys
from pathlib import Path

sys.dont_write_bytecode = True
from schema import PLAIN, RECORDS, TABLES  # noqa: E402

HEAD = "// Generated from tables.txt, which says what the columns mean.\n"
TYPES = {"int": "int", "long": "int64_t", "text": "std::string"}
READS = {"int": "static_cast<int>(cells[{}].number)", "long": "cells[{}].number", "text": "cells[{}].text"}


def type_of(layout):
    return f"Static{layout.name}Bean" if layout.holder else f"Static{layout.name}"


def record(layout):
    # A table's members are constant, so that nobody changes a row through the pointer that a look-up gives.
    lines = [f"struct {type_of(layout)} {{"]
    for column in layout.columns:
        kind = TYPES.get(column.type) or type_of(column.type)
        if column.count:
            kind = f"std::array<{kind}, {column.count}>"
        if column.name != "_":
            lines.append(f"    {'const ' if layout.holder else ''}{kind} {column.name}{{}};")
    return "\n".join(lines) + "\n};\n"


def initialiser(layout, places):
    values = []
    for column in layout.columns:
        each = [READS[column.type].format(next(places)) if column.type in PLAIN else initialiser(column.type, places)
                for _ in range(column.count or 1)]
        if column.name != "_":
            values.append("{{" + ", ".join(each) + "}}" if column.count else each[0])
    return "{" + ", ".join(values) + "}"


def loader(table):
    key = "list" if table.holder == "FourLists" else re.sub(r"[a-zA-Z]\w*", r"int64_t{row->\g<0>}", table.key)
    return f"""{{"{table.name}", "{table.types()}", {str(table.holder == "FourLists").lower()},
 [](Store& store, const StaticCell* cells, [[maybe_unused]] unsigned list) {{
     auto* row = store.keep(new {type_of(table)}{initialiser(table, itertools.count())});
     add(row, store.{table.name}{key and ", " + key});
 }}}},
"""


def main():
    folder = Path(sys.argv[1])
    folder.mkdir(parents=True, exist_ok=True)
    files = {
        "Records.h": "#pragma once\n\n#include <array>\n#include <cstdint>\n#include <string>\n\n"
                     + "\n".join(map(record, [*RECORDS.values(), *TABLES.values()])),
        "Holders.inc": "".join(f"{table.holder}<{type_of(table)}> {name};\n" for name, table in TABLES.items()),
        "Loaders.inc": "".join(map(loader, TABLES.values())),
    }
    for name, text in files.items():
        # A new comment in the schema doesn't make the whole game compile again.
        if not (folder / name).exists() or (folder / name).read_text() != HEAD + text:
            (folder / name).write_text(HEAD + text)


if __name__ == "__main__":
    main()
