"""The free trade zone: its plot, buildings, cargo, recipes, tasks and shop."""
from store import BUILDING_DRAWING, GREEN_CRYSTAL, TRAIN, TRAIN_DRAWING, ZONE_CARGO

TRADE, DESIGN, RESEARCH, FACTORY, WAREHOUSE, LANDSCAPE = 1, 2, 3, 4, 5, 100
BUILDING_LEVELS, LANDSCAPE_LEVELS, CARRIAGE_LEVELS, EQUIPMENT_LEVELS = 30, 10, 10, 20
CELL_WIDTH = 56
PICTURE_SIZE = 4137, 2537
GRID = 24
FREE_TRADE_ZONE = 138

# Six kinds of cargo: what stations offer, and what the kind's factory makes of it.
CARGO = [("农产", "小麦 大豆 苹果", "面粉 豆油 果汁"), ("矿产", "铁矿石 煤炭 铝土", "钢材 焦炭 铝材"),
         ("纺织", "棉花 羊毛 蚕丝", "布料 毛衣 丝绸"), ("林产", "原木 橡胶 竹子", "家具 轮胎 竹编"),
         ("电子", "硅砂 铜料 塑料", "芯片 电缆 外壳"), ("食品", "牛奶 海鲜 茶叶", "奶酪 罐头 茶饼")]

# Number, name, footprint, rarity 1-4.
LANDSCAPES = [(101, "小花坛", 1, 1, 1), (102, "路灯", 1, 1, 1), (103, "喷泉", 2, 2, 2), (104, "凉亭", 2, 2, 2),
              (105, "风车", 2, 2, 3), (106, "池塘", 3, 2, 2), (107, "樱花林", 3, 3, 3), (108, "钟楼", 2, 2, 3),
              (109, "摩天轮", 3, 3, 4), (110, "火车雕像", 2, 3, 4), (111, "音乐广场", 5, 5, 4), (112, "灯塔", 1, 1, 3)]

# What a level costs.
COSTS_DRAWINGS, COSTS_CARGO, COSTS_CRYSTALS = 0, 1, 2
NEEDS_BUILDING = 1
PROSPERITY, DESIGNS, EQUIPMENT_DRAWS, DRAWING_DRAWS, OUTPUT, STOCK = 1, 2, 3, 4, 7, 8
DAY_TASKS, WEEK_TASKS = 5, 6
EFFECTS = {PROSPERITY: "繁荣度+{1}", DESIGNS: "{0}每日设计次数+{1}", EQUIPMENT_DRAWS: "{0}每日装备研究+{1}",
           DRAWING_DRAWS: "{0}每日图纸研究+{1}", OUTPUT: "{0}产能+{1}", STOCK: "{0}容量+{1}"}


def raw(kind, number):
    return (kind - 1) * 6 + number


def product(kind, number):
    return raw(kind, number) + 3


