"""The ground of the free trade zone: its plot on a headland, between harbour, beach, railway and town.

Nothing here reaches over the plot, whose buildings are all drawn above this picture.
"""
from buildings import *

WIDTH, HEIGHT, GRID = 4137, 2537, 24
FOOT = WIDTH // 2, HEIGHT - 200  # the plot's lowest corner; the zone's table has it too
QUAY, SHORE, FAR = -7, -5.6, 70  # where the sea begins in a and in b; beyond the picture
TRACKS = GRID + 3.3, GRID + 4.3, GRID + 5.3
STREETS = GRID + 1.5, GRID + 8.5, GRID + 15.5  # of the town, along b
CROSSINGS = -1.5, 7.5, 16.5, GRID + 1.5
GRASS, ASPHALT, KERB, CONCRETE = "#8fcf62", "#75828f", "#e4e9ee", "#cfd4d6"
PAINTS = RED, BLUE, GOLD, GREEN, ORANGE, TEAL, WHITE
LEAVES = "#56ad4c", "#3f9a5a", "#8cc152", "#6cba50"


def area(i, a0, b0, a1, b1):
    return i.quad((a0, b0), (a1, b0), (a1, b1), (a0, b1))


def stroke(i, start, end, colour, width, dash=()):
    i.p.c.set_dash(dash)
    i.p.poly(i.at(*start), i.at(*end), close=False).line(colour, width)
    i.p.c.set_dash(())


# ---- What lies flat

def sea_and_land(i, d):
    p = i.p
    p.rect(0, 0, WIDTH, HEIGHT).fill(down(1000, "#58bdec", "#2f8fd6", y=HEIGHT - 1000))
    for _ in range(700):
        x, y, w = d.uniform(0, WIDTH), d.uniform(HEIGHT - 1100, HEIGHT), d.uniform(16, 46)
        p.path(f"M{x} {y} q{w / 4} -{w / 6} {w / 2} 0 q{w / 4} {w / 6} {w / 2} 0").line(alpha(WHITE, d.uniform(0.15, 0.5)), 3)

    def coast(out):
        return i.quad(*[(k / 4, SHORE - out + 0.35 * math.sin(k / 5 + out / 2) + 0.15 * math.sin(k / 2.3)) for k in range(QUAY * 4, FAR * 4)],
                      (FAR, FAR), (QUAY, FAR))
    coast(2.6).fill(alpha("#8fe0f4", 0.4))
    coast(1.5).fill(alpha("#a8ecf6", 0.7), keep=True).line(alpha(WHITE, 0.45), 3)
    coast(0.7).fill("#e6cf9c", keep=True).line(WHITE, 9)
    coast(0.3).fill("#f6e5b6")
    coast(-1.7).fill(GRASS, keep=True).line(dark(GRASS, 0.15), 3)
    for _ in range(900):
        p.disc(*i.at(d.uniform(0, FAR), d.uniform(-2, FAR)), d.uniform(30, 110), d.uniform(10, 30)).fill(alpha(d.choice(("#7cc250", "#a5dc72")), 0.35))

    area(i, QUAY - 0.9, SHORE - 2, QUAY, FAR).fill(alpha(NAVY, 0.16))
    i.block(QUAY, SHORE - 2, -2, FAR, -22, 0, "#9aa5ad", 3, CONCRETE)
    for b in range(-7, 40, 2):
        stroke(i, (QUAY, b), (-2, b), alpha(SLATE, 0.2), 2)
        p.disc(*i.at(QUAY, b + 1, -11), 7, 9).line(COAL, 5)
    stroke(i, (QUAY + 0.15, SHORE - 1.9), (QUAY + 0.15, FAR), GOLD, 5)


def fields(i, d):
    for a in range(-1, 40, 6):
        for b in range(GRID + 11, 62, 5):
            colour = d.choice(("#ecd067", "#b7d95e", "#e2b956", "#74bd58", "#c9e07a"))
            area(i, a, b, a + 5.5, b + 4.5).fill(colour, keep=True).line(dark(colour, 0.25), 3)
            for k in range(1, 9):
                stroke(i, (a + 0.2, b + k / 2), (a + 5.3, b + k / 2), alpha(dark(colour, 0.3), 0.35), 4)


