"""Painted pictures: arrays of sRGB values (rows from the top), lettering, and JPEG files."""
import io
import os

import numpy as np
from PIL import Image, ImageDraw, ImageFont

FONT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/ui/fonts/BarlowCondensed-ExtraBoldItalic.ttf")


INSTEAD = {}  # colours to replace, for the same picture in another look


def grid(width, height):
    """Pixel centres, x to the right and y upwards from the centre, in units of the picture's height."""
    x, y = np.meshgrid((np.arange(width) + 0.5 - width / 2) / height, (height / 2 - np.arange(height) - 0.5) / height)
    return x, y


def word(shape, text, center, height, outline=0.0):
    """How far each pixel belongs to a word in capitals of the given height, in units of the picture's height."""
    rows, columns = shape
    image = Image.new("L", (columns, rows))
    font = ImageFont.truetype(FONT, round(height * rows / 0.7))
    place = (columns / 2 + center[0] * rows, rows / 2 - center[1] * rows)
    ImageDraw.Draw(image).text(place, text, 255, font, anchor="mm", stroke_width=round(outline * rows))
    return np.asarray(image) / 255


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
    color = INSTEAD.get(color, color)
    rgb = np.array([int(color[i:i + 2], 16) for i in (1, 3, 5)]) / 255.0
    picture += (rgb - picture) * np.clip(amount, 0, 1)[..., None]


def jpeg(picture, quality=85):
    """The picture as the bytes of a JPEG file, its colours as fine as its light."""
    file = io.BytesIO()
    pixels = np.uint8(np.round(np.clip(picture, 0, 1) * 255))
    Image.fromarray(pixels).save(file, "JPEG", quality=quality, subsampling=0, optimize=True)
    return file.getvalue()
