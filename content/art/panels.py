"""Buttons, panels, cards and bars: the surfaces that every screen stands on."""
from icons import *

BUTTON = {  # face colour, edge colour
    "blue": ("#2f86e0", NAVY), "gold": ("#ffbf2e", "#8a4a0c"), "green": ("#5dbb3f", "#1d5a2a"),
    "red": ("#e5533f", "#7a1c1c"), "orange": ("#f88a2c", "#8a3a0c"), "pale": ("#a9d4f4", "#245a94"),
    "purple": ("#8d66dc", "#3b2470"), "navy": ("#235596", "#0a2148"),
}


def key_face(p, x, y, w, h, look="blue", r=None):
    """A raised key: a lip below, a lit face, a gloss on its upper half."""
    face, edge = BUTTON[look]
    r = r if r is not None else min(h * 0.28, 16)
    lip = max(3, h * 0.07)
    p.rect(x + 1.5, y + 1.5, w - 3, h - 3, r).fill(dark(face, 0.5), keep=True).line(edge, 3)
    p.rect(x + 3, y + 3, w - 6, h - 6 - lip, r - 1.5).fill(down(h, light(face, 0.34), face, dark(face, 0.16), y=y))
    p.rect(x + 4.5, y + 4.5, w - 9, h - 9 - lip, r - 2.5).line(alpha(WHITE, 0.38), 1.6)
    p.rect(x + 7, y + 6, w - 14, (h - lip) * 0.38, r * 0.65).fill(down(h * 0.4, alpha(WHITE, 0.5), alpha(WHITE, 0.08), y=y))


def key(p, look="blue", r=None):
    key_face(p, 0, 0, p.w, p.h, look, r)


def icon_key(p, name, look="blue", caption=None, size=None):
    """A square key with its picture, and under it what it is called."""
    key(p, look)
    s = size or min(p.w, p.h)
    if caption:
        draw_icon(p, name, p.w / 2, p.h * 0.42, s * 0.58)
        p.text(caption, p.w / 2, p.h * 0.82, s * 0.205, WHITE, INK, s * 0.03, squeeze=p.w - 8)
    else:
        draw_icon(p, name, p.w / 2, p.h * 0.48, s * 0.66)


def badge(p, name, caption=None):
    """A picture that is a button by itself, with its name at the foot."""
    p.disc(p.w / 2, p.h * 0.45, p.w * 0.42).fill(glow(p.w / 2, p.h * 0.4, p.w * 0.42, "#7fd0ff", "#2f7fd0"), keep=True)
    p.line(NAVY, 4.5, keep=True).line(GOLD, 2)
    draw_icon(p, name, p.w / 2, p.h * 0.43, p.w * 0.62)
    if caption:
        p.text(caption, p.w / 2, p.h * 0.835, p.w * 0.24, "#fff6c8", INK, p.w * 0.04, squeeze=p.w - 4)


def rivets(p, x, y, w, h, inset, r=3, colour=GOLD):
    for cx, cy in ((x + inset, y + inset), (x + w - inset, y + inset), (x + inset, y + h - inset), (x + w - inset, y + h - inset)):
        p.disc(cx, cy, r).toy(colour, width=1.4)


def livery(h, y=0):
    """The blue of a board; light below, where dark notes stand."""
    return down(h, "#3d94e2", "#5db0ee", "#93d1f8", y=y)


def board(p, x, y, w, h, r=18):
    """The body of a dialog: a painted carriage side with a gold line."""
    p.rect(x + 2, y + 2, w - 4, h - 4, r).fill(livery(h, y), keep=True).line(NAVY, 4)
    p.rect(x + 5, y + 5, w - 10, h - 10, r - 3).line(alpha(WHITE, 0.35), 2)
    p.rect(x + 9, y + 9, w - 18, h - 18, r - 6).line(dark(BLUE, 0.35), 4, keep=True).line(GOLD, 2)


def paper(p, x, y, w, h, r=12, colour=PAPER, edge="#2d6fb4"):
    """A light field for texts and lists, let into a board."""
    p.rect(x + 1.5, y + 1.5, w - 3, h - 3, r).fill(down(h, mix(colour, ICE, 0.6), colour, y=y), keep=True).line(edge, 3)
    p.rect(x + 4, y + 4, w - 8, h - 8, r - 2).line(alpha(WHITE, 0.9), 2)


