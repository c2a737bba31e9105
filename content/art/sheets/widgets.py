"""The widget kit's frames: button looks, tabs, boxes, input fields, dialog frames and list cells."""
from panels import *

kit = Sheet("rgba8888_001")

# Keys that carry a text of the screen.
for base, w, h, look in (
        ("a_rectanglebluebutton", 118, 50, "blue"), ("b_rectanglebluebutton", 110, 50, "blue"),
        ("b_rectangleyellowbutton", 110, 50, "gold"), ("chongzhi", 110, 50, "orange"),
        ("fanhuichezhan", 106, 106, "blue"), ("zooout_squareblue", 74, 74, "blue"),
        ("btn_ico_littlebtn", 56, 54, "blue"), ("upgrade_yellow", 76, 74, "gold"), ("gj_go", 66, 64, "green"),
        ("a_goumai", 84, 40, "gold"), ("sold", 84, 40, "blue"), ("restart", 84, 40, "green"), ("upgrade", 96, 42, "blue"),
        ("jiashuui_b", 108, 44, "orange")):
    kit.states(base, w, h, key, look)


def close(p):
    key(p, "red", 17)
    p.path("M18 17 L37 35 M37 17 L18 35").line(dark(RED, 0.6), 12, keep=True).line(WHITE, 7)


def plus(p):
    key(p, "orange", 10)
    p.path(f"M{p.w / 2} 9 V{p.h - 13} M9 {p.h / 2 - 2} H{p.w - 9}").line(dark(ORANGE, 0.6), 8, keep=True).line(WHITE, 5)


kit.states("close", 55, 55, close)
kit.states("dianlianglittleorangebutton", 34, 34, plus)
kit.states("arrow2", 44, 76, side_arrow)
kit.states("arrow1", 52, 96, side_arrow, "blue")

for name, w in (("topitem", 92), ("topitem_s", 68)):
    kit.add(name + "_nor.png", w, 46, tab, "#1c62b4", NAVY)
    kit.add(name + "_pushed.png", w, 46, tab, GOLD, "#8a5a0c")


def radio(p, on):
    p.rect(2, 2, p.w - 4, p.h - 4, p.h / 2).toy(GOLD if on else BLUE, width=3)


kit.add("radio_1.png", 92, 38, radio, False)
kit.add("radio_2.png", 92, 38, radio, True)


def check_box(p, on):
    p.rect(3, 4, p.w - 6, p.h - 7, 7).fill(down(p.h, "#cfe3f3", PAPER), keep=True).line("#245a94", 3)
    if on:
        tick(p, p.w / 2, p.h / 2 - 1, p.w * 0.62, GREEN, p.w * 0.15)


kit.add("set_up_fuxuan_frame.png", 36, 36, check_box, False)
kit.add("set_up_fuxuan.png", 36, 36, check_box, True)


def count_badge(p):
    p.disc(p.w / 2, p.h / 2, p.w / 2 - 2.5).toy(RED, WHITE, 2.5)


kit.add("hongquan.png", 34, 34, count_badge)

# Dialog frames.
kit.add("background.png", 690, 604, dialog)
kit.add("background_1.png", 584, 368, lambda p: paper(p, 0, 0, p.w, p.h, 14))
kit.add("background_bg.png", 60, 60, lambda p: paper(p, 0, 0, p.w, p.h, 13))
kit.add("innerBg.png", 40, 40, lambda p: flat(p, "#dcedfa", "#7fb2dc", 2, 8))
kit.add("watermark.png", 190, 190, imprint, "loco", 95, 95, 186, 0.08)  # of pages of text
kit.add("award_row.png", 40, 40, lambda p: plate(p, "#2a74c4", r=9))
kit.add("na_bg.png", 60, 60, lambda p: paper(p, 0, 0, p.w, p.h, 12, "#eaf5fd"))
kit.add("msgboxbg.png", 520, 282, message)
kit.add("msgboxguide.png", 520, 282, message, False)
kit.add("set_up_bg.png", 400, 334, small_box)
kit.add("input_bg.png", 220, 34, field)
kit.add("shurukuang.jpg", 260, 34, field)

