"""Painted pictures: arrays of sRGB values (rows from the top), lettering made of strokes, and JPEG files."""
import io

import numpy as np
from PIL import Image

# Strokes on a grid 4 wide and 6 high, from the bottom left.
LETTERS = {"K": [((0, 0), (0, 6)), ((0, 2.4), (4, 6)), ((1.3, 3.5), (4, 0))], "R": [((0, 0), (0, 6)), ((0, 6), (3.1, 6)), ((3.1, 6), (4, 5.2)),
           ((4, 5.2), (4, 3.8)), ((4, 3.8), (3.1, 3)), ((3.1, 3), (0, 3)), ((2, 3), (4, 0))], "A": [((0, 0), (2, 6)), ((2, 6), (4, 0)), ((0.8, 2), (3.2, 2))],
           "V": [((0, 6), (2, 0)), ((2, 0), (4, 6))], "I": [((2, 0), (2, 6))], "X": [((0, 0), (4, 6)), ((0, 6), (4, 0))]}


def grid(width, height):
    """Pixel centres, x to the right and y upwards from the centre, in units of the picture's height."""
    x, y = np.meshgrid((np.arange(width) + 0.5 - width / 2) / height, (height / 2 - np.arange(height) - 0.5) / height)
    return x, y


def segment_distance(x, y, a, b):
    (ax, ay), (bx, by) = a, b
    t = np.clip(((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2), 0, 1)
    return np.hypot(x - ax - t * (bx - ax), y - ay - t * (by - ay))


def word_distance(x, y, text, center, height):
    """Distance to the strokes of a word in capitals of the given height."""
    unit = height / 6
    left = center[0] - (len(text) * 5.6 - 1.6) * unit / 2
    distance = np.full(x.shape, 9.0)
    for i, letter in enumerate(text):
        for a, b in LETTERS[letter]:
            place = [(left + (i * 5.6 + px) * unit, center[1] + (py - 3) * unit) for px, py in (a, b)]
            distance = np.minimum(distance, segment_distance(x, y, *place))
    return distance


def noise(height, width, cells, seed):
    """Smooth noise in -1..1."""
    values = np.random.RandomState(seed).uniform(-1, 1, (cells + 1, cells + 1))
    rows, columns = np.linspace(0, cells - 1e-6, height), np.linspace(0, cells - 1e-6, width)
    r, c = rows.astype(int), columns.astype(int)
    fr, fc = rows - r, columns - c
    fr, fc = (fr * fr * (3 - 2 * fr))[:, None], (fc * fc * (3 - 2 * fc))[None]
    return (values[r][:, c] * (1 - fr) * (1 - fc) + values[r + 1][:, c] * fr * (1 - fc) + values[r][:, c + 1] * (1 - fr) * fc +
            values[r + 1][:, c + 1] * fr * fc)


def paint(picture, color, amount):
    """Lays a colour ('#rrggbb') over the picture where amount is 1."""
    rgb = np.array([int(color[i:i + 2], 16) for i in (1, 3, 5)]) / 255.0
    picture += (rgb - picture) * np.clip(amount, 0, 1)[..., None]


def jpeg(picture, quality=85):
    """The picture as the bytes of a JPEG file, its colours as fine as its light."""
    file = io.BytesIO()
    pixels = np.uint8(np.round(np.clip(picture, 0, 1) * 255))
    Image.fromarray(pixels).save(file, "JPEG", quality=quality, subsampling=0, optimize=True)
    return file.getvalue()
