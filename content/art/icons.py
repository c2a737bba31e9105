"""Small pictures that buttons, slots and rows show. Each is drawn in a square of 100 x 100."""
from kit import *

ICONS = {}


def icon(f):
    ICONS[f.__name__] = f
    return f


def draw_icon(p, name, x, y, size, turn=0):
    """The named picture with its middle at (x, y)."""
    with p.at(x, y, size / 100, turn), p.at(-50, -50):
        ICONS[name](p)


def tick(p, x, y, s, colour=WHITE, width=10):
    p.poly((x - s * 0.5, y), (x - s * 0.12, y + s * 0.36), (x + s * 0.5, y - s * 0.36), close=False)
    p.line(INK, width + 6, keep=True).line(colour, width)


def arrow(p, points, colour=WHITE, width=10, head=18):
    """A line of points with an arrow head at its end."""
    (ax, ay), (bx, by) = points[-2:]
    a = math.atan2(by - ay, bx - ax)
    tip = [(bx + head * math.cos(a), by + head * math.sin(a)),
           (bx + head * 0.8 * math.cos(a + 2), by + head * 0.8 * math.sin(a + 2)),
           (bx + head * 0.8 * math.cos(a - 2), by + head * 0.8 * math.sin(a - 2))]
    for colour, grow in ((INK, 7), (colour, 0)):
        p.poly(*points, close=False).line(colour, width + grow)
        p.poly(*tip).fill(colour, keep=True).line(colour, max(1, grow))


def wheel(p, x, y, r, rim=COAL, hub=GOLD):
    p.disc(x, y, r).fill(rim)
    p.disc(x, y, r * 0.72).fill(mix(rim, WHITE, 0.55))
    for i in range(6):
        with p.at(x, y, turn=i * 60):
            p.rect(-r * 0.07, 0, r * 0.14, r * 0.8).fill(rim)
    p.disc(x, y, r * 0.28).fill(hub, keep=True).line(rim, r * 0.1)


# --- money and goods

def _coin(p, x, y, r, face=GOLD, sign="元"):
    p.disc(x, y + r * 0.12, r).toy(dark(face, 0.3), width=4)
    p.disc(x, y, r).toy(face, width=4)
    p.disc(x, y, r * 0.72).line(dark(face, 0.28), r * 0.1)
    if sign == "*":
        p.star(x, y, r * 0.5).fill(dark(face, 0.3))
    elif sign:
        p.text(sign, x, y, r * 0.95, dark(face, 0.45))


@icon
def gold(p):
    _coin(p, 32, 62, 25)
    _coin(p, 68, 66, 25)
    _coin(p, 50, 38, 29)


@icon
def token(p):
    with p.at(50, 50, turn=-14):
        p.path("M-42 -24 H42 V-9 C32 -9 32 9 42 9 V24 H-42 V9 C-32 9 -32 -9 -42 -9 Z").toy(SKY, width=4)
        p.path("M18 -20 V20").line(alpha(WHITE, 0.9), 3)
        p.star(-8, 0, 16).fill(GOLD, keep=True).line(INK, 3)


def _gem(p, colour):
    p.path("M26 20 H74 L94 44 L50 90 L6 44 Z").toy(colour, width=4, shine=0.45)
    p.path("M26 20 L36 44 L50 90 L64 44 L74 20 M6 44 H94 M36 44 L50 20 L64 44").line(alpha(WHITE, 0.55), 3)
    p.path("M26 22 L12 43 L33 43 Z").fill(alpha(WHITE, 0.5))


@icon
def gem(p):
    _gem(p, "#f0568c")


@icon
def emerald(p):
    p.path("M32 8 H68 L88 30 V70 L68 92 H32 L12 70 V30 Z").toy("#31bf6f", width=4, shine=0.45)
    p.path("M38 26 H62 L72 38 V62 L62 74 H38 L28 62 V38 Z").fill(alpha(WHITE, 0.25), keep=True).line(alpha(WHITE, 0.7), 3)
    p.path("M32 8 L38 26 M68 8 L62 26 M88 30 L72 38 M88 70 L72 62 M68 92 L62 74 M32 92 L38 74 M12 70 L28 62 M12 30 L28 38").line(alpha(WHITE, 0.5), 3)


