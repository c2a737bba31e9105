"""Packs a sheet's frames into one picture with its frame list, and writes the lists that the game reads."""
import glob
import io
import os
import struct
import zlib
from xml.etree import ElementTree
from xml.sax.saxutils import escape

import numpy as np
from PIL import Image, ImageDraw, ImageFont

from kit import Pen

SIDE, PAD = 256, 2  # units of a page, unless a frame is larger; and between frames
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


def trim(pen):
    """The pixels of the part that shows anything, and in units where it stands: x, y, w, h."""
    pixels, k = pen.pixels(), pen.SHARPNESS
    ys, xs = (np.flatnonzero(pixels[:, :, 3].any(axis)) // k for axis in (1, 0))
    x, y, w, h = (int(xs[0]), int(ys[0]), int(np.ptp(xs)) + 1, int(np.ptp(ys)) + 1) if len(ys) else (0, 0, 1, 1)
    return pixels[y * k:(y + h) * k, x * k:(x + w) * k], x, y, w, h


def pages(items):
    """Neighbours in a sheet are mostly shown together, so they share a page: the game reads it when it is first shown."""
    page, used = [], 0
    for item in items:
        *_, w, h = item
        size = (w + PAD) * (h + PAD)
        if page and used + size > SIDE * SIDE * 0.95:
            yield page
            page, used = [], 0
        page.append(item)
        used += size
    yield page


def place(sizes, side):
    """Skyline packing: lowest place first. sizes: [(w, h)] in packing order -> [(x, y)]."""
    line = [(0, 0, side)]  # x, y, width of each step
    out = []
    for w, h in sizes:
        best = None
        for i, (x, _, _) in enumerate(line):
            if x + w > side:
                break
            y, left, j = 0, w, i
            while left > 0:
                y = max(y, line[j][1])
                left -= line[j][2]
                j += 1
            if best is None or y < best[1]:
                best = (x, y, i)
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
    """folder/name.plist and its pages: name.png, name.1.png, ..."""
    frames, items = {}, []
    for frame, make in sheet.frames.items():
        pen = make()
        items.append((frame, pen.w, pen.h, *trim(pen)))
    for number, page in enumerate(pages(items)):
        page.sort(key=lambda i: (-i[-1], -i[-2], i[0]))
        sizes = [(w + PAD, h + PAD) for *_, w, h in page]
        spots = place(sizes, max(SIDE, *(w for w, _ in sizes)))
        k, side = Pen.SHARPNESS, [max(at[i] + size[i] - PAD for at, size in zip(spots, sizes)) for i in (1, 0)]
        picture = np.zeros((side[0] * k, side[1] * k, 4), np.uint8)
        for (x, y), (frame, full_w, full_h, pixels, left, top, w, h) in zip(spots, page):
            frames[frame] = f"{x},{y},{w},{h},{left},{top},{full_w},{full_h}" + (f",{number}" if number else "")
            rows, end = slice(y * k, (y + h) * k), (x + w) * k
            picture[rows, x * k:end] = pixels
            # Each side once more: enlarged, the pieces of a strip join without a line between them.
            picture[rows, max(x * k - 1, 0)], picture[rows, end:end + 1] = pixels[:, 0], pixels[:, -1:]
        write(picture, f"{folder}/{name}{f'.{number}' if number else ''}.png")
    with open(f"{folder}/{name}.plist", "w", encoding="utf8") as f:
        f.write(plist({"frames": dict(sorted(frames.items()))}))


def write(pixels, path):
    """The file itself says how many pixels a unit has: as a density without a measure, which png and jpg both know."""
    if path.endswith(".jpg"):
        data = io.BytesIO()
        Image.fromarray(pixels).convert("RGB").save(data, "jpeg", quality=90)
        data = bytearray(data.getvalue())
        data[13:18] = struct.pack(">BHH", 0, Pen.SHARPNESS, Pen.SHARPNESS)
    else:  # without the filters that PIL would choose: flat colours are then smaller, and read ten times faster
        def chunk(kind, body):
            return struct.pack(">I", len(body)) + kind + body + struct.pack(">I", zlib.crc32(kind + body))
        h, w, _ = pixels.shape
        rows = np.zeros((h, 1 + w * 4), np.uint8)
        rows[:, 1:] = pixels.reshape(h, w * 4)
        data = b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", w, h, 8, 6, 0, 0, 0))
        data += chunk(b"pHYs", struct.pack(">IIB", Pen.SHARPNESS, Pen.SHARPNESS, 0))
        data += chunk(b"IDAT", zlib.compress(rows.tobytes())) + chunk(b"IEND", b"")
    with open(path, "wb") as f:
        f.write(data)


def save(pen, path):
    """One picture as a file; jpg for what has no holes."""
    os.makedirs(os.path.dirname(path), exist_ok=True)
    write(pen.pixels(), path)


def read_frames(path):
    """Frame list of a built atlas: name -> the eight numbers, and that of its page unless it is the first."""
    frames = ElementTree.parse(path).getroot()[0][1]
    return {k.text: [int(n) for n in v.text.split(",")] for k, v in zip(frames[::2], frames[1::2])}


def cut_out(picture, x, y, w, h, ox, oy, fw, fh, page=0):
    image = Image.open(picture.replace(".png", f".{page}.png") if page else picture)
    k = image.info.get("aspect", [1])[0]  # pixels of a unit
    return image.crop((x * k, y * k, (x + w) * k, (y + h) * k))


def contact(assets, folder, width=1600):
    """One page for each atlas and each folder of pictures, every picture with its name."""
    os.makedirs(folder, exist_ok=True)
    font = ImageFont.load_default()
    pages = {}
    for path in sorted(glob.glob(f"{assets}/ui/*.plist")):
        picture = path.replace(".plist", ".png")
        if not os.path.exists(picture):
            continue
        pages[os.path.basename(path)[:-6]] = [(n, cut_out(picture, *numbers)) for n, numbers in read_frames(path).items()]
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
