"""The start screen: a train that arrives before moving hills, the logo, the first buttons and the agreement."""
from land import *
from panels import badge, key, key_face, paper, field, tick

scene = Sheet("loading_01")   # dropped with 02 and 04 when the game starts
strips = Sheet("loading_02")
stays = Sheet("loading_03")   # also needed later
start = Sheet("loading_04")

WIDE = 1200


def start_sky(p):
    sky(p)
    x, y = p.w * 0.78, p.h * 0.42
    p.disc(x, y, 330).fill(glow(x, y, 330, alpha("#fff6cf", 0.85), alpha("#fff0b8", 0.25), alpha(WHITE, 0)))
    for i in range(16):
        a = i * math.pi / 8
        p.poly((x, y), (x + 1200 * math.cos(a), y + 1200 * math.sin(a)), (x + 1200 * math.cos(a + 0.16), y + 1200 * math.sin(a + 0.16))).fill(alpha(WHITE, 0.05))


scene.add("tiankong.jpg", 1000, 768, start_sky)
for i, (w, h) in enumerate(((190, 84), (150, 62), (110, 46), (84, 34))):
    scene.add(f"yun{i + 1}.png", w, h, cloud, i)


def mountains(p):
    base = p.h
    peaks(p, base, 3, "#7fb0dc", 170, 8)
    peaks(p, base, 8, "#67a3c8", 110, 11)
    ridge(p, wave(p.w, 5, 54), base - 30, down(110, "#8fcf8a", "#5aa870", y=base - 100), "#4b9468", 2)
    line = wave(p.w, 5, 54)
    for x, s in ((190, 62), (840, 74)):
        repeat(p, lambda x: pagoda(p, x, base - 26 - line(x % p.w), s), x)
    d = dice("wood")
    for _ in range(34):
        x = d.uniform(0, p.w)
        s, k = d.uniform(22, 36), d.choice((0, 1, 1, 2))
        repeat(p, lambda x: tree(p, x, base - 24 - line(x % p.w), s, k, mix("#4f9f62", "#7fbf7a", s / 36 - 0.4)), x)
    ridge(p, wave(p.w, 11, 34), base - 4, down(60, "#86cf62", "#5cb04e", y=base - 40), "#3f8f4a", 2.5)
    line2 = wave(p.w, 11, 34)
    for i, x in enumerate((60, 130, 480, 545, 610, 1020)):
        repeat(p, lambda x: house(p, x, base - 2 - line2(x % p.w), 38, (CREAM, PAPER, SAND)[i % 3], (RED, ORANGE, TEAL)[i % 3]), x)


def near_trees(p):
    base = p.h
    d = dice("near")
    ridge(p, wave(p.w, 21, 20), base - 6, down(30, "#7ecb55", "#4da348", y=base - 26), "#37803f", 2.5)
    spots = sorted((d.uniform(0, p.w), d.choice((0, 0, 1, 2)), d.uniform(62, 104)) for _ in range(17))
    for x, k, s in spots:
        repeat(p, lambda x: tree(p, x, base - 6, s, k), x)
    for _ in range(18):
        x, s, f = d.uniform(0, p.w), d.uniform(28, 46), d.choice((None, None, ROSE, CREAM))
        repeat(p, lambda x: bush(p, x, base, s, flower=f), x)


def embankment(p):
    track(p, 3, 24)
    y = 32
    p.rect(0, y, p.w, p.h - y).fill(down(p.h - y, "#8ed758", "#58b048", "#3f9142", y=y))
    d = dice("meadow")
    for _ in range(70):
        x, yy, s = d.uniform(0, p.w), d.uniform(y + 4, p.h), d.uniform(20, 60)
        repeat(p, lambda x: p.disc(x, yy, s, 2.5).fill(alpha(light("#7fd058", 0.3), 0.35)), x)
    grass(p, y + 5, 1, "#58b048", 12)
    for _ in range(60):
        x, yy, c = d.uniform(0, p.w), d.uniform(y + 8, p.h - 4), d.choice((WHITE, GOLD, ROSE))
        repeat(p, lambda x: (p.disc(x, yy, 3.2).fill(c), p.disc(x, yy, 1.2).fill(AMBER)), x)