# Cells and pop-ups.
kit.add("traingaragecellmarket1.png", 268, 147, card, "blue", 40)
kit.add("trainshopcard_garage.png", 268, 132, card, "blue", 38)
kit.add("trainshopcard_market.png", 268, 147, card, "gold", 40)
kit.add("trainshopcard_garage_btn.png", 92, 40, lambda p: key(p, "pale"))
kit.add("trainlist_empty_bg.png", 268, 132, unbought)
kit.add("rank_black_card.png", 268, 91, card)
kit.add("rank_card.png", 268, 91, card, "gold")
kit.add("companytask_blue_bar.png", 274, 87, card)
kit.add("companytask_green_bar.png", 274, 87, card, "green")


def train_sheet(p):
    """Behind a train type's figures; its captions stand left of them."""
    paper(p, 0, 0, p.w, p.h, 14, CREAM, "#a8763a")
    h = p.h
    for y in (321, 263, 232, 202, 170, 138, 108, 77, 45):
        p.path(f"M14 {h - y} H{p.w - 14}").line(alpha(WOOD, 0.28), 1.5)
    for text, x, y in (("国家", 14, 337), ("车型", 14, 304), ("客位", 66, 248), ("货位", 182, 248), ("舒适", 66, 217), ("进化", 182, 217),
                       ("速度", 66, 187), ("距离", 182, 187), ("重量", 66, 154), ("动力", 182, 154), ("强化车厢", 66, 122),
                       ("强化", 14, 93), ("贸易", 14, 61), ("货类", 14, 28)):
        p.text(text, x, h - y, 18, "#8a4f1c", align=0)
    for i, y in enumerate((248, 217, 187, 154, 122)):
        draw_icon(p, ("captain", "exp", "gauge", "box", "trains")[i], 38, h - y, 26)


def building_sheet(p):
    """Behind a building's figures."""
    paper(p, 0, 0, p.w, p.h, 14, CREAM, "#a8763a")
    h = p.h
    draw_icon(p, "prosperity", 52, h - 202, 60)
    p.text("最多建造", 98, h - 172, 18, "#8a4f1c", align=0)
    p.path(f"M14 {h - 148} H{p.w - 14}").line(alpha(WOOD, 0.35), 1.5)
    p.text("满级效果", 14, h - 128, 18, "#8a4f1c", align=0)


kit.add("shuxing.png", 330, 364, train_sheet)
kit.add("shuxing_build.png", 302, 254, building_sheet)


def speaker_hint(p, on=False):
    p.disc(p.w / 2, p.h / 2, p.w / 2 - 3).toy(BLUE if on else SKY, width=3)
    p.text("?", p.w / 2, p.h / 2 + 1, p.h * 0.62, WHITE, INK, 2)


kit.add("guide_uip.png", 44, 44, speaker_hint)
kit.add("guide_down.png", 44, 44, speaker_hint, True)
kit.add("set_up_icon.png", 60, 60, lambda p: draw_icon(p, "gear", 30, 30, 58))
kit.add("train_icon.png", 60, 60, lambda p: draw_icon(p, "loco", 30, 30, 58))
kit.add("trainpart_icon.png", 60, 60, lambda p: draw_icon(p, "part", 30, 30, 58))

# Money, in the sizes that the slots and rows count with.
for name, size, pic in (("jingbidonghua", 44, "gold"), ("diangjuandonghua", 44, "token"), ("56baoshi", 42, "gem"), ("crystal", 62, "crystal"),
                        ("emerald", 40, "emerald"), ("diangjuanicon", 40, "token"), ("coupon", 62, "coupon"), ("experience_star", 46, "exp"),
                        ("small_experience_star", 30, "exp"), ("40dcb", 40, "battery"), ("dcl", 48, "battery"), ("lianyunbi", 44, "coin"),
                        ("na_BuildReward", 46, "blueprint"), ("na_CarriageReward", 46, "trainprint"), ("honour", 40, "union")):
    kit.add(name + ".png", size, size, lambda p, n=pic: draw_icon(p, n, p.w / 2, p.h / 2, p.w - 2))

