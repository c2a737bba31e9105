"""Trains, built from a livery and parts: engine, body with places to stand on, roof, wheels.

A train looks to the left. Its side is open, so that the passengers and boxes that the game puts on it are seen.
"""
import tables
from icons import *

HEIGHT = 184
FLOOR = HEIGHT - 46       # where feet stand
SILL, TOP = FLOOR + 17, FLOOR - 78   # lower edge of the body, upper edge of the openings
ROOF = TOP - 26
PITCH = 56                # one place
CARRIAGE = 300


def train_types():
    """The game's train types with their liveries, from the table that the game reads."""
    return tables.source("trains").read_trains()


# family: length of the engine, where its driver stands
ENGINES = {"steam": (218, 176), "diesel": (150, 68), "electric": (142, 64), "emu": (150, 118),
           "highspeed": (212, 178), "maglev": (216, 180), "freight": (196, 62), "theme": (218, 176)}


class Layout:
    """What stands where on a train's picture, from its left edge."""

    def __init__(self, train):
        self.train = train
        engine, self.driver = ENGINES[train.family]
        shown = {kind: min(4, train.places(kind) % 100) for kind in "pc"}
        self.start = engine
        first = engine + 14 + PITCH / 2
        xs = [first + i * PITCH for i in range(shown["p"] + shown["c"])]
        self.passengers, self.cargo = xs[:shown["p"]], xs[shown["p"]:]
        self.width = int(engine + 14 + PITCH * len(xs) + 16)

    def body(self):
        """From where to where the body over the places reaches."""
        return self.start + (0 if self.train.family in SMOOTH else 6), self.width - 5

    @staticmethod
    def carriage(train):
        kinds = {"p": "pppp", "c": "cccc", "b": "ppcc"}[train.load]
        xs = [CARRIAGE / 2 + (i - 1.5) * 66 for i in range(4)]
        return [x for x, k in zip(xs, kinds) if k == "p"], [x for x, k in zip(xs, kinds) if k == "c"]


def lamp_place(train):
    """The head lamp, from the picture's upper left corner."""
    return {"steam": (16, FLOOR - 69), "theme": (16, FLOOR - 69), "emu": (24, FLOOR - 16), "highspeed": (52, FLOOR - 10),
            "maglev": (40, FLOOR + 2)}.get(train.family, (17, FLOOR - 2))


def chimney_place(train):
    """Where smoke rises, if it does."""
    return {"steam": (41, FLOOR - 104), "theme": (41, FLOOR - 104), "diesel": (119, ROOF - 10)}.get(train.family)


class Livery:
    def __init__(self, train):
        a, b = ("#" + c for c in train.colours)
        # Very dark bodies lose their shape beside the dark outline.
        self.body = light(a, 0.16) if sum(rgb(a)) < 0.75 else rgb(a)
        self.trim = rgb(b)
        self.pale = sum(self.body) > 2.3
        self.edge = mix(INK, self.body, 0.12)
        self.roof = mix(STEEL, self.body, 0.25) if not self.pale else mix("#dfe7ef", self.trim, 0.12)


def pair_of_wheels(p, x, foot=HEIGHT, turn=0):
    r, gap = 17, 22
    for dx in (-gap, gap):
        with p.at(x + dx, foot - r, turn=turn):
            wheel(p, 0, 0, r, COAL, GOLD)
    p.rect(x - gap - 12, foot - r - 6, gap * 2 + 24, 9, 4).toy(SLATE, width=2)


def wheel_places(train):
    """The middles of the pairs under a train's first picture."""
    plan, f = Layout(train), train.family
    if f == "maglev":
        return []
    x0, x1 = plan.body()
    inset = 62 if x1 - x0 > 300 else 50
    front = {"steam": [], "theme": [], "highspeed": [104], "freight": [82, 150]}.get(f, [82])
    return front + [x0 + inset, x1 - inset]


DRIVING = 78, 132, 184    # the great wheels of a steam engine, coupled by a rod
DRIVING_R = 25


