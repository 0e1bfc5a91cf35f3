"""Paints a figure: skin, face and garments, as colours for points of its rest pose. Every garment is a signed distance to
its hem (positive inside), so that hems stay crisp and trims follow them."""
import numpy as np

from pictures import paint
from skeleton import ARM, PALM, THUMB, grip

SOFT, FINE = 0.003, 0.0014  # metres over which a hem and a line of the face fade


def inside(distance):
    return np.clip(0.5 + distance / SOFT, 0, 1)


def fine(distance):
    return np.clip(0.5 + distance / FINE, 0, 1)


def band(distance, width):
    """A trim just inside a hem."""
    return inside(np.minimum(distance, width - distance))


class Surface:
    """Points of the skin in the coordinates that garments are cut by, all symmetric but `side` (+1 left, -1 right)."""

    def __init__(self, points, parts, joints, scale, row):
        self.p, self.j, self.s, self.row, self.parts = points, joints, scale, row, parts
        self.x, self.y, self.z = abs(points[:, 0]), points[:, 1], points[:, 2]
        self.side = np.sign(points[:, 0])
        left = np.stack([self.x, self.y, self.z], 1)
        self.arm = (left - joints["ArmL"]) @ ARM  # metres from the shoulder along the arm
        self.face = (left - joints["Head"]) / (scale * row.get("head", 1.0))
        self.lips = self.face  # where these points are while the mouth that is painted opens the jaw
        hand = (left - joints["HandL"]) / (scale * grip(**row))
        self.hand = np.stack([hand @ ARM, hand @ THUMB, hand @ PALM], 1)  # towards fingers, thumb and palm

    def among(self, *names):
        """How far a point belongs to any of these parts, 0 or 1 but for a soft border."""
        far = np.full(len(self.p), 9.0)
        these = np.min([far] + [d for name, d in self.parts.items() if name in names], axis=0)
        others = np.min([far] + [d for name, d in self.parts.items() if name not in names], axis=0)
        return inside((others - these) / 2)

    def trunk(self):
        return self.among("torso", "hips", "thigh", "shin", "foot", "sole", "kneepad")


def colors(surface, row):
    rgb = np.zeros_like(surface.p)
    paint(rgb, row["skin"], np.ones(len(rgb)))
    skin(rgb, surface, row)
    bare = rgb.copy()
    if "scalp" in row:
        paint(rgb, row["scalp"], surface.among("head") * np.clip((surface.face[:, 1] - 0.15) * 20, 0, 1) * 0.6)
    if "mask" in row:
        mask(rgb, surface, row["mask"])
    else:
        face(rgb, surface, row)
    for name, garment in GARMENTS.items():
        if name in row:
            garment(rgb, surface, row[name])
    folds(rgb, surface, (rgb != bare).any(1) & (surface.among("shin", "foot", "sole", "hand", "tape", "head", "ear") < 0.5))
    fingers(rgb, surface)
    for name in ("hair", "beard", "hat", "crest", "pads", "collar", "kilt", "flares", "cuffs"):
        if name in row:
            where = hairy(surface) if name == "hair" else kilted(surface) if name == "kilt" else surface.among(name)
            paint(rgb, row[name]["color"], where)
            if name == "kilt":
                where = below_kilt(rgb, surface, row[name], where)
            if "pattern" in row[name]:
                PATTERNS[row[name]["pattern"]](rgb, surface, row[name], where)
            if "badge" in row[name]:
                paint(rgb, row[name]["badge"], where * (surface.face[:, 2] > 0) * fine(0.017 - np.hypot(surface.face[:, 0], (surface.face[:, 1] - 0.225) * 0.75)))
                paint(rgb, "#2f2a20", where * (surface.face[:, 1] < 0.207) * (surface.face[:, 1] > 0.194) * (np.hypot(surface.face[:, 0], surface.face[:, 2]) < 0.105))
    if "open" in MOUTHS[row.get("mouth", "PLAIN")] and row.get("beard", {}).get("style") not in (None, "moustache", "walrus"):
        speak(rgb, surface, surface.among("head", "beard") * (surface.face[:, 2] > 0.03), row)  # a beard parts with the lips
    paint(rgb, "#e8dcc0", surface.among("horns") * np.clip(1.1 - (surface.face[:, 1] - 0.2) * 4, 0, 1))
    for name in ("kneepad", "elbowpad"):
        if name + "s" in row:
            paint(rgb, row[name + "s"], surface.among(name))
    # White parts are darkened to leave room for light, and lower parts so that the eye goes up to the face.
    rise = np.clip(surface.y / surface.j["Chest"][1], 0, 1)[:, None]
    return rgb * (1 - 0.22 * rgb ** 3) * (0.84 + 0.16 * rise)


def hairy(surface):
    """Hair, and the scalp that it covers. Both meet without a seam."""
    scalp = 0 if "mask" in surface.row else surface.among("head") * inside(surface.face[:, 1] - hairline(surface.face))
    return np.minimum(surface.among("hair", "braid") + scalp, 1)


def kilted(surface):
    """A kilt, also where the body touches it from inside and would show through as a stain."""
    waist = surface.j["Hips"][1] + 0.075 * surface.s
    near = inside(0.02 * surface.s - surface.parts["kilt"])
    return np.maximum(surface.among("kilt"), near * inside(waist - surface.y))


