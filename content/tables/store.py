"""The rows of all tables while they are being made, and the award groups that many of them share."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[2] / "src/staticdata"))
from schema import TABLES  # noqa: E402

# Item types of awards, as the game knows them.
TRAIN, PART, CAPTAIN, GOLD, TOKEN, EXP, GEM, BATTERY, CRYSTAL = 1, 3, 4, 7, 8, 9, 11, 12, 16
HONOUR, MONEY_SCORE, BUILDING_DRAWING, TRAIN_DRAWING, GREEN_CRYSTAL = 14, 26, 32, 33, 35
ZONE_CARGO = 36

FIRST_SHARED_GROUP = 1000


class Store(dict):
    """Table name -> rows. `store["Goods"]` begins empty."""

    def __init__(self):
        super().__init__()
        self.groups = {}

    def __missing__(self, name):
        self[name] = []
        return self[name]

    def add(self, table, /, **columns):
        """A row, by the names of src/staticdata/tables.txt. Columns that aren't given are 0 or empty."""
        self[table].append(TABLES[table].row(**columns))

    def names(self, table):
        return {row.id: row.name for row in self[table]}

    def award(self, *items, group=None):
        """The award group that gives these items: (type, amount), or (type, item id, amount[, extra value]).

        Groups below FIRST_SHARED_GROUP have a fixed number, for awards that the server picks by itself.
        """
        items = tuple((i[0], 0, i[1], 0) if len(i) == 2 else (*i, 0)[:4] for i in items)
        if group is None:
            if items in self.groups:
                return self.groups[items]
            group = self.groups[items] = FIRST_SHARED_GROUP + len(self.groups)
        for kind, item, amount, extra in items:
            self.add("Award", group=group, itemType=kind, item=item, amount=str(amount), mostAmount=str(amount), extra=extra)
        return group


def cells(table, rows):
    """The rows as they stand in the table's file. A list among them is a list of rows."""
    return [cells(table, row) if isinstance(row, list) else TABLES[table].cells(row) for row in rows]
