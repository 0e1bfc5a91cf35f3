"""Paints a figure: skin, face and garments, as colours for points of its rest pose. Every garment is a signed distance to
its hem (positive inside), so that hems stay crisp and trims follow them."""
import numpy as np

from pictures import paint
from skeleton import ARM

SOFT = 0.0016  # metres over which a hem fades


def inside(distance):
    return np.clip(0.5 + distance / SOFT, 0, 1)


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
    if "scalp" in row:
        paint(rgb, row["scalp"], surface.among("head") * np.clip((surface.face[:, 1] - 0.15) * 20, 0, 1) * 0.6)
    if "mask" in row:
        mask(rgb, surface, row["mask"])
    else:
        face(rgb, surface, row)
    for name, garment in GARMENTS.items():
        if name in row:
            garment(rgb, surface, row[name])
    if "hair" in row and "mask" not in row:
        paint(rgb, row["hair"]["color"], surface.among("head") * inside(surface.face[:, 1] - hairline(surface.face)))
    for name in ("hair", "beard", "hat", "crest", "pads", "collar", "kilt", "flares", "cuffs"):
        if name in row:
            where = surface.among(name, "braid") if name == "hair" else surface.among(name)
            paint(rgb, row[name]["color"], where)
            if "pattern" in row[name]:
                PATTERNS[row[name]["pattern"]](rgb, surface, row[name], where)
    for name in ("kneepad", "elbowpad"):
        if name + "s" in row:
            paint(rgb, row[name + "s"], surface.among(name))
    return rgb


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


def eyes(rgb, f, front, iris, lid="#2a1a16"):
    """The upper lid covers the top of the iris: a wide-open eye looks startled."""
    white = np.minimum(ellipse(f, 0.0315, 0.1015, 0.0152, 0.0072, 0.08), 0.1062 + 0.08 * (f[:, 0] - 0.0315) - f[:, 1])
    paint(rgb, lid, front * inside(np.minimum(ellipse(f, 0.0318, 0.1025, 0.0175, 0.0092, 0.08), f[:, 1] - 0.0965)))
    paint(rgb, "#efe9e0", front * inside(white))
    around = np.hypot(f[:, 0] - 0.0305, f[:, 1] - 0.1022)
    paint(rgb, iris, front * inside(np.minimum(white, 0.0062 - around)))
    paint(rgb, "#0c0a0a", front * inside(np.minimum(white, 0.0031 - around)))
    paint(rgb, "#ffffff", front * inside(np.minimum(white, 0.0013 - np.hypot(f[:, 0] - 0.0325, f[:, 1] - 0.1045))))


def face(rgb, surface, row):
    f = surface.face
    front = surface.among("head") * (f[:, 2] > 0.03)
    woman = row.get("woman", False)
    paint(rgb, "#8c3b30", front * 0.22 * np.clip(1 - np.hypot(f[:, 0] - 0.045, f[:, 1] - 0.075) / 0.03, 0, 1))  # cheeks
    paint(rgb, "#8c3b30", front * 0.25 * np.clip(1 - np.hypot(f[:, 0], f[:, 1] - 0.075) / 0.02, 0, 1))  # nose
    if "domino" in row:
        band_ = np.maximum(ellipse(f, 0.033, 0.106, 0.031, 0.0215, 0.3), stroke(f, (0.045, 0.115), (0.08, 0.15), 0.014, 0.002))
        paint(rgb, row["domino"], surface.among("head", "ear") * (f[:, 2] > 0.0) * inside(np.maximum(band_, 0.011 - abs(f[:, 1] - 0.107) - 0.3 * f[:, 0])))
    eyes(rgb, f, front, row.get("eyes", "#4a2f1b"))
    lips = np.maximum(ellipse(f, 0.0, 0.0445, 0.027, 0.0065, -0.08), ellipse(f, 0.0, 0.034, 0.022, 0.0075, 0.05))
    paint(rgb, row.get("lips", "#a34b43" if woman else "#9c5547"), front * inside(lips) * (0.9 if woman else 0.65))
    paint(rgb, "#40160f", front * inside(stroke(f, (0, 0.0395), (0.025, 0.0385), 0.0016, 0.001)) * 0.9)
    thick = 0.0034 if woman else 0.0056
    paint(rgb, row.get("brows", "#2b1a12"), front * inside(stroke(f, (0.013, 0.1205), (0.038, 0.1285), thick, thick * 0.8)))
    paint(rgb, row.get("brows", "#2b1a12"), front * inside(stroke(f, (0.038, 0.1285), (0.053, 0.122), thick * 0.8, thick * 0.4)))
    if "stubble" in row:
        paint(rgb, row["stubble"], surface.among("head") * 0.4 * np.clip((0.058 - f[:, 1]) * 60, 0, 1) * (f[:, 2] > -0.01))


