"""Looks for mistakes in finished tables: wrong types, double keys, and numbers that point at nothing."""
import collections
import itertools
import math
import re
from pathlib import Path

import contests
import rankings
import shops
from quests import BOSS, CARRY, OWN_STATIONS
from slips import reading
from store import PART, TABLES, TRAIN, cells

# Which columns name a row of which table; "?" allows 0 for none. Every column `award` names a group of Award.
REFERENCES = """
Train.parts Part, Train.zoneCarriage Train?, Part.train Train, CouponTrain.train Train, Achieve.train Train
Achieve.room AchieveRoom, MuseumTrain.train Train, MuseumTrain.next MuseumTrain?
Station.province ProvinceNear, Province.id ProvinceNear, Province.stations Station, ProvinceNear.neighbours ProvinceNear?
ProvinceNear.guide Guide, Guide.tip GuideDlg?, Guide.spots GuideUi?, Guide.next Guide?, Quest.next Quest?
DailyCity.station Station, CommodityIds.commodity Commodity, CommodityIds.part Part, VipGift.vipLevel Vip
AllianceStationFightAward.station Station, AllianceGroupBuyCost.offer AllianceGroupBuyShop
NaCargo.type NaCargoType, NaCargo.factory ZoneBuildShow?, NaCargo.warehouse ZoneBuildShow?
NaCargoFresh.station Station, NaCargoFresh.cargo NaCargo, NaCargoProduce.product NaCargo, NaCargoProduce.input NaCargo
NaBuildingLevelCost.cargo NaCargo?, NaBuildingLevelEff.effect NaEff, NaBuildingLevelEff.building ZoneBuildShow?
NaLandscape.building ZoneBuildShow, NaTask.cargo NaCargo, NaTaskAward.task NaTask, NaTaskAward.cargo NaCargo
NaTaskBuild.building ZoneBuildShow, NaEquipProp.type NaCargoType, ZoneOccupy.building ZoneBuildShow
"""
AWARD_IS_OPTIONAL = ("MuseumTrain", "Commodity")
AWARD_ITEMS = {1: "Train", 3: "Part", 4: "Captain", 32: "ZoneBuildShow", 33: "Train", 36: "NaCargo"}

# Award groups that follow each other, the best place first: the first, and how many.
PLACES = [(rankings.WEEK_INCOME + 1, 10), *((groups + 1, 5 * tables) for _, _, tables, groups in rankings.BOARDS),
          (shops.GROUP_RANKS, 4), (shops.TASK_RANKS, 8), (contests.TASK_RANK, 8)]

# Rows that the program asks for by number.
NEEDED = {
    "Station": (47, 138), "Train": (1, 5, 10, 58, 100, 101), "Goods": (3, 10, 17, 88), "Quest": (4, 29), "Guide": (1, 3, 6),
    "Captain": (1, 2, 3), "CaptainSkill": range(1, 8), "Sound": range(28), "ZoneBuildShow": (1, 2, 3), "ZoneCommon": (1,),
    "Commodity": (1, *range(11, 79), *range(101, 105), *range(138, 146), 180, 181, 212, *range(219, 223), 226, 227, 250, 251,
                  261, 262, 263, 324, 325, 326, *range(451, 456), *range(1385, 1389)),
    "ErrorDefine": (100, 101, 102, 103, 109, 1012, 1020, 1183, 1216, 1227, 1301, 3401, 3802, 3814, 3815, 3817, 4002, 4003, 4211, 4303,
                    4304, 4320, 4321, 4322, 4324, 4900, 5000, 5200),
    "ActiveRule": (1, 2, 3, 4, *range(8, 57)), "NaEvent": range(1, 9), "NaLotteryCost": range(1, 7),
}


def fits(value, kind):
    if kind == "s":
        return isinstance(value, str)
    return type(value) is int and abs(value) < 2 ** (31 if kind == "i" else 63)


def id_of(row):
    """Other tables name a row by its first column."""
    return next(iter(vars(row).values()))


def references():
    """(table, column, the table that it names)"""
    awards = [(name, "award", "Award?" if name in AWARD_IS_OPTIONAL else "Award")
              for name, table in TABLES.items() if any(column.name == "award" for column in table.columns)]
    return re.findall(r"(\w+)\.(\w+) (\w+\??)", REFERENCES) + awards


