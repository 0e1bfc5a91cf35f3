"""Objects in the ring and in hands: a chair, a table, a ladder, and the prizes above the ring. Run (no Blender needed):
  python3 tools/art/props.py   ->  content/props/Chair.glb, Table.glb, Table/Clip_1.glb ...
An object for a hand has its origin in the fist: y leaves the fist beside the thumb, z points along the arm."""
import os

import numpy as np

from gltf import Writer
from motion import RATE, ease
from raising import HIGH, LIES, SECONDS, SEIZED, THICK, lifted, stood
from shapes import Shapes
from strips import clips_of
from turns import about, quaternions, turn, unit

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/props/")
STEEL, DARK, SEAT, WOOD, EDGE = "#aab2bc", "#4c525c", "#c4202c", "#c89a5e", "#6d4a26"


def chair():
    """Folded flat. One fist holds the end of one leg, the other fist that of the other, which is the place OtherHand."""
    s = Shapes()
    low, high, wide = -0.1, 0.7, 0.4
    for x, inner in ((0, 0.035), (wide, wide - 0.035)):
        s.tube((x, low, 0), (x, high, 0), 0.014, STEEL, sides=6, caps=True)
        s.tube((inner, low, 0.03), (inner, high - 0.28, 0.03), 0.012, STEEL, sides=6, caps=True)
    for y, z in ((0.06, 0), (high, 0), (low + 0.04, 0.03)):
        s.tube((0, y, z), (wide, y, z), 0.014, STEEL, sides=6)
    s.box((wide / 2, high - 0.11, 0), (wide, 0.2, 0.022), SEAT)
    s.box((wide / 2, 0.28, 0.035), (wide - 0.06, 0.34, 0.03), SEAT)
    s.box((wide / 2, 0.28, 0.018), (wide - 0.05, 0.35, 0.012), DARK)
    return {"Chair": (None, (0, 0, 0), s), "OtherHand": ("Chair", (wide, 0, 0), None), "FarEnd": ("Chair", (wide / 2, high, 0), None)}


TABLE, LONG, DEEP = 0.72, 1.7, 0.8  # height of a table, and the size of its top
# where the splinters break off, and their length
CHIPS = [(-0.3, 0.2, 0.24), (0.1, -0.3, 0.2), (0.25, 0.1, 0.28), (-0.1, 0.35, 0.16), (-0.5, -0.2, 0.2), (0.45, -0.1, 0.14)]


def table():
    """Two halves that meet in the middle, each with its legs, and the splinters that will break off."""
    parts = {"Table": (None, (0, 0, 0), None)}
    for name, side in (("Left", 1), ("Right", -1)):
        top, legs = Shapes(), Shapes()
        top.box((side * LONG / 4, 0, 0), (LONG / 2, 0.03, DEEP), WOOD, bottom=EDGE)
        for z in (-1, 1):
            legs.tube((0, 0, z * (DEEP / 2 - 0.08)), (0, 0.08 - TABLE, z * (DEEP / 2 - 0.08)), 0.016, STEEL, sides=6)
        legs.tube((0, -0.45, -DEEP / 2 + 0.08), (0, -0.45, DEEP / 2 - 0.08), 0.012, STEEL, sides=6)
        parts[name] = ("Table", (0, TABLE, 0), top)
        parts[name + "Legs"] = (name, (side * (LONG / 2 - 0.06), -0.03, 0), legs)
    for k, (x, z, long) in enumerate(CHIPS):
        chip = Shapes()
        chip.box((0, 0, 0), (long, 0.02, 0.06), WOOD)
        parts[f"Chip{k}"] = ("Table", (x, TABLE - 0.01, z), chip)
    return parts


STEP = 0.3  # metres between rungs


