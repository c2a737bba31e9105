"""The property lists beside the pictures: animations, design resolutions, and where things stand on trains."""
import glob
import importlib
import os

from atlas import plist


def animation(name, count, delay):
    first = 0 if name == "sj" else 1  # the one animation that starts at 0000
    return {"frames": [f"{name}{k + first:04}.png" for k in range(count)], "delay": delay, "loops": 1}


def build(assets):
    lists = {"ani_loading": {}, "ani": {}}
    for path in sorted(glob.glob(os.path.dirname(__file__) + "/*.py")):
        name = os.path.basename(path)[:-3]
        module = importlib.import_module(name)
        target = lists["ani_loading" if name == "loading" else "ani"]
        target.update({n: animation(n, *a) for n, a in getattr(module, "ANIMATIONS", {}).items()})
    lists["resolutions"] = {}  # every screen takes the design size of its shape
    os.makedirs(f"{assets}/ui", exist_ok=True)
    for name, value in lists.items():
        with open(f"{assets}/ui/{name}.plist", "w", encoding="utf8") as f:
            f.write(plist(value))