for name, colour in (("1_green_quality", GREEN), ("2_blue_quality", SKY), ("3_purple_quality", PURPLE), ("4_yellow_quality", GOLD)):
    kit.add(name + ".png", 30, 30, lambda p, c=colour: _gem_dot(p, c))


def _gem_dot(p, colour):
    p.poly((15, 2), (28, 15), (15, 28), (2, 15)).toy(colour, width=2.5, shine=0.5)
    p.poly((15, 6), (22, 13), (15, 15), (8, 13)).fill(alpha(WHITE, 0.5))


def equipment_part(p, kind):
    """Engine, brake and body of the zone trains, 100 wide around (0, 0)."""
    if kind == 1:
        p.rect(-30, -18, 60, 44, 8).toy(ORANGE, width=4)
        for x in (-18, 0, 18):
            p.rect(x - 6, -30, 12, 18, 3).toy(STEEL, width=3)
        wheel(p, 0, 8, 15)
    elif kind == 2:
        wheel(p, -4, 2, 30)
        p.arc(-4, 2, 30, -60, 20).line(INK, 22, keep=True).line(RED, 14)
    else:
        p.rect(-38, -24, 76, 42, 7).toy(GREEN, width=4)
        for x in (-20, 0, 20):
            p.path(f"M{x} -16 V10").line(alpha(INK, 0.45), 3)
        for x in (-22, 22):
            wheel(p, x, 22, 11)


def equipment(p, kind):
    card(p, "blue", r=10)
    with p.at(p.w / 2, p.h / 2, p.w / 100):
        equipment_part(p, kind)


for k in (1, 2, 3):
    kit.add(f"TrainAccessory{k}.png", 70, 70, equipment, k)


def seal(p, text="已完成"):
    stamp(p, text)


kit.add("tuzhang.png", 110, 80, seal)
kit.add("experience_background.png", 420, 32, lambda p: plate(p, "#27527f"))
kit.add("progress.png", 420, 32, lambda p: (p.rect(5, 5, p.w - 10, p.h - 10, 11).toy(GREEN, width=0, shine=0.45), p.rect(12, 8, p.w - 24, 6, 3).fill(alpha(WHITE, 0.45))))


def alarm(p, k):
    """A signal whose lamp blinks, for boxes that say that something went wrong."""
    p.rect(27, 38, 8, 20, 2).toy(STEEL, width=2.5)
    p.rect(14, 4, 34, 44, 12).toy(COAL, width=2.5)
    for i, c in ((0, RED), (1, GOLD)):
        on = (k % 2 == i)
        if on:
            p.disc(31, 16 + i * 19, 16).fill(glow(31, 16 + i * 19, 16, alpha(c, 0.8), alpha(c, 0)))
        p.disc(31, 16 + i * 19, 7.5).toy(c if on else dark(c, 0.55), width=2)


def sparkle(p, k):
    """Little lights over a train on offer."""
    d = dice("sparkle")
    for i in range(14):
        x, y = d.uniform(10, p.w - 10), d.uniform(8, p.h - 8)
        s = max(0, math.sin((k / 8 + i / 5) * 2 * math.pi)) * d.uniform(5, 10)
        if s > 1:
            p.star(x, y, s, 4, 0.22).fill(alpha("#fff8c8", 0.95))


for k in range(4):
    kit.add(f"error_prompt{k + 1:04}.png", 62, 84, alarm, k)
for k in range(8):
    kit.add(f"marketstar{k + 1:04}.png", 244, 92, sparkle, k)

ANIMATIONS = {"error_prompt": (4, 0.25), "marketstar": (8, 0.14)}
