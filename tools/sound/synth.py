"""Building blocks of sounds: arrays of samples between -1 and 1, made from numbers alone and the same every time."""
import subprocess
import wave

import numpy as np

RATE = 44100


def seconds(length):
    return np.arange(round(length * RATE)) / RATE


def noise(length, seed):
    return np.random.default_rng(seed).standard_normal(round(length * RATE))


def shaped(samples, gain_of):
    """Changes the strength of a sound's frequencies. What exceeds its end continues at its start."""
    spectrum = np.fft.rfft(samples)
    frequencies = np.fft.rfftfreq(len(samples), 1 / RATE)
    return np.fft.irfft(spectrum * gain_of(frequencies), len(samples))


def band(samples, low, high, slope=3.0):
    """Keeps the frequencies between two limits, with soft edges."""
    def gain(f):
        f = np.maximum(f, 1.0)
        return 1 / np.sqrt((1 + (low / f) ** (2 * slope)) * (1 + (f / high) ** (2 * slope)))
    return shaped(samples, gain)


def decay(length, half_life, attack=0.001):
    """Rises within the attack, then halves again and again; the last tenth leads to silence."""
    t = seconds(length)
    ending = np.minimum((length - t) / (0.1 * length), 1.0)
    return np.minimum(t / attack, 1.0) * 0.5 ** (np.maximum(t - attack, 0) / half_life) * ending


def gliding(length, start, end, half_life):
    """A sine whose pitch falls (or rises) from one frequency towards another."""
    t = seconds(length)
    frequency = end + (start - end) * 0.5 ** (t / half_life)
    return np.sin(2 * np.pi * np.cumsum(frequency) / RATE)


def partials(length, base, table, seed=0):
    """Struck metal, wood or string: (ratio, strength, half-life) for each of its tones."""
    rng = np.random.default_rng(seed)
    t = seconds(length)
    total = np.zeros(len(t))
    for ratio, strength, half_life in table:
        total += strength * np.sin(2 * np.pi * base * ratio * t + rng.uniform(0, 2 * np.pi)) * decay(length, half_life)
    return total


def mix(length, *layers):
    """(start in seconds, strength, samples) for each layer; what doesn't fit is cut."""
    total = np.zeros(round(length * RATE))
    for start, strength, samples in layers:
        at = round(start * RATE)
        fitting = samples[:len(total) - at]
        total[at:at + len(fitting)] += strength * fitting
    return total


def hall(samples, size_seconds, strength, seed, wraps=False):
    """The echo of a large room, made of noise that gets darker. A loop's echo continues at its start."""
    length = len(samples) / RATE
    answer = np.zeros(len(samples))
    for low, high, share in ((120, 900, 1.0), (900, 3000, 0.6), (3000, 7000, 0.35)):
        part = band(noise(length, seed + high), low, high) * 0.5 ** (seconds(length) / (size_seconds * share * 0.25))
        answer += part[:len(answer)] * share
    answer[:int(0.012 * RATE)] = 0  # no echo at first, since the walls are far away
    answer /= np.sqrt(np.sum(answer ** 2))
    room = 1 if wraps else 2
    echo = np.fft.irfft(np.fft.rfft(samples, room * len(samples)) * np.fft.rfft(answer, room * len(samples)))
    return samples + strength * echo[:len(samples)]


def driven(samples, amount):
    """Pushes a sound into saturation: louder and denser without being higher."""
    return np.tanh(samples / np.max(np.abs(samples)) * amount)


def voice(length, pitch, formants, breath, rng):
    """One person shouting a vowel: pulses of an unsteady pitch, coloured by the mouth."""
    t = seconds(length)
    drift = np.cumsum(rng.standard_normal(len(t))) / np.sqrt(RATE) * 0.02
    wobble = 1 + 0.02 * np.sin(2 * np.pi * rng.uniform(4, 7) * t + rng.uniform(0, 6)) + drift
    phase = np.cumsum(pitch * wobble) / RATE
    source = 2 * (phase % 1) - 1 + breath * rng.standard_normal(len(t))

    def mouth(f):
        return sum(s / (1 + ((f - center) / width) ** 2) for center, width, s in formants) + 0.01
    return shaped(source, mouth)


def write(path, samples, peak, quality=4, is_loop=False):
    """Writes an ogg file whose highest sample is the given peak. The ends fade to silence, except in loops."""
    samples = samples - np.mean(samples)
    if not is_loop:
        fade = min(int(0.02 * RATE), len(samples) // 4)
        samples[-fade:] *= np.linspace(1, 0, fade) ** 2
        samples[:32] *= np.linspace(0, 1, 32)
    samples = samples / np.max(np.abs(samples)) * peak
    with wave.open(path + ".wav", "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(np.round(samples * 32767).astype("<i2").tobytes())
    subprocess.run(["oggenc", "-Q", "--serial", "1", "-q", str(quality), "-o", path + ".ogg", path + ".wav"], check=True)
    subprocess.run(["rm", path + ".wav"], check=True)