def foreground(p):
    d = dice("front")
    for i in range(10):
        x, s, f = (i + d.uniform(0.1, 0.9)) * p.w / 10, d.uniform(44, 84), d.choice((ROSE, GOLD, None))
        repeat(p, lambda x: bush(p, x, p.h + 16, s, "#3f9a4a", f), x)
    grass(p, p.h + 2, 7, "#2f8744", 34, 7)
    p.rect(0, 0, p.w, p.h).fill(down(p.h, alpha(BARK, 0), alpha(NAVY, 0.6)))  # below the notices


strips.add("shan.png", WIDE, 220, mountains)
strips.add("caocong.png", WIDE, 116, near_trees)
strips.add("diba2.png", WIDE, 102, embankment)
strips.add("qianjing.png", WIDE, 58, foreground)


def face(p, x, y, s, hair, shirt, turn=0):
    """A passenger at a window."""
    with p.at(x, y, s / 20, turn):
        p.path("M-12 20 Q-12 8 0 8 Q12 8 12 20 Z").fill(shirt)
        p.disc(0, 0, 9.5).fill(SKIN, keep=True).line(INK, 1.4)
        p.path("M-10 0 Q-11 -12 0 -12 Q11 -12 10 0 Q4 -7 -10 0 Z").fill(hair)
        p.disc(-3.5, 1.5, 1.2).disc(3, 1.5, 1.2).fill(INK)
        p.arc(-0.4, 3.2, 2.8, 20, 160).line(INK, 1)


def green_train(p, wheels=False):
    """The green railcar of the start screen; its bogies are animations of their own."""
    w, h = p.w, p.h
    p.rect(26, h - 24, w - 52, 14, 3).toy(COAL, width=2.5)
    p.path(f"M{w - 8} {h - 18} H16 Q4 {h - 20} 6 {h - 40} L14 44 Q18 22 44 20 H{w - 8} Z").toy("#3d9a4c", width=3.5, shine=0.35)
    p.path(f"M7 {h - 44} H{w - 8} V{h - 34} H6 Z").fill(GOLD)
    p.path(f"M8 {h - 49} H{w - 8}").line(GOLD, 2)
    p.path(f"M40 20 Q44 9 62 9 H{w - 16} Q{w - 8} 9 {w - 8} 20 Z").toy("#cfd9e2", width=3)
    for x in (110, 190, 268):
        p.rect(x, 3, 34, 8, 3).toy(STEEL, width=2.5)
    p.path("M20 50 L25 33 Q27 28 36 28 H54 V52 H20 Z").fill(down(24, ICE, "#a9d8f5", y=28), keep=True).line(INK, 3)
    face(p, 41, 44, 13, NAVY, BLUE)
    p.rect(62, 28, 22, 52, 3).toy("#348742", width=2.5)
    p.rect(66, 33, 14, 18, 2).fill(ICE, keep=True).line(INK, 2)
    people = ((COAL, RED), (BARK, GOLD), (COAL, SKY), (AMBER, PURPLE), (BARK, ORANGE), (COAL, ROSE))
    for i in range(6):
        x = 94 + i * 38
        p.rect(x, 29, 30, 25, 4).fill(down(25, "#fff8dc", "#ffe9a8", y=29))
        p.rect(x, 29, 30, 25, 4)
        with p.clip():
            face(p, x + 15, 44, 14, *people[i], turn=(-6, 5, 0, 8, -4, 3)[i])
        p.rect(x, 29, 30, 25, 4).line(INK, 2.5)
    p.disc(15, h - 54, 6).fill(glow(15, h - 54, 6, WHITE, GOLD), keep=True).line(INK, 2.5)
    p.path(f"M4 {h - 20} L-2 {h - 8} H26 V{h - 20} Z").toy(RED, width=2.5)
    p.text("神州号", w * 0.6, h - 26, 13, CREAM)
    p.path(f"M48 23 H{w - 14}").line(alpha(WHITE, 0.5), 3)