@icon
def crystal(p):
    for x, y, w, h, turn, c in ((30, 62, 24, 50, -22, "#8f7bea"), (72, 62, 24, 52, 20, "#6f9cf5"), (50, 50, 32, 84, 0, "#9fd4ff")):
        with p.at(x, y, turn=turn):
            p.poly((0, -h / 2), (w / 2, -h / 4), (w / 2, h / 3), (0, h / 2), (-w / 2, h / 3), (-w / 2, -h / 4)).toy(c, width=4, shine=0.5)
            p.poly((0, -h / 2), (0, h / 2), close=False).line(alpha(WHITE, 0.7), 3)


@icon
def exp(p):
    p.star(50, 53, 48, inner=0.52).toy(GOLD, width=5)
    p.star(50, 53, 26, inner=0.52).fill(alpha(WHITE, 0.45))


@icon
def battery(p):
    p.rect(38, 6, 24, 14, 4).toy(STEEL, width=4)
    p.rect(20, 16, 60, 78, 12).toy(GREEN, width=5)
    p.rect(28, 24, 10, 60, 5).fill(alpha(WHITE, 0.35))
    p.path("M56 26 L34 58 H50 L44 84 L68 48 H52 Z").fill(GOLD, keep=True).line(INK, 3)


@icon
def coupon(p):
    with p.at(50, 50, turn=-10):
        p.path("M-44 -26 H44 V-8 C34 -8 34 8 44 8 V26 H-44 V8 C-34 8 -34 -8 -44 -8 Z").toy(ORANGE, width=4)
        p.text("券", 0, 0, 34, CREAM, dark(ORANGE, 0.5), 2)


@icon
def medal(p):
    p.poly((28, 4), (50, 4), (62, 44), (42, 48)).toy(RED, width=4)
    p.poly((72, 4), (50, 4), (38, 44), (58, 48)).toy(BLUE, width=4)
    _coin(p, 50, 66, 26, GOLD, "*")


@icon
def blueprint(p, drawing="M28 66 V44 L50 28 L72 44 V66 Z M44 66 V52 H56 V66"):
    p.rect(12, 14, 76, 70, 6).toy(BLUE, width=5)
    for i in range(1, 5):
        p.path(f"M{12 + i * 15} 18 V80 M16 {14 + i * 14} H84").line(alpha(WHITE, 0.22), 2)
    p.path(drawing).line(WHITE, 4)


@icon
def trainprint(p):
    blueprint(p, "M22 62 V34 H44 V44 H62 V32 H72 V44 H78 V62 Z M22 68 H78")


@icon
def part(p):
    cog(p, 40, 58, 32, STEEL)
    cog(p, 74, 28, 20, GOLD)


def cog(p, x, y, r, colour, teeth=8):
    pts = []
    for i in range(teeth * 4):
        a = 2 * math.pi * (i - 0.5) / (teeth * 4)
        q = r if i % 4 < 2 else r * 0.78
        pts.append((x + q * math.cos(a), y + q * math.sin(a)))
    p.poly(*pts).toy(colour, width=4)
    p.disc(x, y, r * 0.36).fill(PAPER, keep=True).line(INK, 4)


# --- things of the railway

@icon
def loco(p):
    """The little engine that stands for all trains."""
    p.rect(6, 62, 88, 10, 4).toy(COAL, width=3)
    p.rect(40, 36, 46, 28, 12).toy(GREEN, width=4)
    p.rect(10, 22, 34, 44, 4).toy(GREEN, width=4)
    p.rect(4, 16, 46, 9, 4).toy(RED, width=4)
    p.rect(18, 30, 18, 17, 3).fill(ICE, keep=True).line(INK, 3)
    p.poly((64, 38), (61, 16), (81, 16), (78, 38)).toy(COAL, width=4)
    p.rect(58, 11, 26, 8, 3).toy(GOLD, width=3)
    p.disc(87, 50, 6).fill(GOLD, keep=True).line(INK, 3)
    for x, r in ((24, 14), (54, 11), (77, 11)):
        wheel(p, x, 88 - r, r)


