"""Quests and the guide: how a newcomer learns the game."""
from store import BUILDING_DRAWING, CAPTAIN, CRYSTAL, EXP, GEM, GOLD, GREEN_CRYSTAL, TOKEN, TRAIN

DAILY, NORMAL = 1, 4
OPEN_DIALOG, GET_ITEM, UPGRADE, OPEN_STATION, EARN_GOLD, OWN_STATIONS, CARRY, SAME_CITY, BOSS = range(9)
# The game points at the map and at the market while these two run.
BUY_STATION, BUY_TRAIN = 4, 29

# Targets of OPEN_DIALOG that the server watches for (server/Quests.h).
CAPTAIN_DRIVES, RUNS_IDLE, COUPLED, HAS_WAREHOUSE, IN_ALLIANCE = range(101, 106)
# What they take and daily play doesn't bring: for who has given it away.
MEANS = {CAPTAIN_DRIVES: [(CAPTAIN, 1, 1)], COUPLED: [(CRYSTAL, 10)],
         HAS_WAREHOUSE: [(BUILDING_DRAWING, 21, 1), (GREEN_CRYSTAL, 20)]}

# Main line in the order of play: number, goal, title, what to do, amount, target, tokens, experience, hint.
# The experience alone reaches the level at which a later quest's button appears.
STORY = [
    (1, CARRY, "第一批客人", "把旅客和货物送到站。", 6, 0, 10, 100, "进站点击客货装车，再选目的地发车。"),
    (2, SAME_CITY, "坐满一车", "让一整车客货都去同一座城市，收入会多四分之一。", 1, 0, 10, 400, "挑同一块站牌后面的客货，把火车装满。"),
    (BUY_STATION, OPEN_STATION, "新的车站", "开通一座新车站，让铁路长一点。", 1, 0, 15, 900, "打开地图，点灰色的城市就能开通。"),
    (BUY_TRAIN, GET_ITEM, "新的火车", "到市场买一列喜欢的火车。", 1, 0, 20, 1400, "进站后打开市场，用点卷购买。"),
    (31, EARN_GOLD, "第一桶金", "靠运输赚到2万金币。", 20_000, 0, 20, 1600, "距离越远，每位客人付得越多。"),
    (30, UPGRADE, "跑得更快", "给火车升一级，速度、距离、动力、重量都可以。", 1, 0, 15, 300, "进站后点“性能”，再点属性旁边的“升级”。"),
    (33, BOSS, "挑战霸主", "击败邻省霸主，把铁路修进新的省份。", 30_000, 0, 30, 600, "在地图上找到霸主，点“挑战”，再靠运输赚够金币。"),
    # After the first boss: the smallest province has only four cities.
    (32, OWN_STATIONS, "五站连线", "拥有5座车站。", 5, 0, 25, 300, "先开通人口少的城市，价格便宜。"),
    (34, CARRY, "忙碌的站台", "亲自装车，运送100份客货。", 100, 0, 30, 600, "多派几列火车同时跑。站台空了，就点“刷新”。"),
    (35, SAME_CITY, "专列调度员", "发出10趟满载专列。", 10, 0, 30, 500, "把火车装满去同一座城市的客货。"),
    (36, OWN_STATIONS, "四通八达", "拥有8座车站。", 8, 0, 40, 500, "小城市便宜。从离你近的开始，一座一座往外连。"),
    (47, OPEN_DIALOG, "司机上岗", "请一位司机替你开车，你不在的时候他也在赚钱，直到工资用完。", 1, CAPTAIN_DRIVES, 40, 2000,
     "在司机管理里让司机上岗，到火车的“性能”里任命他，在他的技能页把这列火车设为梦想，再点“发车”，在地图上选好路线，点“自动”。工资管一天，可以提前“发薪”。"),
    (37, BOSS, "再战霸主", "击败第二位霸主。", 200_000, 0, 50, 9000, "挑一个离你最近的省份。"),
    (48, OPEN_DIALOG, "结伴同行", "加入一个联盟，或者自己创建一个。", 1, IN_ALLIANCE, 50, 3000,
     "进站后点左下角的“联盟”，挑一个还有空位的申请加入，盟主很快就会答复。"),
    (49, OPEN_DIALOG, "夜班列车", "让一列火车挂机。下线之前挂上，收入当场到账。", 1, RUNS_IDLE, 50, 4000,
     "在火车列表里点“转挂机”，到挂机页买好时间，点“挂机”，在地图上选好路线。再点“挂机”，“保存”路线，最后点它旁边的“挂机”。"),
    (38, EARN_GOLD, "铁路老板", "靠运输赚到100万金币。", 1_000_000, 0, 60, 6000, "给常跑的火车升级，赚得更快。"),
    (50, OPEN_DIALOG, "双车编组", "把两列同车型的火车编成一列，收入翻倍。", 1, COUPLED, 60, 8000,
     "没有两列同车型的火车，就到市场再买一列。在“性能”里让其中一列入库，再到司机管理的“编组”里，选另一列做主火车，选它做副火车。"),
    (40, GET_ITEM, "车队扩建", "再到市场买3列火车。", 3, 0, 80, 12_000, "车位满了，就在火车列表里点“增加车位”，或者让旧车入库。"),
    (41, BOSS, "三战霸主", "击败第三位霸主。", 3_000_000, 0, 100, 15_000, "长途专列最赚钱。"),
    (39, OWN_STATIONS, "二十座车站", "拥有20座车站。", 20, 0, 80, 10_000, "打开地图，点灰色的城市就能开通，先挑便宜的小城市。"),
    (51, OPEN_DIALOG, "自贸区动工", "在自贸区建一座仓库。", 1, HAS_WAREHOUSE, 100, 20_000,
     "进站后点“自贸区”，看完介绍就能得到图纸，再选一块空地建造仓库。"),
    (42, CARRY, "运输标兵", "亲自装车，运送400份客货。", 400, 0, 100, 30_000, "新火车的座位更多，升级车站能让客货更多。"),
    (43, UPGRADE, "精益求精", "给火车升级50次。", 50, 0, 120, 40_000, "前几级很便宜，每列火车的四个属性都可以升级。"),
    (44, BOSS, "四战霸主", "击败第四位霸主。", 50_000_000, 0, 150, 80_000, "编组以后收入翻倍。"),
    (45, BOSS, "全国通车", "击败最后一位霸主，所有城市都对你开放。", 600_000_000, 1, 300, 200_000, "给最好的火车配上司机，其余的下线前挂机。"),
    (46, OWN_STATIONS, "百城通达", "拥有100座车站。", 100, 0, 500, 300_000, "从东到西，一站一站连起来。"),
]
# They stand before a quest's other awards. A captain and crystals are for the next quest.
PRIZES = {35: (TRAIN, 14, 1), 36: (CAPTAIN, 1, 1), 38: (CRYSTAL, 20), 51: (GREEN_CRYSTAL, 100)}

