"""Landscape: skies, hills, trees, houses and tracks. What scrolls repeats without a seam."""
from icons import *


def wave(w, seed, height, rough=5, start=1):
    """A hilly line that ends as it begins: y for x in 0..w."""
    d = dice("wave", seed)
    parts = [(k, d.uniform(0.4, 1) / k ** 0.8, d.uniform(0, 2 * math.pi)) for k in range(start, start + rough)]
    total = sum(a for _, a, _ in parts)
    return lambda x: height * (0.5 + 0.5 * sum(a * math.sin(2 * math.pi * k * x / w + f) for k, a, f in parts) / total)


def ridge(p, line, base, paint, edge=None, width=3, step=4):
    """Fill from a hilly line down to the foot of the picture."""
    pts = [(x, base - line(x)) for x in range(-step, p.w + step * 2, step)]
    p.poly(*pts, (p.w + step * 2, p.h), (-step, p.h)).fill(paint)
    if edge:
        p.poly(*pts, close=False).line(edge, width)


def repeat(p, draw, x, margin=200):
    """Draw a thing that may hang over an edge of a scrolling strip on both sides."""
    for dx in (0, -p.w, p.w):
        if -margin < x + dx < p.w + margin:
            draw(x + dx)


def sky(p, top="#2f93e6", foot="#d9f3ff"):
    p.rect(0, 0, p.w, p.h).fill(down(p.h, dark(top, 0.06), top, mix(top, foot, 0.6), foot, "#fff4d8"))


def cloud(p, seed=0, tint="#cfe6f8"):
    """Fills its picture."""
    d = dice("cloud", seed)
    w, h = p.w, p.h
    puffs = [(w * 0.5, h * 0.42, h * 0.38)]
    n = max(3, int(w / h * 2.4))
    for i in range(n):
        t = (i + 0.5) / n
        r = h * (0.17 + 0.19 * math.sin(math.pi * t)) * d.uniform(0.9, 1.15)
        puffs.append((r + 4 + (w - 2 * r - 8) * t, h * 0.93 - r, r))
    for dy, c in ((0, tint), (-h * 0.055, WHITE)):
        for x, y, r in puffs:
            p.disc(x, y + dy, r * (1 if dy == 0 else 0.95))
        p.rect(w * 0.12, h * 0.68 + dy, w * 0.76, h * 0.25, h * 0.12).fill(c)


def peaks(p, base, seed, colour, tall, n=7):
    """Far mountains with snow."""
    d = dice("peaks", seed)
    tops = [(p.w * (i + d.uniform(0.2, 0.8)) / n, tall * d.uniform(0.6, 1), d.uniform(0.9, 1.25)) for i in range(n)]
    for x, h, fat in sorted(tops, key=lambda t: -t[1]):
        def one(x, h=h, fat=fat):
            w = h * fat
            p.poly((x - w, base), (x - w * 0.45, base - h * 0.5), (x, base - h), (x + w * 0.4, base - h * 0.52), (x + w, base))
            p.fill(down(h, light(colour, 0.25), colour, y=base - h))
            p.poly((x, base - h), (x + w * 0.4, base - h * 0.52), (x + w, base), (x + w * 0.1, base), (x - w * 0.08, base - h * 0.55)).fill(alpha(dark(colour, 0.25), 0.45))
            p.poly((x, base - h), (x + w * 0.2, base - h * 0.76), (x + w * 0.05, base - h * 0.7), (x - w * 0.04, base - h * 0.8), (x - w * 0.2, base - h * 0.74)).fill(alpha(WHITE, 0.92))
        repeat(p, one, x, 400)


def tree(p, x, y, s, kind=0, colour=None):
    """Stands with its foot at (x, y)."""
    with p.at(x, y, s / 100):
        if kind == 0:
            c = colour or "#4fa64a"
            p.rect(-6, -36, 12, 38, 3).toy(WOOD, "#4a3018", 2.5)
            p.disc(-20, -50, 24).disc(20, -48, 24).disc(0, -70, 28).fill("#24613a", keep=True).line("#24613a", 5)
            p.disc(-20, -50, 24).disc(20, -48, 24).disc(0, -70, 28).fill(c)
            p.disc(-8, -76, 14).disc(-26, -58, 9).fill(alpha(light(c, 0.45), 0.8))
        elif kind == 1:
            c = colour or PINE
            p.rect(-5, -14, 10, 16).fill(BARK)
            for yy, w in ((-12, 32), (-36, 26), (-60, 19)):
                p.poly((-w, yy), (0, yy - 40), (w, yy)).toy(c, "#184a36", 3)
        else:
            c = colour or "#8cc152"
            p.rect(-4, -40, 8, 42).fill(BARK)
            p.disc(0, -62, 17, 36).toy(c, "#3d7a35", 3)