def driving_wheels(p, left, foot, turn=0):
    """At `turn` degrees, the rod with them."""
    r, y = DRIVING_R, foot - DRIVING_R
    xs = [x - left for x in DRIVING]
    p.rect(xs[0], y - 12, xs[2] - xs[0], 24).fill(COAL)
    for x in xs:
        with p.at(x, y, turn=turn):
            wheel(p, 0, 0, r, mix(RED, COAL, 0.15), GOLD)
    dx, dy = 9 * math.cos(math.radians(turn)), 9 * math.sin(math.radians(turn))
    p.rect(xs[0] - 5 + dx, y - 4 + dy, xs[2] - xs[0] + 10, 8, 4).toy(STEEL, width=2)
    for x in xs:
        p.disc(x + dx, y + dy, 3.5).fill(COAL)


def opening(p, x, w, cargo=False):
    """Where somebody or something can stand."""
    y, h = TOP, FLOOR - TOP
    if cargo:
        p.rect(x, y, w, h, 5).fill(down(h, "#6d4a30", "#a97b4e", y=y))
        for i in range(1, 5):
            p.path(f"M{x} {y + i * h / 5} H{x + w}").line(alpha(BARK, 0.55), 2)
    else:
        p.rect(x, y, w, h, 9).fill(down(h, "#f3d79c", "#fbe9c4", y=y))
        p.rect(x + 8, y + 9, w - 16, 33, 5).fill(down(33, "#8fd0f7", "#e2f5ff", y=y + 9), keep=True).line("#b98a54", 2.5)
        p.path(f"M{x + 13} {y + 34} L{x + w * 0.5} {y + 13} M{x + 21} {y + 36} L{x + w * 0.62} {y + 14}").line(alpha(WHITE, 0.75), 3)
        p.rect(x + 2, y + h - 30, w - 4, 30).fill(down(30, "#c99a62", "#a97440", y=y + h - 30))
        p.path(f"M{x + 2} {y + h - 30} H{x + w - 2}").line("#e6c08c", 2.5)


def skin(look):
    """The paint of a body, the same on every piece of it."""
    return down(SILL - ROOF, light(look.body, 0.36), look.body, dark(look.body, 0.18), y=ROOF)


def saloon(p, x0, x1, xs, cargo, look, smooth=False):
    """The body over the places: sill, posts, fascia and roof."""
    w, top = x1 - x0, ROOF + (2 if smooth else 9)
    p.rect(x0, top, w, SILL - top, 14 if smooth else 8).fill(skin(look), keep=True).line(look.edge, 3.5)
    for x in xs:
        opening(p, x - PITCH / 2 + 3, PITCH - 6, x in cargo)
        p.rect(x - PITCH / 2 + 3, TOP, PITCH - 6, FLOOR - TOP, 5 if x in cargo else 9).line(look.edge, 2.5)
    stripes(p, x0, x1, look)
    if smooth:
        return
    p.path(f"M{x0 + 3} {ROOF + 13} Q{x0 + 4} {ROOF} {x0 + 20} {ROOF} H{x1 - 20} Q{x1 - 4} {ROOF} {x1 - 3} {ROOF + 13} Z").toy(look.roof, look.edge, 3)


def stripes(p, x0, x1, look):
    p.rect(x0 + 2, FLOOR + 5, x1 - x0 - 4, 6).fill(look.trim)
    p.rect(x0 + 2, ROOF + 18, x1 - x0 - 4, 4).fill(look.trim)


def couple(p, x):
    p.rect(x - 9, SILL - 12, 18, 7, 3).toy(COAL, width=2)


def lamp(p, x, y, r=7):
    p.disc(x, y, r * 2.4).fill(glow(x, y, r * 2.4, alpha("#fff3b0", 0.8), alpha("#fff3b0", 0)))
    p.disc(x, y, r).fill(glow(x, y, r, WHITE, GOLD), keep=True).line(INK, 2.5)


