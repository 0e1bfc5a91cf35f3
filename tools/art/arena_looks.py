#!/usr/bin/env python3
"""Paints the mat and the signs of the arenas, content/arenas/looks/*. Their halls are made by halls.py, and their lights
are in src/game/arena/ArenaLook.cpp.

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
# For each look: new colours for the bare canvas and for the plain pictures' colours (first the mat's, then the signs')
LOOKS = {
    "Home": ((1, 1, 1), {}),
    "Crimson": ((1.03, 0.99, 0.94), {
        "#1c2744": "#4c0f20", arena.RED: "#d99a26", arena.GOLD: "#fbe7b4", "#a81c28": "#7c1228", "#bf2430": "#981a33", "#131a30": "#2a0812",
        "#0d1530": "#26060e", "#2a53b8": "#a81f3c", "#12172a": "#2c0913", "#0a1230": "#26060e", "#2f6bff": "#e89a1e", "#cfe2ff": "#ffeec2",
        "#10131f": "#1c060c", "#5aa0ff": "#ffc45a"}),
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
