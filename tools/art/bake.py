"""Turns the description of a move into frames of the wrestlers: first the trunks, then the legs, and last the hands, on
the real surfaces of the two figures. This file adds what the description leaves out: balance, distance, weight, loose
limbs, and elbows and knees that avoid the bodies."""
import numpy as np

import travels
from motion import RATE, ease
from person import MAT, Person, near_mat
from skeleton import ARM, NAMES
from skin import TRUNK, inside
from turns import about, halfway, quaternion, quaternions, reach, turn, unit

# The hips move first, and the parts above them follow a little later: seconds, by the beginning of a channel's name.
LAG = {"spine": 0.02, "chest": 0.04, "head": 0.06, "nod": 0.08, "hand": 0.05, "fist": 0.05}
# for each channel of breathing: size of the movement, and seconds of one breath
BREATH = {"chest.pitch": (2.2, 1.3), "spine.pitch": (-1.0, 1.3), "hips.x": (0.014, 1.9), "hips.roll": (1.2, 1.9), "chest.roll": (-1.4, 1.9), "shrugL": (2.0, 1.3), "shrugR": (2.0, 1.3)}
NEAREST = 0.3  # least distance between the two fighters' roots, in metres
MEET = 0.13  # seconds that a clip takes to leave the move it goes on from, and to reach its last stance
LEAVE = 0.05  # seconds for leaving a stance: fewer than MEET, since a struck fighter reacts at once


def smooth(values, sigma):
    """Blurs over time."""
    far = int(3 * sigma) + 1
    kernel = np.exp(-0.5 * (np.arange(-far, far + 1) / max(sigma, 1e-6)) ** 2)
    padded = np.pad(values, [(far, far)] + [(0, 0)] * (values.ndim - 1), mode="edge")
    return np.stack([np.convolve(padded[:, k], kernel / kernel.sum(), "valid") for k in range(values.shape[1])], 1)


def soft(t):
    return t * t * (3 - 2 * t)