def below_kilt(rgb, surface, kit, where):
    """Legs are in the shade of a kilt, and dark where they meet its inside. Returns where the cloth has its pattern: not at its hem,
    which is too thin for it."""
    hem, top = surface.j["ShinL"][1] + 0.07 * surface.s, surface.j["Hips"][1] + 0.065 * surface.s
    shade = surface.among("thigh", "shin", "hips") * np.clip((surface.y - hem - 0.08 * (top - hem)) / (0.14 * (top - hem)), 0, 1)
    paint(rgb, kit["color"], shade)
    paint(rgb, kit["trim"], shade * 0.6)
    return where * inside(surface.y - hem - 0.02 * surface.s)


def skin(rgb, surface, row):
    """Skin is never of one colour: it is blotched, tanned on top, pale where it is covered, and redder where it is thin. Also what a
    bare chest shows."""
    left = np.stack([surface.x, surface.y, surface.z], 1)
    body, p = 1 - surface.among("head", "ear"), surface.p / surface.s
    rgb *= 1 - body[:, None] * (0.02, 0.07, 0.12)  # the ring's lamps are white and bright
    for size, color, amount in ((17, "#a8401f", 0.11), (41, "#7a2a1c", 0.08), (29, "#ffe0b0", 0.05)):
        paint(rgb, color, amount * (0.3 + 0.7 * body) * np.clip(0.15 + blotches(p, size), 0, 1))
    outside = np.clip((surface.j["ArmL"][1] - surface.y) / (0.3 * surface.s), 0, 1)  # the sun shines on shoulders and arms
    paint(rgb, "#8a4a26", body * 0.13 * (1 - outside) + 0.1 * surface.among("forearm"))
    for joint, size in (("ForearmL", 0.05), ("ShinL", 0.06), ("FingersL", 0.035), ("ArmL", 0.09)):
        near = np.linalg.norm(left - surface.j[joint], axis=1) / (size * surface.s)
        paint(rgb, "#8a2f22", 0.2 * np.exp(-near ** 2))
    furrows(rgb, left - surface.j["ArmL"], surface, row)
    torso, s, chest = surface.among("torso") * (surface.z > 0), surface.s, surface.j["Chest"][1]
    if not row.get("woman"):
        spot = np.hypot(surface.x - 0.098 * s * row.get("shoulders", 1), surface.y - chest - 0.088 * s) / s
        paint(rgb, "#6b2f22", torso * 0.55 * np.clip((0.0165 - spot) / 0.004, 0, 1))
    navel = np.hypot(surface.x * 1.5, surface.y - surface.j["Spine"][1] + 0.012 * s) / s
    paint(rgb, "#4a1d14", torso * 0.6 * np.clip((0.012 - navel) / 0.006, 0, 1))


def furrows(rgb, away, surface, row):
    """Soft furrows between the heads of the shoulder's muscle, and between the muscles in front of the upper arm and behind it."""
    along = away @ ARM / np.linalg.norm(surface.j["ForearmL"] - surface.j["ArmL"])
    around = np.arctan2(away @ THUMB, away @ np.array([-ARM[1], ARM[0], 0]))
    heads = sum(np.exp(-((around - side * np.clip(0.62 - 1.2 * along, 0, 1)) / 0.13) ** 2) for side in (-1, 1)) * np.clip(along / 0.1 + 0.6, 0, 1) * np.clip((0.5 - along) / 0.1, 0, 1)
    below = np.exp(-((around - 0.1) / 0.16) ** 2) * np.clip((along - 0.45) / 0.1, 0, 1) * np.clip((0.95 - along) / 0.15, 0, 1)
    strength = np.clip(row.get("muscle", 1) - 0.55, 0.25, 0.8) * (0.35 if row.get("woman") else 0.5)
    paint(rgb, "#5e2a1a", surface.among("arm") * strength * np.minimum(heads + below, 1))
    s, chest = surface.s, surface.j["Chest"][1]  # and between both halves of the chest and of the back
    low, high = np.where(surface.z > 0, chest + 0.05 * s, surface.j["Hips"][1] + 0.09 * s), np.where(surface.z > 0, chest + 0.19 * s, surface.j["Neck"][1] - 0.03 * s)
    middle = np.where(surface.z > 0, 1, 0.45) * np.exp(-(surface.x / (0.015 * s)) ** 2) * np.clip((surface.y - low) / (0.04 * s), 0, 1) * np.clip((high - surface.y) / (0.04 * s), 0, 1)
    paint(rgb, "#5e2a1a", surface.among("torso") * strength * middle)


def blotches(p, size):
    """Soft irregular spots, from -1 to 1; `size` is how many fit into a metre, more or less."""
    bent = p + 0.35 / size * np.sin(p[:, [1, 2, 0]] * size * 2.3 + (0.5, 1.7, 2.9))
    return np.sin(bent @ (1.0, 0.6, 0.3) * size * 2) * np.sin(bent @ (-0.4, 1.0, 0.5) * size * 2 + 1) + 0.5 * np.sin(bent @ (0.5, -0.3, 1.0) * size * 3)


def folds(rgb, surface, cloth):
    """Creases where cloth is bent: around the waist, knees and elbows."""
    s, j = surface.s, surface.j
    around = np.sin(surface.x * 38 / s + surface.z * 25 / s)
    for height, size, strength in ((j["ThighL"][1] - 0.03 * s, 0.05, 0.13), (j["ShinL"][1], 0.06, 0.16), (j["Spine"][1] - 0.04 * s, 0.06, 0.05)):
        away = (surface.y - height) / (size * s)
        wave = np.sin(away * 7 + 2.2 * around)
        rgb *= 1 + (cloth * strength * np.exp(-away ** 2) * np.where(wave < 0, 1.4, 0.6) * wave)[:, None]


