#!/usr/bin/env python3
"""Plays matches between two copies of the game without a window, and checks that both have the same result.

    tools/linked_matches.py 20 --bad     over a connection that delays, loses, doubles and swaps packets, and stops at times
    tools/linked_matches.py 200 --force 8    with the last eight steps repeated after each one
    tools/linked_matches.py 20 --damage  with meaningless and damaged packets between the others
"""
import argparse, heapq, random, re, select, socket, subprocess, sys, tempfile, threading, time
from pathlib import Path

GAME = Path(__file__).resolve().parent.parent / "build/kravix"
LINE = re.compile(r"winner=(\S+) steps=(\d+) hash=(\w+) rollbacks=(\d+) depth=(\d+) held=(\d+)")


class Road(threading.Thread):
    """The connection between a joiner and the host's port."""

    def __init__(self, port, arguments):
        super().__init__(daemon=True)
        self.arguments, self.host = arguments, ("127.0.0.1", port)
        self.near, self.far = (socket.socket(socket.AF_INET, socket.SOCK_DGRAM) for _ in range(2))
        for end in (self.near, self.far):
            end.bind(("127.0.0.1", 0))
        self.port, self.joiner, self.trips, self.halted = self.near.getsockname()[1], None, [], 0.0

    def carry(self, data, is_there):
        now = time.monotonic()
        if not self.arguments.bad:
            return heapq.heappush(self.trips, (now, random.random(), is_there, data))
        if random.random() < 0.0005:
            self.halted = now + 0.5
        for _ in range(2 if random.random() < 0.02 else 1):
            if random.random() >= 0.05:
                at = max(now, self.halted) + random.uniform(0.03, 0.075)
                heapq.heappush(self.trips, (at, random.random(), is_there, data))

    def damage(self, data):
        wrong = bytearray(data)
        for _ in range(random.randint(1, 8)):
            wrong[random.randrange(len(wrong))] = random.randrange(256)
        return random.choice([bytes(wrong), data[: random.randrange(1, len(data) + 1)], random.randbytes(random.randint(1, 400))])

    def run(self):
        while True:
            wait = max(0.0, self.trips[0][0] - time.monotonic()) if self.trips else 0.05
            for end in select.select([self.near, self.far], [], [], wait)[0]:
                try:
                    data, sender = end.recvfrom(4096)
                except ConnectionError:
                    continue  # the receiver has ended
                if end is self.near:
                    self.joiner = sender
                self.carry(data, end is self.near)
                if self.arguments.damage and data and random.random() < 0.3:
                    self.carry(self.damage(data), end is self.near)
            while self.trips and self.trips[0][0] <= time.monotonic():
                _, _, is_there, data = heapq.heappop(self.trips)
                if is_there:
                    self.far.sendto(data, self.host)
                elif self.joiner:
                    self.near.sendto(data, self.joiner)


def start(folder, seed, force, *options):
    folder.mkdir()
    if force:
        (folder / "localmp-rollback.on").write_text(f"force={force}")
    command = [GAME, *options, "--headless", "--seed", str(seed), "--data", folder]
    return subprocess.Popen(command, stdout=subprocess.PIPE, stderr=subprocess.DEVNULL, text=True)


def play(seed, arguments):
    with tempfile.TemporaryDirectory() as folder:
        host = start(Path(folder) / "host", seed, arguments.force, "--host")
        port = int(re.search(r"port (\d+)", host.stdout.readline())[1])
        road = Road(port, arguments)
        road.start()
        joiner = start(Path(folder) / "joiner", seed, arguments.force, "--join", f"127.0.0.1:{road.port}")
        ends = []
        for game in (host, joiner):
            try:
                output, _ = game.communicate(timeout=arguments.seconds)
            except subprocess.TimeoutExpired:
                game.kill()
                output, _ = game.communicate()
            ends.append(LINE.search(output) or output.strip().splitlines()[-1:])
        return ends


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("count", type=int)
    parser.add_argument("--first", type=int, default=1, help="the seed of the first one")
    parser.add_argument("--bad", action="store_true")
    parser.add_argument("--damage", action="store_true")
    parser.add_argument("--force", type=int, default=0)
    parser.add_argument("--seconds", type=float, default=300.0, help="that one may take")
    arguments = parser.parse_args()
    good, steps, rollbacks, depth, held = 0, 0, 0, 0, 0
    for seed in range(arguments.first, arguments.first + arguments.count):
        host, joiner = play(seed, arguments)
        if not all(isinstance(end, re.Match) for end in (host, joiner)) or host[1] == "nobody" or host[3] != joiner[3] or host[1] != joiner[1]:
            print(f"seed {seed}: {host} {joiner}", flush=True)
            continue
        good += 1
        steps += int(host[2])
        for end in (host, joiner):
            rollbacks, depth, held = rollbacks + int(end[4]), max(depth, int(end[5])), held + int(end[6])
    print(f"{good} of {arguments.count} the same on both sides; {steps} steps, {rollbacks} rollbacks, "
          f"{depth} steps at most, {held} steps held")
    return 0 if good == arguments.count else 1


if __name__ == "__main__":
    sys.exit(main())
