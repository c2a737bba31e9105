"""Small people with large heads: passengers, captains, and the portraits of players."""
from icons import *

HAIR = ["#2b2220", "#453024", "#7a4a26", "#1e2430", "#c98a3c", "#a8452c"]
SKINS = [SKIN, "#f7c79c", "#eab88a", "#ffdcbc"]


class Person:
    def __init__(self, seed, coat, trim, look="plain"):
        d = dice("person", seed)
        self.coat, self.trim, self.look = coat, trim, look
        self.skin = d.choice(SKINS)
        self.hair = "#c9ced6" if look == "elder" else d.choice(HAIR)
        self.woman = d.random() < 0.5
        self.style = d.randrange(3)
        self.trousers = dark(coat, 0.5) if look != "coat" else rgb(SLATE)
        self.small = look == "child"


def head(p, who, x, y, r, wink=False, smile=True, turn=-2.2):
    """A face that looks a little to the left; r is half its width."""
    with p.at(x, y, r / 16):
        p.disc(15, 3, 4).toy(who.skin, width=2)
        p.disc(0, 0, 16, 15).fill(down(30, light(who.skin, 0.3), who.skin, y=-15), keep=True).line(INK, 2.2)
        if who.style == 0:
            p.path("M-17 1 Q-20 -18 0 -19 Q20 -18 17 3 Q12 -4 10 -8 Q-4 -2 -17 1 Z").toy(who.hair, width=2.2)
        elif who.style == 1:
            p.path("M-16 -2 Q-20 -20 2 -19 Q20 -17 17 4 Q14 -6 4 -9 Q-8 -11 -16 -2 Z").toy(who.hair, width=2.2)
        else:
            p.path("M-16 -1 Q-17 -14 -8 -18 Q0 -23 8 -18 Q18 -14 17 3 Q13 -6 6 -6 Q0 -10 -5 -6 Q-11 -8 -16 -1 Z").toy(who.hair, width=2.2)
        for ex in (-6 + turn, 5 + turn):
            if wink:
                p.path(f"M{ex - 2.5} 3 H{ex + 2.5}").line(INK, 2)
            else:
                p.disc(ex, 3, 2.1, 2.8).fill(INK)
                p.disc(ex - 0.7, 2, 0.8).fill(WHITE)
        p.disc(-9 + turn / 2, 8, 2.8, 1.8).disc(8 + turn / 2, 8, 2.8, 1.8).fill(alpha(ROSE, 0.6))
        if smile:
            p.arc(-0.5 + turn, 6.5, 3.4, 20, 160).line(INK, 1.7)
        if who.look == "elder":
            if who.woman:
                p.disc(-6 + turn, 3, 4).disc(5 + turn, 3, 4).line(alpha(INK, 0.7), 1.4)
            else:
                p.path("M-14 4 Q-12 9 -2 7 Q8 9 13 4 Q14 19 -1 22 Q-14 19 -14 4 Z").toy(WHITE, alpha(INK, 0.6), 1.5, shade=0.1)
                p.arc(-0.5 + turn, 9, 3, 20, 160).line(INK, 1.7)
        hat(p, who)


def long_hair(p, who, x, y, r):
    """Falls behind the shoulders, so it comes before the body."""
    if who.woman:
        with p.at(x, y, r / 16):
            p.path("M-16 -4 Q-22 18 -17 25 Q0 30 18 25 Q22 18 17 -4 Z").toy(who.hair, width=2.2)


def hat(p, who):
    if who.look == "hat":
        if sum(rgb(who.coat)) > 2.8:  # a cook
            p.path("M-13 -9 V-18 Q-22 -24 -13 -30 Q-4 -38 4 -31 Q16 -34 17 -24 Q18 -18 13 -17 V-9 Z").toy(WHITE, width=2.2, shade=0.12)
        else:
            p.disc(0, -9, 25, 5.5).toy(who.trim, width=2.2)
            p.path("M-13 -10 Q-14 -26 0 -26 Q14 -26 13 -10 Z").toy(who.trim, width=2.2)
            p.path("M-13 -11 Q0 -8 13 -11").line(who.coat, 3)
    elif who.look == "sport":
        p.path("M-16 -6 Q0 -12 17 -5").line(INK, 6.5, keep=True).line(who.coat, 4)
    elif who.look == "child":
        p.path("M-17 -6 Q-16 -21 0 -21 Q17 -21 17 -5 Q0 -12 -17 -6 Z").toy(who.coat, width=2.2)
        p.path("M-17 -6 Q-27 -6 -26 -2 Q-18 -3 -8 -8 Z").toy(who.trim, width=2)
    elif who.look == "captain":
        p.path("M-19 -9 Q-23 -24 0 -26 Q23 -24 19 -9 Z").toy(who.coat, width=2.2)
        p.path("M-18 -10 Q0 -15 18 -10 V-5 Q0 -10 -18 -5 Z").toy(COAL, width=1.8)
        p.path("M-18 -5 Q-26 -3 -24 1 Q-12 -4 2 -7 Z").toy(COAL, width=1.8)
        p.star(-1, -18, 5).fill(GOLD)


HOLDING = "suit", "elder", "camera", "coat"


