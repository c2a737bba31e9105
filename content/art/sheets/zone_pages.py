"""The ground of the free trade zone, and the pictures of its dialogs."""
import cargo
from iso import *
from pages import *

pictures = Pictures("zone pages")

# The plot of 24 x 24 cells lies in the middle of the two halves.
WIDTH, HEIGHT, GRID = 4137, 2537, 24
SPLIT = 2048
SEA, DEEP = "#5fc0ee", "#2f8fd6"


def harbour():
    """The whole island: the plot in its middle, roads and rails round it, the sea beyond."""
    p = Pen(WIDTH, HEIGHT)
    sea = down(HEIGHT, SEA, DEEP)
    p.rect(0, 0, WIDTH, HEIGHT).fill(sea)
    d = dice("harbour")
    for _ in range(900):
        x, y, w = d.uniform(0, WIDTH), d.uniform(0, HEIGHT), d.uniform(16, 46)
        p.path(f"M{x} {y} q{w / 4} -{w / 6} {w / 2} 0 q{w / 4} {w / 6} {w / 2} 0").line(alpha(WHITE, d.uniform(0.15, 0.5)), 3)
    i = Iso(p, WIDTH // 2, HEIGHT // 2 + GRID * CELL // 2 + CELL // 2)  # the first cell's lowest corner
    for grow, colour in ((5.4, "#8fdcf4"), (4.9, "#f3e0b0"), (4.4, "#97d465")):
        i.quad((-grow, -grow), (GRID + grow, -grow), (GRID + grow, GRID + grow), (-grow, GRID + grow))
        p.c.set_line_width(160)
        p.fill(colour, keep=True).line(colour, 160)
    for _ in range(500):
        a, b = d.uniform(-4.5, GRID + 4.5), d.uniform(-4.5, GRID + 4.5)
        if not (-3 < a < GRID + 3 and -3 < b < GRID + 3):
            x, y = i.at(a, b)
            p.disc(x, y, d.uniform(20, 60), d.uniform(6, 16)).fill(alpha("#7cc250", 0.5))
    # a road all round, with its dashes
    for q, colour in ((2.1, "#6c7a88"), (0.9, "#dfe6ec"), (0.55, "#a5dc7a")):
        i.quad((-q, -q), (GRID + q, -q), (GRID + q, GRID + q), (-q, GRID + q)).fill(colour, keep=True).line(alpha(INK, 0.5), 4)
    p.c.set_dash([46, 40])
    i.quad((-1.5, -1.5), (GRID + 1.5, -1.5), (GRID + 1.5, GRID + 1.5), (-1.5, GRID + 1.5)).line(WHITE, 6)
    p.c.set_dash([])
    i.quad((0, 0), (GRID, 0), (GRID, GRID), (0, GRID)).fill("#9bd86c")
    for a in range(GRID):
        for b in range(GRID):
            if (a + b) % 2:
                i.quad((a, b), (a + 1, b), (a + 1, b + 1), (a, b + 1)).fill("#a5e078")
    for k in range(GRID + 1):
        i.quad((k, 0), (k, GRID)).line(alpha("#4f9a44", 0.28), 2)
        i.quad((0, k), (GRID, k)).line(alpha("#4f9a44", 0.28), 2)
    # rails behind the plot, with trains
    for b in (GRID + 2.7, GRID + 3.5):
        i.quad((-2, b), (GRID + 4, b)).line("#8b7d70", 30)
        for k in range((GRID + 6) * 3):
            i.quad((-2 + k / 3, b - 0.16), (-2 + k / 3, b + 0.16)).line(BARK, 6)
        for o in (-0.1, 0.1):
            i.quad((-2, b + o), (GRID + 4, b + o)).line(STEEL, 4)
    # the far corner first, so that the near things cover it
    for b, colour in ((GRID + 3.5, ORANGE), (GRID + 2.7, BLUE)):
        for k in range(7, -1, -1):
            a = 4 + k * 1.7 + (b > GRID + 3) * 4
            i.block(a, b - 0.3, a + 1.5, b + 0.3, 8, 60, RED if k == 0 else (colour, GOLD, GREEN)[k % 3])
            if k == 0:
                i.panes(a, b - 0.3, a + 1.5, b + 0.3, 26, 54, 3, 1)
    for k in range(70):
        side, t = k % 4, d.uniform(-3, GRID + 4)
        e = d.uniform(3.2, 4.5)
        a, b = ((t, GRID + 4.6), (GRID + e, t), (t, -e), (-e, t))[side]
        if side in (0, 1) or k % 3:
            i.tree(a, b, d.uniform(90, 140), d.choice(("#56ad4c", "#3f9a5a", "#8cc152")))
    # the quay at the lower left: cranes, boxes and ships
    colours = (RED, BLUE, GOLD, GREEN, ORANGE, TEAL, PURPLE)
    for k in range(9, -1, -1):
        b = 1 + k * 2.3
        for j in range(3, -1, -1):
            i.block(-4.1 + j % 2 * 0.5, b + j // 2 * 0.9, -3.7 + j % 2 * 0.5, b + 0.8 + j // 2 * 0.9, 0, 34 + 34 * (k % 3 == 0), colours[(k + j) % 7])
        if k % 3 == 1:
            x, y = i.at(-4.6, b + 0.5)
            with p.at(x - 210, y - 300, 3.2):
                ICONS["crane"](p)
    for b, c in ((3, RED), (12, NAVY), (20, PINE)):
        x, y = i.at(-10.6, b)
        with p.at(x, y, 1.8):
            p.path("M-150 30 L-40 -26 L150 -120 L176 -110 L150 -40 L-30 54 Q-120 70 -150 30 Z").toy(c, width=3)
            for k in range(5):
                for j in range(2):
                    bx, by = -40 + k * 36, -10 - k * 18 - j * 22
                    p.rect(bx - 16, by - 16, 32, 22, 2).toy(colours[(k + j * 3) % 7], width=2)
            p.rect(-104, -34, 44, 50, 4).toy(WHITE, width=3)
            p.rect(-98, -26, 32, 12, 2).fill(SKY)
    # a beach with a lighthouse at the right, and islands
    for x, y, s in ((3700, 560, 1.6), (330, 420, 1.3), (3840, 2120, 1.5), (420, 2180, 1.2)):
        with p.at(x, y, s):
            p.disc(0, 0, 190, 84).fill("#8fdcf4")
            p.disc(0, -4, 160, 68).fill("#f3e0b0", keep=True).line(alpha(INK, 0.4), 3)
            p.disc(0, -14, 130, 50).fill("#8fd06a")
            near = Iso(p, 0, 10)
            lighthouse(near)
            for a, b in ((1.2, 0.2), (0.1, 1.3), (-0.5, 0.6), (1.6, -0.7)):
                near.tree(a, b, 62)
    return p


MAP = []


def half(p, left):
    if not MAP:
        MAP.append(harbour())
    p.put(MAP[0], -left, 0)


pictures.add("pic/na_map.jpg", SPLIT, HEIGHT, half, 0)
pictures.add("pic/na_map1.jpg", WIDTH - SPLIT, HEIGHT, half, SPLIT)
pictures.add("pic/na_icon_bg2.png", 160, 130, lambda p: paper(p, 0, 0, p.w, p.h, 12, "#d6eefb"))


def loading(p):
    """What a station offers for the zone; three boards and the train's row below."""
    g = Page(p, 480, 270)
    g.paper(216, 351, 372, 310, "#eaf5fd").paper(669, 351, 522, 310, "#eaf5fd").paper(480, 141, 900, 104, CREAM, "#a8763a")
    g.box(215, 486, 250, 28, "#bfe3fa", "#2d6fb4")


def factory_page(p):
    g = Page(p, 480, 270)
    g.paper(221, 298, 382, 410, "#eaf5fd").paper(675, 418, 510, 170, "#eaf5fd").paper(675, 210, 510, 234, CREAM, "#a8763a")
    g.text("原料", 460, 304, 22)


def trade_page(p):
    g = Page(p, 480, 296)
    g.paper(221, 298, 382, 410, "#eaf5fd")
    g.paper(675, 426, 510, 154, "#eaf5fd").paper(675, 274, 510, 138, "#eaf5fd").paper(675, 146, 510, 106, CREAM, "#a8763a")


def building_draw(event):
    """The wheel of drawings: buildings in a ring."""
    def make(p):
        paper(p, 0, 0, p.w, p.h, 14, CREAM if event else "#eaf5fd", "#a8763a" if event else "#2d6fb4")
        p.rect(10, 10, p.w - 20, p.h - 20, 9)
        with p.clip():
            p.c.new_path()
            p.disc(p.w / 2, p.h / 2, 420).fill(glow(p.w / 2, p.h / 2, 420, "#fff6cf", "#ffd98a" if event else "#a9dcf8"))
            for k in range(18):
                with p.at(p.w / 2, p.h / 2, turn=k * 20):
                    p.poly((0, 0), (600, -50), (600, 50)).fill(alpha(WHITE, 0.2))
            for k, number in enumerate((111, 109, 105, 103, 110) if event else (11, 23, 108, 14, 104)):
                w, h, rise = SIZES[number]
                q = Pen((w + h) * CELL, (w + h) * CELL // 2 + rise)
                building(q, number)
                s = min(150 / q.w, 150 / q.h)
                with p.at((k + 0.5) * p.w / 5 - q.w * s / 2, p.h * 0.64 - q.h * s, s):
                    p.put(q)
        with p.at(p.w / 2, p.h * 0.84):
            p.rect(-260, -24, 520, 48, 24).toy(ORANGE if event else BLUE, width=3)
            p.text("活动抽取：稀有景观图纸" if event else "每次抽取得到一张建筑图纸", 0, 0, 24, WHITE, INK, 2.5)
    return make


def equipment_draw(p):
    """Three machines, one for each kind of equipment; their buttons stand below."""
    g = Page(p, 480, 308)
    for x, pic, name, c in ((199, "wheel", "车轮装备", SKY), (480, "part", "引擎装备", ORANGE), (761, "link", "挂钩装备", GREEN)):
        g.paper(x, 318, 264, 316, "#eaf5fd")
        px, py = g.xy(x, 362)
        p.disc(px, py, 84).fill(glow(px, py, 84, WHITE, light(c, 0.5)), keep=True).line(NAVY, 6, keep=True).line(GOLD, 3)
        if pic == "wheel":
            wheel(p, px - 24, py + 6, 34)
            wheel(p, px + 34, py + 6, 34)
        else:
            draw_icon(p, pic, px, py, 110)
        g.text(name, x, 240, 24, WHITE, INK, 2.5)


def drawing_draw(p):
    g = Page(p, 480, 308)
    g.paper(480, 300, 820, 320, "#eaf5fd")
    for k in range(3):
        x, y = g.xy(240 + k * 240, 320)
        with p.at(x, y, turn=(-6, 0, 6)[k]):
            p.rect(-100, -70, 200, 140, 8).toy(BLUE, width=4)
            for j in range(1, 9):
                p.path(f"M{-100 + j * 22} -66 V66").line(alpha(WHITE, 0.16), 2)
            for j in range(1, 6):
                p.path(f"M-96 {-70 + j * 23} H96").line(alpha(WHITE, 0.16), 2)
            with p.at(-62, -56, 1.24):
                p.path("M6 62 H94 M10 22 H44 V66 H10 Z M40 36 H86 V64 H40 M64 36 V16 H80 V36 M18 30 H36 V46 H18 Z").line(WHITE, 3.5)
                p.disc(24, 76, 12).disc(54, 78, 10).disc(77, 78, 10).line(WHITE, 3.5)
    g.text("研究出的图纸可以造出整列火车", 480, 190, 24, WHITE, INK, 2.5)


for name, w, h, draw in (("na_train_cargo_bg", 910, 490, loading), ("na_factory_bg", 910, 480, factory_page), ("na_trade_bg", 910, 420, trade_page),
                         ("na_design_bg1", 860, 330, building_draw(False)), ("na_design_bg2", 860, 330, building_draw(True)),
                         ("na_reserach_bg1", 860, 340, equipment_draw), ("na_reserach_bg2", 860, 340, drawing_draw)):
    pictures.add(f"pic/{name}.png", w, h, draw)


HELP = {(1, 1): ("货物从哪里来", "crane", ("全国的车站出售农产、矿产、纺织、林产、电子和食品。", "先买许可证，再让带贸易车厢的火车去装货。", "许可证用绿水晶购买。")),
        (1, 2): ("把货运回来", "box", ("装好货的火车开往自贸区，货物进入仓库。", "仓库满了就装不下，记得升级。", "一列火车只运一类货物。")),
        (2, 1): ("工厂加工", "part", ("工厂把原料变成产品，产品更值钱。", "每种产品需要两种原料。", "升级工厂，每天能做得更多。")),
        (2, 2): ("完成订单", "tasks", ("贸易中心每天、每周都有新订单。", "交货得到绿水晶和货物。", "繁荣度越高，建筑的本领越强。")),
        (3, 1): ("布置自贸区", "pencil", ("点“布置”，拖动建筑换地方。", "绿色的格子可以放，红色的不行。", "景观让自贸区更繁荣。")),
        (3, 2): ("设计和研究", "blueprint", ("设计院抽取建筑图纸，研究所研究装备。", "装备装在贸易火车上，拉得更多，花得更少。", "图纸集齐，就能造出新火车。"))}


def help_page(p, title, pic, lines):
    paper(p, 0, 0, p.w, p.h, 14, "#eaf5fd")
    p.disc(170, p.h / 2, 116).fill(glow(170, p.h / 2, 116, WHITE, "#8fcdf5"), keep=True).line(NAVY, 7, keep=True).line(GOLD, 3.5)
    draw_icon(p, pic, 170, p.h / 2, 156)
    p.title(title, 580, 70, 40)
    for k, line in enumerate(lines):
        y = 156 + k * 74
        p.disc(342, y, 17).toy(GOLD, width=2.5)
        p.text(str(k + 1), 342, y, 20, WHITE, INK, 2)
        p.text(line, 372, y, 23, BROWN, align=0, squeeze=p.w - 396)


for (page, number), content in HELP.items():
    pictures.add(f"pic/na_help_{page}_{number}.png", 880, 400, help_page, *content)
