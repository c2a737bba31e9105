"""The ground of the free trade zone, and the pictures of its dialogs."""
import tables
from buildings import *
from harbour import HEIGHT, WIDTH, harbour
from pages import *
from widgets import equipment_part

pictures = Pictures("zone pages")

SPLIT = 2048  # the ground is kept in two halves
MAP = []


def half(p, left):
    if not MAP:
        MAP.append(harbour())
    p.put(MAP[0], -left, 0)


ground = Pictures("ground", sharpness=1)  # large, soft, and mostly seen from afar
ground.add("pic/na_map.jpg", SPLIT, HEIGHT, half, 0)
ground.add("pic/na_map1.jpg", WIDTH - SPLIT, HEIGHT, half, SPLIT)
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


EQUIPMENT_DRAW, TRAIN_DRAW, BUILDING_DRAW, EVENT_DRAW = 1, 4, 5, 6  # rows of NaLotteryCost; the first of three


def price(draw):
    return f"每次{next(row.cost for row in tables.tables()['NaLotteryCost'] if row.id == draw)}绿水晶"


def building_draw(event):
    """The wheel of drawings: buildings in a ring."""
    def make(p):
        paper(p, 0, 0, p.w, p.h, 14, CREAM if event else "#eaf5fd", "#a8763a" if event else "#2d6fb4")
        p.rect(10, 10, p.w - 20, p.h - 20, 9)
        with p.clip():
            p.c.new_path()
            p.rect(0, 0, p.w, p.h).fill(glow(p.w / 2, p.h / 2, 420, "#fff6cf", "#ffd98a" if event else "#a9dcf8"))
            for k in range(18):
                with p.at(p.w / 2, p.h / 2, turn=k * 20):
                    p.poly((0, 0), (600, -50), (600, 50)).fill(alpha(WHITE, 0.2))
            for k, number in enumerate((111, 109, 105, 103, 110) if event else (11, 23, 108, 14, 104)):
                put_building(p, number, 30 + (k + 0.5) * (p.w - 60) / 5, p.h * 0.68, 152)
        with p.at(p.w / 2, p.h * 0.84):
            p.rect(-260, -24, 520, 48, 24).toy(ORANGE if event else BLUE, width=3)
            p.text(f"{price(EVENT_DRAW)}，得到一张精选景观图纸" if event else f"{price(BUILDING_DRAW)}，得到一张建筑图纸", 0, 0, 24, WHITE, INK, 2.5)
    return make


def equipment_draw(p):
    """Three machines, one for each kind of equipment; their buttons stand below."""
    g = Page(p, 480, 308)
    for x, kind, name, c in ((199, 1, "动力装置", ORANGE), (480, 2, "制动装置", SKY), (761, 3, "车体装置", GREEN)):
        g.paper(x, 318, 264, 316, "#eaf5fd")
        px, py = g.xy(x, 384)
        p.disc(px, py, 76).fill(glow(px, py, 76, WHITE, light(c, 0.5)), keep=True).line(NAVY, 6, keep=True).line(GOLD, 3)
        with p.at(px, py, 1.35):
            equipment_part(p, kind)
        g.text(name, x, 284, 24).text(price(EQUIPMENT_DRAW + kind - 1), x, 250, 19)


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
    g.text("集齐5张同样的图纸，就能得到这列火车", 480, 206, 24).text(price(TRAIN_DRAW), 480, 170, 19)


for name, w, h, draw in (("na_train_cargo_bg", 910, 490, loading), ("na_factory_bg", 910, 480, factory_page), ("na_trade_bg", 910, 420, trade_page),
                         ("na_design_bg1", 860, 330, building_draw(False)), ("na_design_bg2", 860, 330, building_draw(True)),
                         ("na_reserach_bg1", 860, 340, equipment_draw), ("na_reserach_bg2", 860, 340, drawing_draw)):
    pictures.add(f"pic/{name}.png", w, h, draw)


# By tab and page: title, an icon or the number of a building, and three steps. A step may show a building too.
HELP = {(1, 1): ("欢迎来到自贸区", "prosperity", (("贸易中心发布任务，奖励绿水晶。", 1), ("设计院抽取建筑图纸。", 2), ("研究所研究火车装备和火车图纸。", 3))),
        (1, 2): ("布置自贸区", "pencil", ("点“布置”，点一座建筑，再点想放的格子。", "绿色的格子可以放，红色的不行；可以“转向”。", "点“保存”才算数，“收回”把建筑放进背包。")),
        (1, 3): ("动工吧", 21, ("第一次读完指南，送三张图纸和一些绿水晶。", "在“背包”点“建筑图纸”，先建仓库，再建工厂。", "到“任务”里领取奖励：有贸易火车，还有原料。")),
        (2, 1): ("工厂加工", 13, ("工厂把原料变成产品，产品更值钱。", "第一种产品只要一种原料，其余的要两种。", "升级工厂，每天能做得更多。")),
        (2, 2): ("景观和繁荣度", 109, ("景观带来繁荣度，点它就能用图纸升级。", "繁荣度够高，才能升级建筑、建造稀有景观。", "5级以上的景观还能帮助工厂或仓库。")),
        (2, 3): ("设计和研究", 2, ("每天的次数有限，周末还有活动设计。", "装备装在拉同类货物的火车上，拉得更多。", "集齐5张火车图纸，就能得到这列火车。")),
        (3, 1): ("货物从哪里来", "crane", ("各地的车站出售农产、矿产等六类货物。", "先买许可证，再让带贸易车厢的火车去装货。", "许可证用绿水晶购买。")),
        (3, 2): ("把货运回来", 24, ("自贸区在上海：火车开到上海，把货物卸进仓库。", "仓库满了就装不下，记得升级。", "一列火车只运一类货物。")),
        (3, 3): ("完成任务", 1, ("贸易中心每天、每周都有新任务。", "交货得到绿水晶和货物。", "在仓库里点货物，可以换成贸易竞赛的积分。"))}


def help_page(p, title, pic, lines):
    paper(p, 0, 0, p.w, p.h, 14, "#eaf5fd")
    p.disc(170, p.h / 2, 126).fill(glow(170, p.h / 2, 126, WHITE, "#8fcdf5"), keep=True).line(NAVY, 7, keep=True).line(GOLD, 3.5)
    if pic in BUILDINGS:
        put_building(p, pic, 170, p.h / 2 + 92, 196)
    else:
        draw_icon(p, pic, 170, p.h / 2, 156)
    p.title(title, 580, 56, 40)
    for k, line in enumerate(lines):
        y = 140 + k * 86
        if isinstance(line, tuple):
            line, number = line
            put_building(p, number, 356, y + 40, 84)
        else:
            p.disc(372, y, 17).toy(GOLD, width=2.5)
            p.text(str(k + 1), 372, y, 20, WHITE, INK, 2)
        p.text(line, 404, y, 23, BROWN, align=0, squeeze=p.w - 424)


for (page, number), content in HELP.items():
    pictures.add(f"pic/na_help_{page}_{number}.png", 880, 380, help_page, *content)
