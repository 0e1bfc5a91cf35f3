"""A match as a player sees it, on sheets of small pictures: two men or two women. Needs a built game and xvfb:
  python3 tools/art/film.py FOLDER Titan:Falcon [--seconds 20-60] [--every 0.5] [--scene Fight] [--rules NoDQ] [--seed 1] [--size 400x225]
  -> FOLDER/Titan-Falcon-1.png and so on; the scene Specials shows everything that the two can do"""
import argparse
import glob
import os
import subprocess
import tempfile

from PIL import Image, ImageDraw

GAME = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../build/kravix")
COLUMNS, ROWS = 3, 4
RATE = 60


def shoot(folder, options, first, last):
    every = round(options.every * RATE)
    command = ["xvfb-run", "-a", GAME, "--scene", options.scene, "--wrestlers", options.pair, "--seed", str(options.seed), "--rules", options.rules, "--size", options.size, "--data", folder + "/data",
               "--screenshot", folder + "/at.png", "--every", str(every), "--from", str(max(round(first * RATE), 1)), "--frame", str(round(last * RATE))]
    subprocess.run(command, check=True, stderr=subprocess.DEVNULL)
    return sorted(glob.glob(folder + "/at-*.png"))


def sheet(paths, out):
    pictures = [Image.open(path) for path in paths]
    width, height = pictures[0].size
    page = Image.new("RGB", (COLUMNS * width, -(-len(paths) // COLUMNS) * height))
    for k, (path, picture) in enumerate(zip(paths, pictures)):
        at = (k % COLUMNS * width, k // COLUMNS * height)
        page.paste(picture, at)
        ImageDraw.Draw(page).text((at[0] + 4, at[1] + height - 14), f"{int(path[-9:-4]) / RATE:.2f}", (255, 255, 0))
    page.save(out)


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("folder")
    parser.add_argument("pair")
    for name, value in {"seconds": "0-60", "scene": "Fight", "rules": "STANDARD", "size": "400x225"}.items():
        parser.add_argument("--" + name, default=value)
    parser.add_argument("--every", type=float, default=0.5)
    parser.add_argument("--seed", type=int, default=1)
    options = parser.parse_args()
    first, last = map(float, options.seconds.split("-"))
    os.makedirs(options.folder, exist_ok=True)
    with tempfile.TemporaryDirectory() as folder:
        paths = shoot(folder, options, first, last)
        for k in range(0, len(paths), COLUMNS * ROWS):
            sheet(paths[k:k + COLUMNS * ROWS], f"{options.folder}/{options.pair.replace(':', '-')}-{k // (COLUMNS * ROWS) + 1}.png")


if __name__ == "__main__":
    main()
