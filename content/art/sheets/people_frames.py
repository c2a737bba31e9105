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
    figure(p, who, wink=k == 3, arm=0.8 * (k == 2), foot=7, size=0.82)


crowd.add("zhongzhuan.png", 21, 21, transit)
crew.add("seat.png", 40, 52, seat)
for k in range(4):
    crew.add(f"shiji_{k + 1:04}.png", 51, 80, driver, k)
ANIMATIONS["shiji_"] = (4, 0.5)
for n in range(1, CAPTAINS + 1):
    crew.add(f"captain_{n}.png", 51, 80, lambda p, n=n: figure(p, captain(n), foot=7, size=0.82))
for n in range(1, 24):
    crew.add(f"sj_{n}.jpg", 96, 96, portrait, n)
