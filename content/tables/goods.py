"""Passengers and cargo that wait at stations, and the events a station can have."""
from collections import namedtuple

from slips import reading

Goods = namedtuple("Goods", "id name text kind use result colour trim look level often")

PASSENGERS, CARGO = 0, 1
NORMAL, EVENT, FRESH, RED = 0, 1, 2, 3
PAYS_GOLD, PAYS_TOKENS, PAYS_AWARD = 0, 1, 2

# Number, name, a word about it, least player level, how often it comes, two colours and what the picture shows
# (content/art/people.py and goods.py). A number that stands nowhere in this file is free.
COMMON = {PASSENGERS: """
    1 小学生 背着新书包 1 10 f0c030 3060c0 child      2 上班族 赶早班车 1 12 3a4a60 ffffff suit
    3 背包客 走到哪儿算哪儿 1 12 e07020 406030 backpack   4 老爷爷 去看孙子 1 10 706858 c0b090 elder
    5 老奶奶 带了一篮鸡蛋 1 10 a05070 e8d8c0 elder     6 摄影师 追着夕阳跑 2 8 404040 c8a060 camera
    7 厨师 行李里有口锅 2 8 ffffff d03030 hat        8 医生 去支援山区 3 8 ffffff 30a080 coat
    9 画家 颜料沾在袖子上 3 8 8050a0 f0e060 hat       10 旅客 一张车票一段路 1 14 4080c0 f0f0f0 plain
    11 老师 作业改了一路 4 8 406080 e8e0d0 suit       12 歌手 嗓子要省着用 5 6 d04080 202020 guitar
    13 运动员 奖牌叮当响 5 7 2080e0 ffffff sport      14 渔夫 鱼还活蹦乱跳 6 7 307090 e0c060 hat
    15 考古学家 小心轻放 8 6 a08050 604020 hat        16 小画家 想坐靠窗的位子 1 8 60b060 f8f0d0 child""", CARGO: """
    17 苹果 红彤彤的一箱 1 12 c83028 a06a38 crate     18 大米 今年的新米 1 12 f0e8d0 a08050 sack
    19 木材 闻得到松香 1 10 9a6a3a 5a3a1c logs        20 煤炭 冬天离不开 1 10 282828 505050 heap
    21 钢材 够造一座桥 3 9 8090a0 506070 beams        22 家具 新家等着呢 3 8 b07840 e8d0a0 crate
    23 茶叶 一路飘香 4 8 4a8040 d8c080 chest          24 海鲜 冰块要够 5 8 60a0d0 f0f0f0 box
    25 邮包 有人在等信 1 10 3a7a3a e8e8d0 parcels      26 鲜花 天黑前要送到 6 8 e86090 70b050 flowers
    27 玩具 拆箱前别出声 4 8 f0a030 40a0d0 parcels     28 家电 别倒着放 8 7 d0d8e0 4060a0 crate
    29 瓷器 轻拿轻放 10 6 f0f4f8 3060b0 chest         30 布匹 花样上百种 5 8 b04070 e0b0c0 rolls
    88 货箱 里面是什么呢 1 8 a87840 d8b070 crate"""}
# Number, name, a word, kind, use, result, colours, picture.
SPECIAL = [
    (31, "贵宾", "到站付点卷", PASSENGERS, NORMAL, PAYS_TOKENS, "20a060", "f0d060", "suit"),
    (32, "旅行团", "到站付点卷", PASSENGERS, NORMAL, PAYS_TOKENS, "30b070", "ffffff", "backpack"),
    (33, "珍珠", "到站付点卷", CARGO, NORMAL, PAYS_TOKENS, "30a080", "f8f8ff", "chest"),
    (34, "药材", "到站付点卷", CARGO, NORMAL, PAYS_TOKENS, "40a050", "c8a060", "sack"),
    (41, "联盟旅客", "为联盟加分", PASSENGERS, EVENT, PAYS_GOLD, "66ccff", "205080", "plain"),
    (42, "联盟物资", "为联盟加分", CARGO, EVENT, PAYS_GOLD, "66ccff", "205080", "crate"),
    (51, "神秘旅客", "到站送你礼物", PASSENGERS, FRESH, PAYS_AWARD, "a040d0", "301040", "coat"),
    (52, "宝箱", "到站打开看看", CARGO, FRESH, PAYS_AWARD, "c060e0", "f0c040", "chest"),
    (61, "明星", "带来声望", PASSENGERS, RED, PAYS_AWARD, "e02828", "ffe080", "guitar"),
    (62, "国宝", "带来声望", CARGO, RED, PAYS_AWARD, "d02020", "f0c850", "chest")]
# One of each class: name, what it does, minutes, tokens.
EVENTS = [("车站广告", "来的客货更多", 30, 5), ("车站升级", "升级完成前不能停靠", 0, 0), ("联盟活动", "联盟客货增加", 60, 0),
          ("好友帮忙", "好友带来了客货", 30, 0), ("定向广告", "客货都去同一座城市", 30, 10)]


def read_goods():
    goods = []
    for kind, words in ((kind, text.split()) for kind, text in COMMON.items()):
        for row in (words[i:i + 8] for i in range(0, len(words), 8)):
            with reading(f"goods.py, COMMON, {' '.join(row)}"):
                number, name, text, level, often, *look = row
                goods.append(Goods(int(number), name, text, kind, NORMAL, PAYS_GOLD, *look, int(level), int(often)))
    # The special ones come seldom, and not before the player knows his way about.
    special = [Goods(*row, level=10, often=2) for row in SPECIAL]
    return goods + [g._replace(level=3) if g.result == PAYS_TOKENS else g for g in special]


def add_goods(store):
    goods = read_goods()
    for g in goods:
        store.add("Goods", id=g.id, name=g.name, description=g.text, useType=g.use, subType=g.kind, resultType=g.result,
                  firstLevel=g.level, frequency=g.often)
    for number, (name, text, minutes, tokens) in enumerate(EVENTS, 1):
        store.add("Event", id=number, eventClass=number, name=name, description=text, minutes=minutes, tokens=tokens)
    return goods