def check_layout(table, rows):
    if not rows:
        return [f"{table.name}: no rows"]
    if table.holder == "FourLists":
        rows = [row for part in rows for row in part]
    types = table.types()
    found = [f"{table.name}: {row} does not fit the types {types}" for row in cells(table.name, rows)
             if len(row) != len(types) or not all(map(fits, row, types))]
    if table.holder in ("KeyVector", "RowMap") and table.name != "Award" and "?" not in table.key:
        keys = [eval(table.key, dict(vars(row))) for row in rows]
        found += [f"{table.name}: key {k} stands twice" for k in {k for k in keys if keys.count(k) > 1}]
    return found


def check(tables):
    """The mistakes, one line each."""
    found = [f"{name}: the schema has no such table" for name in tables.keys() - TABLES.keys()]
    for name, table in TABLES.items():
        found += check_layout(table, tables.get(name))
    if found:
        return found

    ids = {name: set(map(id_of, rows)) for name, rows in tables.items() if name != "Pos"}
    for name, column, target in references():
        other = target.rstrip("?")
        for row in tables[name]:
            value = getattr(row, column)
            found += [f"{name} {id_of(row)}: {column} names {other} {one}, which is missing"
                      for one in (value if isinstance(value, list) else [value])
                      if one not in ids[other] and (one or target == other)]
    for award in tables["Award"]:
        if award.itemType in AWARD_ITEMS and award.item not in ids[AWARD_ITEMS[award.itemType]]:
            found.append(f"Award {award.group}: {AWARD_ITEMS[award.itemType]} {award.item} is missing")
    found += [f"Quest {row.id}: Goods {row.target} is missing" for row in tables["Quest"]
              if row.goal == CARRY and row.target and row.target not in ids["Goods"]]
    found += [f"{name} {id_of(row)}: a price of {row.price}" for name, rows in tables.items() for row in rows
              if float(getattr(row, "price", 1)) <= 0]
    found += [f"{name}: the program needs row {row}" for name, rows in NEEDED.items() for row in rows if row not in ids[name]]
    return found + check_borders(tables) + check_first_trip(tables) + check_main_line(tables) + check_carriages(tables) \
        + check_buttons(tables) + check_names(tables) + check_collections(tables) + check_parts(tables) + check_places(tables) \
        + check_offers(tables)


def check_buttons(tables):
    """What a text names in “” is there to be touched: as a text of its own, or drawn on a picture."""
    content = Path(__file__).resolve().parents[1]
    lang, sheets = ({path.name: path.read_text(encoding="utf-8") for path in content.glob(files)}
                    for files in ("lang/*.txt", "art/sheets/*.py"))
    buttons = {*re.findall(r"\t([^\t\n]+)$", "\n".join(lang.values()), re.M), *re.findall(r'"([^"\n]+)"', "\n".join(sheets.values()))}
    texts = {name: str(cells(name, rows)) for name, rows in tables.items()} | lang | sheets
    return [f"{source}: there is no button “{name}”" for source, text in texts.items() for name in re.findall("“([^”{]+)”", text)
            if name not in buttons]


