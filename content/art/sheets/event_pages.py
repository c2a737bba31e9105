"""Dialog pictures of the alliance, the shops and the competitions. What they promise comes from the game's tables."""
import tables
from pages import *
from people import Person, body, captain, head, long_hair
from rolling import HEIGHT, Layout, locomotive, train_types

pictures = Pictures("events")
BEIGE, LINE = "#fff6df", "#d9b478"


def person(p, who, x, y, s, arm=0):
    with p.at(x, y, s):
        long_hair(p, who, 0, -60, 17)
        body(p, who, arm=arm)
        head(p, who, -1, -60, 17)


def train(p, number, x, y, width):
    """A train type with its wheels on (x, y) in the middle."""
    t = next(t for t in train_types() if t.id == number)
    w = Layout(t).width
    q = Pen(w, HEIGHT)
    locomotive(q, t)
    s = width / w
    with p.at(x - width / 2, y - HEIGHT * s, s):
        p.put(q)


def rays(p, x, y, colour, r=600):
    p.disc(x, y, r).fill(glow(x, y, r, light(colour, 0.75), light(colour, 0.35), colour))
    for k in range(18):
        with p.at(x, y, turn=k * 20):
            p.poly((0, 0), (r * 2, -r * 0.17), (r * 2, r * 0.17)).fill(alpha(WHITE, 0.16))


def window(p, colour, x=0, y=0, w=None, h=None):
    """A framed picture field full of light; returns its clip."""
    w, h = w or p.w, h or p.h
    paper(p, x, y, w, h, 14, CREAM, "#a8763a")
    p.rect(x + 9, y + 9, w - 18, h - 18, 9)
    with p.clip():
        p.c.new_path()
        rays(p, x + w / 2, y + h * 0.45, colour)
    p.rect(x + 9, y + 9, w - 18, h - 18, 9).line(INK, 2.5)


def rows(p, items, colour=LINE):
    """Lines of picture, what has to be done, and what it brings."""
    h = p.h / len(items)
    for i, (pic, left, right) in enumerate(items):
        y = (i + 0.5) * h
        p.rect(3, y - h / 2 + 3, p.w - 6, h - 6, 9).fill(BEIGE if i % 2 else "#eaf5fd", keep=True).line(colour, 2)
        draw_icon(p, pic, 34, y, min(50, h - 14))
        p.text(left, 66, y, min(20, h * 0.42), BROWN, align=0, squeeze=p.w * 0.46)
        p.text(right, p.w - 18, y, min(19, h * 0.4), "#1c62b4", align=1, squeeze=p.w * 0.36)


def texts(group):
    return "、".join(text for _, text in tables.award(group))


def add(name, w, h, draw, *args):
    pictures.add(f"pic/{name}", w, h, draw, *args)


# --- alliance

def donate(p):
    g = Page(p, 480, 295)
    for x, pic, name, colour in ((295, "gold", "金币捐献", "#ffe9b0"), (482, "token", "点卷捐献", "#c9ecfb"), (669, "crystal", "水晶捐献", "#e0dcfb")):
        g.paper(x, 292, 180, 300, colour, "#2d6fb4")
        px, py = g.xy(x, 372)
        p.disc(px, py, 52).fill(glow(px, py, 52, WHITE, alpha(WHITE, 0)))
        g.icon(pic, x, 372, 86)
        g.text(name, x, 305, 21, BROWN)
        for caption, y in (("荣誉", 273), ("活跃度", 252), ("花费" + name[:2], 214)):
            g.text(caption, x - 76, y, 18, BROWN, align=0)
        g.line(x - 78, 233, x + 78, 233)


def management(p):
    g = Page(p, 480, 305)
    for y, h in ((450, 96), (340, 96), (205, 154)):
        g.box(480, y, 574, h, "#eaf5fd", "#7fb2dc")


def goods_window(p):
    window(p, "#a9dcf8")
    p.rect(30, p.h - 96, p.w - 60, 22, 6).toy(WOOD, width=3)
    for x in (60, p.w - 74):
        p.rect(x, p.h - 76, 14, 40, 3).toy(BARK, width=2.5)


