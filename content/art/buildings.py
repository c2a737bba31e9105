"""The buildings of the free trade zone. Each has a shape of its own, and no lettering: any may be mirrored."""
import cargo
from iso import *

PAVING, LAWN = "#d3d9de", "#74c256"
CARGO_PICTURES = dict(cargo.pictures())


def emblem(i, at, colour, draw, r=24):
    """A round sign; `draw` paints 100 x 100."""
    x, y = i.at(*at)
    i.p.disc(x, y, r).fill(WHITE, keep=True).line(INK, 8, keep=True).line(colour, 4)
    with i.p.at(x - r * 0.78, y - r * 0.78, r * 0.0156):
        draw(i.p)


def cargo_emblem(i, at, colour, number):
    def draw(p):
        q = Pen(72, 80)
        CARGO_PICTURES[number](q)
        with p.at(0, -8, 100 / 72):
            p.put(q)
    emblem(i, at, colour, draw)


def trade_centre(i):
    i.floor(0.05, 0.05, 2.95, 2.95, "#e6ebf1")
    i.cast(0.8, 0.8, 2.8, 2.8)
    i.block(0.8, 0.8, 2.8, 2.8, 0, 74, "#5aa9e6")
    i.panes(0.8, 0.8, 2.8, 2.8, 6, 70, 5, 3)
    i.block(0.74, 0.74, 2.86, 2.86, 74, 80, WHITE)
    i.block(1.25, 1.25, 2.5, 2.5, 80, 186, "#7cc4f5")
    i.panes(1.25, 1.25, 2.5, 2.5, 84, 182, 3, 5)
    i.block(1.19, 1.19, 2.56, 2.56, 186, 193, GOLD)
    i.dome(1.87, 1.87, 0.46, 196, GOLD)
    i.beam((1.87, 1.87, 224), (1.87, 1.87, 258), WHITE, 2)
    i.quad((1.87, 1.87, 258), (2.1, 1.6, 250), (1.87, 1.87, 242)).fill(RED, keep=True).line(INK, 2)
    i.block(0.3, 1.3, 0.8, 2.3, 0, 36, CREAM)
    i.door(0.3, 1.6, 1, 0.4, 26)
    emblem(i, (0.8, 0.8, 78), GOLD, ICONS["emerald"])
    for t in ((0.35, 2.7), (2.5, 0.35), (1.5, 0.35), (0.35, 0.4)):
        i.tree(*t, 36)


def design_house(i):
    i.floor(0.05, 0.05, 2.95, 2.95, "#efe6d4")
    i.cast(0.7, 0.7, 2.8, 2.8)
    i.block(0.7, 0.7, 2.8, 2.8, 0, 58, CREAM)
    i.panes(0.7, 0.7, 2.8, 2.8, 8, 52, 5, 2, "#a9daf5")
    i.door(1.55, 0.7, 0, 0.4, 30, ORANGE)
    i.block(0.95, 1.6, 2.8, 2.8, 58, 112, ORANGE)
    i.panes(0.95, 1.6, 2.8, 2.8, 62, 108, 4, 2)
    i.quad((1.2, 1.75, 114), (2.6, 1.75, 114), (2.6, 2.5, 160), (1.2, 2.5, 160)).fill(BLUE, keep=True).line(INK, 7, keep=True).line(WHITE, 3)
    i.quad((1.5, 1.9, 123), (2.3, 1.9, 123), (2.3, 2.15, 138), (1.9, 2.35, 151), (1.5, 2.15, 138)).line(WHITE, 2.5)  # a plan on its board
    x, y = i.at(2.3, 1.2, 100)
    draw_icon(i.p, "pencil", x + 6, y, 84)
    emblem(i, (0.7, 0.7, 62), ORANGE, ICONS["blueprint"])
    for t in ((0.3, 2.5), (2.5, 0.3), (0.32, 1.4), (0.3, 0.3)):
        i.tree(*t, 34)


