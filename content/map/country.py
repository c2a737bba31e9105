"""The country that the map shows, from land.json and relief.txt: heights, dryness, coasts, rivers and lakes.

Heights and the like are pictures of a fifth of the map's size; lines are in the map's own pixels.
"""
import json
import sys
from pathlib import Path

import cairo
import numpy as np
from PIL import Image, ImageFilter

HERE = Path(__file__).parent
sys.path.append(str(HERE.parent / "tables"))
from places import EAST, HEIGHT, NORTH, SOUTH, WEST, WIDTH, read_places  # noqa: E402

STEP = 5
W, H = WIDTH // STEP, HEIGHT // STEP
DEGREE = WIDTH / (EAST - WEST)


def xy(points):
    p = np.asarray(points, float)
    return np.stack([(p[:, 0] - WEST) * DEGREE, (NORTH - p[:, 1]) * HEIGHT / (NORTH - SOUTH)], 1)


def read_relief():
    """word -> [(numbers, points in map pixels)]"""
    found = {}
    for line in (HERE / "relief.txt").read_text(encoding="utf8").splitlines():
        word, *rest = line.split("#")[0].split() or [""]
        numbers = [float(r) for r in rest if "," not in r]
        points = [[float(v) for v in r.split(",")] for r in rest if "," in r]
        if word:
            found.setdefault(word, []).append((numbers, xy(points) if word != "lake" or len(points) > 2 else points))
    return found


def rough_line(points, chance, closed, halvings=5, swing=0.13):
    """Halves every piece again and again and pushes the new points aside, as coasts and rivers run."""
    p = np.vstack([points, points[:1]]) if closed else points
    for _ in range(halvings):
        a, b = p[:-1], p[1:]
        across = (b - a)[:, ::-1] * (1, -1)
        new = (a + b) / 2 + across * np.clip(chance.normal(0, swing, (len(a), 1)), -0.3, 0.3)
        q = np.empty((len(p) * 2 - 1, 2))
        q[::2], q[1::2] = p, new
        p = q
    return rounded(p, closed)


def rounded(p, closed=True):
    """A line with its corners cut once."""
    q = np.roll(p, -1, 0) if closed else p[1:]
    cut = np.stack([p[:len(q)] * 0.75 + q * 0.25, p[:len(q)] * 0.25 + q * 0.75], 1).reshape(-1, 2)
    return cut if closed else np.vstack([p[:1], cut, p[-1:]])


def oval(x, y, rx, ry, chance):
    turn = np.linspace(0, 2 * np.pi, 9, endpoint=False)
    wide = chance.uniform(0.75, 1.3, 9)
    return np.stack([x + rx * wide * np.cos(turn), y + ry * wide * np.sin(turn)], 1)


def trace(c, line, closed=True):
    c.new_sub_path()
    for x, y in line:
        c.line_to(x, y)
    if closed:
        c.close_path()


class Canvas:
    """A grey picture of the map from (left, top), drawn at a scale in the map's own pixels."""

    def __init__(self, w, h, scale=1.0, left=0, top=0):
        self.surface = cairo.ImageSurface(cairo.FORMAT_A8, w, h)
        self.c = cairo.Context(self.surface)
        self.c.scale(scale, scale)
        self.c.translate(-left, -top)
        self.c.set_line_join(cairo.LINE_JOIN_ROUND)
        self.c.set_line_cap(cairo.LINE_CAP_ROUND)

    def grey(self, value):
        self.c.set_source_rgba(0, 0, 0, value)
        return self.c

    def pixels(self):
        self.surface.flush()
        w, h = self.surface.get_width(), self.surface.get_height()
        return np.ndarray((h, self.surface.get_stride()), np.uint8, self.surface.get_data())[:, :w]


def fill_land(canvas, land):
    """Each piece of land is its coast and the shores of the seas within."""
    canvas.c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    for rings in land:
        for ring in rings:
            trace(canvas.c, ring)
        canvas.grey(1).fill()