def roads(i):
    last = STREETS[-1]
    lanes = [((-1.5, -1.5), (-1.5, GRID + 1.5))] + [((a, -1.5), (a, GRID + 1.5)) for a in STREETS]
    lanes += [((-1.5 if b in (-1.5, GRID + 1.5) else STREETS[0], b), (FAR if b == CROSSINGS[2] else last, b)) for b in CROSSINGS]
    for half, colour in ((1.0, KERB), (0.65, ASPHALT)):
        for (a0, b0), (a1, b1) in lanes:
            area(i, a0 - half, b0 - half, a1 + half, b1 + half).fill(colour)
    for (a0, b0), (a1, b1) in lanes:
        da, db = (1.2, 0) if b0 == b1 else (0, 1.2)
        stroke(i, (a0 + da, b0 + db), (a1 - da, b1 - db), alpha(WHITE, 0.85), 4, (34, 36))
    for k in range(5):  # zebra crossings
        area(i, 0.2, -2.05 + k * 0.24, 1, -1.93 + k * 0.24).fill(WHITE)
        area(i, -2.05 + k * 0.24, 0.2, -1.93 + k * 0.24, 1).fill(WHITE)


def plot(i, d):
    area(i, -0.5, -0.5, GRID + 0.5, GRID + 0.5).fill("#f1ead6", keep=True).line(alpha(INK, 0.35), 2)
    area(i, 0, 0, GRID, GRID).fill("#9fda6e", keep=True).line("#5fa548", 5)
    for a in range(GRID):
        for b in range(GRID):
            if (a + b) % 2:
                area(i, a, b, a + 1, b + 1).fill("#a7e077")
    for _ in range(260):
        x, y = i.at(d.uniform(0.3, GRID - 0.3), d.uniform(0.3, GRID - 0.3))
        if d.random() < 0.25:
            i.p.disc(x, y, 3).fill(d.choice((WHITE, "#fff2a0")))
        else:
            i.p.path(f"M{x - 5} {y - 6} L{x - 2} {y} M{x} {y - 8} V{y} M{x + 5} {y - 6} L{x + 2} {y}").line(alpha("#5fa548", 0.6), 2)


def rails(i):
    area(i, QUAY + 0.8, TRACKS[0] - 0.6, FAR, TRACKS[-1] + 0.6).fill("#b9ad9c", keep=True).line("#8b7d70", 3)
    for b in TRACKS:
        for k in range((QUAY + 1) * 3, FAR * 3):
            stroke(i, (k / 3, b - 0.3), (k / 3, b + 0.3), "#7a5638", 6)
        for side in (-0.18, 0.18):
            stroke(i, (QUAY + 1, b + side), (FAR, b + side), SLATE, 5)
            stroke(i, (QUAY + 1, b + side, 1), (FAR, b + side, 1), "#e4ebf2", 2)


# ---- What stands. Each area gives its things as (a, b, draw); the farthest are drawn first.

def wagon(i, a, b, load, colour):
    i.chassis(a, b, 1.7)
    if load == "tank":
        i.pipe(a + 0.08, a + 1.62, b, 0.27, 32, colour, width=2)
    elif load == "logs":
        for db, z in ((0.13, 24), (-0.13, 24), (0, 37)):
            i.pipe(a + 0.05, a + 1.65, b + db, 0.13, z, WOOD, SAND, width=1.8)
    else:
        i.container(a + 0.05, b - 0.25, 16, colour, 1.6)


def platform(i, a0, a1, b):
    i.block(a0, b, a1, b + 1.3, 0, 12, "#e3d8c2")
    for a in range(a1 - 1, a0, -2):
        i.beam((a, b + 0.65, 12), (a, b + 0.65, 70), WHITE, 4)
    i.gable(a0 + 0.4, b + 0.15, a1 - 0.4, b + 1.15, 70, 18, BLUE, WHITE)


