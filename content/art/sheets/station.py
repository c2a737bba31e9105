"""The station view: what lies behind the track, the platform before it, and what hangs from the roof."""
from land import *
from panels import plate

behind = Sheet("rgb555a1_001")
front = Sheet("rgb555a1_002")

W, H = 1136, 460          # behind the track
GROUND = 180              # before it
RAIL = 14                 # the track in the ground piece
NAME_HANGS = 145          # so far below the roof, clear of what the player taps above it


def pane(p, x, y, w, h, panes, colour=SKY):
    """A window of several panes."""
    p.rect(x, y, w, h, 3).fill(down(h, light(colour, 0.35), ICE, y=y), keep=True).line(INK, 3)
    for i in range(1, panes):
        p.path(f"M{x + i * w / panes} {y} V{y + h}").line(INK, 2)
    p.path(f"M{x + w * 0.1} {y + h * 0.75} L{x + w * 0.45} {y + h * 0.1}").line(alpha(WHITE, 0.55), max(3, w * 0.05))


def lamp_post(p, x, y, h=150):
    p.rect(x - 3, y - h, 6, h, 2).toy(COAL, width=2)
    p.path(f"M{x} {y - h + 8} Q{x} {y - h - 14} {x + 22} {y - h - 12}").line(INK, 7, keep=True).line(SLATE, 3)
    p.path(f"M{x + 12} {y - h} Q{x + 24} {y - h - 20} {x + 36} {y - h} Z").toy(PINE, width=2.5)
    p.disc(x + 24, y - h + 3, 7, 5).fill("#fff6c8")


def bench(p, x, y):
    p.rect(x, y - 26, 78, 8, 3).toy(WOOD, width=2.5)
    p.rect(x - 3, y - 13, 84, 7, 3).toy(ORANGE, width=2.5)
    for dx in (5, 67):
        p.rect(x + dx, y - 26, 6, 27, 2).toy(COAL, width=2)


def name_plate(p, colour=CREAM, edge=WOOD, hangs=False):
    """The station's name is written on its middle."""
    x, y, w, h = p.w / 2, p.h / 2, 240, 50
    for dx in (-84, 84) if hangs else ():
        p.rect(x + dx - 3, 0, 6, y - h / 2 + 4).toy(STEEL, width=2)
    p.rect(x - w / 2, y - h / 2, w, h, 11).fill(down(h, WHITE, colour, y=y - h / 2), keep=True).line(INK, 8, keep=True).line(edge, 4)


def clock(p, x, y, r):
    p.disc(x, y, r).toy(GOLD, width=3.5)
    p.disc(x, y, r * 0.8).fill(WHITE, keep=True).line(INK, 2)
    for i in range(12):
        with p.at(x, y, turn=i * 30):
            p.rect(-1, -r * 0.72, 2, r * 0.14).fill(INK)
    p.path(f"M{x} {y} L{x + r * 0.28} {y - r * 0.34} M{x} {y} L{x - r * 0.1} {y - r * 0.6}").line(INK, 3)
    p.disc(x, y, 3).fill(RED)


