"""The main screen: top bar, rows of buttons, the bar of a journey, the quest line and the tutorial's marks."""
from panels import *

hud = Sheet("rgba8888_002")

hud.add("ico_background_gold.png", 8, 45, lambda p: (
    p.rect(0, 0, 8, 42).fill(down(42, "#2f7fd0", "#1a579f", "#103f7c")), p.rect(0, 0, 8, 2).fill(alpha(WHITE, 0.4)),
    p.rect(0, 39, 8, 2).fill(GOLD), p.rect(0, 41, 8, 4).fill(down(4, alpha(BLACK, 0.4), alpha(BLACK, 0), y=41))))
hud.add("ico_background_num.png", 168, 34, lambda p: plate(p, "#15447f", "#0a2650"))


def progress(p):
    p.rect(4, 4, p.w - 8, p.h - 8, (p.h - 8) / 2).fill(down(p.h, "#a6f07a", "#55b83c", "#3d9a34"))
    p.rect(10, 7, p.w - 20, 6, 3).fill(alpha(WHITE, 0.45))


hud.add("experience_progress_bar.png", 168, 34, progress)


def head_frame(p):
    """Gold rim round the player's head, and a field for his level."""
    w, h = p.w, p.h
    p.rect(5, 5, w - 10, h - 10, 14).line(INK, 9, keep=True).line(GOLD, 5)
    p.rect(7, 7, w - 14, h - 14, 12).line(alpha(WHITE, 0.6), 1.5)
    p.rect(15, h - 21, w - 30, 20, 10).fill("#0b2a56", keep=True).line(GOLD, 2)


hud.add("ico_photoframe.png", 94, 94, head_frame)

# Pictures with their names, for the square keys of the bottom row.
for name, pic, caption in (("union", "union", "联盟"), ("rankinglist", "podium", "排行"), ("laddermatch", "flags", "排位赛"),
                           ("match", "fireworks", "庆典"), ("dailynews", "news", "日报"), ("driver", "captain", "司机"),
                           ("stationmanage", "station", "车站"), ("warehouse", "garage", "车库"), ("map", "china", "地图"),
                           ("performance", "gauge", "性能"), ("trainlist", "trains", "火车"), ("refresh", "refresh", "刷新")):
    framed = name in ("performance", "trainlist", "refresh")  # these stand without a key beneath them

    def draw(p, pic=pic, caption=caption, framed=framed):
        if framed:
            icon_key(p, pic, "blue", caption)
        else:
            draw_icon(p, pic, p.w / 2, p.h * 0.4, p.w * 0.64)
            p.text(caption, p.w / 2, p.h * 0.84, p.w * 0.235, WHITE, INK, 2.2, squeeze=p.w - 4)

    hud.add(f"btn_ico_{name}.png", 74 if framed else 66, 74 if framed else 66, draw)

for name, pic, caption in (("invest", "invest", "投资"), ("LuckyDraw", "wheeloffortune", "抽奖"), ("libao", "gift", "礼包"),
                           ("welfare", "envelope", "福利"), ("active", "calendar", "活动"), ("dailytask", "tasks", "任务"),
                           ("qualifier", "swords", "车队赛"), ("museum", "museum", "博物馆"), ("blackmarket", "moonshop", "黑市"),
                           ("trainmarket", "trainshop", "市场"), ("market", "gem", "充值"), ("notice", "horn", "公告"),
                           ("chat", "chat", "聊天")):
    size = 56 if name in ("notice", "chat") else 70
    hud.add(f"btn_ico_{name}_up.png", size, size, badge, pic, caption)
hud.pair("na_zmq_btn", 70, 70, badge, "crane", "自贸区")
hud.pair("na_cargoupdown", 70, 70, badge, "updown", "装卸")


def round_key(p, pic, look, caption=None):
    """The large keys of the lower right corner."""
    w = p.w
    face, edge = BUTTON[look]
    p.disc(w / 2, w / 2 + 1, w / 2 - 3).fill(dark(face, 0.55), keep=True).line(edge, 4)
    p.disc(w / 2, w / 2 - 2, w / 2 - 6).fill(down(w, light(face, 0.4), face, dark(face, 0.15)), keep=True).line(GOLD, 3)
    with p.at(w / 2, w * 0.3):
        p.disc(0, 0, w * 0.3, w * 0.14).fill(alpha(WHITE, 0.25))
    draw_icon(p, pic, w / 2, w * (0.42 if caption else 0.48), w * (0.46 if caption else 0.58))
    if caption:
        p.text(caption, w / 2, w * 0.78, w * 0.2, WHITE, INK, 3)


