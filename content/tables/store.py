"""The rows of all tables while they are being made, and the award groups that many of them share."""

# Item types of awards, as the game knows them.
TRAIN, PART, CAPTAIN, GOLD, TOKEN, EXP, GEM, BATTERY, CRYSTAL = 1, 3, 4, 7, 8, 9, 11, 12, 16
MONEY_SCORE, BUILDING_DRAWING, TRAIN_DRAWING, GREEN_CRYSTAL = 26, 32, 33, 35

FIRST_SHARED_GROUP = 1000


class Store(dict):
    """Table name -> rows. `store["Goods"]` begins empty."""

    def __init__(self):
        super().__init__()
        self.groups = {}

    def __missing__(self, name):
        self[name] = []
        return self[name]

    def names(self, table, column=1):
        return {row[0]: row[column] for row in self[table]}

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
            self["Award"].append([group, kind, item, 0, 0, 0, str(amount), str(amount), extra])
        return group

