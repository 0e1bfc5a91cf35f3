"""Measurements of every baked move. Values above the first limit look odd, and those above the second one
ridiculous."""
import numpy as np

from motion import RATE, local_turns
from skeleton import NAMES
from skin import TRUNK, inside
from turns import unit

LIMITS = {  # by measure: up to where a value is fine, from where on somebody must look at the clip, and the unit
    "grip": (100, 150, "mm"),  # distance between a hand and what it holds
    "air": (30, 80, "mm"),  # distance between a blow and the spot that it strikes
    "through": (90, 130, "mm"),  # depth of a fist or a foot inside the opponent's body
    "short": (450, 600, "mm"),  # distance between a lone striker and the target: a gap that the game closes
    "jerk": (90, 110, "m/s2"),  # acceleration of trunk and head, except in impacts
    "turn": (75, 110, "deg"),  # how far a joint turns from one frame to the next
    "mat": (15, 50, "mm"),  # depth of skin below the mat
    "slide": (12, 25, "mm"),  # how far a planted foot moves from one frame to the next
    "balance": (150, 180, "mm"),  # how far the weight of a standing person is from the feet
    "limits": (6, 15, "deg"),  # how far a hip or shoulder exceeds its limits
    "stance": (60, 120, "mm"),  # distance between the hips and those of the stance in which the clip ends
    "alone": (60, 120, "deg"),  # how far a standing victim turns round whom nobody holds or has just struck
    "facing": (20, 45, "deg"),  # angle between the hips and those of that stance
}


def measure(bake):
    """The worst of each, as {name: (value, second, where)}."""
    worst = {}
    for name, value, frame, where in findings(bake):
        if value > worst.get(name, (0,))[0]:
            worst[name] = value, bake.times[frame], where
    return worst


def report(bake):
    rows = []
    for name, (value, time, where) in measure(bake).items():
        fine, bad, unit_ = LIMITS[name]
        rows.append(f"{name} {value:.0f} {unit_}" + (f" at {time:.2f} {where}{' !!' if value > bad else ''}" if value > fine else ""))
    return " | ".join(rows)


def findings(bake):
    for who, persons in bake.people.items():
        for k, person in enumerate(persons):
            yield from in_the_mat(who, k, person)
            yield from past_limits(who, k, person)
            yield from out_of_hand(who, k, person)
            if k:
                yield from slides(who, k, persons[k - 1], person)
            if bake.rival(who) and who == bake.move.lead:
                yield from out_of_balance(who, k, person, bake.rival(who)[k])
        yield from jerks(who, persons, bake)
        for joint, turns in local_turns(persons).items():
            for k, angle in enumerate(np.degrees(2 * np.arccos(np.clip((turns[1:] * turns[:-1]).sum(1), -1, 1)))):
                yield "turn", angle, k + 1, f"{who}.{joint}"
    yield from blows_in_the_air(bake) if len(bake.people) == 2 else falls_short(bake)
    yield from turns_alone(bake) if len(bake.people) == 2 else ()
    for who, (gap, angle) in bake.missed.items():
        yield "stance", gap * 1000, len(bake.times) - 1, who
        yield "facing", angle, len(bake.times) - 1, who


def blows_in_the_air(bake):
    """A blow must touch the opponent at its moment, unless the blow is a fall on the mat."""
    lands = {event["time"] for event in bake.move.events if event["function"] == "OnLand"}
    for time, who, strength in bake.move.hits:
        # skips landings on both feet, which strike nobody
        if round(time, 4) in lands or strength <= 0.3 or bake.move.loop:
            continue
        k = int(np.argmin(abs(bake.times - time)))
        gap = min(apart(a, b) for a in bake.people[who][k].volume() for b in limbs(bake.rival(who)[k]))
        yield "air", gap * 1000, k, who
        yield "through", -min(apart(a, b) for a in bake.people[who][k].volume(TRUNK) for b in tips(bake.rival(who)[k])) * 1000, k, who


def turns_alone(bake):
    """A victim who needs another facing is turned by a hand or a blow."""
    effect, upright = 0.5, 0.75  # seconds for which a blow turns a body; height of the hips' own upwards direction
    blows = [time for time, who, _ in bake.move.hits if who == "B"]
    turned = 0.0
    for k, (before, now) in enumerate(zip(bake.people["B"], bake.people["B"][1:]), 1):
        time = bake.times[k]
        is_held = any(begin <= time <= end + 0.1 for begin, end, *_ in bake.grips) or any(blow <= time < blow + effect for blow in blows)
        ahead, after = (person.world["Hips"][:, 2] * (1, 0, 1) for person in (before, now))
        angle = np.degrees(np.arctan2(np.cross(ahead, after)[1], ahead @ after))
        turned = 0.0 if is_held or now.world["Hips"][1, 1] < upright else turned + angle
        yield "alone", abs(turned), k, "B"