def fingers(rgb, surface):
    """Dark lines where the fingers part, and creases over the joints: enough for a fist to read as one."""
    out, side, palm = surface.hand.T
    hand = surface.among("hand") * (side < 0.046)
    for k in range(3):
        between = 0.0021 - abs(side - 0.0213 + 0.0213 * k)
        paint(rgb, "#5a2216", hand * 0.3 * np.clip(0.5 + between / 0.0025, 0, 1) * np.clip((out - 0.09) / 0.008, 0, 1) * np.clip((0.112 - out) / 0.008, 0, 1))
    for joint in (0.094, 0.133):
        paint(rgb, "#6a2e20", hand * (palm < 0.004) * 0.2 * np.clip(1.2 - abs(out - joint) / 0.003, 0, 1))


def hairline(f):
    """How high the hair begins: over the forehead, down past the temples, to the nape."""
    return np.interp(f[:, 2], (-0.07, -0.03, -0.005, 0.02, 0.05, 0.085), (0.015, 0.05, 0.115, 0.12, 0.148, 0.17)) + 0.1 * np.maximum(0.02 - f[:, 0], 0)


def ellipse(f, x, y, rx, ry, tilt=0.0):
    """Signed distance, about right near the edge, to an upright ellipse on the face (head units)."""
    dx, dy = f[:, 0] - x, f[:, 1] - y - tilt * (f[:, 0] - x)
    return (1 - np.hypot(dx / rx, dy / ry)) * min(rx, ry)


def stroke(f, a, b, ra, rb):
    d = np.subtract(b, a)
    t = np.clip(((f[:, 0] - a[0]) * d[0] + (f[:, 1] - a[1]) * d[1]) / (d @ d), 0, 1)
    return ra + t * (rb - ra) - np.hypot(f[:, 0] - a[0] - t * d[0], f[:, 1] - a[1] - t * d[1])


# Heights of the brows' inner and outer ends and of the mouth's corners, how far the mouth is open, and how much higher
# the left brow is.
MOODS = {"stern": (-0.001, 0.0, -0.003, 0.0, 0.0), "fierce": (-0.004, 0.004, -0.004, 0.0042, 0.0), "merry": (0.003, 0.0, 0.006, 0.0048, 0.0),
         "proud": (0.0, 0.002, 0.0025, 0.0, 0.0), "sly": (-0.001, 0.001, 0.004, 0.0, 0.006), "cold": (-0.003, -0.002, -0.001, 0.0, 0.0)}

# What a figure's eyes can do. brows: their inner and outer ends, against the mood; lid, under: heights of the lids' edges;
# gaze: where the pupils look, to the figure's left and up; apart: how far they drift apart. Shut eyes are a line.
EYES = {
    **{f"{name}{side}": look | dict(gaze=(far, 0)) for name, look in (
        ("PLAIN", dict()),
        ("FIERCE", dict(brows=(-0.0078, 0.0045), lid=0.1046, under=0.0972, frown=1.0)),
        ("BRIGHT", dict(brows=(0.006, 0.0065), lid=0.1094, under=0.0968)),
    ) for side, far in (("", 0), ("_LEFT", 0.0062), ("_RIGHT", -0.0062))},
    "SQUEEZED": dict(brows=(-0.0062, -0.004), shut=0.1008, frown=1.0, crows=True),
    "SHUT": dict(brows=(0.0015, 0.0), shut=0.0968),
    "DAZED": dict(brows=(0.0065, -0.002), lid=0.1035, gaze=(0.0, 0.0012), apart=0.005),
}
# What a figure's mouth can do. open: half the height of the opening, wide: half its width; corners: their height. jaw:
# degrees by which it opens the jaw, as in src/fight/presentation/LivingFace.cpp.
MOUTHS = {
    "PLAIN": dict(), "PANTING": dict(jaw=5, open=0.0052, wide=0.0165, corners=-0.002, teeth="upper"),
    "GRITTED": dict(jaw=2, open=0.0078, wide=0.0305, corners=-0.0025, teeth="both"),
    "SCREAMING": dict(jaw=11, open=0.0092, wide=0.0215, corners=-0.002, teeth="upper"),
    "GRINNING": dict(jaw=8, open=0.0082, wide=0.0315, corners=0.0085, teeth="upper"),
    "SLACK": dict(jaw=10, open=0.0062, wide=0.0125, corners=-0.003, teeth=None),
    "SAD": dict(corners=-0.0085),
    "PRESSED": dict(corners=-0.004, thin=True),
}


