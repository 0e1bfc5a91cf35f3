"""Composes the music: `python3 tools/sound/music.py [NAME ...]` writes content/sounds/Music*.ogg. Needs numpy and oggenc.

A song is a list of parts. Each part plays its notes, written as (beat, length in beats, semitones above the low E), with one
instrument; what rings on beyond the last bar comes back in the first, so that a loop has no seam."""
import os
import sys

import numpy as np

from synth import RATE, band, decay, driven, gliding, hall, mix, noise, seconds, write

FOLDER = os.path.join(os.path.dirname(__file__), "../../content/sounds")
LOW_E = 82.41


def pitch(semitones):
    return LOW_E * 2 ** (semitones / 12)


def saw(length, frequency, detune=0.0, seed=0):
    """A few strings of nearly the same pitch."""
    t = seconds(length)
    rng = np.random.default_rng(seed)
    total = np.zeros(len(t))
    for off in (-detune, 0.0, detune) if detune else (0.0,):
        phase = frequency * 2 ** (off / 1200) * t + rng.uniform()
        total += 2 * (phase % 1) - 1
    return total


# Instruments: (length in seconds, frequency) -> samples

def kick(length, frequency):
    return mix(0.4, (0, 1.5, gliding(0.4, 150, 48, 0.025) * decay(0.4, 0.07)), (0, 0.35, band(noise(0.03, 1), 1500, 6000) * decay(0.03, 0.003)))


def tom(length, frequency):
    return gliding(0.45, 1.5 * frequency, 0.95 * frequency, 0.03) * decay(0.45, 0.09) + 0.15 * band(noise(0.45, 4), 300, 2500) * decay(0.45, 0.01)


def snare(length, frequency):
    """A drum with a clapping crowd."""
    skin = gliding(0.25, 260, 185, 0.02) * decay(0.25, 0.04)
    wires = band(noise(0.35, 2), 1400, 8500) * decay(0.35, 0.05)
    hands = sum(mix(0.35, (at, 0.5, band(noise(0.2, 3 + i), 900, 3200) * decay(0.2, 0.014))) for i, at in enumerate((0.0, 0.011, 0.019, 0.03)))
    return mix(0.4, (0, 0.8, skin), (0, 0.8, wires), (0, 0.7, hands))


def hat(length, frequency):
    return band(noise(0.09, 9), 6500, 15000) * decay(0.09, 0.011)


def crash(length, frequency):
    return band(noise(2.4, 10), 3500, 13000) * decay(2.4, 0.4, 0.002)


def bass(length, frequency):
    tone = saw(length, frequency / 2) + 0.7 * np.sin(np.pi * frequency * seconds(length))
    return driven(band(tone, 30, 700, 2), 1.6) * decay(length, length, 0.004)


def guitar(length, frequency):
    """Root, fifth and octave through a loud amplifier."""
    chord = sum(saw(length, frequency * ratio, 7, i) for i, ratio in enumerate((1.0, 1.4983, 2.0)))
    return band(driven(band(chord, 160, 4500, 2), 5.0), 130, 5200, 2) * decay(length, 1.5 * length, 0.005)


def muted(length, frequency):
    """The same with the hand on the strings."""
    return guitar(0.16, frequency) * decay(0.16, 0.035)


def brass(length, frequency):
    t = seconds(length)
    tone = saw(length, frequency * 2, 6, 5)
    bright = band(tone, 200, 4200, 2)
    warm = band(tone, 200, 1100, 2)
    opening = np.exp(-t / 0.18)
    return (warm + bright * opening) * decay(length, 2 * length, 0.025)


def strings(length, frequency):
    return band(saw(length, frequency * 2, 11, 6), 180, 2200, 2) * decay(length, 3 * length, 0.12)


# Parts

