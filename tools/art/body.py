"""A figure's body as one distance field: muscles, face, hands, hair and boots are soft shapes hung on the joints.
Both halves are alike, so the field only knows the left one."""
import numpy as np

import skeleton
from skeleton import ARM, PALM, THUMB


ARM_JOINTS = ("Arm", "Forearm", "Hand", "Finger", "Thumb")
UP = np.array([0.766, 0.643, 0])  # across the left arm, away from the body


class Field:
    """Shapes melted into each other in the order added; each belongs to a part, which the painter asks for."""

    def __init__(self):
        self.shapes, self.parts = [], []
        # which of the points are inside a garment that is open below
        self.dark = lambda points: np.zeros(len(points), bool)
        # Each returns the metres from the points to a thin edge: the lower one of an open garment, or that of a brim.
        self.hems = []
        # ends of thin shapes, at which the mesh must keep a corner, or it would shrink away from them
        self.ends = []

    def add(self, part, distance, blend, cut=False):
        if part not in self.parts:
            self.parts.append(part)
        self.shapes.append((self.parts.index(part), distance, np.float32(max(blend, 1e-4)), cut))

    def cone(self, part, a, b, ra, rb, blend=0.03, cut=False):
        a, ab = np.float32(a), np.float32(np.subtract(b, a))
        length = np.float32(ab @ ab)

        def distance(p):
            q = p - a
            t = np.clip(q @ ab / length, 0, 1)
            q -= t[:, None] * ab
            return np.sqrt(np.einsum("ij,ij->i", q, q)) - np.float32(ra) - t * np.float32(rb - ra)

        self.add(part, distance, blend, cut)

    def egg(self, part, center, radii, blend=0.03, axes=None, cut=False):
        """An ellipsoid; `axes` are the three directions of its radii."""
        center, radii = np.float32(center), np.float32(radii)
        axes = np.eye(3, dtype=np.float32) if axes is None else np.float32(axes)

        def distance(p):
            q = (p - center) @ (axes.T / radii)
            k0 = np.sqrt(np.einsum("ij,ij->i", q, q)) + np.float32(1e-6)
            q /= radii
            k1 = np.sqrt(np.einsum("ij,ij->i", q, q)) + np.float32(1e-6)
            return k0 * (k0 - 1) / k1

        self.add(part, distance, blend, cut)

    def block(self, part, center, half, rounding, blend=0.02, axes=None, cut=False):
        center, half = np.float32(center), np.float32(half) - np.float32(rounding)
        axes = np.eye(3, dtype=np.float32) if axes is None else np.float32(axes)

        def distance(p):
            q = abs((p - center) @ axes.T) - half
            outside = np.maximum(q, 0)
            return np.sqrt(np.einsum("ij,ij->i", outside, outside)) + np.minimum(q.max(1), 0) - np.float32(rounding)

        self.add(part, distance, blend, cut)

    def skirt(self, part, top, bottom, top_radii, bottom_radii, blend=0.006, thick=None):
        """An upright piece of cloth. The radii are the widths to the side and to the front. It is closed, since legs come
        out of it; if the cloth is so many metres `thick`, its lower part is open below."""
        top, bottom, a, b = (np.float32(v) for v in (top, bottom, top_radii, bottom_radii))
        height = top[1] - bottom[1]

        def around(p):
            t = np.clip((top[1] - p[:, 1]) / height, 0, 1)[:, None]
            q = p - (top + (bottom - top) * t)
            radii = a + (b - a) * t
            return (np.hypot(q[:, 0] / radii[:, 0], q[:, 2] / radii[:, 1]) - 1) * radii.min(1)

        def below(p):
            return np.maximum(around(p) + thick, p[:, 1] - bottom[1] - 0.4 * height)

        def distance(p):
            solid = np.maximum(around(p), abs(p[:, 1] - (top[1] + bottom[1]) / 2) - height / 2)
            return np.maximum(solid, -below(p)) if thick else solid

        if thick:
            self.dark = lambda p: (below(p) < 0.004) & (p[:, 1] > bottom[1] + 0.004)
        self.hems.append(lambda p: np.hypot(around(p) + (thick or 0) / 2, p[:, 1] - bottom[1]))
        self.add(part, distance, blend)

    def distance(self, points):
        """Distances to the surface, negative inside."""
        p = np.array(points, np.float32)
        p[:, 0] = abs(p[:, 0])
        total = np.full(len(p), 9, np.float32)
        for _, shape, blend, cut in self.shapes:
            d = shape(p)
            if cut:
                h = np.maximum(blend - abs(total + d), 0) / blend
                total = np.maximum(total, -d) + h * h * blend * np.float32(0.25)
            else:
                h = np.maximum(blend - abs(total - d), 0) / blend
                total = np.minimum(total, d) - h * h * blend * np.float32(0.25)
        return np.maximum(total, -p[:, 1])  # soles are flat on the floor

    def part_distances(self, points):
        """For each part, how far its own shapes are."""
        p = np.array(points, np.float32)
        p[:, 0] = abs(p[:, 0])
        result = np.full((len(self.parts), len(p)), 9, np.float32)
        for index, shape, _, cut in self.shapes:
            if not cut:
                result[index] = np.minimum(result[index], shape(p))
        return dict(zip(self.parts, result))

    def hem(self, points):
        """Metres from the points to the nearest thin edge, at which the mesh must be fine."""
        return np.min([np.full(len(points), 9.0)] + [hem(points) for hem in self.hems], axis=0)

    def gradient(self, points, step=0.004):
        result = np.empty((len(points), 3), np.float32)
        for axis in range(3):
            offset = np.zeros(3, np.float32)
            offset[axis] = step
            result[:, axis] = self.distance(points + offset) - self.distance(points - offset)
        result[(points[:, 0] == 0), 0] = 0
        return result / np.maximum(np.linalg.norm(result, axis=1), 1e-9)[:, None]

    def project(self, points):
        """The places on the surface nearest to these points."""
        return points - self.distance(points)[:, None] * self.gradient(points)


