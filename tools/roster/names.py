#!/usr/bin/env python3
"""Writes the wrestlers' numbers for the game's code, and their names for players.

    tools/roster/names.py
"""
import json
import sys
import textwrap
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import ROOT  # noqa: E402
from wrestlers import CONTENT, HEADER, LANGUAGES, WRESTLERS, check  # noqa: E402


def write_numbers():
    numbers = {row["number"]: name for name, row in WRESTLERS.items()}
    header = ROOT / "src" / HEADER
    names = ", ".join(f"{name} = {number}" for number, name in sorted(numbers.items()))
    listed = textwrap.fill(f"NAMED_ENUM(eCharacterNames, None = -1, {names}, MAX = 357)", 120, subsequent_indent=" " * 11)
    header.write_text(header.read_text().split("NAMED_ENUM")[0] + listed + "\n")


def write_texts():
    texts = {}
    for name, row in WRESTLERS.items():
        keys = f"k_ROSTER_NAME_{name.upper()}", f"k_ROSTER_NICK_{name.upper()}", f"k_ABILITY_{name}"
        texts |= {key: {language: row[language][place] for language in LANGUAGES if language in row} for place, key in enumerate(keys)}
    (CONTENT / "texts/Wrestlers.json").write_text(json.dumps({"texts": texts}, ensure_ascii=False, indent=2) + "\n")


if __name__ == "__main__":
    check()
    write_numbers()
    write_texts()
