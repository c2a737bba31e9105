"""What stands on the map: mountains, and little things to find: trees, yurts, dunes, ships.

All of it keeps clear of the towns and of their names.
"""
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


def yak(p):
    p.shadow(0, 0, 14, 3, 0.25)
    p.path("M-8 0 V-7 M-3 0 V-7 M5 0 V-7 M9 0 V-7").line("#3d2c28", 2.6)
    p.path("M-14 -5 Q-15 -18 -4 -19 Q4 -23 10 -18 L17 -15 L17 -9 L11 -9 Q10 -3 4 -4 L-8 -3 Z").toy("#7b5a4c", "#3d2c28", 1.6)
    p.path("M13 -17 Q17 -19 16 -24").line(kit.CREAM, 2)


def grass(p):
    for x, y in ((-10, 0), (3, -5), (12, 3)):
        p.path(f"M{x} {y} l-4 -6 M{x} {y} v-8 M{x} {y} l4 -6").line(kit.alpha("#6f8f4a", 0.75), 1.7)


def dunes(p):
    for x, y in ((-12, 0), (6, -6), (14, 4)):
        p.path(f"M{x - 11} {y} Q{x - 2} {y - 9} {x + 3} {y - 7} Q{x + 4} {y - 3} {x + 13} {y}").line(kit.alpha("#b98645", 0.7), 1.8)


def field(ground, rows):
    def draw(p):
        for x, y, w in ((-24, -2, 24), (2, -2, 20), (-17, -15, 34)):
            p.poly((x, y), (x + 8, y - 11), (x + 8 + w, y - 11), (x + w, y)).fill(ground, keep=True).line(kit.alpha(EDGE, 0.45), 1.4)
            for k in range(4, w, 5):
                p.path(f"M{x + k} {y - 1.5} l6 -8").line(rows, 1.5)
    return draw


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


def hill(p, _, ground, d):
    """Round and wooded."""
    top, foot, edge = kit.mix(ground, "#62b650", 0.7), kit.mix(ground, "#7cc25c", 0.4), kit.mix(ground, "#2f7a45", 0.75)
    w, h = d.uniform(46, 70), d.uniform(38, 62)
    x = d.uniform(-0.15, 0.15) * w
    p.path(f"M{-w} 0 C{-w * 0.75} {-h * 0.55} {x - w * 0.45} {-h} {x} {-h} C{x + w * 0.45} {-h} {w * 0.75} {-h * 0.55} {w} 0")
    p.fill(fading(h, kit.light(top, 0.25), top, foot), keep=True).line(fading(h, edge, edge, edge), 2)
    p.path(f"M{x + w * 0.1} {-h} C{x + w * 0.5} {-h} {w * 0.75} {-h * 0.55} {w} 0 H{w * 0.35} C{w * 0.5} {-h * 0.4} {x + w * 0.3} {-h * 0.8} {x + w * 0.1} {-h} Z")
    p.fill(fading(h, kit.alpha(edge, 0.35), kit.alpha(edge, 0.3), edge))
    for k in range(5):
        a = d.uniform(-0.55, 0.45)
        land.tree(p, x + a * w, -h * (0.9 - abs(a)) * d.uniform(0.45, 0.9), d.uniform(13, 18), k % 2, kit.mix(edge, "#62b650", 0.55))


def peak(p, snow, ground, d):
    """Pointed, lit from the left, with as much snow as it has."""
    top, foot = kit.mix(ground, "#b98a66", 0.6), kit.mix(ground, "#a87a58", 0.25)
    w, h = d.uniform(62, 92), d.uniform(74, 112)
    x = d.uniform(-0.18, 0.12) * w
    left = [(-w, 0), (x - w * d.uniform(0.5, 0.62), -h * d.uniform(0.42, 0.5)), (x - w * 0.22, -h * d.uniform(0.74, 0.82))]
    right = [(x + w * 0.24, -h * d.uniform(0.7, 0.8)), (x + w * d.uniform(0.5, 0.6), -h * d.uniform(0.36, 0.46)), (w, 0)]
    crest = [(x, -h), (x + w * 0.1, -h * 0.72), (x - w * 0.04, -h * 0.5), (x + w * 0.12, -h * 0.26), (x + w * 0.02, 0)]
    p.poly(*left, (x, -h), *right)
    p.fill(fading(h, kit.light(top, 0.2), top, foot))
    p.poly(*crest, *right[::-1]).fill(fading(h, kit.alpha(kit.dark(foot, 0.3), 0.55), kit.alpha(kit.dark(foot, 0.25), 0.5), foot))
    if snow:
        with p.poly(*left, (x, -h), *right).clip():
            y, teeth = -h * (1 - snow), 5
            edge = [(x - w + 2 * w * k / teeth, y + h * (0.13 if k % 2 else -0.06) * d.uniform(0.7, 1.2)) for k in range(teeth + 1)]
            p.poly((x - w, -h - 3), *edge, (x + w, -h - 3)).fill(kit.WHITE)
            p.poly(*crest[:3], (x + w, -h * 0.4), (x + w, -h)).fill(kit.alpha("#8fb2dc", 0.5))
    p.poly(*left, (x, -h), *right, close=False).line(fading(h, kit.mix(foot, "#5b3b30", 0.75), kit.mix(foot, "#5b3b30", 0.6), foot), 2.2)