def build(row, raised=None):
    """The field of one character and the joints it hangs on. `raised` poses the arms: it is the left one's rotation, and the
    place of its joint."""
    joints, s = skeleton.rest(**row)
    arm_turn = np.eye(3)
    if raised:
        arm_turn, place = raised
        joints = joints | {name: place + arm_turn @ (joints[name] - joints["ArmL"]) for name in joints if name[-1] == "L" and name.startswith(ARM_JOINTS)}
    field = Field()
    muscle, fat = row.get("muscle", 1.0), row.get("fat", 0.0)
    woman = row.get("woman", False)
    torso(field, joints, s, muscle, fat, woman, row, arm_turn)
    leg(field, joints, s, muscle, fat, woman, row)
    arm(field, joints, s, muscle, fat, row, arm_turn)
    hand(field, joints, s * skeleton.grip(**row), arm_turn)
    head(field, joints["Head"], s * row.get("head", 1.0), row, muscle)
    for name, shape in COSTUME.items():
        if name in row:
            shape(field, joints, s, muscle, row)
    return field, joints, s


def turned(yaw, pitch):
    """Axes of a shape turned outwards and tipped back."""
    a, b = np.radians(yaw), np.radians(pitch)
    side, up = np.array([np.cos(a), 0, -np.sin(a)]), np.array([0, 1, 0])
    front = np.cross(side, up)
    return np.array([side, up * np.cos(b) - front * np.sin(b), front * np.cos(b) + up * np.sin(b)])


