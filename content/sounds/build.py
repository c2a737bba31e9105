#!/usr/bin/env python3
"""build.py FOLDER: writes each sound to FOLDER/<name>.ogg."""
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

import numpy as np

from sounds import SOUNDS
from synth import RATE, edges


def write(path, loudest, tape):
    samples = tape.samples if tape.loops else edges(tape.samples, 0.001, 0.03)
    whole = (samples * (loudest / np.abs(samples).max()) * 32767).astype("<i2")
    subprocess.run(["oggenc", "--quiet", "--raw", "--raw-rate", str(RATE), "--raw-chan", "1", "--quality", "4",
                    "--serial", "1", "--output", path, "-"], input=whole.tobytes(), check=True)


def main():
    folder = Path(sys.argv[1])
    folder.mkdir(parents=True, exist_ok=True)
    made = [(folder / f"{name}.ogg", loudest, recipe()) for name, (loudest, recipe) in SOUNDS.items()]
    with ThreadPoolExecutor(4) as pool:
        list(pool.map(lambda sound: write(*sound), made))


if __name__ == "__main__":
    main()
