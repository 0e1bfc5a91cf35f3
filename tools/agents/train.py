#!/usr/bin/env python3
"""Trains the learned opponents by fights of the game against itself, without a window.

    tools/agents/train.py BalancedML --rounds 40            # continues with the packaged network, or begins a new one
    tools/agents/train.py BalancedML --rounds 0             # only prints how often it wins

In each round, the agent tries random actions in some matches. Actions with better rewards than usual become more
likely. The rewards are in Rewards<Name>.json beside the network. Needs build/kravix and python3-numpy.
"""
import argparse
import concurrent.futures
import json
import pathlib
import re
import subprocess
import tempfile

import numpy as np

ROOT = pathlib.Path(__file__).resolve().parents[2]
FOLDER = "04_AI_Configs/Agents"
SEEN, WANTED, HIDDEN = 67, 5, 24
FORESIGHT = 0.93  # how much of a reward is passed on to each earlier step


class Network:
    def __init__(self, path, random):
        self.layers = []
        if path.exists():
            for layer in json.loads(path.read_text())["layers"]:
                biases = np.array(layer["biases"])
                self.layers.append([np.array(layer["weights"]).reshape(len(biases), -1), biases])
        else:
            for before, after in ((SEEN, HIDDEN), (HIDDEN, WANTED)):
                self.layers.append([random.normal(0, 0.5 / np.sqrt(before), (after, before)), np.zeros(after)])
            self.layers[-1][1][:] = [-2, 0, -1.5, 0, -2.5]  # makes a new network prefer running and striking
        self.moments = [[np.zeros_like(part) for part in layer for _ in range(2)] for layer in self.layers]
        self.steps = 0

    def write(self, path):
        path.parent.mkdir(parents=True, exist_ok=True)
        layers = [{"biases": [round(float(b), 4) for b in biases],
                   "weights": [round(float(w), 4) for w in weights.ravel()]} for weights, biases in self.layers]
        path.write_text(json.dumps({"layers": layers}) + "\n")

    def answer(self, seen):
        (first, first_biases), (second, second_biases) = self.layers
        hidden = np.maximum(seen @ first.T + first_biases, 0)
        return hidden, 1 / (1 + np.exp(-(hidden @ second.T + second_biases)))

    def learn(self, seen, wanted, worth, rate):
        hidden, chance = self.answer(seen)
        pull = (wanted - chance) * worth[:, None] / len(seen)
        back = (pull @ self.layers[1][0]) * (hidden > 0)
        slopes = [(back.T @ seen, back.sum(0)), (pull.T @ hidden, pull.sum(0))]
        self.steps += 1
        for layer, slope, moments in zip(self.layers, slopes, self.moments):
            for i in range(2):
                mean, square = moments[2 * i], moments[2 * i + 1]
                mean += 0.1 * (slope[i] - mean)
                square += 0.001 * (slope[i] ** 2 - square)
                size = np.sqrt(square / (1 - 0.999 ** self.steps)) + 1e-8
                layer[i] += rate * mean / (1 - 0.9 ** self.steps) / size


def match(name, folder, seed, difficulty, experience):
    """Plays a match: (whether the agent won, its observations, actions and rewards)"""
    with tempfile.TemporaryDirectory() as data:
        command = [ROOT / "build/kravix", "--match", "--headless", "--seed", str(seed), "--difficulty", f"{difficulty}:50",
                   "--agent", name, "--content", folder, "--data", data]
        if experience:
            command += ["--learn", f"{data}/experience"]
        line = subprocess.run(command, capture_output=True, text=True, check=False).stdout
        rows = np.loadtxt(f"{data}/experience", ndmin=2) if experience else None
    return re.search(r"side=(\d)", line).group(1) == "2", rows


def worth_of(rewards, ends):
    """The sum of the rewards after each moment, up to the end of its episode."""
    worth = np.zeros_like(rewards)
    later = 0.0
    for i in range(len(rewards) - 1, 0, -1):
        # the reward in a row is for the action of the row before
        later = rewards[i] + (0 if ends[i] else FORESIGHT * later)
        worth[i - 1] = later
    return worth


def main():
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument("name", choices=["BalancedML", "AggresiveML", "DefensiveML"])
    arguments.add_argument("--rounds", type=int, default=40)
    arguments.add_argument("--matches", type=int, default=32, help="in each round")
    arguments.add_argument("--difficulty", type=int, default=50, help="of the rules that he fights, in percent")
    arguments.add_argument("--jobs", type=int, default=4)
    arguments.add_argument("--rate", type=float, default=0.01)
    chosen = arguments.parse_args()
    random = np.random.default_rng(1)
    packaged = ROOT / "content" / FOLDER / f"{chosen.name}.json"
    network = Network(packaged, random)

    with tempfile.TemporaryDirectory() as folder, concurrent.futures.ThreadPoolExecutor(chosen.jobs) as pool:
        trial = pathlib.Path(folder) / FOLDER / packaged.name

        def play(first_seed, count, experience):
            network.write(trial)
            return list(pool.map(lambda seed: match(chosen.name, folder, seed, chosen.difficulty, experience),
                                 range(first_seed, first_seed + count)))

        for number in range(chosen.rounds):
            results = play(1000 + number * chosen.matches, chosen.matches, True)
            rows = [row for _, row in results if len(row) > 1]
            worth = np.concatenate([worth_of(row[:, WANTED], row[:, WANTED + 1]) for row in rows])
            all_rows = np.concatenate(rows)
            worth = (worth - worth.mean()) / (worth.std() + 1e-6)
            for _ in range(6):
                network.learn(all_rows[:, WANTED + 2:], all_rows[:, :WANTED], worth, chosen.rate)
            reward = np.mean([row[:, WANTED].sum() for row in rows])
            wins = sum(won for won, _ in results)
            print(f"round {number + 1}: {wins} of {len(results)} won, worth {reward:.1f}", flush=True)
            network.write(packaged)

        results = play(1, 100, False)
        print(f"{chosen.name} wins {sum(won for won, _ in results)} of {len(results)} against the rules")


if __name__ == "__main__":
    main()