def goods_station(i, a, b):
    i.house(a + 4.6, b, a + 8, b + 1.8, 64, CREAM, RED)
    i.block(a + 3.2, b - 0.1, a + 4.7, b + 1.9, 0, 168, "#f3dcae")
    i.panes(a + 3.2, b - 0.1, a + 4.7, b + 1.9, 20, 118, 3, 3, "#8fcdf0")
    i.spire(a + 3.2, b - 0.1, a + 4.7, b + 1.9, 168, 70, RED)
    x, y = i.at(a + 3.95, b - 0.1, 142)
    i.p.disc(x, y, 17, 19).fill(WHITE, keep=True).line(INK, 3)
    i.p.path(f"M{x} {y - 12} V{y} L{x + 8} {y + 2}").line(INK, 3)
    i.house(a, b, a + 3.2, b + 1.8, 64, CREAM, RED)
    x, y = i.at(a + 3.95, b + 0.9, 268)
    i.p.rect(x - 110, y - 26, 220, 52, 14).toy(BLUE, width=4)
    i.p.text("自由贸易区", x, y, 34, WHITE, INK, 3)


def railway(i, d):
    back = TRACKS[-1] + 0.7
    yield FAR, FAR, lambda: (goods_station(i, 8, back + 1.6), platform(i, 5, 19, back))
    for b, first, count, load, paint in ((TRACKS[2], 13, 9, "tank", PINE), (TRACKS[1], -3.5, 5, "logs", RED), (TRACKS[0], 7, 7, "box", BLUE)):
        yield first, b, lambda a=first, b=b, paint=paint: (i.steam_engine(a, b, paint), smoke(i, a + 0.35, b, 76))
        for k in range(count):
            a = first + 2.1 + k * 1.8
            yield a, b, lambda a=a, b=b, load=load, c=d.choice(PAINTS): wagon(i, a, b, load, c)


def smoke(i, a, b, z):
    x, y = i.at(a, b, z)
    for k in range(4):
        i.p.disc(x + 4 + k * 17, y - 6 - k * 13, 9 + k * 4).fill(alpha(WHITE, 0.9 - k * 0.18))


def ship(i, b, length, colour, d):
    """Moored along the quay, its bow to the lower right."""
    with i.turned() as t:
        near, far, mid = QUAY - 2.9, QUAY - 0.5, QUAY - 1.7
        side = [(b + length, near), (b + 1.9, near), (b + 0.7, near + 0.45), (b - 0.2, mid)]
        deck = side + [(b + 0.7, far - 0.45), (b + 1.9, far), (b + length, far)]
        t.quad(*[(*q, -44) for q in deck]).line(alpha(WHITE, 0.6), 16)
        for low, high, paint in ((-44, -32, RED), (-32, 14, colour)):
            t.p.poly(*hull([t.at(*q, z) for q in deck for z in (low, high)])).toy(paint, width=3, shine=0.1)
        t.quad(*[(*q, 14) for q in deck]).fill("#d9c7a0", keep=True).line(INK, 8, keep=True).line(WHITE, 4)
        stern = b + length
        t.block(stern - 1.7, near + 0.3, stern - 0.3, far - 0.3, 14, 96, WHITE)
        t.panes(stern - 1.7, near + 0.3, stern - 0.3, far - 0.3, 30, 94, 5, 3, "#5aa9e6")
        t.drum(stern - 0.8, mid, 0.28, 96, 132, ORANGE, COAL)
        for k in range(int((length - 3.6) / 1.25)):
            for across_deck in (2, 1, 0):
                for level in range(d.randint(1, 2)):
                    t.container(stern - 3.1 - k * 1.25, near + 0.35 + across_deck * 0.58, 14 + level * 28, d.choice(PAINTS))


