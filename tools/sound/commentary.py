#!/usr/bin/env python3
"""Puts the lines of commentary.tsv into the game's audio groups. Run it after recorder.py has recorded new lines.

    tools/sound/commentary.py

A line is "about" a man, a woman, everybody in a match, or something in the menus. The game asks for its key; "clip"
names the recording in content/sounds/commentary."""
import csv
import json
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
CONTENT = HERE.parents[1] / "content"
RECORDINGS = CONTENT / "sounds/commentary"
FILES = {"all": "Characters/Commentary/Audio_Commentary Generic", "him": "Characters/Commentary/Audio_Commentary Male",
         "her": "Characters/Commentary/Audio_Commentary Female", "menu": "Audio_UI_Commentary"}


def lines():
    return list(csv.DictReader(open(HERE / "commentary.tsv"), delimiter="\t", quoting=csv.QUOTE_NONE))


def problem(line):
    if None in line.values() or None in line:
        return f"it takes {len(set(line) - {None})} columns, with tabs between them"
    if line["about"] not in FILES:
        return f'"{line["about"]}" is none of {", ".join(FILES)}'
    return None if (RECORDINGS / f"{line['clip']}.ogg").exists() else f"{line['clip']} isn't recorded: see recorder.py"


def is_count(key):
    """The referee's count belongs to the match, and stays when the player turns the commentary off."""
    return key.startswith("Pin_")


def group(key, spoken):
    """Lines of a group are played in any order if there are enough of them."""
    clips = [f"sounds/commentary/{line['clip']}" for line in spoken if line["key"] == key]
    return {"groupID": key, "clips": clips} | ({"randomize": True} if len(clips) > 3 else {})


def main():
    told = [f"commentary.tsv, line {number}: {said}" for number, line in enumerate(lines(), 2) if (said := problem(line))]
    if told:
        sys.exit("\n".join(told))
    for about, file in FILES.items():
        spoken = [line for line in lines() if line["about"] == about]
        keys = list(dict.fromkeys(line["key"] for line in spoken))
        channels = {"VOICE_COMM1": [key for key in keys if not is_count(key)], "ENVIRONMENT": [key for key in keys if is_count(key)]}
        sources = [f'    {{"Source": "{channel}", "Groups": [\n' + ",\n".join("      " + json.dumps(group(key, spoken)) for key in own) + "\n    ]}"
                   for channel, own in channels.items() if own]
        path = CONTENT / f"14_AudioAssets/{file}.json"
        path.parent.mkdir(exist_ok=True)
        path.write_text('{\n  "Sources": [\n' + ",\n".join(sources) + "\n  ]\n}\n")


if __name__ == "__main__":
    main()