add("donate.png", 576, 330, donate)
add("lianmeng_guanli.png", 584, 400, management)
add("shop_bg_big.png", 556, 350, goods_window)

PROMISES = tables.source("promises").PROMISES


def ranks(*last):
    """The places that share an award, by the last of each."""
    first = (1, *(place + 1 for place in last))
    return [f"第{a}名" if a == b else f"第{a}至{b}名" for a, b in zip(first, last)]


def rank_rows(names, group):
    """What each of these places wins: the award groups follow each other."""
    return [(("trophy", "medal", "medal")[i] if i < 3 else "gift", name, texts(group + i)) for i, name in enumerate(names)]


def season_page(p, title, items):
    p.title(title, p.w / 2, 28, 30)
    with p.at(0, 58):
        q = Pen(p.w, p.h - 58)
        rows(q, items)
        p.put(q)


def season_awards(p, title, kind, group):
    """How many of one kind each rank wins, and what one of them holds."""
    awards = PROMISES["kSeasonAwards"]
    names = ranks(*(row[0] for row in awards))
    season_page(p, title, [(pic, name, f"{row[kind]}份") for pic, name, row in zip(("trophy", "medal", "medal", "union"), names, awards)]
                + [("crystal", "每份包含", texts(group))])


add("lianmengjiangli01.png", 550, 336, season_awards, "一等奖励", 1, 7)
add("lianmengjiangli02.png", 550, 336, season_awards, "二等奖励", 2, 8)
add("lianmengjiangli03.png", 550, 336, season_page, "成员的好处",
    [("gold", "每天捐献", "荣誉，可以换火车"), ("token", "每周团购", "抽取火车"), ("swords", "联盟联赛", "联赛积分"), ("podium", "车站争夺战", "火车")])


def station_prize(p):
    g = Page(p, 480, 290)
    g.paper(480, 380, 548, 128, CREAM, "#a8763a").paper(480, 257, 548, 48, "#eaf5fd").paper(480, 177, 548, 66, "#eaf5fd")
    g.text("车站", 352, 257, 18, align=1).text("份数", 628, 257, 18, align=1)


def station_win(p, k):
    rows_ = tables.tables()["AllianceStationFightAward"]
    if k <= len(rows_):
        row = rows_[k - 1]
        city = tables.names("Station")[row.station]
        window(p, ("#a9dcf8", "#ffd98a", "#c9f0b8")[k % 3])
        p.title(f"{city}争夺战", p.w / 2, 46, 36)
        train(p, tables.trains(row.award)[0], p.w / 2, 250, 400)
        p.text(f"占领{city}的联盟获得：{texts(row.award)}×{row.count}", p.w / 2, p.h - 44, 22, BROWN, squeeze=p.w - 50)
    else:
        rows(p, [("station", "为占领车站出过力", texts(721)), ("union", "援助的队伍获胜", texts(722)), ("loco", "车站的火车", "由盟主发放"),
                 ("horn", "每周结算", "周一0点")])


add("zhengduosai_award_bg.png", 560, 340, station_prize)
for k in range(1, 8):
    add(f"zhengduosai_award_{k}.png", 552, 334, station_win, k)


def blessing(p):
    """The alliance's common task: how far it is, and its four lines."""
    g = Page(p, 480, 280)
    window(p, "#bfe6fb", 0, 14, p.w, 224)
    train(p, 49, 116, 176, 190)
    g.box(520, 322, 190, 40, WHITE, "#2d6fb4").text("总进度", 520, 362, 24).text("按最慢的线路计算", 520, 284, 16)
    g.icon("union", 690, 350, 110)
    lines = tables.tables()["AllianceTaskTrain"]
    kinds = {row.kind: row.name for row in tables.tables()["TrainGrouptypeName"]}
    for i, x in enumerate((292, 431, 570, 709)):
        g.paper(x - 18, 168, 132, 130, CREAM, "#a8763a")
        kind = kinds.get(lines[i].trainKind, "") if i < len(lines) else ""
        g.text(f"线路{i + 1}", x - 18, 210, 20).text(kind, x - 18, 184, 18, "#1c62b4", squeeze=118)
        g.text("已跑趟数", x - 18, 158, 16)


