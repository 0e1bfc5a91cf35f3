#!/usr/bin/env python3
"""Makes the pictures for players' profiles from portraits of content/03_UI_Assets: for authors, not for players.

    apt-get install python3-pil
    tools/ui/profiles.py
"""
import math
import pathlib

from PIL import Image, ImageDraw, ImageFilter

from rays import ray

TEXTURES = pathlib.Path(__file__).resolve().parents[2] / "content/03_UI_Assets/Textures"
SIZE = 192
LARGE = 2 * SIZE  # drawn larger, for smooth edges
# The wrestler, how much of a high hat or hair is cut off, and the colours of the middle and the edge.
PICTURES = [("Titan", 0, "FFB84A", "8A2B10"), ("Falcon", 0, "6FD3FF", "123A86"), ("Juniper", 0, "9BEA6A", "14582F"),
            ("Oak", 0, "F2D08A", "6B3F16"), ("Comet", 0.68, "FF8FD0", "6A1460"), ("Granite", 0, "D5DCEA", "3A4356"),
            ("Baker", 0.12, "FFE36A", "A04A0A"), ("Polar", 0, "C7B6FF", "32207A")]


def colour(text):
    return tuple(int(text[i:i + 2], 16) for i in (0, 2, 4))


def background(middle, edge):
    picture = Image.new("RGB", (LARGE, LARGE), edge)
    draw = ImageDraw.Draw(picture)
    for i in range(12):  # rays from behind the head
        draw.polygon(ray((LARGE / 2, LARGE / 2), i * math.pi / 6, 0.26, LARGE), fill=tuple((a + b) // 2 for a, b in zip(middle, edge)))
    glow = Image.new("L", (LARGE, LARGE))
    ImageDraw.Draw(glow).ellipse([LARGE * 0.12, LARGE * 0.12, LARGE * 0.88, LARGE * 0.88], fill=230)
    picture.paste(Image.new("RGB", (LARGE, LARGE), middle), mask=glow.filter(ImageFilter.GaussianBlur(LARGE / 9)))
    return picture


def head(who, left_out):
    """The upper half of the portrait, in the picture's size. The big screen has the same portrait, but larger."""
    small = Image.open(TEXTURES / "Characters" / f"{who}.png").convert("RGBA")
    portrait = Image.open(TEXTURES.parents[1] / "21_BigScreen" / f"{who}.png").convert("RGBA")
    left, top, right, _ = (edge * portrait.width / small.width for edge in small.getbbox())
    side = round((right - left) * 0.62)
    middle = round((left + right) / 2)
    top = round(top + side * (left_out - 1 / 12))
    return portrait.crop((middle - side // 2, top, middle + side // 2, top + side)) \
        .resize((LARGE, LARGE), Image.LANCZOS)


def frame():
    """Everything except the corners, which the frames around the picture cover."""
    cut, end = LARGE * 0.09, LARGE - 1
    inside = Image.new("L", (LARGE, LARGE))
    ImageDraw.Draw(inside).polygon([(cut, 0), (end - cut, 0), (end, cut), (end, end - cut), (end - cut, end), (cut, end), (0, end - cut), (0, cut)], fill=255)
    return inside


for number, (who, left_out, middle, edge) in enumerate(PICTURES, 1):
    picture = background(colour(middle), colour(edge))
    face = head(who, left_out)
    shadow = face.getchannel("A").filter(ImageFilter.GaussianBlur(12)).point(lambda a: a * 0.6)
    picture.paste((10, 8, 20), (8, 10), shadow)
    picture.paste(face.convert("RGB"), mask=face.getchannel("A"))
    picture.putalpha(frame())
    picture.resize((SIZE, SIZE), Image.LANCZOS).save(TEXTURES / "Profile" / f"Profile_{number:02}.png", optimize=True)
