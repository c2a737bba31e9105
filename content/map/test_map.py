#!/usr/bin/env python3
"""Towns stand on land, and neighbouring pictures fit together."""
import sys
import unittest

sys.dont_write_bytecode = True

import country  # noqa: E402
import numpy as np  # noqa: E402
import tiles  # noqa: E402


class MapTest(unittest.TestCase):
    def test_towns_stand_on_land(self):
        small = country.Canvas(country.W, country.H, 1 / country.STEP)
        country.fill_land(small, country.lines()["land"])
        land = small.pixels()
        at_sea = [p.name for p in country.read_places() if not land[p.y // country.STEP, p.x // country.STEP]]
        self.assertEqual(at_sea, [])

    def test_pieces_have_no_seam(self):
        field = country.noise(country.H, country.W, 1, 50, 1)
        whole = tiles.enlarged(field, 800, 555, 800, 1110)
        for x, y in ((800, 555), (1200, 555), (800, 1110), (1200, 1110)):
            piece = tiles.enlarged(field, x, y, 400, 555)
            self.assertLess(np.abs(piece - whole[y - 555:y - 555 + 556, x - 800:x - 800 + 401]).max(), 1e-4)


if __name__ == "__main__":
    unittest.main()
