"""The map of China: cities, trains seen from above, arrows, bosses and the screen's rim."""
from land import *
from people import Person, body, head, long_hair

chart = Sheet("rgba8888_003")
ANIMATIONS = {}


def small(p):
    """One house at the line."""
    with p.at(p.w / 2, p.h - 3, p.w / 34):
        p.shadow(0, 0, 17, 4, 0.45)
        house(p, 0, 0, 34, CREAM, ORANGE)


def middle(p):
    with p.at(p.w / 2, p.h - 3, p.w / 46):
        p.shadow(0, 0, 24, 5, 0.45)
        p.rect(-20, -24, 14, 24, 2).toy(SKY, width=2)
        p.rect(7, -20, 13, 20, 2).toy(ROSE, width=2)
        p.rect(-9, -30, 18, 30, 2).toy(CREAM, width=2)
        p.poly((-12, -29), (0, -39), (12, -29)).toy(RED, width=2)
        p.disc(0, -22, 4).fill(WHITE, keep=True).line(INK, 1.6)
        for x, y in ((-16, -18), (-16, -11), (11, -14), (-5, -12), (2, -12)):
            p.rect(x, y, 4, 4).fill("#fff2a8")


def big(p):
    with p.at(p.w / 2, p.h - 4, p.w / 58):
        p.shadow(0, 0, 30, 6, 0.5)
        for x, w, h, c in ((-26, 14, 30, SKY), (12, 15, 34, PURPLE), (-14, 13, 44, TEAL), (1, 14, 50, GOLD)):
            p.rect(x, -h, w, h, 2).toy(c, width=2)
            for yy in range(int(-h + 5), -8, 7):
                p.rect(x + 3, yy, w - 6, 3).fill(alpha(WHITE, 0.8))
        p.path("M8 -50 V-58").line(INK, 2.5)
        p.rect(-20, -14, 40, 14, 3).toy(CREAM, width=2)
        p.path("M-25 -13 Q0 -27 25 -13 Z").toy(RED, width=2.2)
        p.star(0, -17, 5).fill(GOLD)


chart.states("smallcity", 50, 50, small)
chart.states("city", 64, 64, middle)
chart.states("bigcity", 84, 95, big)
for base in ("smallcity", "city", "bigcity"):  # the game asks for "city_up_skin.png"
    for state in ("up", "down", "gray"):
        chart.frames[f"{base}_{state}_skin.png"] = chart.frames.pop(f"{base}_{state}.png")


def count(p, colour):
    """How many trains are on their way here; the number is ink."""
    p.path(f"M{p.w / 2 - 6} {p.h - 10} L{p.w / 2} {p.h - 2} L{p.w / 2 + 6} {p.h - 10} Z").toy(colour, width=2.5)
    p.rect(1.5, 1.5, p.w - 3, p.h - 11, 7).toy(colour, width=2.5, shine=0.5, shade=0.05)


for k, colour in enumerate((WHITE, "#ffe28a", "#ffc07a"), 1):
    chart.add(f"city_delay{k}.png", 31, 28, count, colour)


def train_above(p, heading):
    """An engine and its wagon from above; heading 0 looks right, 90 down."""
    p.shadow(p.w / 2 + 1, p.h / 2 + 3, 19, 11, 0.35)
    with p.at(p.w / 2, p.h / 2, turn=heading):
        p.rect(-19, -6, 17, 12, 2.5).toy("#2f86e0", width=2)
        p.rect(-16, -2.5, 11, 5, 1).fill(alpha(WHITE, 0.75))
        p.rect(-3, -1.5, 4, 3).fill(INK)
        p.path("M0 -7 H12 Q20 -6 20 0 Q20 6 12 7 H0 Z").toy(RED, width=2)
        p.rect(2, -4.5, 6, 9, 1.5).fill(ICE, keep=True).line(INK, 1.3)
        p.disc(14, 0, 2.6).fill(GOLD, keep=True).line(INK, 1.2)


for k in range(36):
    chart.add(f"train100{k:02}.png", 44, 44, train_above, k * 10)


