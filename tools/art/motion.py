"""Poses and clips for the one skeleton. A pose says where hips, feet and hands are and where the head looks; limbs are
solved from that. Metres and degrees on a figure of average build that faces +Z; +X is its own left.

Channels (L and R alike; a bare name such as `hand` sets both sides, mirrored):
  root.x root.z root.yaw        travel of the whole figure
  hips.x hips.y hips.z          offset from the standing rest, relative to the root;  hips.yaw .pitch (forward) .roll (to its right)
  spine.* chest.*               yaw, pitch, roll on top of the hips;  shrugL: shoulder up
  head.yaw head.pitch head.roll relative to the root, so the head keeps watching while the body moves
  footL.x .z                    the ball of the foot on the floor (in the world, so that it can't slide);  footL.y lifts it
  footL.yaw, footL.pitch        positive lifts the heel and bends the toes, negative lifts the toes;  kneeL: splay outwards
  handL.x .y .z                 the wrist from the chest joint, turning with the chest;  elbowL: how far the elbow points outwards
  aimL                          1 measures handL along the root's axes instead, for blows that go straight ahead
  handL.twist .bend .side       palm down, wrist towards the palm, towards the thumb;  fistL: 0 flat .. 1 closed"""
import json
import os

import numpy as np

import skeleton
from gltf import Writer
from skeleton import ARM, PALM, THUMB

RATE = 30
REST, _ = skeleton.rest()
HIP_HEIGHT = REST["Hips"][1]
OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/animations/")

STAND = {"footL.x": 0.14, "footL.z": 0.11, "footR.x": -0.14, "footR.z": 0.11, "footL.yaw": 8, "footR.yaw": -8, "handL.x": 0.27, "handL.y": -0.28,
         "handL.z": 0.1, "handR.x": -0.27, "handR.y": -0.28, "handR.z": 0.1, "elbowL": 0.6, "elbowR": 0.6, "fistL": 0.25, "fistR": 0.25}
MIRRORED = {"x", "yaw", "roll"}  # what changes its sign on the right side


def unit(v):
    return v / max(np.linalg.norm(v), 1e-9)


def about(axis, degrees):
    """The rotation matrix about an axis."""
    x, y, z = unit(np.asarray(axis, float))
    a = np.radians(degrees)
    k = np.array([[0, -z, y], [z, 0, -x], [-y, x, 0]])
    return np.eye(3) + np.sin(a) * k + (1 - np.cos(a)) * k @ k


def turn(yaw=0, pitch=0, roll=0):
    return about((0, 1, 0), yaw) @ about((1, 0, 0), pitch) @ about((0, 0, 1), roll)


def quaternion(m):
    """As x, y, z, w; worked out from the largest of the four, so that half turns keep their axis."""
    trace = np.array([m[0, 0] - m[1, 1] - m[2, 2], m[1, 1] - m[0, 0] - m[2, 2], m[2, 2] - m[0, 0] - m[1, 1], m.trace()])
    products = np.array([[1 + trace[0], m[1, 0] + m[0, 1], m[0, 2] + m[2, 0], m[2, 1] - m[1, 2]],
                         [m[1, 0] + m[0, 1], 1 + trace[1], m[2, 1] + m[1, 2], m[0, 2] - m[2, 0]],
                         [m[0, 2] + m[2, 0], m[2, 1] + m[1, 2], 1 + trace[2], m[1, 0] - m[0, 1]],
                         [m[2, 1] - m[1, 2], m[0, 2] - m[2, 0], m[1, 0] - m[0, 1], 1 + trace[3]]])
    return unit(products[np.argmax(trace)])


def halfway(a, b, share):
    """A rotation between two."""
    q = quaternion(a.T @ b)
    angle = 2 * np.degrees(np.arccos(np.clip(abs(q[3]), 0, 1)))
    return a if angle < 1e-3 else a @ about(q[:3] * np.sign(q[3] or 1), angle * share)


def frame(along, pole):
    along = unit(along)
    pole = unit(pole - along * (pole @ along))
    return np.stack([along, pole, np.cross(along, pole)], 1)


def reach(start, end, first, second, pole):
    """The middle joint of a limb of two bones that points to `pole`, and the end it really reaches."""
    gap = end - start
    distance = np.clip(np.linalg.norm(gap), abs(first - second) * 1.02 + 0.01, (first + second) * 0.9985)
    along = unit(gap)
    sideways = unit(pole - along * (pole @ along))
    a = (first ** 2 - second ** 2 + distance ** 2) / (2 * distance)
    return start + along * a + sideways * np.sqrt(max(first ** 2 - a ** 2, 0)), start + along * distance