def ladder():
    """One side is for climbing; the other one leans towards the middle of the ring. Hands hold it between SideFoot and
    SideTop."""
    climbed, leaning, top = Shapes(), Shapes(), Shapes()
    for side in (-1, 1):
        climbed.tube((side * 0.2, HIGH, 0), (side * 0.25, 0, -0.03), 0.022, STEEL, sides=6)
        leaning.tube((side * 0.2, 0, 0), (side * 0.25, -HIGH * 1.05, 0), 0.018, STEEL, sides=6)
    for rung in range(1, 7):
        climbed.box((0, rung * STEP, 0), (0.46, 0.03, 0.09), DARK)
        leaning.box((0, rung * STEP - HIGH, 0), (0.46, 0.02, 0.03), STEEL)
    top.box((0, 0.02, 0.03), (0.46, 0.05, 0.18), SEAT)
    return {"Ladder": (None, (0, 0, 0), climbed), "Leaning": ("Ladder", (0, HIGH, 0.05), leaning), "Top": ("Ladder", (0, HIGH, 0), top),
            "SideFoot": ("Ladder", (0.25, 0, -0.03), None), "SideTop": ("Ladder", (0.2, HIGH, 0), None)}


WOMENS = ("#cdd3e6", "#4f5a80")  # leather of the women's belt, and its edge and back
GOLD, GLOW, STRAP, HANGS = "#d9a520", "#f7dc6b", "#1b1b22", 3.7  # colours of a belt; HANGS: metres above the mat
OLD, ENAMEL = "#a87a1c", "#8c1420"  # the hollows and the middle of a belt's plates


def prize(cable=0.0):
    """A golden case with a handle."""
    s = Shapes()
    s.tube((0, 0.02, -0.09), (0, 0.02, 0.09), 0.014, DARK, sides=6, caps=True)
    for z in (-0.09, 0.09):
        s.tube((0, 0.02, z), (0, -0.06, z), 0.012, DARK, sides=6)
    s.box((0, -0.2, 0), (0.13, 0.28, 0.44), GOLD)
    s.box((0, -0.2, 0), (0.15, 0.03, 0.46), GLOW)
    for z in (-0.13, 0.13):
        s.box((0, -0.1, z), (0.16, 0.05, 0.04), GLOW)
    if cable:
        s.tube((0, 0.02, 0), (0, cable, 0), 0.008, DARK, sides=5)
    return s


