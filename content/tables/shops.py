"""What can be bought or won: commodities, every shop, sign-in, plans, events, rankings and the alliance's offers."""
import itertools

from promises import PROMISES
from store import BATTERY, CAPTAIN, CRYSTAL, EXP, GEM, GOLD, GREEN_CRYSTAL, MONEY_SCORE, PART, TOKEN, TRAIN

# Award groups that the server gives by itself, found by these numbers.
DAILY_FINAL, LEVEL_UP, MONTH_CARD, WEEK_CARD, FIRST_RECHARGE, LOTTERY = 1, 2, 3, 4, 5, 11
ALLIANCE_FIRST, ALLIANCE_SECOND = 7, 8
GROUP_LEVELS, GROUP_RANKS, TASK_STEPS, TASK_RANKS = 800, 805, 810, 820  # the first of each

# How a purchase is confirmed: a question, or a number up to this limit.
ONE, MANY = 1, 99
PART_OFFER = 11
# The currency of a gift shop's price.
IN_GEMS = 2

# Number, name, price in gems, confirmation, what it gives and how much of it. 充值中心 knows these numbers: one more needs
# its place in src/ui/shop/BuyGoldPanel.cpp, too.
PACKS = [
    (1, "6万金币", 10, MANY, GOLD, 60_000), (11, "20万金币", 30, MANY, GOLD, 200_000),
    (12, "70万金币", 100, MANY, GOLD, 700_000), (13, "250万金币", 300, MANY, GOLD, 2_500_000),
    (101, "100点卷", 10, MANY, TOKEN, 100), (102, "330点卷", 30, MANY, TOKEN, 330),
    (103, "1150点卷", 100, MANY, TOKEN, 1150), (104, "3600点卷", 300, MANY, TOKEN, 3600),
    (212, "司机", 50, ONE, CAPTAIN, 1),
    (219, "50水晶", 20, MANY, CRYSTAL, 50), (220, "160水晶", 60, MANY, CRYSTAL, 160),
    (221, "560水晶", 200, MANY, CRYSTAL, 560), (222, "1800水晶", 600, MANY, CRYSTAL, 1800),
    (1385, "100绿水晶", 20, MANY, GREEN_CRYSTAL, 100), (1386, "320绿水晶", 60, MANY, GREEN_CRYSTAL, 320),
    (1387, "1100绿水晶", 200, MANY, GREEN_CRYSTAL, 1100), (1388, "3500绿水晶", 600, MANY, GREEN_CRYSTAL, 3500)]
# Gems for real money, as the platform's store offers them: price in yuan, gems.
GEM_PACKS = zip(range(138, 146), (6, 25, 78, 128, 188, 258, 388, 648), (56, 228, 796, 1348, 2043, 2899, 4676, 8725))
# Gift packs: price in gems, contents.
GIFTS = [(180, "超值礼包", 12, [(TRAIN, 4, 1), (TOKEN, 100), (GOLD, 50_000)]),
         (181, "进阶礼包", 50, [(TRAIN, 18, 1), (TOKEN, 400), (CRYSTAL, 100)]),
         (324, "樱花礼包", 60, [(TRAIN, 81, 1), (TOKEN, 200)]),
         (325, "西瓜礼包", 120, [(TRAIN, 85, 1), (TOKEN, 200)]),
         (326, "冬雪礼包", 120, [(TRAIN, 84, 1), (TOKEN, 400), (BATTERY, 600)]),
         (250, "月卡", 300, [(GEM, 20), (TOKEN, 50)]), (251, "周卡", 100, [(GEM, 20), (TOKEN, 30)])]
PLANS = [(226, 1, "新手投资计划", 60), (227, 2, "进阶投资计划", 120), (261, 3, "干线投资计划", 200),
         (262, 4, "高铁投资计划", 300), (263, 5, "磁浮投资计划", 500)]
# Ticket n leaves n tenths of a price to pay: the first is the best.
TICKETS = [("一折券", 15), ("二折券", 13), ("三折券", 11), ("四折券", 10), ("五折券", 8)]
# What the fame store asks for each token that an offer is worth.
FAME_FOR_TOKEN = 50