# Every day: goal, title, what to do, amount, target, hint.
EVERY_DAY = [
    (CARRY, "学生专线", "今天送小学生去上学。", 10, 1, "进站后把左边的“全部”点成“任务”，在站牌后面找背着书包的小学生，亲自装车，送到他们要去的城市。"),
    (CARRY, "回家看看", "今天送老奶奶回家。", 10, 5, "进站后把左边的“全部”点成“任务”，在站牌后面找老奶奶，亲自装车，送到她们要去的城市。"),
    (CARRY, "苹果熟了", "今天运送苹果。", 10, 17, "进站后把左边的“全部”点成“任务”，用有货位的火车，亲自把站牌后面的苹果装车，送到站。"),
    (CARRY, "冬天的煤", "今天运送煤炭。", 10, 20, "进站后把左边的“全部”点成“任务”，用有货位的火车，亲自把站牌后面的煤炭装车，送到站。"),
    (SAME_CITY, "满载专列", "今天发出3趟满载专列。", 3, 0, "把所有座位和货位都装上去同一座城市的客货，再发车。"),
    (EARN_GOLD, "今日营业额", "今天赚到1万金币。", 10_000, 0, "火车到站的收入都算，司机和挂机赚的也算。"),
    (UPGRADE, "保养火车", "今天给火车升1级。", 1, 0, "进站后点“性能”，再点任何一个属性旁边的“升级”。")]


