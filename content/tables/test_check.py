#!/usr/bin/env python3
"""The checker passes the game's tables, and finds what is broken in them."""
import copy
import unittest

import build
import check
from quests import OWN_STATIONS


class CheckTest(unittest.TestCase):
    tables = build.make()

    def test_mistakes_are_found(self):
        self.assertEqual(check.check(self.tables), [])
        cases = [("Train", 0, "parts", [11, 12, 13, 99999], "names Part 99999"), ("Station", 5, "x", "east", "does not fit"),
                 ("Quest", 0, "id", 2, "stands twice"), ("Guide", 4, "next", 1, "run in a circle"),
                 ("Quest", 0, "goal", OWN_STATIONS, "too few stations"), ("ErrorDefine", 0, "advice", "点“移动”。", "no button “移动”"),
                 ("Sound", 7, "id", 700, "needs row 7"), ("Goods", 1, "name", "小学生", "two are called 小学生"),
                 ("Discount", 0, "award", 0, "names Award 0"), ("CommodityIds", -1, "part", 811, "its train can't be built"),
                 ("Award", -1, "group", 657, "Award 656: the next place gets more"), ("TaskShop", 2, "award", 5, "new goods get a new number"),
                 ("TaskShop", -1, "id", 999, "lacks 999:")]
        for table, row, column, value, expected in cases:
            with self.subTest(table):
                broken = dict(self.tables, **{table: copy.deepcopy(self.tables[table])})
                setattr(broken[table][row], column, value)
                self.assertTrue(any(expected in line for line in check.check(broken)), check.check(broken))


if __name__ == "__main__":
    unittest.main()
