"""The running view: sky, and four strips of five pictures that scroll past the train."""
import rolling
from land import *

view = Sheet("rgba8888_004")
far = Pictures("far", sharpness=1)  # as large as the screen, and soft

PIECE, PIECES = 400, 5
RAIL = 3                        # the track lies at the top of the near ground, before the wheels
BEHIND, BEFORE = 24, 34         # other trains pass on tracks so much higher and lower


def cut(prefix, height, draw):
    """One long picture in five pieces that join, also the last to the first."""
    made = []

    def piece(p, i):
        if not made:
            whole = Pen(PIECE * PIECES, height)
            draw(whole)
            made.append(whole)
        p.put(made[0], -i * PIECE, 0)

    for i in range(PIECES):
        view.add(f"{prefix}{i + 1}.png", PIECE, height, piece, i)


def hills(p):
    base = p.h
    peaks(p, base, 43, "#86b6e0", 190, 9)
    peaks(p, base, 47, "#6fa7cf", 130, 14)
    line = wave(p.w, 41, 70, 7, 2)
    ridge(p, line, base - 26, down(140, "#a5dc8d", "#64b36a", y=base - 120), "#4f9a62", 2)
    d = dice("run hills")
    for x, s in ((170, 70), (1240, 78)):
        repeat(p, lambda x: pagoda(p, x, base - 24 - line(x % p.w), s), x)
    # a wall over the hills, as far as it goes
    pts = [(x, base - 30 - line(x)) for x in range(520, 1000, 8)]
    p.poly(*pts, close=False).line(INK, 17, keep=True).line("#cdb48a", 12)
    p.c.set_dash([8, 8])
    p.c.set_line_cap(0)
    p.poly(*[(x, y - 8) for x, y in pts], close=False).line("#a98b5d", 5)
    p.c.set_dash([])
    p.c.set_line_cap(1)
    for x in (520, 680, 840, 996):
        y = base - 30 - line(x)
        p.rect(x - 15, y - 32, 30, 40, 2).toy("#cdb48a", width=3)
        p.rect(x - 5, y - 22, 10, 12, 4).fill(BARK)
        for k in range(3):
            p.rect(x - 17 + k * 12.5, y - 40, 9, 10).toy("#cdb48a", width=2)
    for _ in range(60):
        x, s, k = d.uniform(0, p.w), d.uniform(22, 40), d.choice((0, 1, 1, 2))
        repeat(p, lambda x: tree(p, x, base - 18 - line(x % p.w) * d.uniform(0.6, 1), s, k), x)
    low = wave(p.w, 53, 40, 6, 3)
    ridge(p, low, base - 4, down(70, "#94d865", "#5bb04e", y=base - 46), "#3f8f4a", 2.5)
    for i in range(16):
        x = (i // 4) * 500 + 60 + (i % 4) * 64 + d.uniform(-8, 8)
        repeat(p, lambda x: house(p, x, base - 2 - low(x % p.w), 46, (CREAM, PAPER, SAND)[i % 3], (RED, ORANGE, TEAL)[i % 3]), x)


def far_trees(p):
    base = p.h - BEHIND - 2
    d = dice("run trees")
    ridge(p, wave(p.w, 61, 14, 6, 4), base - 30, down(46, "#7fcd58", "#4aa147", y=base - 46), "#37803f", 2.5)
    for x, k, s in sorted((d.uniform(0, p.w), d.choice((0, 0, 1, 2)), d.uniform(56, 112)) for _ in range(30)):
        repeat(p, lambda x: tree(p, x, base - 14, s, k), x)
    for _ in range(34):
        x, s, f = d.uniform(0, p.w), d.uniform(26, 48), d.choice((None, None, ROSE, CREAM, GOLD))
        repeat(p, lambda x: bush(p, x, base, s, flower=f), x)
    track(p, base - 2, BEHIND)


def near_ground(p):
    track(p, RAIL, BEFORE)
    track(p, RAIL + BEFORE, 20)
    y = RAIL + BEFORE + 26
    p.rect(0, y, p.w, p.h - y).fill(down(p.h - y, "#96dc5c", "#5cb44b", "#3c8f42", y=y))
    d = dice("run meadow")
    for _ in range(110):
        x, yy, s = d.uniform(0, p.w), d.uniform(y + 6, p.h), d.uniform(20, 70)
        repeat(p, lambda x: p.disc(x, yy, s, 3).fill(alpha("#a8e67a", 0.3)), x)
    # a stream and a path break the green
    for x0, c, w in ((640, "#7fd0f5", 60), (1500, "#e2c48e", 46)):
        p.path(f"M{x0} {y + 2} Q{x0 + 40} {y + 50} {x0 - 30} {p.h} H{x0 + w * 1.6} Q{x0 + w + 60} {y + 50} {x0 + w * 0.7} {y + 2} Z")
        p.fill(down(p.h - y, light(c, 0.3), c, y=y), keep=True).line(alpha("#2d7040", 0.6), 3)
    grass(p, y + 5, 5, "#5cb44b", 13)
    for _ in range(110):
        x, yy, c = d.uniform(0, p.w), d.uniform(y + 10, p.h - 4), d.choice((WHITE, GOLD, ROSE, "#c9a5f0"))
        repeat(p, lambda x: (p.disc(x, yy, 3.6).fill(c), p.disc(x, yy, 1.4).fill(AMBER)), x)


def near_trees(p):
    d = dice("run front")
    for i in range(13):
        x, s, f = (i + d.uniform(0.1, 0.9)) * p.w / 13, d.uniform(56, 104), d.choice((ROSE, GOLD, None, None))
        repeat(p, lambda x: bush(p, x, p.h + 14, s, "#3f9a4a", f), x)
    for x in range(30, p.w, 500):  # kilometre stones and a fence
        p.rect(x, p.h - 58, 24, 60, 8).toy(PAPER, width=3)
        p.text(str(x // 500 + 1), x + 12, p.h - 38, 18, RED)
    for x in range(230, p.w, 1000):
        for k in range(6):
            p.rect(x + k * 34, p.h - 50, 9, 52, 3).toy(WOOD, width=2.5)
        for y in (38, 22):
            p.rect(x - 10, p.h - y, 200, 7, 3).toy(SAND, width=2.5)
    grass(p, p.h + 2, 17, "#2f8744", 36, 8)


def open_sky(p):
    sky(p, "#3c9be9")
    d = dice("run sky")
    for i in range(6):
        w = d.uniform(90, 200)
        q = Pen(w, w * d.uniform(0.38, 0.46))
        cloud(q, i + 20)
        p.put(q, i * p.w / 6 + d.uniform(0, 30), d.uniform(130, 380), 0.95)


far.add("bg1.png", 1136, 620, open_sky)
cut("bg_map_", 260, hills)
cut("bg_tree_", 134 + BEHIND, far_trees)
cut("font_ground_", 184, near_ground)
cut("font_tree_", 86, near_trees)


def smoke(p, k):
    """From a chimney at the picture's left foot, carried back by the wind."""
    for i in range(5):
        t = (i + k / 6) / 5
        x, y, r = 10 + 84 * t, p.h - 8 - 48 * t ** 0.8, 5 + 13 * t
        p.disc(x, y, r).fill(alpha(mix(WHITE, "#b9c6d4", t * 0.6), min(1, 1.25 * (1 - t) ** 0.6)))


def steam(p, k):
    """Rises from the chimney of an engine that waits."""
    for i in range(4):
        t = (i + k / 8) / 4
        x, y, r = p.w / 2 + 7 * math.sin(t * 5), p.h - 6 - 60 * t, 4 + 11 * t
        p.disc(x, y, r).fill(alpha(mix(WHITE, "#b9c6d4", t * 0.5), 0.9 * (1 - t) ** 0.8 * min(1, t * 8)))


def beam(p, k):
    """A head lamp's light, to the left."""
    a = 0.62 + 0.06 * k
    x, y = p.w - 8, p.h / 2
    p.poly((x, y - 3), (0, 2), (0, p.h - 2), (x, y + 3)).fill(across(x, alpha("#fff6c0", 0), alpha("#fff6c0", a * 0.7)))
    p.disc(x, y, 8).fill(glow(x, y, 8, WHITE, alpha("#fff3a8", 0)))


def glimmer(p, k):
    r = p.w / 2
    p.disc(r, r, r).fill(glow(r, r, r, alpha(WHITE, 0.9), alpha("#ffe58a", 0.35 + 0.1 * k), alpha("#ffe58a", 0)))


for k in range(6):
    view.add(f"smoke{k + 1:04}.png", 116, 82, smoke, k)
for k in range(8):
    view.add(f"steam{k + 1:04}.png", 44, 86, steam, k)
    view.add(f"driving{k + 1:04}.png", 162, 54, lambda p, k=k: rolling.driving_wheels(p, 50, p.h - 2, -45 * k))
for k in range(4):
    view.add(f"wheels{k + 1:04}.png", 84, 38, lambda p, k=k: rolling.pair_of_wheels(p, p.w / 2, p.h - 2, -15 * k))
for k in range(2):
    view.add(f"bgy{k + 1:04}.png", 150, 70, beam, k)
    view.add(f"sgy{k + 1:04}.png", 36, 36, glimmer, k)


def rotor(p):
    """Turns on the roof of the train that is named after the wind."""
    r = p.w / 2
    for k in range(4):
        with p.at(r, r, turn=k * 90):
            p.path(f"M-3 -8 Q-22 {-r * 0.6} -6 {5 - r} Q12 {-r * 0.7} 5 -8 Z").toy((RED, WHITE)[k % 2], width=2.5)
    p.disc(r, r, 9).toy(GOLD, width=2.5)


def festive(p):
    """Balloons over a festival train. It is shown twice: tied to the chimney and to the last roof."""
    for x, y, c in ((105, 104, RED), (131, 96, GOLD), (159, 102, SKY), (185, 110, ROSE)):
        p.path(f"M{x} {y + 15} Q{x + 4} {y + 34} 145 {p.h}").line(alpha(INK, 0.7), 1.8)
        p.disc(x, y, 12, 14).toy(c, width=2.5, shine=0.45)
        p.disc(x - 4, y - 5, 3, 4).fill(alpha(WHITE, 0.7))
        p.poly((x - 3, y + 18), (x, y + 13), (x + 3, y + 18)).toy(c, width=1.5)


view.add("t580001.png", 124, 124, rotor)
view.add("t100_1010002.png", 220, 160, festive)

ANIMATIONS = {"smoke": (6, 0.12), "steam": (8, 0.16), "driving": (8, 0.08), "wheels": (4, 0.04), "bgy": (2, 0.3), "sgy": (2, 0.4)}