def gantry(i, b, colour):
    land, water, top = QUAY + 1.7, QUAY + 0.4, 150
    for side in (b + 0.6, b - 0.6):
        for a in (land, water):
            i.beam((a, side, 0), (a, side, top), colour, 8)
        i.beam((land, side, 70), (water, side, top - 8), colour, 4)
        i.beam((land, side, 70), (water, side, 70), colour, 5)
    for a in (land, water):
        i.beam((a, b + 0.6, top), (a, b - 0.6, top), colour, 8)
    tip = QUAY - 2.6
    i.beam((QUAY - 1.7, b, top), (QUAY - 1.7, b, 112), COAL, 0.5)
    i.container(QUAY - 2.25, b - 0.25, 88, GOLD)
    i.block(tip, b - 0.16, land + 0.5, b + 0.16, top, top + 14, colour)
    i.block(land - 0.5, b - 0.35, land + 0.4, b + 0.35, top + 14, top + 42, WHITE)
    i.beam((water, b, top + 14), (water, b, top + 84), colour, 6)
    for a in (tip + 0.2, land - 0.4):
        i.beam((water, b, top + 84), (a, b, top + 16), WHITE, 0.5)


def port(i, d):
    for k in range(49):
        b = -2.6 + k * 0.6
        if k % 7 < 5 and b < GRID + 1:
            paints = [d.choice(PAINTS) for _ in range(d.randint(1, 3))]
            yield -4.4, b, lambda b=b, paints=paints: [i.container(-4.4, b, level * 28, c) for level, c in enumerate(paints)]
    yield -FAR, -FAR, lambda: [ship(i, b, length, c, dice("ship", b)) for b, length, c in ((16.5, 10, PINE), (4.5, 10.5, NAVY))]
    yield -FAR, -FAR - 1, lambda: [gantry(i, b, c) for b, c in ((21.5, RED), (11, ORANGE), (7.5, ORANGE))]


def parasol(i, a, b, colour):
    i.p.shadow(*i.at(a, b), 30, 13, 0.25)
    i.floor(a - 0.1, b - 0.6, a + 0.6, b - 0.25, light(colour, 0.4), WHITE, 2)
    i.beam((a, b, 0), (a, b, 44), WHITE, 1)
    i.cone(a, b, 0.42, 42, 22, colour)


def sailing_boat(i, a, b, colour):
    with i.p.at(*i.at(a, b)):
        i.p.disc(0, 12, 58, 11).fill(alpha(WHITE, 0.45))
        i.p.path("M-46 -8 H50 Q40 14 22 14 H-30 Q-42 10 -46 -8 Z").toy(WHITE)
        i.p.path("M0 -14 V-112 Q34 -66 42 -14 Z").toy(PAPER, width=2.5)
        i.p.path("M-7 -14 V-96 L-42 -14 Z").toy(colour, width=2.5)


def jetty(i, a):
    for b in range(6):
        i.beam((a + 0.05, SHORE - b, -18), (a + 0.05, SHORE - b, 4), BARK, 5)
    i.block(a, SHORE - 5, a + 1, -2.5, 2, 8, "#c79a62", 2)
    for k in range(24):
        stroke(i, (a, -2.7 - k / 3, 8), (a + 1, -2.7 - k / 3, 8), alpha(BARK, 0.4), 2)
    i.drum(a + 0.5, SHORE - 5.6, 1.15, -18, 8, "#a9b2b8", CONCRETE)
    with i.p.at(*i.at(a - 0.3, SHORE - 6.4, 8), 1.6):
        lighthouse(Iso(i.p, 0, 0))


def beach(i, d):
    yield 16, SHORE - 3, lambda: jetty(i, 16)
    for k in range(26):
        a = 0.5 + k * 1.5
        if abs(a - 16.5) > 1.2:
            yield a, -3.1, lambda a=a, s=d.uniform(80, 104), c=d.choice(LEAVES + ("#f7a8c4",)): i.tree(a, -3.1, s, c)
    for a in (2.5, 5, 8.5, 10.5, 13, 20, 22.5, 26):
        yield a, SHORE + 0.7, lambda a=a, c=d.choice((RED, GOLD, SKY, ROSE)): parasol(i, a, SHORE + 0.7, c)
    for a, b, c in ((8, -10.5, RED), (21, -11, GOLD), (13, -16.5, SKY), (-15, 12, ROSE)):
        yield a, b, lambda a=a, b=b, c=c: sailing_boat(i, a, b, c)


