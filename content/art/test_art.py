#!/usr/bin/env python3
"""Frames come back out of an atlas as they were drawn, strips scroll without a seam, and places can be touched."""
import os
import sys
import tempfile
import unittest.mock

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
        sheet.add("large.png", 300, 250, lambda p: p.rect(0, 0, p.w, p.h).fill(kit.GOLD))
        with tempfile.TemporaryDirectory() as folder, unittest.mock.patch("kit.Pen.SHARPNESS", 2):
            atlas.build("probe", sheet, folder)
            for name, numbers in atlas.read_frames(f"{folder}/probe.plist").items():
                drawn = sheet.frames[name]()
                again = Image.new("RGBA", (drawn.w * 2, drawn.h * 2))
                again.paste(atlas.cut_out(f"{folder}/probe.png", *numbers), (numbers[4] * 2, numbers[5] * 2))
                self.assertTrue((np.asarray(again) == drawn.pixels()).all(), name)
            self.assertTrue(os.path.exists(f"{folder}/probe.1.png"))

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