def bogie(p, k):
    """Two turning wheels in their frame."""
    w, h = p.w, p.h
    for x in (w * 0.26, w * 0.74):
        with p.at(x, h / 2, turn=-k * 15):
            wheel(p, 0, 0, h / 2 - 1)
    p.rect(w * 0.08, h / 2 - 5, w * 0.84, 7, 3).toy(SLATE, width=2)
    for x in (w * 0.26, w * 0.74):
        p.disc(x, h / 2, 4).fill(GOLD, keep=True).line(INK, 1.5)


strips.add("lvpi1.png", 336, 116, green_train)
for k in range(4):
    strips.add(f"lvpi_{k + 1:04}.png", 92, 30, bogie, k)


def bird(p, k, colour):
    """Flies left; its wings beat."""
    w, h = p.w, p.h
    up = math.cos(k / 6 * 2 * math.pi)
    with p.at(w / 2, h / 2 + 6, w / 112):
        p.path(f"M2 -2 Q20 {-16 - 30 * up} 34 {-8 - 40 * up} Q30 {-2 - 14 * up} 16 6 Z").toy(dark(colour, 0.25), width=3)
        p.path("M-40 -4 Q-26 -18 -8 -12 Q16 -10 44 4 L32 10 Q6 22 -16 12 Q-30 8 -40 -4 Z").toy(colour, width=3)
        p.path("M-14 12 Q2 18 20 10 Q4 6 -14 12 Z").fill(alpha(WHITE, 0.8))
        p.path(f"M-8 0 Q2 {-14 - 34 * up} 20 {-4 - 50 * up} Q24 {2 - 18 * up} 12 6 Z").toy(light(colour, 0.15), width=3)
        p.poly((-38, -8), (-52, -3), (-37, 1)).toy(AMBER, width=2.5)
        p.disc(-28, -7, 3.2).fill(INK)


for k in range(6):
    strips.add(f"bird1_{k + 1:04}.png", 76, 84, bird, k, SKY)
    strips.add(f"bird2_{k + 1:04}.png", 62, 68, bird, k, ORANGE)


def logo(p):
    """The name on a winged wheel."""
    w, h = p.w, p.h
    x, y = w / 2, h * 0.4
    for flip in (False, True):
        with p.at(x, y, flip=flip):
            for i in range(5):
                tip, top = 262 - i * 34, -8 - i * 17
                p.path(f"M60 40 Q{tip * 0.62} {top + 66} {tip} {top} Q{tip * 0.62} {top + 22} 50 {8 - i * 8} Z").toy((BLUE, SKY, "#8fd2f8", ICE, WHITE)[i], width=4)
    wheel(p, x, y - 4, 100, "#c8402f", GOLD)
    p.disc(x, y - 4, 100).line(INK, 6)
    p.disc(x, y - 4, 88).line(GOLD, 5)
    p.path(f"M26 {h * 0.52} Q{x} {h * 0.38} {w - 26} {h * 0.52} V{h * 0.88} Q{x} {h * 0.74} 26 {h * 0.88} Z")
    p.fill(down(h * 0.45, "#ff7a4d", "#dd3f2d", "#b02a22", y=h * 0.42), keep=True).line(INK, 12, keep=True).line(GOLD, 5)
    for i, c in enumerate("万里铁路"):
        t = i - 1.5
        with p.at(x + t * 104, h * 0.645 + abs(t) ** 2 * 5.2, turn=t * 3.6):
            p.text(c, 0, 5, 92, "#5c120c", "#5c120c", 9)
            p.text(c, 0, 0, 92, INK, INK, 7)
            p.text(c, 0, 0, 92, WHITE, "#fff2b8", 2)
            p.c.select_font_face(FONT, 0, 1)
            p.text(c, 0, 0, 92, down(92, WHITE, "#ffe680", GOLD, y=-88))
    p.rect(x - 108, h * 0.865, 216, 30, 15).toy(NAVY, width=3)
    p.text("连  接  每  一  座  城", x, h * 0.865 + 14, 15, CREAM)