def eyes(rgb, f, front, iris, side, lid="#2a1a16", lashes=False, look={}):
    """The upper lid covers the top of the iris: a wide-open eye looks startled."""
    # the hollow around the eye
    paint(rgb, "#5a2418", front * 0.45 * np.clip(ellipse(f, 0.032, 0.103, 0.023, 0.0145, 0.1) / 0.005, 0, 1))
    if "shut" in look:
        low = look["shut"]
        edge = np.maximum(stroke(f, (0.0155, low + 0.0026), (0.0315, low), 0.0014, 0.0021), stroke(f, (0.0315, low), (0.0495, low + 0.0036), 0.0021, 0.0013))
        if look.get("crows"):
            for end in (0.0015, 0.0085):
                edge = np.maximum(edge, stroke(f, (0.0485, low + 0.0036), (0.0575, low + end), 0.0012, 0.0006))
        paint(rgb, lid, front * fine(edge))
        if lashes:
            paint(rgb, lid, front * fine(stroke(f, (0.046, low + 0.002), (0.056, low - 0.0015), 0.0022, 0.0007)))
        return
    top, bottom = look.get("lid", 0.1068) + 0.1 * (f[:, 0] - 0.0315), look.get("under", 0.0)
    high = max(look.get("lid", 0) - 0.1068, 0)
    white = np.minimum(np.minimum(ellipse(f, 0.0318, 0.1015 + high / 2, 0.0165, 0.0082 + high / 2, 0.1), top - f[:, 1]), f[:, 1] - bottom)
    rim = np.minimum(ellipse(f, 0.0322, 0.1028 + high / 2, 0.0192, 0.0106 + high / 2, 0.1), f[:, 1] - max(0.0965, bottom - 0.0014))
    paint(rgb, lid, front * fine(np.minimum(rim, top + 0.0042 - f[:, 1]) if "lid" in look else rim))
    if lashes:
        paint(rgb, lid, front * fine(stroke(f, (0.044, 0.106), (0.0555, 0.1125), 0.003, 0.0008)))
    paint(rgb, "#f4efe6", front * fine(white))
    paint(rgb, "#9a8f8c", front * 0.6 * fine(white) * np.clip((f[:, 1] - look.get("lid", 0.1068) + 0.0043) / 0.004, 0, 1))  # the lid's shadow
    across, up = look.get("gaze", (0, 0))
    across = across * side + look.get("apart", 0)
    around = np.hypot(f[:, 0] - 0.0305 - across, f[:, 1] - 0.1018 - up)
    paint(rgb, "#1a100c", front * fine(np.minimum(white, 0.0071 - around)))
    paint(rgb, iris, front * fine(np.minimum(white, 0.0060 - around)))
    paint(rgb, "#ffffff", front * 0.25 * fine(np.minimum(white, 0.0056 - around)) * np.clip((0.1 - f[:, 1]) / 0.003, 0, 1))
    paint(rgb, "#0c0a0a", front * fine(np.minimum(white, 0.0031 - around)))
    paint(rgb, "#ffffff", front * fine(np.minimum(white, 0.0016 - np.hypot(f[:, 0] - 0.0328 - across, f[:, 1] - 0.1042 - up))))


def mouth(rgb, f, front, color, strength, corners, opened):
    bend = corners * (f[:, 0] / 0.026) ** 2
    bent = np.stack([f[:, 0], f[:, 1] - bend], 1)
    lips = np.maximum(ellipse(bent, 0.0, 0.0445 + opened * 0.5, 0.0275, 0.0068 + opened * 0.5, -0.08),
                      ellipse(bent, 0.0, 0.0335 - opened * 0.5, 0.0225, 0.0078 + opened * 0.5, 0.05))
    paint(rgb, color, front * fine(lips) * strength)
    paint(rgb, "#ffffff", front * 0.14 * np.clip(ellipse(bent, 0.0, 0.032 - opened, 0.012, 0.003) / 0.002, 0, 1))
    paint(rgb, "#35100b", front * fine(stroke(bent, (0, 0.0393), (0.0275, 0.0385), 0.0018, 0.001)))
    if opened:
        paint(rgb, "#35100b", front * fine(ellipse(bent, 0, 0.0388, 0.0235, opened)))
        paint(rgb, "#f2ece0", front * fine(np.minimum(ellipse(bent, 0, 0.0392, 0.0215, opened - 0.0008), bent[:, 1] - 0.0372)))


def opening(look):
    """The height of an open mouth's middle, and half the height of the opening. The lower lip goes down with the jaw."""
    drop = 0.09 * np.sin(np.radians(look["jaw"]))
    return 0.0388 - drop / 2, look["open"] + drop / 2


def open_mouth(rgb, lips, front, color, strength, look):
    """A dark opening with clean teeth."""
    (middle, high), wide = opening(look), look["wide"]
    bent = np.stack([lips[:, 0], lips[:, 1] - look["corners"] * (lips[:, 0] / 0.026) ** 2], 1)
    paint(rgb, color, front * fine(ellipse(bent, 0, middle, wide + 0.0038, high + 0.0046)) * strength)
    paint(rgb, "#2a0f0c", front * fine(ellipse(bent, 0, middle, wide + 0.0009, high + 0.0009)))
    inner = ellipse(bent, 0, middle, wide, high)
    if look["teeth"] == "both":
        paint(rgb, "#ece4d4", front * fine(np.minimum(inner - 0.0012, abs(bent[:, 1] - middle) - 0.0005)))
        gaps = abs((bent[:, 0] * 1000) % 7 - 3.5) / 1000
        paint(rgb, "#8a7a6c", front * 0.45 * fine(np.minimum(inner - 0.0012, 0.0004 - gaps)))
        return
    # the tongue hardly shows in the dark, or it would look as if it hung out
    paint(rgb, "#5e201b", front * fine(np.minimum(inner - 0.0012, ellipse(bent, 0, middle - high, wide * 0.7, high * 0.7))))
    if look["teeth"]:
        row = bent[:, 1] - middle - high * (0.3 + 0.25 * (bent[:, 0] / wide) ** 2)
        paint(rgb, "#ece4d4", front * fine(np.minimum(ellipse(bent, 0, middle, wide * 0.88, high - 0.001), row)))


def speak(rgb, surface, front, row):
    """The mouth as the row says; a plain one is that of the mood."""
    look, woman = MOUTHS[row.get("mouth", "PLAIN")], row.get("woman", False)
    color, strength = row.get("lips", "#a34b43" if woman else "#9c5547"), 0.95 if woman else 0.7
    if "open" in look:
        open_mouth(rgb, surface.lips, front, color, strength, look)
    else:
        corners, opened = (look["corners"], 0) if look else MOODS[row.get("mood", "stern")][2:4]
        mouth(rgb, surface.face, front, color, strength, corners, opened)


