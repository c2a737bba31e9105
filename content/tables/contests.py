"""What alliances compete for: the league, the station fight and their common task."""
from store import CRYSTAL, GOLD, HONOUR, TOKEN, TRAIN

# Award groups that the server finds by these numbers; the task's with the step or the place in TASK_RANKS added.
MATCH_WON, STATION_HELD, HELP_GIVEN = 720, 721, 722
TRAIN_STEPS, TOKEN_STEPS, CRYSTAL_STEPS, TASK_RANK = 730, 735, 740, 750

STEP_TRIPS = (30, 80, 150, 300, 500)
TASK_RANKS = ((100, 300), (70, 200), (50, 150), (30, 100), (0, 80), (0, 60), (0, 40), (0, 20))  # crystals, tokens


def add_contests(store):
    store.award((HONOUR, 30), (GOLD, 20_000), group=MATCH_WON)
    store.award((HONOUR, 200), group=STATION_HELD)
    store.award((HONOUR, 100), group=HELP_GIVEN)
    stations = {name: number for number, name in store.names("Station").items()}
    for number, city in enumerate(("北京", "上海", "广州", "成都", "武汉", "西安"), 1):
        store.add("AllianceStationFightAward", id=number, station=stations[city], award=store.award((TRAIN, 40 + number, 1)), count=5)

    for step, trips in enumerate(STEP_TRIPS):
        for line in range(1, 5):
            store.add("AllianceTaskTrain", id=step * 4 + line, line=line, trainKind=1 + line, trips=trips)
        store.award((HONOUR, 20 * (step + 1)), group=TRAIN_STEPS + step)
        store.award((TOKEN, 10 * (step + 1)), group=TOKEN_STEPS + step)
        store.award((CRYSTAL, 5 * (step + 1)), group=CRYSTAL_STEPS + step)
    for place, (crystals, tokens) in enumerate(TASK_RANKS):
        store.award(*([(CRYSTAL, crystals)] if crystals else []), (TOKEN, tokens), group=TASK_RANK + place)