hud.states("btn_ico_start", 96, 96, round_key, "play", "green", "发车")
hud.states("btn_ico_startauto", 96, 96, round_key, "speed", "orange", "自动")
hud.states("gj_SetUp", 96, 96, round_key, "gear", "purple", "挂机")
hud.states("btn_ico_return", 96, 96, round_key, "back", "blue", "返回", states="up down")
hud.add("btn_ico_stop_up.png", 96, 96, round_key, "stop", "red", "停止")
hud.states("btn_unloadall", 56, 54, icon_key, "unload", "orange", states="up down")
hud.states("enlarge", 76, 74, icon_key, "enlarge", "blue", states="up down")
hud.states("reduce", 76, 74, icon_key, "reduce", "blue", states="up down")


def fold(p):
    p.disc(p.w / 2, p.h / 2, p.w * 0.42).toy(AMBER, width=3)
    draw_icon(p, "chevrons", p.w / 2, p.h / 2, p.w * 0.56)


hud.add("btn_ico_close.png", 62, 62, fold)


def new_train(p):
    ribbon(p, "新车上架")


hud.add("xincheshangjia.png", 118, 40, new_train)


# The bar of a journey: destination, profit and cost above, the time below.
def journey(p, caption=None, x=0, clock=False, pic=None):
    w, h = p.w, p.h
    if caption:
        p.text(caption, x, h - 76, 20, "#bfe4ff", INK, 2)
    if clock:
        p.rect(16, 54, 200, 38, 19).fill(alpha("#071f42", 0.92), keep=True).line("#5aa9e6", 2)
        draw_icon(p, "gauge", 38, 73, 34)
    if pic:
        draw_icon(p, pic, w / 2, 26, 44)


def journey_ground(p):
    p.rect(0, 0, p.w, 48).fill(down(48, "#2f7fd0", "#1a579f", "#103f7c"))
    p.rect(0, 45, p.w, 2).fill(GOLD)
    p.rect(0, 47, p.w, 5).fill(down(5, alpha(BLACK, 0.4), alpha(BLACK, 0), y=47))
    p.rect(0, 97, p.w, 1).fill(alpha(BLACK, 0.01))


hud.add("map_run_bar_1.png", 68, 98, journey, None, 0, False, "route")
hud.add("map_run_bar_2.png", 520, 98, journey, "利润", 346, True)
hud.add("map_run_bar_3.png", 310, 98, journey, "花费", 112)
hud.add("map_route_bar_4.png", 8, 98, journey_ground)


# The quest line at the left edge.
def quest(p):
    """Ends under the key at its right."""
    p.rect(1.5, 5, p.w - 30, p.h - 10, 14).fill(down(p.h, alpha("#164178", 0.9), alpha("#2566ad", 0.9)), keep=True).line(NAVY, 2.5)


hud.add("blue_bar_up.png", 334, 66, quest)
hud.states("btn_ico_task", 76, 76, badge, "tasks", "主线", states="up down")
hud.states("btn_ico_taskbar", 58, 62, key, "orange", states="up down")


def banner(p):
    p.rect(1.5, 1.5, p.w - 3, p.h - 3, 18).fill(alpha("#0b2a56", 0.82), keep=True).line("#5aa9e6", 2.5)
    draw_icon(p, "horn", p.w - 22, p.h / 2, 26)


hud.add("gonggaobg.png", 640, 38, banner)


# What the tutorial points with.
def spot(p):
    r = p.w / 2
    p.disc(r, r, r - 5).fill(alpha(WHITE, 0.012), keep=True).line(INK, 9, keep=True).line(GOLD, 5)


def pointer(p, k, turn, colour=GOLD):
    """A hopping arrow; the direction is where it points."""
    hop = (0, 4, 8, 11, 8, 4)[k]
    with p.at(p.w / 2, p.h / 2, turn=turn):
        p.path(f"M-14 {-34 + hop} H14 V{2 + hop} H29 L0 {32 + hop} L-29 {2 + hop} H-14 Z").toy(colour, width=4)
        p.path(f"M-7 {-27 + hop} V{4 + hop}").line(alpha(WHITE, 0.6), 5)


ANIMATIONS = {}
hud.add("zheng_zao.png", 112, 112, spot)
hud.add("yuanquankuang.png", 112, 112, lambda p: ring(p, "#ffe14a", 7))
for name, turn in (("down", 0), ("up", 180), ("left", 90), ("right", 270)):
    for k in range(6):
        hud.add(f"arrow_{name}{k + 1:04}.png", 90, 96, pointer, k, turn)
    ANIMATIONS[f"arrow_{name}"] = (6, 0.09)