def face(rgb, surface, row):
    f = surface.face
    front = surface.among("head") * (f[:, 2] > 0.03)
    woman = row.get("woman", False)
    inner, outer, _, _, raised = MOODS[row.get("mood", "stern")]
    look = EYES[row.get("look", "PLAIN")]
    if "brows" in look:
        inner, outer, raised = inner * 0.4 + look["brows"][0], outer * 0.4 + look["brows"][1], raised * 0.4
    paint(rgb, "#a03a2c", front * 0.3 * np.clip(1 - np.hypot(f[:, 0] - 0.045, f[:, 1] - 0.075) / 0.032, 0, 1))  # cheeks
    paint(rgb, "#a03a2c", front * 0.34 * np.clip(1 - np.hypot(f[:, 0], f[:, 1] - 0.075) / 0.022, 0, 1))  # nose
    if "domino" in row:
        band_ = np.maximum(ellipse(f, 0.033, 0.106, 0.031, 0.0215, 0.3), stroke(f, (0.045, 0.115), (0.08, 0.15), 0.014, 0.002))
        paint(rgb, row["domino"], surface.among("head", "ear") * (f[:, 2] > 0.0) * fine(np.maximum(band_, 0.011 - abs(f[:, 1] - 0.107) - 0.3 * f[:, 0])))
    eyes(rgb, f, front, row.get("eyes", "#4a2f1b"), surface.side, lashes=woman, look=look)
    if "frown" in look:  # folds between the brows
        paint(rgb, "#5a2418", front * 0.75 * fine(stroke(f, (0.0045, 0.1155), (0.0062, 0.1275), 0.0011, 0.0006)))
    speak(rgb, surface, front, row)
    thick = 0.0036 if woman else 0.0062
    lift = raised * (surface.side > 0)
    for a, b, ra, rb in (((0.0125, 0.1195 + inner), (0.038, 0.1285 + outer), thick, thick * 0.85), ((0.038, 0.1285 + outer), (0.0545, 0.1215 + outer), thick * 0.85, thick * 0.3)):
        paint(rgb, row.get("brows", "#2b1a12"), front * fine(stroke(np.stack([f[:, 0], f[:, 1] - lift], 1), a, b, ra, rb)))
    if "glasses" in row:
        rims = np.maximum(0.0019 - abs(ellipse(f, 0.0325, 0.1, 0.0215, 0.0175)), stroke(f, (0, 0.106), (0.012, 0.104), 0.0018, 0.0018))
        paint(rgb, "#ffffff", front * 0.16 * fine(ellipse(f, 0.0325, 0.1, 0.0215, 0.0175)))
        paint(rgb, row["glasses"], surface.among("head") * (f[:, 2] > 0) * fine(np.maximum(rims, stroke(f, (0.053, 0.104), (0.09, 0.108), 0.0019, 0.0019))))
    if "stubble" in row:
        paint(rgb, row["stubble"], surface.among("head") * 0.4 * np.clip((0.058 - f[:, 1]) * 60, 0, 1) * (f[:, 2] > -0.01))
    if "scar" in row:
        paint(rgb, row["scar"], front * 0.75 * (surface.side < 0) * fine(stroke(f, (0.036, 0.139), (0.046, 0.07), 0.0016, 0.0012)))
    if "freckles" in row:
        dots = np.sin(f[:, 0] * 900 + 3 * np.sin(f[:, 1] * 500)) * np.sin(f[:, 1] * 800 + 2 * np.sin(f[:, 0] * 600))
        paint(rgb, row["freckles"], front * 0.5 * np.clip((dots - 0.45) * 4, 0, 1) * np.clip(1.3 - np.hypot((f[:, 0] - 0.03) / 0.03, (f[:, 1] - 0.08) / 0.015), 0, 1))


def mask(rgb, surface, kit):
    """Covers head and neck; openings for eyes and mouth, with the face showing through."""
    f = surface.face
    head = surface.among("head", "ear")
    front = head * (f[:, 2] > 0.03)
    skin = rgb.copy()
    paint(rgb, kit["color"], head * 1.0)
    flame = np.maximum(stroke(f, (0.03, 0.135), (0.062, 0.2), 0.012, 0.001), stroke(f, (0.045, 0.11), (0.09, 0.155), 0.012, 0.002))
    paint(rgb, kit["accent"], head * fine(flame) * (f[:, 2] > -0.03))
    paint(rgb, kit["accent"], front * fine(stroke(f, (0, 0.14), (0, 0.22), 0.004, 0.014)))
    look, speaks = EYES[surface.row.get("look", "PLAIN")], MOUTHS[surface.row.get("mouth", "PLAIN")]
    eye = ellipse(f, 0.033, 0.104, 0.025, 0.0155, 0.25)
    if "brows" in look:  # a mask has no brows, so its openings take their shape
        inner, outer = look["brows"]
        eye = np.minimum(eye, 0.1165 + inner + (0.006 + outer - inner) * (f[:, 0] - 0.0125) / 0.035 - f[:, 1])
    middle, high = opening(speaks) if "open" in speaks else (0.037, 0.0)
    bare = np.maximum(eye, ellipse(surface.lips, 0, middle, 0.03, max(0.0155, high + 0.0065)))
    paint(rgb, kit["trim"], front * fine(bare + 0.0055))
    rgb += (skin - rgb) * (front * fine(bare))[:, None]
    eyes(rgb, f, front, kit.get("eyes", "#3a2415"), surface.side, look=look)
    if "open" in speaks:
        open_mouth(rgb, surface.lips, front, "#6a2a22", 0.8, speaks)
    else:
        bent = np.stack([f[:, 0], f[:, 1] - speaks.get("corners", 0) * (f[:, 0] / 0.026) ** 2], 1)
        paint(rgb, "#6a2a22", front * fine(ellipse(bent, 0, 0.038, 0.02, 0.005)))
        paint(rgb, "#f3efe8", front * fine(ellipse(bent, 0, 0.0385, 0.015, 0.0022)))
    seam = surface.y - (surface.j["Neck"][1] + 0.035 * surface.s)
    paint(rgb, kit["color"], surface.among("neck") * inside(seam))
    paint(rgb, kit["trim"], surface.among("neck") * band(seam, 0.009))