def steam(p, look, train):
    """Boiler, chimney, dome, cab; the driver leans out of the cab."""
    n = train.id
    mid, r = FLOOR - 30, 31
    p.rect(14, FLOOR - 2, 196, 17, 4).toy(look.trim if not look.pale else RED, look.edge, 3)
    p.path(f"M20 {FLOOR + 12} L4 {HEIGHT - 8} H44 L46 {FLOOR + 12} Z").toy(RED, look.edge, 3)
    for i in range(3):
        p.path(f"M{24 + i * 7} {FLOOR + 15} L{13 + i * 10} {HEIGHT - 10}").line(alpha(COAL, 0.7), 2.5)
    p.rect(20, mid - r, 128, r * 2, 10).toy(look.body, look.edge, 3.5, shine=0.4)
    for x in (62, 100, 136):
        p.rect(x, mid - r + 1, 6, r * 2 - 2).fill(look.trim)
    p.rect(14, mid - r - 2, 26, r * 2 + 4, 9).toy(COAL, look.edge, 3)
    p.disc(15, mid, 6, 20).toy(SLATE, look.edge, 2.5)
    # No two neighbours share a chimney.
    if n % 3 == 0:
        p.poly((30, mid - r - 2), (20, mid - r - 40), (58, mid - r - 40), (50, mid - r - 2)).toy(COAL, look.edge, 3)
        p.rect(17, mid - r - 46, 44, 9, 3).toy(look.trim, look.edge, 2.5)
    else:
        p.rect(32, mid - r - 36, 18, 36).toy(COAL, look.edge, 3)
        p.rect(26, mid - r - 43, 30, 10, 4).toy(GOLD if n % 3 == 1 else look.trim, look.edge, 2.5)
    p.path(f"M74 {mid - r} V{mid - r - 14} Q86 {mid - r - 27} 98 {mid - r - 14} V{mid - r} Z").toy(GOLD, look.edge, 2.5)
    p.rect(114, mid - r - 12, 12, 13, 4).toy(GOLD, look.edge, 2.5)
    lamp(p, 16, mid - r - 8, 7)
    p.rect(146, ROOF + 12, 62, SILL - ROOF - 12, 4).toy(look.body, look.edge, 3.5)
    opening(p, 152, 50)
    p.rect(152, TOP, 50, FLOOR - TOP, 9).line(look.edge, 2.5)
    p.rect(148, FLOOR + 5, 58, 6).fill(look.trim)
    p.rect(138, ROOF + 4, 78, 11, 5).toy(look.trim, look.edge, 3)
    driving_wheels(p, 0, HEIGHT)


def hood(p, look, engine):
    """The common trunk of diesel and electric engines: a slanted face and a driver's window."""
    p.path(f"M16 {SILL} Q7 {SILL} 8 {SILL - 14} L22 {ROOF + 26} Q26 {ROOF + 10} 44 {ROOF + 9} H{engine} V{SILL} Z")
    p.fill(skin(look), keep=True).line(look.edge, 3.5)
    p.path(f"M12 {FLOOR - 12} H{engine} V{FLOOR + 2} H10 Z").fill(look.trim)
    p.path(f"M6 {SILL - 2} L-2 {HEIGHT - 10} H36 V{SILL - 2} Z").toy(COAL, look.edge, 3)
    lamp(p, 17, FLOOR - 2, 6)


def diesel(p, look, train):
    e = ENGINES["diesel"][0]
    hood(p, look, e)
    p.path(f"M24 {TOP + 36} L31 {TOP + 6} H36 V{TOP + 36} Z").fill(ICE, keep=True).line(look.edge, 2.5)
    opening(p, 42, 52)
    p.rect(42, TOP, 52, FLOOR - TOP, 9).line(look.edge, 2.5)
    for i in range(5):
        p.rect(104, TOP + 8 + i * 11, 36, 6, 2).fill(dark(look.body, 0.45))
    p.rect(96, ROOF - 2, 50, 12, 4).toy(STEEL, look.edge, 2.5)
    p.rect(112, ROOF - 12, 14, 13, 3).toy(COAL, look.edge, 2.5)


