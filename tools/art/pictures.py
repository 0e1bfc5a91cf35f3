"""Painted pictures: arrays of sRGB values (rows from the top), lettering, JPEG files, and PNG files with few colours."""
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


def slim(path, soft=40):
    """Reduces a PNG file to 255 colours, which takes a fifth of the bytes. `soft` of them are for half transparent edges."""
    pixels = np.asarray(Image.open(path).convert("RGBA"))
    alpha = pixels[..., 3]
    solid, edge = alpha == 255, (alpha > 0) & (alpha < 255)
    few = Image.fromarray(pixels[solid][None, :, :3].copy()).quantize(255 - soft, Image.Quantize.MEDIANCUT, kmeans=1)
    colors = np.array(few.getpalette()[:3 * (255 - soft)]).reshape(-1, 3)
    filled = np.where(solid[..., None], pixels[..., :3], pixels[solid][:, :3].mean(0)).astype(np.uint8)
    index = np.array(Image.fromarray(filled).quantize(palette=few, dither=Image.Dither.FLOYDSTEINBERG))
    around, softest = pixels[edge].astype(float), pixels[edge][np.linspace(0, edge.sum() - 1, soft).astype(int)].astype(float)
    for _ in range(12):
        nearest = ((around[:, None] - softest) ** 2).sum(2).argmin(1)
        softest = np.array([around[nearest == k].mean(0) if (nearest == k).any() else softest[k] for k in range(soft)])
    index[edge], index[alpha == 0] = len(colors) + nearest, len(colors) + soft
    image = Image.fromarray(index, "P")
    image.putpalette(np.concatenate([colors, softest[:, :3].round(), [[0, 0, 0]]]).astype(np.uint8).tobytes())
    image.save(path, optimize=True, transparency=bytes([255] * len(colors) + [int(value) for value in softest[:, 3].round()] + [0]))