@icon
def emu(p):
    p.path("M6 70 V34 Q6 24 18 24 H56 Q82 26 96 60 Q98 72 88 72 H10 Z").toy(WHITE, width=4, shade=0.15)
    p.path("M6 50 H90 L96 60 H6 Z").fill(BLUE)
    p.path("M62 32 Q76 36 84 50 H62 Z").fill(COAL)
    for x in (14, 30, 46):
        p.rect(x, 32, 11, 13, 2).fill(COAL)
    p.rect(4, 72, 92, 6, 3).fill(COAL)


@icon
def captain(p):
    p.path("M20 100 Q22 74 50 74 Q78 74 80 100 Z").toy(NAVY, width=4)
    p.disc(50, 54, 24, 23).toy(SKIN, width=4, shade=0.1)
    p.disc(41, 57, 3.4).disc(59, 57, 3.4).fill(COAL)
    p.arc(50, 62, 8, 20, 160).line(COAL, 3)
    p.path("M20 34 Q16 12 50 10 Q84 12 80 34 Z").toy(BLUE, width=4)
    p.path("M22 34 Q50 26 78 34 L80 44 Q50 34 20 44 Z").toy(COAL, width=3)
    p.star(50, 22, 10).fill(GOLD)


@icon
def station(p):
    p.rect(14, 46, 72, 42, 3).toy(CREAM, width=4)
    p.poly((4, 48), (22, 28), (78, 28), (96, 48)).toy(RED, width=4)
    p.rect(36, 10, 28, 26, 3).toy(CREAM, width=4)
    p.poly((30, 13), (50, 0), (70, 13)).toy(RED, width=4)
    p.disc(50, 25, 8).fill(WHITE, keep=True).line(INK, 3)
    p.path("M50 20 V25 H54").line(INK, 2)
    p.path("M40 88 V66 Q50 56 60 66 V88 Z").fill(BLUE, keep=True).line(INK, 3)
    p.rect(20, 58, 12, 14, 2).rect(68, 58, 12, 14, 2).fill(SKY)


@icon
def garage(p):
    p.path("M8 90 V40 L50 12 L92 40 V90 Z").toy(ORANGE, width=5)
    p.rect(22, 46, 56, 44, 2).fill(COAL, keep=True).line(INK, 4)
    for i in range(3):
        p.rect(26, 48 + i * 7, 48, 3).fill(STEEL)
    with p.at(28, 50, 0.44):
        loco(p)
    p.disc(50, 32, 6).fill(CREAM)


@icon
def china(p):
    """A folded map with a route on it."""
    for i, c in enumerate((LEAF, light(LEAF, 0.25), LEAF)):
        x, s = 8 + i * 28, 8 if i % 2 else 0
        p.poly((x, 22 - s), (x + 28, 14 + s), (x + 28, 78 + s), (x, 86 - s)).fill(c)
    p.path("M8 62 Q30 52 40 70 L36 84 L8 86 Z").fill(SKY)
    p.path("M8 22 L36 14 L64 22 L92 14 V78 L64 86 L36 78 L8 86 Z M36 14 V78 M64 22 V86").line(INK, 4)
    p.c.set_dash([7, 7])
    p.path("M24 66 Q42 36 70 56").line(RED, 5)
    p.c.set_dash([])
    p.path("M70 58 Q54 36 70 26 Q86 36 70 58").toy(RED, width=3)
    p.disc(70, 38, 5).fill(WHITE)


# --- what the buttons are about

@icon
def union(p):
    p.path("M50 6 L90 18 V48 Q88 78 50 96 Q12 78 10 48 V18 Z").toy(BLUE, width=5)
    p.path("M50 16 L80 25 V48 Q78 70 50 84 Q22 70 20 48 V25 Z").line(GOLD, 4)
    p.star(50, 50, 22).toy(GOLD, width=3)


@icon
def trophy(p):
    p.path("M26 20 H8 Q8 50 34 52 M74 20 H92 Q92 50 66 52").line(INK, 12, keep=True).line(GOLD, 6)
    p.path("M24 10 H76 Q78 60 50 64 Q22 60 24 10 Z").toy(GOLD, width=4)
    p.path("M32 16 Q32 44 42 52").line(alpha(WHITE, 0.7), 6)
    p.rect(44, 62, 12, 14).toy(AMBER, width=4)
    p.rect(28, 76, 44, 16, 4).toy(WOOD, width=4)