def belt(leather=STRAP, edge=DARK):
    """A champion's belt: leather with a golden shield in the middle and a round plate on each side."""
    s = Shapes()

    # A belt hangs limp beyond the hands: how steeply it falls, and where that leads.
    steps = np.linspace(0, 0.7, 141)
    falls = np.radians(6 + 70 * np.clip((steps - 0.3) / 0.16, 0, 1))
    along, down = (np.concatenate([[0], np.cumsum(way(falls[:-1]) * steps[1])]) for way in (np.cos, np.sin))

    def bent(x, y, z):
        """Its ends hang down, and lean back."""
        far = abs(x)
        fall = np.interp(far, steps, falls) * np.clip(far / 0.1, 0, 1)
        return np.sign(x) * (np.interp(far, steps, along) + 0.9 * y * np.sin(fall)), y * np.cos(fall) - np.interp(far, steps, down), z - 0.25 * far * far

    def plate(outline, front, color, middle=0.0):
        """Metal doesn't bend: it lies on the leather as steep as that is at the plate's middle."""
        fall = np.sign(middle) * np.interp(abs(middle), steps, falls) * np.clip(abs(middle) / 0.1, 0, 1)
        place = np.array(bent(middle, 0, 0))

        def ring(size, z):
            return [place + (x * size * np.cos(fall) + y * size * np.sin(fall), y * size * np.cos(fall) - x * size * np.sin(fall), z) for x, y in outline]

        # From the outside in: a slope, the rim, a hollow with rays, and a raised middle. Each part takes light differently.
        levels = ((1.0, 0.0), (0.95, front), (0.86, front + 0.01), (0.77, front - 0.002), (0.54, front - 0.002), (0.46, front + 0.01), (0.34, front + 0.014))
        shades = ((EDGE, EDGE), (GOLD, GOLD), (GOLD, GOLD), (OLD, EDGE), (GOLD, GOLD), (color, color))
        for (size, depth), (inner, high), shade in zip(levels, levels[1:], shades):
            outside, inside = ring(size, -depth), ring(inner, -high)
            for k in range(len(outline)):
                after = (k + 1) % len(outline)
                s.face([outside[after], outside[k], inside[k], inside[after]], shade[k % 2])
        s.face(ring(levels[-1][0], -levels[-1][1])[::-1], color)
        s.face(ring(1.0, -front + 0.002), EDGE)  # the leather hides the middle of its back

    edges, tip = np.linspace(-0.52, 0.52, 41), 0.07
    high = 0.062 * np.sqrt(1 - np.clip((np.abs(edges) - 0.52 + tip) / tip, 0, 0.97) ** 2)  # the ends are round
    for left, right, low, far in zip(edges, edges[1:], high, high[1:]):
        for z, shade, size in ((-0.006, edge, 1.0), (-0.008, leather, 0.82), (0.006, edge, 1.0)):
            corners = [(left, -low * size), (right, -far * size), (right, far * size), (left, low * size)]
            s.face([bent(x, y, z) for x, y in corners][::-1 if z < 0 else 1], shade)
    around = np.linspace(0, 2 * np.pi, 12, endpoint=False)
    for side in (-1, 1):
        for middle, radius in ((0.25, 0.068), (0.39, 0.05)):
            plate([(radius * np.cos(a), radius * np.sin(a)) for a in around], 0.016, ENAMEL, side * middle)
    shield = np.array([(0.115, 0.1), (0, 0.118), (-0.115, 0.1), (-0.14, 0), (-0.095, -0.088), (0, -0.13), (0.095, -0.088), (0.14, 0)])
    plate([start + (end - start) * part for start, end in zip(shield, np.roll(shield, -1, 0)) for part in (0, 0.25, 0.5, 0.75)], 0.024, ENAMEL)
    s.ball((0, 0, -0.036), (0.06, 0.06, 0.03), GOLD, sides=10, rings=6)
    return s


WIRE, AWAY = "#7f8794", 3.62  # the fence's colour, and its distance from the ring's middle


def cage(height, roof=False, trim=STEEL, panels=()):
    """Around the ring, except on the camera's side. Panels stand at its foot, in turn. The game hides single walls."""
    parts = {"Cage": (None, (0, 0, 0), Shapes() if roof else None)}
    for name, middle, (x2, z2) in (("BackWall", (0, 0, AWAY), (AWAY, 0)), ("RightWall", (-AWAY, 0, 0), (0, AWAY)), ("LeftWall", (AWAY, 0, 0), (0, -AWAY))):
        x1, z1, s = -x2, -z2, Shapes()
        parts[name] = "Cage", middle, s
        place = lambda part, y: (x1 + (x2 - x1) * part, y, z1 + (z2 - z1) * part)
        wide, mesh = 2 * AWAY, 0.235
        for start in np.arange(mesh / 2 - height, wide, mesh):  # the wires cross each other aslant
            ends = [(start + y, y) for y in (max(0, -start), min(height, wide - start))]
            if ends[1][1] - ends[0][1] > 0.1:
                s.tube(*(place(x / wide, y) for x, y in ends), 0.0065, WIRE, sides=3)
                s.tube(*(place(1 - x / wide, y) for x, y in ends), 0.0065, WIRE, sides=3)
        for y, thick in ((0.06, 0.022), (height / 2, 0.022), (height, 0.032)):
            s.tube(place(0, y), place(1, y), thick, trim if y == height else STEEL, sides=5)
            for k in range(4):  # clamps hold the bars
                s.tube(place(k / 3, y - 0.07), place(k / 3, y + 0.07), 0.056, DARK, sides=7)
        for k in range(4):
            s.tube(place(k / 3, 0), place(k / 3, height), 0.04, trim, sides=7)
        for k in range(8 if panels else 0):
            foot = place((k + 0.5) / 8, 0.24)
            along = np.abs([x2 - x1, 0, z2 - z1]) / 8.4
            s.box(foot, tuple(along + (0.03, 0.44, 0.03)), panels[k % len(panels)])
    s = parts["Cage"][2]
    for k in range(9 if roof else 0):
        across = -AWAY + 2 * AWAY * k / 8
        s.tube((across, height, -AWAY), (across, height, AWAY), 0.02, trim, sides=4)
        s.tube((-AWAY, height, across), (AWAY, height, across), 0.02, trim, sides=4)
    return parts


