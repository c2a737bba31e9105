"""What there is to draw, by name, without drawing any of it."""
import glob
import importlib
import os

import kit


def modules():
    """(name, module) of every sheet but the lists, which are made from the others."""
    for path in sorted(glob.glob(os.path.join(os.path.dirname(__file__), "sheets/*.py"))):
        name = os.path.basename(path)[:-3]
        if name != "lists":
            yield name, importlib.import_module(name)


def names():
    """Every frame and picture file that the game can ask for."""
    found = set()
    for _, module in modules():
        for sheet in vars(module).values():
            if isinstance(sheet, kit.Sheet):
                found |= set(sheet.frames)
    return found


def frame(animation, number):
    first = 0 if animation == "sj" else 1  # the one animation that starts at 0000
    return f"{animation}{number + first:04}.png"


def animations(loading=None):
    """Name -> (number of frames, seconds of each); only those of the start screen, only the others, or all."""
    found = {}
    for name, module in modules():
        if loading is None or loading == (name == "loading"):
            found |= getattr(module, "ANIMATIONS", {})
    return found
