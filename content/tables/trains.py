"""Train types, and what belongs to them: levels, parts, groups, achievements, museum, captains."""
from slips import reading

ANY, CHINA, GERMANY, AMERICA = range(4)

# Family: speed (tenths of km/h), range (map units), seats at its first and at its last train; comfort (1/10000).
FAMILIES = {
    "steam": ("蒸汽机车", (900, 1250), (850, 1050), (6, 8), 300),
    "diesel": ("内燃机车", (1250, 1650), (1050, 1400), (8, 11), 600),
    "electric": ("电力机车", (1650, 2200), (1400, 1850), (11, 15), 900),
    "emu": ("动车组", (2200, 2800), (1850, 2500), (15, 20), 1400),
    "highspeed": ("高速列车", (2800, 3800), (2500, 3500), (20, 27), 2000),
    "maglev": ("磁浮列车", (4300, 6200), (3500, 5200), (27, 40), 3000),
    "freight": ("重载货车", (1000, 2600), (1200, 3600), (12, 44), 200),
    "theme": ("主题列车", (1800, 5200), (1600, 4800), (14, 42), 4000),
}
KINDS = {family: number for number, family in enumerate(FAMILIES, 1)}

# First and last id, family, then the trains: name, country, what it carries (b both, p passengers, c cargo), two colours.
# What a train can do follows from its place in such a row, so nobody joins or leaves one: that would change the others.
TRAINS = [
    (1, 12, "steam", """
        晨光 1 b 2f5d50 d8b25c   拓荒牛 1 b 5a3d2b c98b4a   白烟 3 b 3a3f4a c0c6cf   铁马 2 b 1f2430 b03030
        山鹰 1 b 27476e e0b040   黑珍珠 2 p 15171c d0d4dc   北风 2 c 38506a a8c4dc   老船长 3 p 6b2a2a e8d8b0
        红轮 1 c 1c1c1e c8382c   远行者 3 b 7a4a20 f0d890   雷鸣 1 p 30343c f0a030   金笛 2 b 4a2f1a f4c542"""),
    (13, 24, "diesel", """
        蓝鲸 1 b 1d5fa8 f2f2f2   草原狼 1 c 6b7a3a e8dca8   橙石 3 b e06a1c 2a2a30   骆驼 1 c c8964a 6a3c1c
        绿野 1 p 2e8a4a f0e8c8   巨石 2 c 5a626c e8b420   海豚 1 p 2a9ac0 ffffff   赤兔 1 b c02a2a f4d8a0
        破晓 2 p e88a3c 3c2a5a   脊梁 1 c 3a4a3a e05030   猎户 3 b 20304a d8d8e0   青牛 1 b 3c7a78 e0d0a0"""),
    (25, 36, "electric", """
        闪电 1 b 1a3c8a f8d030   蜂鸟 2 p 20a07a f0f0f0   银杏 1 p e0b020 4a3a20   朱雀 1 c c0301c f4c060
        飞瀑 1 b 2a7ab8 e8f4fa   彩虹 0 p e84a5a 50b8e0   磁针 2 c 4a5058 e03a3a   蓝宝 1 p 1c4ab0 c0d8f8
        电光 3 b 3a2a6a f0e050   玄武 1 c 1e2a28 5aa890   极光 2 p 1a3050 5af0b0   火凤 1 b d04a18 ffd060"""),
    (37, 48, "emu", """
        海燕 1 p f4f6f8 2a6ab0   白鸽 1 p ffffff c8cdd4   柳叶 1 p e8f4e0 4a9a4a   雨燕 2 p dfe6ee 28384c
        青鸟 1 b d8f0f4 1a8a9a   锦鲤 1 p fff4ec e8502a   玉兔 1 p ffffff f0a0b8   云雀 3 b f0ece0 8a5a2a
        梅花 1 p fff0f4 c82a5a   飞鱼 2 b e4ecf4 1a50a0   紫藤 1 p f4f0fa 7a4ab0   信风 1 b f0f4f4 20708a"""),
    (49, 60, "highspeed", """
        白龙 1 p ffffff c83030   青龙 1 p eaf4f4 108080   追风 1 b f4f4f0 e0a020   流星 2 p e8ecf4 303a8a
        银河 1 p d8dce8 1c2050   逐日 1 p fff6e0 f07a10   飞鹤 1 p ffffff 202020   箭鱼 3 b e0e8f0 3060a0
        金龙 1 p f8e8b8 c89010   旋风 2 b d8dce0 a02828   赤龙 1 p c82020 f4e0c0   星辰 0 p 20284a e8d878"""),
    (61, 70, "maglev", """
        浮云 1 p f4f8fc 70b0e0   月影 1 p e0e0f0 5050a0   幻影 2 p 2a2a3a a0a0f0   光梭 1 b f0fff8 20c090
        天梭 1 p eaf0ff 2050e0   量子 3 b 202830 30f0e0   鲲鹏 1 b e0ecf4 184878   天马 1 p fff8f0 d09050
        星河 1 p 101838 90b0ff   极速 0 p f02838 f8f8f8"""),
    (71, 78, "freight", """
        大力士 1 c 8a4a20 e8c060   粮仓 1 c d8a840 6a4a1a   矿石王 2 c 6a3a2a c8a080   象群 3 c 6a7078 d0d4d8
        铁牛 1 c 3a3c40 e0a020   黑金 2 c 1c1e22 f08020   冰鲜 1 c e0f0f8 3088c0   港口之星 1 c 1a4a8a f05030"""),
    (81, 88, "theme", """
        樱花 0 p ffe0ea e86a90   熊猫 1 b ffffff 202224   海盗 0 b 3a2418 d8b060   冬雪 0 p e8f4ff d03030
        西瓜 1 b 2a9a3a e84050   糖果 0 p ff90b8 80e0f0   恐龙 3 b 4a9a4a f0d050   宇航员 3 p f0f0f4 f07820"""),
]
# Who came later: a new number, the family, how good the train is in it (from 0 as the first to 1 as the last of its row),
# and the player's level at which the market brings it, 0 for theme trains. Then as above. The price follows from the level, so
# that is the one of trains as good as it. What a theme train wears on its roof stands in MOTIFS of content/art/rolling.py.
LATER_TRAINS = """
    100 theme 0 0 云端 0 p 70c0f0 ffffff
    101 theme 1 0 龙灯 1 b d82818 ffd040"""
