#!/usr/bin/python3
"""Makes the game's starter sounds in content/sounds. Needs python3-numpy and vorbis-tools, which only authors need."""
import os
import sys
from functools import partial

import numpy as np

from synth import RATE, band, decay, driven, gliding, hall, mix, noise, partials, seconds, voice, write

FOLDER = os.path.join(os.path.dirname(__file__), "../../content/sounds")

AH = ((750, 110, 1.0), (1250, 140, 0.7), (2700, 250, 0.35), (3500, 300, 0.2))
EH = ((560, 90, 1.0), (1850, 150, 0.6), (2550, 250, 0.35), (3600, 300, 0.2))
OH = ((330, 70, 1.0), (800, 100, 0.45), (2300, 250, 0.06))
UH = ((620, 100, 1.0), (1180, 130, 0.55), (2500, 250, 0.22), (3400, 300, 0.1))


def bell():
    """Three strikes on a ring bell: bright, slightly out of tune with itself, long."""
    metal = ((0.5, 0.25, 0.5), (1.0, 1.0, 0.45), (1.004, 0.35, 0.4), (1.19, 0.35, 0.25), (1.51, 0.4, 0.2), (2.0, 0.7, 0.22),
             (2.007, 0.4, 0.2), (2.66, 0.45, 0.12), (3.01, 0.35, 0.1), (4.17, 0.3, 0.06), (5.43, 0.25, 0.04), (6.8, 0.15, 0.03))
    clapper = band(noise(0.03, 1), 2500, 9000) * decay(0.03, 0.003)
    strike = mix(2.2, (0, 1.0, partials(2.2, 880, metal, seed=2)), (0, 0.5, clapper))
    return hall(mix(2.9, (0, 0.9, strike), (0.27, 0.85, strike), (0.54, 1.0, strike)), 1.6, 0.25, 3)


def slam():
    """A body that lands on the mat: boards over steel, with a deep tone and a small bounce."""
    def impact(seed):
        sub = gliding(0.7, 105, 44, 0.03) * decay(0.7, 0.085, 0.002)
        boards = partials(0.5, 1, ((131, 0.8, 0.05), (187, 0.7, 0.04), (262, 0.5, 0.03), (341, 0.4, 0.022), (523, 0.25, 0.014)), seed)
        crack = band(noise(0.2, seed), 300, 3200) * decay(0.2, 0.012)
        canvas = band(noise(0.4, seed + 1), 80, 700) * decay(0.4, 0.04)
        return mix(0.7, (0, 1.6, sub), (0, 0.6, boards), (0, 0.55, crack), (0, 0.7, canvas))
    rattle = band(noise(0.5, 13), 1800, 5200) * decay(0.5, 0.07, 0.02) * (0.6 + 0.4 * np.sin(2 * np.pi * 31 * seconds(0.5)))
    dry = mix(1.3, (0, 1.0, impact(10)), (0.115, 0.28, impact(20)), (0.02, 0.045, rattle))
    return hall(driven(dry, 2.2), 1.2, 0.22, 14)


def slap():
    """An open hand on a chest."""
    crack = band(noise(0.12, 30), 900, 7500) * decay(0.12, 0.007, 0.0006)
    skin = band(noise(0.15, 31), 350, 1500) * decay(0.15, 0.015)
    chest = gliding(0.2, 260, 150, 0.01) * decay(0.2, 0.022)
    return hall(driven(mix(0.7, (0, 1.0, crack), (0.001, 0.8, skin), (0.001, 0.6, chest)), 2.0), 0.9, 0.1, 32)


def punch():
    """A fist: duller and lower than a slap."""
    knuckles = band(noise(0.08, 40), 500, 3600) * decay(0.08, 0.006)
    flesh = band(noise(0.2, 41), 120, 900) * decay(0.2, 0.022)
    weight = gliding(0.3, 170, 62, 0.016) * decay(0.3, 0.04, 0.0015)
    return hall(driven(mix(0.6, (0, 0.6, knuckles), (0, 0.9, flesh), (0, 1.5, weight)), 2.4), 0.8, 0.08, 42)