class Bake:
    def __init__(self, move):
        self.move = move
        self.times = np.linspace(0, move.seconds, round(move.seconds * RATE) + 1)
        self.impacts = sorted({time for time, _, _ in move.hits})
        self.solve()
        if move.evenly:
            self.times = self.even_times()
            self.solve()

    def solve(self):
        self.place_trunks()
        self.solve_limbs()
        self.meet_stances()
        self.lay_roots()

    def even_times(self):
        """Other moments of the move for the same frames: more of them where a body or limb has a long way, and fewer
        where all rest."""
        ways = []  # of each part from one frame to the next, in metres; light parts may be quicker
        for persons in self.people.values():
            for joint, weight in {"Hips": 1, "Head": 1, "FootL": 0.7, "FootR": 0.7, "HandL": 0.5, "HandR": 0.5}.items():
                ways.append(weight * np.linalg.norm(np.diff([person.place[joint] for person in persons], axis=0), axis=1))
            turns = quaternions(person.world["Hips"] for person in persons)
            ways.append(np.arccos(np.clip((turns[1:] * turns[:-1]).sum(1), -1, 1)))
        longest = smooth(np.max(ways, axis=0)[:, None], 1)[:, 0]
        spent = np.cumsum([0, *(longest * self.move.evenly + longest.mean() * (1 - self.move.evenly))])
        return np.interp(np.linspace(0, spent[-1], len(self.times)), spent, self.times)

    def rival(self, who):
        return self.people.get("AB"[who == "A"])

    # Channels ---------------------------------------------------------------------------------------------------------
    def value(self, keys, time, blows=()):
        """Like `ease`, but a movement that ends in an impact arrives at full speed, and one that a blow starts leaves
        at full speed."""
        for blow in blows:
            after = min((t for t in keys if t > blow + 1e-6), default=None)
            if blow in keys and after is not None and blow < time < after:
                t, rise = (time - blow) / (after - blow), keys[after] - keys[blow]
                return keys[blow] + rise * (1.5 * t * (1 - t) ** 2 + soft(t) + (1.8 if after in self.impacts else 0) * t * t * (t - 1))
        for impact in self.impacts:
            before = max((t for t in keys if t < impact - 1e-6), default=None)
            if impact in keys and before is not None and before < time < impact:
                t = (time - before) / (impact - before)
                rise = keys[impact] - keys[before]
                # the movement arrives with the speed at which it started
                entry = (ease(keys, before + 1e-3, None) - keys[before]) / 1e-3 * (impact - before)
                return keys[before] + t * (1 - t) ** 2 * entry + soft(t) * rise + t * t * (t - 1) * 1.8 * rise
        return ease(keys, time, None)

    def pose(self, who, time):
        pose = {}
        for channel, keys in self.move.clips[who].keys.items():
            lag = next((seconds for name, seconds in LAG.items() if channel.startswith(name)), 0.0)
            lag *= np.clip((self.move.seconds - time) / 0.2, 0, 1) * self.looseness(time)
            pose[channel] = self.value(keys, max(time - lag, 0), self.move.blows if who == "B" else ())
        for flier, begin, end in self.move.leaps:
            if flier == who and begin < time < end:
                t, span = (time - begin) / (end - begin), end - begin
                for channel in ("hips.x", "hips.y", "hips.z"):
                    keys = self.move.clips[who].keys[channel]
                    pose[channel] = keys[begin] + (keys[end] - keys[begin]) * t
                pose["hips.y"] += 4.905 * span * span * t * (1 - t) / self.move.figures[who].size
                pose["lie"] = 0.0  # the mat doesn't draw the body down before it lands
        for begin, end, turns in self.move.spins if who == "B" else ():
            if begin < time < end:
                pose["hips.yaw"] = pose.get("hips.yaw", 0) + 360 * turns * (time - begin) / (end - begin)
        if not self.move.loop:  # adds breathing
            breath = np.clip(min(time, self.move.seconds - time) / 0.5, 0, 1)
            for channel, (size, seconds) in BREATH.items():
                pose[channel] = pose.get(channel, 0) + size * breath * np.sin(2 * np.pi * time / seconds)
        for impact, victim, strength in self.move.hits:  # the head and chest follow with a whip
            if victim == who and time > impact:
                ring = strength * np.exp((impact - time) / 0.16) * np.sin(2 * np.pi * (time - impact) / 0.42)
                for channel, size in {"nod.pitch": 16, "chest.pitch": 9, "spine.pitch": 5}.items():
                    pose[channel] = pose.get(channel, 0) + size * ring
        return pose

    def looseness(self, time):
        """Parts that lag behind catch up at an impact, so that a fist is in its place when it strikes."""
        return min([1.0] + [abs(time - impact) / 0.12 for impact in self.impacts])

    # Trunks -----------------------------------------------------------------------------------------------------------
    def place_trunks(self):
        """The leading body stands, and the other one hangs on it. Then both are moved until the trunks don't overlap
        and the weight is over the feet."""
        move, count = self.move, len(self.times)
        apart, lean = np.zeros((count, 3)), np.zeros((count, 3))
        for attempt in range(4):
            self.people = {who: [Person(move.figures[who], self.pose(who, time)) for time in self.times] for who in move.clips}
            for person, shift in zip(self.people[move.lead], lean):
                place, rotation = person.stand()
                person.trunk(place + shift, rotation)
                person.settle()
            if len(self.people) == 1:
                return
            self.carry(apart)
            if attempt < 3:
                apart += smooth(np.array([self.push(lead, other) for lead, other in zip(self.people[move.lead], self.people[move.other])]), 1.5)
                apart[0] = 0
                if move.lead == "A":
                    lean += self.balance()

    def carry(self, apart):
        holds, leads, others = self.move.holds, self.people[self.move.lead], self.people[self.move.other]
        tracks = [{hold["time"]: hold["turn"][axis] for hold in holds} for axis in range(3)]
        rotations = [turn(*(self.value(track, time, self.move.blows) for track in tracks)) @ person.stand()[1] for person, time in zip(others, self.times)]
        frames = [int(np.argmin(abs(self.times - hold["time"]))) for hold in holds]
        keyed = [self.hung(hold, leads[k], others[k], rotations[k]) for hold, k in zip(holds, frames)]
        for k, time in enumerate(self.times):
            n = max(i for i, hold in enumerate(holds) if hold["time"] <= time + 1e-6)
            first, second = holds[n], holds[min(n + 1, len(holds) - 1)]
            at = self.hung(first, leads[k], others[k], rotations[k])
            if first is not second:
                span = second["time"] - first["time"]
                t = (time - first["time"]) / span
                if second["kind"] == "throw":
                    at = keyed[n] + (keyed[n + 1] - keyed[n]) * t + (0, 4.905 * span * span * t * (1 - t), 0)
                else:  # between two contacts; each body keeps moving with the leading one
                    t = t * t if second["time"] in self.impacts else soft(t)
                    at = at * (1 - t) + self.hung(second, leads[k], others[k], rotations[k]) * t
            others[k].stand()
            others[k].trunk(at + apart[k] + (0, self.hop(time), 0), rotations[k])

    @staticmethod
    def hung(hold, lead, person, rotation):
        """The place of the other's hips if `hold` applied."""
        if hold["on"] is None:
            return person.stand()[0]
        at, own = hold["on"]
        person.stand()
        person.trunk(np.zeros(3), rotation)
        spot, _ = person.spot(own)
        if at == "mat":
            return hold["shift"] - spot * (0, 1, 0)
        return lead.spot(at)[0] + lead.world["Root"] @ hold["shift"] - spot

    def hop(self, time):
        """A short bounce after a fall."""
        for impact, who, strength in self.move.hits:
            long = 0.2 * np.sqrt(strength)
            if who == self.move.other and impact < time < impact + long:
                t = (time - impact) / long
                return 4.905 * long * long * t * (1 - t)
        return 0.0

    @staticmethod
    def push(lead, other):
        """The movement that takes the other's trunk out of the lead's, and out of the mat."""
        push, own = np.zeros(3), other.volume(TRUNK)
        for a, b, radius, _ in lead.volume(TRUNK):
            for start, end, thick, _ in own:
                depth, gap = inside(start + np.linspace(0, 1, 5)[:, None] * (end - start), (a, b, radius + thick - 0.02))
                worst = int(depth.argmax())
                if depth[worst] > 0:
                    step = unit(gap[worst]) * depth[worst]
                    push += step * max(0, 1 - push @ unit(step) / depth[worst])
        low = min(min(start[1], end[1]) - thick for start, end, thick, _ in own) + push[1]
        return push - (0, min(low + 0.01, 0), 0)

    def balance(self):
        """A wrestler who carries another leans until the weight of both is over the feet. Hands on a ladder hold the
        weight, too."""
        shift, figures = np.zeros((len(self.times), 3)), self.move.figures
        for k, (A, B) in enumerate(zip(self.people["A"], self.people["B"])):
            planted, carried = 1 - max(A.get("freeL"), A.get("freeR")), np.clip(A.get("load"), 0, 1)
            climbs = any(begin <= self.times[k] <= end for begin, end, *_ in self.move.climbs)
            if climbs or planted <= 0 or A.world["Hips"][1, 1] < 0.5 or A.get("hips.pitch") < -30:
                continue
            left, right = A.planted("L")[0], A.planted("R")[0]
            own, other = ((p.place["Hips"] + p.place["Chest"]) / 2 for p in (A, B))
            weight = figures["B"].mass * carried
            both = (own * figures["A"].mass + other * weight) / (figures["A"].mass + weight)
            share = np.clip((both - left) @ (right - left) / max((right - left) @ (right - left), 1e-6), 0.2, 0.8)
            gap = (left + (right - left) * share + A.world["Root"] @ np.array([0, 0, 0.05]) - both) * (1, 0, 1)
            slack = 0.05 if carried else 0.1
            shift[k] = gap * max(0, 1 - slack / max(np.linalg.norm(gap), 1e-6)) * planted * 0.6
        return smooth(shift, 3)

    # Limbs ------------------------------------------------------------------------------------------------------------
    def solve_limbs(self):
        """First the legs, then the free hands, so that grips on arms find them, and last the hands that hold."""
        for persons in self.people.values():
            for side in "LR":
                self.swing(persons, "hand" + side, [p.hand_goal(side) for p in persons], [p.get("loose") for p in persons])
                self.swing(persons, "leg" + side, [p.leg_goal(side)[0] for p in persons], [p.get("loose") * p.get("free" + side) for p in persons])
        trunks = {who: [p.volume(TRUNK) for p in persons] for who, persons in self.people.items()}
        none = [[] for _ in self.times]
        around = {who: trunks.get("AB"[who == "A"], none) for who in self.people}
        for who, persons in self.people.items():
            for side in "LR":
                self.legs(persons, side, around[who])
        for who, persons in self.people.items():
            for side in "LR":
                for person, volumes in zip(persons, around[who]):
                    goal = person.goals["hand" + side] = out_of(person.above_mat(person.goals["hand" + side]), volumes, 0.05)
                    person.arm(side, goal, MAT, near_mat(goal))
        self.grips = [self.reachable(grip) for grip in self.all_grips()]
        limbs = {who: [p.volume(("Thigh", "Shin")) for p in persons] for who, persons in self.people.items()}
        for who, persons in self.people.items():
            obstacles = [a + b for a, b in zip(around[who], limbs.get("AB"[who == "A"], none))]
            for side in "LR":
                self.hands(who, persons, side, around[who], obstacles)

    @staticmethod
    def swing(persons, part, goals, looseness):
        """Loose limbs move like weights on damped springs."""
        at, speed, step = goals[0].copy(), np.zeros(3), 1 / RATE
        for k, (person, goal, loose) in enumerate(zip(persons, goals, np.clip(looseness, 0, 1))):
            if k and loose > 0.01:
                stiff, last = 2600 * (1 - loose) ** 2 + 130, goals[k - 1]
                for sub in range(8):
                    pull = stiff * (last + (goal - last) * (sub + 1) / 8 - at) - 0.9 * np.sqrt(stiff) * speed - (0, 9.81 * loose, 0)
                    speed = speed + pull * step / 8
                    at = at + speed * step / 8
                    if at[1] < 0.065:
                        at[1], speed = 0.065, speed * (0.6, -0.3, 0.6)
                share = min(1, loose * 4)
                person.goals[part] = goal * (1 - share) + at * share
            else:
                speed = (goal - goals[k - 1]) / step if k else speed
                at = goal.copy()
                person.goals[part] = goal

    def legs(self, persons, side, around):
        goals = []
        for person, volumes in zip(persons, around):
            _, sole, forward, toes = person.leg_goal(side)
            ankle, free, low = person.goals["leg" + side], person.get("free" + side), 0.0
            if free > 0:
                foot = person.rest["Foot" + side]
                tips = [sole @ (person.rest["Toe" + side] + (0, 0, 0.08) - foot), sole @ (np.array([foot[0], 0.03, foot[2] - 0.05]) - foot)]
                low = max(0.075, 0.02 - min(tip[1] for tip in tips))
                ankle = person.above_mat(ankle, low)
            if free >= 1:
                ankle = person.above_mat(out_of(ankle, volumes, 0.07), low)
            person.put("Thigh" + side, np.eye(3))
            goals.append((ankle, sole, forward, toes))
        lengths = persons[0].lengths("Thigh" + side, "Shin" + side, "Foot" + side)
        poles = swivels([(p.place["Thigh" + side], goal[0], *lengths, goal[2]) for p, goal in zip(persons, goals)], around, 0.075, 45)
        for person, (ankle, sole, _, toes), pole in zip(persons, goals, poles):
            person.leg(side, ankle, sole, pole, toes)

    def all_grips(self):
        return self.move.grips + [(begin, self.move.seconds + 1, hand[0], hand[2:], spot) for hand, (spot, begin) in self.move.held.items()]

    def reachable(self, grip):
        """Short arms don't reach round a wide back, so the hand holds the side instead."""
        begin, end, who, side, spot = grip
        joint, _, way = spot.partition(".")
        way, at, share = way.partition("@")
        if joint not in ("Hips", "Spine", "Chest") or way not in ("back", "left", "right"):
            return grip
        frames = [k for k, time in enumerate(self.times) if begin <= time <= end]
        # Whoever carries another has stepped closer than at the beginning of the grip.
        carrying = [k for k in frames if self.people[who][k].get("load") > 0.5] or frames

        def cost(rank, other):
            persons, partners = self.people[who], self.rival(who) or self.people[who]
            far = [np.linalg.norm(partners[k].spot(f"{joint}.{other}{at}{share}")[0] - persons[k].place["Arm" + side]) - long(persons[k], side) for k in carrying]
            return max(np.median(far) if carrying is not frames else max(far), 0) + 0.04 * rank

        ways = [way, "left", "right", "front"]
        return begin, end, who, side, f"{joint}.{ways[int(np.argmin([cost(rank, other) for rank, other in enumerate(ways)]))]}{at}{share}"

    def grasp(self, who, side, time, partner):
        """What a hand holds at a time: how firmly, the spot, and the direction out of the skin."""
        weight, goal, out = 0.0, np.zeros(3), np.zeros(3)
        for begin, end, owner, hand, spot in self.grips:
            if owner == who and hand == side:
                share = soft(np.clip((time - begin) / 0.12 + 1, 0, 1) * np.clip((end - time) / 0.2 + 1, 0, 1))
                if share > 0:
                    place, way = partner.spot(spot)
                    weight, goal, out = weight + share, goal + share * place, out + share * way
        return weight, goal / max(weight, 1e-9), unit(out)

    def hands(self, who, persons, side, around, obstacles):
        wrists, palms, partners = [], [], self.rival(who) or persons
        for person, partner, time, volumes in zip(persons, partners, self.times, around):
            free = person.goals["hand" + side]
            weight, goal, out = self.grasp(who, side, time, partner)
            if weight == 0:
                wrists.append(free), palms.append((MAT, near_mat(free)))
                continue
            goal = person.above_mat(goal)
            far = np.linalg.norm(goal - person.place["Arm" + side]) / long(person, side)
            hold = min(weight, 1) * np.clip((1.4 - far) / 0.25, 0, 1)
            for _ in range(2):  # the wrist is behind the palm, and the palm's place depends on the arm
                fingers = person.world["Hand" + side] @ (ARM * (1 if side == "L" else -1, 1, 1))
                wrist = goal + (out * 0.028 - unit(fingers - out * (fingers @ out)) * 0.075) * person.figure.arms
                wrist = free * (1 - hold) + wrist * hold
                person.arm(side, wrist, -out, hold)
            wrists.append(wrist if hold > 0.99 else out_of(wrist, volumes, 0.04)), palms.append((-out, hold))
            if hold > 0.98:
                person.held[side] = goal
        lengths = persons[0].lengths("Arm" + side, "Forearm" + side, "Hand" + side)
        poles = swivels([(p.place["Arm" + side], wrist, *lengths, p.arm_pole(side, wrist)) for p, wrist in zip(persons, wrists)], obstacles, 0.05, 130)
        for person, wrist, palm, pole in zip(persons, wrists, palms, poles):
            person.arm(side, wrist, *palm, pole)
        rolls = smooth(np.array([[p.rolls[side]] for p in persons]), 2.0)[:, 0]
        for person, wrist, palm, pole, roll in zip(persons, wrists, palms, poles, rolls):
            for _ in range(2):
                person.arm(side, wrist, *palm, pole, roll)
                wrist = wrist + (0, max(0.02 - person.fingertip(side)[1], 0), 0)  # fingers stay out of the mat

    # Ends -------------------------------------------------------------------------------------------------------------
    def meet_stances(self):
        """The first and the last pose are exactly those with which other clips begin and end."""
        self.missed = {}
        for who, persons in self.people.items():
            figure, move = self.move.figures[who], self.move
            begin = move.before.baked.people[who][-1] if move.before else Person(figure, move.begins[who]).solve()
            end = begin if move.loop else Person(figure, move.ends[who]).solve() if who in move.ends else None
            lies = end and end.get("lie")
            if end:
                turned = quaternion(end.world["Hips"].T @ persons[-1].world["Hips"])[3]
                self.missed[who] = np.linalg.norm(end.place["Hips"] - persons[-1].place["Hips"]), 2 * np.degrees(np.arccos(np.clip(abs(turned), 0, 1)))
            for person, time in zip(persons, self.times):
                blend(person, begin, 1 - time / (MEET if move.before else LEAVE))
                if end:
                    blend(person, end, 1 - (move.seconds - time) / (MEET * (4 if lies else 1)))

    def lay_roots(self):
        """The fight moves roots along one line, and never past each other. Each root follows its own hips there."""
        paths = {who: self.path(who, persons) for who, persons in self.people.items()}
        if len(paths) == 2 and self.move.lead == "A":
            paths["B"] = np.maximum(paths["B"], paths["A"] + NEAREST)
        elif len(paths) == 2:
            paths["A"] = np.minimum(paths["A"], paths["B"] - NEAREST)
        for who, persons in self.people.items():
            facing = turn(persons[0].get("ground.yaw"))
            part = {"A": "Action", "B": "Reaction"}[who]
            kept = np.float32(travels.travel(self.move.roots + (part if len(paths) == 2 else ""))) if self.move.roots else travels.kept(self.move.name + part, len(persons))
            if kept is not None:
                apart = travels.apart(self.move.roots or self.move.name) if who == "B" else None
                paths[who] = (paths[who][0] if apart is None else paths["A"][0] + apart) + kept[:, 2].astype(float) * facing[2, 2]
            for person, z in zip(persons, paths[who]):
                person.world["Root"], person.place["Root"] = facing, np.array([0, 0, z])

    def path(self, who, persons):
        """A smooth path from the first root to the last."""
        before = self.move.before
        begin = before.baked.people[who][-1].place["Root"][2] if before else persons[0].place["Root"][2]
        end = begin if self.move.loop else None
        if who in self.move.ends:
            end = Person(self.move.figures[who], self.move.ends[who]).solve().place["Root"][2]
        hips = smooth(np.array([[p.place["Hips"][2]] for p in persons]), 4)[:, 0]
        t = soft(self.times / self.move.seconds)
        return hips + (begin - hips[0]) * (1 - t) + (0 if end is None else end - hips[-1]) * t


