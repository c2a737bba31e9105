"""Looks for mistakes in finished tables: wrong types, double keys, and numbers that point at nothing."""
import itertools
import math
import re
from pathlib import Path

SCHEMA = Path(__file__).parents[2] / "src/staticdata/tables.def"

# Which columns name a row of which table. "?" allows 0 for none; "Award" means an award group.
REFERENCES = """
Train 33-36 Part, Train 42 Train?, Part 3 Train, CouponTrain 0 Train, Achieve 1 Train, Achieve 2 AchieveRoom
MuseumTrain 1 Train, MuseumTrain 3 Award?, MuseumTrain 4 MuseumTrain?, Station 12 ProvinceNear, Province 0 ProvinceNear, Province 2-5 Station
ProvinceNear 4-11 ProvinceNear?, ProvinceNear 14 Guide, Guide 2 GuideDlg?, Guide 3-4 GuideUi?, Guide 8 Guide?
Quest 7 Quest?, Quest 16 Award, Invest 3 Award, SevenDays 2 Award, SevenDaysAward 1 Award, DailyCity 1 Station
DailyCityAward 2 Award, CommodityIds 0 Commodity, CommodityIds 1 Part, Commodity 8 Award?
VipGift 5 Award, VipGift 1 Vip, RechargeShop 3 Award, RechargeDailyShop 5 Award, Discount 3 Award, FameStore 2 Award
MoneyScoreShop 2 Award, FightGroupShop 4 Award, TaskShop 2 Award, TaskGiftShop 2 Award, CelebrationShop 3 Award
WorldCelebrationShop 3 Award, SvGroupBuyShop 4 Award, AllianceOvosingleShop 3 Award, AllianceTaskShopTrain 1 Award
AllianceTaskShopTrainTls 2 Award, TaskAllianceTlsShop 1 Award, AllianceStationFightStore 3 Award
AllianceStationFightAward 1 Station, AllianceStationFightAward 2 Award, AllianceGroupBuyShop 4 Award
AllianceGroupBuyCost 0 AllianceGroupBuyShop, NaCargo 1 NaCargoType, NaCargo 4-5 ZoneBuildShow?
NaCargoFresh 0 Station, NaCargoFresh 1 NaCargo, NaCargoProduce 0-1 NaCargo, NaBuildingLevelCost 2 NaCargo?
NaBuildingLevelEff 1 NaEff, NaBuildingLevelEff 2 ZoneBuildShow?, NaLandscape 0 ZoneBuildShow, NaTask 3 NaCargo
NaTaskAward 0 NaTask, NaTaskAward 3 NaCargo, NaTaskBuild 0 ZoneBuildShow, NaTaskBuild 1 Award
NaSellMatchShop 3 Award, NaEquipProp 1 NaCargoType, ZoneOccupy 1 ZoneBuildShow
"""
AWARD_ITEMS = {1: "Train", 3: "Part", 4: "Captain", 32: "ZoneBuildShow", 33: "Train"}

# Rows that the program asks for by number.
NEEDED = {
    "Station": (47, 138), "Train": (1, 5, 10, 58, 100, 101), "Goods": (3, 10, 17, 88), "Quest": (4, 29), "Guide": (1, 3, 6),
    "Captain": (1, 2, 3), "CaptainSkill": range(1, 8), "Sound": range(28), "ZoneBuildShow": (1, 2, 3), "ZoneCommon": (1,),
    "Commodity": (1, *range(11, 79), *range(101, 105), *range(138, 146), 180, 181, 212, *range(219, 223), 226, 227, 250, 251,
                  261, 262, 263, 324, 325, 326, *range(451, 456), *range(1385, 1389)),
    "ErrorDefine": (100, 101, 102, 103, 109, 1012, 1183, 1216, 1227, 1301, 3401, 3802, 3814, 3815, 3817, 4002, 4003, 4211, 4303,
                    4304, 4320, 4321, 4322, 4324, 4900, 5000, 5200),
    "ActiveRule": (1, 2, 3, 4, *range(8, 57)), "NaEvent": range(1, 9), "NaLotteryCost": range(1, 7),
}


def read_schema():
    """Table name -> (column types, such as "iisl", holder, key expression)."""
    schema = {}
    for name, types, holder, keys in re.findall(r'^TABLE\((\w+), "([^"]+)", (\w+)(?:, (.*))?\)$', SCHEMA.read_text(), re.M):
        schema[name] = "".join(t[0] * int(t[1:] or 1) for t in types.split()), holder, keys
    return schema


def fits(value, kind):
    if kind == "s":
        return isinstance(value, str)
    return type(value) is int and abs(value) < 2 ** (31 if kind == "i" else 63)


def columns(text):
    first, _, last = text.partition("-")
    return range(int(first), int(last or first) + 1)


def check(tables):
    """The mistakes, one line each."""
    schema = read_schema()
    found = [f"{name}: the schema has no such table" for name in tables.keys() - schema.keys()]
    for name, (types, holder, key) in schema.items():
        rows = tables.get(name)
        if not rows:
            found.append(f"{name}: no rows")
            continue
        for row in [r for part in rows for r in part] if holder == "FourLists" else rows:
            if len(row) != len(types) or not all(map(fits, row, types)):
                found.append(f"{name}: {row} does not fit the types {types}")
        if holder in ("KeyVector", "RowMap") and name != "Award" and "?" not in key:
            keys = [eval(key, {f"c{n}": value for n, value in enumerate(row[:2])}) for row in rows]
            found += [f"{name}: key {k} stands twice" for k in {k for k in keys if keys.count(k) > 1}]
    if found:
        return found

    ids = {name: {row[0] for row in rows} for name, rows in tables.items() if name != "Pos"}
    for name, cells, target in re.findall(r"(\w+) ([\d-]+) (\w+\??)", REFERENCES):
        for row in tables[name]:
            for column in columns(cells):
                if row[column] not in ids[target.rstrip("?")] and (row[column] or target[-1] != "?"):
                    found.append(f"{name} {row[0]}: column {column} names {target.rstrip('?')} {row[column]}, which is missing")
    for group, kind, item, *_ in tables["Award"]:
        if kind in AWARD_ITEMS and item not in ids[AWARD_ITEMS[kind]]:
            found.append(f"Award {group}: {AWARD_ITEMS[kind]} {item} is missing")
    found += [f"{name}: the program needs row {row}" for name, rows in NEEDED.items() for row in rows if row not in ids[name]]
    return found + check_borders(tables) + check_first_trip(tables)


def check_borders(tables):
    near = {row[0]: set(row[4:12]) for row in tables["ProvinceNear"]}
    return [f"ProvinceNear {a}: borders on {b}, but not the other way round" for a in near for b in near[a] - {0} if a not in near[b]]


def check_first_trip(tables):
    """A newcomer must be able to play the guide to its end, wherever he begins."""
    found = []
    places = {row[0]: row[5:7] for row in tables["Station"]}
    reach = min(row[6] for row in tables["Train"] if row[0] in (1, 5, 10))
    for province in tables["Province"]:
        ways = [math.dist(places[a], places[b]) for a, b in itertools.combinations(province[2:5], 2)]
        if ways[0] > reach or min(ways) < 110:
            found.append(f"Province {province[0]}: the first stations are too far apart for the first trains, or too near to touch")
    steps, step = {row[0]: row for row in tables["Guide"]}, 1
    for _ in steps:
        step = steps[step][8]
        if not step:
            return found
    return found + ["Guide: the first steps run in a circle"]