def kick():
    """A boot: leather first, then the body behind it."""
    leather = band(noise(0.1, 150), 700, 4200) * decay(0.1, 0.008)
    flesh = band(noise(0.2, 151), 140, 1000) * decay(0.2, 0.02)
    weight = gliding(0.3, 210, 70, 0.014) * decay(0.3, 0.035, 0.001)
    return hall(driven(mix(0.6, (0, 0.8, leather), (0.003, 0.8, flesh), (0.002, 1.3, weight)), 2.2), 0.8, 0.09, 152)


def fall():
    """A wrestler falls: first the shoulders, then the heels."""
    def thud(seed, low):
        return mix(0.45, (0, 1.2, gliding(0.4, 120, low, 0.03) * decay(0.4, 0.05, 0.002)), (0, 0.5, band(noise(0.3, seed), 90, 900) * decay(0.3, 0.03)))
    return hall(driven(mix(0.9, (0, 1.0, thud(160, 52)), (0.13, 0.4, thud(161, 70)), (0.19, 0.22, thud(162, 78))), 1.8), 1.0, 0.15, 163)


def step():
    """A boot on canvas over boards."""
    sole = band(noise(0.08, 170), 250, 1800) * decay(0.08, 0.009, 0.002)
    boards = gliding(0.2, 150, 82, 0.02) * decay(0.2, 0.022, 0.002)
    return hall(mix(0.32, (0, 0.5, sole), (0.004, 1.0, boards)), 0.6, 0.06, 171)


def mat_tap():
    """The referee's palm on the mat: one count."""
    palm = band(noise(0.1, 180), 500, 4000) * decay(0.1, 0.009)
    boards = gliding(0.3, 170, 88, 0.02) * decay(0.3, 0.04, 0.001)
    return hall(driven(mix(0.6, (0, 0.8, palm), (0, 1.0, boards)), 1.8), 1.1, 0.16, 181)


def chair():
    """Thin steel against a back."""
    sheet = partials(0.7, 1, ((412, 0.9, 0.05), (687, 0.8, 0.06), (1093, 0.7, 0.05), (1571, 0.6, 0.05), (2236, 0.45, 0.035), (3310, 0.3, 0.02)), 190)
    crack = band(noise(0.1, 191), 900, 8000) * decay(0.1, 0.007)
    return hall(driven(mix(1.0, (0, 1.0, sheet), (0, 0.8, crack), (0, 0.8, gliding(0.3, 180, 80, 0.02) * decay(0.3, 0.04))), 2.0), 1.1, 0.18, 192)


def table():
    """Boards that break under a heavy wrestler: a crack, splinters, and the mat below."""
    crack = partials(0.25, 1, ((310, 1.0, 0.03), (540, 0.8, 0.025), (920, 0.6, 0.018), (1480, 0.5, 0.012)), 220)
    splinters = [(0.03 + 0.028 * k + 0.004 * (k % 3), 0.5 / (1 + 0.35 * k), band(noise(0.05, 221 + k), 700, 5200) * decay(0.05, 0.006)) for k in range(9)]
    boards = [(0.012, 0.8, crack), (0.06, 0.5, partials(0.25, 0.84, ((310, 1.0, 0.03), (700, 0.6, 0.02)), 231))]
    return hall(driven(mix(1.1, (0, 1.0, band(noise(0.08, 232), 400, 7000) * decay(0.08, 0.01)), *boards, *splinters, (0.1, 1.0, gliding(0.4, 120, 48, 0.03) * decay(0.4, 0.07))), 2.0), 1.1, 0.16, 233)


