#!/usr/bin/env python3
"""Takes the loading screen's pictures: wrestlers on their way into the ring. For authors, not for players.

    apt-get install python3-pil
    tools/ui/loading.py

Needs build/kravix, which ./test makes.
"""
import pathlib
import subprocess
import tempfile

from PIL import Image, ImageEnhance

ROOT = pathlib.Path(__file__).resolve().parents[2]
ENTRANCES = ("Titan", "Falcon", "Juniper")
FRAME = 130  # when they have spread their arms


def main():
    folder = ROOT / "content/03_UI_Assets/Textures/Menu/Loading"
    folder.mkdir(parents=True, exist_ok=True)
    with tempfile.TemporaryDirectory() as scratch:
        for i, who in enumerate(ENTRANCES):
            shot = f"{scratch}/{who}.png"
            subprocess.run([ROOT / "build/kravix", "--scene", "Specials", "--wrestlers", f"{who}:Oak", "--data", scratch,
                            "--frame", str(FRAME), "--screenshot", shot], check=True, capture_output=True)
            # darker, since a tip is written on it
            picture = ImageEnhance.Brightness(Image.open(shot).convert("RGB")).enhance(0.62)
            picture.save(folder / f"Zaruveroze_{i}.jpg", quality=86)


if __name__ == "__main__":
    main()