@icon
def podium(p):
    p.rect(4, 58, 30, 34, 3).toy(STEEL, width=4)
    p.rect(66, 66, 30, 26, 3).toy(AMBER, width=4)
    p.rect(34, 44, 32, 48, 3).toy(GOLD, width=4)
    for s, x, y in (("1", 50, 68), ("2", 19, 76), ("3", 81, 80)):
        p.text(s, x, y, 22, WHITE, INK, 2)
    p.star(50, 24, 20).toy(GOLD, width=3)


@icon
def flags(p):
    """Crossed flags: a race."""
    for flip, c in ((True, BLUE), (False, RED)):
        with p.at(50, 52, flip=flip):
            p.path("M26 40 L-14 -42").line(INK, 10, keep=True).line(SAND, 5)
            p.path("M-14 -42 Q-26 -30 -36 -36 Q-46 -40 -48 -30 L-36 -4 Q-32 -14 -22 -10 Q-10 -6 0 -14 Z").toy(c, width=4)


@icon
def fireworks(p):
    for x, y, r, c in ((34, 36, 30, RED), (70, 58, 26, GOLD), (66, 22, 18, SKY)):
        for i in range(10):
            a = i * math.pi / 5
            p.poly((x + r * 0.3 * math.cos(a), y + r * 0.3 * math.sin(a)), (x + r * math.cos(a), y + r * math.sin(a)), close=False)
            p.line(INK, 9, keep=True).line(c, 5)
    p.disc(34, 36, 5).disc(70, 58, 5).disc(66, 22, 3).fill(WHITE)


@icon
def news(p):
    p.rect(20, 10, 70, 78, 5).toy(PAPER, width=4, shade=0.1)
    p.path("M20 30 H8 V78 Q9 88 20 88 Z").toy(STEEL, width=4)
    p.text("日报", 55, 24, 20, RED)
    p.rect(28, 40, 24, 20, 2).fill(SKY)
    p.path("M58 42 H82 M58 50 H82 M58 58 H82 M28 69 H82 M28 78 H70").line(SLATE, 3)


@icon
def gift(p):
    p.rect(12, 42, 76, 50, 4).toy(RED, width=4)
    p.rect(6, 28, 88, 18, 4).toy(light(RED, 0.15), width=4)
    p.rect(42, 28, 16, 64).fill(GOLD, keep=True).line(INK, 3)
    p.path("M50 28 Q22 26 24 12 Q30 0 50 28 Q70 0 76 12 Q78 26 50 28 Z").toy(GOLD, width=4)


@icon
def envelope(p):
    p.rect(16, 8, 68, 84, 7).toy(RED, width=4)
    p.path("M16 14 Q50 54 84 14").line(dark(RED, 0.4), 5)
    _coin(p, 50, 42, 17, GOLD, "福")


@icon
def calendar(p):
    p.rect(10, 16, 80, 74, 8).toy(PAPER, width=4, shade=0.1)
    p.path("M10 36 V24 Q10 16 18 16 H82 Q90 16 90 24 V36 Z").toy(RED, width=4)
    p.rect(26, 6, 9, 20, 4).rect(65, 6, 9, 20, 4).fill(STEEL, keep=True).line(INK, 3)
    p.star(50, 64, 23).toy(GOLD, width=3)


@icon
def tasks(p):
    p.rect(14, 12, 72, 80, 8).toy(WOOD, width=4)
    p.rect(22, 22, 56, 62, 3).fill(PAPER)
    p.rect(34, 4, 32, 18, 6).toy(STEEL, width=4)
    for y in (36, 54, 72):
        p.poly((28, y), (33, y + 5), (41, y - 5), close=False).line(GREEN, 5)
        p.path(f"M48 {y} H72").line(SLATE, 5)


@icon
def swords(p):
    for flip in (False, True):
        with p.at(50, 50, flip=flip), p.at(0, 0, turn=45):
            p.poly((-7, 14), (-7, -40), (0, -50), (7, -40), (7, 14)).toy(ICE, width=4)
            p.rect(-18, 13, 36, 9, 4).toy(GOLD, width=4)
            p.rect(-5, 22, 10, 22, 4).toy(WOOD, width=4)