def stamped(caption, pic, colour, awards, factor, unit):
    """Five stops on a line; a stamp falls on each that was reached (server/rules/AllianceTask.cpp)."""
    def make(p):
        g = Page(p, 480, 280)
        window(p, colour)
        p.title(caption, p.w / 2, 48, 34)
        stops = tables.tables()["Pos"][0]
        steps = [row.trips for row in tables.tables()["AllianceTaskTrain"] if row.line == 1]
        y = 295 + stops[0].y
        g.line(480 + stops[0].x - 40, y - 62, 480 + stops[-1].x + 40, y - 62, INK, 12)
        g.line(480 + stops[0].x - 40, y - 62, 480 + stops[-1].x + 40, y - 62, GOLD, 6)
        for i, stop in enumerate(stops):
            x = 480 + stop.x
            g.paper(x, 295 + stop.y, 92, 100, CREAM, "#a8763a").icon(pic, x, 295 + stop.y + 8, 58)
            px, py = g.xy(x, y - 62)
            p.disc(px, py, 11).toy(RED, width=3)
            g.text(f"第{i + 1}站", x, y - 90, 18)
            g.text(f"{steps[i] * factor}{unit}", x, y + 68, 18, squeeze=94)
            g.text(texts(awards + i), x, y - 34, 15, squeeze=84)
    return make


add("LM_bless.png", 576, 410, blessing)
add("LM_bless_award.png", 576, 382, stamped("行驶奖励", "union", "#ffd98a", 730, 1, "趟"))
add("LM_token_activity.png", 576, 382, stamped("点卷奖励", "token", "#a9dcf8", 735, 20, "积分"))
add("LM_crytal_activity.png", 576, 382, stamped("水晶奖励", "crystal", "#c8c0f6", 740, 5, "积分"))
for n in (1, 2):
    add(f"LM_BlessRankingAward{n}.png", 556, 370, rows, rank_rows(ranks(*PROMISES["kTaskRanks"]) + ["其他上榜联盟"], 750)[4 * n - 4:4 * n])


def stripes_list(p):
    for i in range(9):
        h = p.h / 9
        p.rect(2, i * h + 2, p.w - 4, h - 3, 6).fill(("#eaf5fd", BEIGE)[i % 2])


add("stripe_bg.png", 560, 351, stripes_list)


# --- shops and gifts

def prizes(p):
    """The wheel of prizes, as a ring of fields round the great one; the last prize is written on the ribbon below."""
    p.rect(0, 0, p.w, p.h).fill(livery(509, -57))  # a jpg has no holes: the board shows at its round corners
    p.rect(2, 2, p.w - 4, p.h - 4, 14)
    with p.clip():
        p.c.new_path()
        rays(p, p.w / 2, p.h / 2, "#ffce6a", 480)
    p.rect(2, 2, p.w - 4, p.h - 4, 14).line("#a8763a", 4, keep=True).line(GOLD, 1.5)
    w, h = 132, 78
    spots = [(c, r) for r in (0, 3) for c in range(4)] + [(0, 1), (3, 1), (0, 2), (3, 2)]
    for k, (c, r) in enumerate(spots):
        pic, text = tables.award(11 + k)[0]
        x, y = 22 + c * (w + 3), 12 + r * h
        card(q := Pen(w, h - 4), ("blue", "gold")[k % 2], 22, 9)
        p.put(q, x, y)
        draw_icon(p, pic, x + w / 2, y + 27, 42)
        p.text(text, x + w / 2, y + h - 20, 14, BROWN, squeeze=w - 12)
    p.star(p.w / 2, 168, 74, 12, 0.86).toy(RED, width=4)
    draw_icon(p, "wheeloffortune", p.w / 2, 168, 98)
    paper(p, 130, 328, 324, 36, 14, CREAM, "#a8763a")
    p.text("抽中：", 178, 346, 18, BROWN)


def captain_place(p):
    card(p, "gold", 40)
    for i, n in enumerate((2, 5, 7)):
        person(p, captain(n), 70 + i * 62, 102, 0.78, 0.9 * (i == 1))
    p.text("招聘一位司机", p.w / 2, 17, 17, BROWN)


