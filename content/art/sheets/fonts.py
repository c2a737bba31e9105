"""Bitmap fonts for the labels over goods and cities: only the characters that the game's own texts need."""
import os

import atlas
import goods
from kit import *

DIGITS = "0123456789+-,.×x/%"
MARGIN = 3  # room for the outline


def units():
    """The units that stand behind an amount."""
    lines = atlas.read_lines(os.path.join(os.path.dirname(__file__), "../../lang/SceneStationGoods.txt"))
    return "".join(line for line in lines if line[:1] in "45")


def write(folder, name, size, colours, characters):
    """name.fnt with name.png: outlined characters with a light from above."""
    characters = sorted(set(characters) - set("\t\n"))
    probe = Pen(1, 1)
    probe.c.select_font_face(FONT, cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
    probe.c.set_font_size(size)
    ascent, line = round(size * 0.88), round(size * 1.2)
    boxes = []
    for c in characters:
        e = probe.c.text_extents(c)
        boxes.append((math.floor(e.x_bearing) - MARGIN, ascent + math.floor(e.y_bearing) - MARGIN,
                      math.ceil(e.width) + 2 * MARGIN + 1, math.ceil(e.height) + 2 * MARGIN + 1, round(e.x_advance) + 1))
    side = 128
    while (spots := atlas.place([(w + 2, h + 2) for _, _, w, h, _ in boxes], side)) is None:
        side *= 2
    page = Pen(side, side)
    rows = []
    for c, (ox, oy, w, h, advance), (x, y) in zip(characters, boxes, spots):
        page.c.select_font_face(FONT, cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
        page.c.set_font_size(size)
        page.c.move_to(x - ox, y - oy + ascent)
        page.c.text_path(c)
        page.line("#1a1410", 4, keep=True).fill(down(size, *colours, y=y - oy + ascent - size * 0.85))
        rows.append(f"char id={ord(c)} x={x} y={y} width={w} height={h} xoffset={ox} yoffset={oy} xadvance={advance} page=0 chnl=15")
    atlas.save(page, f"{folder}/{name}.png")
    head = [f'info face="{FONT}" size={size} bold=1 italic=0 charset="" unicode=1 stretchH=100 smooth=1 aa=1 padding=0,0,0,0 spacing=2,2',
            f"common lineHeight={line} base={ascent} scaleW={side} scaleH={side} pages=1 packed=0",
            f'page id=0 file="{name}.png"', f"chars count={len(rows)}"]
    with open(f"{folder}/{name}.fnt", "w", encoding="utf8") as f:
        f.write("\n".join(head + rows) + "\n")


GOLD_TEXT, TOKEN_TEXT, ALLIANCE_TEXT, GRAY_TEXT = ("#fff3a8", "#ffcc00"), ("#c8ffb8", "#2fe02f"), ("#e6f8ff", "#66ccff"), ("#d4d4d4", "#999999")
# Size, light from above, characters. The names are white, since the game colours them.
FONTS = {
    "goodsGold": (20, GOLD_TEXT, lambda: DIGITS + units()), "goodsToken": (20, TOKEN_TEXT, lambda: DIGITS + units()),
    "goodsAllianceNum": (20, ALLIANCE_TEXT, lambda: DIGITS + units()), "goodsNumGray": (20, GRAY_TEXT, lambda: DIGITS + units()),
    "goodsName": (22, (WHITE, WHITE), lambda: DIGITS + goods.names()), "mapStationPopu": (14, (WHITE, "#ffe9a8"), lambda: DIGITS)}


def build(assets):
    os.makedirs(f"{assets}/fonts", exist_ok=True)
    for name, (size, colours, characters) in FONTS.items():
        write(f"{assets}/fonts", name, size, colours, characters())
