"""Drawing kit of the game's pictures: the palette, a painter over cairo, text, button states and sheets of frames."""
import math
import random
import re

import cairo
import numpy as np

# One palette for everything. Whoever needs another shade mixes it from these.
INK = "#14305c"
NAVY = "#0d2f63"
BLUE = "#1f6fc4"
SKY = "#56b8f0"
ICE = "#d9effc"
PAPER = "#f3f9fe"
CREAM = "#fff3d2"
GOLD = "#ffc93a"
AMBER = "#f0952a"
ORANGE = "#f47a30"
RED = "#e0483c"
ROSE = "#f58fa0"
PURPLE = "#8d5fd0"
GREEN = "#5db545"
LEAF = "#8fce5a"
PINE = "#2f7f52"
TEAL = "#2fa8a0"
WOOD = "#9a6a3e"
BARK = "#6b4429"
SAND = "#e8cf9a"
SKIN = "#fcd3ac"
STEEL = "#9fb2c6"
SLATE = "#5b6f86"
COAL = "#2b3542"
WHITE = "#ffffff"
BLACK = "#000000"

FONT = "Noto Sans CJK SC"


def rgb(colour):
    if isinstance(colour, str):
        v = colour.lstrip("#")
        return tuple(int(v[i:i + 2], 16) / 255 for i in range(0, len(v), 2))
    return colour


def mix(a, b, t):
    a, b = rgb(a), rgb(b)
    return tuple(x + (y - x) * t for x, y in zip(a[:3], b[:3]))


def light(colour, t=0.3):
    return mix(colour, WHITE, t)


def dark(colour, t=0.3):
    return mix(colour, "#0a1c3c", t)


def alpha(colour, a):
    return (*rgb(colour)[:3], a)


def down(h, *colours, y=0):
    """Vertical gradient from y to y + h."""
    g = cairo.LinearGradient(0, y, 0, y + h)
    for i, c in enumerate(colours):
        g.add_color_stop_rgba(i / max(1, len(colours) - 1), *rgb(c), *(() if len(rgb(c)) == 4 else (1,)))
    return g


def across(w, *colours, x=0):
    g = cairo.LinearGradient(x, 0, x + w, 0)
    for i, c in enumerate(colours):
        g.add_color_stop_rgba(i / max(1, len(colours) - 1), *rgb(c), *(() if len(rgb(c)) == 4 else (1,)))
    return g


def glow(x, y, r, *colours):
    g = cairo.RadialGradient(x, y, 0, x, y, r)
    for i, c in enumerate(colours):
        g.add_color_stop_rgba(i / max(1, len(colours) - 1), *rgb(c), *(() if len(rgb(c)) == 4 else (1,)))
    return g