def research(i):
    i.floor(0.05, 0.05, 2.95, 2.95, "#dcebe6")
    i.drum(1.3, 2.25, 0.6, 0, 92, "#d9e6ee")
    i.dome(1.3, 2.25, 0.6, 92, TEAL)
    i.beam((1.3, 2.25, 112), (0.9, 2.5, 152), WHITE, 9)
    i.cast(0.6, 0.6, 2.8, 1.7)
    i.block(0.6, 0.6, 2.8, 1.7, 0, 62, "#e9f3f7")
    i.panes(0.6, 0.6, 2.8, 1.7, 8, 58, 5, 2, "#7cd0c4")
    x, y = i.at(2.2, 1.15, 62)
    i.p.path(f"M{x} {y} V{y - 30}").line(INK, 6)
    i.p.path(f"M{x - 36} {y - 46} Q{x + 14} {y - 4} {x + 30} {y - 78} Z").toy(WHITE, width=3)
    i.p.path(f"M{x - 3} {y - 60} L{x - 14} {y - 84}").line(INK, 3)
    i.p.disc(x - 14, y - 85, 4).fill(RED)
    emblem(i, (0.6, 0.6, 66), TEAL, ICONS["gear"])
    for t in ((2.6, 0.3), (1.6, 0.3), (0.3, 1.4)):
        i.tree(*t, 34, "#49a88f")


# ---- Factories, 3 x 3, and what lies in their yards

def logs(i, a0, a1, b, r=0.12):
    for db, level in ((2, 0), (1, 0), (0, 0), (1.5, 1), (0.5, 1), (1, 2)):
        i.pipe(a0, a1, b + db * 2 * r, r, r * 58 * (1 + level * 1.7), WOOD, SAND, width=1.8)


def mill(i, c):
    for a in (2.45, 1.65, 0.85):
        i.drum(a, 2.35, 0.4, 0, 120, "#e9edf0")
        i.cone(a, 2.35, 0.43, 120, 34, c)
    i.house(0.8, 0.6, 2.7, 1.7, 52, CREAM, c)
    i.door(1.5, 0.6, 0, 0.5, 36, BARK)
    for a in (2.5, 2.15):
        i.drum(a, 0.28, 0.15, 0, 16, SAND)


def ironworks(i, c):
    i.chimney(2.6, 2.6, 0, 160)
    for a, b in ((1.2, 2.7), (0.5, 2.7), (1.2, 2), (0.5, 2)):  # the pit head with its wheel
        i.beam((a, b, 0), (0.85 + (a - 0.85) * 0.4, 2.35 + (b - 2.35) * 0.4, 124), RED, 4)
    for z, half in ((44, 0.28), (86, 0.2)):
        i.beam((0.85 - half, 2.35 + half, z), (0.85 - half, 2.35 - half, z), RED, 3)
        i.beam((0.85 - half, 2.35 - half, z), (0.85 + half, 2.35 - half, z), RED, 3)
    wheel(i.p, *i.at(0.85, 2.35, 138), 20)
    i.drum(2.25, 1.5, 0.55, 0, 74, SLATE)
    i.drum(2.25, 1.5, 0.36, 74, 122, c, ORANGE)
    i.cast(0.8, 0.6, 2.1, 1.5)
    i.block(0.8, 0.6, 2.1, 1.5, 0, 50, c)
    i.door(1.25, 0.6, 0, 0.55, 34, ORANGE)
    i.cone(2.55, 0.5, 0.4, 0, 32, COAL)
    i.cone(0.4, 1.3, 0.3, 0, 26, "#a8603e")


def weaving_mill(i, c):
    i.chimney(2.55, 2.6, 0, 160)
    i.cast(0.8, 0.7, 2.8, 2.3)
    i.block(0.8, 0.7, 2.8, 2.3, 0, 56, mix(c, CREAM, 0.45))
    i.panes(0.8, 0.7, 2.8, 2.3, 22, 50, 5, 1)
    for k in (2, 1, 0):  # a sawtooth roof
        a = 0.8 + k * 0.667
        i.quad((a, 0.7, 92), (a + 0.667, 0.7, 56), (a + 0.667, 2.3, 56), (a, 2.3, 92)).fill(light(c, 0.1), keep=True).line(INK, 2.5)
        i.quad((a, 0.7, 56), (a, 2.3, 56), (a, 2.3, 92), (a, 0.7, 92)).fill("#bfe3f7", keep=True).line(INK, 2.5)
        i.quad((a, 0.7, 56), (a + 0.667, 0.7, 56), (a, 0.7, 92)).fill(dark(c, 0.2), keep=True).line(INK, 2.5)
    i.door(1.55, 0.7, 0, 0.5, 36)
    for b, colour in ((0.45, SKY), (0.22, GOLD)):
        i.pipe(2.1, 2.8, b, 0.11, 7, colour, WHITE, width=1.8)


