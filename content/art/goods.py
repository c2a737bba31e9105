"""What waits at stations: the game's passengers and boxes, each drawn from the look that its table names."""
import tables
from people import *

PASSENGERS = 0
FIGURE = 58, 100   # with room above for hats
JUMP = 58, 130
BOX = 62, 74


def read_goods():
    """The game's own rows."""
    return tables.source("goods").read_goods()


def goods_types():
    """(number, passenger?, colour, second colour, look) of every type."""
    return [(row.id, row.kind == PASSENGERS, "#" + row.colour, "#" + row.trim, row.look) for row in read_goods()]


def ground(p):
    p.shadow(p.w / 2, p.h - 4, p.w * 0.42, 5, 0.35)


def crate(p, a, b):
    p.rect(8, 26, 46, 44, 3).toy(a, width=3)
    for y in (37, 48, 59):
        p.path(f"M10 {y} H52").line(dark(a, 0.35), 2)
    p.path("M12 30 L50 66").line(dark(a, 0.55), 9, keep=True).line(b, 5)
    p.rect(8, 26, 46, 44, 3).line(INK, 3)


def box(p, a, b):
    p.rect(8, 30, 46, 40, 5).toy(a, width=3)
    p.rect(5, 22, 52, 12, 4).toy(b, width=3)
    p.path("M31 44 V60 M24 48 L38 56 M38 48 L24 56").line(WHITE, 3)


def sack(p, a, b):
    for x, y, s in ((21, 70, 1), (43, 70, 0.95), (32, 46, 0.9)):
        with p.at(x, y, s):
            p.path("M-15 0 Q-20 -16 -8 -24 L-11 -31 H11 L8 -24 Q20 -16 15 0 Z").toy(a, width=2.6)
            p.path("M-8 -24 Q0 -20 8 -24").line(b, 3.5)
            p.disc(0, -10, 5).fill(alpha(b, 0.7))


def logs(p, a, b):
    for x, y in ((16, 60), (46, 60), (31, 60), (23, 46), (39, 46), (31, 32)):
        p.disc(x, y, 9).toy(light(a, 0.35), b, 2.6)
        p.disc(x, y, 5).line(a, 1.8)
        p.disc(x, y, 1.6).fill(b)


def heap(p, a, b):
    p.path("M2 70 Q10 40 24 36 Q32 24 42 38 Q54 44 60 70 Z").toy(a, width=3)
    d = dice("heap", a)
    for _ in range(13):
        x, y = d.uniform(12, 50), d.uniform(44, 66)
        p.poly((x - 4, y), (x, y - 5), (x + 5, y - 1), (x + 2, y + 4)).fill(mix(b, WHITE, d.uniform(0, 0.35)))


def beams(p, a, b):
    for x, y in ((14, 70), (32, 70), (50, 70), (23, 50), (41, 50), (32, 30)):
        p.path(f"M{x - 8} {y} H{x + 8} V{y - 4} H{x + 2} V{y - 13} H{x + 8} V{y - 17} H{x - 8} V{y - 13} H{x - 2} V{y - 4} H{x - 8} Z").toy(a, b, 2.2)


def chest(p, a, b):
    p.rect(6, 42, 50, 28, 4).toy(a, width=3)
    p.path("M6 44 Q6 22 31 22 Q56 22 56 44 Z").toy(light(a, 0.12), width=3)
    for x in (14, 42):
        p.rect(x, 25, 6, 45).fill(b, keep=True).line(INK, 1.6)
    p.rect(25, 38, 12, 13, 3).toy(GOLD, width=2.4)
    p.disc(31, 44, 2.2).fill(INK)


def parcels(p, a, b):
    for x, y, w, h, c in ((6, 42, 32, 28, a), (34, 50, 23, 20, b), (14, 20, 26, 22, light(a, 0.25))):
        p.rect(x, y, w, h, 3).toy(c, width=2.6)
        p.path(f"M{x + w / 2} {y + 2} V{y + h - 2} M{x + 2} {y + h * 0.45} H{x + w - 2}").line(alpha(WHITE, 0.85), 3)


def flowers(p, a, b):
    p.path("M14 44 H48 L43 70 H19 Z").toy(WOOD, width=3)
    for x, y in ((12, 38), (24, 28), (38, 26), (50, 37), (31, 38), (20, 45), (43, 45)):
        p.disc(x, y + 4, 7).fill(b)
        for i in range(5):
            t = i * 1.2566
            p.disc(x + 4.5 * math.cos(t), y + 4.5 * math.sin(t), 3.6).fill(a)
        p.disc(x, y, 2.8).fill(GOLD)


def rolls(p, a, b):
    for i, (x, y) in enumerate(((5, 56), (5, 42), (5, 28))):
        c = (a, b, light(a, 0.3))[i]
        p.rect(x + i * 3, y, 50 - i * 6, 14, 6).toy(c, width=2.6)
        p.disc(x + i * 3 + 7, y + 7, 5.5, 6).toy(light(c, 0.4), width=2)
        p.disc(x + i * 3 + 7, y + 7, 2).fill(INK)


BOXES = {f.__name__: f for f in (crate, box, sack, logs, heap, beams, chest, parcels, flowers, rolls)}


def cargo(p, look, a, b):
    ground(p)
    BOXES[look](p, a, b)


def passenger(p, who, act, k):
    ground(p)
    if act == "stand":
        figure(p, who, wink=k == 3, lift=k == 1)
    elif act == "wait":
        figure(p, who, arm=(0, 0, 0.96, 1.06)[k], wink=k == 1)
    elif act == "walk":
        figure(p, who, step=(0, 1, 0, -1)[k], lift=(0, 1.5, 0, 1.5)[k])
    else:
        figure(p, who, arm=(0, 1, 1.06, 1)[k], lift=(0, 14, 24, 14)[k], step=(0, 0.5, 0.8, 0.4)[k])


ACTS = {"stand": 0.6, "wait": 0.5, "walk": 0.15, "jump": 0.12}  # seconds of a frame
FRAMES = 4