TIPS = {"Hand": "Fingers", "Forearm": "Hand"}  # For each joint that strikes, the joint that touches the opponent


def falls_short(bake):
    for time, limb, spot in bake.move.landings:
        k = int(np.argmin(abs(bake.times - time)))
        tip = TIPS.get(limb[:-1], limb[:-1]) + limb[-1]
        if tip not in bake.people["A"][k].place:  # the blow is struck with a weapon, which isn't measured
            continue
        yield "short", np.linalg.norm(bake.move.struck(time).spot(spot)[0] - bake.people["A"][k].place[tip]) * 1000, k, f"A.{limb}"


def limbs(person):
    return person.volume() + tips(person)


def tips(person):
    """Hands and feet as spheres."""
    return [(person.place[name + side],) * 2 + (0.05, name) for name in ("Fingers", "Toe", "Foot") for side in "LR"]


def apart(a, b):
    """Metres between the surfaces of two capsules."""
    points = a[0] + np.linspace(0, 1, 7)[:, None] * (a[1] - a[0])
    return -inside(points, (*b[:2], a[2] + b[2]))[0].max()


def in_the_mat(who, k, person):
    skin, parts = person.skin(), person.figure.main[::4]
    deep = np.where(parts == NAMES.index("Head"), 0, -skin[:, 1])  # the head doesn't count, since hats and hair give way
    yield "mat", deep.max() * 1000, k, f"{who}.{NAMES[parts[deep.argmax()]]}"


def past_limits(who, k, person):
    """Thighs go 25 degrees back and 130 forward, upper arms 60 back and 50 across the chest."""
    for side, sign in (("L", 1), ("R", -1)):
        thigh = unit(person.world["Hips"].T @ (person.place["Shin" + side] - person.place["Thigh" + side]))
        upper = unit(person.world["Chest"].T @ (person.place["Forearm" + side] - person.place["Arm" + side]))
        flex = np.degrees(np.arctan2(thigh[2], -thigh[1]))
        yield "limits", -25 - flex if -170 < flex < -25 else flex - 130, k, f"{who}.Thigh{side}"
        yield "limits", np.degrees(np.arcsin(np.clip(-upper[2], -1, 1))) - 60, k, f"{who}.Arm{side}"
        yield "limits", np.degrees(np.arcsin(np.clip(-sign * upper[0], -1, 1))) - 50, k, f"{who}.Arm{side}"


def out_of_hand(who, k, person):
    for side, goal in person.held.items():
        yield "grip", np.linalg.norm(person.palm(side) - goal) * 1000, k, f"{who}.{side}"


def slides(who, k, before, person):
    for side in "LR":
        toe = "Toe" + side
        if max(person.get("free" + side), before.get("free" + side)) <= 0 and max(person.place[toe][1], before.place[toe][1]) < person.rest[toe][1] + 0.006:
            yield "slide", np.linalg.norm((person.place[toe] - before.place[toe])[[0, 2]]) * 1000, k, f"{who}.{side}"


def out_of_balance(who, k, person, partner):
    if max(person.get("freeL"), person.get("freeR")) > 0 or person.world["Hips"][1, 1] < 0.85 or person.get("hips.y") < -0.45:
        return
    mass, load = person.figure.mass, partner.figure.mass * np.clip(person.get("load"), 0, 1)
    centre = (person.centre() * mass + partner.centre() * load) / (mass + load)
    feet = [(person.place["Foot" + side] + person.place["Toe" + side]) / 2 * (1, 0, 1) for side in "LR"]
    yield "balance", -inside((centre * (1, 0, 1))[None], (*feet, 0.0))[0][0] * 1000, k, who


def jerks(who, persons, bake):
    for name in ("Hips", "Chest", "Head"):
        places = np.array([p.place[name] for p in persons])
        for k, value in enumerate(np.linalg.norm(np.diff(places, 2, axis=0), axis=1) * RATE * RATE):
            if all(abs(bake.times[k + 1] - impact) >= 0.08 for impact in bake.impacts):
                yield "jerk", value, k + 1, f"{who}.{name}"
