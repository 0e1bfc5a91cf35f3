"""The cast: a character is a row of data. Ratios are to an average build of 1.0; colours are '#rrggbb'.

height in metres; mood: one of kit.MOODS; legs, torso, shoulders, arms, hips, waist, neck, head, hands, jaw: proportions; muscle 0.7 lean .. 1.6 huge;
fat 0 .. 1. Garments and their settings are painted by kit.py; hair, beards, hats and costume are shapes in body.py.
Everybody must be told apart by silhouette alone: give each one shape that nobody else has."""

CAST = {
    "Titan": dict(height=2.1, legs=0.95, torso=1.07, shoulders=1.32, arms=1.06, hips=1.1, neck=0.75, head=1.0, hands=1.12, muscle=1.65, fat=0.6,
                  skin="#c98d6a", mood="fierce", scar="#e6b49a", brows="#2b1a12", beard=dict(style="full", color="#33201a"),
                  singlet=dict(color="#1d2236", trim="#d8a02c", leg=0.45), boots=dict(color="#16181f", trim="#d8a02c", top=0.62),
                  tape=dict(color="#e9e4d6", length=0.34), kneepads="#10131c", belt=dict(color="#3b2415", plate="#d8a02c")),
    "Falcon": dict(height=1.76, legs=1.03, shoulders=1.14, arms=1.02, hips=1.02, waist=0.93, head=1.08, hands=1.06, muscle=1.14, skin="#b9794f",
                   mask=dict(color="#0d8f8a", trim="#f4f0e2", accent="#f07c1d"), crest=dict(style="wings", color="#f07c1d"),
                   tights=dict(color="#0d8f8a", trim="#f07c1d", pattern="wings"),
                   belt=dict(color="#f4f0e2", plate="#f2b632"),
                   boots=dict(color="#f4f0e2", trim="#f07c1d", top=0.7), tape=dict(color="#f4f0e2", length=0.5), elbowpads="#0a5f5c"),
    "Juniper": dict(height=1.75, woman=True, shoulders=1.05, hips=1.08, head=1.08, hands=1.02, muscle=1.12, skin="#cf9670", mood="proud", freckles="#a4552f", brows="#7a2f14", eyes="#3c6b3a",
                    hair=dict(style="braid", color="#a23c16", trim="#d86a2c", pattern="strands"),
                    singlet=dict(color="#24693f", trim="#ecdcae", leg=0.0, neckline=0.1), kneepads="#173f27", boots=dict(color="#5a3a22", trim="#ecdcae", top=0.8),
                    tape=dict(color="#6b4a2c", length=0.6)),
    "Granite": dict(height=1.9, woman=True, legs=1.0, shoulders=1.2, arms=1.03, hips=1.12, head=1.04, hands=1.1, muscle=1.5, skin="#7b4a30", mood="cold", brows="#20140e",
                    hair=dict(style="flat top", color="#aeb4bf"), pads=dict(color="#5d626c", trim="#a2a7b0", pattern="stone"),
                    top=dict(color="#3a3f49", trim="#b9bec7", hem=0.25, neck=0.1), trunks=dict(color="#3a3f49", trim="#b9bec7", leg=0.3),
                    gloves=dict(color="#2a2d34"), boots=dict(color="#2a2d34", trim="#b9bec7", top=0.85), belt=dict(color="#20232a", plate="#b9bec7")),
    "Baker": dict(height=1.72, legs=0.9, torso=1.04, shoulders=1.06, hips=1.12, head=1.16, hands=1.1, muscle=1.2, fat=1.0, skin="#d9997a", mood="merry", brows="#5a3418",
                  beard=dict(style="moustache", color="#5a3418"), hat=dict(style="toque", color="#f6f3ea"),
                  top=dict(color="#f3efe4", trim="#c4202c", hem=1.0, neck=0.068, sleeves=0.42, buttons="#c4202c"), tights=dict(color="#eef0f2", trim="#3d62a8", pattern="checks"),
                  boots=dict(color="#22242b", trim="#c4202c", top=0.4)),
    "Polar": dict(height=2.0, legs=0.98, torso=1.04, shoulders=1.24, hips=1.08, head=1.03, hands=1.14, muscle=1.45, fat=0.35, skin="#d0937a", mood="proud", brows="#c9ccd0", eyes="#3b78a8",
                  beard=dict(style="long", color="#a9b4bd"), hat=dict(style="fur", color="#dfe5ea", trim="#6d8299", pattern="fur"),
                  collar=dict(color="#e0e6ea", trim="#6d8299", pattern="fur"), trunks=dict(color="#2a6cb0", trim="#e6ebef", leg=0.5),
                  gloves=dict(color="#1f3f66"), boots=dict(color="#1f3f66", trim="#e6ebef", top=0.62), cuffs=dict(color="#e0e6ea", trim="#6d8299", pattern="fur"),
                  belt=dict(color="#1f3f66", plate="#cfd8df")),
    "Comet": dict(height=1.66, woman=True, legs=1.05, shoulders=0.98, hips=1.04, waist=0.95, head=1.1, muscle=0.92, skin="#a9693f", mood="sly", brows="#4a1f10", domino="#f2b632",
                  lips="#b3243c", hair=dict(style="comet", color="#f2551e", trim="#ffd257", pattern="flame"),
                  top=dict(color="#5a2a9a", trim="#f2b632", hem=1.0, neck=0.11, sleeves=0.95), tights=dict(color="#5a2a9a", trim="#f2b632", pattern="stars"),
                  flares=dict(color="#5a2a9a", trim="#f2b632", pattern="stars"), boots=dict(color="#f2b632", trim="#5a2a9a", top=0.15)),
    "Oak": dict(height=1.85, shoulders=1.17, hips=1.02, waist=0.96, head=1.05, hands=1.08, jaw=1.08, muscle=1.3, skin="#c08a66", mood="cold", brows="#4f4034", stubble="#5a4a3c",
                hair=dict(style="crop", color="#6a5c4c"), beard=dict(style="goatee", color="#5a4a3c"), hat=dict(style="campaign", color="#5c5630", badge="#d8a83c"),
                kilt=dict(color="#3c5a34", trim="#1f3322", accent="#e0b33c", pattern="plaid"), braces=dict(color="#2f2a20"),
                belt=dict(color="#2f2a20", plate="#c9a23a"), boots=dict(color="#3a2a1c", trim="#c9a23a", top=0.75), tape=dict(color="#d9d2bf", length=0.3)),
}

# Those who shout from outside the ring. The game has portraits of them, but no figures.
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