def sawmill(i, c):
    for a, b, s in ((2.6, 2.6, 120), (1.8, 2.65, 96), (0.5, 2.6, 84)):
        i.fir(a, b, s)
    i.house(0.9, 1.15, 2.75, 2.25, 56, "#d9a866", PINE)
    x, y = i.at(0.88, 1.7, 28)
    i.p.star(x, y, 23, 14, 0.78).toy(STEEL, width=2)
    i.p.disc(x, y, 5).fill(INK)
    logs(i, 1.2, 2.8, 0.32, 0.13)


def chip_plant(i, c):
    i.cast(0.6, 0.6, 2.8, 2.8)
    i.block(0.6, 0.6, 2.8, 2.8, 0, 50, "#eef4f8")
    i.panes(0.6, 0.6, 2.8, 2.8, 14, 46, 7, 1, c)
    i.block(1.9, 1.9, 2.7, 2.7, 50, 122, c)
    i.panes(1.9, 1.9, 2.7, 2.7, 54, 120, 2, 3)
    i.beam((2.3, 2.3, 122), (2.3, 2.3, 170), WHITE, 2)
    i.p.disc(*i.at(2.3, 2.3, 172), 5).toy(RED, width=2)
    for a, b in ((0.8, 2.2), (0.8, 1.5), (1.8, 0.85), (0.8, 0.85)):  # solar cells
        i.quad((a, b, 52), (a + 0.85, b, 52), (a + 0.85, b + 0.4, 64), (a, b + 0.4, 64)).fill("#27509c", keep=True).line(WHITE, 2)
    i.door(1.5, 0.6, 0, 0.45, 30)


def dairy(i, c):
    x, y = i.at(2.3, 2.3, 0)
    with i.p.at(x, y):  # a tower like a bottle of milk
        i.p.path("M-34 0 V-96 Q-34 -122 -15 -134 V-158 H15 V-134 Q34 -122 34 -96 V0 Z").fill(across(68, WHITE, PAPER, STEEL, x=-34), keep=True).line(INK, 2.5)
        i.p.rect(-19, -170, 38, 14, 4).toy(RED, width=2.5)
        i.p.rect(-34, -104, 68, 18).toy(c, width=2.5)
    for a in (1.35, 0.6):
        i.drum(a, 2.4, 0.34, 0, 62, STEEL)
        i.dome(a, 2.4, 0.34, 62, "#dfe8f0")
    i.cast(0.7, 0.6, 2.8, 1.8)
    i.block(0.7, 0.6, 2.8, 1.8, 0, 46, CREAM)
    i.panes(0.7, 0.6, 2.8, 1.8, 12, 42, 5, 1, "#8fcdf0")
    i.pipe(0.7, 2.8, 1.2, 0.6, 46, c, CREAM, half=True)
    i.door(1.55, 0.6, 0, 0.42, 32, RED)


# ---- Warehouses, 3 x 2

def gates(i, c, along):
    for a in along:
        i.door(a, 0.55, 0, 0.46, 34, dark(c, 0.3))


def barn(i, c):
    i.drum(2.5, 1.4, 0.42, 0, 92, "#c9694a")
    i.dome(2.5, 1.4, 0.42, 92, c)
    i.block(0.45, 0.55, 2.1, 1.8, 0, 46, "#c9694a")
    i.gable(0.45, 0.55, 2.1, 1.8, 46, 50, c, "#c9694a")
    gates(i, CREAM, (1.05,))
    i.pipe(2.35, 2.75, 0.45, 0.2, 12, GOLD, width=2)


def ore_shed(i, c):
    i.pipe(0.45, 2.85, 1.2, 0.68, 0, c, half=True)
    i.block(0.45, 0.55, 2.85, 1.85, 0, 20, SLATE)
    i.pipe(0.45, 2.85, 1.2, 0.65, 20, c, half=True)
    i.door(0.45, 0.9, 1, 0.6, 36, COAL)
    for a, colour in ((2.5, COAL), (1.9, "#a8603e")):
        i.cone(a, 0.32, 0.24, 0, 22, colour)


def cloth_store(i, c):
    for a in (2.05, 1.25, 0.45):
        with i.turned() as t:
            t.block(0.55, a, 1.8, a + 0.8, 0, 52, mix(c, PAPER, 0.6))
            t.gable(0.55, a + 0.04, 1.8, a + 0.76, 52, 26, c, mix(c, PAPER, 0.6))
    gates(i, c, (0.62, 1.42, 2.22))


