"""Things seen from a corner, as the free trade zone has them: blocks, roofs, drums and trees on a grid of cells.

a runs to the upper right, b to the upper left from the lowest corner, one cell each; heights are in pixels.
"""
from contextlib import contextmanager

from icons import *

CELL = 56  # half a cell's width; half as high


def hull(points):
    """The outline around some points."""
    def half(ordered):
        out = []
        for x, y in ordered:
            while len(out) > 1 and (out[-1][0] - out[-2][0]) * (y - out[-2][1]) <= (out[-1][1] - out[-2][1]) * (x - out[-2][0]):
                out.pop()
            out.append((x, y))
        return out[:-1]
    return half(sorted(points)) + half(sorted(points, reverse=True))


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

    def gable(self, a0, b0, a1, b1, z, h, colour, wall=None):
        """A roof whose ridge runs along a."""
        m, o = (b0 + b1) / 2, 0.08
        self.quad((a0 - o, b1 + o, z), (a1 + o, b1 + o, z), (a1 + o, m, z + h), (a0 - o, m, z + h)).fill(light(colour, 0.25), keep=True).line(INK, 2.5)
        self.quad((a0, b0, z), (a0, b1, z), (a0, m, z + h - 4)).fill(light(wall or colour, 0.25), keep=True).line(INK, 2.5)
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

    @contextmanager
    def turned(self):
        """The same grid with a and b exchanged, for things that lie along b."""
        with self.p.at(self.x, self.y, flip=True):
            yield Iso(self.p, 0, 0)

    def cast(self, a0, b0, a1, b1, length=0.25):
        """The shadow of a block, to the lower right."""
        self.quad((a0, b0), (a0 + length / 2, b0 - length), (a1 + length / 2, b0 - length), (a1, b0)).fill(alpha(NAVY, 0.2))

    def beam(self, start, end, colour, width=5):
        self.p.poly(self.at(*start), self.at(*end), close=False).line(INK, width + 3.5, keep=True).line(colour, width)

    def pipe(self, a0, a1, b, r, z, colour, cap=None, half=False, width=2.5):
        """A drum that lies along a; its upper half is a vaulted roof."""
        turns = [k * math.pi / 12 for k in range(13 if half else 24)]
        near, far = ([self.at(a, b + r * math.cos(t), z + r * 58 * math.sin(t)) for t in turns] for a in (a0, a1))
        x, y = self.at(a0, b, z)
        sheen = cairo.LinearGradient(x - r * 30, y - r * 62, x + r * 34, y + r * 62)
        for place, shade in enumerate((light(colour, 0.4), colour, dark(colour, 0.25))):
            sheen.add_color_stop_rgb(place / 2, *rgb(shade))
        self.p.poly(*hull(near + far)).fill(sheen, keep=True).line(INK, width)
        self.p.poly(*near).fill(cap or light(colour, 0.2), keep=True).line(INK, width)

    def cone(self, a, b, r, z, h, colour, edge=INK):
        x, y = self.at(a, b, z)
        w = r * CELL * 1.2
        self.p.path(f"M{x - w} {y} L{x} {y - h} L{x + w} {y} C{x + w} {y + w * 0.66} {x - w} {y + w * 0.66} {x - w} {y} Z")
        self.p.fill(across(2 * w, light(colour, 0.3), colour, dark(colour, 0.25), x=x - w), keep=True).line(edge, 2.2)

    def fir(self, a, b, s=60, colour=PINE):
        self.p.shadow(*self.at(a, b), s * 0.34, s * 0.15, 0.35)
        for k in range(3):
            self.cone(a, b, s * (0.0044 - k * 0.001), s * (0.12 + k * 0.24), s * 0.46, light(colour, k * 0.08), dark(colour, 0.55))

    def house(self, a0, b0, a1, b1, h, wall, roof):
        self.cast(a0, b0, a1, b1)
        self.block(a0, b0, a1, b1, 0, h, wall)
        self.panes(a0, b0, a1, b1, 6, h - 2, round((a1 - a0) * 2), max(1, h // 30), "#8fcdf0")
        self.gable(a0, b0, a1, b1, h, (b1 - b0) * 28, roof, wall)

    def container(self, a, b, z, colour, length=1.15):
        self.block(a, b, a + length, b + 0.5, z, z + 28, colour, 2)
        for k in range(1, 7):
            self.quad((a + length * k / 7, b, z + 4), (a + length * k / 7, b, z + 24)).line(alpha(INK, 0.25), 1.5)

    def chassis(self, a, b, length, z=0, colour=COAL):
        """Of a wagon whose middle line runs along b."""
        self.block(a, b - 0.26, a + length, b + 0.26, z + 9, z + 16, colour, 2)
        for along in (0.2, 0.45, length - 0.45, length - 0.2):
            self.p.disc(*self.at(a + along, b - 0.27, z + 7), 6, 7.5).fill(SLATE, keep=True).line(INK, 2)

    def steam_engine(self, a, b, colour, z=0):
        """Two cells long, heading for the lower left."""
        self.chassis(a, b, 2, z, RED)
        self.block(a + 1.35, b - 0.29, a + 2, b + 0.29, z + 16, z + 62, colour, 2)
        self.panes(a + 1.35, b - 0.29, a + 2, b + 0.29, z + 38, z + 60, 2, 1, "#fff2b0")
        self.block(a + 1.28, b - 0.34, a + 2.06, b + 0.34, z + 62, z + 67, COAL, 2)
        self.pipe(a + 0.1, a + 1.35, b, 0.25, z + 31, colour, COAL, width=2)
        self.drum(a + 0.9, b, 0.09, z + 44, z + 54, GOLD)
        self.drum(a + 0.35, b, 0.1, z + 44, z + 68, COAL, BLACK)
        self.p.disc(*self.at(a + 0.08, b, z + 31), 4.5).fill(GOLD)