def check_collections(tables):
    """Whoever has reached a train's level can always buy it for the museum and for its achievement."""
    trains = {row.id: row for row in tables["Train"]}
    return [f"{name} {id_of(row)}: the market no longer has train {row.train} at every later level" for name in ("MuseumTrain", "Achieve")
            for row in tables[name] if not trains[row.train].gems and 0 in trains[row.train].offered[(trains[row.train].firstLevel - 1) // 10:]]


def check_parts(tables):
    """What is sold or won of a train leads to the train: the market has the other parts, too."""
    sold = {row.part for row in tables["CommodityIds"]}
    won = {row.item for row in tables["Award"] if row.itemType == PART} | {-row.goods for row in tables["Blackmarket"] if row.goods < 0}
    trains = {row.id: row for row in tables["Train"]}
    return [f"Part {row.id}: its train can't be built" for row in tables["Part"] if row.id in sold | won
            for train in [trains[row.train]] if (train.gems or not any(train.offered)) and not sold.issuperset(train.parts)]


def check_places(tables):
    """A better place has no less of anything; trains go by their price."""
    price = {row.id: row.price for row in tables["Train"]}
    prizes = collections.defaultdict(collections.Counter)
    for row in tables["Award"]:
        prizes[row.group][row.itemType] += int(row.amount) * (price[row.item] if row.itemType == TRAIN else 1)
    return [f"Award {group}: the next place gets more" for first, count in PLACES for group in range(first, first + count - 1)
            if not prizes[group + 1] <= prizes[group]]


def check_offers(tables):
    """Who buys by a number gets what it has always meant."""
    items, found = {row.group: row.item for row in reversed(tables["Award"]) if row.item}, []
    for line in re.findall(r"^\w.*", Path(__file__).with_name("offers.txt").read_text(encoding="utf-8"), re.M):
        shop, *known = line.split()
        with reading(f"offers.txt, {shop}"):
            known = dict(one.split(":") for one in known)
        if shop not in TABLES:
            found.append(f"offers.txt: there is no table {shop}")
            continue
        for number, item in ((str(row.id), str(items[row.award])) for row in tables[shop] if row.award in items):
            if number not in known:
                found.append(f"offers.txt: {shop} lacks {number}:{item}")
            elif known[number] != item:
                found.append(f"{shop} {number}: it meant {known[number]} in offers.txt; new goods get a new number, the others keep theirs")
    return found


def check_names(tables):
    """Shops, lists and searches tell these apart by nothing else."""
    names = collections.Counter((table, row.name) for table in ("Train", "Station", "Goods", "NaCargo", "ZoneBuildShow")
                                for row in tables[table])
    return [f"{table}: two are called {name}" for (table, name), count in names.items() if count > 1]


def check_carriages(tables):
    """Nothing may ask for more carriages than a train can get; the game strengthens none that has ten."""
    trains = {row.id: row for row in tables["Train"]}
    found = [f"Train {row.id}: its carriages can't all be added" for row in trains.values() if row.mostCarriages > 10]
    found += [f"Achieve {row.id}: level {cost.id % 100} needs too many carriages" for row in tables["Achieve"] for cost in tables["AchieveCost"]
              if cost.id // 100 == row.costGrade and cost.carriages > trains[row.train].mostCarriages]
    return found + [f"Train {row.id}: zone carriage {needs.level} needs too many carriages" for row in trains.values()
                    for needs in tables["NaCarriageLvup"] if needs.level <= row.mostZoneCarriages and needs.carriages > row.mostCarriages]


def check_borders(tables):
    near = {row.id: set(row.neighbours) for row in tables["ProvinceNear"]}
    return [f"ProvinceNear {a}: borders on {b}, but not the other way round" for a in near for b in near[a] - {0} if a not in near[b]]


def check_main_line(tables):
    """Wherever a player begins and whichever bosses he picks, there are as many stations as a quest asks for."""
    cities = collections.Counter(row.province for row in tables["Station"])
    near = {row.id: set(row.neighbours) - {0} for row in tables["ProvinceNear"]}
    realms = {frozenset([row.id]) for row in tables["Province"]}
    quests, number, found = {row.id: row for row in tables["Quest"]}, 1, []
    while (quest := quests.pop(number, None)) and not (quest.goal == BOSS and quest.target):  # the last opens all
        if quest.goal == BOSS:
            realms = {realm | {other} for realm in realms for one in realm for other in near[one] - realm}
        if quest.goal == OWN_STATIONS and int(quest.amount) > min(sum(cities[one] for one in realm) for realm in realms):
            found.append(f"Quest {quest.id}: the provinces that are open by then may have too few stations")
        number = quest.next
    return found


def check_first_trip(tables):
    """A newcomer must be able to play the guide to its end, wherever he begins."""
    found = []
    places = {row.id: (row.x, row.y) for row in tables["Station"]}
    reach = min(row.range for row in tables["Train"] if row.id in (1, 5, 10))
    for province in tables["Province"]:
        ways = [math.dist(places[a], places[b]) for a, b in itertools.combinations(province.stations[:3], 2)]
        if ways[0] > reach or min(ways) < 110:
            found.append(f"Province {province.id}: the first stations are too far apart for the first trains, or too near to touch")
    steps, step = {row.id: row for row in tables["Guide"]}, 1
    for _ in steps:
        step = steps[step].next
        if not step:
            return found
    return found + ["Guide: the first steps run in a circle"]
