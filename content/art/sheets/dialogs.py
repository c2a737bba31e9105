"""Frames of the dialogs about trains, captains and stations, and of the garage that friends visit."""
from land import *
from panels import *

sheet = Sheet("rgba4444_000")

for base, pic, caption in (("set_loginpwd", "key", "账号"), ("set_trainpwd", "lock", "安全密码"), ("set_sound_open", "soundon", "声音开"),
                           ("set_sound_close", "soundoff", "声音关"), ("set_exit", "door", "退出"), ("set_delete", "recycle", "注销")):
    sheet.pair(base, 76, 80, icon_key, pic, "blue", caption)

sheet.add("secure_pass.png", 120, 96, lambda p: (draw_icon(p, "lock", 44, 48, 84), draw_icon(p, "key", 92, 62, 54)))


def slot(p):
    """An empty place in the garage."""
    card(p, "gray")
    p.c.set_dash([9, 8])
    p.rect(18, 18, p.w - 38, p.h - 40, 12).line("#66788c", 3.5)
    p.c.set_dash([])
    draw_icon(p, "trainshop", p.w / 2, p.h / 2 - 4, 66)


def touched(p, place):
    place(p)
    p.rect(1.5, 1.5, p.w - 4, p.h - 5, 12).fill(alpha(NAVY, 0.22))


sheet.add("trainlist_empty_up.png", 268, 132, slot)
sheet.add("trainlist_empty_up_down.png", 268, 132, touched, slot)
sheet.add("trainlist_empty_bg_down.png", 268, 132, touched, unbought)


