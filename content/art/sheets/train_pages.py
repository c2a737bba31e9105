"""Dialog pictures about trains and captains, with the captions of their values."""
import tables
from pages import *

pictures = Pictures("train pages")


def large(p):
    """The large board that whole-screen dialogs stand on: a band for the title, paper below."""
    w, h = p.w, p.h
    p.rect(8, 10, w - 12, h - 11, 26).fill(alpha("#04142e", 0.3))
    board(p, 0, 0, w, h - 6, 26)
    rivets(p, 0, 0, w, h - 6, 21)
    p.rect(w / 2 - 250, 26, 500, 84, 42).fill(down(84, "#124a92", "#0d3a78", y=26), keep=True).line(NAVY, 6, keep=True).line(GOLD, 3)
    for s in (-1, 1):
        p.star(w / 2 + s * 222, 68, 13).toy(GOLD, width=2)
    paper(p, 16, 130, w - 32, h - 154, 14)


pictures.add("pic/bigbackground.png", 944, 620, large)


def quality(p, n):
    """A train part; better ones shine in their colour."""
    colour = (GREEN, SKY, PURPLE, GOLD)[n]
    p.disc(p.w / 2, p.h / 2, p.w * 0.48).fill(glow(p.w / 2, p.h / 2, p.w * 0.48, alpha(light(colour, 0.5), 0.95), alpha(colour, 0.5), alpha(colour, 0)))
    with p.at(p.w / 2 - 10, p.h / 2 + 8):
        cog(p, 0, 0, 32, colour)
    with p.at(p.w / 2 + 26, p.h / 2 - 22):
        cog(p, 0, 0, 19, light(STEEL, 0.2))
    for i in range(n + 1):
        p.star(p.w / 2 + (i - n / 2) * 17, p.h - 13, 8).toy(GOLD, width=1.8)


for n in range(4):
    pictures.add(f"pic/part_icon/part_{n}.png", 110, 110, quality, n)


def skill_page(p):
    page = Page(p, 480, 305)
    paper(p, 0, 0, p.w, p.h, 14)
    page.box(264, 410, 104, 104, "#bfe3fa", "#2d6fb4", 12)
    for caption, y in (("级别", 450), ("姓名", 418), ("梦想", 385)):
        page.text(caption, 350, y, 18)
    page.box(522, 450, 256, 27).box(522, 418, 256, 27).box(522, 385, 256, 27)
    page.line(212, 342, 748, 342)


pictures.add("pic/captain_skill_bg.png", 584, 368, skill_page)


def idle_info(p):
    """Rows of the running order of an idle run."""
    page = Page(p, 480, 273)
    for caption, x, y, w in (("路线", 537, 434, 434), ("时间", 403, 398, 166), ("始发", 673, 398, 166), ("火车", 403, 360, 166), ("司机", 673, 360, 166),
                             ("编组", 403, 324, 166), ("车厢", 673, 324, 166)):
        page.value(caption, x, y, w, 30, 19, 8)
    for y in (223, 131):
        page.box(480, y, 556, 84, "#fff6df", "#d9b478")
    page.text("挂机趟数", 480, 281, 19)


pictures.add("pic/gj_train_info.png", 576, 406, idle_info)


def idle_time(p):
    """Four lengths of time to choose from; groups of the rules table fill in days and prices."""
    page = Page(p, 480, 283)
    page.text("剩余时间", 410, 459, 26)
    page.line(206, 425, 754, 425)
    for i, y in enumerate((359, 283, 207, 131)):
        page.box(480, y, 548, 66, ("#fff6df", "#eaf5fd")[i % 2], ("#d9b478", "#7fb2dc")[i % 2])
        page.icon("calendar", 722, y, 44)


pictures.add("pic/gj_BuyTime.png", 580, 415, idle_time)


def zone_train(p):
    """The train before the free trade zone."""
    paper(p, 0, 0, p.w, p.h, 12)
    p.rect(10, 10, p.w - 20, p.h - 20, 8)
    with p.clip():
        p.c.new_path()
        sky(p, "#6fb8ee")
        for i, x in enumerate(range(30, p.w, 130)):
            with p.at(x, p.h - 150, 1.1):
                ICONS["crane" if i % 2 else "garage"](p)
        track(p, p.h - 40, 30)
    p.rect(10, 10, p.w - 20, p.h - 20, 8).line("#7fb2dc", 2)


pictures.add("pic/na_train_detail_bg1.png", 826, 214, zone_train)


def award_page(texts, icons, colour):
    """Rewards in rows: what one reaches, and what it brings."""
    def make(p):
        page = Page(p, p.w / 2, p.h / 2)
        n = len(texts)
        for i, (left, right) in enumerate(texts):
            y = p.h - (i + 0.5) * p.h / n
            page.box(p.w / 2, y, p.w - 10, p.h / n - 8, "#fff6df" if i % 2 else "#eaf5fd", colour)
            page.icon(icons[i % len(icons)], 42, y, min(56, p.h / n - 18))
            page.text(left, 84, y, 21, BROWN, align=0, squeeze=p.w * 0.3)
            page.text(right, p.w - 26, y, 20, "#1c62b4", align=1, squeeze=p.w * 0.5)
    return make


def museum_awards(p, number):
    """The last stand of each star brings its award."""
    groups = [row.award for row in tables.tables()["MuseumTrain"] if row.id // 100000 == number and row.award]
    rows = [(f"{star}星展品集齐", "、".join(text for _, text in tables.award(group))) for star, group in zip("一二三四五", groups)]
    award_page(rows, ("museum", "trophy"), "#d9b478")(p)


for n in range(1, 5):
    pictures.add(f"pic/museumaward{n}.png", 548, 330, museum_awards, n)