def fading(h, *colours):
    """From the top down to nothing at the foot."""
    return kit.down(h, *colours[:-1], kit.alpha(colours[-1], 0), y=-h)


def grove(kind, *colours):
    def draw(p):
        for i, (x, y, s) in enumerate(((-9, -5, 24), (9, -3, 27), (-1, 2, 30))):
            land.tree(p, x, y, s, kind, colours[i % len(colours)])
    return draw


KINDS = {"hill": hill, "peak": peak, "fir": grove(1, "#3f8f63", "#4c9e6b"), "tree": grove(0, "#5cb052", "#74bf5c"),
         "poplar": grove(2, "#8cc152", "#9dcb62"),
         "wheat": field("#e8dc8c", "#c9b257"), "paddy": field("#b5e3c4", "#5fae6a"),
         "palm": palm, "yurt": yurt, "yak": yak, "grass": grass, "camel": camel, "dunes": dunes, "boat": boat, "whale": whale, "waves": waves}


def choose(f, north, luck):
    """What stands at a place with these fields, if anything."""
    if f["sea"] > 0.5:
        return "boat" if luck < 0.012 else "whale" if luck < 0.018 else "waves" if luck < 0.2 else None
    if f["sea"] > 0 or f["rough"] > 0.2:
        return None
    if f["height"] > 3000:
        return "yak" if luck < 0.035 else "grass" if luck < f["wood"] * 0.6 else None
    if f["dry"] > 0.8:
        return "camel" if luck < 0.03 else "dunes" if luck < 0.4 else None
    if f["dry"] > 0.3:
        return "yurt" if luck < 0.05 and north > 41 else "grass" if luck < f["wood"] * 0.6 else None
    if luck > f["wood"] * 1.2 - 0.08:
        farmed = luck > 0.88 and f["height"] < 700 and north < 47
        return ("wheat" if north > 33 else "paddy") if farmed else None
    return "palm" if north < 23 else "fir" if north > 47 else "poplar" if luck < 0.08 else "tree"


def mountain(f, north):
    """(kind, snow)"""
    if f["height"] < 2500 and f["dry"] < 0.35:
        return "hill", 0
    high = f["height"] + 90 * max(north - 32, 0)
    return "peak", 0.5 if high > 5000 else 0.36 if high > 3800 else 0.24 if high > 2900 else 0


def scattered(chance, wide, high):
    """One place in each field of a grid, from north to south."""
    for y in range(0, HEIGHT - high, high):
        for x in range(0, WIDTH - wide, wide):
            yield x + chance.random() * wide, y + chance.random() * high, chance.random()


def places(fields, water, towns, colour):
    """[(x, y, kind, more)] from north to south. water: picture of the rivers and lakes; colour: of the ground."""
    chance = np.random.default_rng(9)
    wet = np.asarray(Image.fromarray(water).filter(ImageFilter.MaxFilter(11))) | (fields["sea"] > 0) * np.uint8(255)

    def at(x, y):
        return min(int(y) // STEP, H - 1), min(int(x) // STEP, W - 1)

    def ground(x, y):
        return {k: float(v[at(x, y)]) for k, v in fields.items()}, NORTH - y * (NORTH - SOUTH) / HEIGHT

    def is_free(x, y, half, high):
        return not any(-half - 55 < x - t.x < half + 55 and -65 < y - t.y < high + 75 for t in towns)

    found = []
    for x, y, luck in scattered(chance, 100, 52):
        f, north = ground(x, y)
        if luck > f["rough"] * 2.6 - 0.4 or wet[at(x - 60, y - 60)[0]:at(x, y)[0] + 1, at(x - 60, y)[1]:at(x + 60, y)[1] + 1].any():
            continue
        if is_free(x, y, 75, 95):
            found.append((x, y, *mountain(f, north), colour(f["height"], f["dry"])))
    for x, y, luck in scattered(chance, 110, 90):
        f, north = ground(x, y)
        kind = choose(f, north, luck)
        if kind and (f["sea"] > 0.5 or not wet[at(x, y)]) and is_free(x, y, 15, 30):
            found.append((x, y, kind))
    return sorted(found, key=lambda c: c[1])


def draw(found, top, h, step=1):
    """Picture of a strip of the map, wide as the map, premultiplied. From afar only mountains are seen."""
    pen = kit.Pen(WIDTH // step + 1, h + 1)
    for x, y, kind, *more in found:
        if top - 20 < y < top + h * step + 130 and (step == 1 or more):
            with pen.at(x / step + 1, (y - top) / step + 1, 1 / step):
                KINDS[kind](pen, *more, *([kit.dice(x, y)] if more else []))
    pen.surface.flush()
    return np.ndarray((pen.h, pen.surface.get_stride() // 4, 4), np.uint8, pen.surface.get_data())