SHOWN_PLACES = 4
LAST_LEVEL = 120
TRAIN_LEVELS = 100
GROUP_LEVELS = 6
SLOTS = ("车身", "引擎", "车头", "图纸")
# The zone cargo that a pulling train takes: its own kind goes by the order of the freight trains.
FIRST_FREIGHT, FREIGHT_KINDS = 71, 6
# Missing parts of older trains are filled in for crystals, those of newer ones for gems.
GEM_PARTS_LEVEL = 40


class Train:
    def __init__(self, number, family, place, name, country, load, body, trim):
        self.id, self.family, self.name, self.country = number, family, f"{name}号", int(country)
        self.load, self.colours = load, (body, trim)
        title, speed, reach, seats, comfort = FAMILIES[family]
        self.title = title
        self.speed, self.range, self.seats = (round(a + (b - a) * place) for a, b in (speed, reach, seats))
        if load == "c":
            self.seats += self.seats // 4
        self.comfort = comfort + round(place * 300)
        self.kind = KINDS[family]
        # Running costs take about a tenth of what a full train earns.
        self.weight = round(40000 * self.seats / self.speed)
        self.power = 240 + 10 * self.seats
        self.gems = 0
        self.first_level = 0

    def places(self, kind):
        """Passenger ('p') or cargo ('c') places, coded: hundreds are not drawn, units are."""
        number = 0
        if self.load == kind:
            number = self.seats
        elif self.load == "b":
            number = self.seats // 2 if kind == "c" else self.seats - self.seats // 2
        shown = min(number, SHOWN_PLACES)
        return (number - shown) * 100 + shown

    def picture(self):
        return f"t_{self.id:04}.png"

    def carriage(self):
        return f"x_{self.id:04}.png"