def tickets(p):
    """Five discount tickets; count and buy button stand at the right of each."""
    g = Page(p, 480, 292)
    names = [row.name for row in tables.tables()["Commodity"] if 451 <= row.id <= 455]
    for i, (x, y) in enumerate(((704, 391), (704, 283), (704, 175), (436, 175), (436, 283))):
        g.paper(x - 82, y + 8, 262, 102, CREAM, "#a8763a")
        px, py = g.xy(x - 126, y + 22)
        with p.at(px, py, 0.85, turn=-4):
            p.path("M-56 -30 H56 V-9 C44 -9 44 9 56 9 V30 H-56 V9 C-44 9 -44 -9 -56 -9 Z").toy((RED, ORANGE, GREEN, BLUE, PURPLE)[i], width=3.5)
            p.text(names[i], 0, 0, 27, CREAM, INK, 2.5, squeeze=86)
        g.text("剩", x - 8, y + 47, 17, align=1)
    g.paper(354, 399, 262, 102, "#eaf5fd").icon("coupon", 270, 399, 70)
    g.text("买车时用一张券", 318, 410, 19, align=0).text("便宜又划算", 318, 384, 19, align=0)


add("award_bg.jpg", 584, 372, prizes)
add("captain_buy.png", 268, 147, captain_place)
add("discount_couponing.png", 576, 340, tickets)


def pack(p, number, title, colour):
    """One gift pack with all that it holds; its train in front."""
    window(p, colour)
    p.title(title, p.w / 2, 44, 38)
    items = tables.gift(number)
    rides = tables.trains(tables.pack(number))
    if rides:
        train(p, rides[0], p.w / 2, 224, 340)
    if title.startswith("限时"):
        p.text("剩余时间", 86, 56, 18, BROWN)  # the dialog writes it below
    n = len(items)
    for i, (pic, text) in enumerate(items):
        x = p.w / 2 + (i - (n - 1) / 2) * 172
        p.rect(x - 80, 236, 160, 112, 12).toy(CREAM, "#a8763a", 3, shade=0.05)
        draw_icon(p, pic, x, 280, 70)
        p.text(text, x, 330, 19, BROWN, squeeze=146)


for name, number, title, colour in (("libao_chaozhi_1", 180, "超值礼包", "#ffd98a"), ("libao_chaozhi_2", 181, "进阶礼包", "#a9dcf8"),
                                    ("libao_xianshilibao_1", 324, "限时 · 樱花礼包", "#ffc6da"), ("libao_xianshilibao_2", 325, "限时 · 西瓜礼包", "#bfeeb0"),
                                    ("libao_xianshilibao_3", 326, "限时 · 冬雪礼包", "#cfe6fb")):
    add(name + ".png", 580, 366, pack, number, title, colour)


def plan(p, number):
    """The rewards of a plan; a mark falls on each that was taken, so the rows stand where the marks do."""
    g = Page(p, 480, 280)
    lines = [row for row in tables.tables()["Invest"] if row.plan == number]
    first, step = (370, 68) if number in (2, 5) else (380, 45)
    g.text("达到等级", 262, first + step / 2 + 14, 18).text("返还", 616, first + step / 2 + 14, 18)
    for i, row in enumerate(lines):
        y = first - step * i
        g.box(480, y, 540, step - 5, BEIGE if i % 2 else "#eaf5fd", LINE)
        g.text(f"{row.level}级", 262, y, 20).icon("gem", 330, y, min(36, step - 10))
        g.text(texts(row.award), 736, y, 16, "#1c62b4", align=1, squeeze=170)


for number in range(1, 6):
    add(f"invest_{number}.png", 560, 330, plan, number)