def torso(field, j, s, m, fat, woman, row, arm_turn):
    wide = row.get("shoulders", 1.0)
    trunk = row.get("torso", 1.0)
    chest, spine, hips, neck = j["Chest"], j["Spine"], j["Hips"], j["Neck"]
    hip = row.get("hips", 1.0)

    def at(joint, x, y, z):
        return joint + np.array([x, y * trunk, z]) * s

    def on_arm(along, out, front):
        return j["ArmL"] + arm_turn @ (ARM * along + UP * out + THUMB * front) * s

    r = s * (0.75 + 0.25 * m)
    waist = (0.9 if woman else 1.0) * row.get("waist", 1.0)
    thicker = 0.12 * ((0.75 + 0.25 * m) * (0.88 + 0.12 * m) - 1)  # how much thicker the chest is than the average one
    behind = -0.6 * thicker
    field.egg("torso", at(chest, 0, 0.08, 0.4 * thicker), (0.143 * s * wide * (0.82 + 0.18 * m), 0.19 * s * trunk, 0.12 * r * (0.88 + 0.12 * m)), 0.04)
    field.egg("torso", at(spine, 0, 0.03, 0.008 + 0.03 * fat), ((0.128 + 0.045 * fat) * r * waist, 0.17 * s * trunk, (0.098 + 0.06 * fat) * r * waist), 0.06)
    if fat > 0.2:
        field.egg("torso", at(spine, 0, -0.005, 0.05 + 0.05 * fat), ((0.10 + 0.04 * fat) * s, 0.13 * s, (0.06 + 0.055 * fat) * s), 0.08)
    field.egg("torso", at(hips, 0, 0.0, 0.0), (0.138 * s * hip * (0.9 + 0.1 * m), 0.105 * s, 0.105 * r), 0.05)
    # Neck and its slopes
    field.cone("neck", at(neck, 0, -0.03, 0.0), j["Head"] + np.array([0, 0.035, 0.012]) * s, (0.048 if woman else 0.058) * s * (0.55 + 0.45 * m), (0.044 if woman else 0.056) * s * (0.7 + 0.3 * m), 0.04)
    field.cone("torso", at(neck, 0.025, 0.03, -0.025), at(j["ArmL"], -0.035, 0.02, -0.018), 0.038 * s * m, 0.028 * s * m, 0.05)
    # what joins the trunk to the arm, wherever the arm is
    field.cone("torso", at(chest, 0.085 * wide, 0.1, -0.01), j["ArmL"] + np.array([-0.01, 0, -0.004]) * s, 0.075 * r, 0.052 * r, 0.04)
    # Back: the broad muscles, the shoulder blades and two columns along the spine
    field.egg("torso", at(chest, 0.1 * wide, 0.06, -0.045 + behind / 2), (0.05 * r * wide * m ** 0.3, 0.15 * s * trunk, 0.065 * r * m ** 0.4), 0.08)
    field.cone("torso", at(neck, 0.02, 0.015, -0.03), at(chest, 0.035, 0.13, -0.075 + behind), 0.042 * r, 0.04 * r, 0.05)
    field.egg("torso", at(chest, 0.085 * wide, 0.155, -0.088 + behind), (0.05 * s * wide, 0.066 * s * trunk, 0.026 * s), 0.035, turned(-22, -12))
    field.cone("torso", at(chest, 0.035, 0.1, -0.087 + behind), at(spine, 0.032, -0.05, -0.075 + behind / 2), 0.032 * r, 0.03 * r, 0.016)
    # the back's muscle goes on to the arm, behind the armpit
    field.cone("torso", at(chest, 0.115 * wide, 0.06, -0.05), on_arm(0.05, -0.016, -0.024), 0.05 * r, 0.03 * r, 0.04)
    if woman:
        field.egg("torso", at(chest, 0.07, 0.1, 0.088), (0.066 * s, 0.06 * s, 0.052 * s), 0.03)
        field.egg("torso", at(chest, 0.09 * wide, 0.155, 0.06), (0.07 * s, 0.045 * s, 0.035 * s), 0.04)
    else:
        # Broad flat plates follow the ribs and reach to the shoulders.
        axes = turned(26, 16)
        soft = 0.016 + 0.02 * fat
        barrel = fat > 0.2
        if barrel:  # heavy bodies have them on one smooth barrel
            field.egg("torso", at(chest, 0, 0.06, 0.03), (0.145 * s * wide, 0.165 * s * trunk, (0.075 + 0.02 * m) * s), 0.06)
        field.egg("torso", at(chest, 0.078 * wide, 0.13, 0.077 + max(0.03 * barrel, 1.4 * thicker - 0.012)), (0.09 * s * wide, 0.066 * s, 0.034 * s * m ** 0.4), soft, axes)
        field.cone("torso", at(chest, 0.09 * wide, 0.155, 0.06), on_arm(0.04, -0.012, 0.028), 0.04 * r, 0.03 * r, 0.035)
    # Belly muscles: three pairs that show through on lean bodies
    if fat < 0.25:
        for k in range(0 if woman else 3):
            field.egg("torso", at(spine, 0.032, 0.085 - 0.062 * k, 0.082 * (0.8 + 0.2 * m) * waist + 0.005), (0.034 * s, 0.032 * s, 0.022 * r), 0.008)
        field.cone("torso", at(spine, 0.1 * waist, 0.07, 0.03), at(hips, 0.095 * hip, 0.07, 0.03), 0.032 * r, 0.036 * r, 0.03)
    # Glutes
    field.egg("hips", at(hips, 0.066 * hip, -0.045, -0.058), ((0.082 if woman else 0.076) * r * hip, 0.09 * s, (0.075 if woman else 0.068) * r), 0.025)


def leg(field, j, s, m, fat, woman, row):
    r = s * (0.7 + 0.3 * m) * (1 + 0.08 * fat)
    thigh, knee, ankle, toe = j["ThighL"], j["ShinL"], j["FootL"], j["ToeL"]
    # thighs below a kilt are thin, so that they don't come through the cloth
    big = row.get("hips", 1.0) ** 0.5 * (1.04 if woman else 1.0) * (0.66 if "kilt" in row else 1.0)

    def along(a, b, t, x, z):
        return a + (b - a) * t + np.array([x, 0, z]) * r

    field.cone("thigh", along(thigh, knee, 0.0, 0.0, 0.0), along(thigh, knee, 0.92, 0, 0), 0.085 * r * big, 0.052 * r, 0.05)
    # front of the thigh
    field.egg("thigh", along(thigh, knee, 0.42, 0.02, 0.03), (0.064 * r * big, 0.17 * s, 0.055 * r * big), 0.02)
    field.egg("thigh", along(thigh, knee, 0.78, -0.027, 0.024), (0.03 * r, 0.055 * s, 0.032 * r), 0.015)  # the drop above the knee
    # back of the thigh
    field.egg("thigh", along(thigh, knee, 0.5, 0.005, -0.038), (0.055 * r * big, 0.15 * s, 0.045 * r * big), 0.02)
    field.egg("shin", knee + np.array([0, 0.0, 0.022]) * r, (0.042 * r, 0.048 * r, 0.036 * r), 0.025)
    field.cone("shin", knee, along(knee, ankle, 0.95, 0, 0), 0.047 * r, 0.036 * r, 0.03)
    field.egg("shin", along(knee, ankle, 0.3, 0.012, -0.028), (0.042 * r, 0.105 * s, 0.042 * r), 0.02)  # calf, outer head
    field.egg("shin", along(knee, ankle, 0.33, -0.018, -0.022), (0.037 * r, 0.115 * s, 0.04 * r), 0.02)
    boot(field, knee, ankle, toe, s, r, row)


