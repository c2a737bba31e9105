"""Notes, noises and a tape to put them on. A sound is an array of samples."""
import numpy as np

RATE = 44100
rng = np.random.default_rng(7)  # the same sounds at each build

SCALE = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}
# Partials as (multiple of the pitch, loudness, seconds until it has faded), and the seconds until the note is there
BELL = [(1, 1, 0.9), (2, 0.5, 0.6), (2.76, 0.3, 0.4), (5.4, 0.14, 0.2)], 0.002
WOOD = [(1, 1, 0.28), (3.9, 0.22, 0.07), (9.2, 0.06, 0.03)], 0.002
PLUCK = [(k, 1 / k**1.4, 0.7 / k**0.5) for k in range(1, 7)], 0.003
BRASS = [(k, 1 / k**1.2, 3) for k in range(1, 9)], 0.05
PAD = [(1, 1, 9), (1.004, 0.8, 9), (2, 0.25, 9)], 0.5


def hz(pitch):
    """"A4" is 440."""
    return 440 * 2 ** ((SCALE[pitch[0]] + pitch.count("#") + 12 * (int(pitch[-1]) - 4) - 9) / 12)


def times(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def edges(sound, rise=0.005, fall=0.02):
    t, end = times(len(sound) / RATE + 1)[:len(sound)], len(sound) / RATE
    return sound * np.clip(t / rise, 0, 1) * np.clip((end - t) / fall, 0, 1)


def note(pitch, seconds, voice=BELL):
    partials, rise = voice
    f, t = pitch if isinstance(pitch, (int, float)) else hz(pitch), times(seconds)
    tone = sum(loud * np.exp(-4 * t / fade) * np.sin(2 * np.pi * f * k * t) for k, loud, fade in partials)
    return edges(tone, rise, min(0.15, seconds / 3))


def sweep(start, end, seconds):
    """A tone that glides."""
    f = start * (end / start) ** (times(seconds) / seconds)
    return edges(np.sin(2 * np.pi * np.cumsum(f) / RATE), fall=seconds * 0.6)


def noise(low, high, seconds):
    """Air between two pitches; its end leads into its beginning."""
    spectrum = np.fft.rfft(rng.standard_normal(int(seconds * RATE)))
    f = np.fft.rfftfreq(int(seconds * RATE), 1 / RATE)
    spectrum *= np.exp(-np.clip(low - f, 0, None) / low * 4) * np.exp(-np.clip(f - high, 0, None) / high * 4)
    air = np.fft.irfft(spectrum, int(seconds * RATE))
    return air / np.abs(air).max()


class Tape:
    def __init__(self, seconds, loops=False):
        self.samples, self.loops = np.zeros(int(seconds * RATE)), loops

    def put(self, at, sound, loud=1.0):
        """What lasts beyond the end is cut, or begins again at the start of a loop."""
        start = int(at * RATE)
        if self.loops:
            np.add.at(self.samples, (start + np.arange(len(sound))) % len(self.samples), sound * loud)
        else:
            room = self.samples[start:start + len(sound)]
            room += sound[:len(room)] * loud
        return self

    def tune(self, at, beat, pitches, voice=BELL, loud=1.0, last=1.2):
        """"C5 E5 - G5+C6": one beat each, "-" rests, "+" sounds together."""
        for i, chord in enumerate(pitches.split()):
            for pitch in chord.split("+") if chord != "-" else ():
                self.put(at + i * beat, note(pitch, last, voice), loud)
        return self

    def room(self, seconds=0.5, share=0.2):
        """Walls that answer."""
        wall = rng.standard_normal(int(seconds * RATE)) * np.exp(-6 * times(seconds) / seconds)
        wall /= np.sqrt((wall**2).sum())
        size = len(self.samples) + len(wall)
        echo = np.fft.irfft(np.fft.rfft(self.samples, size) * np.fft.rfft(wall, size), size)
        self.samples += share * echo[:len(self.samples)]
        return self