CAGES = {"Cage_Top": dict(height=4.4, roof=True), "Cage_Star": dict(height=3.9, trim=GOLD), "Cage_StarPanels": dict(height=3.9, trim=GOLD, panels=(SEAT, "#2a4aa8")),
         "Vexhold": dict(height=4.4, trim=SEAT, panels=(DARK, SEAT))}


# How they move ---------------------------------------------------------------------------------------------------------
CHAIR_LEANS = {0.7: 80, 0.84: 104, 1.04: 90, 1.24: 112, 1.4: 158, 1.54: 6, 1.64: 30, 1.9: 12, 2.14: 24, 2.42: 70}  # second of the clip: degrees up from straight ahead; more than 90 is behind the head


def thrown(clip, name, leans, caught, let_go):
    """Somebody throws it over the ropes into the attacker's fist, who flings it out again behind the back. In
    between, it leans as `leans` says, so that its way leads over the head."""
    people = clips_of(clip)
    film, looks = people[0][:2]
    begin = next(event["time"] for event in film.notes["events"] if event["function"] == "OnWeaponON" and event["text"] == name)

    def held(time):
        """How it is turned, and the place of the fist."""
        pose = film.pose(begin + time, looks)
        places, lean = looks.jointed(*pose)[1], np.radians(ease(leans, begin + time, None))
        across = unit((places["ArmL"] - places["ArmR"]) * (1, 0, 1))
        along = np.cross(across, (0, 1, 0)) * np.cos(lean) + np.array([0, np.sin(lean), 0])
        return np.stack([across, along, np.cross(across, along)], 1), looks.fist(*pose)

    def placed(time):
        """The place and the turn, relative to the fist."""
        turned, (own, here) = held(time)
        if caught <= time <= let_go:
            return np.zeros(3), own.T @ turned
        moment = caught if time < caught else let_go
        apart, (turned, (_, at)) = time - moment, held(moment)
        # comes in a curve, which ends from the right, past the face instead of through a tall hat
        way, bend = ((3.2, -1.3, 3.4), (5.0, -4.905, -2.4)) if apart < 0 else ((-1.2, 3.0, -8.0), (0, -4.905, 0))
        place = at + np.array(way) * apart + np.array(bend) * apart * apart
        return own.T @ (place - here), own.T @ about((0.3, 0.2, 1), 420 * apart) @ turned

    return lambda time: {name: placed(time)}


SINKS = TABLE - 0.04  # metres from a table's top to a broken half on the mat


def posed(slide=0.0, middle=0.0, ends=0.0, flight=None):
    """A table: distance from its place, how far its middle and its ends have sunk to the mat, and seconds since it
    broke."""
    pose, sag = {"Table": (np.array([0, 0, slide]), np.eye(3))}, np.degrees(np.arcsin(SINKS * max(middle - ends, 0) / (LONG / 2)))
    for name, side in (("Left", 1), ("Right", -1)):
        pose[name] = (np.array([side * 0.07 * ends, -SINKS * middle, 0]), turn(7 * ends) @ about((0, 0, 1), side * sag))
        # the table's legs stay upright until the ends of the top sink
        pose[name + "Legs"] = (np.zeros(3), about((0, 0, 1), -side * (sag + 90 * ends)))
    for k, (x, z, _) in enumerate(CHIPS):
        fallen = flight is not None
        height = TABLE + (2.6 + 0.3 * k) * flight - 4.905 * flight * flight if fallen else 0
        moving = min(flight, (2.6 + 0.3 * k + np.sqrt((2.6 + 0.3 * k) ** 2 + 19.62 * TABLE)) / 9.81) if fallen else 0
        pose[f"Chip{k}"] = (np.array([0, -SINKS * middle, 0]) if not fallen else np.array([x * 2.2 * moving, max(height, 0.02) - TABLE, z * 2.2 * moving]), turn(400 * moving * (1 + k % 3), 0, 700 * moving if height > 0.02 else 0))
    return pose