def boot(field, knee, ankle, toe, s, r, row):
    foot = s * row.get("legs", 1.0) * 1.06
    floor = np.array([ankle[0], 0, ankle[2]])

    def at(x, y, z):
        return floor + np.array([x, y, z]) * foot

    field.cone("foot", at(0, 0.09, 0.0), at(0, 0.05, -0.015), 0.043 * foot, 0.043 * foot, 0.03)
    field.cone("foot", at(0, 0.07, 0.02), at(0.005, 0.04, 0.12), 0.042 * foot, 0.034 * foot, 0.02)
    field.egg("foot", at(0.006, 0.032, 0.14), (0.047 * foot, 0.036 * foot, 0.062 * foot), 0.02)
    field.block("sole", at(0.004, 0.011, 0.068), (0.049 * foot, 0.013 * foot, 0.137 * foot), 0.012, 0.004)
    top = row.get("boots", {}).get("top", 0.0)
    if top:
        cuff = ankle + (knee - ankle) * top
        calf = 0.052 if top > 0.45 else 0.044
        field.cone("shin", ankle + (knee - ankle) * (top - 0.05), cuff, (calf + 0.01) * r, (calf + 0.012) * r, 0.008)
    if row.get("kneepads"):
        field.egg("kneepad", knee + np.array([0, 0.005, 0.014]) * r, (0.059 * r, 0.075 * r, 0.057 * r), 0.006)


def arm(field, j, s, m, fat, row, arm_turn):
    r = s * (0.62 + 0.38 * m) * (1 + 0.08 * fat)
    shoulder, elbow, wrist = j["ArmL"], j["ForearmL"], j["HandL"]
    axes = np.array([ARM, UP, THUMB]) @ arm_turn.T
    out_of_it, up, front_of_it = axes

    def along(a, b, t, out, front):
        return a + (b - a) * t + (up * out + front_of_it * front) * r

    # The shoulder's cap has three heads, which end in one tip
    for ahead, back, size in ((0.03, 0.004, 0.046), (0.0, 0.0, 0.052), (-0.032, 0.002, 0.046)):
        field.egg("arm", along(shoulder, elbow, 0.1, 0.024 - back, ahead), (0.104 * s, size * r, 0.038 * r), 0.018, axes)
    field.cone("arm", along(shoulder, elbow, 0.16, 0.03, 0), along(shoulder, elbow, 0.52, 0.018, 0), 0.034 * r, 0.018 * r, 0.03)
    field.cone("arm", shoulder, elbow, 0.046 * r, 0.036 * r, 0.045)
    field.egg("arm", along(shoulder, elbow, 0.55, 0.0, 0.021), (0.085 * s, 0.035 * r, 0.036 * r), 0.012, axes)  # biceps
    field.egg("arm", along(shoulder, elbow, 0.5, 0.008, -0.022), (0.1 * s, 0.037 * r, 0.036 * r), 0.012, axes)  # triceps
    field.cone("forearm", elbow, wrist, 0.038 * r, 0.029 * r, 0.02)
    field.egg("forearm", along(elbow, wrist, 0.27, 0.01, 0.01), (0.088 * s, 0.04 * r, 0.048 * r), 0.02, axes)
    tape = row.get("tape", {}).get("length", 0.0)
    if tape:
        field.cone("tape", elbow + (wrist - elbow) * (1 - tape), wrist - out_of_it * 0.004 * s, (0.031 + 0.014 * tape) * r, 0.0305 * r, 0.004)
    if row.get("elbowpads"):
        field.egg("elbowpad", elbow - front_of_it * 0.004 * r, (0.062 * r, 0.05 * r, 0.05 * r), 0.006, axes)


def hand(field, j, s, arm_turn):
    wrist = j["HandL"]
    axes = np.array([ARM, THUMB, PALM]) @ arm_turn.T

    def at(out, side, palm):
        return wrist + np.array([out, side, palm]) @ axes * s

    field.block("hand", at(0.05, 0.0, 0.0), (0.052 * s, 0.043 * s, 0.0165 * s), 0.015 * s, 0.02, axes)
    field.egg("hand", at(0.035, 0.03, 0.012), (0.034 * s, 0.018 * s, 0.018 * s), 0.015, axes)
    for k, length in enumerate((0.92, 1.0, 0.95, 0.78)):
        side = 0.032 - 0.0213 * k
        knuckle, middle, tip = at(0.092, side, 0.0), at(0.092 + 0.042 * length, side * 1.22, 0.006), at(0.092 + 0.084 * length, side * 1.42, 0.02)
        field.egg("hand", at(0.09, side, -0.0065), (0.0135 * s, 0.0092 * s, 0.0108 * s), 0.004, axes)  # a fist's knuckles
        field.cone("hand", knuckle, middle, 0.0108 * s, 0.0098 * s, 0.0015)
        field.cone("hand", middle, tip, 0.0098 * s, 0.0084 * s, 0.0015)
        field.ends.append(tip + (tip - middle) / np.linalg.norm(tip - middle) * 0.009 * s)
    field.cone("hand", at(0.03, 0.036, 0.01), at(0.066, 0.062, 0.018), 0.0155 * s, 0.013 * s, 0.012)
    field.cone("hand", at(0.066, 0.062, 0.018), at(0.098, 0.064, 0.021), 0.0128 * s, 0.0105 * s, 0.003)
    field.ends.append(at(0.1085, 0.0645, 0.022))


