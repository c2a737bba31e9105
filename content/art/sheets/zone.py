"""The free trade zone: buildings, ground marks, cargo and its buttons."""
import cargo
from buildings import *
from panels import *

sheet = Sheet("rgba4444_003")

for number in BUILDINGS:
    sheet.frames[f"zone_{number}.png"] = lambda number=number: building(number)


def cell(p, fill, edge, crossed=False):
    p.poly((56, 1), (111, 28), (56, 55), (1, 28)).fill(fill, keep=True).line(edge, 2)
    if crossed:  # so that it doesn't take an eye for red
        p.path("M41 20 L71 36 M71 20 L41 36").line(WHITE, 5)


# The free one is faint: it lies over the building that is being moved, too.
sheet.add("ground001_1x1.png", 112, 56, cell, alpha("#3fe06a", 0.2), alpha(WHITE, 0.6))
sheet.add("ground002_1x1.png", 112, 56, cell, alpha("#f0202c", 0.8), alpha(WHITE, 0.8), True)
sheet.add("shadow_1x1.png", 112, 56, cell, alpha(NAVY, 0.45), alpha(NAVY, 0.3))


def footprint(p, w, h):
    """The edge of a building's place, with an arrow on each side that it can be pushed to."""
    i = Iso(p, h * CELL, p.h)
    i.quad((0.06, 0.06), (w - 0.06, 0.06), (w - 0.06, h - 0.06), (0.06, h - 0.06)).line(INK, 9, keep=True).line(GOLD, 5)
    s = 0.26 if w > 1 else 0.14
    e = s * 1.6
    for a, b, da, db in ((w - e, h / 2, 1, 0), (e, h / 2, -1, 0), (w / 2, h - e, 0, 1), (w / 2, e, 0, -1)):
        tip, left, right = (a + da * s, b + db * s), (a - da * s * 0.3 + db * s, b - db * s * 0.3 + da * s), (a - da * s * 0.3 - db * s, b - db * s * 0.3 - da * s)
        i.quad(tip, left, right).fill(GOLD, keep=True).line(INK, 2.5)


for w, h in ((1, 1), (2, 2), (3, 3), (2, 3), (5, 5)):
    sheet.add(f"arrow_{w}x{h}.png", (w + h) * CELL, (w + h) * CELL // 2, footprint, w, h)


def raised(p):
    p.path("M36 4 L68 40 H50 V76 H22 V40 H4 Z").toy(GOLD, width=4)
    p.path("M36 16 L52 34").line(alpha(WHITE, 0.7), 5)


sheet.add("arrow_big.png", 72, 82, raised)

for base, pic, caption in (("TradeCompetition", "trophy", "竞赛"), ("na_BuildTask", "tasks", "任务"), ("na_building_draw_Equip", "bag", "背包"),
                           ("na_cargofreshInfo_btn", "permit", "许可"), ("na_edit", "pencil", "布置"), ("na_help", "help", "指南"),
                           ("na_showmap", "china", "地图"), ("na_recycle", "recycle", "收回"), ("na_edit_save", "save", "保存"),
                           ("na_turnround", "refresh", "转向"), ("na_cancel_edit", "cancel", "退出")):
    sheet.pair(base, 76, 74, icon_key, pic, "blue", caption)
sheet.add("na_fanrongdu.png", 42, 42, lambda p: draw_icon(p, "prosperity", 21, 21, 41))
sheet.add("na_icon_bg.png", 100, 100, lambda p: (card(p, "blue", r=12)))
sheet.add("na_item_bg.png", 187, 194, lambda p: card(p, "blue", 52))

for number, draw in cargo.pictures():
    sheet.add(f"sp_{number}.png", 72, 80, draw)
