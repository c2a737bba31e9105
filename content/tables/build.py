#!/usr/bin/env python3
"""Makes the game's tables: build.py FOLDER writes Static<Name>.js for each.

build.py --art prints what the pictures need to know: trains, goods, provinces, the zone's plot and every frame that
a table names.
"""
import json
import sys
from pathlib import Path

import check
import contests
import goods
import places
import quests
import rankings
import shops
import texts
import trains
import zone
from store import Store, cells


def make():
    store = Store()
    places.add_places(store)
    all_trains = trains.add_trains(store)
    goods.add_goods(store)
    zone.add_zone(store)
    shops.add_shops_and_events(store, all_trains)
    rankings.add_rankings(store)
    contests.add_contests(store)
    quests.add_quests(store)
    quests.add_guides(store)
    texts.add_texts(store)
    return store


def write(store, folder):
    folder.mkdir(parents=True, exist_ok=True)
    for name, rows in store.items():
        lines = ",\n".join(json.dumps(row, ensure_ascii=False, separators=(",", ":")) for row in cells(name, rows))
        (folder / f"Static{name}.js").write_text(f"[\n{lines}\n]\n", encoding="utf-8")


def art(store):
    """For content/art: everything that has a picture, with its name, colours and measures."""
    framed = ("VipGift", "RechargeShop", "RechargeDailyShop", "Discount", "FameStore", "NaSellMatchShop", "ZoneBuildShow",
              "AchieveRoom", "MuseumClient")
    return {
        "trains": [{"id": t.id, "name": t.name, "family": t.family, "load": t.load, "colours": t.colours,
                    "picture": t.picture(), "carriage": t.carriage(),
                    "passengers": t.places("p") % 100, "cargo": t.places("c") % 100}
                   for t in trains.read_trains()],
        "goods": [{"id": g.id, "name": g.name, "kind": "cargo" if g.kind else "passenger", "colours": (g.colour, g.trim),
                   "look": g.look} for g in goods.read_goods()],
        "stations": [{"id": r.id, "name": r.name, "stars": r.size, "x": r.x, "y": r.y} for r in store["Station"]],
        "provinces": [{"id": r.id, "name": r.name, "x": r.x, "y": r.y, "boss": r.bossPicture} for r in store["ProvinceNear"]],
        "zone": {"plot": cells("ZoneCommon", store["ZoneCommon"])[0], "buildings": [
            {"id": r.id, "name": r.name, "frame": r.picture, "columns": r.columns, "rows": r.rows, "type": r.type, "rarity": r.quality}
            for r in store["ZoneBuildShow"]]},
        "cargo": [{"id": r.id, "name": r.name, "type": r.type} for r in store["NaCargo"]],
        "stamps": cells("Pos", store["Pos"]),
        "help": [r.picture for r in store["NaHelp"]],
        "frames": sorted({row.picture for table in framed for row in store[table]} - {""}),
    }


def main():
    store = make()
    if sys.argv[1] == "--art":
        json.dump(art(store), sys.stdout, ensure_ascii=False, indent=1)
        return
    mistakes = check.check(store)
    if mistakes:
        sys.exit("\n".join(mistakes))
    write(store, Path(sys.argv[1]))


if __name__ == "__main__":
    main()
