"""The figures of promises.txt, for the pages and pictures that name them.

promises.py HEADER writes them for the server.
"""
import re
import sys
from pathlib import Path

from slips import reading

SOURCE = Path(__file__).with_suffix(".txt")


def read():
    """(name, names of its figures, value) of each line."""
    for line in SOURCE.read_text(encoding="utf-8").splitlines():
        if not line or line.startswith("#"):
            continue
        with reading(f"promises.txt, {line}"):
            head, mark, figures = re.split("([:=])", line)
            name, *fields = head.split()
            rows = [tuple(map(int, row.split())) for row in figures.split(",")]
        yield name, fields, rows if fields else rows[0][0] if mark == "=" else [row[0] for row in rows]


PROMISES = {name: value for name, _, value in read()}


def filled(text):
    """With the figures in place of {kName[0]} and the like."""
    return re.sub(r"\{(.+?)\}", lambda found: str(eval(found[1], None, PROMISES)), text)


def header():
    yield "// Generated from content/tables/promises.txt.\n#pragma once\n\nnamespace promised {"
    for name, fields, value in read():
        kind = name[1:] if fields else "int"
        if fields:
            yield f"struct {kind} {{\n    int {', '.join(fields)};\n}};"
        braces = str(value).translate(str.maketrans("[(])", "{{}}"))
        yield f"inline constexpr {kind} {name}{'[]' if isinstance(value, list) else ''} = {braces};"
    yield "}"


if __name__ == "__main__":
    Path(sys.argv[1]).write_text("\n".join(header()) + "\n", encoding="utf-8")