def solve(pose):
    """Rotations by joint (local, as matrices) and the translations of Root and Hips."""
    def get(name):
        return pose.get(name, 0.0)

    def angles(name):
        return get(name + ".yaw"), get(name + ".pitch"), get(name + ".roll")

    world, place = {}, {}

    def put(name, rotation):
        parent = skeleton.PARENTS[name]
        world[name] = rotation
        place[name] = place[parent] + world[parent] @ (REST[name] - REST[parent])

    world["Root"] = turn(get("root.yaw"))
    place["Root"] = np.array([get("root.x"), 0, get("root.z")])
    put("Hips", world["Root"] @ turn(*angles("hips")))
    place["Hips"] = place["Root"] + world["Root"] @ (REST["Hips"] + (get("hips.x"), get("hips.y"), get("hips.z")))
    put("Spine", world["Hips"] @ turn(*angles("spine")))
    put("Chest", world["Spine"] @ turn(*angles("chest")))
    head = world["Root"] @ turn(*angles("head"))
    put("Neck", halfway(world["Chest"], head, 0.45))
    put("Head", head)
    for side, sign in (("L", 1), ("R", -1)):
        solve_arm(put, world, place, get, side, sign)
        solve_leg(put, world, place, get, side, sign)
    local = {name: world[skeleton.PARENTS[name]].T @ world[name] if name != "Root" else world[name] for name in skeleton.NAMES}
    return local, place["Root"], world["Root"].T @ (place["Hips"] - place["Root"]), place


def solve_arm(put, world, place, get, side, sign):
    arm, palm, back = ARM * (sign, 1, 1), PALM * (sign, 1, 1), np.array([0, 0, -1.0])
    shoulder, upper, fore, hand = "Shoulder" + side, "Arm" + side, "Forearm" + side, "Hand" + side
    chest = world["Chest"]
    frame_of_goal = halfway(chest, world["Root"], get("aim" + side))
    goal = place["Chest"] + frame_of_goal @ np.array([get("hand" + side + axis) for axis in (".x", ".y", ".z")])
    direction = unit(chest.T @ (goal - place["Chest"]) - (REST[upper] - REST["Chest"]))
    rise = 34 * np.clip((direction[1] + 0.25) / 1.25, 0, 1) + get("shrug" + side)
    put(shoulder, chest @ turn(-14 * sign * max(direction[2], 0), 0, sign * rise))
    put(upper, np.eye(3))  # for its place; the rotation follows
    # Elbows hang below hands that reach forward, lie behind hands that hang, and come forward under raised hands.
    pole = chest @ np.array([sign * get("elbow" + side), -direction[2] - 0.3, direction[1] - 0.25])
    lengths = [np.linalg.norm(REST[b] - REST[a]) for a, b in ((upper, fore), (fore, hand))]
    elbow, wrist = reach(place[upper], goal, *lengths, pole)
    hinge = np.cross(wrist - place[upper], pole)  # both bones turn about it, so neither can twist away from the other
    put(upper, frame(elbow - place[upper], np.cross(hinge, elbow - place[upper])) @ frame(arm, back).T)
    twist = sign * get("hand" + side + ".twist")
    put(fore, frame(wrist - elbow, np.cross(hinge, wrist - elbow)) @ frame(arm, back).T @ about(arm, twist * 0.45))
    bend = about(np.cross(arm, palm), get("hand" + side + ".bend")) @ about(palm, sign * get("hand" + side + ".side"))
    put(hand, world[fore] @ about(arm, twist * 0.55) @ bend)
    fist = get("fist" + side)
    put("Fingers" + side, world[hand] @ about(np.cross(arm, palm), 88 * fist))
    put("FingerTips" + side, world["Fingers" + side] @ about(np.cross(arm, palm), 102 * fist))
    # The thumb comes last and lies across the closed fingers.
    free, closed = (out * arm + thumb * THUMB + inwards * palm for out, thumb, inwards in ((0.068, 0.032, 0.014), (0.044, -0.03, 0.056)))
    axis = unit(np.cross(free, closed))
    put("Thumb" + side, world[hand] @ about(axis, np.degrees(np.arccos(unit(free) @ unit(closed))) * fist ** 1.5))


