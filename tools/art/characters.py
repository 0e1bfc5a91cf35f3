"""The cast: a character is a row of data. Ratios are to an average build of 1.0; colours are '#rrggbb'.

height in metres; legs, torso, shoulders, arms, hips, waist, neck, head, hands, jaw: proportions; muscle 0.7 lean .. 1.4 huge;
fat 0 .. 1. Kit is painted on: see kit.py for the garments and their settings; hair and beards are shapes in body.py."""

CAST = {
    "Titan": dict(height=2.07, legs=0.96, torso=1.06, shoulders=1.26, arms=1.05, hips=1.12, neck=0.8, head=1.06, hands=1.12, muscle=1.65, fat=0.6,
                  skin="#c98d6a", brows="#2b1a12", beard=dict(style="full", color="#33201a"), scalp="#b98163",
                  singlet=dict(color="#1d2236", trim="#d8a02c", leg=0.45), boots=dict(color="#16181f", trim="#d8a02c", top=0.62),
                  tape=dict(color="#e9e4d6", length=0.34), kneepads="#10131c", belt=dict(color="#3b2415", plate="#d8a02c")),
    "Falcon": dict(height=1.76, legs=1.02, shoulders=1.07, arms=1.02, hips=1.04, head=1.1, hands=1.06, muscle=1.08, skin="#b9794f",
                   mask=dict(color="#0d8f8a", trim="#f4f0e2", accent="#f07c1d"), tights=dict(color="#0d8f8a", trim="#f07c1d", pattern="wings"),
                   boots=dict(color="#f4f0e2", trim="#f07c1d", top=0.7), tape=dict(color="#f4f0e2", length=0.5), elbowpads="#0a5f5c"),
}
