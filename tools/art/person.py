"""One frame of one figure: a pose says where hips, feet and hands are and where the head looks; the limbs are solved from that.
Metres and degrees on a figure of average build that faces +Z; +X is its own left.

Channels (L and R alike; a bare name such as `hand` sets both sides, mirrored):
  ground.z ground.yaw           where the figure begins and faces;  root.x root.z root.yaw: its travel from there
  hips.x hips.y hips.z          offset from the standing rest, relative to the root;  hips.yaw .pitch (forward) .roll (to its right)
  hips.over                     how far the body is turned about its own length, as when somebody who lies rolls over: positive is to its left
  spine.* chest.*               yaw, pitch, roll on top of the hips;  shrugL: shoulder up
  head.yaw head.pitch head.roll relative to the root, so the head keeps watching while the body moves
  headfree, nod.*               1: the head goes with the chest instead, turned by `nod`
  footL.x .z                    the ball of the foot on the ground (not on the root, so that it can't slide);  footL.y lifts it
  footL.yaw, footL.pitch        positive lifts the heel and bends the toes, negative lifts the toes;  kneeL: splay outwards
  freeL, legL.flex .spread .knee .point  1: the leg hangs from the hips instead, the foot pointed;  legL.turn: a bent knee swings the foot outwards
  handL.x .y .z                 the wrist from the chest joint, turning with the chest;  elbowL: how far the elbow points outwards
  aimL                          1 measures handL along the root's axes instead, for blows that go straight ahead
  handL.twist .bend .side       palm down, wrist towards the palm, towards the thumb;  fistL: 0 flat .. 1 closed
  lie, loose                    1: the trunk rests on the mat;  how limp arms and free legs are"""
import numpy as np

from skeleton import ARM, NAMES, PALM, PARENTS, THUMB, skinned
from skin import ENDS, TRUNK
from turns import about, frame, halfway, reach, turn, unit

MASS = {"Hips": 0.16, "Spine": 0.15, "Chest": 0.2, "Head": 0.08}
for _s in "LR":
    MASS.update({"Arm" + _s: 0.028, "Forearm" + _s: 0.022, "Thigh" + _s: 0.1, "Shin" + _s: 0.055})
MAT = np.array([0, -1.0, 0])  # the direction of a palm that lies on the mat


