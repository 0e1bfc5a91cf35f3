#!/usr/bin/env python3
"""Has the computer fight itself many times and tells what kind of matches those were.

    tools/matches.py [COUNT] [A:B] [TEAM]      how many, how good the two sides are, in percent, and how many stand on each

A good match lasts 45 to 99 s, shows at least 12 different moves and rests less than 15 % of its time; one in ten may end on
the clock, most have a signature and a third a super; between equals, everybody wins 40 to 60 % of his matches. Where a
number says dull, change the tables in content/04_AI_Configs.
"""
import collections
import concurrent.futures
import os
import pathlib
import subprocess
import sys
import tempfile

GAME = pathlib.Path(__file__).resolve().parents[1] / "build/kravix"


def play(seed, difficulty, team):
    """The match's line as a dictionary."""
    with tempfile.TemporaryDirectory() as data:
        line = subprocess.run([GAME, "--match", "--headless", "--seed", str(seed), "--difficulty", difficulty, "--team", team, "--data", data],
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
    team = sys.argv[3] if len(sys.argv) > 3 else "1"
    with concurrent.futures.ThreadPoolExecutor(os.cpu_count()) as pool:
        matches = list(pool.map(lambda seed: play(seed, difficulty, team), range(count)))

    spread("seconds", [float(match["seconds"]) for match in matches])
    spread("moves", [int(match["moves"]) for match in matches], 0)
    spread("idle, %", [100 * float(match["idle"]) for match in matches])
    spread("changes of the lead", [int(match["leads"]) for match in matches], 0)
    for name in ("strikes", "blows", "blocks", "specials", "reversals", "tags"):
        spread(name, both(matches, name), 0)
    for name in ("signatures", "supers"):
        print(f"with {name:17} {sum(number > 0 for number in both(matches, name))} of {count}")
    shown = [dict(special.split(":") for special in match["shown"].split("+") if special and not special.startswith("hand_over")) for match in matches]  # which is a tag
    print("the same three times  ", f"{sum(any(int(times) > 2 for times in each.values()) for each in shown)} of {count}")
    print("different specials    ", len({special for each in shown for special in each}))
    print("ended by              ", dict(collections.Counter(match["by"] for match in matches)))
    print("won by the first side ", f"{sum(match['side'] == '1' for match in matches)} of {count}")
    sides = [(name, match["side"] == side) for match in matches for side, names in zip("12", match["wrestlers"].split("/")) for name in names.split("+")]
    wins, fights = collections.Counter(name for name, has_won in sides if has_won), collections.Counter(name for name, _ in sides)
    print("won by                ", ", ".join(f"{name} {100 * wins[name] // fights[name]} %" for name in sorted(fights)))


main()