def read_trains():
    trains = []
    for first, last, family, text in TRAINS:
        words = text.split()
        rows = [words[i:i + 5] for i in range(0, len(words), 5)]
        if len(rows) != last + 1 - first:
            raise SystemExit(f"trains.py: nobody joins or leaves the {family} row of TRAINS; new trains go to LATER_TRAINS")
        for number, row in enumerate(rows):
            trains.append(Train(first + number, family, number / (len(rows) - 1), *row))
    main = [t for t in trains if t.family not in ("freight", "theme")]
    freight = [t for t in trains if t.family == "freight"]
    for row in (main, freight):
        for number, train in enumerate(row):
            # The market brings a new train every two levels or so. None goes: museum and achievements ask for all.
            train.first_level = 1 + round(number / len(row) * (LAST_LEVEL - 15))
    words = LATER_TRAINS.split()
    for row in (words[i:i + 9] for i in range(0, len(words), 9)):
        with reading(f"trains.py, LATER_TRAINS, {' '.join(row)}"):
            number, family, place, level, *look = row
            trains.append(Train(int(number), family, float(place), *look))
            trains[-1].first_level = int(level)
    for train in trains:
        if train.family == "theme":
            train.price = train.seats * 12
            train.gems = train.seats * 6
        else:
            train.price = round(8 * 1.055 ** train.first_level * (1.2 if train.family == "freight" else 1))
    return trains


