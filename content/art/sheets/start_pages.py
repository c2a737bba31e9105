"""Choosing a province, and the dialogs that are whole pictures: policies, settings, rewards, a new level."""
from pages import *
from people import Person, body, head, long_hair

create = Sheet("rgba8888_create_01")
pictures = Pictures("start")


def evening_land(p):
    sky(p, "#4b8fe0", "#ffe2b8")
    p.disc(p.w * 0.5, p.h * 0.52, 260).fill(glow(p.w * 0.5, p.h * 0.52, 260, alpha("#fff4c8", 0.9), alpha("#ffe9a8", 0)))
    for i, (x, y) in enumerate(((120, 70), (860, 110), (1010, 50), (380, 40))):
        q = Pen(190, 80)
        cloud(q, i + 40)
        p.put(q, x, y, 0.9)
    peaks(p, 500, 71, "#8aa9dc", 230, 7)
    ridge(p, wave(p.w, 72, 80), 500, down(200, "#9fd884", "#5fae62", y=420), "#4f9a62", 3)
    ridge(p, wave(p.w, 73, 60), 590, down(160, "#7cc95a", "#429444", y=520), "#37803f", 3)
    for x, s in ((130, 120), (1070, 130)):
        pagoda(p, x, 520, s, 5)
    d = dice("create")
    for _ in range(16):
        tree(p, d.choice((d.uniform(0, 220), d.uniform(980, 1200))), d.uniform(560, 620), d.uniform(70, 130), d.choice((0, 1, 2)))
    track(p, 630, 30)


def wooden_board(p):
    """The notice board on which the provinces hang."""
    w, h = p.w, p.h
    p.rect(8, 46, w - 12, h - 50, 24).fill(alpha("#04142e", 0.3))
    p.rect(2, 38, w - 8, h - 48, 22).toy(WOOD, width=5)
    for i in range(1, 9):
        p.path(f"M14 {38 + i * (h - 48) / 9} H{w - 20}").line(alpha(BARK, 0.4), 3)
    paper(p, 28, 84, w - 60, h - 122, 14, CREAM, BARK)
    rivets(p, 2, 38, w - 8, h - 48, 18, 5)
    sign(p, w / 2 - 230, 6, 460, 72)
    p.title("选择起点", w / 2, 42, 42)


def province(p, n):
    """A picture card with a slanted strip for the name. Any province may get any: nothing in it is of one region."""
    w, h = p.w, p.h
    p.rect(5, 7, w - 6, h - 8, 12).fill(alpha("#04142e", 0.35))
    p.rect(2, 2, w - 7, h - 9, 12).fill(WHITE, keep=True).line(INK, 3)
    p.rect(10, 10, w - 23, h - 25, 7)
    with p.clip():
        p.c.new_path()
        q = Pen(w, h)
        sky(q, ("#49a8ec", "#5fb2e8", "#3c8fdc", "#f0a070")[n - 1], ("#e6f7ff", "#fff0d0", "#d8f0ff", "#ffe9b8")[n - 1])
        base = h - 30
        if n == 1:
            peaks(q, base, 81, "#86b5dc", 90, 4)
            ridge(q, wave(w, 81, 26), base - 8, "#8fd06a", "#4f9a4c", 2.5)
            pagoda(q, 272, base + 4, 84)
            tree(q, 216, base + 6, 52)
        elif n == 2:
            ridge(q, wave(w, 82, 30), base - 20, "#a6d98a", "#5a9f5c", 2)
            for i, x in enumerate((146, 176, 208, 244, 276)):
                tower(q, x, base + 4, 28, (52, 84, 66, 98, 60)[i], ("#7fb3e6", "#f0b070", "#8fd0c8", "#c0a8e8", "#f09a9a")[i], 8)
        elif n == 3:
            ridge(q, wave(w, 83, 34), base - 36, "#8fd06a", "#4f9a4c", 2.5)
            q.rect(0, base - 30, w, 80).fill(down(60, "#4aa6e8", "#8fd4f8", y=base - 30))
            for x in (140, 200, 260):  # a bridge over the river
                q.path(f"M{x} {base + 4} Q{x + 30} {base - 96} {x + 60} {base + 4}").line(INK, 8, keep=True).line(RED, 4)
                for dx, high in ((15, 33), (30, 45), (45, 33)):
                    q.path(f"M{x + dx} {base + 4} V{base - high}").line(INK, 2)
        else:
            ridge(q, wave(w, 84, 44), base - 14, down(60, "#f2c77a", "#d99a50", y=base - 60), "#a8682c", 2.5)
            ridge(q, wave(w, 85, 26), base + 2, down(50, "#ffe0a0", "#e8b468", y=base - 30), "#b8783a", 2.5)
            for x, size in ((206, 50), (250, 68), (290, 46)):
                tree(q, x, base + 6, size)
        track(q, h - 30, 18)
        with q.at(24, h - 85, 0.62):
            ICONS["loco" if n % 2 else "emu"](q)
        p.put(q)
    p.rect(10, 10, w - 23, h - 25, 7).line(alpha(INK, 0.6), 2)
    dx, dy, turn = ((-110, 62, -10), (-100, 68, -5), (-95, 70, -5), (-105, 65, -10))[n - 1]
    with p.at(w / 2 + dx, h / 2 - dy, turn=turn):
        p.rect(-56, -21, 112, 42, 8).toy((RED, BLUE, TEAL, PURPLE)[n - 1], width=3)
        p.rect(-52, -17, 104, 34, 6).line(GOLD, 2)