def waistline(surface):
    return surface.j["Hips"][1] + 0.055 * surface.s + 0.02 * np.clip(-surface.z / 0.1, -1, 1) - surface.y


def legs_down_to(surface, share):
    """Signed distance to a hem around the thighs: `share` 0 is a brief's high cut, 1 the knee, 2 the ankle."""
    hip, knee, foot = surface.j["ThighL"][1], surface.j["ShinL"][1], surface.j["FootL"][1]
    if share <= 0:
        return surface.y - (hip - 0.11 * surface.s + 0.85 * np.maximum(surface.x - 0.03 * surface.s, 0))
    hem = hip + (knee - hip) * share if share < 1 else knee + (foot - knee) * (share - 1)
    return surface.y - hem


def lower(rgb, surface, kit, share):
    trunk = surface.trunk()
    hem, waist = legs_down_to(surface, share), waistline(surface)
    cloth = np.minimum(hem, waist)
    cast_shadow(rgb, trunk, cloth, surface.s)
    paint(rgb, kit["color"], trunk * inside(cloth))
    if kit.get("pattern"):
        PATTERNS[kit["pattern"]](rgb, surface, kit, trunk * inside(cloth))
    if "trim" in kit:
        paint(rgb, kit["trim"], trunk * inside(np.minimum(band(waist, 0.022) - 0.5, hem)) if "belt" not in surface.row else 0 * trunk)
        paint(rgb, kit["trim"], trunk * inside(np.minimum(np.minimum(hem, 0.012 - hem), waist)))


def trunks(rgb, surface, kit):
    lower(rgb, surface, kit, kit.get("leg", 0))


def tights(rgb, surface, kit):
    lower(rgb, surface, kit, 2)


def singlet(rgb, surface, kit):
    """Trunks that run up into two straps."""
    s, chest = surface.s, surface.j["Chest"][1]
    wide = surface.row.get("shoulders", 1.0)
    inner, outer, round_ = 0.066 * s * wide, 0.112 * s * wide, 0.09 * s

    def opening(middle, radius, bottom):
        """A U with its arc at the bottom."""
        return np.hypot(surface.x - middle, np.minimum(surface.y - bottom - radius, 0)) - radius

    body = np.minimum(opening(0, inner, chest + kit.get("neckline", 0.03) * s), opening(outer + round_, round_, chest - 0.03 * s))
    body = np.where(surface.x > outer + round_, np.minimum(body, chest - 0.03 * s - surface.y), body)
    cloth = np.minimum(np.minimum(body, outside_neck(surface)), legs_down_to(surface, kit.get("leg", 0)))
    where = np.maximum(surface.trunk(), surface.among("neck"))
    cast_shadow(rgb, where, cloth, s)
    paint(rgb, kit["color"], where * inside(cloth))
    paint(rgb, kit["trim"], where * band(cloth, 0.011 * s))


def neck_radius(surface):
    return 0.078 * surface.s * (0.6 + 0.4 * surface.row.get("muscle", 1))


def outside_neck(surface):
    """Signed distance to a hem around the foot of the neck."""
    neck = surface.j["Neck"]
    collar = np.hypot(surface.x, surface.z - neck[2]) - neck_radius(surface)
    return np.where(surface.y > neck[1] - 0.05 * surface.s, collar, 1)


def top(rgb, surface, kit):
    """A sleeveless top; `hem` 0 ends under the chest, 1 at the waist. `sleeves` is the share of the arm covered."""
    s, chest = surface.s, surface.j["Chest"][1]
    hem = surface.y - (chest + 0.045 * s - kit.get("hem", 0) * (chest - surface.j["Hips"][1]))
    neckline = np.hypot(surface.x, (surface.y - surface.j["Neck"][1]) * 0.9) - kit.get("neck", 0.1) * s
    if "buttons" in kit:  # a jacket is only open in front
        neckline = np.minimum(np.where(surface.z > surface.j["Neck"][2], neckline, 1), outside_neck(surface))
    # the neckline leaves throat and nape bare, but not the shoulders beside them
    neckline = np.minimum(neckline, np.maximum(surface.j["Neck"][1] + 0.045 * s - surface.y, surface.x - neck_radius(surface)))
    sleeve = kit.get("sleeves", 0) * np.linalg.norm(surface.j["HandL"] - surface.j["ArmL"]) - surface.arm
    arms = surface.among("arm", "forearm", "elbowpad")
    cloth = np.minimum(np.minimum(hem, neckline), np.where(arms, sleeve, 1))
    if not kit.get("sleeves"):
        cloth = np.minimum(cloth, 0.125 * s * surface.row.get("shoulders", 1) - surface.x + 0.35 * np.maximum(chest + 0.06 * s - surface.y, 0) * 4)
    where = surface.among("torso", "hips", "neck", "arm", "forearm")
    cast_shadow(rgb, where, cloth, s)
    paint(rgb, kit["color"], where * inside(cloth))
    if "trim" in kit:
        paint(rgb, kit["trim"], where * band(cloth, 0.009))
    if "buttons" in kit:  # two rows of buttons, below the edge of a jacket that closes at the side
        front = where * (surface.z > 0) * inside(cloth - 0.02)
        row_ = (surface.y - chest) / (0.075 * s)
        dots = np.hypot(surface.x - 0.055 * s, (row_ - np.round(row_)) * 0.075 * s)
        paint(rgb, "#8d8a84", front * (surface.side > 0) * 0.8 * inside(0.0022 - abs(surface.x - 0.082 * s)))
        paint(rgb, "#77736c", front * inside(0.0125 * s - dots))
        paint(rgb, kit["buttons"], front * inside(0.0098 * s - dots))