def timber_yard(i, c):
    logs(i, 0.55, 2.75, 0.75, 0.2)
    for a, b in ((2.8, 0.4), (0.45, 1.8), (1.6, 0.4), (0.45, 0.4)):
        i.beam((a, b, 0), (a, b, 66), BARK, 4)
    i.gable(0.45, 0.4, 2.8, 1.8, 66, 26, c)


def rack_store(i, c):
    i.block(0.45, 0.55, 2.85, 1.8, 0, 76, mix(c, PAPER, 0.7))
    i.block(0.42, 0.52, 2.88, 1.83, 76, 86, c)
    for a in (2.2, 1.5):
        i.block(a, 1, a + 0.4, 1.4, 86, 98, STEEL, 2)
    gates(i, c, (0.85, 1.5, 2.15))


def cold_store(i, c):
    i.block(1.5, 0.55, 2.85, 1.8, 0, 84, "#eef6fa")
    i.spire(1.5, 0.55, 2.85, 1.8, 84, 34, c)
    i.block(0.45, 0.55, 1.5, 1.8, 0, 46, "#eef6fa", top=light(c, 0.2))
    gates(i, SKY, (0.8, 1.95))
    i.p.star(*i.at(2.17, 0.55, 60), 13, 6, 0.35).fill(SKY)


# By kind of cargo: its colour, factory and warehouse.
WORKS = (("#8fbf4a", mill, barn), ("#8d97a5", ironworks, ore_shed), ("#d678a8", weaving_mill, cloth_store),
         ("#9a6a3e", sawmill, timber_yard), ("#4f9fe0", chip_plant, rack_store), ("#f0a03a", dairy, cold_store))


def factory(i, kind):
    colour, draw, _ = WORKS[kind]
    i.floor(0.05, 0.05, 2.95, 2.95, PAVING)
    draw(i, colour)
    cargo_emblem(i, (0.42, 0.42, 20), colour, kind * 6 + 4)  # its first product


def warehouse(i, kind):
    colour, _, draw = WORKS[kind]
    i.floor(0.05, 0.05, 2.95, 1.95, SAND)
    draw(i, colour)
    cargo_emblem(i, (0.36, 0.36, 22), colour, kind * 6 + 1)  # its first raw stuff


# ---- Landscapes

