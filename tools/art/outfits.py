#!/usr/bin/env python3
"""Other colours for figures that stand: each outfit is a copy of its figure with other textures.

    tools/art/outfits.py

Needs python3-numpy and python3-pil, but no Blender. Run it after figures.py."""
import io
import json
import struct
import sys
from pathlib import Path

import numpy as np
from PIL import Image, ImageFilter

sys.path.append(str(Path(__file__).resolve().parents[1]))
from wrestlers import WRESTLERS  # noqa: E402

CONTENT = Path(__file__).resolve().parents[2] / "content"

UNDYED = None  # instead of hues: white and grey cloth, which gets the given strength
# By name: the figure, and the changes of its garments: range of hues (in degrees), new hue, factors for strength and
# lightness. An optional last number is the least strength of a garment's colour (for undyed cloth, the greatest).
OUTFITS = {
    "TitanCrimson": ("Titan", [((205, 255), 354, 1.9, 2.4)]),
    "FalconNight": ("Falcon", [((160, 192), 268, 0.8, 0.62), ((20, 45), 48, 0.95, 1.12)]),
    "JuniperRoyal": ("Juniper", [((120, 160), 218, 1.0, 1.25)]),
    # only opponents wear these; they aren't for sale
    **{f"{name}Double": (name, row["double"]) for name, row in WRESTLERS.items() if "double" in row},
}
STRONGEST_SKIN = 0.82  # saturation: garments with a hue near that of skin change only above it
DARKEST = 0.09  # darker colours count as black and aren't changed
IN_SHADE = 0.22  # the lightness up to which a colour may be that of cloth in the shade
FOLD = 25  # pixels across the largest shade
FACE = np.s_[:290, :600]  # where the last number is given, the face (eyes, lips, beard) stays as it is
EXPRESSIONS = 1  # index of the figure's picture that only shows faces


def shaded(cloth):
    """The cloth with the small spots inside it: its deepest shades, which have hardly any colour."""
    mask = Image.fromarray(np.uint8(cloth) * 255)
    return np.asarray(mask.filter(ImageFilter.MaxFilter(FOLD)).filter(ImageFilter.MinFilter(FOLD))) > 0


def repaint(image, changes, face):
    pixels = np.asarray(image.convert("HSV")).astype(np.float32)
    hue, strength, light = pixels[..., 0] * 360 / 255, pixels[..., 1] / 255, pixels[..., 2] / 255
    painted = pixels.copy()
    for hues, new, stronger, lighter, *limit in changes:
        if hues is UNDYED:
            chosen = (strength < limit[0]) & (light >= DARKEST)
            stronger = stronger / np.maximum(strength, 0.001)
        else:
            least = limit[0] if limit else STRONGEST_SKIN if hues[0] < 60 else 0.37
            chosen = (hue >= hues[0]) & (hue <= hues[1]) & (strength >= least) & (light >= DARKEST)
        if not limit:
            chosen |= shaded(chosen) & (light < IN_SHADE) & ~((hue < 60) & (strength > 0.4))  # but no brown belts
        if limit:
            chosen[face] = False
        painted[..., 0] = np.where(chosen, new * 255 / 360, painted[..., 0])
        dyed = np.where(light < IN_SHADE, np.maximum(strength, 0.35), strength) * stronger
        painted[..., 1] = np.where(chosen, np.clip(dyed, 0, 1) * 255, painted[..., 1])
        painted[..., 2] = np.where(chosen, np.clip(light * lighter, 0, 1) * 255, painted[..., 2])
    return Image.fromarray(painted.round().astype(np.uint8), "HSV").convert("RGB")


def copy_with(figure, changes):
    """The figure's file with changed colours."""
    data = (CONTENT / f"characters/{figure}.glb").read_bytes()
    length, = struct.unpack_from("<I", data, 12)
    scene, old, new = json.loads(data[20:20 + length]), data[28 + length:], bytearray()
    pictures = [image["bufferView"] for image in scene["images"]]
    for index, view in enumerate(scene["bufferViews"]):
        part = old[view["byteOffset"]:view["byteOffset"] + view["byteLength"]]
        if index in pictures:
            file, isFace = io.BytesIO(), index == pictures[EXPRESSIONS]
            repaint(Image.open(io.BytesIO(part)), changes, np.s_[:] if isFace else FACE).save(file, "JPEG", quality=88, optimize=True)
            part = file.getvalue()
        new += b"\0" * (-len(new) % 4)
        view["byteOffset"], view["byteLength"] = len(new), len(part)
        new += part
    new += b"\0" * (-len(new) % 4)
    scene["buffers"][0]["byteLength"] = len(new)
    text = json.dumps(scene, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    return struct.pack("<4sIIII", b"glTF", 2, 28 + len(text) + len(new), len(text), 0x4E4F534A) + text + struct.pack("<II", len(new), 0x004E4942) + new


def main():
    for name, (figure, changes) in OUTFITS.items():
        (CONTENT / f"characters/{name}.glb").write_bytes(copy_with(figure, changes))
        own, = CONTENT.glob(f"06_CharacterAssets/*/{figure}.xml")
        own.with_name(f"{name}.xml").write_text(own.read_text().replace(f"characters/{figure}", f"characters/{name}"))


if __name__ == "__main__":
    main()