def boots(rgb, surface, kit):
    ankle, knee = surface.j["FootL"][1], surface.j["ShinL"][1]
    leg = surface.among("shin", "foot", "sole")
    top = ankle + (knee - ankle) * kit["top"] - surface.y
    paint(rgb, kit["color"], leg * inside(top))
    paint(rgb, kit["trim"], leg * band(top, 0.02))
    front = (surface.z > surface.j["FootL"][2]) & (surface.z < surface.j["ToeL"][2] - 0.01)
    middle = abs(surface.x - surface.j["FootL"][0])
    laces = np.minimum(0.017 - middle, 0.0028 - abs((surface.y * 1000 % 24) / 1000 - 0.012))
    paint(rgb, kit["trim"], leg * front * inside(np.minimum(laces, top - 0.03)) * (surface.y > 0.085 * surface.s))
    welt = 0.021 * surface.s - surface.y
    paint(rgb, "#17181d", leg * inside(welt) * 0.92)  # soles are dark rubber
    paint(rgb, kit["trim"], leg * band(welt, 0.0045) * 0.6)
    cap = surface.z - surface.j["ToeL"][2] - 0.012 * surface.s
    paint(rgb, "#000000", leg * inside(np.minimum(0.0022 - abs(cap), -welt)) * 0.35)  # the toe cap's seam
    paint(rgb, "#000000", leg * inside(np.minimum(0.002 - abs(surface.z - surface.j["FootL"][2] + 0.012 * surface.s), np.minimum(top, -welt))) * 0.22)


def tape(rgb, surface, kit):
    elbow, wrist = (np.linalg.norm(surface.j[joint] - surface.j["ArmL"]) for joint in ("ForearmL", "HandL"))
    wound = np.minimum(surface.arm - wrist + kit["length"] * (wrist - elbow), wrist - 0.002 * surface.s - surface.arm)
    where = surface.among("tape", "forearm") * inside(wound)  # also where muscles press from inside
    paint(rgb, kit["color"], where)
    length = surface.arm * 1000 % 14
    paint(rgb, "#8f897c", where * (length < 2) * 0.35)


def gloves(rgb, surface, kit):
    """Fingerless: they end at the knuckles."""
    wrist = np.linalg.norm(surface.j["HandL"] - surface.j["ArmL"])
    paint(rgb, kit["color"], surface.among("hand") * inside(wrist + 0.1 * surface.s - surface.arm))


def braces(rgb, surface, kit):
    """Two straps from the waist over the shoulders, with seams, and with clips at the waist and on the chest."""
    s, line = surface.s, 0.085 * surface.s * surface.row.get("shoulders", 1)
    across, above = abs(surface.x - line), surface.y - surface.j["Hips"][1]
    trunk = surface.among("torso", "neck")
    strap = np.minimum(0.0185 * s - across, above)
    cast_shadow(rgb, trunk, strap, s)
    paint(rgb, kit["color"], trunk * inside(strap))
    paint(rgb, "#ffffff", trunk * inside(strap) * 0.16 * np.clip(1 - across / (0.011 * s), 0, 1))  # its middle stands out
    paint(rgb, "#000000", trunk * inside(np.minimum(strap - 0.0035 * s, 0.0055 * s - strap)) * 0.35)
    for height in (0.095, surface.j["Chest"][1] / s - surface.j["Hips"][1] / s + 0.07):
        clip = np.minimum(0.023 * s - across, 0.014 * s - abs(above - height * s)) * (surface.z > 0)
        paint(rgb, "#3c352a", trunk * (surface.z > 0) * inside(clip))
        paint(rgb, "#d9c48a", trunk * (surface.z > 0) * inside(clip - 0.003 * s))


def cast_shadow(rgb, where, cloth, s):
    """Darkens the skin beside a hem, so that cloth lies on it instead of looking painted."""
    paint(rgb, "#2a0f0a", where * 0.5 * np.clip(1 + cloth / (0.013 * s), 0, 1) * (cloth < SOFT))


def belt(rgb, surface, kit):
    middle = surface.j["Hips"][1] + 0.055 * surface.s
    height = abs(surface.y - middle)
    trunk = surface.among("torso", "hips", "thigh", "kilt")
    paint(rgb, kit["color"], trunk * inside(0.024 * surface.s - height))
    front = surface.z > 0
    plate = 0.052 * surface.s - np.hypot(surface.x, height * 1.25)
    paint(rgb, kit["plate"], trunk * front * inside(plate))
    paint(rgb, "#6d4a12", trunk * front * band(plate - 0.007, 0.004))


def wings(rgb, surface, kit, amount):
    """Feathers down the outer thigh."""
    out = surface.x - surface.j["ThighL"][0]
    for k in range(4):
        start = surface.j["ThighL"][1] - (0.02 + 0.085 * k) * surface.s
        blade = 0.02 * surface.s - abs(surface.y - start + 0.9 * (out - 0.06 * surface.s)) - 0.25 * abs(surface.z)
        paint(rgb, kit["trim"], amount * inside(np.minimum(blade, out - 0.005)))


