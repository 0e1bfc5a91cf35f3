"""Clips: channels with keys over time, baked to the common skeleton. person.py explains the channels."""
import json
import os

import numpy as np

import expressions
import skeleton
import travels
from gltf import Writer
from person import Person
from skin import AVERAGE, Build
from turns import quaternions

RATE = 30
OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/animations/")
MIRRORED = {"x", "yaw", "roll", "over"}  # channels whose sign changes on the right side


class Clip:
    """Keys by channel. Between them, the values are eased, so that they rest wherever they turn around."""

    def __init__(self, name, seconds, loop, base):
        self.name, self.seconds, self.loop, self.events = name, seconds, loop, []
        self.base = expand(base)
        self.keys = {channel: {0.0: value} for channel, value in self.base.items()}
        self.waves, self.drivers = [], []

    def key(self, time, pose):
        """Sets channels at a time; the others continue to their next key."""
        for channel, value in expand(pose).items():
            self.keys.setdefault(channel, {0.0: 0.0})[time] = value
        return self

    def home(self, time, *groups):
        """Back to the base pose at a time: all channels, or those that begin with one of the names."""
        for channel, keys in self.keys.items():
            if not groups or channel.startswith(groups):
                keys[time] = self.base.get(channel, 0.0)
        return self

    def drive(self, function):
        """`function(time)` returns computed channels."""
        self.drivers.append(function)
        return self

    def track(self, channel, values):
        """All keys of one channel, as {time: value}."""
        for time, value in values.items():
            self.key(time, {channel: value})
        return self

    def wave(self, channel, size, cycles=1, phase=0.0):
        """Adds a swing that fits the clip's length; phase in cycles."""
        for name, value in expand({channel: size}).items():
            self.waves.append((name, value, cycles, phase))
        return self

    def event(self, time, function, text="", number=0):
        self.events.append({"time": round(time, 4), "function": function, "text": text, "number": number})
        return self

    def pose(self, time):
        pose = {channel: ease(quick(keys) if channel.startswith("fist") else keys, time, self.seconds if self.loop else None) for channel, keys in self.keys.items()}
        for channel, size, cycles, phase in self.waves:
            pose[channel] = pose.get(channel, 0) + size * np.sin(2 * np.pi * (cycles * time / self.seconds - phase))
        for function in self.drivers:
            pose.update(function(time))
        return pose

    def person(self, time):
        return Person(Build(AVERAGE), self.pose(time)).solve()

    def notes(self):
        """What the clip's second file says besides the events."""
        return {}

    def save(self):
        persons = [self.person(time) for time in np.linspace(0, self.seconds, round(self.seconds * RATE) + 1)]
        size = write(self.name, persons, self.events, self.loop, **self.notes())
        print(f"{self.name}: {self.seconds} s, {size} KB, feet slide {slide(persons):.1f} mm at most, {quickest(persons)}")


def write(name, persons, events, loop=False, swapped=False, **notes):
    """Writes a file with the frames and one with the events. A figure's root is at its starting place; the size is in
    KB. `swapped`: for clips of the wrestler on the right, which the fight mirrors."""
    rest, writer = persons[0].rest, Writer()
    nodes = dict(zip(skeleton.NAMES, skeleton.add_nodes(writer, rest)))
    begin, facing = persons[0].place["Root"], persons[0].world["Root"]
    sides, turned = ((-1, 1, 1), (1, -1, -1, 1)) if swapped else (1, 1)
    travel = travels.kept(name, len(persons))
    if travel is None:
        travel = np.float32([facing.T @ (p.place["Root"] - begin) * sides for p in persons])
    tracks = [(nodes["Root"], "translation", travel),
              (nodes["Hips"], "translation", np.float32([p.world["Root"].T @ (p.place["Hips"] - p.place["Root"]) * sides for p in persons]))]
    tracks += [(nodes[twin(joint) if swapped else joint], "rotation", np.int16(np.round(turns * turned * 32767)))
               for joint, turns in local_turns(persons).items()]
    writer.animate(name, np.arange(len(persons)) / RATE, tracks)
    writer.save(OUT + name + ".glb")
    notes = {"loop": loop, "hipHeight": round(rest["Hips"][1], 4), **notes}
    if faces := expressions.of(os.path.basename(name), events):
        notes["faces"] = faces
    lines = [f"  {json.dumps(key)}: {json.dumps(value)}" for key, value in notes.items()]
    rows = ",\n".join("    " + json.dumps(event) for event in sorted(events, key=lambda event: event["time"]))
    with open(OUT + name + ".json", "w") as file:
        file.write("{\n" + ",\n".join(lines + [f'  "events": [\n{rows}\n  ]' if rows else '  "events": []']) + "\n}\n")
    return os.path.getsize(OUT + name + ".glb") // 1024


