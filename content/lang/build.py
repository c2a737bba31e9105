#!/usr/bin/env python3
"""Turns the language texts (<group>.txt: number, tab, text) into the files that the game loads.

Usage: build.py OUTPUT_FOLDER   writes <group>.js, each an array of [number, text]
"""
import json
import re
import sys
from pathlib import Path


def read_group(path):
    """The texts of one group by number. A line that can't be read ends the build."""
    texts = {}
    for number, line in enumerate(path.read_text(encoding="utf-8").split("\n"), 1):
        if not line.strip() or line.startswith("#"):
            continue
        row = re.fullmatch(r"(\d+)\t(.*)", line)
        if not row:
            sys.exit(f"{path}:{number}: expected NUMBER<TAB>TEXT")
        key = int(row[1])
        if key in texts:
            sys.exit(f"{path}:{number}: text {key} stands here twice")
        texts[key] = row[2].replace("\\n", "\n")
    return texts


def main():
    folder = Path(sys.argv[1])
    folder.mkdir(parents=True, exist_ok=True)
    groups = {path.stem: read_group(path) for path in sorted(Path(__file__).parent.glob("*.txt"))}
    for old in folder.glob("*.js"):
        if old.stem not in groups:
            old.unlink()
    for group, texts in groups.items():
        rows = ",\n".join(json.dumps(row, ensure_ascii=False) for row in sorted(texts.items()))
        (folder / f"{group}.js").write_text(f"[\n{rows}\n]\n", encoding="utf-8")


if __name__ == "__main__":
    main()