def rim(p, top, side):
    """The map darkens towards the edges of the screen, as on an old chart."""
    a = p.raw()
    ys, xs = np.mgrid[0:a.shape[0], 0:a.shape[1]] / p.SHARPNESS
    dy = np.clip(1 - ys / 91, 0, 1) ** 2 if top else 0
    dx = np.clip(1 - xs / 60, 0, 1) ** 2 if side else 0
    t = 1 - (1 - dy * 0.62) * (1 - dx * 0.62)
    r, g, b = rgb(NAVY)
    for i, c in enumerate((b, g, r, 1)):
        a[:, :, i] = t * c * 255
    p.surface.mark_dirty()


chart.add("zj_1.png", 145, 145, rim, True, True)
chart.add("cemian_1.png", 60, 16, rim, False, True)
chart.add("top_1.png", 16, 91, rim, True, False)


def pin(p, k, colour, sign):
    """Hops over a city."""
    hop = (0, 3, 6, 8, 6, 3)[k]
    with p.at(p.w / 2, p.h - 10 + hop - 8):
        p.path("M0 8 C-6 -6 -24 -16 -24 -34 C-24 -64 24 -64 24 -34 C24 -16 6 -6 0 8 Z").toy(colour, width=3.5)
        p.disc(0, -34, 14).fill(WHITE, keep=True).line(INK, 2)
        if sign == "x":
            p.path("M-6 -40 L6 -28 M6 -40 L-6 -28").line(colour, 5)
        elif sign == "flag":
            draw_icon(p, "union", 0, -34, 24)
        else:
            p.star(0, -34, 10).fill(colour)


for name, colour, sign in (("arrow_dest", GREEN, "star"), ("arrow_unreachable", RED, "x"), ("arrow_allied", BLUE, "flag")):
    ANIMATIONS[name] = (6, 0.1)
    for k in range(6):
        chart.add(f"{name}{k + 1:04}.png", 60, 86, pin, k, colour, sign)


def works(p, k):
    """A station that is being enlarged."""
    with p.at(p.w / 2 + 6, p.h - 8, turn=(0, -14, -34, -50, -34, -14)[k]):
        with p.at(0, -16, 0.4), p.at(-50, -50):
            ICONS["hammer"](p)
    p.rect(4, p.h - 12, 26, 9, 2).toy(GOLD, width=2)
    if k == 0:
        p.star(16, p.h - 16, 8, 8, 0.4).fill("#fff2a8")


ANIMATIONS["sj"] = (6, 0.1)
for k in range(6):
    chart.add(f"sj{k:04}.png", 56, 56, works, k)


BOSSES = 8


def boss(p, k):
    """Rules a province's lines until the player beats him."""
    colour = (RED, PURPLE, PINE, ORANGE, NAVY, TEAL, WOOD, COAL)[k]
    who = Person(("boss", k), colour, GOLD, ("hat", "elder", "suit", "coat")[k % 4])
    p.shadow(p.w / 2, p.h - 7, 52, 7, 0.45)
    p.path(f"M18 {p.h - 10} V46 Q{p.w / 2} -22 {p.w - 18} 46 V{p.h - 10} Z").toy(light(colour, 0.25), width=4)
    p.path(f"M25 {p.h - 14} V50 Q{p.w / 2} -10 {p.w - 25} 50 V{p.h - 14} Z").line(GOLD, 3)
    with p.at(p.w / 2, p.h - 12, 1.12):
        long_hair(p, who, 0, -57, 20)
        body(p, who)
        head(p, who, 0, -57, 20, turn=0)
        if who.look != "hat":
            p.path("M-16 -72 L-20 -92 L-9 -82 L0 -97 L9 -82 L20 -92 L16 -72 Z").toy(GOLD, width=2.5)
            p.disc(0, -78, 3).fill(RED)
    p.rect(6, p.h - 16, p.w - 12, 13, 4).toy(GOLD, width=3)


for k in range(BOSSES):
    chart.add(f"boss100_{k + 1}.png", 128, 134, boss, k)
