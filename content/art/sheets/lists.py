"""The property lists beside the pictures: animations, design resolutions, and where things stand on trains."""
import os

import catalogue
import goods
import rolling
import tables
from atlas import plist

# Height above the screen's foot of the rails and of a train picture's origin, in the station and on the way.
PLACES = {"stop": (166, 179), "run": (180, 175)}
MAP = 27200, 11100  # the stations' own coordinates
FEET = rolling.HEIGHT - rolling.FLOOR


def animations(loading):
    return {name: {"frames": [catalogue.frame(name, k) for k in range(count)], "delay": delay, "loops": 1}
            for name, (count, delay) in catalogue.animations(loading).items()}


def point(x, y):
    """Points count from the origin, y down."""
    return f"{{{round(x)},{round(y)}}}"


def trains():
    train, carriage = {}, {}
    for t in rolling.train_types():
        plan = rolling.Layout(t)
        left = -plan.width / 2
        for action, (rail, origin) in PLACES.items():
            top = origin - rail - rolling.HEIGHT
            feet = origin - rail - FEET
            lamp = rolling.lamp_place(t)
            entry = {"body": point(left, top), "driver": point(left + plan.driver, feet),
                     "passenger": [point(left + x, feet) for x in plan.passengers],
                     "cargo": [point(left + x, feet) for x in plan.cargo],
                     "small_light": [point(left + lamp[0] - 18, top + lamp[1] - 18)]}
            chimney, coupled = rolling.chimney_place(t), t.family in ("steam", "theme")
            foot = top + rolling.HEIGHT + 2
            if action == "run":
                entry["big_light"] = [point(left + lamp[0] - 142, top + lamp[1] - 35)]
                entry["ani"] = {"wheels": [point(left + x - 42, foot - 38) for x in rolling.wheel_places(t)]}
                if coupled:
                    entry["ani"]["driving"] = [point(left + 50, foot - 54)]
                if chimney:
                    entry["ani"]["smoke"] = [point(left + chimney[0] - 10, top + chimney[1] - 78)]
            elif coupled:
                entry["ani"] = {"steam": [point(left + chimney[0] - 22, top + chimney[1] - 84)]}
            train[f"t_{t.id}_{action}"] = entry
            if action == "stop":
                people, boxes = rolling.Layout.carriage(t)
                middle = rolling.CARRIAGE / 2
                carriage[f"x_{t.id}"] = {"body": point(0, top), "passenger": [point(x - middle, feet) for x in people],
                                         "cargo": [point(x - middle, feet) for x in boxes]}
    for action in PLACES:
        train[f"t_607_{action}"] = train[f"t_1_{action}"]  # the stand-in's
    return train, carriage


def figures():
    def feet(size):
        return point(-size[0] / 2, -size[1])
    out = {}
    for number, is_passenger, *_ in goods.goods_types():
        if is_passenger:
            out.update({f"p_{number}_{act}": feet(goods.JUMP if act == "jump" else goods.FIGURE) for act in goods.ACTS})
        else:
            out[f"c_{number}_stay"] = feet(goods.BOX)
    return out


def provinces():
    """Each province's place on a screen that shows the whole map."""
    rows = tables.tables()["ProvinceNear"]
    return {"map": {f"province{row.id}": f"{point(row.x * 960 / MAP[0], row.y * 640 / MAP[1])}_{row.id}" for row in rows}}


def build(assets):
    lists = {"ani_loading": animations(True), "ani": animations(False),
             "resolutions": {}}  # every screen takes the design size of its shape
    train, carriage = trains()
    lists["pos"] = {"train": train, "carriage": carriage, "goods": figures(), "province": provinces()}
    os.makedirs(f"{assets}/ui", exist_ok=True)
    for name, value in lists.items():
        with open(f"{assets}/ui/{name}.plist", "w", encoding="utf8") as f:
            f.write(plist(value))