def glass():
    """A wall of glass bursts high above: the blow, the falling sheet, and splinters that ring on their way down."""
    burst = band(noise(0.25, 240), 1800, 12000) * decay(0.25, 0.03)
    splinters = []
    for k in range(46):
        random = np.random.default_rng(241 + k)
        pitch, start = random.uniform(2300, 7800), 0.02 + 1.1 * random.random() ** 1.7
        splinters.append((start, 0.22 * (1.3 - start), partials(0.16, pitch, ((1.0, 1.0, 0.022), (1.53, 0.6, 0.015), (2.41, 0.4, 0.01)), 300 + k)))
    return hall(driven(mix(1.7, (0, 0.8, gliding(0.3, 150, 60, 0.03) * decay(0.3, 0.04)), (0, 1.0, burst), *splinters), 1.6), 1.8, 0.3, 242)


def grunt(pitch, length, vowel, seed, size=1.0):
    """The breath that a blow drives out; `size` is that of the mouth, relative to a man's."""
    def make():
        t = seconds(length)
        glide = pitch * (0.78 + 0.45 * 0.5 ** (t / (0.3 * length)))
        mouth = tuple((center * size, width * size, strength) for center, width, strength in vowel)
        cry = voice(length, glide, mouth, 0.45, np.random.default_rng(seed))
        cry = cry / np.max(np.abs(cry)) * decay(length, 0.22 * length, 0.015)
        return hall(driven(cry, 1.8), 0.8, 0.1, seed)
    return make


def crowd_ooh(take=0):
    """The audience after a painful blow: everybody breathes in, then out together."""
    length, vowels = 2.4, ((OH, OH, UH), (OH, UH, UH), (OH, OH, AH))[take]
    gasp = band(noise(0.3, 200 + 1000 * take), 900, 5000) * np.sin(np.pi * seconds(0.3) / 0.3) ** 2
    total = crowd(length, 360, (120, 330), vowels, 0.22, 201 + 1000 * take, (0.9, 1.6))
    return hall(mix(length, (0, 0.25, gasp), (0.12, 1.0, swell(total, 0.12, 0.5 + 0.1 * take, 0.28))), 2.0, 0.8, 202)


def whoosh():
    """An arm or a body that moves through the air: the tone rises while it approaches, and falls afterwards."""
    t = seconds(0.42)
    middle = 0.19
    tone = 380 + 1500 * np.exp(-((t - middle) / 0.09) ** 2)
    total = np.zeros(len(t))
    for i, center in enumerate(np.geomspace(250, 4500, 18)):
        nearness = np.exp(-(np.log2(center / tone) / 0.55) ** 2)
        total += band(noise(0.42, 50 + i), center * 0.87, center * 1.15, 5) * nearness
    return total * np.exp(-((t - middle) / 0.085) ** 2)


def rope():
    """The top rope comes loose: a slack string, and the clank of its turnbuckle."""
    string = partials(1.1, 1, [(74 * n * (1 + 0.0009 * n * n), 1 / n ** 0.8, 0.2 / n ** 0.75) for n in range(1, 15)], 60)
    bend = gliding(1.1, 128, 74, 0.035) * decay(1.1, 0.12)
    clank = partials(0.35, 1, ((1210, 0.6, 0.03), (1873, 0.5, 0.025), (2740, 0.4, 0.018), (3910, 0.3, 0.012)), 61)
    pluck = band(noise(0.05, 62), 200, 2500) * decay(0.05, 0.006)
    shake = 1 + 0.35 * np.sin(2 * np.pi * 11 * seconds(1.1)) * decay(1.1, 0.3)
    return hall(mix(1.2, (0, 0.8, string * shake), (0, 0.8, bend), (0.006, 0.12, clank), (0, 0.5, pluck)), 0.9, 0.12, 63)


