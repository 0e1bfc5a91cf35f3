"""Bakes moves and prints what was measured. Run: python3 tools/art/moves.py [Name ...]"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import again
import alone
import answers
import dares
import dashes
import entrances
import finishers
import grips
import holds
import ladders
import lies
import openings
import personal_strikes
import pins
import pulls
import reactions
import recoveries
import relish
import rises
import skilled_strikes
import starts
import strong_strikes
import submissions
import throws
import victories
import wild_strikes

# All moves, by the names of their clips: the function body_slam makes the clip BodySlam.
MOVES = {move.__name__.title().replace("_", ""): move for module in (alone, finishers, holds, ladders, pins, submissions, throws, victories) for move in module.MOVES}
MOVES |= strong_strikes.MOVES | skilled_strikes.MOVES | wild_strikes.MOVES | personal_strikes.MOVES
MOVES |= grips.MOVES | openings.MOVES | answers.MOVES | relish.MOVES | dares.MOVES | dashes.MOVES | reactions.MOVES | rises.MOVES | lies.MOVES | starts.MOVES | again.MOVES | entrances.MOVES | ladders.IN_TURN | pulls.MOVES | recoveries.MOVES


def main():
    for name in sys.argv[1:] or MOVES:
        MOVES[name]().save()


if __name__ == "__main__":
    main()
