"""Buildings of the free trade zone, seen from a corner: blocks, roofs, drums and trees on a grid of cells.

a runs to the upper right, b to the upper left from the lowest corner, one cell each; heights are in pixels.
"""
from icons import *

CELL = 56  # half a cell's width; half as high


class Iso:
    def __init__(self, p, x, y):
        self.p, self.x, self.y = p, x, y

    def at(self, a, b, z=0):
        return self.x + CELL * (a - b), self.y - CELL / 2 * (a + b) - z

    def quad(self, *points):
        return self.p.poly(*[self.at(*q) for q in points])

    def floor(self, a0, b0, a1, b1, colour, edge=INK, width=2.5, z=0):
        self.quad((a0, b0, z), (a1, b0, z), (a1, b1, z), (a0, b1, z)).fill(colour, keep=True)
        self.p.line(edge, width)

    def block(self, a0, b0, a1, b1, z0, z1, colour, width=2.5, top=None):
        right, left = dark(colour, 0.2), light(colour, 0.12)
        self.quad((a0, b0, z0), (a1, b0, z0), (a1, b0, z1), (a0, b0, z1)).fill(right, keep=True).line(INK, width)
        self.quad((a0, b0, z0), (a0, b1, z0), (a0, b1, z1), (a0, b0, z1)).fill(left, keep=True).line(INK, width)
        self.quad((a0, b0, z1), (a1, b0, z1), (a1, b1, z1), (a0, b1, z1)).fill(top or light(colour, 0.4), keep=True).line(INK, width)

    def panes(self, a0, b0, a1, b1, z0, z1, columns, rows, colour="#cfeafb"):
        """Windows on both visible sides of a block."""
        for side in (0, 1):
            n = max(1, round(columns * ((a1 - a0) if side == 0 else (b1 - b0)) / max(a1 - a0, b1 - b0)))
            for i in range(n):
                for j in range(rows):
                    s0, s1 = (i + 0.22) / n, (i + 0.78) / n
                    t0, t1 = z0 + (z1 - z0) * (j + 0.2) / rows, z0 + (z1 - z0) * (j + 0.76) / rows
                    if side == 0:
                        u0, u1 = a0 + (a1 - a0) * s0, a0 + (a1 - a0) * s1
                        self.quad((u0, b0, t0), (u1, b0, t0), (u1, b0, t1), (u0, b0, t1)).fill(dark(colour, 0.12))
                    else:
                        u0, u1 = b0 + (b1 - b0) * s0, b0 + (b1 - b0) * s1
                        self.quad((a0, u0, t0), (a0, u1, t0), (a0, u1, t1), (a0, u0, t1)).fill(colour)

    def door(self, a, b, side, w, h, colour=NAVY):
        """side 0: on the right face, 1: on the left."""
        if side == 0:
            self.quad((a, b, 0), (a + w, b, 0), (a + w, b, h), (a, b, h)).fill(colour, keep=True).line(INK, 2)
        else:
            self.quad((a, b, 0), (a, b + w, 0), (a, b + w, h), (a, b, h)).fill(light(colour, 0.15), keep=True).line(INK, 2)

    def gable(self, a0, b0, a1, b1, z, h, colour):
        """A roof whose ridge runs along a."""
        m, o = (b0 + b1) / 2, 0.08
        self.quad((a0 - o, b0 - o, z), (a0 - o, b1 + o, z), (a0 - o, m, z + h)).fill(light(colour, 0.35), keep=True).line(INK, 2.5)
        self.quad((a0 - o, b0 - o, z), (a1 + o, b0 - o, z), (a1 + o, m, z + h), (a0 - o, m, z + h)).fill(colour, keep=True).line(INK, 2.5)
        for i in range(1, 4):
            t = i / 4
            self.quad((a0 - o, b0 - o + (m - b0 + o) * t, z + h * t), (a1 + o, b0 - o + (m - b0 + o) * t, z + h * t)).line(alpha(INK, 0.25), 2)

    def spire(self, a0, b0, a1, b1, z, h, colour):
        m, n, o = (a0 + a1) / 2, (b0 + b1) / 2, 0.08
        self.quad((a0 - o, b0 - o, z), (a0 - o, b1 + o, z), (m, n, z + h)).fill(light(colour, 0.25), keep=True).line(INK, 2.5)
        self.quad((a0 - o, b0 - o, z), (a1 + o, b0 - o, z), (m, n, z + h)).fill(dark(colour, 0.1), keep=True).line(INK, 2.5)

    def drum(self, a, b, r, z0, z1, colour, top=None):
        """A round tower; r in cells."""
        x, y0 = self.at(a, b, z0)
        y1 = y0 - (z1 - z0)
        w = r * CELL * 1.2
        self.p.path(f"M{x - w} {y1} V{y0}").line(INK, 1)
        c = self.p.c
        c.move_to(x - w, y1)
        c.line_to(x - w, y0)
        c.save()
        c.translate(x, y0)
        c.scale(1, 0.5)
        c.arc_negative(0, 0, w, math.pi, 0)
        c.restore()
        c.line_to(x + w, y1)
        c.close_path()
        self.p.fill(across(2 * w, light(colour, 0.35), colour, dark(colour, 0.25), x=x - w), keep=True).line(INK, 2.5)
        self.p.disc(x, y1, w, w / 2).fill(top or light(colour, 0.4), keep=True).line(INK, 2.5)

    def dome(self, a, b, r, z, colour):
        x, y = self.at(a, b, z)
        w = r * CELL * 1.2
        self.p.path(f"M{x - w} {y} C{x - w} {y - w * 1.3} {x + w} {y - w * 1.3} {x + w} {y} Q{x} {y + w * 0.62} {x - w} {y} Z").toy(colour, width=2.5)

    def chimney(self, a, b, z0, z1, colour="#c9694a", smoke=True):
        self.drum(a, b, 0.11, z0, z1, colour, COAL)
        x, y = self.at(a, b, z1)
        for i in range(3 if smoke else 0):
            self.p.disc(x + 7 + i * 11, y - 12 - i * 10, 8 + i * 3).fill(alpha(WHITE, 0.85 - i * 0.2))

    def tree(self, a, b, s=40, colour="#56ad4c"):
        x, y = self.at(a, b)
        self.p.shadow(x, y, s * 0.36, s * 0.16, 0.35)
        self.p.rect(x - s * 0.06, y - s * 0.4, s * 0.12, s * 0.42).fill(BARK)
        self.p.disc(x, y - s * 0.66, s * 0.34, s * 0.4).toy(colour, dark(colour, 0.55), 2.2)
        self.p.disc(x - s * 0.1, y - s * 0.8, s * 0.12, s * 0.1).fill(alpha(WHITE, 0.35))

    def crates(self, a, b, colours, size=0.3, h=18):
        for i, c in enumerate(colours):
            self.block(a + (i % 2) * (size + 0.04), b, a + (i % 2) * (size + 0.04) + size, b + size, (i // 2) * h, (i // 2 + 1) * h, c, 2)


KIND = ["#8fbf4a", "#8d97a5", "#d678a8", "#9a6a3e", "#4f9fe0", "#f0a03a"]  # farm, mine, textile, wood, electronics, food


def trade_centre(i):
    i.floor(0.05, 0.05, 2.95, 2.95, "#dfe6ee")
    i.block(0.9, 0.9, 2.8, 2.8, 0, 74, "#5aa9e6")
    i.panes(0.9, 0.9, 2.8, 2.8, 6, 70, 5, 3)
    i.block(1.35, 1.35, 2.5, 2.5, 74, 176, "#7cc4f5")
    i.panes(1.35, 1.35, 2.5, 2.5, 80, 172, 3, 5)
    i.dome(1.92, 1.92, 0.42, 178, GOLD)
    i.block(0.3, 1.4, 0.9, 2.3, 0, 34, CREAM)
    i.door(0.3, 1.65, 1, 0.4, 26)
    x, y = i.at(0.9, 1.85, 46)
    _sign(i.p, "贸易中心", x, y - 4, 104)
    for t in ((0.35, 0.4), (0.9, 0.35), (2.5, 0.4), (0.35, 2.7)):
        i.tree(*t, 36)


def _sign(p, text, x, y, w, colour=NAVY):
    p.rect(x - w / 2, y - 11, w, 22, 5).toy(colour, width=2)
    p.text(text, x, y, 14, CREAM, squeeze=w - 8)


def design_house(i):
    i.floor(0.05, 0.05, 2.95, 2.95, "#efe6d4")
    i.block(0.7, 0.7, 2.8, 2.8, 0, 58, CREAM)
    i.panes(0.7, 0.7, 2.8, 2.8, 8, 52, 5, 2, "#a9daf5")
    i.block(0.95, 1.5, 2.8, 2.8, 58, 112, ORANGE)
    i.panes(0.95, 1.5, 2.8, 2.8, 62, 108, 4, 2)
    x, y = i.at(1.9, 2.1, 132)
    draw_icon(i.p, "pencil", x, y - 16, 76)
    x, y = i.at(0.7, 1.5, 30)
    _sign(i.p, "设计院", x, y + 2, 78, ORANGE)
    for t in ((0.3, 0.3), (0.32, 1.2), (1.3, 0.3), (2.4, 0.3), (0.3, 2.5)):
        i.tree(*t, 34)


def research(i):
    i.floor(0.05, 0.05, 2.95, 2.95, "#dcebe6")
    i.block(0.6, 0.6, 2.8, 1.9, 0, 66, "#e9f3f7")
    i.panes(0.6, 0.6, 2.8, 1.9, 8, 60, 5, 3, "#7cd0c4")
    i.drum(1.3, 2.4, 0.42, 0, 96, "#d9e6ee")
    i.dome(1.3, 2.4, 0.42, 96, TEAL)
    x, y = i.at(2.1, 1.2, 66)
    i.p.path(f"M{x} {y} V{y - 26}").line(INK, 5)
    i.p.path(f"M{x - 32} {y - 46} Q{x + 4} {y - 10} {x + 30} {y - 66} Z").toy(WHITE, width=3)
    i.p.path(f"M{x} {y - 36} L{x - 12} {y - 66}").line(INK, 3)
    i.p.disc(x - 12, y - 67, 4).fill(RED)
    x, y = i.at(0.6, 1.2, 40)
    _sign(i.p, "研究所", x, y + 10, 78, TEAL)
    for t in ((0.3, 0.4), (1.6, 0.3), (2.6, 0.3)):
        i.tree(*t, 34, "#49a88f")


def factory(i, kind):
    c = KIND[kind]
    i.floor(0.05, 0.05, 2.95, 2.95, "#c9d0d6")
    i.chimney(2.5, 2.5, 0, 168)
    i.chimney(2.0, 2.6, 0, 140, "#b85a3e", False)
    i.block(0.8, 0.7, 2.8, 2.3, 0, 56, mix(c, CREAM, 0.45))
    i.panes(0.8, 0.7, 2.8, 2.3, 22, 50, 5, 1)
    for k in range(3):  # a sawtooth roof
        a = 0.8 + k * 0.667
        i.quad((a, 0.7, 56), (a, 2.3, 56), (a, 2.3, 92), (a, 0.7, 92)).fill("#bfe3f7", keep=True).line(INK, 2.5)
        i.quad((a, 0.7, 92), (a + 0.667, 0.7, 56), (a + 0.667, 2.3, 56), (a, 2.3, 92)).fill(light(c, 0.1), keep=True).line(INK, 2.5)
        i.quad((a, 0.7, 56), (a + 0.667, 0.7, 56), (a, 0.7, 92)).fill(dark(c, 0.2), keep=True).line(INK, 2.5)
    i.door(1.3, 0.7, 0, 0.5, 36)
    i.door(0.8, 1.2, 1, 0.5, 36)
    i.crates(0.3, 0.3, [c, light(c, 0.3), dark(c, 0.1)])
    i.crates(1.9, 0.22, [light(c, 0.2), c])


def warehouse(i, kind):
    c = KIND[kind]
    i.floor(0.05, 0.05, 2.95, 1.95, "#c9d0d6")
    i.block(0.5, 0.45, 2.85, 1.8, 0, 58, mix(c, PAPER, 0.5))
    i.gable(0.5, 0.45, 2.85, 1.8, 58, 44, c)
    for a in (0.75, 1.5, 2.25):
        i.door(a, 0.45, 0, 0.42, 36, dark(c, 0.3))
    i.door(0.5, 0.85, 1, 0.5, 40, dark(c, 0.3))
    i.crates(0.12, 0.12, [light(c, 0.2), c, c], 0.24, 15)


def flower_bed(i):
    i.floor(0.06, 0.06, 0.94, 0.94, "#7cc95a", "#3d7a35")
    for k in range(9):
        x, y = i.at(0.25 + k % 3 * 0.25, 0.25 + k // 3 * 0.25, 3)
        i.p.path(f"M{x} {y + 2} V{y - 8}").line(PINE, 2)
        i.p.disc(x, y - 10, 5.5).toy((RED, GOLD, ROSE)[k % 3], width=1.5)


def lantern_post(i):
    i.floor(0.3, 0.3, 0.7, 0.7, "#cfd8e2")
    x, y = i.at(0.5, 0.5)
    i.p.rect(x - 3.5, y - 78, 7, 80, 2).toy(COAL, width=2)
    i.p.disc(x, y - 86, 34).fill(glow(x, y - 86, 34, alpha("#fff0a8", 0.8), alpha("#fff0a8", 0)))
    i.p.disc(x, y - 86, 12).toy("#fff2b0", width=2.5)
    i.p.path(f"M{x - 14} {y - 92} L{x} {y - 108} L{x + 14} {y - 92} Z").toy(PINE, width=2.5)


def fountain(i):
    i.floor(0.1, 0.1, 1.9, 1.9, "#dfe6ee")
    i.drum(1, 1, 0.66, 0, 14, "#c3d0dc", "#7fd0f5")
    i.drum(1, 1, 0.28, 14, 40, "#d5dfe9", "#a5e0fa")
    x, y = i.at(1, 1, 42)
    for s in (-1, 1):
        for k in (14, 26):
            i.p.path(f"M{x} {y} Q{x + s * k * 0.6} {y - 44 + k} {x + s * k} {y + 18}").line(alpha("#bfeaff", 0.95), 4)
    i.p.path(f"M{x} {y} V{y - 32}").line(WHITE, 5)


def pavilion(i):
    i.floor(0.1, 0.1, 1.9, 1.9, "#8fd06a", "#3d7a35")
    i.floor(0.5, 0.5, 1.5, 1.5, "#e3d2b0", z=5)
    for a, b in ((1.42, 1.42), (0.58, 1.42), (1.42, 0.58), (0.58, 0.58)):
        x, y = i.at(a, b, 5)
        i.p.rect(x - 4, y - 54, 8, 54, 2).toy(RED, width=2)
    i.spire(0.42, 0.42, 1.58, 1.58, 56, 46, TEAL)
    x, y = i.at(1, 1, 104)
    i.p.disc(x, y, 5).toy(GOLD, width=2)
    i.tree(0.3, 1.6, 34)
    i.tree(1.7, 0.3, 34)


def windmill(i):
    i.floor(0.1, 0.1, 1.9, 1.9, "#8fd06a", "#3d7a35")
    i.drum(1, 1, 0.34, 0, 96, CREAM)
    x, y = i.at(1, 1, 96)
    i.p.path(f"M{x - 26} {y + 4} L{x} {y - 32} L{x + 26} {y + 4} Q{x} {y + 16} {x - 26} {y + 4} Z").toy(RED, width=2.5)
    for k in range(4):
        with i.p.at(x - 6, y + 6, turn=k * 90 + 20):
            i.p.rect(-2.5, -62, 5, 62).fill(BARK)
            i.p.rect(2, -62, 15, 46, 2).toy(PAPER, width=2)
    i.p.disc(x - 6, y + 6, 6).toy(GOLD, width=2)
    i.door(0.72, 0.94, 1, 0.14, 24, WOOD)


def pond(i):
    i.floor(0.08, 0.08, 2.92, 1.92, "#8fd06a", "#3d7a35")
    x, y = i.at(1.5, 1)
    with i.p.at(x, y, turn=-8):
        i.p.disc(0, 0, 96, 42).fill(down(84, "#5bb8ec", "#9fdcf8", y=-42), keep=True).line("#cbb58a", 7, keep=True).line(INK, 2)
        for dx, dy in ((-50, 6), (-30, -14), (36, 12), (52, -4)):
            i.p.disc(dx, dy, 9, 5).toy(GREEN, width=1.6)
        i.p.disc(-48, 2, 4).disc(38, 8, 4).fill(ROSE)
        i.p.path("M-6 2 Q2 -12 8 -10 Q12 -8 8 -4 Q22 -4 26 2 Q10 10 -6 2 Z").toy(WHITE, width=2)
    for t in ((0.3, 1.6), (2.65, 1.6), (2.6, 0.35), (0.35, 0.4)):
        i.tree(*t, 38)


def cherry_wood(i):
    i.floor(0.06, 0.06, 2.94, 2.94, "#a5dc7a", "#3d7a35")
    i.floor(1.35, 0.06, 1.65, 2.94, SAND, alpha(WOOD, 0.5), 1.5)
    for b in (2.5, 1.8, 1.1, 0.5):
        for a in (2.5, 1.95, 1.05, 0.45):
            i.tree(a, b, 62, "#f7a8c4")


def clock_tower(i):
    i.floor(0.1, 0.1, 1.9, 1.9, "#dfe6ee")
    i.block(0.6, 0.6, 1.4, 1.4, 0, 150, "#d98a5a")
    i.panes(0.6, 0.6, 1.4, 1.4, 12, 84, 2, 3)
    for side in (0, 1):
        x, y = i.at(1, 0.6, 122) if side == 0 else i.at(0.6, 1, 122)
        i.p.disc(x, y, 13, 16).fill(WHITE, keep=True).line(INK, 3)
        i.p.path(f"M{x} {y} V{y - 9} M{x} {y} L{x + 6} {y + 2}").line(INK, 2.5)
    i.spire(0.6, 0.6, 1.4, 1.4, 150, 56, TEAL)


def big_wheel(i):
    i.floor(0.06, 0.06, 2.94, 2.94, "#cfe0ee")
    x, y = i.at(1.5, 1.5, 150)
    for s in (-1, 1):
        i.p.path(f"M{x} {y} L{x + s * 66} {y + 148}").line(INK, 12, keep=True).line(light(STEEL, 0.3), 7)
    r = 118
    for k in range(12):
        a = k * math.pi / 6
        i.p.path(f"M{x} {y} L{x + r * math.cos(a)} {y + r * math.sin(a)}").line(alpha(INK, 0.55), 3)
    i.p.disc(x, y, r).line(INK, 11, keep=True).line(RED, 6)
    i.p.disc(x, y, r * 0.7).line(INK, 6, keep=True).line(WHITE, 3)
    for k in range(12):
        a = k * math.pi / 6
        cx, cy = x + r * math.cos(a), y + r * math.sin(a)
        i.p.path(f"M{cx - 13} {cy + 4} H{cx + 13} L{cx + 10} {cy + 22} H{cx - 10} Z").toy((GOLD, SKY, ROSE, GREEN)[k % 4], width=2.5)
        i.p.path(f"M{cx - 13} {cy + 4} Q{cx} {cy - 14} {cx + 13} {cy + 4}").line(INK, 3)
    i.p.disc(x, y, 12).toy(GOLD, width=3)
    i.block(1.1, 0.3, 1.9, 0.7, 0, 26, RED)


def loco_statue(i):
    i.floor(0.06, 0.06, 1.94, 2.94, "#8fd06a", "#3d7a35")
    i.block(0.4, 0.5, 1.6, 2.5, 0, 26, "#cfd8e2")
    x, y = i.at(1, 1.5, 30)
    with i.p.at(x - 66, y - 100, 1.3):
        ICONS["loco"](i.p)
    i.tree(0.22, 2.6, 34)
    i.tree(1.7, 0.26, 34)


def music_square(i):
    i.floor(0.06, 0.06, 4.94, 4.94, "#dbe4ec")
    for k, c in enumerate(("#f2c9a0", "#e9b98a", "#f7e0b8")):
        q = 0.6 + k * 0.6
        i.floor(q, q, 5 - q, 5 - q, c, alpha(WOOD, 0.7), 2)
    i.drum(2.9, 2.9, 0.9, 0, 18, "#e3d2b0", "#fff3d6")
    x, y = i.at(2.9, 2.9, 18)
    i.p.path(f"M{x - 64} {y + 4} Q{x - 66} {y - 100} {x} {y - 106} Q{x + 66} {y - 100} {x + 64} {y + 4} Q{x + 40} {y - 54} {x} {y - 56} Q{x - 40} {y - 54} {x - 64} {y + 4} Z").toy(PURPLE, width=3)
    i.p.path(f"M{x - 12} {y - 6} V{y - 38} L{x + 14} {y - 44} V{y - 12}").line(INK, 5)
    i.p.disc(x - 17, y - 5, 7, 5).disc(x + 9, y - 11, 7, 5).fill(INK)
    for k in range(5):
        for t in ((0.35, 0.5 + k), (0.5 + k, 0.35), (4.7, 0.5 + k), (0.5 + k, 4.7)):
            i.tree(*t, 40)
    for t in ((1.3, 2.2), (2.2, 1.3), (1.2, 1.2)):
        x, y = i.at(*t)
        i.p.rect(x - 24, y - 14, 48, 7, 3).toy(WOOD, width=2)


def lighthouse(i):
    i.floor(0.08, 0.08, 0.92, 0.92, "#cbb58a")
    for k in range(4):
        i.drum(0.5, 0.5, 0.27 - k * 0.03, k * 28, (k + 1) * 28, (WHITE, RED)[k % 2])
    x, y = i.at(0.5, 0.5, 112)
    i.p.disc(x, y - 12, 40).fill(glow(x, y - 12, 40, alpha("#fff0a8", 0.85), alpha("#fff0a8", 0)))
    i.p.rect(x - 9, y - 20, 18, 20, 3).toy("#ffe98a", width=2.5)
    i.p.path(f"M{x - 13} {y - 19} Q{x} {y - 40} {x + 13} {y - 19} Z").toy(RED, width=2.5)


BUILDINGS = {1: trade_centre, 2: design_house, 3: research, 101: flower_bed, 102: lantern_post, 103: fountain, 104: pavilion,
             105: windmill, 106: pond, 107: cherry_wood, 108: clock_tower, 109: big_wheel, 110: loco_statue, 111: music_square,
             112: lighthouse}
BUILDINGS.update({11 + k: (lambda i, k=k: factory(i, k)) for k in range(6)})
BUILDINGS.update({21 + k: (lambda i, k=k: warehouse(i, k)) for k in range(6)})
# Footprint, and the height that the picture needs above it.
SIZES = {1: (3, 3, 190), 2: (3, 3, 130), 3: (3, 3, 120), 101: (1, 1, 20), 102: (1, 1, 110), 103: (2, 2, 70), 104: (2, 2, 80),
         105: (2, 2, 120), 106: (3, 2, 30), 107: (3, 3, 40), 108: (2, 2, 180), 109: (3, 3, 210), 110: (2, 3, 90), 111: (5, 5, 60),
         112: (1, 1, 150)}
SIZES.update({11 + k: (3, 3, 196) for k in range(6)})
SIZES.update({21 + k: (3, 2, 82) for k in range(6)})


def building(p, number):
    w, h, _ = SIZES[number]
    BUILDINGS[number](Iso(p, h * CELL, p.h))