def head(field, joint, s, row, m):
    woman = row.get("woman", False)
    jaw = (0.88 if woman else 0.92 + 0.1 * m) * row.get("jaw", 1.0)
    masked = bool(row.get("mask"))

    def at(x, y, z):
        return joint + np.array([x, y, z]) * s

    def egg(part, center, radii, blend, axes=None, cut=False):
        field.egg(part, at(*center), np.array(radii) * s, blend, axes, cut)

    def cone(part, a, b, ra, rb, blend, cut=False):
        field.cone(part, at(*a), at(*b), ra * s, rb * s, blend, cut)

    egg("head", (0, 0.128, 0.0), (0.076, 0.088, 0.095), 0.02)
    egg("head", (0, 0.062, 0.034), (0.06 * jaw, 0.078, 0.06), 0.03)
    cone("head", (0.012 * jaw, 0.004, 0.073), (0.05 * jaw, 0.04, 0.012), 0.02 * jaw, 0.019 * jaw, 0.025)  # jawbone
    cone("head", (0.047, 0.082, 0.062), (0.064, 0.09, 0.02), 0.013, 0.012, 0.02)  # cheekbone
    if woman:  # softer cheeks
        egg("head", (0.036, 0.06, 0.058), (0.026, 0.03, 0.03), 0.03)
    egg("head", (0.0315, 0.101, 0.108), (0.021, 0.014, 0.026), 0.014, cut=True)  # eye socket
    cone("head", (0.01, 0.1235, 0.09), (0.05, 0.126, 0.072), 0.0095 if woman else 0.0125, 0.009 if woman else 0.011, 0.012)
    egg("head", (0.0315, 0.103, 0.0775), (0.0155, 0.0135, 0.0145), 0.002)  # eyeball
    cone("head", (0, 0.113, 0.092), (0, 0.073, 0.107 if woman else 0.112), 0.0075, 0.0105 if woman else 0.0135, 0.008)
    egg("head", (0.0115, 0.069, 0.1), (0.0085, 0.008, 0.011), 0.006)
    if not masked:
        egg("head", (0.0, 0.0435, 0.088), (0.026, 0.0065, 0.015), 0.005)
        egg("head", (0.0, 0.0335, 0.086), (0.022, 0.0075, 0.015), 0.005)
    tilt = np.array([[1, 0, 0.35], [0, 1, -0.25], [-0.35, 0.25, 1]]) / 1.09
    if not masked:
        egg("ear", (0.0825, 0.096, -0.006), (0.0105, 0.033, 0.021), 0.005, tilt)
        egg("ear", (0.094, 0.099, 0.002), (0.006, 0.019, 0.009), 0.004, tilt, cut=True)
    for name, styles in (("hair", HAIR), ("beard", BEARDS), ("hat", HATS), ("crest", CRESTS)):
        if name in row:
            styles[row[name]["style"]](egg, cone)
    if row.get("hat", {}).get("style") == "campaign":
        field.hems.append(lambda p: (np.hypot(np.hypot(p[:, 0], p[:, 2] - joint[2]) / s - BRIM[0], (p[:, 1] - joint[1]) / s - BRIM[1]) - BRIM[2]) * s)


def crop(egg, cone):
    egg("hair", (0, 0.142, -0.012), (0.081, 0.085, 0.094), 0.004)


def mohawk(egg, cone):
    for a, b in (((0, 0.2, 0.06), (0, 0.25, 0.03)), ((0, 0.21, 0.0), (0, 0.275, -0.02)), ((0, 0.19, -0.06), (0, 0.25, -0.09)),
                 ((0, 0.13, -0.09), (0, 0.16, -0.135)), ((0, 0.07, -0.08), (0, 0.08, -0.115))):
        cone("hair", a, b, 0.02, 0.011, 0.03)


def long_hair(egg, cone):
    egg("hair", (0, 0.147, -0.016), (0.086, 0.087, 0.098), 0.004)
    cone("hair", (0.062, 0.15, -0.035), (0.075, 0.0, -0.055), 0.034, 0.03, 0.02)
    cone("hair", (0.02, 0.12, -0.075), (0.035, -0.07, -0.095), 0.045, 0.028, 0.03)