def add_buildings(store):
    kinds = range(1, len(CARGO) + 1)
    buildings = [(1, "贸易中心", 3, 3, TRADE, 4), (2, "设计院", 3, 3, DESIGN, 4), (3, "研究所", 3, 3, RESEARCH, 4)]
    buildings += [(10 + kind, f"{CARGO[kind - 1][0]}工厂", 3, 3, FACTORY, 2) for kind in kinds]
    buildings += [(20 + kind, f"{CARGO[kind - 1][0]}仓库", 3, 2, WAREHOUSE, 2) for kind in kinds]
    buildings += [(number, name, w, h, LANDSCAPE, rarity) for number, name, w, h, rarity in LANDSCAPES]
    for number, name, w, h, kind, rarity in buildings:
        # The footprint's lowest corner lies as many half cells from the picture's left edge as it is deep.
        store.add("ZoneBuildShow", id=number, columns=w, rows=h, name=name, picture=f"zone_{number}.png",
                  offsetX=h * CELL_WIDTH, type=kind, quality=rarity)
        first = number * 10**8
        if kind == LANDSCAPE:
            helped = 11 + number % len(CARGO) if rarity > 1 else 21 + number % len(CARGO)
            for level in range(1, LANDSCAPE_LEVELS + 1):
                span = first + level * 10001
                store.add("NaBuildingLevelEff", key=span, effect=PROSPERITY, value=w * h * rarity * level * 2)
                if level >= 5:
                    store.add("NaBuildingLevelEff", key=span, effect=OUTPUT if helped < 20 else STOCK, building=helped,
                              value=rarity * (level - 4) * 5)
                key = number * 10000 + level
                store.add("NaBuildingLevelCost", key=key, kind=COSTS_DRAWINGS, amount=1 + level // 4)
            # Crystals only to build it: the sheet of a landscape's next level has no line for them.
            store.add("NaBuildingLevelCost", key=number * 10000 + 1, kind=COSTS_CRYSTALS, amount=20 * rarity * rarity)
            store.add("NaBuildingLevelNeed", key=number * 10000, amount=30 * (rarity - 1) ** 2)
            store.add("NaLandscape", building=number, most=12 // (w * h) + 1)
            continue
        gains = {FACTORY: [(OUTPUT, 20)], WAREHOUSE: [(STOCK, 200)], DESIGN: [(DESIGNS, 1)],
                 RESEARCH: [(EQUIPMENT_DRAWS, 1), (DRAWING_DRAWS, 1)], TRADE: []}[kind]
        # The same at every level: the answer to a level-up doesn't tell of a new prosperity.
        store.add("NaBuildingLevelEff", key=first + 10000 + BUILDING_LEVELS, effect=PROSPERITY, value=10)
        store.add("NaBuildingLevelNeed", key=number * 10000)
        if kind == FACTORY:
            store.add("NaBuildingLevelNeed", key=number * 10000, kind=NEEDS_BUILDING, building=number + 10, amount=1)
        for level in range(1, BUILDING_LEVELS + 1):
            for effect, gain in gains:
                store.add("NaBuildingLevelEff", key=first + level * 10001, effect=effect, value=gain * (level + 2))
            store.add("NaBuildingLevelNeed", key=number * 10000 + level, amount=15 * (level - 1) * (level + 4) // 2)
    for level in range(1, BUILDING_LEVELS + 1):
        store.add("NaBuildingLevelCost", key=level, kind=COSTS_DRAWINGS, amount=1 + level // 5)
        if level > 1:  # few: every building wants the same product at a level, and one train hauls for it
            store.add("NaBuildingLevelCost", key=level, kind=COSTS_CARGO, cargo=product(1 + (level - 2) % len(CARGO), 1 + (level - 2) // len(CARGO) % 3),
                      amount=9 + level // 2)
        store.add("NaBuildingLevelCost", key=level, kind=COSTS_CRYSTALS, amount=10 * level * (level + 1))
    for number, text in EFFECTS.items():
        store.add("NaEff", id=number, text=text)
    # The plot lies low in the picture, since the view opens on its lowest corner (FOOT in art/harbour.py).
    store.add("ZoneCommon", id=1, columns=GRID, rows=GRID, name="自贸区", originX=PICTURE_SIZE[0] // 2 - CELL_WIDTH,
              originY=PICTURE_SIZE[1] - 200 - CELL_WIDTH)
    for building, column, row in ((1, 7, 7), (2, 3, 9), (3, 9, 3)):
        store.add("ZoneOccupy", id=building, building=building, column=column, row=row)
    for kind in kinds:  # a warehouse brings a train for its cargo, with one zone carriage, and enough for the factory's first batch
        store.add("NaTaskBuild", building=20 + kind,
                  award=store.award((GREEN_CRYSTAL, 200), (TRAIN, 71 + kind % 6, 1, 10000), (ZONE_CARGO, raw(kind, 1), 60)))
        store.add("NaTaskBuild", building=10 + kind, award=store.award((GREEN_CRYSTAL, 300)))
    for number in (109, 110, 111):
        store.add("NaTaskBuild", building=number, award=store.award((GREEN_CRYSTAL, 500)))


def add_cargo(store):
    for kind, (name, fresh, made) in enumerate(CARGO, 1):
        store.add("NaCargoType", id=kind, name=name)
        for number, cargo in enumerate(fresh.split(), 1):
            store.add("NaCargo", id=raw(kind, number), type=kind, weight=10 * number, name=cargo, warehouse=20 + kind, score=number)
        for number, cargo in enumerate(made.split(), 1):
            store.add("NaCargo", id=product(kind, number), type=kind, weight=15 * number, name=cargo, factory=10 + kind,
                      warehouse=20 + kind, score=10 * number)
            # The first product needs no other kind: that would take a second warehouse and a second train.
            other = kind % len(CARGO) + 1
            inputs = {raw(kind, number): 3} if number == 1 else {raw(kind, number): 2, raw(other, number): 1}
            for used, amount in inputs.items():
                store.add("NaCargoProduce", product=product(kind, number), input=used, amount=amount)
    size = {row.id: row.size for row in store["Station"]}
    sellers = [station for station in size if size[station] >= 2 and station != FREE_TRADE_ZONE]
    offers = {station: (number % len(CARGO) + 1, number // len(CARGO) % 3 + 1) for number, station in enumerate(sellers)}
    for province in store["Province"]:  # everybody begins among sellers of what the first warehouse's train carries
        offers.update(zip(province.stations, ((1, 1), (1, 2), (1, 3))))
    for station, (kind, cargo) in sorted(offers.items()):
        store.add("NaCargoFresh", station=station, cargo=raw(kind, cargo), amount=100 * size[station],
                  permitPrice=20 * size[station] * cargo)
    for level in range(1, CARRIAGE_LEVELS + 1):  # the first needs no other carriage: those cost days of tokens
        store.add("NaCarriageLvup", level=level, achievement=min(6, level // 2 + 1), carriages=level - 1, groups=min(6, level // 3),
                  greenCrystals=30 * level * level)


def add_equipment(store):
    leads = {1: ("货物重量减少", "牵引力提高"), 2: ("超重率降低", "途中损耗降低"), 3: ("车厢阻力降低", "每节车厢载货")}
    # In 1/10000, save for the last: units for each carriage.
    values = {1: ([500, 500], [200, 300]), 2: ([1000, 20], [300, 9]), 3: ([500, 2], [250, 1])}
    for slot, (first, second) in leads.items():
        for kind, (name, _, _) in enumerate(CARGO, 1):
            store.add("NaEquipProp", slot=slot, type=kind, firstValues=values[slot][0], gains=values[slot][1],
                      effects=[f"{name}{first}", f"{name}{second}"])
    for level in range(1, EQUIPMENT_LEVELS + 1):
        store.add("NaEquipLvupCost", level=level, kind=0, amount=5 * level)
        store.add("NaEquipLvupCost", level=level, kind=1, amount=10 * level * level)
    # Draws: three kinds of equipment, train drawings, buildings, buildings during the activity.
    for number, cost in enumerate((20, 20, 20, 30, 20, 15), 1):
        store.add("NaLotteryCost", id=number, cost=cost)
    events = [("货源减少", "供货车站的货源减少了", 30), ("货源充足", "供货车站的货源增加了", 50),
              ("线路检修", "检修期间暂停装卸货物", 0), ("大雾天气", "雾天慢行，运行时间变长", 20),
              ("许可涨价", "许可证比平时贵一些", 20), ("许可优惠", "许可证比平时便宜", 20),
              ("一路颠簸", "货物途中损耗增加", 10), ("加固包装", "货物途中损耗减少", 10)]
    for number, (name, text, percent) in enumerate(events, 1):
        store.add("NaEvent", id=number, name=name, description=text, percent=percent)


def add_tasks(store):
    for effect, text, first, levels in ((DAY_TASKS, "每日贸易任务+{1}", 3, 5), (WEEK_TASKS, "每周贸易任务+{1}", 2, 10)):
        store.add("NaEff", id=effect, text=text)
        for level in range(1, BUILDING_LEVELS + 1):
            store.add("NaBuildingLevelEff", key=TRADE * 10**8 + level * 10001, effect=effect, value=first + level // levels)
    # Weekly, what is wanted, units for the first kind of cargo, crystals for a unit. Only who reaches the zone can load products.
    tasks = (0, raw, 10, 4), (1, product, 20, 15), (1, raw, 30, 5)
    for number in range(1, 18 * len(tasks) + 1):
        week, wanted, units, crystals = tasks[(number - 1) // 18]
        kind, cargo = (number - 1) % len(CARGO) + 1, (number - 1) // len(CARGO) % 3 + 1
        amount = units * cargo
        load = ("点“许可”，输入{0}，看看你的哪座车站出售它。让带贸易车厢的火车去装货" if wanted == raw
                else "让带贸易车厢的火车在上海装货")
        store.add("NaTask", id=number, weekly=week, cargo=wanted(kind, cargo), amount=amount, title="运送{0}{1}件",
                  description=f"把{{1}}件{{0}}运到{{2}}。{load}，再开往{{2}}。")
        # A daily task also feeds the factories of those whose railway hasn't reached the zone yet.
        store.add("NaTaskAward", task=number, greenCrystals=amount * crystals * (cargo if wanted == product else 1),
                  withoutCargo=week, cargo=raw(kind, 1), amount=5 + 10 * cargo)
    # The first number of each tab, then its goods and their prices.
    tabs = [(1, BUILDING_DRAWING, [(11, 120), (21, 100), (103, 150), (109, 400), (111, 500)]),
            (111, TRAIN_DRAWING, [(73, 15), (74, 30), (75, 60), (76, 120)]),
            (211, TRAIN, [(77, 1200), (82, 1500), (78, 2400)]), (301, GREEN_CRYSTAL, [(0, 80), (0, 360), (0, 1600)])]
    names = {TRAIN: store.names("Train"), TRAIN_DRAWING: store.names("Train"), BUILDING_DRAWING: store.names("ZoneBuildShow")}
    for tab, (first, kind, goods) in enumerate(tabs):
        for number, (item, price) in enumerate(goods, first):
            amount = price + price // 4 if kind == GREEN_CRYSTAL else 1
            name = f"绿水晶×{amount}" if kind == GREEN_CRYSTAL else names[kind][item] + {TRAIN: "", TRAIN_DRAWING: "火车图纸"}.get(kind, "图纸")
            store.add("NaSellMatchShop", id=number, tab=tab, price=price, award=store.award((kind, item, amount)),
                      picture="emerald.png" if kind == GREEN_CRYSTAL else "", name=name)
    for page in (1, 2, 3):
        for number in (1, 2, 3):
            store.add("NaHelp", page=page, picture=f"na_help_{page}_{number}.png")


def add_zone(store):
    add_buildings(store)
    add_cargo(store)
    add_equipment(store)
    add_tasks(store)