def village(p):
    """A small stop among fields."""
    sky(p, "#49a8ec")
    for i, (x, y, s) in enumerate(((120, 60, 1), (420, 36, 0.8), (900, 76, 1.1))):
        q = Pen(170 * s, 70 * s)
        cloud(q, i)
        p.put(q, x, y)
    peaks(p, 330, 4, "#86b5dc", 160, 6)
    ridge(p, wave(W, 4, 60), 320, down(140, "#a6d986", "#72bb62", y=250), "#5a9f5c", 2)
    d = dice("village")
    for _ in range(16):
        tree(p, d.uniform(0, W), 330 - d.uniform(0, 30), d.uniform(34, 54), d.choice((0, 1, 2)))
    for i, x in enumerate((40, 130, 960, 1050)):
        house(p, x, 346, 74, (CREAM, PAPER, SAND, CREAM)[i], (ORANGE, RED, TEAL, RED)[i])
    ridge(p, wave(W, 9, 26), 368, down(110, "#93d45c", "#61b04c", y=340), "#3f8f4a", 2.5)
    for x in range(0, W, 62):  # a field in rows
        p.path(f"M{x + 10} 372 L{x - 60} {H}").line(alpha("#4f9a44", 0.35), 5)
    # the station house
    x, y = 318, 412
    p.rect(x, y - 168, 540, 170, 4).fill(down(170, "#fff3da", "#f1d9a8", y=y - 168), keep=True).line(INK, 4)
    p.rect(x, y - 38, 540, 40).toy("#c9794a", width=3)
    for wx in (x + 32, x + 122, x + 376, x + 466):
        pane(p, wx, y - 116, 54, 62, 2)
        p.rect(wx - 4, y - 52, 62, 8, 2).toy(WOOD, width=2)
        for i in range(4):
            p.disc(wx + 6 + i * 14, y - 56, 6).fill((ROSE, RED, GOLD, ROSE)[i])
    p.rect(x + 222, y - 124, 96, 126, 4).toy(WOOD, width=3.5)
    pane(p, x + 232, y - 114, 34, 64, 1)
    pane(p, x + 274, y - 114, 34, 64, 1)
    p.poly((x - 36, y - 162), (x + 20, y - 252), (x + 520, y - 252), (x + 576, y - 162)).fill(down(90, "#f07a4a", "#d14a35", y=y - 252), keep=True).line(INK, 4)
    for i in range(1, 5):
        p.path(f"M{x - 36 + i * 11} {y - 162 - i * 18} H{x + 576 - i * 11}").line(alpha("#8f2a20", 0.35), 3)
    p.rect(x - 44, y - 168, 628, 12, 4).toy(WOOD, width=3)
    for px in (x - 24, x + 180, x + 352, x + 556):
        p.rect(px, y - 158, 10, 160, 3).toy(WOOD, width=2.5)
    bench(p, x + 62, y + 4)
    bench(p, x + 404, y + 4)
    platform_behind(p, "#d9b98a")
    for lx in (110, 230, 930, 1060):
        lamp_post(p, lx, 428)
    for i in range(9):
        bush(p, 20 + i * 30 if i < 6 else 820 + i * 40, 432, 36, flower=(ROSE, None, GOLD)[i % 3])


def platform_behind(p, colour):
    """The far platform, on which the scenery stands."""
    p.rect(0, 420, W, 40).fill(down(40, light(colour, 0.25), colour, y=420))
    p.path(f"M0 420 H{W}").line(alpha(INK, 0.5), 2)
    p.rect(0, 444, W, 16).fill(down(16, dark(colour, 0.35), dark(colour, 0.5), y=444))
    p.rect(0, 440, W, 5).fill("#ffd24a")


