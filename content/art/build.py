"""Draws the game's pictures: build.py SHEET ASSETS [DEPFILE STAMP] makes all that sheets/SHEET.py describes.

`build.py contact ASSETS FOLDER` lays out every frame and picture that was made, for looking at them.
"""
import glob
import importlib
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, HERE + "/sheets"]
sys.dont_write_bytecode = True

import atlas  # noqa: E402
import kit  # noqa: E402


def make(name, assets):
    module = importlib.import_module(name)
    for sheet in [value for value in vars(module).values() if isinstance(value, kit.Sheet)]:
        kit.Pen.SHARPNESS = sheet.sharpness
        if isinstance(sheet, kit.Pictures):
            for path, draw in sheet.frames.items():
                atlas.save(draw(), f"{assets}/{path}")
        else:
            os.makedirs(f"{assets}/ui", exist_ok=True)
            atlas.build(sheet.name, sheet, f"{assets}/ui")
    if hasattr(module, "build"):  # lists write their own files
        module.build(assets)


def sources():
    """What this run was made from."""
    files = {getattr(m, "__file__", None) or "" for m in list(sys.modules.values())}
    return sorted(f for f in files | atlas.READ if f.startswith(os.path.dirname(os.path.dirname(HERE))))


def main():
    name, assets = sys.argv[1:3]
    if name == "contact":
        atlas.contact(assets, sys.argv[3])
        return
    make(name, assets)
    if len(sys.argv) > 4:
        depfile, stamp = sys.argv[3:5]
        with open(depfile, "w", encoding="utf8") as f:
            f.write(f"{stamp}: " + " ".join(s.replace(" ", "\\ ") for s in sources()) + "\n")
        open(stamp, "w").close()


if __name__ == "__main__":
    main()