@icon
def museum(p):
    p.poly((6, 36), (50, 8), (94, 36)).toy(GOLD, width=4)
    for x in (16, 37, 53, 74):
        p.rect(x, 38, 11, 38, 2).toy(PAPER, width=3)
    p.rect(8, 76, 84, 14, 3).toy(SAND, width=4)
    p.disc(50, 26, 6).fill(RED)


@icon
def moonshop(p):
    p.rect(16, 44, 68, 46, 3).toy("#4b3f78", width=4)
    for i in range(4):
        p.path(f"M{8 + i * 21} 26 H{29 + i * 21} V44 Q{18.5 + i * 21} 58 {8 + i * 21} 44 Z").toy((PURPLE, CREAM)[i % 2], width=3)
    p.path("M56 60 Q38 62 42 78 Q50 90 62 80 Q50 80 56 60 Z").fill(GOLD)
    p.rect(12, 14, 76, 13, 4).toy("#4b3f78", width=4)


@icon
def trainshop(p):
    with p.at(2, 16, 0.86):
        loco(p)
    with p.at(76, 26, turn=12):
        p.path("M-18 -8 L0 -22 L18 -8 V20 H-18 Z").toy(ORANGE, width=4)
        p.disc(0, -8, 4).fill(PAPER)
        p.text("￥", 0, 9, 17, WHITE)


@icon
def wheeloffortune(p):
    for i, c in enumerate((RED, GOLD, GREEN, SKY, PURPLE, ORANGE, ROSE, TEAL)):
        p.c.move_to(50, 54)
        p.c.arc(50, 54, 38, i * math.pi / 4, (i + 1) * math.pi / 4)
        p.c.close_path()
        p.fill(c)
    p.disc(50, 54, 38).line(INK, 12, keep=True).line(GOLD, 6)
    p.disc(50, 54, 9).toy(PAPER, width=4)
    p.poly((38, 4), (62, 4), (50, 28)).toy(RED, width=4)


@icon
def invest(p):
    p.rect(10, 62, 16, 28, 2).toy(SKY, width=4)
    p.rect(32, 48, 16, 42, 2).toy(GREEN, width=4)
    p.rect(54, 34, 16, 56, 2).toy(GOLD, width=4)
    arrow(p, [(12, 46), (34, 30), (50, 34), (76, 14)], RED, 7, 15)


@icon
def horn(p):
    p.path("M12 40 H30 L74 14 V84 L30 60 H12 Q4 50 12 40 Z").toy(ORANGE, width=5)
    p.rect(28, 58, 14, 30, 5).toy(AMBER, width=4)
    p.disc(74, 49, 9, 35).toy(CREAM, width=4)
    p.arc(76, 49, 18, -35, 35).line(INK, 5)


@icon
def chat(p):
    p.path("M16 10 H84 Q94 10 94 20 V58 Q94 68 84 68 H46 L24 90 V68 H16 Q6 68 6 58 V20 Q6 10 16 10 Z").toy(PAPER, width=5, shade=0.12)
    for x in (30, 50, 70):
        p.disc(x, 39, 6).fill(BLUE)


@icon
def refresh(p):
    for turn in (0, 180):
        with p.at(50, 50, turn=turn):
            p.arc(0, 0, 32, 200, 330).line(INK, 18)
            p.poly((14, -22), (44, -26), (34, 6)).fill(INK, keep=True).line(INK, 6)
            p.arc(0, 0, 32, 200, 330).line(WHITE, 10)
            p.poly((14, -22), (44, -26), (34, 6)).fill(WHITE)


@icon
def gauge(p):
    p.disc(50, 54, 42).toy(PAPER, width=5, shade=0.1)
    for a, b, c in ((150, 230, GREEN), (230, 310, GOLD), (310, 390, RED)):
        p.arc(50, 54, 32, a, b).line(c, 9)
    p.path("M50 54 L70 34").line(INK, 6)
    p.disc(50, 54, 7).fill(INK)


@icon
def trains(p):
    for y, f in ((-6, emu), (30, loco)):
        with p.at(14, y, 0.72):
            f(p)
    for y, c in ((20, GOLD), (62, GOLD)):
        p.disc(8, y, 6).fill(c, keep=True).line(INK, 3)


