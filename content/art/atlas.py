"""Packs a sheet's frames into one picture with its frame list, and writes the lists that the game reads."""
import glob
import os
from xml.etree import ElementTree
from xml.sax.saxutils import escape

import numpy as np
from PIL import Image, ImageDraw, ImageFont

SIDE, PAD = 2048, 2
READ = set()  # source files that a sheet read beside its Python


def plist(value):
    """An XML property list of dicts, lists, texts and numbers."""
    def out(v, ind):
        t = "\t" * ind
        if isinstance(v, dict):
            body = "".join(f"{t}\t<key>{escape(str(k))}</key>\n{out(x, ind + 1)}" for k, x in v.items())
            return f"{t}<dict>\n{body}{t}</dict>\n"
        if isinstance(v, (list, tuple)):
            return f"{t}<array>\n{''.join(out(x, ind + 1) for x in v)}{t}</array>\n"
        kind = {int: "integer", float: "real"}.get(type(v), "string")
        return f"{t}<{kind}>{escape(str(v))}</{kind}>\n"
    return f'<?xml version="1.0" encoding="UTF-8"?>\n<plist version="1.0">\n{out(value, 0)}</plist>\n'


def trim(pixels):
    """The part that shows anything, and where it stood."""
    ys, xs = np.flatnonzero(pixels[:, :, 3].any(1)), np.flatnonzero(pixels[:, :, 3].any(0))
    if not len(ys):
        return pixels[:1, :1], 0, 0
    return pixels[ys[0]:ys[-1] + 1, xs[0]:xs[-1] + 1], int(xs[0]), int(ys[0])


def place(sizes):
    """Skyline packing: lowest place first. sizes: [(w, h)] in packing order -> [(x, y)], or None when they don't fit."""
    line = [(0, 0, SIDE)]  # x, y, width of each step
    out = []
    for w, h in sizes:
        best = None
        for i, (x, _, _) in enumerate(line):
            if x + w > SIDE:
                break
            y, left, j = 0, w, i
            while left > 0:
                y = max(y, line[j][1])
                left -= line[j][2]
                j += 1
            if y + h <= SIDE and (best is None or y < best[1]):
                best = (x, y, i)
        if best is None:
            return None
        x, y, i = best
        new, end = [(x, y + h, w)], x + w
        for sx, sy, sw in line[i:]:
            if sx + sw > end:
                cut = max(sx, end)
                new.append((cut, sy, sx + sw - cut))
        line = line[:i] + new
        out.append((x, y))
    return out


def build(name, sheet, folder):
    """folder/name.png and folder/name.plist."""
    items = []
    for frame, make in sheet.frames.items():
        pixels = make().pixels()
        cut, ox, oy = trim(pixels)
        items.append((frame, cut, ox, oy, pixels.shape[1], pixels.shape[0]))
    items.sort(key=lambda i: (-i[1].shape[0], -i[1].shape[1], i[0]))
    spots = place([(i[1].shape[1] + PAD, i[1].shape[0] + PAD) for i in items])
    if spots is None:
        raise SystemExit(f"{name}: the frames don't fit into {SIDE} x {SIDE}; move some to another sheet")
    w = max(x + i[1].shape[1] for (x, _), i in zip(spots, items))
    h = max(y + i[1].shape[0] for (_, y), i in zip(spots, items))
    page = np.zeros((h, w, 4), np.uint8)
    frames = {}
    for (x, y), (frame, cut, ox, oy, fw, fh) in zip(spots, items):
        ch, cw = cut.shape[:2]
        page[y:y + ch, x:x + cw] = cut
        # Each side once more: enlarged, the pieces of a strip join without a line between them.
        page[y:y + ch, max(x - 1, 0)], page[y:y + ch, x + cw:x + cw + 1] = cut[:, 0], cut[:, -1:]
        frames[frame] = f"{x},{y},{cw},{ch},{ox},{oy},{fw},{fh}"
    Image.fromarray(page).save(f"{folder}/{name}.png", compress_level=4)
    with open(f"{folder}/{name}.plist", "w", encoding="utf8") as f:
        f.write(plist({"frames": dict(sorted(frames.items()))}))


def save(pen, path):
    """One picture as a file; jpg for what has no holes."""
    os.makedirs(os.path.dirname(path), exist_ok=True)
    image = Image.fromarray(pen.pixels())
    if path.endswith(".jpg"):
        image.convert("RGB").save(path, quality=90)
    else:
        image.save(path, compress_level=4)


def read_frames(path):
    """Frame list of a built atlas: name -> the eight numbers."""
    frames = ElementTree.parse(path).getroot()[0][1]
    return {k.text: [int(n) for n in v.text.split(",")] for k, v in zip(frames[::2], frames[1::2])}


def contact(assets, folder, width=1600):
    """One page for each atlas and each folder of pictures, every picture with its name."""
    os.makedirs(folder, exist_ok=True)
    font = ImageFont.load_default()
    pages = {}
    for path in sorted(glob.glob(f"{assets}/ui/*.plist")):
        picture = path.replace(".plist", ".png")
        if not os.path.exists(picture):
            continue
        sheet = Image.open(picture)
        pages[os.path.basename(path)[:-6]] = [(n, sheet.crop((x, y, x + w, y + h))) for n, (x, y, w, h, *_) in read_frames(path).items()]
    for path in sorted(glob.glob(f"{assets}/pic/**/*.*", recursive=True)):
        place = os.path.relpath(os.path.dirname(path), assets)
        if place != "pic/map":
            pages.setdefault(place.replace("/", "_"), []).append((os.path.basename(path), Image.open(path).convert("RGBA")))
    for name, items in pages.items():
        spots, x, y, row = [], 6, 6, 0
        for label, image in items:
            image.thumbnail((width // 3, 400))
            w = max(image.width, 6 * len(label)) + 8
            if x + w > width:
                x, y, row = 6, y + row + 18, 0
            spots.append((label, image, x, y))
            x, row = x + w, max(row, image.height)
        page = Image.new("RGB", (width, y + row + 20), "#7fb4dd")
        draw = ImageDraw.Draw(page)
        for label, image, x, y in spots:
            page.paste(image, (x, y), image if image.mode == "RGBA" else None)
            draw.text((x, y + image.height + 2), label, "#0a2148", font)
        page.save(f"{folder}/{name}.png")