def sign_in(p):
    """A week of presents; the days' texts and marks are put beside their numbers."""
    g = Page(p, 480, 280)
    for day, x, y, w, h, colour in ((1, 300, 390, 176, 82, "#eaf5fd"), (2, 482, 390, 176, 82, "#eaf5fd"), (3, 668, 330, 176, 200, "#e6dcfb"),
                                    (4, 300, 300, 176, 82, "#eaf5fd"), (5, 482, 300, 176, 82, "#eaf5fd"), (6, 270, 178, 116, 152, BEIGE),
                                    (7, 548, 178, 420, 152, "#ffe2a0")):
        if day == 3:
            g.paper(668, 345, 180, 172, colour, "#7a5ac0").icon("part", 668, 362, 76)
            g.text("第3天", 668, 414, 17)
            continue
        g.paper(x, y, w, h, colour, "#2d6fb4" if day < 6 else "#a8763a")
        g.text(f"第{day}天", x - w / 2 + 12, y + h / 2 - 17, 17, align=0)
        if day < 6:
            g.icon(("gold", "token", "", "crystal", "gem")[day - 1], x - w / 2 + 34, y - 12, 44)
    g.icon("token", 270, 192, 48)


def card_picture(p, title, number, colour, days):
    window(p, colour)
    p.title(title, p.w / 2, 42, 36)
    with p.at(p.w / 2, 118, turn=-6):
        p.rect(-84, -48, 168, 96, 12).toy(GOLD if days > 7 else SKY, width=4)
        p.text(f"{days}天", 0, 0, 42, WHITE, INK, 4)
    p.text("每天领取", p.w / 2, 188, 19, BROWN)
    for i, (pic, text) in enumerate(tables.gift(number)):
        draw_icon(p, pic, 62, 216 + i * 34, 30)
        p.text(text, 86, 216 + i * 34, 19, BROWN, align=0)


def first_recharge(p):
    window(p, "#ffd98a")
    p.title("首充大礼", p.w / 2, 42, 36)
    rides = tables.trains(5)
    train(p, rides[0], p.w / 2, 174, p.w - 40)
    for i, (pic, text) in enumerate(tables.award(5)):
        draw_icon(p, pic, 50, 214 + i * 40, 36)
        p.text(text, 78, 214 + i * 40, 20, BROWN, align=0)


add("sign_bg.png", 572, 376, sign_in)
add("month_card.png", 258, 366, card_picture, "月卡", 250, "#ffe2a0", 30)
add("week_card.png", 258, 366, card_picture, "周卡", 251, "#bfe6fb", 7)
add("first_recharge.png", 280, 360, first_recharge)


# --- competitions, quests and chat

def chat_board(p):
    """A frame whose tabs stand beside its name."""
    top, foot = 27, p.h - 22
    board(p, 0, top, p.w, foot - top, 22)
    rivets(p, 0, top, p.w, foot - top, 20)
    sign(p, p.w / 2 - 95, 4.5, 190, 66)
    paper(p, 22, 83, p.w - 44, 422)
    paper(p, 22, 507, p.w - 44, 109, colour="#cfe6f8")


def quest_page(p):
    g = Page(p, 480, 290)
    g.paper(211, 290, 346, 380, "#eaf5fd").paper(662, 372, 520, 216, "#eaf5fd").paper(662, 179, 520, 158, CREAM, "#a8763a")


def daily_news(p, abroad):
    """Today's city: its story, who carries with whom, and five presents."""
    g = Page(p, 480, 265)
    p.rect(1.5, 1.5, p.w - 3, p.h - 26, 12).fill("#f3e6c8", keep=True).line(BARK, 3)
    for i, word in enumerate(("环球" if abroad else "铁路", "日报")):
        g.text(word, 236, 426 - i * 31, 28, "#573827")
    g.line(200, 372, 274, 372, "#573827").line(200, 368, 274, 368, "#573827")
    g.icon("emu" if abroad else "china", 236, 330, 60)
    g.box(435, 410, 304, 70, "#fbf3de", LINE).box(678, 373, 168, 144, "#fbf3de", LINE)
    for x, y, w, h, n in ((280, 210, 110, 62, 1), (280, 140, 110, 62, 2), (394, 175, 104, 132, 3), (504, 175, 104, 132, 4), (660, 175, 192, 132, 5)):
        g.box(x, y, w, h, "#fff9ea", LINE)
        row = [r for r in tables.tables()["DailyCityAward"] if r.kind == (2 if abroad else 1)][n - 1]
        g.text(f"{row.score}分", x, y + h / 2 - 13, 16, RED)
        tokens = tables.award(row.award)[0][1]
        if h < 70:
            g.icon("token", x - 34, y - 11, 30).text(tokens, x + 17, y - 11, 15, squeeze=66)
        else:
            g.icon("token" if n < 5 else "gift", x, y + 2, 62).text(tokens, x, y - 48, 16, squeeze=w - 10)


