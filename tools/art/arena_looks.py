#!/usr/bin/env python3
"""Paints the mat and the signs of the arenas that look different from the first one, content/arenas/looks/*. Their
lights are in src/game/arena/ArenaLook.cpp.

    /usr/bin/python3 tools/art/arena_looks.py
"""
import sys
from pathlib import Path

import numpy as np

HERE = Path(__file__).resolve().parent
sys.path.append(str(HERE))
import arena  # noqa: E402
import pictures  # noqa: E402

OUT = HERE.parents[1] / "content/arenas/looks"
# For each look: new colours for the bare canvas and for the first arena's colours (first the mat's, then the signs')
LOOKS = {
    "Amber": ((1.0, 0.87, 0.66), {
        "#1c2744": "#4a2110", arena.RED: "#e0861c", arena.GOLD: "#fbe7b4", "#a81c28": "#b4480f", "#bf2430": "#cf5d15", "#131a30": "#2c1208",
        "#0d1530": "#2c1004", "#2a53b8": "#d9721a", "#12172a": "#2a1208", "#0a1230": "#2c1004", "#2f6bff": "#ff8418", "#cfe2ff": "#ffe6bd",
        "#10131f": "#1e0f06", "#5aa0ff": "#ffb056"}),
    "Neon": ((0.34, 0.31, 0.47), {
        "#1c2744": "#0c0618", arena.RED: "#f0259f", arena.GOLD: "#2fe3f7", "#a81c28": "#4d1590", "#bf2430": "#6a22bd", "#131a30": "#0c0618", "#f4f1e8": "#b6f4fb",
        "#0d1530": "#12052a", "#2a53b8": "#7f22d6", "#12172a": "#0f0720", "#0a1230": "#12052a", "#2f6bff": "#b52cff", "#cfe2ff": "#f3d2ff",
        "#10131f": "#0c0618", "#5aa0ff": "#2fe3f7"}),
    "Frost": ((0.93, 1.02, 1.08), {
        "#1c2744": "#0d4a4a", arena.RED: "#12a594", arena.GOLD: "#eef7fa", "#a81c28": "#0d6f72", "#bf2430": "#148a8a", "#131a30": "#062c30",
        "#0d1530": "#06292e", "#2a53b8": "#1fb5b0", "#12172a": "#0a2c31", "#0a1230": "#06292e", "#2f6bff": "#1fd0c4", "#cfe2ff": "#e6fffb",
        "#10131f": "#07191c", "#5aa0ff": "#8ff4ea"}),
}


def bare(picture, tone):
    """Gives parts without a colour of their own this tone."""
    spread = picture.max(2) - picture.min(2)
    share = np.clip(1 - 5 * spread / np.maximum(picture.max(2), 0.05), 0, 1)[..., None]
    return picture * (1 - share + share * np.array(tone))


if __name__ == "__main__":
    for name, (tone, colors) in LOOKS.items():
        pictures.INSTEAD = colors
        (OUT / name).mkdir(parents=True, exist_ok=True)
        (OUT / name / "Mat.jpg").write_bytes(pictures.jpeg(bare(arena.mat_picture(), tone), 80))
        (OUT / name / "Signs.jpg").write_bytes(pictures.jpeg(arena.sign_picture(), 80))