def add_quests(store):
    for place, (number, goal, title, text, amount, target, tokens, exp, hint) in enumerate(STORY):
        following = STORY[place + 1][0] if place + 1 < len(STORY) else 0
        prize = (CRYSTAL, tokens) if goal == BOSS else PRIZES.get(number)
        award = [prize] * bool(prize) + [(TOKEN, tokens), (GOLD, tokens * 100 * (place + 1)), (EXP, exp)]
        store.add("Quest", id=number, type=NORMAL, goal=goal, title=title, description=text, amount=str(amount),
                  target=target, next=following, award=store.award(*award), hint=hint)
    for deed, items in MEANS.items():
        store.award(*items, group=deed)
    for number, (goal, title, text, amount, target, hint) in enumerate(EVERY_DAY, 101):
        store.add("Quest", id=number, type=DAILY, goal=goal, title=title, description=text, amount=str(amount),
                  target=target, award=store.award((GEM, 1), (TOKEN, 5), (EXP, 100)), hint=hint)


FORCED, LEVEL, _, QUEST_DONE, QUEST_GOT, _ = range(6)
(NEXT, CLICK_CITY, BOARD, STATION_DEPART, ARRIVED, MAP_DEPART) = range(1, 7)
SPEED_UP_BUTTON = 9
# Words on the button of a tip: none, "next", "I see", "begin", "good".
NO_BUTTON, ON, SEEN, BEGIN, GOOD = range(5)
LOWER, MIDDLE, HIGHER = (480, 100), (480, 400), (480, 500)

# Where to look, in a picture of 960 x 640: 1 highlight or 2 arrow, which arrow (from 1: up, right, down, left), x, y.
SPOTS = {
    1: (1, 0, 480, 320), 2: (2, 3, 480, 320),  # the city in the middle of the map
    3: (1, 0, 244, 154), 4: (2, 3, 244, 154),  # the first passenger on the platform
    5: (1, 0, 903, 57), 6: (2, 3, 903, 57),    # the start button
    7: (1, 0, 571, 577), 8: (2, 1, 571, 577),  # the speed-up button
    9: (2, 2, 558, 295),                       # "yes" in the question that it asks
    10: (1, 0, -400, 320),                     # off the screen: nothing but the tip can be touched
}

# Number (the map moves to the first city at step 3, to the second at step 6), spots, operation that ends it, tips.
FIRST_TRIP = [
    (1, (10,), NEXT, MIDDLE, ["欢迎上车！我是站长小禾。这里有四列火车和三座车站，从今天起都归你管。", "先跑一趟试试吧，用不了一分钟。"]),
    (3, (1, 2), CLICK_CITY, LOWER, ["这是你的车站。点一下，进站看看。"]),
    (4, (3, 4), BOARD, HIGHER, ["站台上有人等车。点一下，请他上车。"]),
    (5, (5, 6), STATION_DEPART, HIGHER, ["坐好啦！点“发车”，选择要去的城市。"]),
    (6, (1, 2), CLICK_CITY, LOWER, ["他要去这座城市，点一下它。"]),
    (7, (5, 6), MAP_DEPART, HIGHER, ["路线画好了。再点一次，出发！"]),
    (8, (7, 8), SPEED_UP_BUTTON, LOWER, ["火车正在路上。点“加速”，让它立即到站。新手加速免费哦。"]),
    # The question stands in the middle now: only an arrow, so that nothing covers it.
    (9, (9,), ARRIVED, None, []),
    (10, (10,), NEXT, LOWER, ["到站！这趟是练习。以后每送到一位客人都有收入，越远越多。", "接下来就交给你了。跟着左上角的任务走，铁路会越修越长。"]),
]

