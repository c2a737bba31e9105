"""Zone cargo: one small picture for every kind that the table names, in the table's order."""
from goods import BOXES
from icons import *

# shape, colour, second colour; the order is that of the table: three raw kinds, then what is made of them.
ROWS = """
    wheat e8b840 c08a28     beans e8d07a a8883a    fruit e04838 4a9a3a     flour f6f0e2 d8a850     bottle f0c030 8a6a1a    bottle f08a2a e04838
    heap a05a3c d07a4a      heap 282c34 5a626c     heap b8c0ca eef2f6      beams 8090a0 506070     heap 4a4a52 8a8a92      beams c8d2dc 7c8a9a
    ball ffffff c8d8e8      ball f2e8d8 c8b89a     ball fdf0f6 e8b8d0      rolls 4a80c8 8ab4e8     shirt d05a4a f6e0c0     rolls d878b0 f6c8e0
    logs 9a6a3a 5a3a1c      bottle f4f0e4 b8b0a0   bamboo 7ab84a 3f7a2f    chair b07840 e8c890     tyre 2e343c 9aa4b0      basket d8b070 8a6030
    heap d8c890 f4e8c0      coil d87838 f0a868     beans 6ab4e8 d8eefc     chip 2f7f52 ffd24a      coil 2a3038 e04838      box e0e6ee 5a7ab0
    bottle ffffff 5ab4ec    fish 6aa8dc dcecf8     basket 5a9a48 8a6030    cheese ffc93a e89a2a    can d8dee6 e04838       chest 4a8040 d8c080"""


def wheat(p, a, b):
    for dx in (-14, 0, 14):
        with p.at(31 + dx * 0.4, 70, turn=dx):
            p.path("M0 0 V-40").line(b, 3.5)
            for k in range(5):
                for s in (-1, 1):
                    with p.at(s * 5, -20 - k * 8, turn=s * 30):
                        p.disc(0, 0, 4, 6.5).toy(a, b, 1.6)
    p.rect(22, 50, 18, 6, 3).toy(RED, width=1.8)


def beans(p, a, b):
    p.path("M6 52 H56 L48 71 H14 Z").toy(WOOD, width=2.6)
    for k in range(13):
        p.disc(12 + k * 19 % 41, 48 - k * 7 % 17, 6.5, 5.5).toy(a, b, 1.8)


def fruit(p, a, b):
    for x, y in ((19, 56), (43, 56), (31, 36)):
        p.disc(x, y, 14, 13).toy(a, width=2.6)
        p.path(f"M{x} {y - 11} q1 -6 5 -8").line(BARK, 2.6)
        p.disc(x + 8, y - 18, 5, 3).fill(b)
        p.disc(x - 5, y - 4, 3, 4).fill(alpha(WHITE, 0.6))


def bottle(p, a, b):
    for x, s in ((20, 1), (43, 0.86)):
        with p.at(x, 71, s):
            p.path("M-12 0 V-28 Q-12 -36 -5 -40 V-52 H5 V-40 Q12 -36 12 -28 V0 Z").toy(a, width=2.8)
            p.rect(-6, -58, 12, 8, 2).toy(b, width=2)
            p.rect(-12, -24, 24, 13).fill(b)


def ball(p, a, b):
    for x, y, r in ((18, 56, 14), (43, 57, 13), (31, 38, 15)):
        for k in range(6):
            t = k * math.pi / 3
            p.disc(x + r * 0.55 * math.cos(t), y + r * 0.55 * math.sin(t), r * 0.55)
        p.fill(b, keep=True).line(INK, 3.5)
        for k in range(6):
            t = k * math.pi / 3
            p.disc(x + r * 0.55 * math.cos(t), y + r * 0.55 * math.sin(t), r * 0.55)
        p.fill(a)


def shirt(p, a, b):
    p.path("M20 22 Q31 32 42 22 L58 32 L51 46 L45 42 V70 H17 V42 L11 46 L4 32 Z").toy(a, width=3)
    p.path("M18 52 H44 M18 60 H44").line(b, 3.5)


