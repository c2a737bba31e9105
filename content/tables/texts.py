"""Rules, errors, notices, announcements and sounds."""
import csv
import re
from pathlib import Path

from promises import filled
from slips import reading

HERE = Path(__file__).parent

# File names by sound number.
SOUNDS = """city_small city_middle city_big aboard take_off click hover page_change page_pop page_fly page_close error
    gold token level_up arrive buy_station station_upgrade advert message same_city depart_old depart running tab
    token_click gold_click victory""".split()

# What the game really unlocks at a level. The level box counts the market's new trains itself.
OPENINGS = [(2, "车库"), (4, "火车信息"), (10, "联盟"), (10, "排行榜"), (10, "排位赛"), (10, "公告"), (90, "声望商店")]

# Announcements of the server by their type; a reward may be a parameter.
ANNOUNCEMENTS = {
    1: "恭喜{0}升到{1}级！", 2: "恭喜{0}抽中{1}！", 3: "{0}买下了{1}，大家快来看！", 4: "{0}击败霸主，打通了{1}的铁路！",
    5: "{0}的联盟“{1}”成立了，欢迎加入！", 6: "恭喜联盟“{0}”赢得{1}车站争夺战！", 7: "恭喜{0}登上{1}第一名！",
    8: "{0}完成了{1}的编组！", 9: "博物馆里多了一件展品：{0}的{1}。", 10: "活动“{0}”开始了，快来参加！",
    11: "活动“{0}”还有{1}分钟结束。", 12: "全服团购“{0}”成功，感谢每一位参加的玩家！", 13: "{0}送给你{1}！", 100: "{0}", 200: "{0}"}

BLUE, INK = (0, 96, 156), (20, 48, 92)
HEADING, BODY = 0, 1
LINE = 28  # characters that fit into one
LETTER_PAGE = 3
NOTICES = [
    (0, [("新的铁路", ["从长江口到伊斯坦布尔，三百多座城市等你开通。", "八十多种火车，从蒸汽机车到磁浮列车。"]),
         ("编组与强化", ["编组让收入翻倍，强化让火车多拉车厢。", "点“司机”，在“编组”里先选主火车，再选副火车。"]),
         ("火车博物馆", ["把指定的火车放进展厅，每完成一个展位都有点卷。"]),
         ("自贸区", ["拉贸易货物，建工厂，盖一座热闹的小城。"])]),
    (1, [("每日签到", ["连续签到七天，把火车开回家。"]), ("满载专列", ["整车去同一座城市，收入多四分之一。"]),
         ("明星与国宝", ["把他们平安送到，就能得到声望。", filled("付费刷新站台，每天只有前{kRichRefreshes}次能等到他们，"),
                      "还有宝箱、神秘旅客和付点卷的客货。"])]),
    (2, [("市场新车", ["11级到101级，每升10级，市场都会开来一批新车。"]),
         ("强化优惠", [filled("每四周一次，从周六到周三，强化只要{kCarriageTokens}点卷。")]),
         ("声望商店", ["90级开放。现在就可以攒声望了。"]),
         ("活动时间", ["活动任务和联盟任务：每两周一次，从周一开始。", "充值商店：每两周一次，从周六到周二。",
                   "联盟团购：每周一到周六。"])])]
LETTERS = [
    ("欢迎来到万里铁路！", "跟着左上角的任务走，很快就能拥有自己的铁路网。", "点头像进入设置，可以开关声音、设置安全密码，也能查看用户协议和隐私保护指引。", "祝你一路畅通！"),
    ("小提示：怎样多赚钱", "客货的收入和距离有关。火车跑得越远，每位客人付得越多。", "装满去同一座城市的客货，还会再多四分之一。"),
    ("小提示：离线也能赚钱", "给火车买一些挂机时间，它会在两座车站之间自动往返。"),
    ("文明游戏", "合理安排时间。铁路一直都在，休息好了再回来。")]


def add_rules(store):
    for block in re.split(r"^= ", (HERE / "rules.txt").read_text(encoding="utf-8"), flags=re.M)[1:]:
        head, text = block.split("\n", 1)
        number, title = head.split(" ", 1)
        for page in re.split(r"^---$", text, flags=re.M):
            store.add("ActiveRule", id=int(number), title=title, text=filled(page.strip()))


def add_texts(store):
    add_rules(store)
    with open(HERE / "errors.tsv", encoding="utf-8") as file:
        for row in csv.DictReader(file, delimiter="\t"):
            with reading(f"errors.tsv, {row['code']}"):
                store.add("ErrorDefine", code=int(row["code"]), name=row["name"], heading=row["line 1"],
                          notice=row["notice"], advice=row["line 3"])
    for number, name in enumerate(SOUNDS):
        store.add("Sound", id=number, name=name, file=name)
    for number, (level, name) in enumerate(OPENINGS, 1):
        store.add("SysOpen", id=number, level=level, name=name)
    for number, text in ANNOUNCEMENTS.items():
        store.add("SystemAnnounce", id=number, text=text)
    for page, news in NOTICES:
        for title, lines in news:
            store.add("PublicNotice", page=page, style=HEADING, lines=1, color=BLUE, text=title)
            for line in (*lines, ""):
                store.add("PublicNotice", page=page, style=BODY, lines=1 + len(line) // LINE, color=INK, text=line)
    for lines in LETTERS:
        store.add("PublicNotice", page=LETTER_PAGE, style=BODY, lines=1, color=INK, text="\n\n".join(lines))
