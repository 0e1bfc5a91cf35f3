"""The cast: wrestlers, whose rows stand in tools/wrestlers.py, and managers. A character is a row of data. Ratios are to an average build of 1.0; colours are '#rrggbb'.

height in metres; mood: one of kit.MOODS; legs, torso, shoulders, arms, hips, waist, neck, head, hands, jaw: proportions; muscle 0.7 lean .. 1.6 huge;
fat 0 .. 1. Garments and their settings are painted by kit.py; hair, beards, hats and costume are shapes in body.py.
Everybody must be told apart by silhouette alone: give each one shape that nobody else has."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from wrestlers import WRESTLERS  # noqa: E402

CAST = {name: row["figure"] for name, row in WRESTLERS.items()}

# The managers, who shout from outside the ring. The game has portraits of them, but no figures.
SUIT = dict(hem=1.0, neck=0.062, sleeves=0.97)
MANAGERS = {
    "Baron": dict(height=1.74, shoulders=1.02, hips=1.1, head=1.14, muscle=0.95, fat=0.9, skin="#dc9f83", mood="merry", brows="#b5ada0",
                  beard=dict(style="moustache", color="#d2cabc"), hat=dict(style="bowler", color="#2a2530"),
                  top=dict(color="#8a1c2e", trim="#d8a02c", buttons="#d8a02c", **SUIT), tights=dict(color="#23222b")),
    "Professor": dict(height=1.84, shoulders=0.98, waist=0.95, head=1.06, muscle=0.8, skin="#c99678", mood="cold", brows="#7d766b", eyes="#5d7a8a", glasses="#1d1d24",
                      hair=dict(style="crop", color="#b8b4aa"), beard=dict(style="goatee", color="#a9a499"),
                      top=dict(color="#6a5638", trim="#3f3120", buttons="#2f2417", **SUIT), tights=dict(color="#3a3226")),
    "Magpie": dict(height=1.7, woman=True, head=1.1, muscle=0.85, skin="#e0b094", mood="sly", brows="#14151c", eyes="#3c6b8a", lips="#b3243c", domino="#14151c",
                   hair=dict(style="long", color="#191a22", trim="#f2f1ec", pattern="flame"), top=dict(color="#1d1e28", trim="#f2f1ec", **SUIT), tights=dict(color="#1d1e28")),
    "Duchess": dict(height=1.76, woman=True, head=1.08, muscle=0.9, skin="#8a5638", mood="proud", brows="#20140e", lips="#9a2a5a",
                    hair=dict(style="afro", color="#d9d4cc"), collar=dict(color="#efeae0", trim="#b9a9c9", pattern="fur"),
                    top=dict(color="#5a2a8a", trim="#f2b632", **SUIT), tights=dict(color="#3a1a5a")),
}