def bamboo(p, a, b):
    for x, h in ((12, 52), (26, 60), (40, 56), (52, 46)):
        p.rect(x - 5, 71 - h, 11, h, 3).toy(a, b, 2.4)
        for k in range(1, 4):
            p.path(f"M{x - 5} {71 - h * k / 4} H{x + 6}").line(b, 2.4)
    p.rect(5, 46, 54, 6, 2).toy(RED, width=1.8)


def chair(p, a, b):
    p.rect(14, 14, 34, 30, 5).toy(a, width=3)
    p.rect(10, 42, 42, 10, 4).toy(b, width=3)
    for x in (13, 42):
        p.rect(x, 52, 7, 19, 2).toy(a, width=2.5)


def tyre(p, a, b):
    for y in (58, 42):
        p.disc(31, y, 26, 13).toy(a, width=2.8)
        p.disc(31, y - 2, 13, 6).toy(b, width=2.4)


def basket(p, a, b):
    p.path("M12 42 Q31 2 50 42").line(INK, 9, keep=True).line(b, 4.5)
    p.path("M6 40 H56 L49 71 H13 Z").toy(a, width=3)
    for k in range(3):
        p.path(f"M{8 + k * 2} {48 + k * 8} H{54 - k * 2}").line(b, 2.4)


def coil(p, a, b):
    p.disc(31, 60, 26, 11).toy(WOOD, width=2.8)
    p.rect(13, 30, 36, 30).fill(a)
    for k in range(5):
        p.path(f"M13 {33 + k * 6} Q31 {40 + k * 6} 49 {33 + k * 6}").line(b, 3)
    p.rect(13, 30, 36, 30).line(INK, 2.6)
    p.disc(31, 29, 26, 11).toy(WOOD, width=2.8)
    p.disc(31, 28, 7, 3.4).fill(INK)


def chip(p, a, b):
    for k in range(4):
        p.rect(14 + k * 10, 14, 5, 54).rect(4, 24 + k * 10, 54, 5).fill(b)
    p.rect(11, 20, 40, 42, 4).toy(a, width=3)
    p.rect(21, 31, 20, 20, 3).toy(COAL, width=2)
    p.disc(26, 36, 2).fill(b)


def fish(p, a, b):
    for y, flip in ((34, False), (56, True)):
        with p.at(31, y, flip=flip):
            p.path("M16 0 L28 -10 V10 Z").toy(a, width=2.5)
            p.path("M-27 0 Q-10 -18 18 0 Q-10 18 -27 0 Z").toy(a, width=2.8)
            p.path("M-20 4 Q-6 12 10 3").line(b, 4)
            p.disc(-16, -3, 2.6).fill(INK)


def cheese(p, a, b):
    p.path("M4 50 L44 26 L58 46 V70 H4 Z").toy(a, width=3)
    p.path("M4 50 L58 46").line(INK, 2.4)
    p.disc(20, 60, 5).disc(42, 58, 6).disc(34, 40, 4.5, 3).fill(b)


def can(p, a, b):
    for x, y in ((19, 70), (43, 70), (31, 40)):
        p.rect(x - 11, y - 28, 22, 28, 3).toy(a, width=2.6)
        p.rect(x - 11, y - 20, 22, 12).fill(b)
        p.disc(x, y - 28, 11, 4).toy(light(a, 0.4), width=2.2)


SHAPES = dict(BOXES) | {f.__name__: f for f in (wheat, beans, fruit, bottle, ball, shirt, bamboo, chair, tyre, basket, coil, chip, fish, cheese, can)}
SHAPES["flour"] = BOXES["sack"]


def pictures():
    """(cargo number, drawing)"""
    words = ROWS.split()
    for n in range(len(words) // 3):
        shape, a, b = words[n * 3:n * 3 + 3]

        def draw(p, shape=shape, a="#" + a, b="#" + b):
            with p.at(5, 5):
                SHAPES[shape](p, a, b)
        yield n + 1, draw
