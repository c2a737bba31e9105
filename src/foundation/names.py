#!/usr/bin/env python3
"""Makes the headers by which code names texts and result codes.

Usage: names.py LANG_FOLDER ERRORS_TSV OUTPUT_FOLDER
Writes text/<Group>.h, foundation/TextGroups.h and foundation/Errors.h; what hasn't changed keeps its date.
"""
import re
import sys
from pathlib import Path

LANG, ERRORS, OUTPUT = map(Path, sys.argv[1:])
sys.dont_write_bytecode = True
sys.path.insert(0, str(LANG))
from build import read_groups  # noqa: E402

PLACEHOLDER = re.compile(r"%[-+ #0]*\d*(?:\.\d*)?[hlqjzt]*([diusf%])")  # as Format.cpp reads them
CALENDAR = re.compile("%[YmHM]")  # a format for Func::FmtDDm, whose %d is the day


def kinds(words):
    found = [] if CALENDAR.search(words) else PLACEHOLDER.findall(words)
    return ", ".join("'s'" if kind == "s" else "'d'" for kind in found if kind != "%")


def write(name, source, include, namespace, lines):
    head = f"// Generated from {source}.\n#pragma once\n\n" + (f"#include {include}\n\n" if include else "")
    code = head + f"namespace {namespace} {{\n" + "".join(f"inline constexpr {line};\n" for line in lines) + "}\n"
    path = OUTPUT / name
    path.parent.mkdir(parents=True, exist_ok=True)
    if not path.exists() or path.read_text(encoding="utf-8") != code:
        path.write_text(code, encoding="utf-8")


def read_codes(path):
    """The result codes by name. A row that can't be read ends the build."""
    codes = {}
    for place, line in enumerate(path.read_text(encoding="utf-8").splitlines()[1:], 2):
        row = re.fullmatch(r'(\d+)\t([a-z]\w*)(\t[^\t"]+){3}', line)
        if not row or row[1] in codes.values() or row[2] in codes:
            sys.exit(f"{path}:{place}: expected CODE<TAB>name<TAB>LINE 1<TAB>NOTICE<TAB>LINE 3, no quotes, and no code or name twice")
        codes[row[2]] = row[1]
    return codes


def main():
    groups = read_groups(LANG)
    for old in OUTPUT.glob("text/*.h"):
        if old.stem not in groups:
            old.unlink()
    # The words stay out of the headers: rewording a text compiles nothing.
    for group, texts in groups.items():
        lines = [f'Phrase<{kinds(text.words)}> {text.name}{{"{group}", {text.number}}}' for text in texts]
        write(f"text/{group}.h", f"content/lang/{group}.txt", '"foundation/Phrase.h"', f"texts::{group}", lines)
    names = "".join(f'    "{group}",\n' for group in groups)
    write("foundation/TextGroups.h", "content/lang", None, "texts", [f"const char* kGroups[] = {{\n{names}}}"])
    codes = [f"int {name} = {code}" for name, code in read_codes(ERRORS).items()]
    write("foundation/Errors.h", "content/tables/errors.tsv", None, "Error", codes)


if __name__ == "__main__":
    main()