def local_turns(persons):
    """The quaternions of every joint."""
    facing, frames = persons[0].world["Root"], [p.local() for p in persons]
    return {joint: quaternions(facing.T @ frame[joint] if joint == "Root" else frame[joint] for frame in frames) for joint in skeleton.NAMES}


def quickest(persons):
    """The joint that turns most from one frame to the next."""
    steps = {joint: np.degrees(2 * np.arccos(np.clip((t[1:] * t[:-1]).sum(1), -1, 1))).max() for joint, t in local_turns(persons).items()}
    joint = max(steps, key=steps.get)
    return f"{joint} turns up to {steps[joint]:.0f} degrees a frame"


def slide(persons):
    """How far standing feet slide over the floor in the worst frame, in millimetres."""
    worst = 0
    for side in "LR":
        toes = np.array([p.place["Toe" + side] for p in persons])
        down = toes[:, 1] < persons[0].rest["Toe" + side][1] + 0.004
        steps = np.linalg.norm(np.diff(toes[:, [0, 2]], axis=0), axis=1)[down[1:] & down[:-1]]
        worst = max(worst, steps.max(initial=0))
    return worst * 1000


def expand(pose):
    """Names without a side set both."""
    result = {}
    for name, value in pose.items():
        body, dot, axis = name.partition(".")
        if body in ("hand", "foot", "fist", "elbow", "knee", "shrug", "aim", "leg", "free"):
            result[body + "L" + dot + axis] = value
            result[body + "R" + dot + axis] = -value if axis in MIRRORED else value
        else:
            result[name] = value
    return result


def mirrored(pose):
    """Exchanges left and right."""
    result = {}
    for name, value in expand(pose).items():
        body, dot, axis = name.partition(".")
        result[twin(body) + dot + axis] = -value if axis in MIRRORED else value
    return result


def twin(name):
    """The same name for the other side of the body."""
    return name[:-1] + {"L": "R", "R": "L"}.get(name[-1], name[-1])


def other_side(spot):
    """The same spot of skin on the other side."""
    joint, dot, way = spot.partition(".")
    way, at, share = way.partition("@")
    return twin(joint) + dot + {"left": "right", "right": "left"}.get(way, way) + at + share


def quick(keys, seconds=0.25):
    """The same keys, but each change only takes the last moment before its key. A hand that opens slowly would look neither
    open nor like a fist."""
    result = dict(keys)
    times = sorted(keys)
    for start, end in zip(times, times[1:]):
        if end - start > seconds:
            result[end - seconds] = keys[start]
    return result


def ease(keys, time, period):
    """Cubic interpolation without overshoot."""
    if len(keys) == 1:
        return next(iter(keys.values()))
    times = np.array(sorted(keys))
    values = np.array([keys[t] for t in times])
    if period:
        if times[-1] >= period - 1e-6:
            times, values = times[:-1], values[:-1]
        if len(times) == 1:
            return values[0]
        time = time % period
        times = np.concatenate([times[-2:] - period, times, times[:2] + period])
        values = np.concatenate([values[-2:], values, values[:2]])
    time = np.clip(time, times[0], times[-1])
    k = int(np.clip(np.searchsorted(times, time, side="right") - 1, 0, len(times) - 2))
    gaps, rises = np.diff(times), np.diff(values) / np.diff(times)

    def slope(i):
        if i == 0 or i == len(times) - 1 or rises[i - 1] * rises[i] <= 0:
            return 0.0
        a, b = 2 * gaps[i] + gaps[i - 1], gaps[i] + 2 * gaps[i - 1]
        return (a + b) / (a / rises[i - 1] + b / rises[i])

    t, h = (time - times[k]) / gaps[k], gaps[k]
    return ((1 + 2 * t) * (1 - t) ** 2 * values[k] + t * (1 - t) ** 2 * h * slope(k) + t * t * (3 - 2 * t) * values[k + 1] +
            t * t * (t - 1) * h * slope(k + 1))