def mask(rgb, surface, kit):
    """Covers head and neck; openings for eyes and mouth, with the face showing through."""
    f = surface.face
    head = surface.among("head", "ear")
    front = head * (f[:, 2] > 0.03)
    skin = rgb.copy()
    paint(rgb, kit["color"], head * 1.0)
    flame = np.maximum(stroke(f, (0.03, 0.135), (0.062, 0.2), 0.012, 0.001), stroke(f, (0.045, 0.11), (0.09, 0.155), 0.012, 0.002))
    paint(rgb, kit["accent"], head * inside(flame) * (f[:, 2] > -0.03))
    paint(rgb, kit["accent"], front * inside(stroke(f, (0, 0.14), (0, 0.22), 0.004, 0.014)))
    eye, mouth = ellipse(f, 0.033, 0.104, 0.025, 0.0155, 0.25), ellipse(f, 0, 0.037, 0.03, 0.0155)
    opening = np.maximum(eye, mouth)
    paint(rgb, kit["trim"], front * inside(opening + 0.0055))
    rgb += (skin - rgb) * (front * inside(opening))[:, None]
    eyes(rgb, f, front, kit.get("eyes", "#3a2415"))
    paint(rgb, "#6a2a22", front * inside(ellipse(f, 0, 0.038, 0.02, 0.005)))
    paint(rgb, "#f3efe8", front * inside(ellipse(f, 0, 0.0385, 0.015, 0.0022)))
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
    collar = np.hypot(surface.x, surface.z - surface.j["Neck"][2]) - 0.078 * s * (0.6 + 0.4 * surface.row.get("muscle", 1))
    collar = np.where(surface.y > surface.j["Neck"][1] - 0.05 * s, collar, 1)
    cloth = np.minimum(np.minimum(body, collar), legs_down_to(surface, kit.get("leg", 0)))
    where = np.maximum(surface.trunk(), surface.among("neck"))
    paint(rgb, kit["color"], where * inside(cloth))
    paint(rgb, kit["trim"], where * band(cloth, 0.011 * s))


def top(rgb, surface, kit):
    """A sleeveless top; `hem` 0 ends under the chest, 1 at the waist. `sleeves` is the share of the arm covered."""
    s, chest = surface.s, surface.j["Chest"][1]
    hem = surface.y - (chest + 0.045 * s - kit.get("hem", 0) * (chest - surface.j["Hips"][1]))
    neckline = np.hypot(surface.x, (surface.y - surface.j["Neck"][1]) * 0.9) - kit.get("neck", 0.1) * s
    sleeve = kit.get("sleeves", 0) * np.linalg.norm(surface.j["HandL"] - surface.j["ArmL"]) - surface.arm
    arms = surface.among("arm", "forearm", "elbowpad")
    cloth = np.minimum(np.minimum(hem, neckline), np.where(arms, sleeve, 1))
    if not kit.get("sleeves"):
        cloth = np.minimum(cloth, 0.125 * s * surface.row.get("shoulders", 1) - surface.x + 0.35 * np.maximum(chest + 0.06 * s - surface.y, 0) * 4)
    where = surface.among("torso", "hips", "neck", "arm", "forearm")
    paint(rgb, kit["color"], where * inside(cloth))
    if "trim" in kit:
        paint(rgb, kit["trim"], where * band(cloth, 0.009))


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
    paint(rgb, "#000000", leg * inside(0.02 * surface.s - surface.y) * 0.35)  # soles are darker leather


def tape(rgb, surface, kit):
    paint(rgb, kit["color"], surface.among("tape") * 1.0)
    length = surface.arm * 1000 % 14
    paint(rgb, "#8f897c", surface.among("tape") * (length < 2) * 0.35)


def gloves(rgb, surface, kit):
    """Fingerless: they end at the knuckles."""
    wrist = np.linalg.norm(surface.j["HandL"] - surface.j["ArmL"])
    paint(rgb, kit["color"], surface.among("hand") * inside(wrist + 0.1 * surface.s - surface.arm))


def braces(rgb, surface, kit):
    """Two straps from the waist over the shoulders."""
    line = 0.085 * surface.s * surface.row.get("shoulders", 1)
    strap = 0.015 * surface.s - abs(surface.x - line)
    paint(rgb, kit["color"], surface.among("torso", "neck") * inside(np.minimum(strap, surface.y - surface.j["Hips"][1])))


def belt(rgb, surface, kit):
    middle = surface.j["Hips"][1] + 0.055 * surface.s
    height = abs(surface.y - middle)
    trunk = surface.among("torso", "hips", "kilt")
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
        paint(rgb, kit["trim"], amount * (value / surface.s % size < 0.026) * 0.55)
        paint(rgb, kit["accent"], amount * (abs(value / surface.s % size - 0.058) < 0.0035) * 0.9)


def fur(rgb, surface, kit, amount):
    """Tufts, darker between them."""
    p = surface.p / surface.s
    tufts = np.sin(p[:, 0] * 95 + 2 * np.sin(p[:, 1] * 60)) * np.sin(p[:, 1] * 70 + 2 * np.sin(p[:, 2] * 80)) * np.sin(p[:, 2] * 90)
    paint(rgb, kit["trim"], amount * np.clip(0.35 + tufts * 1.2, 0, 1) * 0.7)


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
    paint(rgb, kit["trim"], amount * (0.5 + 0.5 * np.sin(surface.face[:, 0] * 420 + 3 * np.sin(surface.face[:, 1] * 40))) * 0.35)


PATTERNS = {"wings": wings, "stripe": stripe, "bolts": bolts, "checks": checks, "plaid": plaid, "fur": fur, "stars": stars, "flame": flame, "strands": strands}
GARMENTS = {"tights": tights, "trunks": trunks, "singlet": singlet, "top": top, "boots": boots, "tape": tape, "gloves": gloves, "braces": braces, "belt": belt}