def platform(p):
    """A little station behind a train that stands."""
    sky(p, "#7cc0f0")
    ridge(p, wave(p.w, 101, 22), p.h - 20, "#9fdc80", "#5a9f5c", 2)
    for x in (24, 96, 170, 236):
        house(p, x, p.h - 16, 30, (CREAM, PAPER, SAND, CREAM)[x % 4], (RED, TEAL, ORANGE, RED)[x // 24 % 4])
    p.rect(0, p.h - 16, p.w, 16).fill("#c9b393")
    p.rect(0, p.h - 16, p.w, 3).fill(GOLD)


def passing_land(p):
    """Scrolls behind a train that runs."""
    sky(p, "#7cc0f0")
    ridge(p, wave(p.w, 103, 26), p.h - 26, "#a5dc8d", "#5a9f5c", 2)
    for i in range(7):
        x, s = i * p.w / 7 + 14, 26 + i * 7 % 15
        repeat(p, lambda x: tree(p, x, p.h - 14, s, i % 3), x)
    p.rect(0, p.h - 16, p.w, 16).fill("#6cbd52")
    p.rect(0, p.h - 7, p.w, 7).fill("#a3907c")


def corners(p):
    """Of the card, over the land behind its train."""
    p.c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    p.rect(0, 0, p.w, p.h).rect(0, 0, p.w, p.h, 8).fill(down(p.h, "#dcf0fc", "#cae8fb"))


sheet.add("trainlist_corners.png", 262, 85, corners)
sheet.add("trainlist_stay_bg.png", 262, 85, platform)
sheet.add("train_list_bg.jpg", 262, 85, passing_land)
sheet.add("trainlist_power_icon.png", 28, 28, lambda p: draw_icon(p, "speed", 14, 14, 27))


def glimpse(p):
    """Where a train will stand."""
    p.c.set_dash([8, 7])
    p.rect(3, 3, p.w - 6, p.h - 6, 12).line("#7fa6cc", 3)
    p.c.set_dash([])
    imprint(p, "loco", p.w / 2, p.h / 2, 80, 0.3)


sheet.add("composeTrain.png", 250, 96, glimpse)
sheet.add("strengthen.png", 270, 236, lambda p: (paper(p, 0, 0, p.w, p.h, 14, "#eaf5fd"), p.rect(10, 124, p.w - 20, 100, 10).fill(alpha(BLUE, 0.12))))


def star(p):
    p.star(p.w / 2, p.h / 2 + 1, p.w / 2 - 2).toy(GOLD, width=2)


sheet.add("xing.png", 23, 23, star)


def heart(p, on):
    p.path("M26 46 C-8 22 8 2 26 16 C44 2 60 22 26 46 Z").toy(RED if on else "#c3ccd6", width=3)
    if on:
        p.disc(17, 17, 5).fill(alpha(WHITE, 0.7))


sheet.add("shoucang_1.png", 52, 50, heart, True)
sheet.add("shoucang_2.png", 52, 50, heart, False)


def lock_over(p):
    """Lies over a train that the museum does not have yet."""
    p.rect(0, 0, p.w, p.h, 10).fill(alpha("#0b2a56", 0.42))
    draw_icon(p, "lock", p.w / 2, p.h / 2, 54)


sheet.add("museum_train_lock.png", 250, 92, lock_over)


def info_frame(p):
    """Upper half of the train page: train in the middle, captain at its left."""
    paper(p, 0, 0, p.w, p.h, 14, "#eaf6ff")
    p.rect(186, 12, p.w - 372, p.h - 24, 10)
    with p.clip():
        p.c.new_path()
        p.rect(0, 0, p.w, p.h).fill(down(p.h - 50, "#a6daf9", "#f2fbff"))
        ridge(p, wave(p.w, 105, 40), p.h - 58, "#d3efc6")
        ridge(p, wave(p.w, 106, 16), p.h - 50, "#a8dc92")
        track(p, p.h - 46)
    p.rect(186, 12, p.w - 372, p.h - 24, 10).line("#7fb2dc", 2)


sheet.add("trains_function.png", 880, 186, info_frame)
sheet.add("captain_bg.png", 112, 112, lambda p: (p.rect(3, 3, p.w - 6, p.h - 6, 16).fill(glow(56, 50, 70, WHITE, "#8fcdf5"), keep=True).line(NAVY, 5, keep=True).line(GOLD, 2.5)))
sheet.add("changeskill.png", 200, 36, lambda p: plate(p, "#3f86c8"))


def route_card(p, top=False):
    paper(p, 0, 0, p.w, p.h, 14, CREAM if top else "#eaf5fd", "#a8763a" if top else "#2d6fb4")
    draw_icon(p, "route", p.w - 34 if top else 36, 32, 40)


sheet.add("gostartpanelBg.png", 549, 126, route_card)
sheet.add("gostartpanelTopBg.png", 560, 66, route_card, True)


def tip(p):
    """Load of the train at the platform."""
    p.rect(-20, 1.5, p.w + 18, p.h - 3, 12).fill(alpha("#0b2a56", 0.72), keep=True).line("#5aa9e6", 2.5)


sheet.add("detail.png", 256, 75, tip)


def size_of_station(p, n):
    """From a halt to a great junction."""
    c = p.w / 2
    if n == 0:
        with p.at(c, p.h * 0.78, 0.9):
            p.rect(-22, -34, 44, 6, 2).toy(RED, width=2.5)
            p.rect(-18, -28, 5, 30).rect(13, -28, 5, 30).fill(WOOD, keep=True).line(INK, 2)
            p.rect(-14, -8, 28, 6, 2).toy(ORANGE, width=2)
    elif n == 1:
        house(p, c, p.h * 0.84, 74, CREAM, ORANGE)
    elif n == 2:
        draw_icon(p, "station", c, p.h / 2, p.w * 0.84)
    else:
        for i, x in enumerate((-32, 12) if n == 3 else (-38, -16, 16)):
            tower(p, c + x, p.h * 0.72, 22, 42 + i * 8, (SKY, TEAL, PURPLE)[i], n)
        draw_icon(p, "station", c, p.h * 0.56, p.w * 0.7)


sheet.add("open_station_iconbg.png", 110, 110, lambda p: (p.disc(55, 55, 51).fill(glow(55, 45, 60, WHITE, "#9fd6f8"), keep=True).line(NAVY, 5, keep=True).line(GOLD, 2.5)))
for n in range(5):
    sheet.add(f"open_station_icon{n}.png", 92, 92, size_of_station, n)



# The garage of a friend: a wall that may be laid beside itself, and the floor with the names.
def wall(p):
    p.rect(0, 0, p.w, p.h).fill(down(p.h, "#31506f", "#4f7ca8", "#7fa9cc"))
    for y in range(60, p.h, 56):
        p.path(f"M0 {y} H{p.w}").line(alpha(NAVY, 0.22), 3)
    for i in range(4):
        x = 150 + i * 280
        p.rect(x - 92, 120, 184, 150, 10).fill(down(150, "#8fd0f7", "#e2f5ff", y=120), keep=True).line(INK, 9, keep=True).line("#d5dfe9", 5)
        p.path(f"M{x} 122 V268 M{x - 90} 195 H{x + 90}").line("#d5dfe9", 5)
        p.path(f"M{x} 0 V44").line(INK, 4)
        p.disc(x, 66, 90).fill(glow(x, 66, 90, alpha("#fff0a8", 0.6), alpha("#fff0a8", 0)))
        p.path(f"M{x - 28} 64 Q{x} 26 {x + 28} 64 Z").toy(ORANGE, width=3)
    p.rect(0, 340, p.w, 12).fill(GOLD)
    p.rect(0, 352, p.w, 5).fill(INK)
    p.rect(0, p.h - 34, p.w, 34).fill(down(34, "#8b7d70", "#5f564e", y=p.h - 34))
    p.rect(0, p.h - 38, p.w, 5).fill("#dfe7ef")


def floor(p):
    p.rect(0, 0, p.w, p.h).fill(down(p.h, "#a9b7c6", "#7f90a3"))
    p.rect(0, 0, p.w, 8).fill(GOLD)
    for x in range(0, p.w, 40):
        p.poly((x, 0), (x + 20, 0), (x + 12, 8), (x - 8, 8)).fill(INK)
    c = p.w / 2
    p.rect(c - 330, 30, 660, 138, 14).fill(alpha("#0b2a56", 0.7), keep=True).line("#5aa9e6", 2.5)


sheet.add("friendbg.jpg", 1136, 570, wall)
sheet.add("friendbg1.jpg", 1136, 198, floor)


def visit_bar(p, part):
    if part == 2:
        p.text("玩家ID", 112, p.h - 23, 20, "#bfe4ff", INK, 2, align=1)
        p.text("车库", 330, p.h - 23, 20, "#bfe4ff", INK, 2, align=1)
    elif part == 1:
        p.rect(4, 4, 62, 62, 12).line(INK, 8, keep=True).line(GOLD, 4)
    else:
        p.rect(0, 0, p.w, p.h - 6).fill(down(p.h, "#2f7fd0", "#1a579f", "#103f7c"))
        p.rect(0, p.h - 8, p.w, 3).fill(GOLD)


sheet.add("haoyou_dingbulan_1.png", 70, 74, visit_bar, 1)
sheet.add("haoyou_dingbulan_2.png", 560, 46, visit_bar, 2)
sheet.add("haoyou_dingbulan_3.png", 16, 58, visit_bar, 3)
