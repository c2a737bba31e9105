"""Stations, provinces and who borders on whom."""
import csv
import itertools
import math
from pathlib import Path

from slips import reading

WIDTH, HEIGHT = 27200, 11100
WEST, EAST, SOUTH, NORTH = 30, 152, 15, 56
# The background picture begins this far outside the map; bosses stand on it without the offset.
PICTURE_X, PICTURE_Y = 288, 422
# How far beyond the map's edge a city may lie, to be moved onto it.
BEYOND = 400

# Name, regions, boss, neighbours, and the cities with which a player begins there, if he may. They make good first
# trips: near each other, but not too near to touch. The first trains get from neighbour to neighbour: the quests lead
# to the first of them.
PROVINCES = [
    ("京津冀", "北京 天津 河北", "长城掌柜", "山西 内蒙古 辽宁 山东 河南", "廊坊 天津 北京 唐山"),
    ("山西", "山西", "煤海老板", "京津冀 内蒙古 河南 陕西", "忻州 太原 阳泉 朔州"),
    ("内蒙古", "内蒙古", "草原马王", "京津冀 山西 辽宁 吉林 黑龙江 陕西 宁夏", "呼和浩特 包头 鄂尔多斯 乌兰察布"),
    ("辽宁", "辽宁", "钢铁船长", "京津冀 内蒙古 吉林 东北亚", "沈阳 本溪 鞍山 铁岭"),
    ("吉林", "吉林", "雾凇公爵", "内蒙古 辽宁 黑龙江 东北亚", "长春 辽源 四平 吉林"),
    ("黑龙江", "黑龙江", "冰雪女王", "内蒙古 吉林 蒙俄", "佳木斯 双鸭山 鹤岗 七台河"),
    ("沪苏", "上海 江苏", "江海船王", "浙江 安徽 山东", "常州 南通 苏州 泰州"),
    ("浙江", "浙江", "丝绸千金", "沪苏 安徽 福建 江西", "杭州 嘉兴 湖州 绍兴"),
    ("安徽", "安徽", "黄山道长", "沪苏 浙江 江西 山东 河南 湖北", "马鞍山 铜陵 宣城 合肥"),
    ("福建", "福建", "土楼寨主", "浙江 江西 广东", "福州 宁德 莆田 南平"),
    ("江西", "江西", "瓷都掌门", "浙江 安徽 福建 湖北 湖南 广东", "宜春 新余 萍乡 吉安"),
    ("山东", "山东", "泰山好汉", "京津冀 沪苏 安徽 河南", "东营 滨州 淄博 潍坊"),
    ("河南", "河南", "中原总管", "京津冀 山西 安徽 山东 湖北 陕西", "漯河 周口 许昌 驻马店"),
    ("湖北", "湖北", "三峡舵主", "安徽 江西 河南 湖南 川渝 陕西", "武汉 咸宁 黄石 仙桃"),
    ("湖南", "湖南", "辣椒将军", "江西 湖北 广东 广西 川渝 贵州", "娄底 湘潭 衡阳 邵阳"),
    ("广东", "广东", "醒狮师傅", "福建 江西 湖南 广西 海南", "深圳 珠海 东莞 江门"),
    ("广西", "广西", "漓江歌仙", "湖南 广东 海南 贵州 云南 东南亚", "贵港 来宾 玉林 南宁"),
    ("海南", "海南", "椰岛岛主", "广东 广西", "琼海 儋州 海口 三亚"),
    ("川渝", "重庆 四川", "火锅霸王", "湖北 湖南 贵州 云南 陕西 甘肃 青海", "眉山 乐山 资阳 自贡"),
    ("贵州", "贵州", "苗寨鼓手", "湖南 广西 川渝 云南", "安顺 六盘水 毕节 贵阳"),
    ("云南", "云南", "茶马帮主", "广西 川渝 贵州 东南亚", "保山 泸水 大理 芒市"),
    ("西藏", "西藏", "雪域行者", "青海 南亚", "山南 拉萨 那曲 林芝"),
    ("陕西", "陕西", "秦俑队长", "山西 内蒙古 河南 湖北 川渝 甘肃 宁夏", "渭南 西安 铜川 商洛"),
    ("甘肃", "甘肃", "丝路驼王", "川渝 陕西 青海 宁夏 新疆", "兰州 白银 定西 临夏"),
    ("青海", "青海", "湖畔牧人", "川渝 西藏 甘肃", "西宁 共和 海晏 同仁"),
    ("宁夏", "宁夏", "沙湖骑士", "内蒙古 陕西 甘肃", "银川 吴忠 石嘴山 中卫"),
    ("新疆", "新疆", "天山舞者", "甘肃 中西亚", "库尔勒 铁门关 昌吉 石河子"),
    ("东北亚", "日本 韩国 朝鲜", "海峡巨人", "辽宁 吉林"),
    ("蒙俄", "蒙古 俄罗斯", "西伯利亚熊", "黑龙江"),
    ("中西亚", "哈萨克斯坦 乌兹别克斯坦 伊朗 土耳其", "巴扎大亨", "新疆"),
    ("南亚", "印度 尼泊尔 孟加拉国", "香料商人", "西藏"),
    ("东南亚", "缅甸 泰国 老挝 越南", "雨林象王", "广西 云南"),
]
PROVINCE_ID = {province[0]: number for number, province in enumerate(PROVINCES, 1)}
FIRST_ABROAD = PROVINCE_ID["东北亚"]
BOSS_PICTURES = 8
STAR_NAMES = {1: "小站", 2: "中等车站", 3: "大站", 4: "枢纽大站"}
DESCRIPTIONS = [
    "欢迎来到{name}。这座{size}服务约{people}万人。",
    "约{people}万人从这座{size}出发，走向各地。",
    "下一站，{name}。这座{size}迎送着约{people}万居民。",
    "到了{home}，别错过{name}。城里住着约{people}万人，有一座{size}。",
    "这座{size}连着{name}约{people}万人的生活。",
    "火车进站，{name}到了。约{people}万人住在这里，守着一座{size}。"]