def ponytail(egg, cone):
    egg("hair", (0, 0.145, -0.014), (0.0815, 0.086, 0.096), 0.004)
    cone("hair", (0, 0.2, -0.075), (0, 0.205, -0.125), 0.022, 0.026, 0.01)
    cone("hair", (0, 0.205, -0.125), (0, 0.1, -0.165), 0.028, 0.034, 0.02)
    cone("hair", (0, 0.1, -0.165), (0, -0.06, -0.15), 0.034, 0.01, 0.02)


def afro(egg, cone):
    egg("hair", (0, 0.175, -0.025), (0.135, 0.12, 0.13), 0.01)


def flat_top(egg, cone):
    egg("hair", (0, 0.145, -0.018), (0.079, 0.085, 0.092), 0.004)
    for z in np.linspace(0.052, -0.068, 6):
        cone("hair", (0, 0.19, z), (0.05, 0.19, z * 0.9), 0.034, 0.032, 0.012)
        cone("hair", (0, 0.236 + 0.1 * z, z), (0.054, 0.234 + 0.1 * z, z * 0.85), 0.03, 0.028, 0.012)


def braid(egg, cone):
    """Down to the waist, clear of the back."""
    egg("hair", (0, 0.147, -0.016), (0.084, 0.09, 0.099), 0.004)
    for a, b in (((0.0, 0.225, 0.03), (0.045, 0.205, 0.062)), ((0.045, 0.205, 0.062), (0.083, 0.135, 0.03)), ((0.083, 0.135, 0.03), (0.07, 0.09, -0.06))):
        cone("hair", a, b, 0.019, 0.021, 0.008)  # hair that is swept to both sides
    cone("hair", (0, 0.12, -0.09), (0, 0.08, -0.14), 0.032, 0.03, 0.02)
    line = np.array([(0, 0.06, -0.16), (0, -0.03, -0.195), (0, -0.14, -0.215), (0, -0.26, -0.22), (0, -0.38, -0.21), (0, -0.47, -0.2)])
    for k, t in enumerate(np.linspace(0, 5, 11)):
        i = min(int(t), 4)
        egg("braid", line[i] + (line[i + 1] - line[i]) * (t - i), (0.042 - 0.0012 * k, 0.036, 0.036 - 0.001 * k), 0.015)
    egg("braid", (0, -0.525, -0.195), (0.032, 0.055, 0.03), 0.015)


def comet(egg, cone):
    """A flame that stands up and leans back."""
    egg("hair", (0, 0.15, -0.02), (0.085, 0.088, 0.1), 0.004)
    for a, b, ra, rb in (((0.025, 0.2, 0.05), (0.035, 0.28, -0.02), 0.036, 0.068), ((0.035, 0.28, -0.02), (0.03, 0.36, -0.085), 0.068, 0.052),
                         ((0.03, 0.36, -0.085), (0, 0.46, -0.18), 0.052, 0.012),
                         ((0.07, 0.16, -0.05), (0.085, 0.22, -0.12), 0.045, 0.05), ((0.085, 0.22, -0.12), (0.07, 0.32, -0.23), 0.05, 0.013)):
        cone("hair", a, b, ra, rb, 0.03)


def beehive(egg, cone):
    """Piled up in rolls, twice as high as the face."""
    egg("hair", (0, 0.148, -0.016), (0.085, 0.088, 0.099), 0.004)
    for up, back, size in ((0.215, -0.012, 0.094), (0.268, -0.022, 0.09), (0.32, -0.032, 0.079), (0.366, -0.042, 0.063), (0.402, -0.05, 0.042)):
        egg("hair", (0, up, back), (size, 0.042, size), 0.022)


def topknot(egg, cone):
    """A knot with two long pins that spread like feelers."""
    egg("hair", (0, 0.145, -0.014), (0.0815, 0.086, 0.096), 0.004)
    egg("hair", (0, 0.255, -0.035), (0.042, 0.04, 0.042), 0.01)
    cone("hair", (0.01, 0.25, -0.03), (0.125, 0.385, 0.0), 0.015, 0.012, 0.006)
    egg("hair", (0.128, 0.392, 0.001), (0.021, 0.021, 0.021), 0.006)


def spikes(egg, cone):
    """A crest of thorns from the forehead to the neck."""
    egg("hair", (0, 0.14, -0.014), (0.0785, 0.083, 0.0915), 0.004)
    for turn in np.radians((42, 78, 114, 150, 184)):
        out = np.array([0, np.sin(turn), np.cos(turn)])
        cone("hair", np.array([0, 0.13, -0.01]) + out * 0.075, np.array([0, 0.13, -0.01]) + out * 0.235, 0.036, 0.009, 0.006)


def toque(egg, cone):
    cone("hat", (0, 0.185, -0.008), (0, 0.25, -0.012), 0.09, 0.086, 0.006)
    egg("hat", (0, 0.335, -0.015), (0.135, 0.075, 0.13), 0.03)
    egg("hat", (0.07, 0.32, 0.04), (0.06, 0.055, 0.06), 0.02)