create.add("dengluditu.png", 1200, 680, evening_land)
create.add("selectbackground.png", 820, 584, wooden_board)
for n in range(1, 5):
    create.add(f"station{n}.png", 344, 196, province, n)


def opening(page):
    """A new stop is opened: flags, a ribbon, the station master. The question stands below."""
    p = page.p
    x0, y0, w, h = 34, 90, p.w - 68, 256
    p.rect(x0, y0, w, h, 10)
    with p.clip():
        p.c.new_path()
        q = Pen(w, h)
        sky(q, "#49a8ec")
        ridge(q, wave(w, 91, 40), h - 74, "#9fdc80", "#5a9f5c", 2.5)
        ridge(q, wave(w, 92, 16), h - 40, "#72c257", "#3f8f4a", 2.5)
        with q.at(w / 2 - 112, h - 232, 2.2):
            ICONS["station"](q)
        for x in range(0, w, 52):
            q.path(f"M{x} 12 Q{x + 26} 30 {x + 52} 12").line(INK, 2)
            q.poly((x + 12, 18), (x + 40, 18), (x + 26, 44)).toy((RED, GOLD, SKY, GREEN)[x // 52 % 4], width=2)
        q.rect(0, h - 44, w, 20).toy(RED, width=3)
        q.disc(w / 2, h - 34, 20).toy(GOLD, width=3)
        q.star(w / 2, h - 34, 12).fill(CREAM)
        for x, k in ((90, 1), (w - 90, 4), (168, 6)):
            who = Person(("open", k), (BLUE, PINE, RED)[k % 3], GOLD, "captain" if k != 6 else "child")
            with q.at(x, h - 8, 1.35):
                long_hair(q, who, 0, -60, 17)
                body(q, who, arm=0.9)
                head(q, who, 0, -60, 17)
        p.put(q, x0, y0)
    p.rect(x0, y0, w, h, 10).line(INK, 3)


pictures.add("pic/open_station_ui.png", 720, 556, framed("新站开业", opening, (480, 330), 24, CREAM))
pictures.add("pic/na_tip_bg.png", 520, 320, lambda p: (board(p, 0, 0, p.w, p.h - 4), paper(p, 16, 16, p.w - 32, p.h - 36, 14)))


def policy(p):
    """Holds a web page; above it there may be a title, below it buttons."""
    w, h = p.w, p.h
    board(p, 0, 0, w, h - 5)
    rivets(p, 0, 0, w, h - 5, 19)
    paper(p, 38, 142, w - 76, 396, 12)
    p.path(f"M60 116 H{w - 60}").line(alpha(NAVY, 0.5), 6, keep=True).line(GOLD, 2.5)
    draw_icon(p, "loco", 92, 78, 76)
    draw_icon(p, "emu", w - 96, 78, 82)


pictures.add("pic/zcxy_bg.png", 920, 596, policy)


def settings(page):
    page.text("设置", 480, 508, 0.1)
    page.box(327, 370, 94, 94, PAPER, "#7fb2dc", 12)
    for caption, y in (("玩家ID", 400), ("昵称", 324)):
        page.value(caption, 562, y, 210, 36, 20)
    page.line(200, 284, 760, 284).line(200, 178, 760, 178)


pictures.add("pic/setting_bg.png", 640, 470, framed("游戏设置", settings, (480, 320)))


def rewards(page):
    for i in range(4):
        page.box(480, 309 + (1.5 - i) * 47, 430, 42, alpha(WOOD, 0.07), alpha(WOOD, 0.12))


pictures.add("pic/reward_ui.png", 540, 320, lambda p: (
    board(p, 0, 0, p.w, p.h - 4), paper(p, 18, 80, p.w - 36, 199, 12, CREAM, "#a8763a"), rewards(Page(p, 480, 330))))


def level_up(p):
    """A train comes by under fireworks; what the new level brings stands on the right."""
    w, h = p.w, p.h
    board(p, 0, 42, w, h - 62, 26)
    p.rect(14, 56, w - 28, h - 90, 16)
    with p.clip():
        p.c.new_path()
        q = Pen(w, h)
        sky(q, "#2f7fd6", "#cfeeff")
        ridge(q, wave(w, 93, 46), h - 72, "#9fdc80", "#5a9f5c", 2.5)
        ridge(q, wave(w, 94, 18), h - 56, "#72c257", "#3f8f4a", 2.5)
        track(q, h - 46, 18)
        draw_icon(q, "loco", 250, h - 73, 82)
        for x, colour in ((22, GOLD), (116, RED)):  # with carriages
            q.rect(x + 84, h - 56, 14, 5).fill(INK)
            q.rect(x, h - 98, 86, 46, 6).toy(colour, width=3)
            for i in range(3):
                q.rect(x + 9 + 25 * i, h - 88, 18, 16, 3).fill(ICE, keep=True).line(INK, 2)
            for dx in (20, 66):
                wheel(q, x + dx, h - 48, 9)
        p.put(q)
    p.rect(14, 56, w - 28, h - 90, 16).line(INK, 3)
    draw_icon(p, "fireworks", 62, 116, 88)
    paper(p, 322, 74, w - 350, h - 126, 14, "#2d67ad", "#123a70")
    x, y = w / 2 - 109, h / 2 - 66
    with p.at(x, y):
        for i in range(14):
            with p.at(turn=i * 360 / 14):
                p.poly((-7, -40), (7, -40), (13, -101), (-13, -101)).fill(alpha("#fff3b0", 0.35))
        p.star(0, 2, 88, 10, 0.82).toy(RED, width=4)
        p.disc(0, 2, 60).toy(GOLD, width=4)
        p.disc(0, 2, 49).fill(CREAM, keep=True).line(AMBER, 3)
    with p.at(x, y + 96, 0.9):
        p.path("M-118 -24 H118 L98 0 L118 24 H-118 L-98 0 Z").toy(BLUE, width=4)
        p.text("等级提升", 0, 0, 32, WHITE, INK, 3)


pictures.add("pic/tips_level_up.png", 620, 340, level_up)


def twelve(p):
    """The age mark."""
    p.rect(2, 2, p.w - 4, p.h - 4, 9).toy(GREEN, width=3)
    p.text("12+", p.w / 2, p.h * 0.36, 24, WHITE, INK, 2)
    p.rect(5, p.h * 0.6, p.w - 10, p.h * 0.33, 5).fill(WHITE)
    p.text("适龄提示", p.w / 2, p.h * 0.765, 12, GREEN, squeeze=p.w - 12)


pictures.add("pic/tip12years.png", 56, 72, twelve)


def window_icon(p):
    p.rect(2, 2, p.w - 4, p.h - 4, 26).toy(BLUE, width=4)
    draw_icon(p, "loco", p.w / 2, p.h / 2, p.w * 0.78)


pictures.add("pic/window_icon.png", 128, 128, window_icon)