def ramp(time, begin, end):
    return float(np.clip((time - begin) / (end - begin), 0, 1))


def hop(time, begin, end, height):
    """How high something is that leaves the mat for this time."""
    passed = ramp(time, begin, end)
    return 4 * height * passed * (1 - passed)


COMES = 1.1  # seconds until it stands


def comes(side):
    """Somebody beside the ring pushes it onto the mat, folded, below the lowest rope, from the side to which the attacker
    looks, where nobody stands. It skids until its legs catch on the mat and lift it, first at the rear. It rocks from one
    end to the other before it stands."""
    long, apart = TABLE - 0.03, LONG / 2 - 0.06  # a leg's length, and its distance from the middle

    def motion(time):
        away = 5.4 * (1 - ramp(time, 0, 0.72)) ** 1.6
        rises = lambda begin, end: 0.04 + (long - 0.04) * ease({begin: 0, end: 1}, np.clip(time, begin, end), None)
        rear = rises(0.36, 0.54) - 0.5 * ramp(away, 3.6, 5.2) + hop(time, 0.82, 0.96, 0.05)
        front = rises(0.46, 0.66) + hop(time, 0.66, 0.82, 0.1) + hop(time, 0.96, 1.06, 0.02)
        lean = side * np.degrees(np.arcsin((rear - front) / (2 * apart)))
        turned = about((0, 0, 1), lean)
        pose = posed()
        pose["Table"] = np.array([side * away, (rear + front) / 2 + 0.03, 0]) - turned @ (0, TABLE, 0), turned
        for name, end in (("Left", 1), ("Right", -1)):
            folded = np.degrees(np.arccos(np.clip((rear if end == side else front) / long, 0, 1)))  # its feet are on the mat
            pose[name + "Legs"] = np.zeros(3), about((0, 0, 1), -end * folded - lean * ramp(folded, 0, 20))
        return pose
    return motion


def breaks(time):
    """The middle gives way as fast as a wrestler falls on it, and the ends come down right after it, so that nobody falls
    through them."""
    return posed(middle=ramp(time, 0, 0.1), ends=ramp(time, 0.02, 0.13) ** 1.2, flight=time)


def goes(time):
    """Somebody pulls it out again, with all that has broken off."""
    return posed(slide=4.2 * ramp(time, 0, 0.7) ** 2, middle=1, ends=1, flight=1.2)


def ladder_stands(place, turned, opened=0.0):
    return {"Ladder": (place, turned), "Leaning": (np.zeros(3), about((1, 0, 0), -18 * opened))}


def lying(beyond=0.0, height=0.0, leans=0.0, aslant=0.0):
    """Flat on the mat in front of the wrestlers, or so much farther away from them. `aslant` are the degrees by which it
    comes from behind the climber."""
    foot = np.array((LIES + SEIZED, height, 0)) + turn(-aslant) @ (-SEIZED - beyond, 0, 0)
    return ladder_stands(*stood(foot, -90 - aslant, leans))


ARRIVES = 0.76  # seconds until the climber's hands stop it


def pushed_in(time):
    """Somebody beside the ring pushes it onto the mat, below the ropes, into the hands of the climber."""
    left = 1 - ramp(time, 0, ARRIVES)
    return lying(5.0 * left ** 1.15, -0.9 * ramp(left, 0.6, 1), -24 * ramp(left, 0.45, 0.8), 50 * left ** 0.8)


