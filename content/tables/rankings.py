"""What the ladder and the weekly rankings give."""
from store import CRYSTAL, EXP, GOLD, TOKEN

# Award groups that the server finds by these numbers, with the class or the rank added.
LADDER_WON, LADDER_OTHERWISE, WEEK_INCOME = 600, 610, 620
# Boards of ranking points: number, name, tables of five ranks, award groups.
BOARDS = ((3, "高级榜", 5, 680), (2, "中级榜", 4, 655), (1, "初级榜", 3, 630))

# By class, as the page of the ladder's awards says.
LADDER_TOKENS = (10, 20, 30, 50, 80, 120, 160, 200, 300, 500)
LADDER_EXP = {8: 10_000, 9: 20_000, 10: 40_000}


def add_ladder(store):
    for number, tokens in enumerate(LADDER_TOKENS, 1):
        items = [(TOKEN, tokens)] + ([(EXP, LADDER_EXP[number])] if number in LADDER_EXP else [])
        store.award(*items, group=LADDER_WON + number)
        store.award(*((kind, amount // 2) for kind, amount in items), group=LADDER_OTHERWISE + number)


def score_prize(board, rank):
    """The items, and the texts that name them."""
    tokens, gold = 10 * board * max(11 - rank, 0), 5_000 * 20 ** (board - 1) * (26 - rank)
    items, words = [(GOLD, gold)], dict(gold=f"{gold / 10_000:g}万")
    return ([(TOKEN, tokens), *items], dict(tokens=str(tokens), **words)) if tokens else (items, words)


def add_rankings(store):
    add_ladder(store)
    for rank, worth in enumerate((10, 6, 4) + (2,) * 7, 1):
        store.award((CRYSTAL, 10 * worth), (TOKEN, 50 * worth), group=WEEK_INCOME + rank)
    for board, name, tables, groups in BOARDS:
        for table in range(1, tables + 1):
            ranks, prizes = range(5 * table - 4, 5 * table + 1), []
            for rank in ranks:
                items, words = score_prize(board, rank)
                store.award(*items, group=groups + rank)
                prizes.append(words)
            store.add("ToplistScoreAward", kind=board, index=table, name=name, ranks=f"第{ranks[0]}至{ranks[-1]}名", prizes=prizes)