def sign(p, x, y, w, h):
    """The name plate above a dialog."""
    p.path(f"M{x} {y + h / 2} L{x + 22} {y} H{x + w - 22} L{x + w} {y + h / 2} L{x + w - 22} {y + h} H{x + 22} Z")
    p.fill(down(h, "#2a74c4", "#124a92", "#0d3a78", y=y), keep=True).line(NAVY, 8, keep=True).line(GOLD, 3.5)
    p.path(f"M{x + 26} {y + 6} H{x + w - 26}").line(alpha(WHITE, 0.4), 2.5)
    for s in (x + 22, x + w - 22):
        p.star(s, y + h / 2, 8).toy(GOLD, width=1.8)


def crest(p, x, y, s):
    """An engine looking at the player from above the name plate."""
    with p.at(x, y, s):
        for flip in (False, True):
            with p.at(flip=flip):
                for i, (tip, top) in enumerate(((104, -2), (86, -14), (66, -24))):
                    p.path(f"M20 34 Q{tip - 30} {top + 26} {tip} {top} Q{tip - 8} {top + 36} 20 44 Z").toy((AMBER, GOLD, CREAM)[i], width=2.5)
        p.path("M-34 44 V2 Q0 -46 34 2 V44 Z").toy(COAL, width=3)
        p.disc(0, 14, 25).toy(RED, width=3)
        p.disc(0, 14, 18).toy(COAL, width=2.5)
        p.star(0, 14, 12).toy(GOLD, width=1.8)
        p.disc(0, -15, 8).fill(glow(0, -15, 8, WHITE, GOLD), keep=True).line(INK, 2.5)


def dialog(p):
    """The large dialog frame: board, name plate and crest."""
    w, h = p.w, p.h
    p.rect(10, 103, w - 14, h - 105, 24).fill(alpha("#04142e", 0.28))
    board(p, 0, 89, w, h - 95, 22)
    rivets(p, 0, 89, w, h - 95, 20)
    crest(p, w / 2, 34, 1)
    sign(p, w / 2 - 200, 61, 400, 66)


def message(p, engine=True):
    """The message box; without its little engine where a figure stands."""
    w, h = p.w, p.h
    p.rect(6, 10, w - 8, h - 11, 22).fill(alpha("#04142e", 0.3))
    board(p, 0, 0, w, h - 7, 22)
    paper(p, 18, 18, w - 36, h - 108, 14, CREAM, "#a8763a")
    p.path(f"M30 {h - 24} H{w - 30}").line(alpha(NAVY, 0.35), 2)
    if engine:
        draw_icon(p, "loco", 62, h - 50, 62)


def small_box(p):
    """A box for a few choices, with a heading strip."""
    w, h = p.w, p.h
    p.rect(6, 10, w - 8, h - 11, 22).fill(alpha("#04142e", 0.3))
    board(p, 0, 0, w, h - 7, 22)
    paper(p, 16, 60, w - 32, h - 84, 14)


def card(p, look="blue", strip=0, r=12):
    """A cell of a list: a window with a light sky above, and a strip for the price or the buttons below."""
    w, h = p.w, p.h
    c, edge = {"blue": ("#bfe3fa", "#1e5ca6"), "gold": ("#ffe9b0", "#b0701c"), "green": ("#cdefc0", "#2f7f3f"),
               "gray": ("#d5dde6", "#66788c"), "dark": ("#28588f", "#0b2a56")}[look]
    p.rect(3, 4, w - 4, h - 5, r).fill(alpha("#04142e", 0.25))
    p.rect(1.5, 1.5, w - 4, h - 5, r).fill(down(h, light(c, 0.5), c, y=0), keep=True).line(edge, 3)
    if strip:
        p.rect(3, 3, w - 7, h - 8, r - 2)
        with p.clip():
            p.rect(0, h - strip - 3, w, strip + 3).fill(down(strip, mix(c, edge, 0.14), mix(c, edge, 0.3), y=h - strip))
            p.path(f"M0 {h - strip - 3} H{w}").line(alpha(WHITE, 0.7), 2)
    p.rect(4, 4, w - 9, h - 10, r - 2).line(alpha(WHITE, 0.75), 1.8)