FALLS = 0.12  # second in which it begins to fall: the climber has just left it
TIPS = 70  # degrees between the way in which it tips over and the way to the far side of the ring


def topples(time):
    """Its feet are knocked away towards the audience. It falls shut and tips over to the climber's side, in front of both
    wrestlers, where the audience sees its full length. On the mat it swings round and rolls over."""
    falling = max(time - FALLS, 0)
    leans = np.degrees(np.arccos(1 - ramp(falling, 0, 0.46) ** 2))  # its middle falls as fast as things do
    leans += 4 * hop(falling, 0.46, 0.64, 1)  # the upper end springs up once more
    tips, rolls, opened = TIPS * (1 - ramp(falling, 0.3, 0.9)), 90 * ramp(falling, 0.48, 0.74) ** 2, 1 - ramp(falling, 0.06, 0.4)
    turned = turn(tips) @ about((0, 0, 1), -leans) @ turn(-tips) @ about((0, 1, 0), -rolls)
    middle = (LIES + HIGH / 2) * (1 - (1 - ramp(falling, 0, 0.9)) ** 3)
    place = np.array([middle, 0, 0]) - turned @ (0, HIGH / 2, 0)
    place[1] = max(THICK * np.sin(np.radians(rolls)), -min((turned @ end)[1] for end in ends(opened)))
    return ladder_stands(place, turned, opened)


def ends(opened):
    """The ends of a ladder's sides, any of which can touch the mat."""
    leaning = np.array([0, HIGH, 0.05]) + about((1, 0, 0), -18 * opened) @ (0, -HIGH * 1.05, 0)
    return [end + (side * wide, 0, 0) for side in (-1, 1) for end, wide in ((np.zeros(3), 0.25), (leaning, 0.25), (np.array([0, HIGH, 0]), 0.2))]


def topples_out(time):
    """Somebody pulls it out of the ring after it has fallen."""
    out = ramp(time, 1.04, 1.5)
    return topples(time) if out <= 0 else lying(4.0 * out ** 2, -0.9 * ramp(out, 0.8, 1), -24 * ramp(out, 0.6, 0.9))


def raised(time):
    """The climber sets it up, and opens it."""
    return ladder_stands(*lifted(time), ramp(time, SECONDS - 0.06, SECONDS + 0.16))


def opposite(motion):
    """The mirror image of a ladder's motion, for a climber who looks the other way. Both halves of a ladder look alike, so
    half a turn gives the mirror image of its shape."""
    flipped = np.diag([1.0, 1.0, -1.0])

    def mirrored(time):
        pose = motion(time)
        place, turned = pose["Ladder"]
        return {**pose, "Ladder": (flipped @ place, flipped @ turned @ flipped @ turn(180))}
    return mirrored


def lowered(time):
    """A cage comes down from the roof."""
    return {"Cage": (np.array([0, 7.0 * (1 - ramp(time, 0, 1.4)) ** 2, 0]), np.eye(3))}


SHOWN = 0.68  # metres above the mat, between both wrestlers; the game shows the thing larger than it is


def hung(time):
    """A case comes down to a height that only a ladder reaches, and swings there for a while."""
    return {"Prize": (np.array([0, 4 * (1 - ramp(time, 0, 1.1)) ** 2, 0]), turn(40 * np.exp(-time) * np.sin(4 * time)))}


def shown(time):
    """A belt comes down from the lamps, turns once around, and goes up again."""
    height = 6 * (1 - ramp(time, 0, 0.7)) ** 2 + 6 * ramp(time, 1.9, 2.4) ** 2
    return {"Belt": (np.array([0, height, 0]), turn(360 * (1 - (1 - ramp(time, 0.1, 1.6)) ** 2)))}


