"""Whole dialog pictures. Their captions stand where the screens put the values, in the screens' own coordinates."""
from land import *
from panels import *

BROWN = "#7a4a1c"


class Page:
    """A picture of w x h whose middle the screen puts at (cx, cy); y grows upwards there."""

    def __init__(self, p, cx=480, cy=320):
        self.p, self.cx, self.cy = p, cx, cy

    def xy(self, x, y):
        return x - self.cx + self.p.w / 2, self.p.h / 2 - (y - self.cy)

    def text(self, s, x, y, size=20, colour=BROWN, edge=None, width=0, align=0.5, squeeze=None):
        self.p.text(s, *self.xy(x, y), size, colour, edge, width, align, squeeze=squeeze)
        return self

    def icon(self, name, x, y, size):
        draw_icon(self.p, name, *self.xy(x, y), size)
        return self

    def box(self, x, y, w, h, colour="#dcedfa", edge="#7fb2dc", r=8):
        """A field with its middle at (x, y)."""
        px, py = self.xy(x, y)
        self.p.rect(px - w / 2, py - h / 2, w, h, r).fill(colour, keep=True).line(edge, 2)
        return self

    def paper(self, x, y, w, h, colour=PAPER, edge="#2d6fb4"):
        px, py = self.xy(x, y)
        paper(self.p, px - w / 2, py - h / 2, w, h, 14, colour, edge)
        return self

    def line(self, x0, y0, x1, y1, colour=alpha(WOOD, 0.4), width=2):
        (ax, ay), (bx, by) = self.xy(x0, y0), self.xy(x1, y1)
        self.p.poly((ax, ay), (bx, by), close=False).line(colour, width)
        return self

    def value(self, caption, x, y, w=150, h=28, size=18, gap=8):
        """A caption left of the field whose middle is (x, y)."""
        self.box(x, y, w, h)
        return self.text(caption, x - w / 2 - gap, y, size, align=1)


def frame(p, title=None, size=34, top=34):
    """A blue board with a plate for its name on the upper edge."""
    w, h = p.w, p.h
    p.rect(6, top + 10, w - 8, h - top - 11, 22).fill(alpha("#04142e", 0.3))
    board(p, 0, top, w, h - top - 7, 22)
    rivets(p, 0, top, w, h - top - 7, 19)
    wide = max(240, w * 0.42)
    sign(p, w / 2 - wide / 2, 4.5, wide, 58)
    if title:
        p.title(title, w / 2, 33, size)


def framed(title, draw=None, centre=(480, 320), inner=None, colour=PAPER):
    """The usual page: frame, a light field, then what draw adds."""
    def make(p):
        frame(p, title)
        paper(p, 18, 74, p.w - 36, p.h - 74 - (inner or 26), 14, colour, "#2d6fb4" if colour == PAPER else "#a8763a")
        if draw:
            draw(Page(p, *centre))
    return make