def city(p):
    """A town station of brick with a clock tower."""
    sky(p, "#4aa2ea")
    d = dice("city")
    for i, (x, y) in enumerate(((60, 40), (860, 30))):
        q = Pen(180, 74)
        cloud(q, i + 4)
        p.put(q, x, y)
    x = -10
    while x < W:
        w = d.uniform(46, 84)
        tower(p, x, 400, w, d.uniform(120, 260), d.choice(("#9cc4e4", "#b9cfe2", "#a8d0d8", "#c9c3dd")), 1)
        x += w + d.uniform(-4, 10)
    for _ in range(22):
        tree(p, d.uniform(0, W), 424, d.uniform(52, 84), 0)
    x, y, w = 212, 424, 760
    p.rect(x, y - 190, w, 192, 3).fill(down(190, "#d9744f", "#b94f38", y=y - 190), keep=True).line(INK, 4)
    for r in range(11):
        for c in range(25):
            if d.random() < 0.35:
                at = 8 + c * 30 + r % 2 * 14
                p.rect(x + at, y - 184 + r * 17, min(24, w - 4 - at), 9, 1).fill(alpha("#8f3626", 0.28))
    p.rect(x - 10, y - 202, w + 20, 18, 4).toy(CREAM, width=3)
    for i in range(8):
        ax = x + 26 + i * 92
        if 3 <= i <= 4:
            continue
        p.path(f"M{ax} {y} V{y - 96} Q{ax + 31} {y - 150} {ax + 62} {y - 96} V{y} Z").fill(down(140, "#8fd0f5", ICE, y=y - 140), keep=True).line(INK, 9, keep=True).line(CREAM, 5)
        p.path(f"M{ax + 31} {y - 122} V{y} M{ax} {y - 74} H{ax + 62}").line(CREAM, 4)
    cx = x + w / 2 - 4
    p.rect(cx - 88, y - 250, 176, 252, 3).fill(down(250, "#e0805a", "#bb5139", y=y - 250), keep=True).line(INK, 4)
    p.path(f"M{cx - 52} {y} V{y - 92} Q{cx} {y - 160} {cx + 52} {y - 92} V{y} Z").fill(down(150, "#31506f", "#5f88ad", y=y - 150), keep=True).line(INK, 10, keep=True).line(CREAM, 5)
    p.path(f"M{cx} {y - 124} V{y}").line(CREAM, 5)
    p.rect(cx - 98, y - 262, 196, 16, 4).toy(CREAM, width=3)
    p.poly((cx - 98, y - 260), (cx, y - 330), (cx + 98, y - 260)).toy(TEAL, width=4)
    clock(p, cx, y - 287, 19)
    platform_behind(p, "#bfc7cf")
    for lx in (60, 140, 956, 1060):
        lamp_post(p, lx, 430)
    bench(p, 20, 436)
    bench(p, 980, 436)


def hall(p):
    """A great glass hall with the town behind it."""
    sky(p, "#3f97e8", "#cfeeff")
    d = dice("hall")
    x = -10
    while x < W:
        w = d.uniform(50, 90)
        tower(p, x, 400, w, d.uniform(140, 330), d.choice(("#86b4dd", "#a9c9e6", "#8cc6cf", "#b3b0dc", "#98bfe9")), 2)
        x += w + d.uniform(-2, 12)
    p.path("M0 210 Q568 60 1136 210 V250 Q568 110 0 250 Z").fill(down(190, WHITE, "#c3d4e4", y=60), keep=True).line(INK, 4)
    for i in range(1, 24):
        x = i * W / 24
        t = x / W
        top = 210 - 4 * t * (1 - t) * 75
        p.path(f"M{x} {top + 38} V420").line(alpha(WHITE, 0.55), 4)
    p.path("M0 250 Q568 110 1136 250 V420 H0 Z").fill(down(310, alpha("#7fc8f6", 0.30), alpha("#e2f6ff", 0.45), y=110), keep=True).line(alpha(INK, 0.5), 3)
    for y in (300, 360):
        p.path(f"M0 {y} H{W}").line(alpha(WHITE, 0.6), 3)
    for x in (170, 440, 700, 966):
        p.path(f"M{x - 9} 424 V250 Q{x - 9} 205 {x - 52} 186 M{x + 9} 424 V250 Q{x + 9} 205 {x + 52} 186").line(INK, 15, keep=True).line(light(STEEL, 0.35), 9)
        p.rect(x - 18, 300, 36, 124, 4).toy(light(STEEL, 0.3), width=3)
        p.rect(x - 14, 320, 28, 40, 3).toy(BLUE, width=2)
        p.text(str(1 + (x > 200) + (x > 500) + (x > 800)), x, 340, 22)
    # shops and a board of departures
    for i, (x, c, t) in enumerate(((216, ORANGE, "咖啡"), (300, GREEN, "书店"), (752, RED, "特产"), (848, PURPLE, "花店"))):
        p.rect(x, 352, 84, 72, 3).toy(CREAM, width=3)
        pane(p, x + 8, 384, 68, 38, 2)
        for k in range(5):
            p.path(f"M{x + k * 16.8} 356 H{x + (k + 1) * 16.8} V372 Q{x + (k + 0.5) * 16.8} 384 {x + k * 16.8} 372 Z").toy((c, WHITE)[k % 2], width=2)
        p.text(t, x + 42, 345, 15, WHITE, INK, 2)
    p.rect(486, 292, 176, 82, 6).toy(COAL, width=4)
    for i in range(4):
        p.text(("G101 北京 09:00", "D318 上海 09:24", "K528 广州 09:40", "T12  成都 10:05")[i], 496, 306 + i * 18, 13, (GOLD, LEAF, GOLD, LEAF)[i], align=0)
    platform_behind(p, "#d5dce4")
    for x in (60, 560, 1040):
        bench(p, x, 438)