def imprint(p, name, x, y, size, a=0.13):
    """A picture as if pressed into the paper."""
    q = Pen(p.w, p.h)
    draw_icon(q, name, x, y, size)
    q.c.set_operator(cairo.OPERATOR_ATOP)
    q.rect(0, 0, p.w, p.h).fill(alpha(BLUE, 0.7))
    p.put(q, a=a)


def unbought(p):
    """A place that is for sale, with a hint of the train that may stand there."""
    card(p, "gray", 38)
    imprint(p, "loco", p.w / 2, 48, 84)


def plate(p, colour="#2c6fb8", edge=NAVY, r=None, a=1):
    """A flat dark bar for numbers and short texts."""
    r = p.h / 2 if r is None else r
    p.rect(1.5, 1.5, p.w - 3, p.h - 3, r).fill(down(p.h, alpha(dark(colour, 0.35), a), alpha(colour, a)), keep=True).line(edge, 2.5)
    p.rect(4, 3.5, p.w - 8, p.h * 0.3, r * 0.6).fill(alpha(WHITE, 0.13))


def field(p):
    """What one types into."""
    p.rect(1, 1, p.w - 2, p.h - 2, 5).fill(PAPER, keep=True).line("#5f8fc0", 2)
    p.path(f"M4 3.5 H{p.w - 4}").line(alpha(NAVY, 0.18), 2)


def flat(p, fill, edge, width=2, r=0):
    """For stretching: nothing but a fill and a thin edge."""
    p.rect(width / 2, width / 2, p.w - width, p.h - width, r).fill(fill, keep=True).line(edge, width)


def tab(p, face, edge):
    """The ear of a page. It begins lower than the picture, which reaches over the plate of a dialog's heading."""
    w, h, top = p.w, p.h, 10
    p.path(f"M2 {h - 1} V{top + 12} Q2 {top} 14 {top} H{w - 14} Q{w - 2} {top} {w - 2} {top + 12} V{h - 1} Z")
    p.fill(down(h - top, light(face, 0.4), face, y=top), keep=True).line(edge, 3)
    p.path(f"M14 {top + 4} H{w - 14}").line(alpha(WHITE, 0.6), 2.5)


def side_arrow(p, look="gold"):
    """Points left; the layouts mirror it for the right side."""
    face, edge = BUTTON[look]
    w, h = p.w, p.h
    p.path(f"M{w - 6} 5 Q{w - 2} 5 {w - 4} 12 L{w * 0.72} {h / 2} L{w - 4} {h - 12} Q{w - 2} {h - 5} {w - 8} {h - 4} L4 {h / 2} Z")
    p.toy(face, edge, 3.5)
    p.path(f"M{w - 12} 13 L12 {h / 2}").line(alpha(WHITE, 0.6), 4)


def ring(p, colour=GOLD, width=6):
    r = min(p.w, p.h) / 2 - width
    p.disc(p.w / 2, p.h / 2, r).line(INK, width + 4, keep=True).line(colour, width)


def ribbon(p, text, colour=RED):
    """A band with short words."""
    w, h = p.w, p.h
    p.path(f"M2 {h * 0.2} H{w * 0.2} V{h - 2} H2 L{w * 0.07} {h * 0.6} Z M{w - 2} {h * 0.2} H{w * 0.8} V{h - 2} H{w - 2} L{w * 0.93} {h * 0.6} Z").toy(dark(colour, 0.25), width=2.5)
    p.rect(w * 0.11, 2, w * 0.78, h * 0.8, 4).toy(colour, width=2.5)
    p.text(text, w / 2, h * 0.42, h * 0.5, CREAM, INK, 1.5, squeeze=w * 0.72)


def stamp(p, text, colour=RED, turn=-12):
    """A rubber stamp."""
    with p.at(p.w / 2, p.h / 2, turn=turn):
        c, d = math.cos(math.radians(turn)), abs(math.sin(math.radians(turn)))
        wide = len(text) + 0.82  # in letters, with the rim
        s = min((p.w - 2) / (wide * c + 1.62 * d), (p.h - 2) / (wide * d + 1.62 * c))
        w, h = s * len(text) + s * 0.7, s * 1.5
        p.rect(-w / 2, -h / 2, w, h, s * 0.2).fill(alpha(WHITE, 0.55), keep=True).line(colour, s * 0.12)
        p.rect(-w / 2 + s * .12, -h / 2 + s * .12, w - s * .24, h - s * .24, s * 0.12).line(colour, s * 0.045)
        p.text(text, 0, 0, s, colour)
