#!/usr/bin/env python3
"""Has the computer fight itself many times and tells what kind of matches those were.

    tools/matches.py [COUNT] [A:B]      how many, and how good the two sides are, in percent

A good match lasts 45 to 99 s, shows at least 12 different moves and rests less than 15 % of its time; between equals,
everybody wins 35 to 65 % of his matches. Where a number says dull, change the tables in content/04_AI_Configs.
"""
import collections
import concurrent.futures
import os
import pathlib
import subprocess
import sys
import tempfile

GAME = pathlib.Path(__file__).resolve().parents[1] / "build/kravix"


def play(seed, difficulty):
    """The match's line as a dictionary."""
    with tempfile.TemporaryDirectory() as data:
        line = subprocess.run([GAME, "--match", "--headless", "--seed", str(seed), "--difficulty", difficulty, "--data", data],
                              capture_output=True, text=True).stdout.splitlines()[-1]
    return dict(field.split("=", 1) for field in line.split())


def spread(name, values, digits=1):
    values = sorted(values)
    middle, low, high = (values[int((len(values) - 1) * part)] for part in (0.5, 0.05, 0.95))
    print(f"{name:22} {middle:8.{digits}f}   ({low:.{digits}f} to {high:.{digits}f} in nine of ten)")


def both(matches, name):
    return [sum(int(part) for part in match[name].split("/")) for match in matches]


def main():
    count = int(sys.argv[1]) if len(sys.argv) > 1 else 100
    difficulty = sys.argv[2] if len(sys.argv) > 2 else "50:50"
    with concurrent.futures.ThreadPoolExecutor(os.cpu_count()) as pool:
        matches = list(pool.map(lambda seed: play(seed, difficulty), range(count)))

    spread("seconds", [float(match["seconds"]) for match in matches])
    spread("moves", [int(match["moves"]) for match in matches], 0)
    spread("idle, %", [100 * float(match["idle"]) for match in matches])
    spread("changes of the lead", [int(match["leads"]) for match in matches], 0)
    for name in ("strikes", "blows", "blocks", "specials", "reversals"):
        spread(name, both(matches, name), 0)
    print("ended by              ", dict(collections.Counter(match["by"] for match in matches)))
    print("won by the first side ", f"{sum(match['side'] == '1' for match in matches)} of {count}")
    wins = collections.Counter(match["winner"] for match in matches)
    fights = collections.Counter(name for match in matches for name in match["wrestlers"].split("/"))
    print("won by                ", ", ".join(f"{name} {100 * wins[name] // fights[name]} %" for name in sorted(fights)))


main()