class Person:
    def __init__(self, figure, pose):
        self.figure, self.pose, self.rest = figure, pose, figure.rest
        self.world, self.place, self.rolls, self.goals, self.held = {}, {}, {}, {}, {}

    def get(self, name):
        return self.pose.get(name, 0.0)

    def angles(self, name):
        return self.get(name + ".yaw"), self.get(name + ".pitch"), self.get(name + ".roll")

    def put(self, name, rotation):
        parent = PARENTS[name]
        self.world[name], self.place[name] = rotation, self.place[parent] + self.world[parent] @ (self.rest[name] - self.rest[parent])

    def solve(self):
        """The whole figure from its channels alone, without a partner."""
        self.trunk(*self.stand())
        self.settle()
        for side in "LR":
            self.leg(side, *self.leg_goal(side))
            hand = self.above_mat(self.hand_goal(side))
            self.arm(side, hand, MAT, near_mat(hand))
        return self

    def local(self):
        """Every joint's rotation relative to its parent."""
        return {name: self.world[PARENTS[name]].T @ self.world[name] if PARENTS[name] else self.world[name] for name in NAMES}

    def take(self, local, place):
        """Puts all joints below the root as `local` says, with the hips at `place`."""
        self.world["Hips"], self.place["Hips"] = self.world["Root"] @ local["Hips"], place
        for name in NAMES[2:]:
            self.put(name, self.world[PARENTS[name]] @ local[name])

    # Trunk ------------------------------------------------------------------------------------------------------------
    def stand(self):
        """Places the root and the hips as the channels say."""
        size, ground = self.figure.size, turn(self.get("ground.yaw"))
        self.world["Root"] = ground @ turn(self.get("root.yaw"))
        self.place["Root"] = (0, 0, self.get("ground.z")) + ground @ (size * np.array([self.get("root.x"), 0, self.get("root.z")]))
        hips = self.rest["Hips"] + size * np.array([self.get("hips.x"), self.get("hips.y"), self.get("hips.z")])
        return self.place["Root"] + self.world["Root"] @ hips, self.world["Root"] @ turn(*self.angles("hips")) @ turn(self.get("hips.over"))

    def trunk(self, place, rotation):
        self.place["Hips"], self.world["Hips"] = place, rotation
        self.put("Spine", rotation @ turn(*self.angles("spine")))
        self.put("Chest", self.world["Spine"] @ turn(*self.angles("chest")))
        head, loose = self.world["Root"] @ turn(*self.angles("head")), self.get("headfree")
        if loose:
            head = halfway(head, self.world["Chest"] @ turn(*self.angles("nod")), loose)
        self.put("Neck", halfway(self.world["Chest"], head, 0.45))
        self.put("Head", head)
        for side in "LR":  # until the limbs are solved, contacts on them move with the trunk
            self.put("Shoulder" + side, self.world["Chest"])
            self.put("Arm" + side, self.world["Chest"])
            self.put("Thigh" + side, rotation)

    def settle(self):
        """Lifts the trunk out of the mat, and lays it down as far as `lie` says."""
        if not self.figure.capsules:
            return
        low = min(min(a[1], b[1]) - radius for a, b, radius, _ in self.volume(TRUNK)) + 0.012
        lift = -low if low < 0 else -low * np.clip(self.get("lie"), 0, 1)
        if abs(lift) > 1e-4:
            self.trunk(self.place["Hips"] + (0, lift, 0), self.world["Hips"])

    # Arms -------------------------------------------------------------------------------------------------------------
    def shoulder(self, side, goal):
        sign, chest, upper = (1 if side == "L" else -1), self.world["Chest"], "Arm" + side
        direction = unit(chest.T @ (goal - self.place["Chest"]) - (self.rest[upper] - self.rest["Chest"]))
        rise = 34 * np.clip((direction[1] + 0.25) / 1.25, 0, 1) + self.get("shrug" + side)
        self.put("Shoulder" + side, chest @ turn(-14 * sign * max(direction[2], 0), 0, sign * rise))
        self.put(upper, np.eye(3))
        return direction

    def hand_goal(self, side):
        frame_of_goal = halfway(self.world["Chest"], self.world["Root"], self.get("aim" + side))
        return self.place["Chest"] + frame_of_goal @ (self.figure.arms * np.array([self.get(f"hand{side}{a}") for a in (".x", ".y", ".z")]))

    def arm_pole(self, side, goal):
        """Elbows hang below hands that reach forward, lie behind hands that hang, and come forward under raised hands."""
        sign, direction = (1 if side == "L" else -1), self.shoulder(side, goal)
        return self.world["Chest"] @ np.array([sign * self.get("elbow" + side), -direction[2] - 0.3, direction[1] - 0.25])

    def arm(self, side, goal, palm_way=MAT, hold=0.0, pole=None, roll=None):
        """Brings the wrist to `goal`. With `hold` the palm turns to `palm_way`, as far as a forearm and a wrist can."""
        sign = 1 if side == "L" else -1
        arm, palm, back = ARM * (sign, 1, 1), PALM * (sign, 1, 1), np.array([0, 0, -1.0])
        upper, fore, hand = "Arm" + side, "Forearm" + side, "Hand" + side
        own = self.arm_pole(side, goal)
        pole = own if pole is None else pole
        elbow, wrist = reach(self.place[upper], goal, *self.lengths(upper, fore, hand), pole)
        # both bones turn about this axis, so that neither can twist away from the other
        hinge = np.cross(wrist - self.place[upper], pole)
        self.put(upper, frame(elbow - self.place[upper], np.cross(hinge, elbow - self.place[upper])) @ frame(arm, back).T)
        straight = frame(wrist - elbow, np.cross(hinge, wrist - elbow)) @ frame(arm, back).T
        twist = sign * self.get(f"hand{side}.twist")
        if hold > 0:
            along = straight @ arm
            want, have = palm_way - along * (palm_way @ along), straight @ palm
            angle = np.degrees(np.arctan2(np.cross(have, want) @ along, have @ want))
            twist = (1 - hold) * twist + hold * np.clip(angle, -95, 95)
        twist = self.rolls[side] = twist if roll is None else roll
        self.put(fore, straight @ about(arm, twist * 0.45))
        flat = self.world[fore] @ about(arm, twist * 0.55)
        rotation = flat @ about(np.cross(arm, palm), self.get(f"hand{side}.bend")) @ about(palm, sign * self.get(f"hand{side}.side"))
        axis = np.cross(flat @ palm, palm_way)
        if hold > 0 and np.linalg.norm(axis) > 1e-4:
            angle = np.degrees(np.arccos(np.clip((flat @ palm) @ palm_way, -1, 1)))
            rotation = halfway(rotation, about(axis, min(angle, 60)) @ flat, hold)
        self.put(hand, rotation)
        self.fingers(side, self.get("fist" + side) * (1 - hold) + 0.38 * hold)

    def fingers(self, side, fist):
        """The thumb comes last and lies across the closed fingers."""
        sign, hand = (1 if side == "L" else -1), "Hand" + side
        arm, palm = ARM * (sign, 1, 1), PALM * (sign, 1, 1)
        self.put("Fingers" + side, self.world[hand] @ about(np.cross(arm, palm), 88 * fist))
        self.put("FingerTips" + side, self.world["Fingers" + side] @ about(np.cross(arm, palm), 102 * fist))
        free, closed = (out * arm + thumb * THUMB + inwards * palm for out, thumb, inwards in ((0.068, 0.032, 0.014), (0.044, -0.03, 0.056)))
        angle = np.degrees(np.arccos(unit(free) @ unit(closed)))
        self.put("Thumb" + side, self.world[hand] @ about(unit(np.cross(free, closed)), angle * fist ** 1.5))

    def palm(self, side):
        """The middle of the palm, which touches what the hand holds."""
        sign = 1 if side == "L" else -1
        return self.place["Hand" + side] + self.world["Hand" + side] @ (ARM * (sign, 1, 1) * 0.075 + PALM * (sign, 1, 1) * 0.028) * self.figure.arms

    def fingertip(self, side):
        return self.place["FingerTips" + side] + self.world["FingerTips" + side] @ (ARM * (1 if side == "L" else -1, 1, 1)) * 0.035

    # Legs -------------------------------------------------------------------------------------------------------------
    def planted(self, side):
        """Ankle, sole, where the knee points and the toes, for a foot on the mat."""
        sign, name, toe, foot, size = (1 if side == "L" else -1), "foot" + side, "Toe" + side, "Foot" + side, self.figure.size
        ground = turn(self.get("ground.yaw"))
        heading, pitch = ground @ turn(self.get(name + ".yaw")), self.get(name + ".pitch")
        flat = (0, self.rest[toe][1], self.get("ground.z")) + ground @ (size * np.array([self.get(name + axis) for axis in (".x", ".y", ".z")]))
        # The foot tips over its ball, or over its heel when the toes rise.
        pivot = np.array([0, 0, 0]) if pitch >= 0 else np.array([0, -self.rest[toe][1], -0.17])
        sole = heading @ about((1, 0, 0), pitch)
        ankle = flat + heading @ pivot + sole @ (self.rest[foot] - self.rest[toe] - pivot)
        upright = max(self.world["Hips"][1, 1], 0)
        forward = heading @ np.array([sign * (0.12 + self.get("knee" + side)), 0, 1.0]) + (1.35 - upright) * self.world["Hips"] @ np.array([0, 0, 1.0])
        return ankle, sole, forward, heading @ about((1, 0, 0), min(pitch, 0))

    def hanging(self, side):
        """The same for a leg that is posed from the hips."""
        sign, name, hips = (1 if side == "L" else -1), "leg" + side, self.world["Hips"]
        way = about((0, 0, 1), sign * self.get(name + ".spread")) @ about((1, 0, 0), -self.get(name + ".flex")) @ about((0, 1, 0), -sign * self.get(name + ".turn"))
        lower = way @ about((1, 0, 0), self.get(name + ".knee"))
        thigh, shin, foot = (self.rest[n + side] for n in ("Thigh", "Shin", "Foot"))
        ankle = self.place["Hips"] + hips @ (thigh - self.rest["Hips"] + way @ (shin - thigh) + lower @ (foot - shin))
        sole = hips @ lower @ about((1, 0, 0), 28 + self.get(name + ".point"))
        return self.above_mat(ankle, 0.075), sole, hips @ way @ np.array([0, 0, 1.0]), sole

    def leg_goal(self, side):
        free = self.get("free" + side)
        if free <= 0:
            return self.planted(side)
        if free >= 1:
            return self.hanging(side)
        a, b = self.planted(side), self.hanging(side)
        return a[0] + (b[0] - a[0]) * free, halfway(a[1], b[1], free), unit(a[2]) * (1 - free) + unit(b[2]) * free, halfway(a[3], b[3], free)

    def leg(self, side, ankle, sole, forward, toes):
        thigh, shin, foot, toe = (name + side for name in ("Thigh", "Shin", "Foot", "Toe"))
        self.put(thigh, np.eye(3))
        knee, ankle = reach(self.place[thigh], ankle, *self.lengths(thigh, shin, foot), forward)
        front, hinge = np.array([0, 0, 1.0]), np.cross(ankle - self.place[thigh], forward)
        self.put(thigh, frame(knee - self.place[thigh], np.cross(hinge, knee - self.place[thigh])) @ frame(self.rest[shin] - self.rest[thigh], front).T)
        self.put(shin, frame(ankle - knee, np.cross(hinge, ankle - knee)) @ frame(self.rest[foot] - self.rest[shin], front).T)
        self.put(foot, sole)
        self.put(toe, toes)

    # What others ask --------------------------------------------------------------------------------------------------
    def lengths(self, first, second, third):
        return np.linalg.norm(self.rest[second] - self.rest[first]), np.linalg.norm(self.rest[third] - self.rest[second])

    def spot(self, name):
        """A spot of skin and the direction out of it."""
        joint, offset, out = self.figure.surface(name)
        return self.place[joint] + self.world[joint] @ offset, self.world[joint] @ out

    def centre(self):
        """The centre of mass."""
        return sum(mass * (self.place[n] + self.place.get(ENDS.get(n), self.place[n])) / 2 for n, mass in MASS.items()) / sum(MASS.values())

    def volume(self, names=None):
        """The capsules of all joints, or of those that begin so: start, end, radius, joint."""
        return [(self.place[j] + self.world[j] @ a, self.place[j] + self.world[j] @ b, r, j) for j, a, b, r in self.figure.capsules if not names or j.startswith(names)]

    def skin(self, step=4):
        """Every so many vertices of the skinned figure."""
        f = self.figure
        return skinned(f.points[::step], f.joints[::step], f.weights[::step], self.world, self.place, self.rest)

    @staticmethod
    def above_mat(point, low=0.065):
        return np.array([point[0], max(point[1], low), point[2]])


def near_mat(hand):
    """How far a palm lies flat on the mat below it."""
    return np.clip((0.14 - hand[1]) / 0.07, 0, 1)
