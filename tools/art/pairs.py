"""Moves for one or two wrestlers, described in phases. The leading body is posed like any clip; the other one can hang
on a contact. The attacker, A, begins at 0 and faces +Z; the victim, B, faces A from `gap` metres away. bake.py turns
the phases into clips."""
import functools

import numpy as np

from bake import Bake
from measures import report
from motion import RATE, Clip, expand, mirrored, other_side, write
from person import Person
from skin import Figure
from stances import HEAVY, LIMP, ON_BACK

ON_MAT = ("mat", "Hips.back")
STRIDE, QUICKEST = 0.6, 0.2  # metres that a foot usually steps; the fewest seconds for a step with both feet
STANDING, LYING = 1.2, 1.5  # metres between the two roots at the end of a move, where the next one begins
RUN_UP = 1.5  # the same before a run at the opponent
# The ways in which a blow knocks a fighter down: the poses in the middle of the fall and on the mat, and how many times
# the body spins about its own axis.
FALLS = {
    # the trunk flies back and lands on the shoulders, while hands and feet stay behind
    "hurled": ({"hips.pitch": -10, "spine.pitch": 14, "chest.pitch": 12, "nod.pitch": 30, "legL.flex": 44, "legL.knee": 24, "legR.flex": 26, "legR.knee": 34, "leg.spread": 14, "hand.x": 0.3, "hand.y": 0.14, "hand.z": 0.52},
               {"hips.pitch": -14, "nod.pitch": 8, "legL.flex": 62, "legL.knee": 30, "legR.flex": 44, "legR.knee": 46, "hand.x": 0.56, "hand.y": 0.1, "hand.z": 0.14}, 0),
    # a blow to the head throws it back and down; the feet swing up and over, with bent knees to clear the attacker
    "overturned": ({"hips.pitch": -56, "spine.pitch": 0, "chest.pitch": 0, "nod.pitch": 0, "legL.flex": 36, "legL.knee": 128, "legR.flex": 10, "legR.knee": 112, "leg.spread": 12, "handL.x": 0.56, "handL.y": 0.0, "handL.z": 0.24, "handR.x": -0.6, "handR.y": 0.2, "handR.z": 0.04},
                   {"hips.pitch": -34, "spine.pitch": 12, "chest.pitch": 10, "nod.pitch": 20, "legL.flex": 88, "legL.knee": 64, "legR.flex": 66, "legR.knee": 90, "hand.x": 0.62, "hand.y": 0.06, "hand.z": 0.06}, 0),
    # the feet fly up, the shoulders land first, and both arms slap the mat
    "swept": ({"hips.pitch": -16, "spine.pitch": 6, "chest.pitch": 4, "nod.pitch": 24, "legL.flex": 74, "legL.knee": 26, "legR.flex": 52, "legR.knee": 40, "hand.x": 0.5, "hand.y": 0.2, "hand.z": 0.3},
              {"hips.pitch": -18, "nod.pitch": 8, "legL.flex": 78, "legL.knee": 34, "legR.flex": 58, "legR.knee": 50, "hand.x": 0.62, "hand.y": 0.02, "hand.z": -0.1}, 0),
    # a blow against the side of the head takes the whole body round
    "spun": ({"hips.roll": 10, "chest.yaw": 24, "nod.yaw": 30, "legL.flex": 26, "legL.knee": 60, "legL.spread": 16, "legR.flex": -8, "legR.knee": 20, "legR.spread": 24, "hand.x": 0.58, "hand.y": 0.1, "hand.z": 0.05},
             {"nod.yaw": 20, "legL.flex": 20, "legL.knee": 44, "legR.flex": 6, "legR.knee": 10, "legR.spread": 26, "handL.x": 0.2, "handL.y": -0.2, "handL.z": 0.24, "handR.x": -0.6, "handR.y": 0.06, "handR.z": -0.04}, 1),
    # a kick under the chin throws the body up, and it rolls over once while it lies in the air; bent knees keep the feet off
    # the attacker
    "whirled": ({"hips.pitch": -34, "spine.pitch": -12, "chest.pitch": -10, "nod.pitch": -20, "legL.flex": 14, "legL.knee": 112, "legR.flex": -4, "legR.knee": 96, "leg.spread": 12, "handL.x": 0.56, "handL.y": 0.0, "handL.z": 0.3, "handR.x": -0.5, "handR.y": 0.36, "handR.z": 0.2},
                {"hips.over": 360, "hips.pitch": -18, "spine.pitch": 12, "chest.pitch": 10, "nod.pitch": 20, "legL.flex": 86, "legL.knee": 40, "legR.flex": 64, "legR.knee": 70, "hand.x": 0.58, "hand.y": 0.1, "hand.z": 0.28}, 0),
    # the trunk bends over the blow, while hands and feet stay behind; the seat lands first
    "folded": ({"hips.pitch": 26, "spine.pitch": 28, "chest.pitch": 24, "nod.pitch": 26, "leg.flex": 66, "leg.knee": 8, "hand.x": 0.2, "hand.y": -0.04, "hand.z": 0.56},
               {"hips.pitch": 8, "spine.pitch": 10, "chest.pitch": 10, "nod.pitch": 14, "leg.flex": 50, "leg.knee": 30, "hand.x": 0.5, "hand.y": -0.2, "hand.z": -0.06}, 0),
    # the same off a body that is still close: the heels stay under the seat until there is room for the feet
    "bounced": ({"hips.pitch": 26, "spine.pitch": 28, "chest.pitch": 24, "nod.pitch": 26, "leg.flex": 44, "leg.knee": 100, "hand.x": 0.2, "hand.y": -0.04, "hand.z": 0.56},
                {"hips.pitch": 8, "spine.pitch": 10, "chest.pitch": 10, "nod.pitch": 14, "leg.flex": 62, "leg.knee": 76, "hand.x": 0.5, "hand.y": -0.2, "hand.z": -0.06}, 0),
    # a knee or a boot pushes the head back: the legs give way over feet that still stand, and the seat lands first
    "toppled": ({"hips.y": -0.44, "hips.z": -0.16, "hips.pitch": -14, "hips.yaw": 16, "spine.pitch": 8, "chest.pitch": 6, "chest.yaw": 16, "nod.pitch": -6, "nod.yaw": 20, "legL.flex": 40, "legL.knee": 60, "legR.flex": 16, "legR.knee": 40, "leg.spread": 12, "handL.x": 0.5, "handL.y": 0.34, "handL.z": 0.2, "handR.x": -0.56, "handR.y": 0.0, "handR.z": 0.26},
                {"hips.pitch": 18, "spine.pitch": 16, "chest.pitch": 14, "nod.pitch": 20, "legL.flex": 80, "legL.knee": 50, "legR.flex": 56, "legR.knee": 70, "leg.spread": 16, "handL.x": 0.5, "handL.y": -0.1, "handL.z": 0.2, "handR.x": -0.56, "handR.y": 0.1, "handR.z": 0.3}, 0),
    # the knees of a stunned body give way: it sinks over its own feet, then topples back
    "felled": ({"hips.y": -0.46, "hips.z": -0.08, "hips.pitch": 16, "spine.pitch": 16, "chest.pitch": 18, "nod.pitch": 30, "hand.x": 0.3, "hand.y": -0.34, "hand.z": 0.16},
               {"nod.pitch": -6, "legL.flex": 50, "legL.knee": 96, "legL.spread": 18, "legR.flex": 30, "legR.knee": 60, "legR.spread": 26, "hand.x": 0.5, "hand.y": -0.1, "hand.z": -0.06}, 0)}
