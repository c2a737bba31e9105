"""Little things to find on the map: trees, yurts, dunes, ships. They stand clear of the towns and of their names."""
import sys

import country
import numpy as np
from country import HEIGHT, NORTH, SOUTH, STEP, WIDTH, H, W
from PIL import Image, ImageFilter

sys.path.append(str(country.HERE.parent / "art"))
import kit  # noqa: E402
import land  # noqa: E402

EDGE = "#2f6b45"


def palm(p):
    p.path("M0 0 Q5 -12 2 -24").line(kit.BARK, 3.5)
    for x, y in ((-13, -20), (-9, -31), (4, -35), (15, -29), (16, -19)):
        p.path(f"M2 -25 Q{x * 0.6} {y - 5} {x} {y}").line(EDGE, 5, keep=True).line("#6cbf58", 3)


def yurt(p):
    p.shadow(0, 0, 15, 4, 0.3)
    p.path("M-12 0 V-9 H12 V0 Z").toy(kit.WHITE, kit.SLATE, 1.6)
    p.path("M-14 -8 Q0 -23 14 -8 Z").toy("#f3ead6", kit.SLATE, 1.6)
    p.rect(-3, -8, 6, 8, 1).fill(kit.ORANGE)


def camel(p):
    p.shadow(0, 0, 14, 3, 0.25)
    p.path("M-8 0 V-9 M-4 0 V-9 M5 0 V-9 M9 0 V-9").line("#a8733f", 2.4)
    p.path("M-11 -8 Q-10 -20 -5 -14 Q-2 -10 1 -14 Q6 -20 9 -12 Q13 -10 13 -19 L19 -19 L18 -15 L16 -15 Q17 -5 8 -6 H-9 Z").toy("#cf9a5a", "#7d5226", 1.5)


def dunes(p):
    for x, y in ((-12, 0), (6, -6), (14, 4)):
        p.path(f"M{x - 11} {y} Q{x - 2} {y - 9} {x + 3} {y - 7} Q{x + 4} {y - 3} {x + 13} {y}").line(kit.alpha("#b98645", 0.7), 1.8)


def boat(p):
    p.path("M-17 -6 H17 L12 3 H-12 Z").toy(kit.RED, kit.INK, 1.8)
    p.path("M-1 -8 V-31 L-14 -9 Z").toy(kit.WHITE, kit.INK, 1.8)
    p.path("M2 -8 V-27 L13 -9 Z").toy(kit.GOLD, kit.INK, 1.8)
    waves(p, 6)


def whale(p):
    p.path("M-16 2 Q-16 -12 0 -12 Q12 -12 15 -3 Q19 -3 20 -12 Q15 -14 14 -18 Q20 -18 22 -15 Q25 -18 30 -17 Q29 -12 23 -11 Q24 2 12 3 Z").toy(kit.BLUE, kit.INK, 1.8)
    p.disc(-9, -4, 1.6).fill(kit.WHITE)
    p.path("M-5 -14 Q-6 -22 -11 -22 M-5 -14 Q-4 -22 1 -22").line(kit.WHITE, 2)
    waves(p, 5)


def waves(p, y=0):
    for x in (-16, 0, 16):
        p.path(f"M{x - 7} {y} Q{x - 3} {y - 4} {x} {y} Q{x + 3} {y + 4} {x + 7} {y}").line(kit.alpha(kit.WHITE, 0.75), 1.8)


def grove(kind, *colours):
    def draw(p):
        for i, (x, y, s) in enumerate(((-9, -5, 24), (9, -3, 27), (-1, 2, 30))):
            land.tree(p, x, y, s, kind, colours[i % len(colours)])
    return draw


KINDS = {"fir": grove(1, "#3f8f63", "#4c9e6b"), "tree": grove(0, "#5cb052", "#74bf5c"), "poplar": grove(2, "#8cc152", "#9dcb62"),
         "palm": palm, "yurt": yurt, "camel": camel, "dunes": dunes, "boat": boat, "whale": whale, "waves": waves}


def choose(f, north, luck):
    """What stands at a place with these fields, if anything."""
    if f["sea"] > 0.5:
        return "boat" if luck < 0.012 else "whale" if luck < 0.018 else "waves" if luck < 0.2 else None
    if f["sea"] > 0 or f["height"] > 3000 or f["rough"] > 0.45:
        return None
    if f["dry"] > 0.8:
        return "camel" if luck < 0.03 else "dunes" if luck < 0.4 else None
    if f["dry"] > 0.3:
        return "yurt" if luck < 0.05 and north > 41 else None
    if luck > f["wood"] * 1.2 - 0.08:
        return None
    return "palm" if north < 23 else "fir" if north > 47 else "poplar" if luck < 0.08 else "tree"


def places(fields, water, towns, cell=(110, 90)):
    """[(x, y, kind)] from north to south. water: picture of the rivers and lakes."""
    water = np.asarray(Image.fromarray(water).filter(ImageFilter.MaxFilter(11)))
    chance = np.random.default_rng(9)
    found = []
    for y0 in range(0, HEIGHT - cell[1], cell[1]):
        near = [(t.x, t.y) for t in towns if abs(t.y - y0) < 200]
        for x0 in range(0, WIDTH - cell[0], cell[0]):
            x, y, luck = x0 + chance.random() * cell[0], y0 + chance.random() * cell[1], chance.random()
            at = min(int(y) // STEP, H - 1), min(int(x) // STEP, W - 1)
            kind = choose({k: float(v[at]) for k, v in fields.items()}, NORTH - y * (NORTH - SOUTH) / HEIGHT, luck)
            if kind and not water[at] and not any(-70 < x - a < 130 and -60 < y - b < 75 for a, b in near):
                found.append((x, y, kind))
    return sorted(found, key=lambda c: c[1])


def draw(found, top, h):
    """Picture of a strip of the map, wide as the map, premultiplied."""
    pen = kit.Pen(WIDTH + 1, h + 1)
    for x, y, kind in found:
        if top - 20 < y < top + h + 60:
            with pen.at(x + 1, y - top + 1):
                KINDS[kind](pen)
    pen.surface.flush()
    return np.ndarray((pen.h, pen.surface.get_stride() // 4, 4), np.uint8, pen.surface.get_data())