BRIM = (0.161, 0.181, 0.02)  # the rolled edge of a wide brim: its distance from the head's axis, its height, and its thickness


def campaign(egg, cone):
    """A wide flat brim under a dented crown."""
    wide, high, thick = BRIM
    egg("hat", (0, high, 0.0), (wide, 0.034, wide), 0.004)
    turns = np.linspace(0, np.pi, 37)  # nothing thin sticks out beyond the rolled edge, or it would look frayed
    rim = np.stack([wide * np.sin(turns), np.full(37, high), wide * np.cos(turns)], 1)
    for a, b in zip(rim, rim[1:]):
        cone("hat", a, b, thick, thick, 0.008)
    cone("hat", (0, 0.19, -0.004), (0, 0.262, -0.006), 0.086, 0.066, 0.008)
    cone("hat", (0.05, 0.36, 0.05), (0.07, 0.24, 0.075), 0.03, 0.012, 0.02, cut=True)


def straw(egg, cone):
    """A worn cone hat with a frayed brim."""
    egg("hat", (0, 0.178, 0.0), (0.19, 0.024, 0.19), 0.004)
    for turn in np.linspace(0, np.pi, 12):
        out = np.array([np.sin(turn), 0, np.cos(turn)])
        cone("hat", out * 0.165 + (0, 0.178, 0), out * 0.232 + (0, 0.152 + 0.012 * np.sin(turn * 9), 0), 0.016, 0.006, 0.01)
    cone("hat", (0, 0.19, 0.0), (0, 0.29, -0.015), 0.09, 0.05, 0.01)
    cone("hat", (0, 0.29, -0.015), (0, 0.36, -0.085), 0.05, 0.012, 0.02)  # the hat's tip, which hangs down


def horns(egg, cone):
    """A helmet with horns."""
    egg("hat", (0, 0.178, -0.008), (0.094, 0.098, 0.108), 0.004)
    for a, b in (((0.0, 0.168, 0.1), (0.07, 0.165, 0.068)), ((0.07, 0.165, 0.068), (0.095, 0.155, -0.01)), ((0.095, 0.155, -0.01), (0.0, 0.14, -0.115))):
        cone("hat", a, b, 0.014, 0.014, 0.006)
    for a, b, ra, rb in (((0.08, 0.2, -0.005), (0.15, 0.215, 0.0), 0.03, 0.025), ((0.15, 0.215, 0.0), (0.192, 0.275, 0.01), 0.025, 0.017),
                         ((0.192, 0.275, 0.01), (0.186, 0.36, 0.03), 0.017, 0.004)):
        cone("horns", a, b, ra, rb, 0.012)


def captain(egg, cone):
    """A peaked cap with a wide flat top."""
    cone("hat", (0, 0.178, -0.006), (0, 0.215, -0.006), 0.09, 0.093, 0.004)
    egg("hat", (0, 0.252, -0.004), (0.136, 0.03, 0.136), 0.012)
    egg("hat", (0, 0.176, 0.078), (0.07, 0.011, 0.058), 0.004)


def bowler(egg, cone):
    egg("hat", (0, 0.18, 0.0), (0.142, 0.028, 0.156), 0.004)
    egg("hat", (0, 0.2, -0.006), (0.091, 0.095, 0.103), 0.004)


def fur_hat(egg, cone):
    egg("hat", (0, 0.205, -0.006), (0.1, 0.075, 0.112), 0.006)
    for a, b in (((0.0, 0.185, 0.088), (0.06, 0.18, 0.068)), ((0.06, 0.18, 0.068), (0.09, 0.165, 0.0)), ((0.09, 0.165, 0.0), (0.0, 0.15, -0.1))):
        cone("hat", a, b, 0.033, 0.033, 0.012)
    cone("hat", (0.092, 0.16, -0.004), (0.102, 0.05, 0.004), 0.03, 0.024, 0.015)


def wings(egg, cone):
    """Two blades that sweep back from the temples."""
    for out, up, back, length in ((0.086, 0.15, -0.075, 0.075), (0.084, 0.115, -0.075, 0.06)):
        axis = np.array([0.3, 0.42, -0.85]) / np.linalg.norm([0.3, 0.42, -0.85])
        side = np.cross(axis, (0, 1, 0)) / np.linalg.norm(np.cross(axis, (0, 1, 0)))
        egg("crest", (out, up, back), (length, 0.0135, 0.026), 0.008, np.array([axis, side, np.cross(axis, side)]))


def full_beard(egg, cone):
    cone("beard", (0.0, 0.006, 0.078), (0.054, 0.046, 0.018), 0.031, 0.025, 0.015)
    cone("beard", (0.054, 0.046, 0.018), (0.07, 0.095, 0.012), 0.024, 0.009, 0.01)
    cone("beard", (0, 0.0, 0.08), (0, -0.05, 0.088), 0.036, 0.02, 0.025)
    cone("beard", (0.004, 0.055, 0.1), (0.03, 0.035, 0.085), 0.0085, 0.008, 0.006)  # moustache