def tower(i, a, b, floors, colour):
    i.cast(a, b, a + 1.7, b + 1.7, 0.5)
    i.block(a, b, a + 1.7, b + 1.7, 0, floors * 26, colour)
    i.panes(a, b, a + 1.7, b + 1.7, 6, floors * 26 - 4, 4, floors)
    i.block(a + 0.5, b + 0.5, a + 1.2, b + 1.2, floors * 26, floors * 26 + 14, light(colour, 0.3), 2)


def lorry(i, a, b, colour):
    i.chassis(a, b, 1.5, -2)
    i.container(a + 0.42, b - 0.25, 14, colour, 1.08)
    i.block(a, b - 0.24, a + 0.38, b + 0.24, 10, 36, WHITE, 2)
    i.panes(a, b - 0.24, a + 0.38, b + 0.24, 20, 36, 1, 1, "#5aa9e6")


def town(i, d):
    for row, street in enumerate(STREETS[:-1]):
        for crossing in CROSSINGS[:-1]:
            for da, db in ((a, b) for a in (1.4, 3.9) for b in (1.4, 3.7, 6)):
                a, b = street + da, crossing + db
                if d.random() < 0.16:
                    yield a, b, lambda a=a, b=b, c=d.choice(LEAVES): [i.tree(a + u, b + v, 92, c) for u, v in ((1.3, 1.2), (0.3, 1), (0.9, 0.3))]
                elif d.random() < 0.2 + row * 0.45:
                    yield a, b, lambda a=a, b=b, n=d.randint(4, 6 + row * 3), c=d.choice(("#8fb8dc", "#d9c3a5", "#a9c9c4", "#c9b3cc")): tower(i, a, b, n, c)
                else:
                    yield a, b, lambda a=a, b=b, h=d.choice((38, 62)), c=d.choice(("#d9705a", "#6f93c4", "#d99a55", "#6aa89a")): i.house(a, b, a + 1.7, b + 1.3, h, CREAM, c)
    for a, b in ((6, -1.8), (19, -1.3), (15, GRID + 1.7), (GRID + 4, 7.3), (GRID + 11, 16.7)):
        yield a, b, lambda a=a, b=b, c=d.choice(PAINTS): lorry(i, a, b, c)


def woods(i, d):
    for _ in range(1500):
        a, b = d.uniform(-1, 62), d.uniform(-2, 62)
        beyond_town = a > STREETS[-1] + 1.6 and abs(b - CROSSINGS[2]) > 1.3 and not TRACKS[0] - 2.2 < b < TRACKS[-1] + 1
        by_the_line = TRACKS[-1] + 1.4 < b < GRID + 10.6 and not 3 < a < 20
        if beyond_town or by_the_line and d.random() < 0.8:
            draw = d.choice((i.tree, i.fir))
            yield a, b, lambda a=a, b=b, draw=draw, s=d.uniform(90, 140), c=d.choice(LEAVES): draw(a, b, s, c)
    for a, b in ((6, 41), (18, 46), (25, 36)):
        yield a, b, lambda a=a, b=b: i.house(a, b, a + 2, b + 1.3, 42, CREAM, RED)


def harbour():
    p = Pen(WIDTH, HEIGHT)
    i, d = Iso(p, *FOOT), dice("harbour")
    sea_and_land(i, d)
    fields(i, d)
    roads(i)
    plot(i, d)
    rails(i)
    things = [thing for part in (railway, port, beach, town, woods) for thing in part(i, d)]
    for _, _, draw in sorted(things, key=lambda thing: -thing[0] - thing[1]):
        draw()
    p.rect(0, 0, WIDTH, 900).fill(down(900, alpha("#e4f4ff", 0.5), alpha("#e4f4ff", 0)))  # haze, for depth
    return p
