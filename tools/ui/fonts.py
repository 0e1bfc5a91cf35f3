#!/usr/bin/env python3
"""Makes the font files under content/ui/fonts from the npm packages named below: for authors, not for players.

    apt-get install python3-fonttools python3-brotli
    tools/ui/fonts.py

Each face is joined from its script subsets. Hints are dropped, since text is drawn with automatic ones.
"""
import pathlib
import shutil
import subprocess
import tarfile
import tempfile

from fontTools.merge import Merger
from fontTools.ttLib import TTFont

OUT = pathlib.Path(__file__).resolve().parents[2] / "content/ui/fonts"
LATIN = ["latin", "latin-ext"]
FACES = [  # file, package, weight, style, subsets
    ("BarlowCondensed-ExtraBold", "barlow-condensed", 800, "normal", LATIN),
    ("BarlowCondensed-ExtraBoldItalic", "barlow-condensed", 800, "italic", LATIN),
    ("RobotoCondensed-Medium", "roboto-condensed", 500, "normal", LATIN + ["cyrillic"]),
    ("RobotoCondensed-Bold", "roboto-condensed", 700, "normal", LATIN + ["cyrillic"]),
    ("NotoSansArabic-SemiBold", "noto-sans-arabic", 600, "normal", ["arabic"]),
]
UNUSED_TABLES = ["fpgm", "prep", "cvt ", "gasp", "hdmx", "VDMX", "LTSH", "DSIG", "STAT", "MVAR", "meta"]


def fetch(package, folder):
    """Unpacks an npm package once, and returns its folder."""
    target = folder / package
    if not target.exists():
        name = subprocess.run(["npm", "pack", "--silent", "@fontsource/" + package], cwd=folder, check=True,
                              capture_output=True, text=True).stdout.split()[-1]
        with tarfile.open(folder / name) as archive:
            archive.extractall(target)
    return target / "package"


def join(files, folder):
    paths = []
    for file in files:
        font = TTFont(file)
        font.flavor = None
        paths.append(str(folder / (file.stem + ".ttf")))
        font.save(paths[-1])
    return Merger().merge(paths) if len(paths) > 1 else TTFont(paths[0])


def main():
    OUT.mkdir(parents=True, exist_ok=True)
    with tempfile.TemporaryDirectory() as name:
        folder = pathlib.Path(name)
        for face, package, weight, style, subsets in FACES:
            source = fetch(package, folder)
            font = join([source / f"files/{package}-{subset}-{weight}-{style}.woff2" for subset in subsets], folder)
            for table in UNUSED_TABLES:
                if table in font:
                    del font[table]
            for glyph in font["glyf"].glyphs.values():
                glyph.removeHinting()
            font.save(OUT / (face + ".ttf"))
            shutil.copy(source / "LICENSE", OUT / f"LICENSE-{face.split('-')[0]}.txt")


if __name__ == "__main__":
    main()
