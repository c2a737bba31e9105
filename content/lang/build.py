#!/usr/bin/env python3
"""Turns the language texts (<group>.txt: number, tab, name, tab, text) into the files that the game loads.

The files know a text by its number, the code by its name (src/foundation/names.py).

Usage: build.py OUTPUT_FOLDER   writes <group>.js, each an array of [number, text]
"""
import json
import re
import sys
from collections import namedtuple
from pathlib import Path

Text = namedtuple("Text", "number name words")


def read_group(path):
    """The texts of one group in the order of their numbers. A line that can't be read ends the build."""
    texts, taken = [], set()
    for place, line in enumerate(path.read_text(encoding="utf-8").split("\n"), 1):
        if not line.strip() or line.startswith("#"):
            continue
        row = re.fullmatch(r"(\d+)\t([a-z][A-Za-z0-9]*)\t(.*)", line)
        if not row:
            sys.exit(f"{path}:{place}: expected NUMBER<TAB>nameInCamelCase<TAB>TEXT")
        text = Text(int(row[1]), row[2], row[3].replace("\\n", "\n"))
        for key in (text.number, text.name):
            if key in taken:
                sys.exit(f"{path}:{place}: text {key} stands here twice")
            taken.add(key)
        texts.append(text)
    if not texts:
        sys.exit(f"{path}: no texts")
    return sorted(texts)


def read_groups(folder):
    return {path.stem: read_group(path) for path in sorted(folder.glob("*.txt"))}


def main():
    folder = Path(sys.argv[1])
    folder.mkdir(parents=True, exist_ok=True)
    groups = read_groups(Path(__file__).parent)
    for old in folder.glob("*.js"):
        if old.stem not in groups:
            old.unlink()
    for group, texts in groups.items():
        rows = ",\n".join(json.dumps([text.number, text.words], ensure_ascii=False) for text in texts)
        (folder / f"{group}.js").write_text(f"[\n{rows}\n]\n", encoding="utf-8")


if __name__ == "__main__":
    main()