figure = functools.cache(Figure)


class Move:
    def __init__(self, name, seconds, cast=("Titan", "Falcon"), lead="A", loop=False, roots=None, evenly=0.0):
        self.name, self.seconds, self.lead, self.loop = name, seconds, lead, loop
        # how far the bodies' ways are spread over the whole time: 0 not at all, as the phases say; 1 completely
        self.evenly = evenly
        # name of the move with which the fight computes while it draws this one: both roots take that move's way
        self.roots = roots
        self.figures = {who: figure(member) for who, member in zip("AB", cast)}
        self.clips, self.holds, self.grips, self.hits, self.events = {}, [], [], [], []
        self.held, self.last, self.begins, self.ends, self.before = {}, 0.0, {}, {}, None
        self.blows = []  # times at which the other fighter is knocked down
        self.spins = []  # whole turns about the victim's own axis: begin, end, how many
        self.landings = []  # blows: when, with what and where they hit the other fighter
        self.climbs = []  # when the attacker's hands hold a ladder: begin, end and, if it is only one, the hand
        self.leaps = []  # flights of a fighter whom nobody carries: who, begin, end

    @property
    def other(self):
        return "AB"[self.lead == "A"]

    # The beginning ----------------------------------------------------------------------------------------------------
    def start(self, A=HEAVY, B=HEAVY, gap=STANDING):
        """Both stances, or a single wrestler with B=None."""
        for who, stance in (("A", A), ("B", B)):
            if stance:
                stance = self.as_stands(who, stance) if A else stance
                ground = {"ground.z": gap, "ground.yaw": 180} if who == "B" and A else {}
                self.clips[who] = Clip(self.name + who, self.seconds, False, {**stance, **ground})
        self.state = {who: dict(clip.base) for who, clip in self.clips.items()}
        self.begins = {who: dict(clip.base) for who, clip in self.clips.items()}
        return self.hold(0.0, "carry", on=None, turn=(0, 0, 0), shift=np.zeros(3))

    def after(self, move):
        """Continues where another move ends, with its holds."""
        self.before, self.figures = move, move.figures
        self.clips = {who: Clip(self.name + who, self.seconds, False, state) for who, state in move.state.items()}
        self.state = {who: dict(clip.base) for who, clip in self.clips.items()}
        self.held = {hand: (spot, -1.0) for hand, (spot, _) in move.held.items()}
        return self.hold(0.0, "carry", **move.now)

    @staticmethod
    def as_stands(who, stance):
        """The fight mirrors the wrestler on the right, so that both turn towards the camera."""
        return mirrored(stance) if who == "B" else stance

    def hold(self, time, kind, **now):
        self.now = now
        self.holds.append({"time": time, "kind": kind, **now})
        return self

    @staticmethod
    def is_on_mat(hold):
        """Whether the other lies there, and doesn't fall yet."""
        highest = 0.2  # metres between the mat and a body that is turned over
        return bool(hold["on"]) and hold["on"][0] == "mat" and hold["shift"][1] < highest

    # The phases -------------------------------------------------------------------------------------------------------
    def phase(self, time, A=None, B=None, on="same", turn=None, shift=None, kind=None, grips=None, hit=None, lands=None):
        """By `time` both are in these poses. Everything that isn't named stays as it was in the phase before.

        A, B    channels (person.py); `at`=(x, z, yaw): walks there, in own metres from where the clip began; `home`: back in the guard
                `overL`, `overR`: metres by which this foot is lifted on its way, to pass over a body
        on      (spot of the lead, own spot): the two touch, `shift` apart;  ("mat", own spot): lies at the x and z of `shift`;
                None: as the own channels say.  `turn`: yaw, pitch, roll from standing face to face
        kind    how the other gets there: carry | throw (falls freely) | keep (the same contact throughout)
        grips   {"A.L": "Chest.back"}: the left hand of A holds this spot of B from now on; None lets go
                {"A.FootL": "Chest.front"}: the game keeps his boot there whoever the two are; here his own channels put it there
        hit     {"B": 1}: an impact: the body arrives at full speed and rebounds, head and chest whip after it
        lands   {"HandR": "Head.front"}: what of A strikes B, and where; the game sees to it whoever the two are. It doesn't move weapons there"""
        for who, pose in (("A", A), ("B", B)):
            if who in self.clips:
                self.pose_at(time, who, expand(pose or {}))
        self.carry_at(time, on, turn, shift, kind)
        for hand, spot in (grips or {}).items():
            self.let_go(hand, time)
            if spot:
                self.held[hand] = (spot, time)
                if "Foot" not in hand:
                    self.event(time, "OnGrip", hand[0])
        self.landings += [(time, limb, spot) for limb, spot in (lands or {}).items()]
        for who, strength in (hit or {}).items():
            self.hits.append((time, who, strength))
            self.event(time, "OnHit", who, strength)
            if who == self.other and self.is_on_mat(self.now) and not self.is_on_mat(self.holds[-2]):
                self.event(time, "OnLand", who, strength)
        for who, clip in self.clips.items():
            for channel, value in self.state[who].items():
                clip.keys.setdefault(channel, {0.0: 0.0, self.last: 0.0})[time] = value
        self.last = time
        return self

    def leap(self, *times, who="A"):
        """This fighter leaves the mat at the first of these times, and flies from each of them to the next as gravity
        lets a body fly."""
        self.leaps += [(who, *flight) for flight in zip(times, times[1:])]
        return self

    def fall(self, time, place, strength=1.0, A=None, B=None, hit=None, way="swept"):
        """The last blow knocks the other down: at `time`, the victim lies on the back, `place` metres from where the
        attacker began. `way` is one of FALLS."""
        blow = max(impact for impact, who, _ in self.hits if who == "B")
        middle, landing, spins = FALLS[way]
        middle, landing = expand(middle), expand({**LIMP, **landing, **(B or {})})
        keys = self.clips["B"].keys
        # the victim's later movements are dropped, since the victim reacts to the blow at once
        for track in keys.values():
            for later in [t for t in track if blow < t]:
                del track[later]
        self.holds = [hold for hold in self.holds if hold["time"] <= blow]
        self.blows.append(blow)
        self.spins.append((blow, time, spins))
        for channel in middle | landing:
            keys.setdefault(channel, {0.0: 0.0, blow: 0.0})
        halfway, leaves = blow + 0.5 * (time - blow), blow
        if "hips.y" in middle:  # the feet carry the body until then
            leaves = halfway
            self.holds.append({**self.holds[-1], "time": halfway, "kind": "keep"})
        for side in "LR":  # the feet are free, so that the victim doesn't sit down on the way
            keys["free" + side] = {0.0: 0.0, leaves: 0.0, leaves + 0.1: 1.0}
        self.phase(time, A=A, B=landing, on=ON_MAT, turn=(0, 90, 0), shift=(0, 0, place), kind="throw", hit={"B": strength, **(hit or {})})
        for channel, value in middle.items():
            keys[channel][halfway] = value
        return self

    def home(self, time, A=HEAVY, B=HEAVY, gap=STANDING):
        """Ends in these stances, `gap` metres apart, as the next move expects. A body that lies on the mat stays where
        it is."""
        if (place := self.lies_at()) is not None and (self.lead == "A" or B is HEAVY):
            turns = round(self.state["A"].get("root.yaw", 0.0) / 360)
            self.phase(time, A={**A, "home": 1, "at": (0, (place - LYING) / self.figures["A"].size, 360 * turns)})
            self.ends = {"A": dict(self.state["A"]), "B": {**mirrored(ON_BACK if B is HEAVY else B), "ground.z": place, "ground.yaw": 180}}
            return self
        B = self.as_stands("B", B)
        if "B" in self.clips and not B.get("lie"):
            ahead = A["at"][1] if "at" in A else self.state["A"].get("root.z", 0.0)
            place = self.figures["A"].size * ahead + gap
            turned = 360 * round(self.state["B"].get("root.yaw", 0.0) / 360)
            B = {**B, "at": (0, (self.state["B"]["ground.z"] - place) / self.figures["B"].size, turned)}
        self.phase(time, A={**A, "home": 1}, B={**B, "home": 1})
        self.ends = {who: dict(state) for who, state in self.state.items()}
        return self

    def lies_at(self):
        """How far from the attacker's starting place the victim lies, in metres; None if the victim doesn't lie."""
        if self.lead == "A":
            return self.now["shift"][2] if self.now["on"] and self.now["on"][0] == "mat" else None
        body = self.state["B"]
        return body["ground.z"] - self.figures["B"].size * (body.get("root.z", 0) + body["hips.z"]) if body.get("lie") else None

    def close(self, **more):
        """Ends a loop in the pose with which it began."""
        return self.phase(self.seconds, **{who: {channel: self.before.state[who].get(channel, 0.0) for channel in self.state[who]} for who in "AB"}, **more)

    def leave(self, time, x, z):
        """The attacker steps back to make room for another one in front of the body on the mat."""
        place = self.now["shift"][2]
        self.phase(time, A={**HEAVY, "home": 1, "at": (x, z, 0)})
        self.ends = {"B": {**mirrored(ON_BACK), "ground.z": place, "ground.yaw": 180}}
        return self

    def rest(self, time, stance, place):
        """A single wrestler stays on the mat, `place` metres from the starting place."""
        self.phase(time, A={**stance, "hips.z": place})
        self.ends = {"A": {**expand(stance), "ground.z": place * self.figures["A"].size}}
        return self

    def event(self, time, function, text="", number=0):
        self.events.append({"time": round(time, 4), "function": function, "text": text, "number": number})
        return self

    # How phases become keys -------------------------------------------------------------------------------------------
    def pose_at(self, time, who, pose):
        state, at = self.state[who], pose.pop("at", None)
        over = {side: pose.pop("over" + side, 0.0) for side in "LR"}
        new = dict(state)
        if pose.pop("home", None):
            new = {c: v if c.startswith(("root", "ground")) else 0.0 for c, v in state.items()}
            at = at or tuple(state.get("root" + axis, 0.0) for axis in (".x", ".z", ".yaw"))
        new.update(pose)
        if at:
            x, z, yaw = at
            c, s = np.cos(np.radians(yaw)), np.sin(np.radians(yaw))
            feet = pose if "footL.x" in pose else expand(self.as_stands(who, HEAVY))
            new.update({"root.x": x, "root.z": z, "root.yaw": yaw})
            for side in "LR":
                u, w = feet[f"foot{side}.x"], feet[f"foot{side}.z"]
                new.update({f"foot{side}.x": x + u * c + w * s, f"foot{side}.z": z + w * c - u * s, f"foot{side}.yaw": feet[f"foot{side}.yaw"] + yaw})
        self.step(who, state, new, time, over)
        self.state[who] = new

    def carry_at(self, time, on, turn, shift, kind):
        kept = on == "same"
        now = self.now if kept else {**self.now, "on": on, "shift": np.zeros(3)}
        now = {**now, "turn": now["turn"] if turn is None else turn, "shift": now["shift"] if shift is None else np.array(shift, float)}
        self.hold(time, kind or ("keep" if kept else "carry"), **now)
        self.state[self.lead]["load"] = float(now["on"] is not None and now["on"][0] != "mat")

    def let_go(self, hand, time):
        if hand in self.held:
            spot, begin = self.held.pop(hand)
            self.grips.append((begin, time - 0.06, hand[0], hand[2:], spot))

    def step(self, who, old, new, time, over):
        """Lifts the feet to their new places, one after the other; over a long way, several times."""
        def far(side):
            return np.hypot(*(new.get(f"foot{side}{axis}", 0) - old.get(f"foot{side}{axis}", 0) for axis in (".x", ".z")))

        moved = [s for s in "LR" if far(s) > 0.02 and max(old.get("free" + s, 0), new.get("free" + s, 0)) <= 0]
        if len(moved) == 2 and new["footR.z"] - old["footR.z"] < -0.02:
            moved.reverse()  # backwards the rear foot goes first
        start = self.last or min(0.1, time / 4)
        span = time - start
        wanted = round(max(map(far, moved), default=0) / STRIDE)
        count = 1 if any(over.values()) else max(min(wanted, int(span / QUICKEST)), 1)
        span /= count
        for k in range(count):
            for n, side in enumerate(moved):
                begin = start + k * span + span * (0.05 if n == 0 else 0.5)
                end = begin + span * (0.85 if len(moved) == 1 else 0.45)
                keys, name = self.clips[who].keys, "foot" + side
                for channel in (".x", ".z", ".yaw", ".pitch"):
                    before, after = old.get(name + channel, 0.0), new.get(name + channel, 0.0)
                    track = keys.setdefault(name + channel, {0.0: before})
                    track[begin] = before + (after - before) * k / count if k else before
                    track[end] = before + (after - before) * (k + 1) / count if k + 1 < count else after
                self.event(end, "OnFootstep", who)
                high = max(0.05 + 0.12 * min(span, 0.5), over[side])
                keys.setdefault(name + ".y", {0.0: 0.0}).update({begin: 0.0, begin + 0.25 * (end - begin): 0.8 * high, begin + 0.6 * (end - begin): high, end: 0.0})

    # The result -------------------------------------------------------------------------------------------------------
    @functools.cached_property
    def baked(self):
        return Bake(self)

    def own_size(self, who):
        """A wrestler who hangs on another is as high as the other holds, whatever the own size: (second, share of the
        own size)."""
        if who == self.lead:
            return self.on_rungs()
        keys = [(round(hold["time"], 3), int(hold["on"] is None or hold["on"][0] == "mat")) for hold in self.holds]
        return [key for k, key in enumerate(keys) if not 0 < k < len(keys) - 1 or not keys[k - 1][1] == key[1] == keys[k + 1][1]]

    def on_rungs(self):
        """Rungs are equally high for all: only what is above the lower foot grows with the wrestler."""
        def share(time):
            flight = next((times for _, *times in self.leaps if times[0] < time), None)
            if flight:  # off the ladder, and down to the mat
                return float(np.interp(time, flight, (share(flight[0]), 1)))
            pose = self.baked.people["A"][int(np.argmin(abs(self.baked.times - time)))]
            low = min(pose.place["Toe" + side][1] - pose.rest["Toe" + side][1] for side in "LR")
            return 1 - max(low, 0) / pose.place["Hips"][1]

        if not self.climbs:
            return [(0, 1)]
        return [(round(time, 3), round(share(time), 3)) for time in np.linspace(0, self.seconds, round(self.seconds / 0.1) + 1)]

    def struck(self, time):
        """An opponent of the same size in the guard, as near as the fight allows."""
        place = self.baked.people["A"][int(np.argmin(abs(self.baked.times - time)))].place["Root"][2] + STANDING
        return Person(self.figures["A"], {**expand(self.as_stands("B", HEAVY)), "ground.z": place, "ground.yaw": 180}).solve()

    def blows_landed(self, who):
        """The blows, for the game. The guard of a single wrestler is that of the file; the second clip of a pair is
        swapped."""
        if who == "B" or not self.landings:
            return {}
        return {"blows": [[round(time, 3), limb, spot if len(self.clips) == 1 else other_side(spot)] for time, limb, spot in self.landings]}

    def touches(self, who):
        """The contacts that the game keeps for all wrestlers who play the move. Sides are those of the clips, of which
        the second is swapped."""
        def side(name, owner):
            return name if owner == "A" else other_side(name)

        rival = "AB"[who == "A"]
        grips = [[side(hand if "Foot" in hand else "Hand" + hand, who), side(spot, rival), round(max(begin, 0), 3), round(min(end, self.seconds), 3)] for begin, end, owner, hand, spot in self.baked.grips if owner == who]
        if who == "A":  # no spot of the opponent: the hand stays where the clip has it, whatever the size
            grips += [["Hand" + hand, "", begin, end] for begin, end, *hands in self.climbs for hand in hands or "LR"]
        contacts = [[round(hold["time"], 3), side(hold["on"][0], rival), side(hold["on"][1], who)] for hold in self.holds if who == self.other and hold["on"] and hold["on"][0] != "mat"]
        return {"attacks": who == "A", "grips": grips, "contacts": [now for k, now in enumerate(contacts) if k == 0 or now[1:] != contacts[k - 1][1:]]}

    def save(self):
        """A clip for each person: the attacker's is called Action, the victim's Reaction."""
        people = self.baked.people
        apart = {"apart": round(people["B"][0].place["Root"][2] - people["A"][0].place["Root"][2], 3)} if len(people) == 2 else {}
        for who, persons in people.items():
            name = self.name + ({"A": "Action", "B": "Reaction"}[who] if apart else "")
            together = {**apart, "ownSize": self.own_size(who), **self.touches(who)} if apart else {}
            events = [event for event in self.events if event["function"] != "OnFootstep" or event["text"] == who]
            size = write(name, persons, events, self.loop, swapped=who == "B", figure=persons[0].figure.name, **self.blows_landed(who), **together)
        travel = ", ".join(f"{who} {persons[0].place['Root'][2]:.2f} to {persons[-1].place['Root'][2]:.2f}" for who, persons in people.items())
        print(f"{self.name}: {round(self.seconds * RATE)} frames, {size} KB, roots {travel}\n    {report(self.baked)}")
