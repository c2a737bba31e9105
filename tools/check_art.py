#!/usr/bin/env python3
"""Does content/ make every picture, animation, map tile and sound that the code or the game's tables name?

Lists what is missing with the place that names it, and ends with 1 then. Nothing is drawn, so nothing need be built.
A pattern such as "captain_%d.png" needs at least one picture that fits.
"""
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
sys.path[:0] = [str(ROOT / "content" / kind) for kind in ("art", "art/sheets", "map", "sounds")]
sys.dont_write_bytecode = True

import catalogue  # noqa: E402
import sounds  # noqa: E402
import tables  # noqa: E402
import tiles  # noqa: E402

LITERAL = re.compile(r'"([\w./%{}:-]+\.(?:png|jpg))"')
AFTER_PLUS = re.compile(r"\+\s*(\([^,;]*)?$")  # what stands before the end of a name, also in "+ (a ? … : …"
JOINED = re.compile(r'"([\w/]+_)"\s*\+[^;"]*\+\s*"(\.png|\.jpg)"')
MAP_TILES = re.compile(r'"(pic/map/\w+_)"')
ANIMATION = re.compile(r'\bNewAni(?:RF)?\([^;"]*"(\w+)"')
BUTTON = re.compile(r'\bbutton\([^;"]*"([a-z]\w+)"')  # a family of frames: name_up.png, name_down.png, name_gray.png
PLACE = re.compile(r"%0?\d*l{0,2}[dus]|\{[^}]*\}")  # what a formatter fills in
# Pictures that the code names by a number of a table: name, table, column.
NUMBERED = [("sp_{}.png", "NaCargo", "id"), ("boss100_{}.png", "ProvinceNear", "bossPicture")]
NEVER_PLAYED = "depart_old"
FOLDERS = ("", "pic/", "pic/train/", "pic/carriage/")  # the tables leave some folders to the code


def named_in_code():
    """(name, place)"""
    animations = catalogue.animations()
    for path in sorted((ROOT / "src").rglob("*")):
        if path.suffix not in (".cpp", ".h", ".def"):
            continue
        text = re.sub(r"^\s*//.*$", "", path.read_text(encoding="utf-8"), flags=re.M)

        def place(match, text=text, path=path):
            return f"{path.relative_to(ROOT)}:{text.count(chr(10), 0, match.start()) + 1}"

        for match in LITERAL.finditer(text):
            before = text[text.rfind("\n", 0, match.start()) + 1:match.start()]
            yield ("{}" if AFTER_PLUS.search(before) else "") + match[1], place(match)
        for match in JOINED.finditer(text):
            yield f"{match[1]}{{}}{match[2]}", place(match)
        for match in MAP_TILES.finditer(text):
            yield match[1] + "{}.jpg", place(match)
        for match in ANIMATION.finditer(text):
            known = match[1] in animations
            yield catalogue.frame(match[1], 0) if known else f"animation {match[1]}", place(match)
        for match in BUTTON.finditer(text):
            yield match[1] + "_up.png", place(match)


def named_in_tables():
    for name, rows in tables.tables().items():
        for value in (v for row in rows if name != "Pos" for v in vars(row).values()):
            if isinstance(value, str) and value.endswith((".png", ".jpg")):
                yield value, f"table {name}"
    for name, table, column in NUMBERED:
        for row in tables.tables()[table]:
            yield name.format(getattr(row, column)), f"table {table}"
    for row in tables.tables()["Sound"]:
        if row.file != NEVER_PLAYED:
            yield f"audio/{row.file}.ogg", "table Sound"


def has(name, names):
    if not PLACE.search(name):
        return any(folder + name in names for folder in FOLDERS)
    pattern = re.compile("(.*/)?" + ".+".join(re.escape(part) for part in PLACE.split(name)))
    return any(pattern.fullmatch(n) for n in names)


def main():
    names = catalogue.names() | {f"pic/map/{tile}" for tile in tiles.names()} | {f"audio/{name}.ogg" for name in sounds.SOUNDS}
    missing = {}
    for name, place in (*named_in_code(), *named_in_tables()):
        if not has(name, names):
            missing.setdefault(name, place)
    for name, place in missing.items():
        print(f'{place}: "{name}" is not among what content/ makes')
    return 1 if missing else 0


if __name__ == "__main__":
    sys.exit(main())