def abroad_town(p):
    """A stop in the old world: gables and a church."""
    sky(p, "#5cb0e6", "#ffeccd")
    d = dice("abroad")
    peaks(p, 350, 14, "#8fb6da", 190, 5)
    ridge(p, wave(W, 31, 50), 360, "#8cc878", "#5a9f5c", 2)
    with p.at(930, 400):
        p.rect(-40, -190, 80, 192).toy(CREAM, width=3.5)
        p.poly((-50, -186), (0, -310), (50, -186)).toy(TEAL, width=3.5)
        clock(p, 0, -150, 22)
        p.path("M-16 0 V-50 Q0 -76 16 -50 V0 Z").toy(WOOD, width=3)
    x = 0
    while x < W + 40:
        w, h = d.uniform(74, 110), d.uniform(120, 190)
        c = d.choice(("#f2c48a", "#e99a7a", "#9fc9d8", "#f0e0a8", "#c5b3dc", "#a9cf9a"))
        if not 360 < x < 700:
            p.rect(x, 424 - h, w, h, 2).toy(c, width=3.5)
            p.poly((x - 6, 424 - h), (x + w / 2, 424 - h - w * 0.6), (x + w + 6, 424 - h)).toy(d.choice((RED, "#8d5a3a", SLATE)), width=3.5)
            for wy in range(int(424 - h + 16), 380, 38):
                for wx in (x + w * 0.18, x + w * 0.6):
                    pane(p, wx, wy, w * 0.22, 24, 2)
        x += w + 4
    x, y, w = 350, 424, 400
    p.rect(x, y - 150, w, 152, 3).toy("#f4ddb0", width=4, shade=0.1)
    for i in range(6):
        ax = x + 18 + i * 63
        p.path(f"M{ax} {y} V{y - 84} Q{ax + 24} {y - 124} {ax + 48} {y - 84} V{y} Z").fill(down(110, "#7cc0ea", ICE, y=y - 110), keep=True).line(INK, 8, keep=True).line(WHITE, 4)
    p.poly((x - 24, y - 146), (x + 30, y - 220), (x + w - 30, y - 220), (x + w + 24, y - 146)).toy("#6c7f94", width=4)
    for i in range(4):
        gx = x + 60 + i * 92
        p.poly((gx - 22, y - 162), (gx, y - 200), (gx + 22, y - 162)).toy(CREAM, width=3)
        p.disc(gx, y - 172, 6).fill(SKY, keep=True).line(INK, 2)
    platform_behind(p, "#cdbfa8")
    for lx in (60, 300, 790, 1080):
        lamp_post(p, lx, 430, 170)
    bench(p, 130, 436)
    bench(p, 860, 436)