class Pen:
    """A cairo context with the few words that the art is written in. Shapes are paths; fill(), line() and toy() paint them."""

    SHARPNESS = 1  # pixels of each unit that w, h and all places count in

    def __init__(self, w, h):
        self.w, self.h = int(math.ceil(w)), int(math.ceil(h))
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, self.w * self.SHARPNESS, self.h * self.SHARPNESS)
        self.surface.set_device_scale(self.SHARPNESS, self.SHARPNESS)
        self.c = cairo.Context(self.surface)
        self.c.set_line_join(cairo.LINE_JOIN_ROUND)
        self.c.set_line_cap(cairo.LINE_CAP_ROUND)

    # --- placing
    def at(self, x=0, y=0, scale=1, turn=0, flip=False):
        """`with p.at(...)`: draw in moved, scaled, turned coordinates."""
        return _At(self.c, x, y, scale, turn, flip)

    # --- paths
    def rect(self, x, y, w, h, r=0):
        c = self.c
        r = min(r, w / 2, h / 2)
        if r <= 0:
            c.rectangle(x, y, w, h)
            return self
        c.new_sub_path()
        c.arc(x + w - r, y + r, r, -math.pi / 2, 0)
        c.arc(x + w - r, y + h - r, r, 0, math.pi / 2)
        c.arc(x + r, y + h - r, r, math.pi / 2, math.pi)
        c.arc(x + r, y + r, r, math.pi, math.pi * 1.5)
        c.close_path()
        return self

    def disc(self, x, y, rx, ry=None):
        c = self.c
        c.save()
        c.translate(x, y)
        c.scale(rx, ry or rx)
        c.new_sub_path()
        c.arc(0, 0, 1, 0, 2 * math.pi)
        c.restore()
        return self

    def arc(self, x, y, r, a, b):
        self.c.new_sub_path()
        self.c.arc(x, y, r, math.radians(a), math.radians(b))
        return self

    def poly(self, *points, close=True):
        for i, (x, y) in enumerate(points):
            (self.c.line_to if i else self.c.move_to)(x, y)
        if close:
            self.c.close_path()
        return self

    def path(self, text):
        """Path in SVG letters: M L H V C Q Z, small letters relative."""
        c, x, y, sx, sy = self.c, 0, 0, 0, 0
        for op, args in re.findall(r"([MLHVCQZmlhvcqz])([^MLHVCQZmlhvcqz]*)", text):
            v = [float(n) for n in re.findall(r"-?\d*\.?\d+", args)]
            rel, k = op.islower(), op.upper()
            if k == "Z":
                c.close_path()
                x, y = sx, sy
                continue
            n = {"M": 2, "L": 2, "H": 1, "V": 1, "C": 6, "Q": 4}[k]
            for i in range(0, len(v), n):
                a = v[i:i + n]
                if k == "H":
                    x = a[0] + (x if rel else 0)
                    c.line_to(x, y)
                    continue
                if k == "V":
                    y = a[0] + (y if rel else 0)
                    c.line_to(x, y)
                    continue
                if rel:
                    a = [q + (y if j % 2 else x) for j, q in enumerate(a)]
                if k == "M" and i == 0:
                    c.move_to(*a)
                    sx, sy = a
                elif k in "ML":
                    c.line_to(*a)
                elif k == "C":
                    c.curve_to(*a)
                else:
                    qx, qy, ex, ey = a
                    c.curve_to(x + 2 / 3 * (qx - x), y + 2 / 3 * (qy - y), ex + 2 / 3 * (qx - ex), ey + 2 / 3 * (qy - ey), ex, ey)
                x, y = a[-2:]
        return self

    def star(self, x, y, r, points=5, inner=0.46, turn=0):
        pts = []
        for i in range(points * 2):
            a = math.pi * i / points - math.pi / 2 + turn
            q = r if i % 2 == 0 else r * inner
            pts.append((x + q * math.cos(a), y + q * math.sin(a)))
        return self.poly(*pts)

    # --- paint
    def _source(self, paint):
        if isinstance(paint, cairo.Pattern):
            self.c.set_source(paint)
        else:
            self.c.set_source_rgba(*rgb(paint), *(() if len(rgb(paint)) == 4 else (1,)))

    def fill(self, paint, keep=False):
        self._source(paint)
        (self.c.fill_preserve if keep else self.c.fill)()
        return self

    def line(self, paint, width=2, keep=False):
        self._source(paint)
        self.c.set_line_width(width)
        (self.c.stroke_preserve if keep else self.c.stroke)()
        return self

    def toy(self, colour, edge=INK, width=3, shine=0.28, shade=0.22):
        """The house look of a solid thing: light from above, darker foot, one dark outline."""
        x0, y0, x1, y1 = self.c.path_extents()
        self.fill(down(y1 - y0, light(colour, shine), colour, dark(colour, shade), y=y0), keep=True)
        if width:
            return self.line(edge, width)
        self.c.new_path()
        return self

    def clip(self):
        """`with p.clip():` paint only inside the current path."""
        return _Clip(self.c)

    def shadow(self, x, y, rx, ry, a=0.3):
        with self.at(x, y):
            self.c.scale(rx, ry)
            self.c.arc(0, 0, 1, 0, 7)
            self.fill(glow(0, 0, 1, alpha(BLACK, a), alpha(BLACK, a * 0.7), alpha(BLACK, 0)))
        return self

    def put(self, pen, x=0, y=0, a=1):
        self.c.set_source_surface(pen.surface, x, y)
        self.c.paint_with_alpha(a)
        return self

    # --- text
    def text(self, s, x, y, size, colour=WHITE, edge=None, width=0, align=0.5, bold=True, squeeze=None):
        """One line; (x, y) is the middle of its height and the `align` part of its width."""
        c = self.c
        c.select_font_face(FONT, cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD if bold else cairo.FONT_WEIGHT_NORMAL)
        c.set_font_size(size)
        w = c.text_extents(s).x_advance
        k = min(1, squeeze / w) if squeeze and w else 1
        with self.at(x - w * k * align, y + size * 0.36 * k, k):
            c.move_to(0, 0)
            c.text_path(s)
            if edge:
                self.line(edge, width * 2, keep=True)
            self.fill(colour)
        return self

    def title(self, s, x, y, size):
        """Poster lettering as the dialogs' own titles have it."""
        self.text(s, x, y, size, "#17d0f3", "#17d0f3", size / 8)
        return self.text(s, x, y, size, WHITE, "#00609c", size / 16)

    # --- pixels
    def raw(self):
        """Premultiplied BGRA rows, to be changed in place; mark_dirty() the surface then."""
        self.surface.flush()
        w, h = self.surface.get_width(), self.surface.get_height()
        return np.ndarray((h, self.surface.get_stride() // 4, 4), np.uint8, self.surface.get_data())[:, :w]

    def pixels(self):
        """Straight-alpha RGBA rows as an array."""
        out = self.raw()[:, :, [2, 1, 0, 3]].astype(np.uint16)
        al = np.maximum(out[:, :, 3:], 1)
        out[:, :, :3] = np.minimum(255, (out[:, :, :3] * 255 + al // 2) // al)
        return out.astype(np.uint8)


class _At:
    def __init__(self, c, x, y, scale, turn, flip):
        self.c, self.m = c, (x, y, scale, turn, flip)

    def __enter__(self):
        x, y, scale, turn, flip = self.m
        self.c.save()
        self.c.translate(x, y)
        if turn:
            self.c.rotate(math.radians(turn))
        sx, sy = scale if isinstance(scale, tuple) else (scale, scale)
        self.c.scale(-sx if flip else sx, sy)

    def __exit__(self, *_):
        self.c.restore()


class _Clip:
    def __init__(self, c):
        self.c = c

    def __enter__(self):
        self.path = self.c.copy_path()
        self.c.save()
        self.c.clip()

    def __exit__(self, *_):
        self.c.restore()


# --- states of a button, made from its normal picture

def pressed(p):
    q = Pen(p.w, p.h)
    with q.at(p.w * 0.02, p.h * 0.02 + 1, 0.96):
        q.put(p)
    q.c.set_operator(cairo.OPERATOR_ATOP)
    q.rect(0, 0, p.w, p.h).fill(alpha("#04204a", 0.24))
    return q


def grayed(p):
    q = Pen(p.w, p.h).put(p)
    a = q.raw()
    y = a[:, :, 0] * 0.15 + a[:, :, 1] * 0.55 + a[:, :, 2] * 0.3
    al = a[:, :, 3] / 255.0
    a[:, :, :3] = (y * 0.5 + 104 * al)[:, :, None] * (1.04, 1, 0.95)  # pale and cool: it steps back
    q.surface.mark_dirty()
    return q


STATES = {"up": lambda p: p, "down": pressed, "gray": grayed, "1": lambda p: p, "2": pressed}

class Sheet:
    """The frames of one atlas: name -> function that returns a Pen. Nothing is drawn until the atlas is built."""

    def __init__(self, name, sharpness=2):
        self.name, self.frames, self.sharpness = name, {}, sharpness

    def add(self, name, w, h, draw, *args):
        """draw(pen, *args) paints a picture of w x h."""
        def make():
            p = Pen(w, h)
            draw(p, *args)
            return p
        assert name not in self.frames, name
        self.frames[name] = make

    def states(self, base, w, h, draw, *args, states="up down gray", gap="_"):
        """base_up.png, base_down.png, ... from one picture."""
        for s in states.split():
            def make(s=s):
                p = Pen(w, h)
                draw(p, *args)
                return STATES[s](p)
            self.frames[f"{base}{gap}{s}.png"] = make

    def pair(self, base, w, h, draw, *args):
        self.states(base, w, h, draw, *args, states="1 2")


class Pictures(Sheet):
    """Pictures that are files of their own, named by their path below the assets."""


def dice(*seed):
    """Chance that falls the same way in every build."""
    return random.Random("/".join(map(str, seed)))