def flower_bed(i):
    i.block(0.08, 0.08, 0.92, 0.92, 0, 8, "#e3d2b0", 2)
    i.floor(0.16, 0.16, 0.84, 0.84, "#4f9a44", "#3d7a35", 1.5, 8)
    for k in range(8, -1, -1):
        x, y = i.at(0.27 + k % 3 * 0.23, 0.27 + k // 3 * 0.23, 8)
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
    i.floor(0.1, 0.1, 1.9, 1.9, LAWN, PINE)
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
    i.floor(0.1, 0.1, 1.9, 1.9, LAWN, PINE)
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
    i.floor(0.08, 0.08, 2.92, 1.92, LAWN, PINE)
    x, y = i.at(1.5, 1)
    with i.p.at(x, y, turn=-12):
        i.p.disc(0, 0, 86, 40).fill(down(84, "#5bb8ec", "#9fdcf8", y=-42), keep=True).line("#cbb58a", 7, keep=True).line(INK, 2)
        for dx, dy in ((-50, 6), (-30, -14), (36, 12), (52, -4)):
            i.p.disc(dx, dy, 9, 5).toy(GREEN, width=1.6)
        i.p.disc(-48, 2, 4).disc(38, 8, 4).fill(ROSE)
        i.p.path("M-6 2 Q2 -12 8 -10 Q12 -8 8 -4 Q22 -4 26 2 Q10 10 -6 2 Z").toy(WHITE, width=2)
    for t in ((0.3, 1.6), (2.65, 1.6), (2.6, 0.35), (0.35, 0.4)):
        i.tree(*t, 38)


def cherry_wood(i):
    i.floor(0.06, 0.06, 2.94, 2.94, LAWN, PINE)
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
    i.floor(0.06, 0.06, 1.94, 2.94, LAWN, PINE)
    i.block(0.45, 0.25, 1.55, 2.75, 0, 26, "#cfd8e2")
    x, y = i.at(1, 1.5, 26)
    with i.p.at(x, y, 1.15), Iso(i.p, 0, 0).turned() as along:
        along.steam_engine(-0.95, 0, "#e0a83a")
    i.tree(0.22, 2.6, 34)
    i.tree(1.7, 0.26, 34)


def music_square(i):
    i.floor(0.06, 0.06, 4.94, 4.94, "#dbe4ec")
    for k, c in enumerate(("#f2c9a0", "#e9b98a", "#f7e0b8")):
        q = 0.6 + k * 0.6
        i.floor(q, q, 5 - q, 5 - q, c, alpha(WOOD, 0.7), 2)
    edge = [0.35 + k * 1.075 for k in range(4, -1, -1)]
    for t in edge:
        i.tree(4.65, t, 46)
        i.tree(t, 4.65, 46)
    i.drum(2.9, 2.9, 0.9, 0, 18, "#e3d2b0", "#fff3d6")
    x, y = i.at(2.9, 2.9, 18)
    i.p.path(f"M{x - 64} {y + 4} Q{x - 66} {y - 100} {x} {y - 106} Q{x + 66} {y - 100} {x + 64} {y + 4} Q{x + 40} {y - 54} {x} {y - 56} Q{x - 40} {y - 54} {x - 64} {y + 4} Z").toy(PURPLE, width=3)
    i.p.path(f"M{x - 12} {y - 6} V{y - 38} L{x + 14} {y - 44} V{y - 12}").line(INK, 5)
    i.p.disc(x - 17, y - 5, 7, 5).disc(x + 9, y - 11, 7, 5).fill(INK)
    for t in (1.55, 1.1):
        i.block(t, 1.9, t + 0.2, 3.5, 0, 10, WOOD, 2)
        i.block(1.9, t, 3.5, t + 0.2, 0, 10, WOOD, 2)
    for t in edge[1:-1]:
        i.tree(0.35, t, 46)
        i.tree(t, 0.35, 46)


def lighthouse(i):
    i.floor(0.08, 0.08, 0.92, 0.92, "#cbb58a")
    for k in range(4):
        i.drum(0.5, 0.5, 0.27 - k * 0.03, k * 28, (k + 1) * 28, (WHITE, RED)[k % 2])
    x, y = i.at(0.5, 0.5, 112)
    i.p.disc(x, y - 12, 40).fill(glow(x, y - 12, 40, alpha("#fff0a8", 0.85), alpha("#fff0a8", 0)))
    i.p.rect(x - 9, y - 20, 18, 20, 3).toy("#ffe98a", width=2.5)
    i.p.path(f"M{x - 13} {y - 19} Q{x} {y - 40} {x + 13} {y - 19} Z").toy(RED, width=2.5)


# By number: how it is drawn, and its footprint.
BUILDINGS = {1: (trade_centre, 3, 3), 2: (design_house, 3, 3), 3: (research, 3, 3), 101: (flower_bed, 1, 1), 102: (lantern_post, 1, 1),
             103: (fountain, 2, 2), 104: (pavilion, 2, 2), 105: (windmill, 2, 2), 106: (pond, 3, 2), 107: (cherry_wood, 3, 3),
             108: (clock_tower, 2, 2), 109: (big_wheel, 3, 3), 110: (loco_statue, 2, 3), 111: (music_square, 5, 5), 112: (lighthouse, 1, 1)}
BUILDINGS.update({11 + k: (lambda i, k=k: factory(i, k), 3, 3) for k in range(len(WORKS))})
BUILDINGS.update({21 + k: (lambda i, k=k: warehouse(i, k), 3, 2) for k in range(len(WORKS))})


def building(number):
    """Its picture: as wide as its footprint, and no higher than it needs."""
    draw, w, h = BUILDINGS[number]
    tall = Pen((w + h) * CELL, 600)
    draw(Iso(tall, h * CELL, tall.h))
    top = int(np.flatnonzero(tall.pixels()[:, :, 3].any(axis=1))[0]) // tall.SHARPNESS - 1
    return Pen(tall.w, tall.h - top).put(tall, 0, -top)


def put_building(p, number, x, y, box):
    """Fitted into a square, standing on (x, y)."""
    q = building(number)
    s = min(1, box / q.w, box / q.h)
    with p.at(x - q.w * s / 2, y - q.h * s, s):
        p.put(q)