def abroad_city(p):
    """A metropolis at dusk, behind an iron and glass roof."""
    p.rect(0, 0, W, H).fill(down(H, "#4a6fc8", "#f09a8a", "#ffd9a0"))
    d = dice("metropolis")
    p.disc(800, 250, 70).fill(glow(800, 250, 70, "#fff6d0", "#ffdf94", alpha("#ffdf94", 0)))
    x = -20
    while x < W:
        w, h = d.uniform(44, 80), d.uniform(130, 340)
        c = d.choice(("#6d78b8", "#8a7fb8", "#5f86b8", "#a488b0"))
        tower(p, x, 410, w, h, c, 3)
        if h > 260:
            p.poly((x + w * 0.3, 410 - h), (x + w / 2, 410 - h - 60), (x + w * 0.7, 410 - h)).toy(c, width=2)
        x += w + d.uniform(-2, 14)
    for x in range(0, W + 1, 142):
        p.path(f"M{x} 424 V120 Q{x} 40 {x + 71} 30 Q{x + 142} 40 {x + 142} 120").line(INK, 12, keep=True).line("#3f6f78", 7)
        p.disc(x + 71, 30, 8).fill(GOLD, keep=True).line(INK, 2.5)
        p.path(f"M{x} 118 H{x + 142}").line(INK, 9, keep=True).line("#3f6f78", 5)
        for k in range(1, 6):
            p.path(f"M{x + k * 23.6} 118 V{44 + abs(k - 3) * 12}").line(alpha("#cfe6ea", 0.6), 2.5)
        p.rect(x - 10, 396, 20, 30, 3).toy("#2f5860", width=3)
    platform_behind(p, "#b9a8a4")
    for x in (80, 360, 650, 930):
        bench(p, x, 438)