@icon
def chevrons(p):
    for x in (18, 48):
        p.poly((x, 20), (x + 28, 50), (x, 80), close=False).line(INK, 20, keep=True).line(WHITE, 11)


@icon
def gear(p):
    cog(p, 50, 50, 44, STEEL)


@icon
def play(p):
    p.poly((26, 14), (86, 50), (26, 86)).line(INK, 14, keep=True).fill(WHITE)


@icon
def stop(p):
    p.rect(22, 22, 56, 56, 8).toy(WHITE, width=6, shade=0.1)


@icon
def back(p):
    arrow(p, [(34, 82), (64, 82), (80, 62), (64, 38), (40, 38)], WHITE, 13, 22)


@icon
def speed(p):
    p.path("M58 4 L18 56 H44 L36 96 L82 38 H54 Z").toy(GOLD, width=5)


@icon
def box(p):
    p.poly((50, 8), (92, 28), (92, 72), (50, 94), (8, 72), (8, 28)).toy(SAND, width=5)
    p.path("M8 28 L50 48 L92 28 M50 48 V94").line(dark(WOOD, 0.1), 4)
    p.poly((28, 18), (70, 39), (70, 54), (58, 48), (58, 44), (18, 23)).fill(alpha(WOOD, 0.7))


@icon
def unload(p):
    with p.at(8, 38, 0.6):
        box(p)
    arrow(p, [(62, 74), (62, 30)], GOLD, 12, 20)
    arrow(p, [(84, 26), (84, 66)], WHITE, 10, 16)


@icon
def updown(p):
    with p.at(22, 0, 0.56):
        box(p)
    arrow(p, [(30, 92), (30, 72)], LEAF, 10, 14)
    arrow(p, [(70, 64), (70, 82)], ORANGE, 10, 14)


@icon
def crane(p):
    """The free trade zone."""
    p.path("M20 92 V14 M8 92 H32 M20 18 L88 18 M20 40 L60 18").line(INK, 12, keep=True).line(ORANGE, 6)
    p.path("M74 20 V50").line(INK, 4)
    p.rect(56, 50, 36, 22, 3).toy(BLUE, width=4)
    p.path("M66 52 V70 M74 52 V70 M82 52 V70").line(alpha(WHITE, 0.7), 3)
    p.rect(44, 76, 44, 18, 3).toy(GREEN, width=4)


@icon
def prosperity(p):
    for x, y, w, c in ((8, 42, 24, SKY), (66, 34, 26, ORANGE), (32, 16, 34, GOLD)):
        p.rect(x, y, w, 92 - y, 3).toy(c, width=4)
        for i in range(int((84 - y) / 14)):
            p.rect(x + 6, y + 8 + i * 14, w - 12, 6).fill(alpha(PAPER, 0.85))


@icon
def help(p):
    p.disc(50, 50, 42).toy(SKY, width=5)
    p.text("?", 50, 52, 66, WHITE, INK, 4)


@icon
def bag(p):
    p.path("M34 34 Q34 8 50 8 Q66 8 66 34").line(INK, 12, keep=True).line(WOOD, 5)
    p.path("M16 30 H84 L92 92 H8 Z").toy(ORANGE, width=5)
    p.rect(32, 48, 36, 24, 4).toy(CREAM, width=3)
    p.rect(45, 44, 10, 14, 3).toy(GOLD, width=3)


@icon
def pencil(p):
    with p.at(50, 50, turn=45):
        p.rect(-12, -48, 24, 16, 6).toy(ROSE, width=4)
        p.rect(-12, -34, 24, 54).toy(GOLD, width=4)
        p.poly((-12, 20), (12, 20), (0, 48)).toy(SAND, width=4)
        p.poly((-4, 38), (4, 38), (0, 48)).fill(COAL)


@icon
def permit(p):
    p.path("M16 8 H66 L84 26 V92 H16 Z").toy(PAPER, width=4, shade=0.08)
    p.path("M66 8 V26 H84").line(INK, 4)
    p.path("M26 34 H72 M26 46 H72 M26 58 H54").line(SLATE, 4)
    p.disc(66, 74, 15).toy(RED, width=4)
    p.star(66, 74, 9).fill(CREAM)