def group_info(p):
    g = Page(p, 483, 277)
    for caption, x, y in (("等级", 380, 395), ("排名", 580, 395), ("胜", 380, 353), ("负", 580, 353), ("车队积分", 762, 395), ("个人积分", 762, 353)):
        g.text(caption, x - 72, y, 18, align=1)
    g.box(483, 435, 300, 32, "#ffe9b0", LINE)
    g.line(206, 333, 760, 333)
    for x in (295, 480, 665):
        g.paper(x, 246, 168, 146, "#eaf5fd")
        px, py = g.xy(x, 275)
        p.rect(px - 31, py - 31, 62, 62, 9).fill("#cfe6f8", keep=True).line(NAVY, 4, keep=True).line(GOLD, 2)
    g.box(483, 128, 560, 52, BEIGE, LINE)


def versus_frame(p):
    """One round of a fight group: two teams."""
    for x, c in ((p.w * 0.24, "#dcefff"), (p.w * 0.76, "#ffe6d6")):
        paper(p, x - 122, 26, 244, p.h - 52, 14, c, "#2d6fb4" if x < p.w / 2 else "#c9702c")
    p.star(p.w / 2, p.h / 2, 46, 9, 0.66).toy(GOLD, width=3.5)
    p.text("VS", p.w / 2, p.h / 2, 38, RED, INK, 3)


add("chat.png", 700, 658, chat_board)
add("quest_background.png", 930, 400, quest_page)
add("dailynews_country.png", 580, 380, daily_news, False)
add("dailynews_overseas.png", 580, 380, daily_news, True)
add("paiweisai_infobg.png", 572, 356, group_info)
add("paiweisai_saikuangbg.png", 556, 407, versus_frame)

WEEK_WINNER = 621  # the award group of the weekly income ranking's first place; the others follow
GROUP_LEVELS, GROUP_RANKS, TASK_STEPS, TASK_RANKS = 800, 805, 810, 820  # likewise
LEVELS = [f"{name}车队（{points}分）" for name, points in zip(("见习", "正式", "精英", "王牌", "传奇"), PROMISES["kGroupLevels"])]
DRAWN, WON, LOST = (f"车队{group}分，个人{member}分" for group, member in PROMISES["kRoundPoints"])
for n, items in enumerate(([("medal", f"赛季结束：{level}", texts(GROUP_LEVELS + i)) for i, level in enumerate(LEVELS)],
                           rank_rows([f"赛季{name}" for name in ranks(*PROMISES["kGroupRanks"])], GROUP_RANKS),
                           [("swords", "每轮获胜", WON), ("podium", "平局", DRAWN),
                            ("calendar", "失败", LOST), ("flags", "三位队员都有收入", "个人积分加倍")]), 1):
    add(f"paiweisai_award_{n}.png", 560, 340, rows, items)
TASK_STEP_ROWS = [("tasks", f"成绩达到{PROMISES['kFirstEventStep'] * (i + 1) ** 2}", texts(TASK_STEPS + i)) for i in range(PROMISES["kEventSteps"])]
TASK_RANK_ROWS = rank_rows(ranks(*PROMISES["kEventRanks"]) + ["其他参赛者"], TASK_RANKS)
for name, items in (("lianyunaward_self_1", TASK_STEP_ROWS[:5]), ("lianyunaward_self_2", TASK_STEP_ROWS[5:]),
                    ("lianyunaward_toplist_1", TASK_RANK_ROWS[:4]), ("lianyunaward_toplist_2", TASK_RANK_ROWS[4:]),
                    ("paihangbangjiangli", rank_rows(ranks(1, 2, 3, 10), WEEK_WINNER))):
    add(name + ".png", 556, 350, rows, items)