def solve_leg(put, world, place, get, side, sign):
    thigh, shin, foot, toe = (name + side for name in ("Thigh", "Shin", "Foot", "Toe"))
    yaw, pitch, name = get("foot" + side + ".yaw"), get("foot" + side + ".pitch"), "foot" + side
    flat = np.array([get(name + ".x"), REST[toe][1] + get(name + ".y"), get(name + ".z")])
    heading = about((0, 1, 0), yaw)
    # The foot tips over its ball, or over its heel when the toes rise.
    pivot = np.array([0, 0, 0]) if pitch >= 0 else np.array([0, -REST[toe][1], -0.17])
    sole = heading @ about((1, 0, 0), pitch)
    ankle = flat + heading @ pivot + sole @ (REST[foot] - REST[toe] - pivot)
    put(thigh, np.eye(3))
    forward = heading @ np.array([sign * (0.12 + get("knee" + side)), 0, 1.0]) + 0.35 * world["Hips"] @ np.array([0, 0, 1.0])
    knee, ankle = reach(place[thigh], ankle, np.linalg.norm(REST[shin] - REST[thigh]), np.linalg.norm(REST[foot] - REST[shin]), forward)
    front = np.array([0, 0, 1.0])
    put(thigh, frame(knee - place[thigh], forward) @ frame(REST[shin] - REST[thigh], front).T)
    put(shin, frame(ankle - knee, forward) @ frame(REST[foot] - REST[shin], front).T)
    put(foot, sole)
    put(toe, heading @ about((1, 0, 0), 0 if pitch >= 0 else pitch))


class Clip:
    """Keys by channel, eased so that a value rests wherever it turns around."""

    def __init__(self, name, seconds, loop, base):
        self.name, self.seconds, self.loop, self.events = name, seconds, loop, []
        self.base = expand(base)
        self.keys = {channel: {0.0: value} for channel, value in self.base.items()}
        self.waves, self.drivers = [], []

    def key(self, time, pose):
        """Sets channels at a time; the others pass through."""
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
        """`function(time)` gives channels that are computed rather than keyed."""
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
        pose = {channel: ease(keys, time, self.seconds if self.loop else None) for channel, keys in self.keys.items()}
        for channel, size, cycles, phase in self.waves:
            pose[channel] = pose.get(channel, 0) + size * np.sin(2 * np.pi * (cycles * time / self.seconds - phase))
        for function in self.drivers:
            pose.update(function(time))
        return pose

    def save(self):
        count = round(self.seconds * RATE) + 1
        times = np.linspace(0, self.seconds, count)
        solved = [solve(self.pose(time)) for time in times]
        writer = Writer()
        nodes = dict(zip(skeleton.NAMES, skeleton.add_nodes(writer, REST)))
        keys = writer.accessor(np.float32(times), bounds=True)
        animation = {"name": self.name, "channels": [], "samplers": []}

        def channel(joint, path, values):
            animation["samplers"].append({"input": keys, "interpolation": "LINEAR", "output": writer.accessor(np.float32(values))})
            animation["channels"].append({"sampler": len(animation["samplers"]) - 1, "target": {"node": nodes[joint], "path": path}})

        channel("Root", "translation", [root for _, root, _, _ in solved])
        channel("Hips", "translation", [hips for _, _, hips, _ in solved])
        fastest = (0, "")
        for joint in skeleton.NAMES:
            turns = np.array([quaternion(local[joint]) for local, _, _, _ in solved])
            for k in range(1, count):  # neighbours on the same side, so that linear blending takes the short way
                if turns[k] @ turns[k - 1] < 0:
                    turns[k] = -turns[k]
            steps = np.degrees(2 * np.arccos(np.clip((turns[1:] * turns[:-1]).sum(1), -1, 1)))
            fastest = max(fastest, (steps.max(), joint))
            channel(joint, "rotation", turns)
        writer.json["animations"] = [animation]
        writer.save(OUT + self.name + ".glb")
        with open(OUT + self.name + ".json", "w") as file:
            json.dump({"loop": self.loop, "hipHeight": round(HIP_HEIGHT, 4), "events": sorted(self.events, key=lambda e: e["time"])}, file, indent=2)
            file.write("\n")
        size = os.path.getsize(OUT + self.name + ".glb") // 1024
        print(f"{self.name}: {self.seconds} s, {size} KB, {slide(solved, times, self)}, {fastest[1]} turns up to {fastest[0]:.0f} degrees a frame")


def slide(solved, times, clip):
    """How far feet that stand on the floor move over it, in the worst frame."""
    worst = 0
    for side in "LR":
        toes = np.array([place["Toe" + side] for _, _, _, place in solved])
        down = toes[:, 1] < REST["ToeL"][1] + 0.004
        steps = np.linalg.norm(np.diff(toes[:, [0, 2]], axis=0), axis=1)[down[1:] & down[:-1]]
        worst = max(worst, steps.max(initial=0))
    return f"feet slide {worst * 1000:.1f} mm at most"


def expand(pose):
    """Names without a side set both."""
    result = {}
    for name, value in pose.items():
        body, dot, axis = name.partition(".")
        if body in ("hand", "foot", "fist", "elbow", "knee", "shrug", "aim"):
            result[body + "L" + dot + axis] = value
            result[body + "R" + dot + axis] = -value if axis in MIRRORED else value
        else:
            result[name] = value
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