def add_train(store, train):
    pulls = train.family in ("freight", "theme") or train.id >= 25 and train.load != "p"
    cargo_kind = 1 + train.id % FREIGHT_KINDS if pulls else 0
    puller = FIRST_FREIGHT + (cargo_kind - 1) if pulls else 0
    bands = [1000 if 0 < train.first_level <= low + 9 else 0 for low in range(1, LAST_LEVEL, 10)]
    parts = [train.id * 10 + slot for slot in range(1, 5)]
    load = {"b": "客货两用", "p": "专载旅客", "c": "专运货物"}[train.load]
    store.add("Train", id=train.id, name=train.name, description=f"{train.title}，{load}", kind=train.kind,
              country=train.country, comfort=train.comfort, range=train.range, speed=train.speed, weight=train.weight,
              power=train.power, traction=1000 + 50 * train.seats, drag=600 + 10 * train.seats, cargoType=cargo_kind,
              cargoCostRate=200, seats=train.places("p"), cargoPlaces=train.places("c"), picture=train.picture(),
              carriagePicture=train.carriage(), firstLevel=train.first_level, price=train.price, gems=train.gems,
              offered=bands, parts=parts, fillable=int(train.first_level > 10), mostCarriages=most_carriages(train.kind),
              mostZoneCarriages=most_carriages(train.kind) if pulls else 0, zoneCarriage=puller,
              fillGems=max(1, train.price // 100) if train.first_level > GEM_PARTS_LEVEL else 0)
    for slot, (part, name) in enumerate(zip(parts, SLOTS)):
        store.add("Part", id=part, name=f"{train.name}{name}", partClass=slot, train=train.id, price=max(1, train.price // 4))
    if train.family in ("maglev", "theme"):
        store.add("CouponTrain", train=train.id, listed=1)


def add_trains(store):
    trains = read_trains()
    for train in sorted(trains, key=lambda train: -train.first_level):  # as the market lists them
        add_train(store, train)
    for family, kind in KINDS.items():
        store.add("TrainGrouptypeName", kind=kind, name=FAMILIES[family][0])
    for level in range(1, TRAIN_LEVELS + 1):
        done = level - 1
        store.add("TrainLevel", level=level, range=1000 + 20 * done, speed=1000 + 15 * done, weight=1000 - 6 * done,
                  power=1000 + 20 * done, cost=round(2 * 1.072 ** done))
    for level in range(1, GROUP_LEVELS + 1):
        crystals = 10 * 3 ** (level - 1)
        store.add("TrainGroupCompose", id=level, level=level, crystals=crystals)
        store.add("TrainGroupComposeMaterial", level=level, crystals=crystals * 3)
    for carriages in range(1, 21):
        store.add("JinhuaLv", id=carriages, highest=carriages * 25)
    add_achievements(store, trains)
    add_museum(store, trains)
    add_captains(store)
    return trains


ROOMS = [("蒸汽与内燃", ("steam", "diesel")), ("电力与动车", ("electric", "emu")),
         ("高速与磁浮", ("highspeed", "maglev")), ("货运与主题", ("freight", "theme"))]
MUSEUM_PRIZES = 84, 85, 86, 70  # of a full room: no train that stands in it
# Among so many trains of a room its stands are shared out. Players are filling them, so later trains have none.
MUSEUM_TRAINS = 24, 24, 22, 18


def most_carriages(kind):
    """The game strengthens no train that has ten."""
    return min(10, 4 + kind * 2)


def add_achievements(store, trains):
    # Effects by their number in the game: what all trains of the kind, or of the country, gain.
    RANGE, SPEED, POWER, SEAT, EVOLUTION, COMFORT, COUNTRY_COMFORT, UPGRADE_PRICE = 4, 5, 7, 8, 10, 11, 14, 21
    bands = [(low, low + 19) for low in range(1, TRAIN_LEVELS, 20)]
    for room, (name, families) in enumerate(ROOMS, 1):
        store.add("AchieveRoom", id=room, name=name, picture=f"achieve_room_{room}.png")
        for train in trains:
            if train.family not in families:
                continue
            low, high = bands[train.id % len(bands)]
            last = (UPGRADE_PRICE, low * 1000 + high, 2) if train.id % 2 else (EVOLUTION, train.kind, 5)
            effects = [(SPEED, train.kind, train.speed // 100), (RANGE, train.kind, train.range // 50),
                       (POWER, train.kind, 10), (COMFORT, train.kind, 100),
                       (COUNTRY_COMFORT, train.country, 50) if train.country else (COMFORT, train.kind, 150),
                       last if train.id % 3 else (SEAT, train.kind, 1)]
            store.add("Achieve", id=train.id, train=train.id, room=room, costGrade=train.kind,
                      steps=[dict(effect=effect, subject=subject, value=value) for effect, subject, value in effects])
    for kind in KINDS.values():
        for step in range(1, 7):
            store.add("AchieveCost", id=kind * 100 + step, groups=step - 1, carriages=most_carriages(kind) * step // 6 if step > 1 else 0,
                      evolution=(step - 2) * 25 if step > 2 else 0, material=step * (step + 1) // 2)


def add_museum(store, trains):
    from store import CRYSTAL, GOLD, TOKEN, TRAIN  # here, as the pictures load this file alone
    stars, places = 5, 4
    # For a full star; the award pages of the rooms name them.
    awards = [[(GOLD, 5_000_000)], [(GOLD, 10_000_000), (TOKEN, 200)], [(TOKEN, 600)], [(TOKEN, 800), (CRYSTAL, 100)],
              [(CRYSTAL, 300)]]
    for room, ((name, families), prize, count) in enumerate(zip(ROOMS, MUSEUM_PRIZES, MUSEUM_TRAINS), 1):
        store.add("MuseumClient", id=room, name=f"{name}馆", picture=f"museum_room_{room}.png")
        shown = [train.id for train in trains if train.family in families][:count]
        slots = [room * 100000 + star * 1000 + place for star in range(1, stars + 1) for place in range(1, places + 1)]
        for number, slot in enumerate(slots):
            train = shown[number * len(shown) // len(slots)]
            star = slot // 1000 % 100
            award = awards[star - 1] + [(TRAIN, prize, 1)] * (star == stars)
            store.add("MuseumTrain", id=slot, train=train, count=1 + star // 2,
                      award=store.award(*award) if slot % 1000 == places else 0, next=(slots[1:] + [0])[number])


# Name, then what each level adds, in hundredths of a percent. A shorter running time counts down.
SKILLS = [("自动发车", 0), ("远行", 200), ("动力充沛", 200), ("行车用时", -100), ("联盟之心", 200), ("庆典达人", 200),
          ("同城好手", 300)]
SKILL_LEVELS = 30


def add_captains(store):
    for number, (name, slots, wage) in enumerate((("见习司机", 1, 1), ("老练司机", 2, 2), ("王牌司机", 3, 4)), 1):
        store.add("Captain", id=number, name=name, slots=slots, wage=wage)
    for skill, (name, gain) in enumerate(SKILLS, 1):
        store.add("CaptainSkill", id=skill, name=name, prices=[10, 20, 40, 80, 160])
        for level in range(1, SKILL_LEVELS + 1):
            store.add("CaptainSkillLevel", id=skill * 1000 + level, name=f"{name}{level}级", effect=gain * level,
                      cost=round(4 * 1.15 ** (level - 1)))
    for extra in range(6):
        store.add("CaptainSlot", extra=extra, price=30 * 2 ** extra)