def add_commodities(store):
    def add(number, name, price, payment, kind=0, amount=0, group=0, on_sale=0):
        store.add("Commodity", id=number, name=name, price=price, onSale=on_sale, limit=payment, itemType=kind, amount=amount,
                  award=group)
    for number, name, price, payment, kind, amount in PACKS:
        add(number, name, price, payment, kind, amount)
    sizes = range(10, 101, 10)
    for number, size in enumerate(sizes):
        add(14 + number, f"创建{size}人联盟", 50 * (number + 1) ** 2, ONE)
        add(24 + number, f"{size}人联盟管理费", 20 * (number + 1), ONE)
    for number, (old, new) in enumerate(itertools.combinations(sizes, 2), 34):
        add(number, f"联盟扩充：{old}人到{new}人", (new // 10) ** 2 * 50 - (old // 10) ** 2 * 50, ONE)
    for number, yuan, gems in GEM_PACKS:
        add(number, f"宝石{gems}", yuan, ONE, GEM, gems)
    for number, name, price, items in GIFTS:
        add(number, name, price, ONE, group=store.award(*items))
    for number, plan, name, price in PLANS:
        apart, times = (10, 2) if plan in (2, 5) else (6, 1)  # fewer steps bring twice as much each
        rewards = [(level, store.award((GEM, times * (price // 4 + 10 * n)), (TOKEN, times * 40 * plan * n)))
                   for n, level in enumerate(range(plan * 20 - 10, plan * 20 + 26, apart), 1)]
        add(number, name, price, ONE)
        for n, (level, group) in enumerate(rewards, 1):
            store.add("Invest", id=plan * 100 + n, plan=plan, level=level, award=group)
    for number, (name, price) in enumerate(TICKETS, 451):
        add(number, name, price, ONE)
    # The theme trains' parts are sold for gems, by the numbers of the parts.
    for train, part in ((train, part) for train in store["Train"] if train.gems for part in train.parts):
        add(part, store.names("Part")[part], train.gems // 4, 20, PART_OFFER, 1, on_sale=1)
        store.add("CommodityIds", commodity=part, part=part)


def add_shops(store, trains):
    by_id = {train.id: train for train in trains}

    def train(number):
        return store.award((TRAIN, number, 1))

    def name(number):
        return by_id[number].name

    def offer(number):
        """The columns of an offer of this train."""
        return dict(award=train(number), name=name(number))

    def bundle(*amounts):
        """The same for some money, named by what is in it."""
        words = {TOKEN: "点卷", CRYSTAL: "水晶", GOLD: "金币"}
        named = (f"{f'{n // 10_000}万' if n % 10_000 == 0 else n}{words[kind]}" for kind, n in amounts)
        return dict(award=store.award(*amounts), picture="diangjuanicon.png", name="+".join(named))

    for level in range(13):
        store.add("Vip", level=level, total=0 if not level else 55 * 2 ** (level - 1))
    for level in range(1, 13):
        store.add("VipGift", id=level, vipLevel=level, limit=1, currency=IN_GEMS, price=10 * level,
                  **bundle((TOKEN, 150 * level), (CRYSTAL, 40 * level)))
    prizes = [81, 82, 83, 85, 86, 87]
    for period, special in enumerate((100, 84, 88, 101), 1):
        # Worlds keep the numbers in their logs of presents, so that of a train never changes.
        goods = {prizes[(period + number) % len(prizes)]: number for number in range(1, 7)} | {special: 7}
        for prize in sorted(goods, key=lambda prize: by_id[prize].gems):
            store.add("RechargeShop", id=period * 1000 + goods[prize], price=by_id[prize].gems * 5 // 2, limit=3, **offer(prize))
        for number in range(1, 7):
            gift = bundle((TOKEN, 80 * number), (GOLD, 20_000 * number))
            store.add("RechargeDailyShop", id=period * 1000 + number, score=55 * number, limit=2, currency=IN_GEMS, price=6 * number,
                      sendable=int(number > 3), **gift)
    for number, prize in enumerate(range(38, 61, 2), 1):
        store.add("Discount", id=number, price=by_id[prize].price, limit=5, **offer(prize))
    for week in range(1, 9):
        # The server shows the first eight that a player's level may have: the second eight are for newcomers.
        prizes = [10 + (week * 5 + number * 7) % 55 for number in range(8)]
        prizes += [2 + (week + number * 3) % 8 for number in range(8)]
        for number, prize in enumerate(prizes):
            # A train, or below zero its blueprint; for tokens, or for crystals, which are worth four of them.
            goods, fifths, left = (prize, 4, 2) if number % 8 < 5 else (-(prize * 10 + 4), 1, 5)
            tokens = max(1, by_id[prize].price * fifths // 5)
            crystals = int(number % 2 and tokens >= 4)
            price = tokens // 4 if crystals else tokens
            store.add("Blackmarket", week=week, goods=goods, currency=crystals, price=price, limit=left)
    for number, prize in enumerate(range(50, 71, 2), 1):
        store.add("FameStore", id=number, price=FAME_FOR_TOKEN * by_id[prize].price, **offer(prize))
    store.add("FameStore", id=23, award=store.award((PART, 704, 1)), price=FAME_FOR_TOKEN * (by_id[70].price // 4),
              name=f"{name(70)}图纸")
    store.add("FameStore", id=22, award=store.award((TOKEN, 500)), price=FAME_FOR_TOKEN * 500,
              picture="diangjuanicon.png", name="点卷×500")
    for number, prize in enumerate(range(8, 61, 4), 1):
        part = prize * 10 + 4
        store.add("MoneyScoreShop", id=number * 2 - 1, price=by_id[prize].price * 10, **offer(prize))
        store.add("MoneyScoreShop", id=number * 2, name=f"{name(prize)}图纸", award=store.award((PART, part, 1)),
                  price=by_id[prize].price * 5 // 2)
    levels = PROMISES["kGroupLevels"]
    for number, prize in enumerate(range(14, 65, 5), 1):
        points = levels[min(number // 2, len(levels) - 1)]
        store.add("FightGroupShop", id=number, groupScore=points, price=20 * number, limit=3, **offer(prize))
        store.add("TaskShop", id=number, price=2000 * number * number, giftScore=100 * number, limit=3, **offer(prize))
        store.add("TaskGiftShop", id=number, price=400 * number, limit=3, **offer(prize))
        store.add("AllianceOvosingleShop", id=number, price=50 * number, limit=3, **offer(prize))
    # By their worth. The numbers are older than this order, and stand in saved worlds beside what was paid.
    for place, (number, prize) in enumerate(((4, 100), (1, 82), (2, 85), (3, 87), (5, 101), (6, 88)), 1):
        price = dict(priceRatio=2000 * place) if place < 5 else dict(fixedPrice="500000000")
        store.add("CelebrationShop", id=number, limit=2, **price, **offer(prize))
        store.add("WorldCelebrationShop", id=number, price=3000 * min(place, 5), ladderClass=min(place, 5), limit=1, **offer(prize))
        store.add("SvGroupBuyShop", id=number, price=by_id[prize].gems // 2, buyers=8 * number, runs=3, **offer(prize))
        store.add("TaskAllianceTlsShop", id=number, **offer(prize))
        store.add("AllianceTaskShopTrainTls", id=number, worstRank=(100, 10, 5, 3, 2, 1)[place - 1], **offer(prize))
    for number, (prize, task_prize) in enumerate(zip(range(20, 61, 8), range(55, 61)), 1):
        store.add("AllianceTaskShopTrain", id=task_prize, **offer(task_prize))
        store.add("AllianceStationFightStore", id=number, storeLevel=number, award=train(prize), value=str(by_id[prize].price),
                  price=150 * number)
    for number, prize in enumerate((27, 43, 59), 1):
        store.add("AllianceGroupBuyShop", id=number, purchases=10, rounds=3, awards=3, **offer(prize))
        # The price falls with every full round; the last round has sold out.
        for rounds in range(3):
            store.add("AllianceGroupBuyCost", offer=number, round=rounds, price=by_id[prize].price * (10 - 2 * rounds) // 100)


def add_alliance(store):
    store.award((TOKEN, 300), (CRYSTAL, 60), group=ALLIANCE_FIRST)
    store.award((TOKEN, 100), (CRYSTAL, 20), group=ALLIANCE_SECOND)
    for level in range(1, 11):
        store.add("AllianceTaxes", level=level, rate=level * 5, amount=level * 100)
    prices = {1: 20_000, 2: 10, 3: 5}
    for kind, price in prices.items():
        for n in range(1, 6):
            store.add("AllianceDonate", kind=kind, number=n, price=str(price * n), honour=10 * n * kind, activity=5 * n * kind)
    for number in range(5):
        store.add("Pos", x=-200 + 100 * number, y=-40)
    store["Pos"] = [store["Pos"]] * 4  # all four lists are alike


def add_events(store):
    for number, city, famous_for, big in ((row.id, row.name, row.famousFor, row.size > 2) for row in store["Station"]):
        store.add("DailyCity", kind=1, station=number, text=f"今天的主角是{city}：{famous_for}！把客货运到这里就能得分。")
        store.add("DailyCity", kind=2, station=number,
                  text=f"{city}{'今天客流很旺' if big else '今天办集市'}，在两座城市之间运送客货就能得分。")
    for kind, step in ((1, 10), (2, 6)):
        for n in range(1, 9):
            store.add("DailyCityScore", kind=kind, threshold=step * n, score=5 * n * (n + 1) // 2)
        for n in range(1, 6):
            store.add("DailyCityAward", kind=kind, score=60 * n, award=store.award((TOKEN, 10 * n * kind), (EXP, 200 * n)))
    for period, (part, train) in enumerate(((274, 81), (404, 82), (474, 83), (534, 84)), 1):
        days = [(GOLD, 10_000 * period), (TOKEN, 20 * period), (PART, part, 1), (CRYSTAL, 10 * period),
                (GEM, 5 * period), (TOKEN, 50 * period), (TRAIN, train, 1)]
        for day, item in enumerate(days, 1):
            store.add("SevenDays", cycle=period, day=day, award=store.award(item))
    for row in store["SevenDays"][:7]:
        store.add("SevenDaysAward", day=row.day, award=row.award)


def add_contest_awards(store):
    for level in range(5):
        store.award((TOKEN, 50 * (level + 1)), (GOLD, 100_000 * 2**level), group=GROUP_LEVELS + level)
    for place, items in enumerate(([(TRAIN, 64, 1), (CRYSTAL, 200)], [(TRAIN, 54, 1), (CRYSTAL, 120)], [(CRYSTAL, 100)], [(CRYSTAL, 40)])):
        store.award(*items, group=GROUP_RANKS + place)
    for step in range(10):
        store.award((TOKEN, 10 * (step + 1)), *([(CRYSTAL, 10 * (step - 4))] if step >= 5 else []), group=TASK_STEPS + step)
    for place, tokens in enumerate((600, 400, 300, 200, 100, 60, 30, 10)):
        store.award((TOKEN, tokens), *([(CRYSTAL, tokens // 4)] if place < 4 else []), group=TASK_RANKS + place)


def add_fixed_awards(store):
    store.award((TOKEN, 20), (GOLD, 10_000), (EXP, 500), (BATTERY, 120), group=DAILY_FINAL)
    store.award((TOKEN, 10), (GOLD, 2_000), group=LEVEL_UP)
    store.award((GEM, 20), (TOKEN, 50), group=MONTH_CARD)
    store.award((GEM, 20), (TOKEN, 30), group=WEEK_CARD)
    store.award((TRAIN, 17, 1), (TOKEN, 200), (CRYSTAL, 50), group=FIRST_RECHARGE)
    # No gems: they announce themselves, in a box over the list of winnings.
    wheel = [(GOLD, 5_000), (GOLD, 30_000), (TOKEN, 10), (TOKEN, 50), (CRYSTAL, 10), (CRYSTAL, 40), (PART, 294, 1),
             (PART, 494, 1), (MONEY_SCORE, 100), (CRYSTAL, 20), (TRAIN, 24, 1), (TRAIN, 82, 1)]
    for number, item in enumerate(wheel):
        store.award(item, group=LOTTERY + number)


def add_shops_and_events(store, trains):
    add_fixed_awards(store)
    add_contest_awards(store)
    add_commodities(store)
    add_shops(store, trains)
    add_alliance(store)
    add_events(store)
