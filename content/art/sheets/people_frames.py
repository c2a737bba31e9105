"""Passengers and boxes of the stations, captains, drivers, and the heads of players."""
from goods import *

crowd = Sheet("rgba4444_001")
crew = Sheet("rgba4444_002")
ANIMATIONS = {}

for number, is_passenger, a, b, look in goods_types():
    if not is_passenger:
        crowd.add(f"c_{number}_stay.png", *BOX, cargo, look, a, b)
        continue
    who = Person(number, a, b, look)
    for act, delay in ACTS.items():
        name = f"p_{number}_{act}"
        ANIMATIONS[name] = (FRAMES, delay)
        for k in range(FRAMES):
            crowd.add(f"{name}{k + 1:04}.png", *(JUMP if act == "jump" else FIGURE), passenger, who, act, k)


def transit(p):
    p.disc(10.5, 10.5, 9).toy(ORANGE, WHITE, 2)
    p.text("转", 10.5, 10.5, 12, WHITE)


def seat(p):
    """Its cushion lies where one's feet are, 48 px below the top."""
    p.rect(6, 8, 28, 30, 7).toy("#3a79c4", width=2.5)
    p.rect(10, 12, 20, 14, 4).fill(alpha(WHITE, 0.25))
    p.rect(3, 32, 34, 10, 5).toy("#5a9be0", width=2.5)
    p.path("M8 42 V49 M32 42 V49").line(COAL, 4)


def driver(p, k):
    """The man who drives while no captain is on board."""
    who = Person("driver", "#5a7fae", GOLD, "captain")
    figure(p, who, wink=k == 3, arm=k == 2, foot=7, size=0.82)


crowd.add("zhongzhuan.png", 21, 21, transit)
crew.add("seat.png", 40, 52, seat)
for k in range(4):
    crew.add(f"shiji_{k + 1:04}.png", 51, 80, driver, k)
ANIMATIONS["shiji_"] = (4, 0.5)
for n in range(1, CAPTAINS + 1):
    crew.add(f"captain_{n}.png", 51, 80, lambda p, n=n: figure(p, captain(n), foot=7, size=0.82))
for n in range(1, 24):
    crew.add(f"sj_{n}.jpg", 96, 96, portrait, n)


def guide(p, who):
    """Leads through the tutorial; stands before a message box."""
    p.shadow(p.w / 2, p.h - 8, 70, 9, 0.4)
    figure(p, who, arm=0.85, foot=8, size=2.9)


for n, (coat, trim, look) in enumerate(((BLUE, GOLD, "captain"), (ORANGE, NAVY, "suit"), (GREEN, CREAM, "hat")), 1):
    who = Person(("guide", n), coat, trim, look)
    who.woman = n != 3
    crew.add(f"npc_person000{n}.png", 190, 286, guide, who)

SAME_CITY = 20


def same_city(p, k):
    """A ticket springs up, shines and fades over someone who is bound for the train's own city."""
    t = k / (SAME_CITY - 1)
    size = min(1, 0.2 + t * 4) * (1.15 if 0.25 < t < 0.4 else 1)
    fade = 1 if t < 0.7 else (1 - t) / 0.3
    q = Pen(p.w, p.h)
    with q.at(q.w / 2, q.h - 26 - 22 * min(1, t * 3), size, -8):
        if 0.2 < t:
            q.disc(0, 0, 38).fill(glow(0, 0, 38, alpha("#fff3a8", 0.9), alpha("#fff3a8", 0)))
        q.path("M-32 -17 H32 V-6 C25 -6 25 6 32 6 V17 H-32 V6 C-25 6 -25 -6 -32 -6 Z").toy(GOLD, width=3)
        q.text("同城", 0, 0, 20, RED, CREAM, 2)
    p.put(q, 0, 0, fade)


for k in range(SAME_CITY):
    crowd.add(f"ticket_same_city{k + 1:04}.png", 84, 84, same_city, k)
ANIMATIONS["ticket_same_city"] = (SAME_CITY, 0.03)
