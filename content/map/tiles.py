"""Draws the map of China: tiles.py country FOLDER, then tiles.py far|ROW FOLDER PICTURES for its pictures.

`far` makes the 40 pictures of the whole map seen from afar, a number one row of 68 pictures seen from near.
"""
import pickle
import sys
from pathlib import Path

import numpy as np
from PIL import Image, ImageFilter

sys.dont_write_bytecode = True

import charms  # noqa: E402
import country  # noqa: E402
from country import HEIGHT, STEP, WIDTH, Canvas, H, W  # noqa: E402

COLUMNS, ROWS, NEAR = 68, 20, (400, 555)
FAR_COLUMNS, FAR = 10, (544, 555)
EDGE = 4  # pixels of the small fields around a piece, so that enlarging leaves no seam

GREEN = {0: "#a5d67c", 250: "#b4da84", 700: "#c2dc87", 1300: "#cfdf8c", 2200: "#d9d389", 3400: "#d6b180",
         4600: "#cfa685", 5300: "#d8b99f", 6200: "#e8dcd6", 9000: "#eef2f8"}
DRY = {0: "#f2dfa6", 700: "#f1d796", 1400: "#eccb88", 2400: "#dcb07a", 3600: "#cb9c74",
       4800: "#d1a88a", 5300: "#d8b99f", 6200: "#e8dcd6", 9000: "#eef2f8"}
SEA = {0: "#b4ecf4", 250: "#8fd9f0", 600: "#6cc3ea", 1000: "#54aee2"}
SUN = np.array([0.27, 0.25, 0.19], np.float32)  # warm light, blue shadows
WATER, BEACH, SHORE, FOREST, MEADOW = "#5cb8ea", "#fbeec2", "#4b93b8", "#5aa860", "#b9bf78"


