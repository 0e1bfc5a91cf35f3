#!/usr/bin/env python3
"""Lets the computer fight itself many times, and prints statistics of the matches.

    tools/matches.py 200                       even matches, one against one
    tools/matches.py 200 70:40 3               how well the two sides play, in percent, and how many wrestlers each has
    tools/matches.py 1000 --all --at-once 3    different rules each time, with one to three on a side, sometimes for a
                                               title. Each match is played twice, one in three with every step taken
                                               back. It must end by its rules, and in the same way both times
    tools/matches.py 200 0:35 --keys jjo       a person who only presses J, J and O, against the usual opponent of a
                                               player with some practice

A good match lasts 45 to 99 s, shows at least 12 different moves, and has less than 15 % of pauses. One in ten may end
by the clock, most have a signature, and a third have a super. In even matches, everybody wins 40 to 60 %, apart from
chance in small numbers. A special ends most matches, so the side that lands more of them wins four of five; no other
kind of move should decide so often. A fixed series of keys that uses one special must win less often than one that
uses all of them, such as lojkiu. If the numbers show dull matches, change the tables in content/04_AI_Configs.
"""
import argparse
import collections
import concurrent.futures
import os
import pathlib
import subprocess
import sys
import tempfile

BUILD = pathlib.Path(__file__).resolve().parents[1] / "build"
GAMES = [game for game in (BUILD / "kravix", BUILD / "players/kravix") if game.exists()]  # built by ./test and ./play
# the newer of these programs, which all play the same matches
GAME = max(GAMES, key=lambda game: game.stat().st_mtime, default=None)

RULES = {  # for each kind of match, the ways in which it can end
    "STANDARD": {"pin", "submission", "time"}, "NoDQ": {"pin", "submission", "time"}, "CAGE": {"pin", "submission", "time"}, "ELIMINATION": {"pin", "submission", "time"},
    "SUBMISSION": {"submission"}, "LADDER": {"move"}, "EVENT_A": {"move", "time"}, "EVENT_B": {"move", "time"}, "EVENT_C": {"move"},
}


def play(seed, *options):
    """The match's line as a dictionary, with the program's exit code as "code"."""
    with tempfile.TemporaryDirectory() as data:
        game = subprocess.run([GAME, "--match", "--headless", "--seed", str(seed), "--data", data, *options], capture_output=True, text=True, timeout=300)
    line = game.stdout.splitlines()[-1] if game.stdout else ""
    if game.returncode == 2:  # an option is wrong, so no match can be played
        sys.exit(game.stderr.splitlines()[-1])
    return dict((field.split("=", 1) for field in line.split() if "=" in field), code=str(game.returncode))