def play(beats, tempo, notes, instrument):
    """Notes on a ring of so many beats."""
    total = np.zeros(round(beats * 60 / tempo * RATE))
    made = {}
    for beat, length, semitones in notes:
        key = (length, semitones)
        if key not in made:
            made[key] = instrument(length * 60 / tempo, pitch(semitones))
        samples = made[key]
        places = (round(beat * 60 / tempo * RATE) + np.arange(len(samples))) % len(total)
        np.add.at(total, places, samples)
    return total


def every(beats, bar, places, length=0.5, semitones=0):
    """Repeats the notes in each bar."""
    return [(start + place, length, semitones) for start in range(0, beats, bar) for place in places]


def song(beats, tempo, *parts):
    """(highest sample, notes, instrument) for each; together they lean on the loudest."""
    total = np.zeros(round(beats * 60 / tempo * RATE))
    for strength, notes, instrument in parts:
        samples = play(beats, tempo, notes, instrument)
        total += strength * samples / np.max(np.abs(samples))
    return driven(hall(total, 1.1, 0.18, 300, wraps=True), 1.9)


ROOTS = (0, 0, 3, 5, 0, 0, 8, 10)  # the roots of the chords: E E G A, E E C D


def layer(*parts):
    """One of several layers that play together; each has the same eight bars."""
    return song(32, 100, *parts)


def walk():
    """Drums and bass that walk to the ring."""
    drums = every(32, 4, (0, 0.75, 2, 2.5)) + [(30.5, 0.5, 0), (31.5, 0.5, 0)]
    low = [(4 * bar + at, length, root) for bar, root in enumerate(ROOTS) for at, length in ((0, 0.7), (0.75, 0.5), (1.5, 0.5), (2, 0.7), (2.75, 0.5), (3.5, 0.5))]
    return layer((0.8, drums, kick), (0.75, every(32, 4, (1, 3)), snare), (0.4, every(32, 1, (0, 0.5)), hat), (0.35, [(0, 1, 0), (16, 1, 0)], crash), (0.4, low, bass))


def guitars():
    chords = [(4 * bar, 1.4, root) for bar, root in enumerate(ROOTS)] + [(4 * bar + 2.5, 1.3, root) for bar, root in enumerate(ROOTS)]
    chugs = [(4 * bar + at, 0.25, root) for bar, root in enumerate(ROOTS) for at in (1.5, 1.75, 2.0)]
    return layer((0.5, chords, guitar), (0.5, chugs, muted))


def call():
    """The melody, over strings."""
    tune = [(8, 0.5, 12), (8.75, 0.5, 15), (9.5, 1.5, 17), (12, 0.5, 17), (12.75, 0.5, 15), (13.5, 2, 12),
            (24, 0.5, 20), (24.75, 0.5, 19), (25.5, 1.5, 15), (28, 0.5, 17), (28.75, 0.5, 19), (29.5, 2.3, 22)]
    chords = [(4 * bar, 3.9, root + step) for bar, root in enumerate(ROOTS) for step in (0, 7, 12)]
    return layer((0.6, tune, brass), (0.25, chords, strings))


def pursuit():
    """Only for fights: restless toms, and a fast bass."""
    toms = [(8 * pair + at, 0.5, step) for pair in range(4) for at, step in ((0, 0), (0.75, 0), (1.5, 3), (2.5, 0), (3, 5), (3.5, 3), (4, 0), (4.75, 0), (5.5, 3), (6, 5), (6.5, 7), (7, 5), (7.25, 3), (7.5, 0), (7.75, 0))]
    run = [(4 * bar + at / 2, 0.22, root) for bar, root in enumerate(ROOTS) for at in range(8)]
    return layer((0.8, toms, tom), (0.3, every(32, 1, (0.25, 0.5, 0.75)), hat), (0.45, run, bass))


def menu_intro():
    """Two bars before the menu's music."""
    beats = 8
    fill = [(6 + i * 0.25, 0.25, 0) for i in range(8)]
    return song(beats, 100, (0.8, [(0, 1, 0), (2, 1, 0), (4, 1, 0), (5, 1, 0)], kick), (0.7, fill, snare), (0.4, [(0, 1, 0)], crash),
                (0.4, [(0, 3.9, 0), (4, 1.9, 8), (6, 1.9, 10)], bass), (0.5, [(0, 3.9, 0), (4, 1.9, 8), (6, 1.9, 10)], guitar))