def start_key(p, on):
    w, h = p.w, p.h
    with p.at(w / 2, h / 2, 0.96 if on else 1), p.at(-w / 2, -h / 2):
        p.rect(6, 10, w - 12, h - 12, h / 2).fill(alpha("#04142e", 0.35))
        key_face(p, 4, 2, w - 8, h - 10, "gold", h / 2 - 6)
        draw_icon(p, "loco", 56, h / 2 - 5, 52)
        p.text("开始游戏", w / 2 + 26, h / 2 - 5, 34, WHITE, "#8a4a0c", 3.5)
        if on:
            p.rect(4, 2, w - 8, h - 10, h / 2 - 6).fill(alpha("#7a3c00", 0.18))


start.add("logo.png", 560, 330, logo)
start.add("lan1.png", 268, 84, start_key, False)
start.add("lan2.png", 268, 84, start_key, True)
start.states("zhengcexieyi", 96, 100, badge, "book", "政策协议", states="up down")
start.states("fangwenluntan", 96, 100, badge, "forum", "访问论坛", states="up down")
stays.states("accountLogin", 230, 18, lambda p: p.rect(0, 0, p.w, p.h).fill(alpha(WHITE, 0.02)), states="up down")


def ticked(p, on):
    p.rect(3, 4, p.w - 6, p.h - 7, 7).fill(PAPER, keep=True).line("#245a94", 3)
    if on:
        tick(p, p.w / 2, p.h / 2 - 1, 22, GREEN, 5)


def worded(p, text, look, size=22):
    key(p, look)
    p.text(text, p.w / 2, p.h / 2 - 2, size, WHITE, INK, 2)


stays.add("checkbox0.png", 36, 36, ticked, False)
stays.add("checkbox1.png", 36, 36, ticked, True)
for base, text, size in (("zcxy_yhxy", "用户协议", 20), ("zcxy_yszc", "隐私保护指引", 18), ("zcxy_etys", "儿童隐私", 20)):
    stays.states(base, 132, 46, worded, text, "blue", size, states="1 2", gap="")
stays.states("quedingxieyi", 150, 54, worded, "确 定", "gold", 26)
stays.states("jujuexieyi", 150, 54, worded, "拒 绝", "blue", 26)
stays.add("shiming_bg.png", 60, 60, lambda p: paper(p, 0, 0, 60, 60, 13, CREAM, "#a8763a"))
stays.add("shurukuang0.jpg", 372, 34, field)


def connecting(p):
    """Behind the train of the reconnect screen: soft light in a pale blue, and the name above the train."""
    x, y = p.w / 2, p.h / 2
    with p.at(x, y):
        p.c.scale(1, 0.34)
        p.disc(0, 0, x).fill(glow(0, 0, x, alpha(WHITE, 0.95), alpha("#bfe4fb", 0.75), alpha("#8fcdf5", 0)))
    with p.at(x - 112, 6, 0.4):
        q = Pen(560, 330)
        logo(q)
        p.put(q)


def small_train(p):
    green_train(p)
    for x in (96, 238):
        q = Pen(92, 30)
        bogie(q, 0)
        p.put(q, x - 46, p.h - 22)


def lamp(p):
    p.disc(p.w / 2, p.h / 2, p.w / 2).fill(glow(p.w / 2, p.h / 2, p.w / 2, WHITE, alpha(GOLD, 0.9), alpha(GOLD, 0)))


stays.add("baiguang_danlanbeijing.png", 640, 310, connecting)
stays.add("lvpi1_info.png", 334, 116, small_train)
stays.add("lvpi_info_0001.png", 26, 26, lamp)

ANIMATIONS = {"lvpi_": (4, 0.06), "bird1_": (6, 0.09), "bird2_": (6, 0.08)}