def bush(p, x, y, s, colour="#5bb04c", flower=None):
    with p.at(x, y, s / 100):
        p.disc(-34, -20, 28, 24).disc(32, -20, 30, 24).disc(0, -34, 34, 32).fill("#2d7040", keep=True).line("#2d7040", 5)
        p.disc(-34, -20, 28, 24).disc(32, -20, 30, 24).disc(0, -34, 34, 32).fill(colour)
        p.disc(-10, -46, 16, 11).disc(-42, -28, 9).fill(alpha(light(colour, 0.5), 0.7))
        if flower:
            for fx, fy in ((-30, -18), (4, -30), (34, -26), (18, -50), (-16, -52)):
                p.disc(fx, fy, 6).fill(flower)
                p.disc(fx, fy, 2.4).fill(CREAM)


def grass(p, y, seed, colour, tall=18, gap=9):
    """Tufts along a line."""
    d = dice("grass", seed)
    for i in range(int(p.w / gap)):
        x, h = i * gap + d.uniform(0, gap), tall * d.uniform(0.5, 1)
        c = mix(colour, light(colour, 0.4), d.random())
        lean = d.uniform(-5, 5)
        repeat(p, lambda x: p.poly((x - 3, y), (x + lean, y - h), (x + 3, y)).fill(c), x, 20)


def house(p, x, y, s, wall=CREAM, roof=RED):
    with p.at(x, y, s / 100):
        p.rect(-38, -52, 76, 53).toy(wall, width=3)
        p.poly((-50, -50), (-26, -86), (26, -86), (50, -50)).toy(roof, width=3)
        p.rect(-8, -32, 18, 33, 2).toy(WOOD, width=2.5)
        for wx in (-28, 20):
            p.rect(wx, -36, 13, 14, 2).fill(SKY, keep=True).line(INK, 2)


def pagoda(p, x, y, s, levels=4):
    with p.at(x, y, s / 100):
        w, top = 30, 0
        for i in range(levels):
            p.rect(-w * 0.62, top - 24, w * 1.24, 25).toy("#c8503c", width=2.5)
            p.rect(-5, top - 18, 10, 14, 4).fill(GOLD)
            p.path(f"M{-w * 1.25} {top - 20} Q{-w * 0.7} {top - 26} {-w * 0.5} {top - 36} H{w * 0.5} Q{w * 0.7} {top - 26} {w * 1.25} {top - 20} Z").toy(TEAL, width=2.5)
            top -= 34
            w *= 0.84
        p.poly((-4, top + 2), (0, top - 18), (4, top + 2)).toy(GOLD, width=2)


def tower(p, x, y, w, h, colour, seed=0):
    """A town house with windows."""
    d = dice("tower", seed, x)
    p.rect(x, y - h, w, h + 2, 3).fill(across(w, light(colour, 0.3), colour, dark(colour, 0.12), x=x), keep=True).line(dark(colour, 0.55), 2)
    for wy in range(int(y - h + 8), int(y - 6), 13):
        for wx in range(int(x + 6), int(x + w - 8), 11):
            p.rect(wx, wy, 6, 8, 1).fill(alpha("#fff2b0" if d.random() < 0.3 else ICE, 0.85))


def track(p, y, depth=26, gravel="#a79a8c"):
    """Rails seen from the side at height y, sleepers and ballast below."""
    p.rect(0, y + 6, p.w, depth).fill(down(depth, light(gravel, 0.2), gravel, dark(gravel, 0.2), y=y + 6))
    d = dice("gravel", p.w)
    for _ in range(p.w // 5):
        x, yy, r = d.uniform(0, p.w), y + 9 + d.uniform(0, depth - 5), d.uniform(1.5, 3.5)
        c = mix(gravel, d.choice((WHITE, COAL)), 0.3)
        repeat(p, lambda x: p.disc(x, yy, r * 1.3, r).fill(c), x, 10)
    for x in range(0, p.w, 40):
        p.rect(x + 8, y + 5, 24, 7, 2).fill("#6e4a2f")
        p.rect(x + 8, y + 5, 24, 2.5, 1).fill("#94694a")
    p.rect(0, y, p.w, 6).fill(down(6, "#eef4fa", "#9fb0c2", "#56677c", y=y))