@icon
def hammer(p):
    with p.at(50, 50, turn=40):
        p.rect(-6, -20, 12, 68, 5).toy(WOOD, width=4)
        p.rect(-30, -44, 60, 26, 6).toy(STEEL, width=5)


@icon
def recycle(p):
    p.path("M20 30 H80 L73 94 H27 Z").toy(STEEL, width=5)
    p.rect(12, 18, 76, 13, 5).toy(light(STEEL, 0.2), width=5)
    p.rect(38, 6, 24, 13, 5).line(INK, 6)
    p.path("M40 42 L42 82 M50 42 V82 M60 42 L58 82").line(SLATE, 5)


@icon
def save(p):
    p.disc(50, 50, 43).toy(GREEN, width=5)
    tick(p, 50, 52, 48)


@icon
def cancel(p):
    p.disc(50, 50, 43).toy(RED, width=5)
    p.path("M34 34 L66 66 M66 34 L34 66").line(INK, 18, keep=True).line(WHITE, 11)


def _lens(p, sign):
    p.path("M64 64 L88 88").line(INK, 22, keep=True).line(WOOD, 12)
    p.disc(42, 42, 34).line(INK, 16, keep=True).line(GOLD, 8, keep=True).fill(alpha(ICE, 0.85))
    p.path("M26 42 H58" + (" M42 26 V58" if sign == "+" else "")).line(NAVY, 9)


@icon
def enlarge(p):
    _lens(p, "+")


@icon
def reduce(p):
    _lens(p, "-")


@icon
def door(p):
    p.rect(12, 8, 48, 84, 4).toy(WOOD, width=5)
    p.disc(50, 52, 4).fill(GOLD)
    arrow(p, [(44, 50), (76, 50)], WHITE, 10, 18)


@icon
def lock(p):
    p.path("M28 46 V30 Q28 8 50 8 Q72 8 72 30 V46").line(INK, 18, keep=True).line(STEEL, 9)
    p.rect(14, 42, 72, 50, 9).toy(GOLD, width=5)
    p.disc(50, 62, 7).fill(INK)
    p.rect(47, 62, 6, 18, 3).fill(INK)


@icon
def key(p):
    with p.at(50, 50, turn=-40):
        p.path("M0 0 H44 M30 2 V16 M42 2 V16").line(INK, 17, keep=True).line(GOLD, 9)
        p.disc(-22, 0, 18).line(INK, 19, keep=True).line(GOLD, 11)


def _speaker(p):
    p.path("M8 36 H26 L50 14 V86 L26 64 H8 Z").toy(SKY, width=5)


@icon
def soundon(p):
    _speaker(p)
    for r in (14, 30):
        p.arc(54, 50, r, -45, 45).line(INK, 13, keep=True).line(WHITE, 7)


@icon
def soundoff(p):
    _speaker(p)
    p.path("M64 36 L90 64 M90 36 L64 64").line(INK, 15, keep=True).line(RED, 9)


@icon
def book(p):
    p.path("M50 22 Q30 8 6 16 V82 Q30 74 50 88 Q70 74 94 82 V16 Q70 8 50 22 Z").toy(PAPER, width=5, shade=0.1)
    p.path("M50 22 V88 M16 32 Q30 28 42 36 M16 48 Q30 44 42 52 M58 36 Q70 28 84 32 M58 52 Q70 44 84 48").line(SLATE, 4)


@icon
def forum(p):
    with p.at(22, 0, 0.76):
        chat(p)
    with p.at(0, 36, 0.62):
        p.path("M16 10 H84 Q94 10 94 20 V58 Q94 68 84 68 H46 L24 90 V68 H16 Q6 68 6 58 V20 Q6 10 16 10 Z").toy(GOLD, width=6)
        p.text("…", 50, 36, 50, INK)


@icon
def route(p):
    p.path("M18 80 Q20 40 50 50 Q80 60 84 20").line(INK, 16, keep=True).line(SAND, 8)
    for x, y, c in ((18, 82, GREEN), (50, 50, GOLD), (84, 20, RED)):
        p.disc(x, y, 12).toy(c, width=4)


@icon
def coin(p):
    """What alliance runs pay in."""
    _coin(p, 50, 48, 42, GOLD, "联")
