"""Frames of the alliance, the shops, the competitions and the chat."""
from land import *
from panels import *
from rolling import HEIGHT, Layout, locomotive, train_types

sheet = Sheet("rgba4444_004")

# Words pressed onto cells and cards.
for name, text, colour, w, h in (("blackmarket_soldout", "已售罄", RED, 170, 100), ("disband", "已解散", SLATE, 150, 76), ("null", "暂无对手", SLATE, 170, 80),
                                 ("hasjoined", "已参战", GREEN, 120, 64), ("yiyuanzhu", "已援助", BLUE, 120, 64), ("invest_get", "已领取", RED, 84, 40)):
    sheet.add(name + ".png", w, h, stamp, text, colour, -8)

for name, text, colour, w, h in (("tiantisai_baoji", "保级之战", RED, 320, 60), ("tiantisai_juezhan", "升段决战", PURPLE, 320, 60),
                                 ("tiantisai_weixian", "危险", RED, 82, 34), ("tiantisai_qiangjin", "强劲", ORANGE, 82, 34), ("lingxian", "领先", GOLD, 88, 36)):
    sheet.add(name + ".png", w, h, ribbon, text, colour)


def popular(p):
    p.star(p.w / 2, p.h / 2, p.w / 2 - 3, 12, 0.8).toy(RED, width=3)
    p.text("热卖", p.w / 2, p.h / 2, 20, CREAM, INK, 2)


def versus(p):
    with p.at(p.w / 2, p.h / 2 + 2, (p.w / p.h, 1)):
        p.star(0, 0, p.h / 2 - 3, 9, 0.66).toy(GOLD, width=4)
    with p.at(p.w / 2, p.h / 2, turn=-8):
        p.text("V", -21, -7, 58, RED, INK, 5)
        p.text("S", 21, 9, 58, BLUE, INK, 5)


def counter(p, pic):
    """Behind a count, with the picture of what is counted."""
    plate(p, "#2c6fb8")
    draw_icon(p, pic, 20, p.h / 2, 34)


sheet.add("halfprice.png", 66, 66, popular)
sheet.add("vs.png", 150, 130, versus)
sheet.add("baosixianshikuang.png", 190, 38, counter, "gem")
sheet.add("crystalbg.png", 190, 38, counter, "crystal")
sheet.add("horn.png", 66, 66, lambda p: draw_icon(p, "horn", 33, 33, 64))
sheet.add("bluehighlights_bg.png", 554, 58, lambda p: card(p, "blue", r=10))
sheet.add("chatcard.png", 610, 65, lambda p: flat(p, "#e9f5fe", "#8fc1e6", 2, 12))
sheet.add("matchcard.png", 532, 88, card, "gold")
sheet.add("paiweisai_ranklistbg.png", 532, 88, card)
sheet.add("traingaragecellmarket1_slip.png", 250, 28, lambda p: plate(p, "#2a74c4", r=8))
sheet.add("lianmengcyanniu_up.png", 74, 42, key, "pale")
sheet.add("lianmengcyanniu_down.png", 74, 42, key, "gold")


def image_frame(p):
    p.rect(8, 8, p.w - 16, p.h - 16, 42).line(INK, 16, keep=True).line(GOLD, 9)
    rivets(p, 0, 0, p.w, p.h, 19, 4, RED)


sheet.add("image_frame.png", 244, 244, image_frame)
for state, paint in (("", lambda p: p), ("_down", pressed), ("_gray", grayed)):
    def buy_card(state=state, paint=paint):
        p = Pen(128, 48)
        key(p, "gold")
        return paint(p)
    sheet.frames[f"openstation_place_btn{state}.png"] = buy_card


def report(p):
    """Two columns that face each other."""
    for x, c in ((p.w * 0.23, "#e3f2fd"), (p.w * 0.77, "#fdebdc")):
        paper(p, x - 124, 26, 248, p.h - 40, 12, c, "#2d6fb4" if x < p.w / 2 else "#c9702c")


def report_lines(p):
    for x in (p.w * 0.22, p.w * 0.78):
        p.rect(x - 34, p.h * 0.45 - 34, 68, 68, 14).line(NAVY, 6, keep=True).line(GOLD, 3)
        p.path(f"M{x - 96} {p.h * 0.64} H{x + 96}").line(alpha(NAVY, 0.3), 2)


sheet.add("gongsibaobiao_background.png", 560, 330, report)
sheet.add("baobiao.png", 560, 330, report_lines)

# The ladder: ten steps up a mountain railway, where the heads of players stand.
STEPS = ((53, 121), (103, 130), (153, 140), (203, 151), (253, 168), (307, 181), (359, 188), (413, 202), (471, 212), (533, 236))


def ladder(p):
    w, h = p.w, p.h
    p.rect(1.5, 1.5, w - 3, h - 3, 14)
    with p.clip():
        p.c.new_path()
        sky(p, "#4aa2ea")
        peaks(p, h, 121, "#8fb6e0", 210, 5)
        ridge(p, wave(w, 122, 26), h - 30, "#8fd06a", "#4f9a4c", 2.5)
        for i, (x, y) in enumerate(STEPS):
            top = h - y + 2
            p.rect(x - 24, top, 48, y + 4, 5).toy((SKY, TEAL, GREEN, LEAF, GOLD, AMBER, ORANGE, ROSE, PURPLE, RED)[i], width=2.5)
            p.rect(x - 27, top - 5, 54, 9, 4).toy(CREAM, width=2.5)
            p.text(str(i + 1), x, top + 26, 22, WHITE, INK, 2.5)
        draw_icon(p, "trophy", 533, h - 168, 38)
    p.rect(1.5, 1.5, w - 3, h - 3, 14).line(NAVY, 4)