def blend(person, target, share):
    """Moves a person `share` of the way to another's pose and place."""
    if share > 0:
        t, own, other = soft(min(share, 1)), person.local(), target.local()
        facing = halfway(person.world["Root"], target.world["Root"], t)
        own["Hips"], other["Hips"] = person.world["Hips"], target.world["Hips"]
        local = {name: halfway(own[name], other[name], t) for name in NAMES[1:]}
        person.world["Root"], local["Hips"] = facing, facing.T @ local["Hips"]
        person.take(local, person.place["Hips"] * (1 - t) + target.place["Hips"] * t)


def long(person, side):
    """The reach of a hand."""
    return sum(person.lengths("Arm" + side, "Forearm" + side, "Hand" + side)) + 0.06


def out_of(point, volumes, margin):
    for a, b, radius, _ in volumes:
        depth, gap = inside(point[None], (a, b, radius + margin))
        if depth[0] > 0:
            point = point + unit(gap[0]) * depth[0]
    return point


def swivels(rows, volumes, thick, widest):
    """The directions of each elbow or knee that avoid the other body, by the cheapest path through time."""
    choices = np.linspace(-widest, widest, 15)
    costs = np.zeros((len(rows), len(choices)))
    for k, (start, end, upper, lower, pole) in enumerate(rows):
        middles = np.array([reach(start, end, upper, lower, about(end - start, choice) @ pole)[0] for choice in choices])
        points = np.concatenate([start + (middles - start) * 0.6, middles, middles + (end - middles) * 0.5])
        deep = np.zeros(len(points))
        for volume in volumes[k]:
            deep = np.maximum(deep, inside(points, (*volume[:2], volume[2] + thick))[0])
        low = np.maximum(0.06 - points[:, 1], 0)
        costs[k] = ((deep + low) ** 2).reshape(3, -1).sum(0) * 400 + (choices / 90) ** 2 * 0.25
    step = ((choices[:, None] - choices[None]) / 15) ** 2 * 0.12
    total, came = costs[0].copy(), []
    for cost in costs[1:]:
        ways = total[:, None] + step
        came.append(ways.argmin(0))
        total = ways.min(0) + cost
    path = [int(total.argmin())]
    for back in reversed(came):
        path.append(int(back[path[-1]]))
    swings = smooth(choices[path[::-1]][:, None], 2.0)[:, 0]
    poles = []
    for (start, end, _, _, pole), angle in zip(rows, swings):
        along = unit(end - start)
        poles.append(about(along, angle) @ unit(pole - along * (pole @ along)))
    return smooth(np.array(poles), 1.2)