def play_twice(seed, *options):
    """Plays another kind of match for each seed; also returns what is wrong with it."""
    rules = list(RULES)[seed % len(RULES)]
    options = [*options, "--rules", rules, "--team", str(seed // len(RULES) % 3 + 1), *(["--title"] if seed % 5 == 0 else [])]
    match, again = play(seed, *options), play(seed, *options, *(["--rewind"] if seed % 3 == 0 else []))
    wrong = [name for name, is_right in {
        "doesn't end": match["code"] == again["code"] == "0",
        "goes another way": all(match.get(name) == again.get(name) for name in ("winner", "by", "steps", "hash", "wrestlers")),
        "ends by " + match.get("by", "nothing"): match.get("by") in RULES[rules],
        "nobody is hit": match.get("hits", "0") != "0",
        "has a winner who wasn't there": match.get("winner") in match.get("wrestlers", "").replace("/", "+").split("+"),
    }.items() if not is_right]
    if wrong:
        print(f"--seed {seed} {' '.join(options)}: {', '.join(wrong)}", flush=True)
    return dict(match, rules=rules, wrong=wrong)


def spread(name, values, digits=1):
    values = sorted(values)
    middle, low, high = (values[int((len(values) - 1) * part)] for part in (0.5, 0.05, 0.95))
    print(f"{name:22} {middle:8.{digits}f}   ({low:.{digits}f} to {high:.{digits}f} in nine of ten)")


def both(matches, name):
    return [sum(int(part) for part in match[name].split("/")) for match in matches]


def won_with_more(matches, name):
    """How often the side that used more of these moves won."""
    wins = fights = 0
    for match in matches:
        first, second = (int(part) for part in match[name].split("/"))
        if first != second:
            fights += 1
            wins += match["side"] == ("1" if first > second else "2")
    return f"{name} {100 * wins // max(fights, 1)} % of {fights}"


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("count", type=int, nargs="?", default=100)
    parser.add_argument("difficulty", nargs="?", default="50:50")
    parser.add_argument("team", nargs="?", default="1")
    parser.add_argument("--all", action="store_true", help="all kinds of matches, each played twice")
    parser.add_argument("--keys", help="the first side presses these keys again and again")
    parser.add_argument("--first", type=int, default=0, help="the seed of the first one")
    parser.add_argument("--at-once", type=int, default=os.cpu_count())
    arguments = parser.parse_args()
    if not GAME:
        sys.exit("The game isn't built yet: start ./play or ./test")
    seeds, count = range(arguments.first, arguments.first + arguments.count), arguments.count
    options = ["--difficulty", arguments.difficulty, "--team", arguments.team, *(["--keys", arguments.keys] if arguments.keys else [])]
    one = play_twice if arguments.all else play  # the former chooses the size of the teams itself
    with concurrent.futures.ThreadPoolExecutor(arguments.at_once) as pool:
        matches = list(pool.map(lambda seed: one(seed, *options), seeds))
    if arguments.all:
        print("by the rules of        ", dict(collections.Counter(match["rules"] for match in matches)))
        print("ended, and again so    ", f"{sum(not match['wrong'] for match in matches)} of {count}")
    failed = [seed for seed, match in zip(seeds, matches) if match["code"] != "0"]
    if failed:
        print("without an end, seeds  ", *failed)
    matches = [match for match in matches if match["code"] == "0"]
    count = len(matches)
    if not matches:
        sys.exit("no match to count")

    spread("seconds", [float(match["seconds"]) for match in matches])
    spread("moves", [int(match["moves"]) for match in matches], 0)
    spread("idle, %", [100 * float(match["idle"]) for match in matches])
    spread("changes of the lead", [int(match["leads"]) for match in matches], 0)
    spread("metres roamed", [float(match["roamed"]) for match in matches])
    for name in ("strikes", "blows", "blocks", "specials", "reversals", "tags"):
        spread(name, both(matches, name), 0)
    for name in ("signatures", "supers"):
        print(f"with {name:17} {sum(number > 0 for number in both(matches, name))} of {count}")
    # hand_over is a tag, not a special
    shown = [dict(special.split(":") for special in match["shown"].split("+") if special and not special.startswith("hand_over")) for match in matches]
    print("the same three times  ", f"{sum(any(int(times) > 2 for times in each.values()) for each in shown)} of {count}")
    print("different specials    ", len({special for each in shown for special in each}))
    print("ended by              ", dict(collections.Counter(match["by"] for match in matches)))
    print("won by the first side ", f"{sum(match['side'] == '1' for match in matches)} of {count}")
    print("won with more         ", ", ".join(won_with_more(matches, name) for name in ("strikes", "specials", "signatures", "supers", "together", "reversals", "tags")))
    sides = [(name, match["side"] == side) for match in matches for side, names in zip("12", match["wrestlers"].split("/")) for name in names.split("+")]
    wins, fights = collections.Counter(name for name, has_won in sides if has_won), collections.Counter(name for name, _ in sides)
    print("won by                ", ", ".join(f"{name} {100 * wins[name] // fights[name]} %" for name in sorted(fights)))
    luck = 196 * (0.25 * len(fights) / sum(fights.values())) ** 0.5
    print("by chance alone       ", f"{max(50 - luck, 0):.0f} to {min(50 + luck, 100):.0f} % in 19 of 20")


main()