def crowd(length, count, pitches, vowels, breath, seed, voice_seconds=(0.5, 1.6), is_talk=False):
    """Many people at once, each from a different moment on; the end continues in the start. Talk consists of
    syllables."""
    rng = np.random.default_rng(seed)
    total = np.zeros(round(length * RATE))
    for _ in range(count):
        duration = rng.uniform(*voice_seconds)
        pitch = np.exp(rng.uniform(np.log(pitches[0]), np.log(pitches[1])))
        shout = voice(duration, pitch, vowels[rng.integers(len(vowels))], breath, rng)
        shout *= np.sin(np.pi * np.linspace(0, 1, len(shout)) ** 0.6) ** 1.2 * rng.uniform(0.2, 1) / np.max(np.abs(shout))
        if is_talk:
            syllables = np.sin(2 * np.pi * rng.uniform(1.6, 2.8) * seconds(duration) + rng.uniform(0, 6)) ** 2
            shout *= 0.1 + 0.9 * syllables[:len(shout)] ** 1.5
        places = (rng.integers(len(total)) + np.arange(len(shout))) % len(total)
        total[places] += shout
    return total / np.sqrt(np.mean(total ** 2))


def chant(stars):
    """People in the first rows count the stars of a wrestler from a loot case, louder each time."""
    def make():
        rng = np.random.default_rng(400 + stars)
        beat, shouts = 0.2, []
        for star in range(stars):
            last = star == stars - 1
            for _ in range(9 + 3 * star):
                length = rng.uniform(0.5, 0.7) if last else rng.uniform(0.13, 0.18)
                pitch = rng.choice((118, 132, 148, 205, 232)) * rng.uniform(0.94, 1.06) * (1 + 0.05 * star)
                shout = voice(length, np.linspace(1.08, 0.94, round(length * RATE)) * pitch, EH, 0.25, rng)
                shouts.append((star * beat + rng.uniform(0, 0.03), 0.5 + 0.5 * (star + 1) / stars, shout / np.max(np.abs(shout)) * decay(length, 0.6 * length, 0.015)))
        return hall(driven(mix(stars * beat + 1.2, *shouts), 1.5), 1.2, 0.3, 410 + stars)
    return make


def claps(length, per_second, seed):
    rng = np.random.default_rng(seed)
    total = np.zeros(round(length * RATE))
    for _ in range(int(length * per_second)):
        clap = band(rng.standard_normal(1800), 700 * rng.uniform(0.8, 1.6), 2600 * rng.uniform(0.8, 1.6)) * decay(1800 / RATE, 0.005)
        total[(rng.integers(len(total)) + np.arange(1800)) % len(total)] += clap * rng.uniform(0.2, 1)
    return total / np.sqrt(np.mean(total ** 2))


def crowd_bed():
    """The murmur of a waiting audience. Loops."""
    length = 9.0
    murmur = crowd(length, 420, (95, 260), (AH, EH, OH), 0.35, 70, (0.8, 2.2), is_talk=True)
    calls = crowd(length, 16, (180, 330), (AH, EH), 0.3, 71, (0.3, 0.8))
    air = band(noise(length, 72), 90, 1400, 1.2)
    turns = 2 * np.pi * seconds(length) / length
    murmur *= 1 + 0.14 * np.sin(2 * turns) + 0.1 * np.sin(5 * turns + 1)
    total = murmur + 0.22 * calls + 0.3 * air / np.std(air) + 0.1 * claps(length, 14, 73)
    return hall(total, 2.4, 1.1, 74, wraps=True)


def swell(samples, attack, hold, half_life):
    t = seconds(len(samples) / RATE)
    return samples * np.minimum(t / attack, 1) ** 1.5 * 0.5 ** (np.maximum(t - hold, 0) / half_life)


def crowd_pop(take=0):
    """The audience cheers."""
    length = 4.2
    shouts = crowd(length, 520, (170, 480), (AH, AH, EH), 0.35, 80 + 1000 * take, (0.7, 2.0))
    t = seconds(length)
    whistles = sum(np.sin(2 * np.pi * np.cumsum(f + 500 * np.sin(np.pi * np.clip((t - at) / 0.5, 0, 1))) / RATE)
                   * np.exp(-((t - at - 0.25) / 0.14) ** 4) for f, at in (((2150, 0.7), (2480, 1.5), (1980, 2.2)), ((2320, 0.9), (2060, 1.3)), ((2540, 0.5), (2210, 1.9)))[take])
    total = shouts + 0.45 * claps(length, 240, 81 + 1000 * take) + 0.09 * whistles
    return hall(swell(total, 0.28, 1.5, 0.55), 2.0, 0.9, 82)


