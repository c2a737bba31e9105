"""Every sound of the game: its loudest sample, and how it is made."""
from synth import BELL, BRASS, PAD, PLUCK, WOOD, Tape, edges, noise, note, sweep


def city(seconds, chords, melody, beat, voice, hum):
    """A little tune over soft chords and the town's murmur."""
    tape = Tape(seconds)
    for i, chord in enumerate(chords):
        tape.tune(i * seconds / len(chords), 0, chord, PAD, 0.12, seconds / len(chords) + 0.4)
    tape.tune(0.3, beat, melody, voice, 0.3).room(0.9, 0.25)
    tape.put(0, noise(*hum, seconds), 0.03)
    tape.samples = edges(tape.samples, 0.4, 1.2)
    return tape


def small_city():
    tape = city(8.9, ["C4+E4+G4", "F4+A4+C5", "G4+B4+D5", "C4+E4+G4"], "E5 G5 A5 - G5 E5 D5 - C5 D5 E5 G5 D5 - C5 -", 0.48, BELL,
                (300, 900))
    for at in (1.1, 1.35, 4.6, 4.8, 5.0, 7.1):  # birds
        tape.put(at, sweep(3100, 4200, 0.09), 0.05)
    return tape


def middle_city():
    return city(7.7, ["F4+A4+C5", "D4+F4+A4", "G4+B4+D5", "C4+E4+G4"],
                "A5 - C6 A5 G5 - F5 - D5 F5 G5 A5 G5 - E5 - D5 E5 G5 - C6 -", 0.31, WOOD, (200, 700))


def big_city():
    tape = city(7.7, ["A4+C5+E5", "F4+A4+C5", "C4+E4+G4", "G4+B4+D5"],
                "E5 A5 C6 E5 - A5 C6 - F5 A5 C6 F5 - A5 G5 - E5 G5 C6 E6 D6 - B5 - G5 -", 0.27, PLUCK, (120, 500))
    return tape.tune(0.3, 0.54, "A2 A2 A2 A2 F2 F2 F2 F2 C3 C3 G2 G2", WOOD, 0.35, 0.5)


def chuff(loud):
    return edges(noise(180, 1400, 0.22), 0.01, 0.19) * loud


def whistle(seconds):
    return sum(edges(note(f, seconds, BRASS), 0.08, 0.25) for f in (523, 622, 784)) * 0.3 + edges(noise(900, 2500, seconds), 0.1, 0.3) * 0.12


def depart():
    tape = Tape(8.3).put(0.05, whistle(0.5), 0.7).put(0.7, whistle(1.1), 0.8)
    at, gap = 2.0, 0.62
    while at < 7.9:  # gathers speed and leaves
        tape.put(at, chuff(min(1, (8.3 - at) / 4)), 0.8)
        at, gap = at + gap, max(0.16, gap * 0.93)
    return tape.room(0.8, 0.25)


def arrive():
    tape = Tape(6.9).tune(0, 0.42, "G5 E5 C5 - E5+G5", BELL, 0.5, 1.6)
    for i in range(9):  # slows down
        tape.put(0.3 + 0.17 * i + 0.03 * i * i, chuff(0.5 - 0.04 * i))
    tape.put(3.9, edges(noise(1800, 6000, 1.9), 0.05, 1.7), 0.22)
    return tape.room(0.8, 0.25)


def running():
    """Wheels over the joints, two pairs to a carriage; goes round. A phone gives nothing below 300 Hz."""
    tape = Tape(5.2, loops=True).put(0, noise(60, 500, 5.2), 0.25)
    for i in range(8):
        for at, loud in ((0, 1), (0.13, 0.75)):
            tape.put(i * 0.65 + at, note(92, 0.12, WOOD), 0.5 * loud)
            tape.put(i * 0.65 + at, edges(noise(600, 2200, 0.05), 0.002, 0.045), 0.45 * loud)
    return tape


def fanfare(seconds, beat, pitches, last):
    return Tape(seconds).tune(0, beat, pitches, BRASS, 0.3, last).tune(0, beat, pitches, BELL, 0.4, last).room(0.5, 0.2)


def upgrade():
    tape = Tape(4.7)
    for i in range(6):  # hammers, then the new station
        tape.put(0.1 + 0.33 * i, note(620 if i % 2 else 700, 0.3, WOOD), 0.6)
        tape.put(0.1 + 0.33 * i, edges(noise(1500, 5000, 0.04), 0.001, 0.038), 0.25)
    return tape.tune(2.2, 0.16, "C5 E5 G5 C6 E5+G5+C6", BELL, 0.45, 1.8).room(0.6, 0.2)


def tap(start, end, seconds, air=0.0):
    tape = Tape(seconds).put(0, sweep(start, end, seconds), 1 - air)
    return tape.put(0, edges(noise(700, 3500, seconds), seconds / 3, seconds / 2), air) if air else tape


SOUNDS = {
    "city_small": (0.3, small_city),
    "city_middle": (0.3, middle_city),
    "city_big": (0.3, big_city),
    "running": (0.28, running),
    "depart": (0.45, depart),
    "arrive": (0.42, arrive),
    "aboard": (0.35, lambda: Tape(0.22).tune(0, 0.07, "G4 C5", WOOD, 1, 0.15)),
    "take_off": (0.35, lambda: Tape(0.32).tune(0, 0.09, "C5 G4", WOOD, 1, 0.2)),
    "click": (0.3, lambda: tap(880, 520, 0.06)),
    "hover": (0.12, lambda: tap(1300, 1100, 0.04)),
    "tab": (0.28, lambda: tap(700, 1050, 0.07)),
    "page_change": (0.25, lambda: tap(320, 520, 0.3, 0.8)),
    "page_pop": (0.3, lambda: tap(300, 760, 0.16, 0.15)),
    "page_fly": (0.22, lambda: tap(420, 800, 0.26, 0.85)),
    "page_close": (0.28, lambda: tap(640, 320, 0.1)),
    "error": (0.35, lambda: Tape(0.36).tune(0, 0.13, "E4 C4", WOOD, 1, 0.22)),
    "message": (0.3, lambda: Tape(0.4).tune(0, 0.07, "E5 A5", BELL, 1, 0.32)),
    "advert": (0.35, lambda: Tape(0.4).tune(0, 0.08, "G4 G4 D5", BRASS, 1, 0.16)),
    "gold": (0.32, lambda: Tape(0.9).tune(0, 0.07, "E6 A6 C7 A6 E6 C7 - A6", BELL, 1, 0.4)),
    "gold_click": (0.3, lambda: Tape(0.6).tune(0, 0.08, "A6 E6 C7", BELL, 1, 0.4)),
    "token": (0.3, lambda: Tape(0.5).tune(0, 0.06, "G6 D7", BELL, 1, 0.4)),
    "token_click": (0.3, lambda: Tape(0.4).tune(0, 0.06, "D7 G6", BELL, 1, 0.3)),
    "level_up": (0.45, lambda: fanfare(2, 0.14, "C5 E5 G5 - C5+E5+G5+C6", 1.3)),
    "buy_station": (0.42, lambda: fanfare(1.6, 0.13, "G4 C5 E5 C5+E5+G5", 1.1)),
    "victory": (0.45, lambda: fanfare(1.9, 0.12, "G4 C5 E5 G5 - E5 C5+E5+G5+C6", 0.9)),
    "same_city": (0.38, lambda: Tape(1.4).tune(0, 0.11, "C5 E5 G5 C6 G5 C6 E6", BELL, 0.6, 0.8).room()),
    "station_upgrade": (0.4, upgrade),
}