def electric(p, look, train):
    e = ENGINES["electric"][0]
    hood(p, look, e)
    p.path(f"M24 {TOP + 36} L31 {TOP + 6} H34 V{TOP + 36} Z").fill(ICE, keep=True).line(look.edge, 2.5)
    opening(p, 38, 52)
    p.rect(38, TOP, 52, FLOOR - TOP, 9).line(look.edge, 2.5)
    p.path(f"M118 {TOP + 8} L102 {TOP + 38} H116 L110 {TOP + 62} L132 {TOP + 28} H118 Z").toy(GOLD, look.edge, 2.5)
    pantograph(p, 108, look)


def pantograph(p, x, look):
    p.rect(x - 22, ROOF + 2, 44, 8, 3).toy(RED, look.edge, 2.5)
    p.path(f"M{x - 12} {ROOF + 3} L{x + 16} {ROOF - 14} L{x - 6} {ROOF - 30} M{x - 24} {ROOF - 31} H{x + 14}").line(INK, 6, keep=True).line(STEEL, 2.5)


def nosed(p, look, e, tip, belly, window, x0):
    """A streamlined front that runs into the body at x = e."""
    shape = (f"M{e + 16} {ROOF + 2} H{e * 0.8} C{e * 0.5} {ROOF + 2} {e * 0.3} {ROOF + 34} {tip} {belly} "
             f"Q{x0} {belly + 14} {x0 + 6} {SILL - 4} Q{x0 + 10} {SILL} {x0 + 30} {SILL} H{e + 16}")
    p.path(shape).fill(skin(look))
    p.path(shape)
    with p.clip():
        p.c.new_path()
        p.path(f"M0 {belly + 8} Q{e * 0.5} {FLOOR - 14} {e + 16} {FLOOR + 5} V{FLOOR + 11} Q{e * 0.5} {FLOOR + 4} 0 {belly + 24} Z").fill(look.trim)
        p.path(f"M{e + 16} {ROOF + 18} H{e * 0.8} Q{e * 0.66} {ROOF + 18} {e * 0.5} {ROOF + 30} Q{e * 0.68} {ROOF + 22} {e * 0.8} {ROOF + 22} H{e + 16} Z").fill(look.trim)
    p.c.new_path()
    p.path(shape).line(look.edge, 3.5)
    p.path(window).fill(down(40, "#3b5f86", COAL, y=ROOF + 18), keep=True).line(look.edge, 2.5)


def emu(p, look, train):
    e, driver = ENGINES["emu"]
    nosed(p, look, e, 14, FLOOR - 34, f"M40 {TOP + 26} Q56 {TOP - 2} 84 {TOP - 3} V{TOP + 26} Z", 6)
    opening(p, driver - 26, 52)
    p.rect(driver - 26, TOP, 52, FLOOR - TOP, 9).line(look.edge, 2.5)
    lamp(p, 24, FLOOR - 16, 6)


def highspeed(p, look, train):
    e, driver = ENGINES["highspeed"]
    nosed(p, look, e, 20, FLOOR - 12, f"M88 {TOP + 22} Q112 {TOP - 1} 146 {TOP - 4} V{TOP + 22} Z", 4)
    opening(p, driver - 26, 52)
    p.rect(driver - 26, TOP, 52, FLOOR - TOP, 9).line(look.edge, 2.5)
    p.path(f"M40 {FLOOR - 8} L66 {FLOOR - 20} L64 {FLOOR - 10} L44 {FLOOR - 2} Z").fill(WHITE, keep=True).line(look.edge, 2)


def maglev(p, look, train):
    e, driver = ENGINES["maglev"]
    nosed(p, look, e, 16, FLOOR - 2, f"M78 {TOP + 30} Q108 {TOP - 2} 148 {TOP - 5} V{TOP + 22} Q110 {TOP + 22} 78 {TOP + 30} Z", 4)
    opening(p, driver - 26, 52)
    p.rect(driver - 26, TOP, 52, FLOOR - TOP, 9).line(look.edge, 2.5)
    p.path(f"M30 {FLOOR + 4} L74 {FLOOR - 8}").line("#7df3ff", 5)