def crowd_boo():
    """The audience boos."""
    length = 3.8
    total = crowd(length, 420, (95, 210), (OH,), 0.12, 90, (1.0, 2.2))
    return hall(swell(total, 0.4, 1.6, 0.5), 2.0, 0.8, 91)


def ui_button():
    """A short knock with a little ring, quiet enough to be heard often."""
    tone = partials(0.16, 1, ((740, 0.8, 0.018), (1480, 0.35, 0.012), (2960, 0.12, 0.006)), 100)
    return mix(0.16, (0, 1.0, tone), (0, 0.35, band(noise(0.02, 101), 1500, 6000) * decay(0.02, 0.0025)))


def ui_back():
    tone = partials(0.2, 1, ((494, 0.8, 0.02), (988, 0.3, 0.012)), 110)
    low = partials(0.2, 1, ((370, 0.9, 0.03), (740, 0.3, 0.015)), 111)
    return mix(0.26, (0, 0.8, tone), (0.055, 1.0, low), (0, 0.2, band(noise(0.02, 112), 900, 4000) * decay(0.02, 0.003)))


def ui_confirm():
    """Two notes up, a fifth apart, with the ring of the bell in them."""
    def note(pitch, seed):
        return partials(0.55, pitch, ((1, 1.0, 0.07), (2.0, 0.4, 0.05), (2.66, 0.16, 0.03), (4.1, 0.1, 0.015)), seed)
    return mix(0.62, (0, 0.75, note(587, 120)), (0.075, 1.0, note(880, 121)), (0, 0.3, gliding(0.12, 160, 80, 0.02) * decay(0.12, 0.02)))


def popup_open():
    """A window slides in and stops."""
    t = seconds(0.3)
    air = sum(band(noise(0.3, 130 + i), c * 0.85, c * 1.18, 5) * np.exp(-(np.log2(c / (500 + 5000 * t)) / 0.5) ** 2)
              for i, c in enumerate(np.geomspace(400, 3500, 10))) * np.sin(np.pi * t / 0.3) ** 2
    stop = partials(0.35, 1, ((294, 0.9, 0.05), (440, 0.6, 0.05), (587, 0.4, 0.04), (1175, 0.12, 0.02)), 131)
    unheard = round(0.05 * RATE)  # cuts off the silent beginning, so that a press is heard at once
    return mix(0.5, (0, 0.5 / np.max(np.abs(air)), air), (0.07, 0.6, stop))[unheard:]


def countdown_tick():
    """A dry block of wood."""
    return mix(0.15, (0, 1.0, partials(0.15, 1, ((1046, 1.0, 0.012), (1570, 0.4, 0.008), (2870, 0.25, 0.004)), 140)),
               (0, 0.4, band(noise(0.01, 141), 2000, 8000) * decay(0.01, 0.0015)))


def vault_open():
    """Bolts move back, then the heavy door begins to turn."""
    bolt = mix(0.3, (0, 0.8, partials(0.3, 1, ((180, 1.0, 0.04), (430, 0.6, 0.03), (910, 0.4, 0.02), (1730, 0.2, 0.012)), 240)), (0, 0.5, band(noise(0.06, 241), 600, 5000) * decay(0.06, 0.007)))
    t = seconds(1.3)
    groan = np.sin(2 * np.pi * np.cumsum(58 + 14 * np.sin(2 * np.pi * 0.9 * t)) / RATE) * (0.6 + 0.4 * np.sin(2 * np.pi * 23 * t))
    turning = (groan + 0.5 * band(noise(1.3, 242), 90, 700)) * np.sin(np.pi * np.minimum(t / 1.3, 1)) ** 1.2
    air = band(noise(1.0, 243), 900, 5200) * decay(1.0, 0.22, 0.08)
    return hall(driven(mix(1.9, (0, 1.0, bolt), (0.07, 0.8, bolt), (0.14, 0.7, bolt), (0.24, 0.8, turning), (0.3, 0.1, air)), 1.8), 1.6, 0.3, 244)