def stripe(rgb, surface, kit, amount):
    """A stripe down the outside of each leg."""
    paint(rgb, kit["trim"], amount * inside(np.minimum(0.02 * surface.s - abs(surface.z), surface.x - surface.j["ThighL"][0])))


def bolts(rgb, surface, kit, amount):
    """A zigzag down the front of each leg."""
    swing = abs((surface.y / surface.s * 7) % 2 - 1) - 0.5
    x = surface.x - surface.j["ThighL"][0] - swing * 0.06
    paint(rgb, kit["trim"], amount * (surface.z > 0) * inside(0.011 - abs(x)))


def checks(rgb, surface, kit, amount):
    """Small squares, as cooks wear them."""
    size = 0.03 * surface.s
    rows, columns = np.floor(surface.y / size) % 2, np.floor((surface.x - surface.j["ThighL"][0] + np.where(surface.z > 0, 0, 0.5 * size)) / size) % 2
    paint(rgb, kit["trim"], amount * (rows == columns))


def plaid(rgb, surface, kit, amount):
    """Crossing stripes, thin ones between broad ones."""
    around = np.arctan2(surface.x, surface.z) * 0.24
    for value, size in ((surface.y, 0.09), (around, 0.105)):
        place = value / surface.s % size
        for color, middle, half, strength in ((kit["trim"], 0.013, 0.013, 0.55), (kit["accent"], 0.058, 0.0035, 0.9)):
            paint(rgb, color, amount * strength * np.clip(0.5 + (half - abs(place - middle)) / 0.005, 0, 1))


def fur(rgb, surface, kit, amount):
    """Tufts, darker between them."""
    p = surface.p / surface.s
    tufts = np.sin(p[:, 0] * 95 + 2 * np.sin(p[:, 1] * 60)) * np.sin(p[:, 1] * 70 + 2 * np.sin(p[:, 2] * 80)) * np.sin(p[:, 2] * 90)
    paint(rgb, kit["trim"], amount * np.clip(0.35 + tufts * 1.2, 0, 1) * 0.7)


def stone(rgb, surface, kit, amount):
    """Broken rock: flat patches in several greys, with dark flecks."""
    p = surface.p / surface.s
    patches = np.sin(p[:, 0] * 61 + 4 * np.sin(p[:, 1] * 37)) + np.sin(p[:, 2] * 53 + 4 * np.sin(p[:, 0] * 41))
    flecks = np.sin(p[:, 0] * 310 + 2 * np.sin(p[:, 2] * 170)) * np.sin(p[:, 1] * 290 + 2 * np.sin(p[:, 0] * 190)) * np.sin(p[:, 2] * 270)
    paint(rgb, kit["trim"], amount * np.round(np.clip(patches / 4 + 0.5, 0, 1) * 3) / 3 * 0.6)
    paint(rgb, "#1d1f24", amount * np.clip((flecks - 0.25) * 5, 0, 1) * 0.7)


def stars(rgb, surface, kit, amount):
    """Scattered four-pointed stars."""
    cell = 0.085 * surface.s
    u, v = surface.y / cell, (np.arctan2(surface.x - surface.j["ThighL"][0], surface.z) * 0.11 * surface.s) / cell
    u = u + 0.5 * (np.floor(v) % 2)
    du, dv = abs(u % 1 - 0.5), abs(v % 1 - 0.5)
    paint(rgb, kit["trim"], amount * inside((0.3 - (du ** 0.6 + dv ** 0.6) ** (1 / 0.6) * 0.62) * cell))


def flame(rgb, surface, kit, amount):
    """The colour turns into the trim's towards the back."""
    paint(rgb, kit["trim"], amount * np.clip((-surface.face[:, 2] - 0.02) / 0.24, 0, 1))


def strands(rgb, surface, kit, amount):
    """Hair that is combed back on the skull and hangs down below it, in locks of light and dark strands."""
    x, y, z = surface.face.T
    across = np.where(y > 0.07, np.arctan2(x, y - 0.07), np.pi / 2 + np.arctan2(-z, x))
    along = np.where(y > 0.07, z, y)
    waves = [np.sin(across * often + bend * np.sin(along * 30 + across * 3)) for often, bend in ((23, 1.2), (61, 1.0), (118, 0.8))]
    light = 0.45 * waves[0] + 0.35 * waves[1] + 0.2 * waves[2]
    paint(rgb, kit["trim"], amount * np.clip(0.22 + light * 0.9, 0, 0.75))
    paint(rgb, "#000000", amount * np.clip(-0.12 - light, 0, 1) * 0.5)


def curls(rgb, surface, kit, amount):
    """Small locks in all directions, light on top and dark between them."""
    p = surface.face
    wave = sum(np.sin(p @ np.array(way) * 230 + 2.6 * np.sin(p @ np.array(other) * 95)) for way, other in
               (((1, 0.3, 0.2), (0, 1, 0.4)), ((-0.2, 1, 0.3), (1, 0, -0.5)), ((0.3, -0.2, 1), (0.6, 0.7, 0))))
    paint(rgb, kit["trim"], amount * np.clip(0.2 + wave * 0.45, 0, 1) * 0.55)


PATTERNS = {"curls": curls, "wings": wings, "stripe": stripe, "bolts": bolts, "checks": checks, "plaid": plaid, "fur": fur, "stone": stone, "stars": stars, "flame": flame, "strands": strands}
GARMENTS = {"tights": tights, "trunks": trunks, "singlet": singlet, "top": top, "boots": boots, "tape": tape, "gloves": gloves, "braces": braces, "belt": belt}
