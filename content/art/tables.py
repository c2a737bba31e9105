"""The game's tables as the game itself will read them, for pictures that show what a shop or an event gives."""
import functools
import glob
import importlib.util
import os
import pickle
import subprocess
import sys

import atlas

FOLDER = os.path.abspath(os.path.join(os.path.dirname(__file__), "../tables"))
sys.path.append(FOLDER)  # behind this folder, since both have a goods.py
SCRIPT = "import build, pickle, sys; pickle.dump(dict(build.make()), sys.stdout.buffer)"

NAMES = {4: "司机", 7: "金币", 8: "点卷", 9: "经验", 11: "宝石", 12: "蓄电池", 14: "荣誉", 16: "水晶", 26: "消费积分", 35: "绿水晶"}
ICONS = {1: "loco", 3: "part", 4: "captain", 7: "gold", 8: "token", 9: "exp", 11: "gem", 12: "battery", 16: "crystal", 26: "medal",
         32: "blueprint", 33: "trainprint", 35: "emerald"}


def source(name):
    """A module that makes some of the tables, for what the tables leave out."""
    path = f"{FOLDER}/{name}.py"
    atlas.READ.add(path)
    spec = importlib.util.spec_from_file_location(f"{name}_table", path)
    module = importlib.util.module_from_spec(spec)
    spec.loader.exec_module(module)
    return module


@functools.cache
def tables():
    """Table name -> rows, whose columns have the names of src/staticdata/tables.txt."""
    atlas.READ.update(p for kind in ("py", "tsv", "txt") for p in glob.glob(f"{FOLDER}/*.{kind}"))
    run = subprocess.run([sys.executable, "-B", "-c", SCRIPT], cwd=FOLDER, check=True, capture_output=True)
    return pickle.loads(run.stdout)


@functools.cache
def names(table):
    return {row.id: row.name for row in tables()[table]}


def short(number):
    n = int(number)
    return f"{n // 10000}万" if n >= 10000 and n % 10000 == 0 else str(n)


def items(group):
    return [row for row in tables()["Award"] if row.group == group]


def trains(group):
    """The trains among what an award group gives."""
    return [row.item for row in items(group) if row.itemType == 1]


def award(group):
    """[(picture, text)] of what an award group gives."""
    out = []
    for row in items(group):
        kind, item, amount = row.itemType, row.item, row.amount
        name = {1: names("Train"), 3: names("Part")}.get(kind, {}).get(item) or NAMES.get(kind, "奖品")
        out.append((ICONS.get(kind, "gift"), name if kind in (1, 3) else f"{name}×{short(amount)}"))
    return out


def pack(commodity):
    """The award group of a commodity that is a pack."""
    return next(row.award for row in tables()["Commodity"] if row.id == commodity)


def gift(commodity):
    """What a commodity that is a pack holds."""
    return award(pack(commodity))