def goatee(egg, cone):
    cone("beard", (0, 0.016, 0.089), (0, -0.016, 0.09), 0.018, 0.014, 0.012)
    cone("beard", (0.004, 0.054, 0.099), (0.028, 0.03, 0.084), 0.0065, 0.007, 0.005)


def long_beard(egg, cone):
    full_beard(egg, cone)
    cone("beard", (0.01, 0.0, 0.08), (0, -0.12, 0.105), 0.045, 0.02, 0.03)


def moustache(egg, cone):
    """Waxed, with tips that point up."""
    cone("beard", (0.004, 0.054, 0.102), (0.034, 0.046, 0.092), 0.0105, 0.009, 0.006)
    cone("beard", (0.034, 0.046, 0.092), (0.062, 0.064, 0.082), 0.009, 0.004, 0.006)


def fork(egg, cone):
    """Two points down to the chest."""
    full_beard(egg, cone)
    cone("beard", (0.03, -0.005, 0.085), (0.068, -0.135, 0.12), 0.03, 0.011, 0.008)


def walrus(egg, cone):
    """A moustache like two brooms, which hang below the chin."""
    cone("beard", (0.008, 0.056, 0.105), (0.036, 0.04, 0.1), 0.019, 0.021, 0.008)
    cone("beard", (0.036, 0.04, 0.1), (0.052, -0.04, 0.088), 0.021, 0.007, 0.012)


HAIR = {"crop": crop, "mohawk": mohawk, "long": long_hair, "ponytail": ponytail, "afro": afro, "flat top": flat_top, "braid": braid, "comet": comet,
        "beehive": beehive, "topknot": topknot, "spikes": spikes}
BEARDS = {"full": full_beard, "goatee": goatee, "long": long_beard, "moustache": moustache, "fork": fork, "walrus": walrus}
HATS = {"toque": toque, "campaign": campaign, "bowler": bowler, "fur": fur_hat, "straw": straw, "horns": horns, "captain": captain}
CRESTS = {"wings": wings}


def pads(field, j, s, m, row):
    """Shoulder armour of three plates."""
    up, axes = np.array([0.766, 0.643, 0]), np.array([ARM, (0.766, 0.643, 0), THUMB])
    for along, out, size in ((-0.015, 0.055, 1.0), (0.045, 0.05, 0.88), (0.1, 0.038, 0.76)):
        field.egg("pads", j["ArmL"] + (ARM * along + up * out * (0.6 + 0.4 * m)) * s, (0.062 * s, 0.05 * s * size, 0.112 * s * size), 0.005, axes)
    field.cone("pads", j["ArmL"] + up * 0.09 * s, j["ArmL"] + (up * 0.175 - ARM * 0.01) * s, 0.03 * s, 0.008 * s, 0.02)


def collar(field, j, s, m, row):
    """Thick fur around the neck that hangs open over the chest."""
    neck, wide = j["Neck"], row.get("shoulders", 1.0)
    line = [(0, 0.03, -0.11), (0.09 * wide, 0.015, -0.075), (0.135 * wide, -0.01, -0.01), (0.11 * wide, -0.075, 0.085), (0.085 * wide, -0.2, 0.125)]
    for a, b in zip(line, line[1:]):
        field.cone("collar", neck + np.array(a) * s, neck + np.array(b) * s, 0.058 * s, 0.056 * s, 0.02)


def kilt(field, j, s, m, row):
    hips, knee, hip = j["Hips"], j["ShinL"], row.get("hips", 1.0)
    top, bottom = hips * (0, 1, 1) + np.array([0, 0.065, 0.0]) * s, np.array([0, knee[1] + 0.07 * s, hips[2] + 0.01 * s])
    r = s * (0.75 + 0.25 * m)
    field.skirt("kilt", top, bottom, (0.158 * r * hip, 0.128 * r), (0.222 * r * hip, 0.185 * r), thick=0.03 * s)


def flares(field, j, s, m, row):
    """Trouser legs that widen below the knee."""
    knee, ankle = j["ShinL"], j["FootL"]
    top, bottom = knee + (ankle - knee) * 0.12, ankle + np.array([0, -0.02, -0.005]) * s
    field.skirt("flares", top, bottom, (0.05 * s, 0.05 * s), (0.108 * s, 0.108 * s), 0.006)


def cuffs(field, j, s, m, row):
    """Fur around the tops of the boots."""
    knee, ankle = j["ShinL"], j["FootL"]
    middle = ankle + (knee - ankle) * row["boots"]["top"]
    field.egg("cuffs", middle, (0.088 * s * m ** 0.3, 0.05 * s, 0.092 * s * m ** 0.3), 0.01)


COSTUME = {"pads": pads, "collar": collar, "kilt": kilt, "flares": flares, "cuffs": cuffs}