def body(p, who, step=0, arm=0):
    """Feet at (0, 0); step from -1 to 1 swings the legs, arm from 0 to about 1 lifts an arm."""
    for s, c in ((-1, dark(who.trousers, 0.2)), (1, who.trousers)):
        with p.at(s * 5.5, -22, turn=step * s * 26):
            p.rect(-5, -2, 10, 20, 3).toy(c, width=2)
            p.path("M-9 20 Q-9 15 -3 15 H5.5 V21 H-9 Z").toy(COAL, width=1.8)
    if who.look in ("backpack", "child"):
        p.rect(4, -47, 15, 26, 6).toy(who.trim, width=2.2)
    if who.look == "guitar":
        with p.at(12, -34, turn=28):
            p.rect(-2, -30, 4, 30).toy(WOOD, width=1.8)
            p.disc(0, 4, 10, 8).disc(0, -4, 7, 6).toy(ORANGE, width=2)
    long = who.look == "coat" or (who.woman and who.look in ("plain", "elder"))
    if long:
        p.path("M-11 -46 Q0 -50 11 -46 L15 -13 H-15 Z").toy(who.coat, width=2.4)
    else:
        p.path("M-12 -44 Q-12 -49 0 -49 Q12 -49 12 -44 L13 -20 H-13 Z").toy(who.coat, width=2.4)
    if who.look in ("suit", "captain"):
        p.poly((-6, -48), (5, -48), (-1, -33)).fill(WHITE)
        p.poly((-2, -46), (1, -46), (1.5, -36), (-1, -33), (-3, -36)).fill(who.trim if who.look == "suit" else RED)
    elif who.look == "sport":
        p.text("1", -1, -34, 14, who.trim)
    else:
        p.path("M-11 -29 H11" if not long else "M-1 -46 V-14").line(alpha(who.trim, 0.95), 3.5)
    for s in (-1, 1):
        swing = 8 if s < 0 and (arm or who.look in HOLDING) else 30  # a hand stays within the picture, and in sight
        with p.at(s * 12, -43, turn=(-s * step * swing) + s * -8 + (s < 0) * arm * 130):
            p.rect(-4, -2, 8, 19, 4).toy(dark(who.coat, 0.08), width=2)
            p.disc(0, 18, 4).toy(who.skin, width=1.8)
            if s < 0 and not arm:
                held(p, who)


def held(p, who):
    if who.look == "suit":
        p.rect(-8, 19, 17, 13, 2).toy(WOOD, width=2)
        p.rect(-3, 16, 7, 4, 2).line(INK, 2)
    elif who.look == "elder":
        p.path("M0 16 V42" if not who.woman else "M-8 22 Q0 10 8 22").line(INK, 5, keep=True).line(WOOD, 2.6)
        if who.woman:
            p.path("M-9 22 H9 L6 32 H-6 Z").toy(SAND, width=2)
    elif who.look == "camera":
        p.rect(-9, 13, 17, 12, 3).toy(COAL, width=2)
        p.disc(-1, 19, 4).toy(SKY, width=1.8)
    elif who.look == "coat":
        p.rect(-8, 19, 16, 13, 3).toy(who.trim, width=2)


def figure(p, who, step=0, arm=0, lift=0, wink=False, foot=2, size=0.95):
    """Stands in the middle of the picture's lower edge."""
    s = size * (0.84 if who.small else 1)
    with p.at(p.w / 2, p.h - foot - lift, s):
        long_hair(p, who, -1, -60, 17)
        body(p, who, step, arm)
        head(p, who, -1, -60, 17, wink)


CAPTAINS = 24
COATS = [BLUE, "#27476e", PINE, "#8a2f3a", PURPLE, "#2a7d86", "#b0642a", COAL]


def captain(n):
    who = Person(("captain", n), COATS[n % len(COATS)], GOLD, "captain")
    who.trousers = rgb(COAL)
    return who


def portrait(p, n):
    """A player's head before a coloured ground, in a frame with round corners."""
    d = dice("portrait", n)
    ground = [SKY, LEAF, GOLD, ROSE, PURPLE, TEAL, ORANGE, "#9fc3e8"][n % 8]
    p.rect(2.5, 2.5, p.w - 5, p.h - 5, 17)
    with p.clip():
        p.c.new_path()
        p.rect(0, 0, p.w, p.h).fill(glow(p.w * 0.5, p.h * 0.4, p.w * 0.8, light(ground, 0.6), ground))
        for i in range(8):
            with p.at(p.w / 2, p.h * 0.45, turn=i * 45 + 10):
                p.poly((0, 0), (p.w, -p.w * 0.16), (p.w, p.w * 0.16)).fill(alpha(WHITE, 0.14))
        look = ["captain", "plain", "hat", "sport", "suit", "child", "plain", "elder"][(n * 5) % 8]
        who = Person(("portrait", n), d.choice(COATS[:7] + [RED, ORANGE]), d.choice([GOLD, WHITE, SKY]), look)
        who.woman = n % 2 == 0
        with p.at(p.w / 2, p.h * 0.56, p.w / 60):
            long_hair(p, who, 0, 0, 18)
            p.path("M-24 30 Q-24 13 0 12 Q24 13 24 30 Z").toy(who.coat, width=2.2)
            p.path("M-8 13 Q0 22 8 13").line(who.trim, 4)
            head(p, who, 0, 0, 18, turn=0)
    p.rect(2.5, 2.5, p.w - 5, p.h - 5, 17).line(INK, 4)
