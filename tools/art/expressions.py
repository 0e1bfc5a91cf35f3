"""Tells each clip which faces its figure shows, by what happens in it. Clips get them when they are made; after a change
here, run python3 tools/art/expressions.py. The faces are listed in src/fight/presentation/LivingFace.h."""
import glob
import json
import os
import re

CLIPS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/animations/")
HURTS = 0.75  # seconds for which a blow shows on the face

# Faces of clips whose events don't tell them, by the beginning of the clip's name: times in seconds, and the face from
# then on. The first name that fits counts.
TOLD = {
    "Hit": [(0, "Pain"), (0.42, "Strain")], "(Belly|Chest|Leg|Rammed|Swung|Thrown|Head[LR])$": [(0, "Pain"), (0.45, "Brace"), (0.7, "Strain")], "Block(Hit)?$": [(0, "Brace"), (0.3, "Fight")], "BlockPose": [(0, "Strain")], "Parry": [(0, "Shout"), (0.35, "Fight")],
    "Dazed": [(0, "Dazed")], "Stagger": [(0, "Pain"), (0.5, "Dazed")], "FallBack": [(0, "Alarm"), (0.5, "Pain"), (1.4, "Dazed")],
    "FallFront": [(0, "Dazed"), (0.8, "Pain"), (1.5, "Out")], "StandUp": [(0, "Strain")], "KipUp": [(0, "Strain"), (0.5, "Fight")],
    "Defeat": [(0, "Beaten")], "Victory": [(0, "Triumph")], "GuestCheer": [(0, "Triumph")],
    "IdleHeavyBeckon": [(0, "Fight")], "IdleLightDare": [(0, "Fight")],
    "TauntHeavy": [(0, "Shout"), (1.0, "Triumph")], "Taunt": [(0, "Triumph")],
    "Titan$": [(0, "Strain"), (0.9, "Fight"), (1.2, "Shout"), (2.0, "Triumph")], "(Walrus|Granite|Mantis)$": [(0, "Fight")], "Polar$": [(0, "Brace"), (1.3, "Shout"), (2.4, "Fight")],
    "Anvil$": [(0, "Fight"), (1.0, "Shout"), (1.34, "Strain"), (2.2, "Triumph")], "Thunder$": [(0, "Strain"), (1.0, "Shout"), (2.35, "Triumph")],
    "Oak$": [(0, "Fight"), (1.15, "Shout"), (2.3, "Fight")], "Juniper$": [(0, "Fight"), (1.0, "Strain"), (2.1, "Triumph")], "Baker$": [(0, "Calm"), (1.2, "Triumph")], "Scarecrow$": [(0, "Out"), (1.1, "Triumph")],
    "Comet$": [(0, "Brace"), (1.0, "Triumph"), (2.4, "Fight")], "Falcon$": [(0, "Fight")], "Velvet$": [(0.5, "Triumph"), (1.1, "Calm"), (2.4, "Fight")], "Ray$": [(0, "Fight"), (1.0, "Triumph")], "Thistle$": [(0, "Calm"), (0.9, "Triumph"), (2.2, "Fight")],
    "Intro": [(0, "Fight"), (1.2, "Shout"), (1.9, "Triumph")],
    "Charge(In|Hold)": [(0, "Shout")], "Dash": [(0, "Fight")], "Tag(In|Out|Partner)": [(0, "Fight")],
    "Pin.*LoopAction": [(0, "Strain")], "Pin.*LoopReaction": [(0, "Pain")], "Pin.*SuccessAction": [(0, "Strain"), (0.5, "Triumph")], "Pin.*SuccessReaction": [(0, "Out")],
    "Pin.*InitReaction": [(0, "Dazed")], "Pin.*BreakReaction": [(0, "Shout"), (0.9, "Strain")], "Pin.*BreakAction": [(0, "Alarm"), (0.9, "Fight")],
    "Hold.*LoopAction": [(0, "Strain")], "Hold.*LoopReaction": [(0, "Pain"), (0.4, "Shout"), (0.75, "Pain")], "Hold.*SuccessAction": [(0, "Strain"), (1.3, "Triumph")], "Hold.*SuccessReaction": [(0, "Shout"), (0.6, "Pain")],
    "Hold.*BreakReaction": [(0, "Shout"), (0.8, "Strain")], "Hold.*BreakAction": [(0, "Alarm"), (0.4, "Pain"), (1.0, "Strain")],
    "ChairShotReaction": [(0, "Alarm"), (1.54, "Pain"), (2.71, "Brace")], ".*Init1": [(0, "Strain")], "LadderHold": [(0, "Strain")],
    "Relish.*Action": [(0, "Fight"), (0.2, "Triumph"), (0.85, "Fight")], "Relish.*Reaction": [(0, "Dazed"), (0.25, "Strain"), (0.8, "Dazed")], "Walk|Idle|[A-Z]+$": [],
}


def of(name, events):
    """The faces of a clip with these events: a list of times and names."""
    told = next((faces for start, faces in TOLD.items() if re.match(start, name)), None)
    if told is not None:
        return [list(face) for face in told]
    own = "B" if name.endswith("Reaction") else "A"
    hits = [(event["time"], event["text"]) for event in events if event["function"] == "OnHit"]
    seized = next((event["time"] for event in events if event["function"] == "OnGrip" and event["text"] != own), None)
    faces = [[0, "Fight" if own == "B" else "Strain"]]
    if own == "B" and seized is not None:
        faces.append([seized, "Alarm"])
    for k, (time, struck) in enumerate(hits):
        following = hits[k + 1][0] if k + 1 < len(hits) else 99
        if struck == own:
            faces += [[time, "Pain"]] + ([[round(time + HURTS, 2), "Brace"]] if following > time + HURTS else [])
        elif own == "A":  # a shout goes with the blow
            faces += [[round(max(time - 0.14, 0), 2), "Shout"]] + ([[round(time + 0.3, 2), "Fight"]] if following > time + 0.44 else [])
    return [face for k, face in enumerate(sorted(faces, key=lambda face: face[0])) if not k or face[0] > 0]


def main():
    for path in sorted(glob.glob(CLIPS + "**/*.json", recursive=True)):
        lines = [line for line in open(path).read().split("\n") if not line.startswith('  "faces"')]
        faces = of(os.path.basename(path)[:-5], json.loads("\n".join(lines))["events"])
        if faces:
            lines.insert(next(k for k, line in enumerate(lines) if line.startswith('  "events"')), f'  "faces": {json.dumps(faces)},')
        with open(path, "w") as file:
            file.write("\n".join(lines))


if __name__ == "__main__":
    main()