def vault_closed():
    """The door falls into its frame."""
    steel = partials(1.4, 1, ((62, 1.0, 0.2), (97, 0.8, 0.16), (211, 0.6, 0.11), (389, 0.4, 0.08), (742, 0.25, 0.05), (1310, 0.12, 0.03)), 250)
    weight = gliding(0.8, 95, 38, 0.04) * decay(0.8, 0.11, 0.002)
    latch = partials(0.2, 1, ((640, 0.8, 0.02), (1190, 0.5, 0.015), (2350, 0.3, 0.01)), 251)
    return hall(driven(mix(1.8, (0, 0.8, steel), (0, 1.4, weight), (0, 0.5, band(noise(0.1, 252), 200, 3000) * decay(0.1, 0.012)), (0.2, 0.3, latch), (0.27, 0.25, latch)), 2.0), 1.7, 0.35, 253)


def reel_click(seed):
    return mix(0.06, (0, 1.0, partials(0.06, 1, ((1250, 0.8, 0.007), (2480, 0.5, 0.005), (3900, 0.2, 0.003)), seed)), (0, 0.3, band(noise(0.01, seed), 2000, 8000) * decay(0.01, 0.001)))


def vault_loop():
    """A running reel with a motor below it. Loops."""
    length, clicks = 1.2, 14
    t = seconds(length)
    motor = sum(np.sin(2 * np.pi * round(f * length) / length * t) / (k + 1) for k, f in enumerate((85, 170, 255, 340)))
    return mix(length, (0, 0.22, motor), *((length * k / clicks, 0.5 + 0.2 * (k % 2), reel_click(260 + k % 3)) for k in range(clicks)))


def vault_stop():
    """The reel slows down: each click comes later than the one before, and the last one rings."""
    times = np.cumsum([0.0, 0.09, 0.1, 0.115, 0.135, 0.165, 0.21, 0.28])
    ring = partials(0.7, 880, ((1, 1.0, 0.1), (1.5, 0.6, 0.09), (2.0, 0.4, 0.07), (3.0, 0.2, 0.04)), 270)
    return mix(2.0, *((at, 0.6, reel_click(271 + k)) for k, at in enumerate(times)), (times[-1], 0.5, ring))


def vault_reward():
    """A golden reward: a rising chord, with glitter above it."""
    def note(pitch, seed):
        return partials(1.3, pitch, ((1, 1.0, 0.2), (2.0, 0.45, 0.14), (3.0, 0.2, 0.09), (4.2, 0.1, 0.05)), seed)
    random = np.random.default_rng(280)
    glitter = [(0.2 + 0.055 * k, 0.1, partials(0.35, random.choice((2349, 2794, 3520, 4186, 4699)), ((1, 1.0, 0.05), (2.76, 0.3, 0.02)), 281 + k)) for k in range(16)]
    rise = gliding(0.3, 60, 110, 0.1) * decay(0.3, 0.08, 0.02)
    return hall(mix(2.2, (0, 0.7, rise), (0.0, 0.6, note(440, 300)), (0.07, 0.6, note(554.4, 301)), (0.14, 0.65, note(659.3, 302)), (0.21, 0.9, note(880, 303)), *glitter), 1.8, 0.35, 304)


def tally():
    """Coins are counted. Loops."""
    coins = [(0.08 * k, 0.7 + 0.3 * (k % 2), partials(0.09, (2100, 2500, 2260)[k % 3], ((1, 1.0, 0.012), (1.52, 0.6, 0.01), (2.4, 0.3, 0.006)), 310 + k)) for k in range(12)]
    return mix(0.96, *coins)


def coins():
    """A handful of coins falls on a counter."""
    rng = np.random.default_rng(150)
    fall = [(0.03 * i + rng.uniform(0, 0.02), rng.uniform(0.5, 1.0) * 0.9 ** i,
             partials(0.4, rng.uniform(2600, 3900), ((1, 1.0, 0.035), (1.51, 0.6, 0.025), (2.32, 0.35, 0.015)), 151 + i)) for i in range(9)]
    return mix(0.75, (0, 0.5, band(noise(0.03, 160), 1500, 7000) * decay(0.03, 0.004)), *fall)


