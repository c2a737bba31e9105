#!/usr/bin/env python3
"""The checker passes the game's tables, and finds what is broken in them."""
import copy
import unittest
from unittest import mock

import build
import check
import trains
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
                 ("TaskShop", -1, "id", 999, "lacks 999:"), ("Quest", 0, "target", 999, "Goods 999 is missing"),
                 ("Discount", 0, "price", -1200, "a price of -1200")]
        for table, row, column, value, expected in cases:
            with self.subTest(expected):
                broken = dict(self.tables, **{table: copy.deepcopy(self.tables[table])})
                setattr(broken[table][row], column, value)
                self.assertTrue(any(expected in line for line in check.check(broken)), check.check(broken))

    def test_a_new_train_moves_no_other(self):
        *row, names = trains.TRAINS[-1]
        with mock.patch("trains.TRAINS", [(*row, "新车 0 b 000000 ffffff" + names)]), self.assertRaises(SystemExit):
            trains.read_trains()

    def test_a_slip_is_named_with_its_place(self):
        for slip in ("102 steem 0 40 新车 1 b 000000 ffffff", "102 steam 0 40 新车 1 b 000000"):
            with mock.patch("trains.LATER_TRAINS", slip), self.assertRaisesRegex(SystemExit, "LATER_TRAINS, 102"):
                trains.read_trains()


if __name__ == "__main__":
    unittest.main()
