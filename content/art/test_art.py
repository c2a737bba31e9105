#!/usr/bin/env python3
"""Frames come back out of an atlas as they were drawn, strips scroll without a seam, and places can be touched."""
import os
import sys
import tempfile
import unittest

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, HERE + "/sheets"]
sys.dont_write_bytecode = True

import atlas  # noqa: E402
import kit  # noqa: E402
import lists  # noqa: E402
import loading  # noqa: E402
import numpy as np  # noqa: E402
import running  # noqa: E402
from PIL import Image  # noqa: E402


class ArtTest(unittest.TestCase):
    def test_atlas(self):
        sheet = kit.Sheet("probe")
        for n in range(40):
            w, h = 20 + n * 7 % 60, 12 + n * 11 % 70
            sheet.add(f"f{n}.png", w, h, lambda p, n=n: p.disc(p.w / 2, p.h / 3, 2 + n % 9).fill((n / 40, 0.5, 1 - n / 40)))
        with tempfile.TemporaryDirectory() as folder:
            atlas.build("probe", sheet, folder)
            frames = atlas.read_frames(f"{folder}/probe.plist")
            page = np.asarray(Image.open(f"{folder}/probe.png"))
        for name, (x, y, w, h, ox, oy, full_w, full_h) in frames.items():
            again = np.zeros((full_h, full_w, 4), np.uint8)
            again[oy:oy + h, ox:ox + w] = page[y:y + h, x:x + w]
            self.assertTrue((again == sheet.frames[name]().pixels()).all(), name)

    def test_strips_have_no_seam(self):
        strips = [[loading.strips.frames[n]().pixels()] for n in ("shan.png", "caocong.png", "diba2.png", "qianjing.png")]
        strips += [[running.view.frames[f"{n}{i}.png"]().pixels() for i in range(1, 6)] for n in ("bg_map_", "bg_tree_", "font_ground_", "font_tree_")]
        for pieces in strips:
            whole = np.concatenate([*pieces, pieces[0][:, :1]], 1).astype(int)
            steps = np.abs(np.diff(whole, axis=1)).mean((0, 2))  # from each column to the next
            self.assertLess(steps[-1], np.percentile(steps, 99.5) + 1)

    def test_places_can_be_touched(self):
        trains, carriages = lists.trains()
        standing = [entry for name, entry in trains.items() if name.endswith("_stop")] + list(carriages.values())
        for entry in standing:
            for place in entry["passenger"] + entry["cargo"]:
                self.assertLessEqual(int(place.strip("{}").split(",")[1]), -25)


if __name__ == "__main__":
    unittest.main()