def menu_transition():
    """A bar of drums on the way back from a match."""
    beats = 4
    fill = [(0, 0.5, 0), (0.75, 0.5, 0), (1.5, 0.5, 0)] + [(2 + i * 0.25, 0.25, 0) for i in range(8)]
    return song(beats, 100, (0.8, [(0, 1, 0), (1, 1, 0), (2, 1, 0)], kick), (0.75, fill, snare), (0.45, [(0, 3.9, 10)], bass))


def win():
    """Four bars for a victory."""
    beats, roots = 16, (8, 10, 12, 12)  # the roots of the chords: C D E E
    chords = [(4 * bar, 3.9, root) for bar, root in enumerate(roots)]
    fanfare = [(0, 0.5, 15), (0.5, 0.5, 15), (1, 0.5, 15), (1.5, 2, 20), (4, 0.5, 17), (4.5, 0.5, 17), (5, 0.5, 17), (5.5, 2, 22), (8, 3, 24), (11, 1, 19), (12, 3.5, 24)]
    return song(beats, 112, (0.8, every(beats, 4, (0, 1.5, 2)), kick), (0.75, every(beats, 4, (1, 3)), snare), (0.4, every(beats, 1, (0, 0.5)), hat), (0.4, [(0, 1, 0), (8, 1, 0)], crash),
                (0.35, [(4 * bar + at, 0.9, root - 12) for bar, root in enumerate(roots) for at in range(4)], bass), (0.45, chords, guitar), (0.75, fanfare, brass))


def win_of_baker():
    """Four bars of a waltz for Baker's victories."""
    beats, roots = 12, (8, 3, 10, 12)
    offbeats = [(3 * bar + at, 0.4, root + step) for bar, root in enumerate(roots) for at in (1, 2) for step in (0, 7)]
    tune = [(0, 1, 20), (1, 0.5, 19), (1.5, 0.5, 20), (2, 1, 24), (3, 2, 22), (5, 0.9, 19), (6, 1, 17), (7, 0.5, 19), (7.5, 0.5, 22), (8, 1, 26), (9, 2.8, 24)]
    return song(beats, 60 * beats / 7.297, (0.6, every(beats, 3, (0,)), kick), (0.35, every(beats, 3, (1, 2)), hat), (0.5, [(3 * bar, 0.9, root - 12) for bar, root in enumerate(roots)], bass),
                (0.4, offbeats, strings), (0.75, tune, brass))


def lose():
    """Four slow bars after a defeat."""
    beats, roots = 16, (0, 8, 5, 3)  # the chords: E minor, C, A, G
    chords = [(4 * bar, 3.9, root + step) for bar, root in enumerate(roots) for step in (0, 7, 12)]
    tune = [(0, 2, 19), (2, 2, 15), (4, 3.8, 12), (8, 2, 17), (10, 2, 15), (12, 3.8, 10)]
    return song(beats, 72, (0.4, every(beats, 4, (0,)), kick), (0.3, [(4 * bar, 3.5, root - 12) for bar, root in enumerate(roots)], bass), (0.6, chords, strings), (0.5, tune, brass))


SONGS = {"MusicWalk": (walk, 0.6), "MusicGuitars": (guitars, 0.5), "MusicCall": (call, 0.5), "MusicPursuit": (pursuit, 0.55), "MusicMenuIntro": (menu_intro, 0.75), "MusicMenuTransition": (menu_transition, 0.7), "MusicWin": (win, 0.75), "MusicWinBaker": (win_of_baker, 0.7), "MusicLose": (lose, 0.6)}

if __name__ == "__main__":
    for name in sys.argv[1:] or SONGS:
        make, peak = SONGS[name]
        write(os.path.join(FOLDER, name), make(), peak, quality=3, is_loop=True)