def freight(p, look, train):
    e = ENGINES["freight"][0]
    hood(p, look, 104)
    p.path(f"M24 {TOP + 36} L31 {TOP + 6} H33 V{TOP + 36} Z").fill(ICE, keep=True).line(look.edge, 2.5)
    opening(p, 36, 52)
    p.rect(36, TOP, 52, FLOOR - TOP, 9).line(look.edge, 2.5)
    p.rect(98, TOP + 14, e - 106, SILL - TOP - 14, 4).toy(look.body, look.edge, 3.5)
    for i in range(6):
        p.rect(108 + i * 13, TOP + 26, 7, 34, 2).fill(dark(look.body, 0.45))
    p.rect(98, FLOOR - 12, e - 106, 12).fill(look.trim)
    for x in (116, 146):
        p.rect(x, TOP + 2, 14, 14, 3).toy(COAL, look.edge, 2.5)


FRONTS = {"steam": steam, "diesel": diesel, "electric": electric, "emu": emu, "highspeed": highspeed, "maglev": maglev,
          "freight": freight, "theme": steam}
SMOOTH = ("emu", "highspeed", "maglev")


def open_wagon(p, x0, x1, look):
    """Low sides: boxes stand in the open."""
    p.rect(x0, FLOOR - 2, x1 - x0, SILL - FLOOR + 4, 4).toy(look.body, look.edge, 3.5)
    p.rect(x0 + 2, FLOOR + 5, x1 - x0 - 4, 6).fill(look.trim)
    for x in (x0 + 2, x1 - 10):
        p.rect(x, FLOOR - 46, 8, 48, 3).toy(look.trim, look.edge, 2.5)
    p.path(f"M{x0 + 8} {FLOOR - 34} H{x1 - 8} M{x0 + 8} {FLOOR - 16} H{x1 - 8}").line(look.edge, 6, keep=True).line(mix(look.body, WOOD, 0.3), 3)


MOTIFS = {81: "blossom", 82: "panda", 83: "skull", 84: "snow", 85: "melon", 86: "candy", 87: "spikes", 88: "planet",
          100: "cloudlet", 101: "lantern"}


def motif(p, name, x, y, s):
    """What a theme train wears along its roof."""
    with p.at(x, y, s / 30):
        if name == "blossom":
            for i in range(5):
                a = i * 1.2566
                p.disc(8 * math.sin(a), -8 * math.cos(a), 6.5).toy("#ffc1d6", "#b3456f", 1.6)
            p.disc(0, 0, 4).fill(GOLD)
        elif name == "panda":
            p.disc(-9, -9, 5).disc(9, -9, 5).fill(COAL)
            p.disc(0, 0, 13, 11.5).toy(WHITE, COAL, 2)
            p.disc(-5, -1, 3.6, 4.4).disc(5, -1, 3.6, 4.4).disc(0, 4, 2).fill(COAL)
        elif name == "skull":
            p.rect(-15, -12, 30, 24, 2).toy(COAL, BLACK, 2)
            p.disc(0, -2, 7).fill(CREAM)
            p.rect(-4, 2, 8, 6).fill(CREAM)
            p.disc(-3, -2, 1.9).disc(3, -2, 1.9).fill(COAL)
        elif name == "snow":
            for i in range(3):
                with p.at(turn=i * 60):
                    p.path("M0 -13 V13 M-4 -10 L0 -6 L4 -10 M-4 10 L0 6 L4 10").line("#3b7fc4", 5, keep=True).line(WHITE, 2.6)
        elif name == "melon":
            p.path("M-14 -6 H14 Q12 12 0 12 Q-12 12 -14 -6 Z").toy("#e84050", PINE, 3)
            for dx in (-6, 0, 6):
                p.disc(dx, 1, 1.4).fill(COAL)
        elif name == "candy":
            p.poly((-10, 0), (-18, -8), (-18, 8)).poly((10, 0), (18, -8), (18, 8)).toy(SKY, width=2)
            p.disc(0, 0, 10).toy(ROSE, width=2)
            p.arc(0, 0, 5, 20, 250).line(WHITE, 3)
        elif name == "spikes":
            p.poly((-13, 10), (0, -15), (13, 10)).toy(GOLD, width=2.5)
        elif name == "planet":
            p.disc(0, 0, 10).toy(ORANGE, width=2)
            with p.at(turn=-18):
                p.disc(0, 0, 17, 4.5).line(INK, 4.5, keep=True).line(CREAM, 2.2)
        elif name == "cloudlet":
            p.disc(-8, 2, 7).disc(8, 2, 7).disc(0, -4, 9).fill("#8cc8ee", keep=True).line("#4a90c8", 3)
            p.disc(-8, 2, 7).disc(8, 2, 7).disc(0, -4, 9).fill(WHITE)
        elif name == "lantern":
            p.disc(0, 0, 12, 10).toy(RED, width=2)
            p.rect(-5, -12, 10, 4).rect(-5, 8, 10, 4).fill(GOLD)
            p.path("M0 12 V18 M-6 -7 Q-10 0 -6 7 M6 -7 Q10 0 6 7").line(GOLD, 1.8)