# Files ----------------------------------------------------------------------------------------------------------------
def write(name, parts):
    """Parts are joints with a shape each: (parent, place on it, shape)."""
    writer = Writer()
    material, nodes = writer.material("Painted", roughness=0.45), {}
    for part, (parent, place, shape) in parts.items():
        nodes[part] = writer.node(part, nodes.get(parent), place)
        if shape:
            shape.write(writer, part + "Shape", material, nodes[part])
    writer.save(f"{OUT}{name}.glb")


def animate(name, clip, parts, seconds, motion):
    """`motion(time)` gives {part: (offset from its place, turn)}."""
    writer, times = Writer(), np.linspace(0, seconds, round(seconds * RATE) + 1)
    nodes = {}
    for part, (parent, place, _) in parts.items():
        nodes[part] = writer.node(part, nodes.get(parent), place)
    frames, tracks = [motion(time) for time in times], []
    for part in frames[0]:
        tracks.append((nodes[part], "translation", np.float32([np.array(parts[part][1]) + frame[part][0] for frame in frames])))
        tracks.append((nodes[part], "rotation", np.float32(quaternions(frame[part][1] for frame in frames))))
    writer.animate(clip, times, tracks)
    os.makedirs(OUT + name, exist_ok=True)
    writer.save(f"{OUT}{name}/{clip}.glb")


def main():
    write("Chair", chair())
    animate("Chair", "default", chair(), 3.0, thrown("ChairShot", "Chair", CHAIR_LEANS, caught=0.65, let_go=2.36))
    write("Table", table())
    for owner, side in (("", -1), ("Opp_", 1)):
        for number, (motion, seconds) in enumerate(((comes(side), COMES), (breaks, 1.2), (goes, 0.7)), 1):
            animate("Table", f"{owner}Clip_{number}", table(), seconds, motion)
    end = {"CarriedEnd": ("Prize", (0, -0.28, 0.22), None)}  # where a palm carries it
    held = {"Prize": (None, (0, 0, 0), prize()), **end}
    write("Prize", held)
    animate("Prize", "default", held, 0.1, lambda time: {"Prize": (np.zeros(3), np.eye(3))})  # the game carries it between both hands
    hanging = {"Prize": (None, (0, HANGS, 0), prize(cable=4.0)), **end}
    write("HangingPrize", hanging)
    animate("HangingPrize", "Clip_1", hanging, 2.0, lambda time: {"Prize": (np.zeros(3), turn(10 * np.sin(np.pi * time)))})
    animate("HangingPrize", "BriefcaseIntro", hanging, 2.4, hung)
    for name, looks in {"": (), "_F": WOMENS}.items():
        champions = {"Belt": (None, (0, 0, 0), belt(*looks)), "HeldEdge": ("Belt", (0, 0, 0), None)}  # between the fists
        write("Belt" + name, champions)
        above = {"Belt": (None, (0, SHOWN, 0), belt(*looks))}
        write("TitleBelt" + name, above)
    animate("Belt", "default", champions, 0.1, lambda time: {"Belt": (np.zeros(3), np.eye(3))})  # the game hangs it between both fists
    animate("TitleBelt", "BriefcaseIntro", above, 2.4, shown)
    animate("TitleBelt", "BriefcaseIdle", above, 0.1, lambda time: shown(2.4))  # out of sight, once the bell has rung
    for name, looks in CAGES.items():
        write(name, cage(**looks))
        animate(name, "Clip_1", cage(**looks), 0.1, lambda time: {"Cage": (np.zeros(3), np.eye(3))})
    animate("Vexhold", "VexholdIntro", cage(**CAGES["Vexhold"]), 1.6, lowered)
    write("Ladder", ladder())
    for number, (motion, seconds) in enumerate(((pushed_in, ARRIVES), (raised, 0.8), (topples, 1.04), (topples_out, 1.5)), 1):
        animate("Ladder", f"Clip_{number}", ladder(), seconds, motion)
        animate("Ladder", f"Opp_Clip_{number}", ladder(), seconds, opposite(motion))


if __name__ == "__main__":
    main()