def names():
    """Every picture of the map."""
    return {f"w_{n:04}.jpg" for n in range(COLUMNS * ROWS)} | {f"xoy_{n}.jpg" for n in range(FAR_COLUMNS * H // FAR[1])}


def rgb(text):
    return np.array([int(text[i:i + 2], 16) for i in (1, 3, 5)], np.float32)


def scale(stops, top):
    """Colours for 0 to top in 1024 steps."""
    at = np.linspace(0, top, 1024)
    return np.stack([np.interp(at, list(stops), [rgb(c)[k] for c in stops.values()]) for k in range(3)], 1).astype(np.float32)


GREENS, DRIES, SEAS = scale(GREEN, 9000), scale(DRY, 9000), scale(SEA, 1000)


def colour(height, dry):
    """Of the ground, for what stands on it."""
    at = int(np.clip(height / 9000, 0, 1) * 1023)
    return tuple(float(c) for c in (GREENS[at] + (DRIES[at] - GREENS[at]) * dry) / 255)


def blend(under, over, share):
    if share.any():  # most pieces have no coast, desert or meadow
        under += (over - under) * share[..., None]


def paint(f, step):
    """RGB of a piece. f: the fields with one row and column more than the piece; step: map pixels in one of its pixels."""
    height = f["height"]
    slope = (height[1:, 1:] - height[:-1, 1:]) + (height[1:, 1:] - height[1:, :-1])
    cut = {k: v[1:, 1:] for k, v in f.items()}
    at = np.clip(cut["height"] * (1023 / 9000), 0, 1023).astype(np.int16)
    out = GREENS[at]
    blend(out, DRIES[at], cut["dry"])
    wood = np.clip(cut["wood"] * 1.2 - 0.2, 0, 1) * np.clip(1 - cut["dry"] * 2.2, 0, 1) * np.clip(1.5 - cut["height"] / 2200, 0, 1)
    blend(out, rgb(FOREST), wood * 0.55)
    meadow = np.clip(cut["wood"] * 1.6 - 0.5, 0, 1) * np.clip(cut["height"] / 1000 - 2.4, 0, 1)
    blend(out, rgb(MEADOW), meadow * 0.5)
    out *= 1 + np.tanh(slope * (0.035 / step))[..., None] * SUN
    blend(out, rgb(SHORE), cut["bank"] * 0.6)
    blend(out, rgb(WATER), cut["water"])
    blend(out, rgb(BEACH), cut["beach"] * 0.9)
    if cut["land"].min() < 1:
        sea = SEAS[(np.clip(cut["sea"], 0, 1) * 1023).astype(np.int16)]
        blend(sea, rgb("#d5f6f8"), cut["surf"] * 0.6)
        blend(out, sea, 1 - cut["land"])
    blend(out, rgb(SHORE), cut["shore"] * 0.75)
    return np.clip(out, 0, 255).astype(np.uint8)


def waters(lines, top, h, step):
    """Coasts, rivers and lakes in a strip of the map, with one row and column more at its upper left."""
    rim = 60 // step  # what lies above and below also has a say in the shore

    def near(line):
        return line[:, 1].max() > top - 100 and line[:, 1].min() < top + h * step + 100

    def drawn(draw):
        canvas = Canvas(WIDTH // step + 1, h + 1 + 2 * rim, 1 / step, -step, top - step - rim * step)
        draw(canvas)
        return canvas.pixels()

    def fresh(bank):
        """Rivers and lakes, or these and their banks."""
        def draw(canvas):
            for width, river in filter(lambda river: near(river[1]), lines["river"]):
                for k in range(0, len(river) - 1, 12):  # they grow on their way
                    country.trace(canvas.c, river[k:k + 13], closed=False)
                    canvas.c.set_line_width(max(3 + (width - 3) * (k / len(river)) ** 0.7, step * 0.7) + bank)
                    canvas.grey(1).stroke()
            for lake in filter(near, lines["lake"]):
                country.trace(canvas.c, lake)
                canvas.c.set_line_width(bank)
                canvas.grey(1).fill_preserve()
                canvas.c.stroke()
        return draw

    def soft(mask, pixels):
        return np.asarray(Image.fromarray(mask).filter(ImageFilter.GaussianBlur(pixels / step)))

    def steps(dark, bright):
        """Table that turns the blurred edge of the land into a band along it."""
        return np.clip((np.arange(256) - dark) / (bright - dark) * 255, 0, 255).astype(np.uint8)

    land = drawn(lambda canvas: country.fill_land(canvas, [rings for rings in lines["land"] if any(map(near, rings))]))
    edge = soft(land, max(6, 2 * step))
    thin, wide = (22, 32) if step == 1 else (45, 75)  # from afar a thin line would break up
    found = {"land": land, "water": drawn(fresh(0)), "bank": drawn(fresh(3)), "surf": steps(18, 34)[soft(land, 16)],
             "beach": steps(244, 226)[edge], "shore": np.minimum(steps(122 - wide, 122 - wide + thin)[edge], steps(122 + wide, 122 + wide - thin)[edge])}
    return {k: v[rim:len(v) - rim] for k, v in found.items()}


def share(cut):
    return cut.astype(np.float32) / 255


def far(folder, pictures):
    lines, fields = load(folder)
    masks = waters(lines, 0, H, STEP)
    small = charms.draw(lines["charms"], 0, H, STEP)
    fields = {k: np.pad(v, ((1, 0), (1, 0)), "edge") for k, v in fields.items()}
    for number in range(FAR_COLUMNS * H // FAR[1]):
        x, y = number % FAR_COLUMNS * FAR[0], number // FAR_COLUMNS * FAR[1]
        part = np.s_[y:y + FAR[1] + 1, x:x + FAR[0] + 1]
        f = {k: v[part].astype(np.float32) for k, v in fields.items()} | {k: share(v[part]) for k, v in masks.items()}
        save(under(paint(f, STEP), small[y + 1:y + FAR[1] + 1, x + 1:x + FAR[0] + 1]), f"{pictures}/xoy_{number}.jpg")


def under(pixels, over):
    return (pixels * (1 - share(over[..., 3:])) + over[..., 2::-1]).astype(np.uint8) if over.any() else pixels


def enlarged(field, x, y, w, h):
    """A piece of a small field at the map's size, with one row and column more at its upper left."""
    left, top = x // STEP - EDGE, y // STEP - EDGE
    wide, tall = w // STEP + 2 * EDGE, h // STEP + 2 * EDGE
    rows, columns = np.clip(np.arange(top, top + tall), 0, H - 1), np.clip(np.arange(left, left + wide), 0, W - 1)
    small = Image.fromarray(np.ascontiguousarray(field[rows[0]:rows[-1] + 1][rows - rows[0]][:, columns], np.float32))
    big = np.asarray(small.resize((wide * STEP, tall * STEP), Image.BICUBIC))
    return big[EDGE * STEP - 1:EDGE * STEP + h, EDGE * STEP - 1:EDGE * STEP + w]


def row(number, folder, pictures):
    w, h = NEAR
    lines, fields = load(folder)
    top = number * h
    masks = waters(lines, top, h, 1)
    soft = np.load(f"{folder}/soft.npy", mmap_mode="r")  # what only shows from near; it repeats
    side = len(soft)
    small = charms.draw(lines["charms"], top, h)
    for column in range(COLUMNS):
        x = column * w
        name = f"{pictures}/w_{column + number * COLUMNS:04}.jpg"
        f = {k: enlarged(v, x, top, w, h) for k, v in fields.items()}
        ys, xs = (top - 1 + np.arange(h + 1)) % side, (x - 1 + np.arange(w + 1)) % side
        grain = soft[ys][:, xs]
        f["height"] = f["height"] + grain * (f["rough"] * 40 + 6)
        f["wood"] = f["wood"] + grain * 0.15
        f |= {k: share(v[:, x:x + w + 1]) for k, v in masks.items()}
        save(under(paint(f, 1), small[1:, x + 1:x + w + 1]), name)


def save(pixels, path):
    Image.fromarray(pixels).save(path, quality=82)


def load(folder):
    with open(f"{folder}/lines", "rb") as f:
        lines = pickle.load(f)
    return lines, {k: np.load(f"{folder}/{k}.npy", mmap_mode="r") for k in ("height", "rough", "dry", "wood", "sea")}


def main():
    what, folder, *pictures = sys.argv[1:]
    Path(pictures[0] if pictures else folder).mkdir(parents=True, exist_ok=True)
    if what == "country":
        lines = country.lines()
        fields = country.ground(lines)
        lines["charms"] = charms.places(fields, waters(lines, 0, H, STEP)["bank"][1:, 1:], country.read_places(), colour)
        with open(f"{folder}/lines", "wb") as f:
            pickle.dump(lines, f)
        for name, field in fields.items():
            np.save(f"{folder}/{name}.npy", field.astype(np.float32 if name == "height" else np.float16))
        np.save(f"{folder}/soft.npy", country.noise(2048, 2048, 1.7, 300, 21, 30))
    elif what == "far":
        far(folder, *pictures)
    else:
        row(int(what), folder, *pictures)


if __name__ == "__main__":
    main()