def locomotive(p, train):
    """The whole first picture of a train."""
    look, plan = Livery(train), Layout(train)
    e, w, f = plan.start, p.w, train.family
    xs = plan.passengers + plan.cargo
    x0, x1 = plan.body()
    if f == "maglev":
        p.rect(18, HEIGHT - 20, w - 24, 16, 8).fill(down(16, "#2a4a6a", COAL, y=HEIGHT - 20), keep=True).line(INK, 3)
        p.rect(26, HEIGHT - 16, w - 40, 5, 2).fill("#7df3ff")
        p.rect(20, SILL - 4, w - 26, 16, 4).toy(SLATE, look.edge, 2.5)
    else:
        p.rect(30, SILL - 6, w - 40, 11, 3).toy(COAL, width=2)
        for x in wheel_places(train):
            pair_of_wheels(p, x)
    if f not in SMOOTH:
        couple(p, e + 2)
    if f == "freight":
        open_wagon(p, x0 + 2, x1, look)
    else:
        saloon(p, x0 - (20 if f in SMOOTH else 0), x1, xs, set(plan.cargo), look, f in SMOOTH)
    FRONTS[f](p, look, train)
    if f in ("emu", "highspeed"):
        pantograph(p, x1 - 60, look)
    if train.id in MOTIFS:
        name = MOTIFS[train.id]
        for i in range(len(xs)):
            motif(p, name, x0 + (i + 0.5) * (x1 - x0) / len(xs), ROOF + 4, 30)
        motif(p, name, 82, FLOOR - 30, 34)


def carriage(p, train):
    """What is coupled behind."""
    look, w = Livery(train), p.w
    people, boxes = Layout.carriage(train)
    couple(p, 6)
    if train.family == "maglev":
        p.rect(8, HEIGHT - 20, w - 16, 16, 8).fill(down(16, "#2a4a6a", COAL, y=HEIGHT - 20), keep=True).line(INK, 3)
        p.rect(16, HEIGHT - 16, w - 32, 5, 2).fill("#7df3ff")
        p.rect(12, SILL - 4, w - 24, 16, 4).toy(SLATE, look.edge, 2.5)
    else:
        p.rect(20, SILL - 6, w - 40, 11, 3).toy(COAL, width=2)
        pair_of_wheels(p, 66)
        pair_of_wheels(p, w - 66)
    if train.family == "freight":
        open_wagon(p, 8, w - 5, look)
    else:
        saloon(p, 8, w - 5, people + boxes, set(boxes), look, train.family in SMOOTH)
    if train.id in MOTIFS:
        for i in range(4):
            motif(p, MOTIFS[train.id], 48 + i * 68, ROOF + 4, 30)
