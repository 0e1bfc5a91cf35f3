#!/usr/bin/env python3
"""Takes the picture of the empty ring that lies behind rewards. For authors, not for players.

    apt-get install python3-numpy python3-pil
    tools/ui/ring.py

Needs build/kravix, which ./test makes.
"""
import pathlib
import subprocess
import tempfile

import numpy as np
from PIL import Image, ImageFilter

ROOT = pathlib.Path(__file__).resolve().parents[2]
SIZE = (1734, 800)  # wide windows show all of it, others the middle


def main():
    with tempfile.TemporaryDirectory() as scratch:
        characters = pathlib.Path(scratch, "characters")
        characters.mkdir()
        for who in ("Falcon", "Titan"):  # who would stand in the ring
            (characters / f"{who}.xml").write_text("<object/>")
        shot = f"{scratch}/ring.png"
        subprocess.run([ROOT / "build/kravix", "--scene", "Arena", "--graphics", "5", "--content", scratch, "--data", scratch, "--size", "%dx%d" % SIZE,
                        "--frame", "120", "--screenshot", shot], check=True, capture_output=True)
        # a little out of focus, and dark blue where the rewards and their texts lie
        picture = np.asarray(Image.open(shot).convert("RGB").filter(ImageFilter.GaussianBlur(2.2)), float)
        y, x = np.mgrid[0:SIZE[1], 0:SIZE[0]] / SIZE[1]
        shade = 0.8 * np.exp(-((x - SIZE[0] / SIZE[1] / 2) / 0.68) ** 4) * np.clip(0.35 + 1.5 * y, 0, 1)
        picture = picture * 1.05 * (1 - shade[..., None]) + np.array((12, 20, 58)) * shade[..., None]
        Image.fromarray(np.uint8(picture)).save(ROOT / "content/03_UI_Assets/Textures/Menu/Ring.jpg", quality=86)


if __name__ == "__main__":
    main()