# A new one goes to the end: worlds know by its place which of them a player has yet to see.
LEVEL_TIPS = {
    2: "车库开放了！不用的火车和零件都放在里面。",
    4: "进站后点“性能”就能查看火车信息，用点卷升级速度、距离、动力和重量。",
    11: "市场会随着等级上新车。去看看有没有你喜欢的？",
    10: "联盟、排行榜和排位赛都开放了。找几位朋友一起修铁路吧！站台上的客货现在按目的地收在站牌后面，点站牌就能展开。",
    15: "司机越多，自己跑的火车就越多。在司机管理里可以“购买司机”，也可以“增加司机位”。",
    20: "去自贸区看看吧！火车能拉贸易货物，那里还能建工厂和仓库。",
}
QUEST_TIPS = {
    (QUEST_GOT, BUY_STATION): "铁路该长一点了！打开地图拖一拖，附近标着“可以开通”的城市都买得起。",
    (QUEST_GOT, BUY_TRAIN): "车站多了，火车不够用。进站打开市场，挑一列新车。",
    (QUEST_GOT, 33): "每个省份都有一位霸主。在地图上向他挑战，赚够金币，那个省份就对你开放。",
    (QUEST_DONE, 2): "满载专列多赚四分之一。留意站牌，把去同一座城市的客货装在一起。",
}
ARRIVAL_TIP = 50
PROVINCE_GUIDES, TIPS_PER_GUIDE = 200, 10


def add_guides(store):
    for number, (kind, arrow, x, y) in SPOTS.items():
        store.add("GuideUi", id=number, type=kind, arrow=arrow, x=x, y=y)

    def tips(guide, texts, spot, button, last=0):
        """A chain of tip boxes; the last one tells the guide that it is over."""
        first = guide * TIPS_PER_GUIDE
        for number, text in enumerate(texts):
            on = number + 1 < len(texts)
            x, y = spot
            store.add("GuideDlg", id=first + number, figure=1 + guide % 3 if guide >= PROVINCE_GUIDES else 1, text=text,
                      next=first + number + 1 if on else last, button=ON if on and button else button, x=x, y=y)
        return first if texts else 0

    def guide(number, kind, value, spots, operation, first, following=0):
        store.add("Guide", id=number, type=kind, tip=first, spots=spots, operations=[operation], trigger=value, next=following)

    for place, (number, spots, operation, spot, texts) in enumerate(FIRST_TRIP):
        following = FIRST_TRIP[place + 1][0] if place + 1 < len(FIRST_TRIP) else 0
        button = NO_BUTTON if operation != NEXT else BEGIN if following else GOOD
        guide(number, FORCED, 0, spots, operation, tips(number, texts, spot, button), following)
    for number, (level, text) in enumerate(LEVEL_TIPS.items(), ARRIVAL_TIP):
        guide(number, LEVEL, level, (), NEXT, tips(number, [text], MIDDLE, SEEN))
    for number, ((kind, quest), text) in enumerate(QUEST_TIPS.items(), ARRIVAL_TIP + 20):
        guide(number, kind, quest, (), NEXT, tips(number, [text], MIDDLE, SEEN))
    for province in store["ProvinceNear"]:
        name, boss = province.name.split("·")
        texts = [f"{boss}守着{name}的铁路，想过去可不容易。", "让火车多跑几趟，赚够任务要的金币，这个省份就对你开放。现在去看看任务吧！"]
        # Below 0 the last tip opens the quests.
        guide(province.guide, FORCED, 0, (), NEXT, tips(province.guide, texts, MIDDLE, GOOD, last=-1))