def ground(p, floor, tile, seed, pattern):
    """Track, platform edge and floor; people wait on its upper part."""
    track(p, RAIL, 22)
    p.rect(0, 0, p.w, RAIL).fill(down(RAIL, "#6e6258", "#8b7d70"))
    edge = 38
    p.rect(0, edge, p.w, 10).fill(down(10, light(floor, 0.5), floor, y=edge))
    p.path(f"M0 {edge} H{p.w}").line(INK, 3)
    p.rect(0, edge + 10, p.w, p.h - edge - 10).fill(down(p.h - edge, light(floor, 0.22), floor, dark(floor, 0.18), y=edge))
    p.rect(0, edge + 12, p.w, 6).fill("#ffd24a")
    for x in range(0, p.w, 12):
        p.disc(x + 6, edge + 15, 1.8).fill("#d99a1c")
    rows = (edge + 22, edge + 38, edge + 60, edge + 90, p.h + 4)
    for i in range(len(rows) - 1):
        y0, y1 = rows[i:i + 2]
        p.path(f"M0 {y0} H{p.w}").line(alpha(tile, 0.55), 2)
        step = 40 + i * 16
        for k in range(-2, p.w // step + 3):
            x = p.w / 2 + (k - p.w / step / 2 + (0.5 if i % 2 and pattern else 0)) * step
            lean = (x - p.w / 2) * 0.05
            p.path(f"M{x} {y0} L{x + lean} {y1}").line(alpha(tile, 0.4), 2)


behind.add("station_1_bg.png", W, H, village)
behind.add("station_2_bg.png", W, H, city)
behind.add("station_3_bg.png", W, H, hall)
front.add("Fstation_2_bg.png", W, H, abroad_town)
front.add("Fstation_3_bg.png", W, H, abroad_city)
behind.add("station_1_fg.png", W, GROUND, ground, "#d8b07a", "#8a5f34", 1, True)
behind.add("station_2_fg.png", W, GROUND, ground, "#b4a49a", "#6f5a50", 2, True)
behind.add("station_3_fg.png", W, GROUND, ground, "#aebfd0", "#6c8096", 3, False)


def branches(p):
    """Leaves and a lantern in the upper right corner."""
    p.path("M242 8 Q170 26 96 18 Q60 14 30 30").line(BARK, 9)
    d = dice("leaves")
    for _ in range(46):
        t = d.random()
        x, y = 30 + 212 * t, 24 - 12 * t + d.uniform(-20, 26 + 24 * t)
        with p.at(x, y, turn=d.uniform(0, 360)):
            p.disc(0, 0, 15, 8).toy(d.choice((GREEN, LEAF, PINE)), "#24613a", 2)
    p.path("M120 24 V60").line(INK, 3)
    p.disc(120, 82, 24, 20).toy(RED, width=3)
    p.rect(108, 60, 24, 6, 2).rect(108, 98, 24, 6, 2).fill(GOLD, keep=True).line(INK, 2)
    p.path("M120 104 V118 M112 66 Q104 82 112 98 M128 66 Q136 82 128 98").line(GOLD, 2.5)


def canopy(p, colour):
    """A corner of the platform roof."""
    p.poly((p.w, 0), (0, 0), (p.w, 96)).toy(colour, width=4)
    p.path(f"M0 4 L{p.w} 100").line(INK, 12, keep=True).line(STEEL, 7)
    for i in range(1, 6):
        x = i * p.w / 6
        p.path(f"M{x} {4 + 96 * i / 6} L{x} 0").line(alpha(INK, 0.5), 3)
    p.path(f"M{p.w * 0.6} 60 V92").line(INK, 4)
    p.path(f"M{p.w * 0.6 - 18} 104 Q{p.w * 0.6} 78 {p.w * 0.6 + 18} 104 Z").toy(PINE, width=3)


def great_name(p):
    """The hall's plate has a clock beside it."""
    name_plate(p, CREAM, GOLD, True)
    p.rect(p.w / 2 + 157, 0, 6, p.h / 2).toy(STEEL, width=2)
    clock(p, p.w / 2 + 160, p.h / 2, 32)


def pillar(p):
    """Stands on the pavement at the right edge, and reaches the roof of high screens too."""
    p.rect(26, 0, 46, p.h - 26).fill(across(46, WHITE, "#c5d4e2", "#8fa4ba", x=26), keep=True).line(INK, 4)
    for y in (70, p.h - 70):
        p.rect(16, y, 66, 16, 4).toy(GOLD, width=3)
    p.rect(8, p.h - 34, 82, 32, 4).toy(STEEL, width=3.5)


front.add("station_11_fg.png", 242, 122, branches)
front.add("station_21_fg.png", 202, 137, canopy, "#e8a06a")
behind.add("station_name1.png", 250, 60, name_plate)
behind.add("station_name2.png", 250, 60, name_plate, ICE, BLUE)
front.add("station_31_fg.png", 400, NAME_HANGS * 2, great_name)
front.add("Fstation_2_fg.png", 250, NAME_HANGS * 2, name_plate, light(PINE, 0.3), PINE, True)
front.add("Fstation_31_fg.png", 250, NAME_HANGS * 2, name_plate, "#8a68ac", GOLD, True)
front.add("station_32_fg.png", 99, 758, pillar)


def board(p, colour, stars):
    """Where the goods behind it want to go; the name stands in its upper field."""
    w, h = p.w, p.h
    p.shadow(w / 2, h - 4, 36, 5)
    for x in (w * 0.24, w * 0.76):
        p.rect(x - 4, 20, 8, h - 24, 3).toy(WOOD, width=2.5)
    p.rect(2, 4, w - 4, 30, 7).toy(CREAM, width=3)
    p.rect(4.5, 6.5, w - 9, 25, 5).line(colour, 2.5)
    p.rect(7, 38, w - 14, 36, 6).toy(colour, width=3)
    for i in range(stars):
        p.star(w / 2 + (i - (stars - 1) / 2) * 17, 56, 8.5).toy(GOLD, width=1.8)


for k, colour in enumerate((LEAF, SKY, ORANGE, PURPLE), 1):
    front.add(f"station_board{k}.png", 90, 104, board, colour, k)