def spotlight(p):
    """Shines onto the player's step."""
    w, h = p.w, p.h
    p.poly((w * 0.36, 0), (w * 0.64, 0), (w, h), (0, h)).fill(down(h, alpha("#fff6b8", 0.85), alpha("#fff6b8", 0.1)))
    p.rect(w * 0.3, 0, w * 0.4, 8, 3).toy(COAL, width=1.6)


sheet.add("match_bg.png", 574, 286, ladder)
sheet.add("matchlight.png", 52, 130, spotlight)


# Thirty faces.
MOUTHS = ("smile", "grin", "flat", "sad", "open", "tongue")
EYES = ("dot", "wink", "happy", "heart", "cross")


def emoticon(p, n):
    w = p.w
    colour = RED if n == 22 else LEAF if n == 17 else GOLD
    eye, mouth = EYES[n % 5], MOUTHS[n % 6]
    cap = n % 10 == 9  # in uniform
    with p.at(w / 2, w / 2 + cap * 3, w / (112 if cap else 100)):
        p.disc(0, 0, 46).toy(colour, width=5, shine=0.4)
        for s in (-1, 1):
            x = s * 17
            if eye == "heart":
                p.path(f"M{x} 4 C{x - 18} -10 {x - 8} -22 {x} -13 C{x + 8} -22 {x + 18} -10 {x} 4 Z").toy(RED, width=2)
            elif eye == "happy" or (eye == "wink" and s < 0):
                p.path(f"M{x - 9} -6 Q{x} -18 {x + 9} -6").line(INK, 5.5)
            elif eye == "cross":
                p.path(f"M{x - 7} -16 L{x + 7} -4 M{x + 7} -16 L{x - 7} -4").line(INK, 5.5)
            else:
                p.disc(x, -9, 6, 8).fill(INK)
                p.disc(x - 2, -12, 2.2).fill(WHITE)
            p.disc(s * 29, 8, 7, 4.5).fill(alpha(ORANGE, 0.55))
        if mouth in ("smile", "tongue"):
            p.arc(0, 8, 18, 15, 165).line(INK, 5.5)
            if mouth == "tongue":
                p.path("M2 26 H18 V32 Q10 44 2 32 Z").toy(ROSE, width=3)
        elif mouth == "grin":
            p.path("M-22 10 H22 Q18 34 0 34 Q-18 34 -22 10 Z").toy(WHITE, width=4.5, shade=0.05)
        elif mouth == "flat":
            p.path("M-15 22 H15").line(INK, 5.5)
        elif mouth == "sad":
            p.arc(0, 34, 16, 205, 335).line(INK, 5.5)
            if n % 4 == 3:
                p.path("M26 2 Q34 16 26 20 Q18 16 26 2 Z").toy(SKY, width=2.5)
        else:
            p.disc(0, 22, 10, 12).toy("#8a2f2a", width=4)
        if cap:
            p.path("M-42 -22 Q-46 -52 0 -54 Q46 -52 42 -22 Q0 -34 -42 -22 Z").toy(BLUE, width=4)
            p.star(0, -40, 9).fill(GOLD)


for n in range(1, 31):
    sheet.add(f"emj_{n:02}.png", 45, 45, emoticon, n)


def face_key(p):
    key(p, "gold", 12)
    with p.at(8, 6):
        q = Pen(36, 36)
        emoticon(q, 10)
        p.put(q)


sheet.states("emj", 52, 50, face_key, states="up down")


# Rooms of the museum and of the achievements, as wide as a cell.
ROOMS = ((1, 13), (25, 37), (49, 61), (71, 82))


def room(p, k, museum):
    card(p, "blue" if museum else "gold", 40)
    w, h = p.w - 20, p.h - 54
    p.rect(8, 8, w, h, 8)
    with p.clip():
        p.c.new_path()
        wall = ("#7c5a8a", "#4a6fa8", "#3f8a86", "#a8643c")[k - 1]
        p.rect(0, 0, p.w, p.h).fill(down(h, light(wall, 0.35), wall))
        for x in range(26, int(w), 62):
            p.rect(x, 10, 8, h).fill(alpha(WHITE, 0.16))
        p.rect(0, h - 8, p.w, 30).fill(down(30, "#e3cfa8", "#b99a6a", y=h - 8))
        types = {t.id: t for t in train_types()}
        for i, number in enumerate(ROOMS[k - 1]):
            t = types[number]
            q = Pen(Layout(t).width, HEIGHT)
            locomotive(q, t)
            with p.at(16 + i * 84, h - 62 + i * 14, 0.36):
                p.put(q)
        draw_icon(p, "museum" if museum else "medal", w - 12, 32, 38)
    p.rect(8, 8, w, h, 8).line(INK, 2.5)


for k in range(1, 5):
    sheet.add(f"museum_room_{k}.png", 268, 147, room, k, True)
    sheet.add(f"achieve_room_{k}.png", 268, 147, room, k, False)