def healing():
    """Three soft rising notes, and air."""
    note = lambda pitch, seed: partials(0.9, pitch, ((1, 1.0, 0.16), (2, 0.3, 0.1), (3, 0.1, 0.06)), seed)
    breath = band(noise(0.9, 170), 2500, 7000) * np.sin(np.pi * seconds(0.9) / 0.9) ** 2
    return mix(1.1, (0, 0.7, note(440, 171)), (0.09, 0.8, note(554, 172)), (0.18, 1.0, note(659, 173)), (0, 0.06, breath))


def fire_bang():
    """A flame shoots up beside the ramp."""
    boom = gliding(0.7, 130, 38, 0.08) * decay(0.7, 0.12)
    flame = band(noise(1.1, 180), 180, 2600) * decay(1.1, 0.22, 0.01)
    return mix(1.2, (0, 1.0, boom), (0, 0.9 / np.max(np.abs(flame)), flame))


# Name: function, highest sample, whether the sound loops.
SOUNDS = {"Bell": (bell, 0.7, False), "CrowdBed": (crowd_bed, 0.45, True), "CrowdPop": (crowd_pop, 0.85, False), "CrowdBoo": (crowd_boo, 0.7, False),
          "MatSlam": (slam, 0.9, False), "Slap": (slap, 0.85, False), "Punch": (punch, 0.88, False), "Whoosh": (whoosh, 0.5, False),
          "Kick": (kick, 0.88, False), "BodyFall": (fall, 0.85, False), "Step": (step, 0.4, False), "MatTap": (mat_tap, 0.8, False), "Chair": (chair, 0.85, False), "Table": (table, 0.9, False), "Glass": (glass, 0.8, False),
          "GruntMan1": (grunt(135, 0.42, UH, 210), 0.7, False), "GruntMan2": (grunt(112, 0.55, AH, 211), 0.75, False), "GruntMan3": (grunt(150, 0.3, EH, 212), 0.65, False),
          "GruntWoman1": (grunt(245, 0.38, UH, 213, 1.17), 0.65, False), "GruntWoman2": (grunt(215, 0.5, AH, 214, 1.17), 0.7, False),
          "GruntWoman3": (grunt(275, 0.28, EH, 215, 1.17), 0.6, False), "CrowdOoh": (crowd_ooh, 0.75, False),
          "RopeTwang": (rope, 0.6, False), "UiButton": (ui_button, 0.35, False), "UiBack": (ui_back, 0.35, False), "UiConfirm": (ui_confirm, 0.4, False),
          "UiPopupOpen": (popup_open, 0.88, False), "UiCoins": (coins, 0.4, False), "UiHealing": (healing, 0.4, False), "FireBang": (fire_bang, 0.8, False), "CountdownTick": (countdown_tick, 0.5, False),
          "VaultOpen": (vault_open, 0.8, False), "VaultClosed": (vault_closed, 0.85, False), "VaultLoop": (vault_loop, 0.4, True), "VaultStop": (vault_stop, 0.5, False),
          **{f"CrowdPop{take + 1}": (partial(crowd_pop, take), 0.85, False) for take in (1, 2)},
          **{f"CrowdOoh{take + 1}": (partial(crowd_ooh, take), 0.75, False) for take in (1, 2)},
          **{f"Chant{stars}": (chant(stars), 0.6, False) for stars in range(1, 8)},
          "VaultReward": (vault_reward, 0.6, False), "Tally": (tally, 0.35, True)}

if __name__ == "__main__":
    for name in sys.argv[1:] or SOUNDS:
        make, peak, is_loop = SOUNDS[name]
        write(os.path.join(FOLDER, name), make(), peak, quality=2 if name.startswith("Crowd") else 4, is_loop=is_loop)