class Place:
    def __init__(self, row):
        self.id, self.region, self.name, self.famous_for = int(row["number"]), row["region"], row["name"], row["famous_for"]
        self.people = int(row["population"])
        self.x = (float(row["longitude"]) - WEST) / (EAST - WEST) * WIDTH
        self.y = (NORTH - float(row["latitude"])) / (NORTH - SOUTH) * HEIGHT
        self.province = next((PROVINCE_ID[p[0]] for p in PROVINCES if self.region in p[1].split()), 0)
        if not self.province or max(-self.x, self.x - WIDTH, -self.y, self.y - HEIGHT) > BEYOND:
            raise SystemExit(f"places.tsv: {self.name} lies in no province, or off the map")
        self.abroad = self.province >= FIRST_ABROAD
        self.stars = 1 + sum(self.people >= limit for limit in (60, 200, 500))


def read_places():
    with open(Path(__file__).with_name("places.tsv"), encoding="utf-8") as file:
        rows = list(csv.DictReader(file, delimiter="\t"))
    if {row["number"] for row in rows} != {str(number) for number in range(1, len(rows) + 1)}:
        raise SystemExit("places.tsv: every city keeps its number, and a new one gets the next")
    places = []
    for row in rows:
        with reading(f"places.tsv, {row['name']}"):
            places.append(Place(row))
    places.sort(key=lambda place: place.id)
    spread(places)
    return places


def spread(places, wide=100, high=84):
    """Pushes cities apart until the marker and the name of each can be read and touched."""
    for _ in range(300):
        calm = True
        for a, b in itertools.combinations(places, 2):
            dx, dy = (b.x - a.x) / wide, (b.y - a.y) / high
            near = math.hypot(dx, dy)
            if near < 1:
                calm = False
                push = (1.02 - near) / 2 / (near or 1)
                a.x, a.y = a.x - dx * push * wide, a.y - dy * push * high
                b.x, b.y = b.x + dx * push * wide, b.y + dy * push * high
        for place in places:
            place.x = min(max(place.x, 150), WIDTH - 150)
            place.y = min(max(place.y, 120), HEIGHT - 120)
        if calm:
            break
    for place in places:
        place.x, place.y = round(place.x), round(place.y)


def add_places(store):
    places = read_places()
    for p in places:
        home = p.region if p.region != p.name else PROVINCES[p.province - 1][0]
        text = DESCRIPTIONS[p.id % len(DESCRIPTIONS)].format(
            name=p.name, home=home, size=STAR_NAMES[p.stars], people=p.people)
        store.add("Station", id=p.id, name=p.name, description=text, region=home, size=p.stars, x=p.x, y=p.y,
                  population=p.people, famousFor=p.famous_for, foreign=int(p.abroad), province=p.province)
    numbers = {place.name: place.id for place in places}
    for name, _, boss, near, *first in PROVINCES:
        number = PROVINCE_ID[name]
        cities = [p for p in places if p.province == number]
        if first:
            store.add("Province", id=number, name=name, stations=[numbers[city] for city in first[0].split()])
        # The boss stands beside the largest city, not on it.
        seat = max(cities, key=lambda city: city.people)
        near = sorted(PROVINCE_ID[other] for other in near.split())
        store.add("ProvinceNear", id=number, name=f"{name}·{boss}", x=seat.x + PICTURE_X, y=seat.y + PICTURE_Y - 90,
                  neighbours=near, bossPicture=(number - 1) % BOSS_PICTURES + 1, foreign=int(number >= FIRST_ABROAD),
                  guide=200 + number)
    for level in range(1, 51):
        store.add("StationLevel", level=level, minutes=min(level * 2, 60), goods=level * 2 - 1)