def lines():
    """Coasts, lakes and rivers: {"land": [[closed line]], "lake": [closed line], "river": [(width, line)]}."""
    chance = np.random.default_rng(7)
    land = [[rough_line(rounded(xy(ring)), chance, True) for ring in polygon]
            for polygon in json.loads((HERE / "land.json").read_text())["polygons"]]
    found = read_relief()
    lakes = [rough_line(rounded(points if len(points) > 2 else xy(oval(*points[0], *points[1], chance))), chance, True, 3)
             for _, points in found["lake"]]
    rivers = [(width, rough_line(rounded(rounded(points, False), False), chance, False, 5, 0.12)) for (width,), points in found["river"]]
    for k, (width, line) in enumerate(rivers):  # into the next one, where they end beside it
        others = np.vstack([other for j, (_, other) in enumerate(rivers) if j != k])
        away = np.hypot(*(others - line[-1]).T)
        if away.min() < 160:
            rivers[k] = width, np.vstack([line, others[away.argmin()]])
    # Towns that the rough outline leaves in the sea get ground under their feet.
    small = Canvas(W, H, 1 / STEP)
    fill_land(small, land)
    solid = Image.fromarray(small.pixels()).filter(ImageFilter.MinFilter(7))
    land += [[rough_line(oval(p.x, p.y, 52, 42, chance), chance, True, 3)] for p in read_places()
             if not solid.getpixel((p.x // STEP, p.y // STEP))]
    return {"land": land, "lake": lakes, "river": rivers}


def noise(h, w, power, longest, seed, shortest=0.0):
    """Noise that repeats without a seam; its spread is 1. `longest`, `shortest`: pixels of its waves."""
    fy, fx = np.fft.fftfreq(h)[:, None], np.fft.rfftfreq(w)[None]
    f = np.maximum(np.hypot(fx, fy), 1e-9)
    chance = np.random.default_rng(seed)
    wave = np.exp(2j * np.pi * chance.random(f.shape)) * f ** -power * ((f > 1 / longest) & (f * shortest < 1))
    out = np.fft.irfft2(wave, (h, w)).astype(np.float32)
    return out / out.std()


def painted(shapes, scale, blur, draw):
    """Shapes drawn small and blurred, as numbers of the full picture: draw(canvas, numbers, points)."""
    canvas = Canvas(WIDTH // scale, HEIGHT // scale, 1 / scale)
    for numbers, points in shapes:
        draw(canvas, numbers, points)
    image = Image.fromarray(canvas.pixels()).filter(ImageFilter.GaussianBlur(blur * DEGREE / scale))
    return np.asarray(Image.fromarray(np.asarray(image, np.float32)).resize((W, H), Image.BICUBIC)) / 255


def fill(value):
    def draw(canvas, numbers, points):
        canvas.c.set_operator(cairo.OPERATOR_SOURCE)
        trace(canvas.c, points)
        canvas.grey(value(numbers)).fill()
    return draw


def ridge(canvas, numbers, points):
    for wide, strong in ((2.2, 0.3), (1.4, 0.6), (0.6, 1)):
        canvas.c.set_operator(cairo.OPERATOR_LIGHTEN)
        trace(canvas.c, points, closed=False)
        canvas.c.set_line_width(numbers[1] * wide * DEGREE * 1.5)
        canvas.grey(numbers[0] / 3500 * strong).stroke()


def valley(canvas, _, points):
    trace(canvas.c, points, closed=False)
    canvas.c.set_line_width(0.22 * DEGREE)
    canvas.grey(1).stroke()


def bent(fields, amount):
    """The same fields, pulled about a little, so that nothing drawn with a ruler stays straight."""
    dx, dy = (noise(H, W, 1.9, 500, seed) * amount for seed in (1, 2))
    y, x = np.mgrid[0:H, 0:W]
    at = np.clip((y + dy).astype(np.int32), 0, H - 1) * W + np.clip((x + dx).astype(np.int32), 0, W - 1)
    return [np.ascontiguousarray(f).reshape(-1)[at] for f in fields]


def smooth(field):
    """Without the steps that bending leaves, which the light would show."""
    small = Image.fromarray(field).resize((W // 6, H // 6), Image.BOX)
    return np.asarray(small.resize((W, H), Image.BICUBIC))


def ground(coast):
    """Fields of W x H: height in metres, roughness 0 to 1, dryness 0 to 1, distance from land (1: far out), woods."""
    found = read_relief()
    high = painted(found["high"], 20, 0.55, fill(lambda n: max(0.0, n[0] + 150) / 5000)) * 5000
    ranges = painted(found["range"], 10, 0.2, ridge) * 3500
    dry = painted(found["dry"], 20, 1.1, fill(lambda n: n[0]))
    ranges, high, dry = map(smooth, bent([ranges], 12) + bent([high, dry], 34))
    north = np.linspace(NORTH, SOUTH, H)[:, None]
    ranges = ranges * (1 + 0.035 * np.maximum(north - 30, 0))  # higher in the picture, as snow lies lower there
    valleys = painted([([], line) for _, line in coast["river"]], 10, 0.16, valley)
    ranges = ranges * (1 - 0.6 * np.minimum(valleys * 1.4, 1))
    rough = np.clip(ranges / 1400, 0, 1)
    height = 30 + high + ranges * (0.5 + 0.12 * noise(H, W, 1.8, 150, 8, 24))
    mask = Canvas(W, H, 1 / STEP)
    fill_land(mask, coast["land"])
    mask = Image.fromarray(mask.pixels())
    near = sum(np.asarray(mask.filter(ImageFilter.GaussianBlur(r)), np.float32) for r in (6, 22, 60)) / 255 / 3
    return {"height": height, "rough": rough, "dry": dry, "sea": np.clip(1 - near * 1.9, 0, 1),
            "wood": np.clip(0.3 + noise(H, W, 1.4, 200, 4, 16) * 0.35, 0, 1)}
