"""Strips of moves from two angles, and a page that shows them all. Run (without names: every clip that is there):
  python3 tools/art/strips.py FOLDER [Name ...]   ->  FOLDER/Name.png, FOLDER/index.html
BodySlam:Comet:Titan shows the clips of BodySlam on two others, as they are without the game's corrections;
BodySlam@0.9-1.4 shows those seconds closely."""
import functools
import glob
import html
import io
import json
import os
import sys
from concurrent.futures import ProcessPoolExecutor

import numpy as np
from PIL import Image, ImageDraw

from gltf import Reader
from motion import twin
from skeleton import JOINTS, NAMES, PARENTS, moved_by, palm, skinned
from turns import about, turn, unit

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/")
ANGLES = (90, 35)  # degrees: the view of the fight's camera, and one half from the front
COLUMNS, CELL = 6, 320  # pictures in a row; pixels
SHARP = 2  # drawn larger, then reduced
TILES = ((140, 143, 153), (115, 117, 128))
LIGHTS = ((unit(np.array([0.5, 0.75, 0.6])), 0.75), (unit(np.array([-0.8, 0.4, -0.2])), 0.25))


class Looks:
    """A figure's triangles and their colours, ready to be posed."""

    def __init__(self, figure):
        file = Reader(f"{CONTENT}characters/{figure}.glb")
        joints = [file.json["nodes"][node]["name"] for node in file.json["skins"][0]["joints"]]
        joints = np.array([JOINTS.index(moved_by(name)) for name in joints])
        images = [np.asarray(Image.open(io.BytesIO(file.view(image["bufferView"]))).convert("RGB")) for image in file.json["images"]]
        parts, count = [], 0
        for part in file.json["meshes"][0]["primitives"]:
            corners = {name: file.array(index) for name, index in part["attributes"].items()}
            triangles = file.array(part["indices"]).reshape(-1, 3).astype(int)
            image = images[file.json["materials"][part["material"]]["pbrMetallicRoughness"]["baseColorTexture"]["index"]]
            at = (corners["TEXCOORD_0"][triangles].mean(1) % 1 * image.shape[1::-1]).astype(int)
            parts.append((corners["POSITION"], corners["WEIGHTS_0"], joints[corners["JOINTS_0"]], triangles + count, image[at[:, 1], at[:, 0]]))
            count += len(corners["POSITION"])
        self.points, self.weights, self.joints, self.triangles, self.colors = map(np.concatenate, zip(*parts))
        nodes = {node["name"]: np.array(node.get("translation", (0, 0, 0))) for node in file.json["nodes"]}
        self.offsets = [nodes[name] for name in NAMES]
        self.rest = {}
        for name, offset in zip(NAMES, self.offsets):
            self.rest[name] = offset + (self.rest[PARENTS[name]] if PARENTS[name] else 0)

    def jointed(self, turns, places):
        """The rotations and places of all joints; `places` moves some of them."""
        world, at = {}, {}
        for name, offset in zip(NAMES, self.offsets):
            parent, offset = PARENTS[name], places.get(name, offset)
            world[name] = world[parent] @ turns[name] if parent else turns[name]
            at[name] = at[parent] + world[parent] @ offset if parent else offset
        return world, at

    def fist(self, turns, places, side="R"):
        """The place of a weapon in the fist."""
        world, at = self.jointed(turns, places)
        place, own = palm(side, self.rest)
        return world["Hand" + side] @ own, at["Hand" + side] + world["Hand" + side] @ place

    def posed(self, turns, places):
        """Every vertex, with the joints in this pose."""
        world, at = self.jointed(turns, places)
        return skinned(self.points, self.joints, self.weights, world, at, self.rest), at["Hips"]


class Film:
    """All frames of a clip."""

    def __init__(self, clip):
        file, self.notes = Reader(f"{CONTENT}animations/{clip}.glb"), json.load(open(f"{CONTENT}animations/{clip}.json"))
        animation, self.turns, self.places = file.json["animations"][0], {}, {}
        for channel in animation["channels"]:
            sampler, name = animation["samplers"][channel["sampler"]], file.json["nodes"][channel["target"]["node"]]["name"]
            self.times, values, turns = file.array(sampler["input"]), file.array(sampler["output"]), channel["target"]["path"] == "rotation"
            if clip.endswith("Reaction"):  # the fight mirrors this clip
                name, values = twin(name), values * ((1, -1, -1, 1) if turns else (-1, 1, 1))
            (self.turns if turns else self.places)[name] = values

    def pose(self, time, looks):
        """Rotations and places of the joints, adapted to the length of the figure's legs."""
        frame = int(np.argmin(abs(self.times - time)))
        size = looks.rest["Hips"][1] / self.notes["hipHeight"]
        own = np.interp(time, *zip(*self.notes.get("ownSize", [(0, 1)])))
        factors = {"Root": 1 if "ownSize" in self.notes else size, "Hips": 1 + (size - 1) * own}
        return {name: matrix(values[frame]) for name, values in self.turns.items()}, {name: values[frame] * factors[name] for name, values in self.places.items()}


class Thing:
    """An object in a wrestler's hand, with its way into the fist and out of it."""

    def __init__(self, name):
        file = Reader(f"{CONTENT}props/{name}.glb")
        part = file.json["meshes"][0]["primitives"][0]
        self.points, self.triangles = file.array(part["attributes"]["POSITION"]), file.array(part["indices"]).reshape(-1, 3)
        self.colors = file.array(part["attributes"]["COLOR_0"])[self.triangles].mean(1)[:, :3] ** 0.45 * 255
        flight = Reader(f"{CONTENT}props/{name}/default.glb")
        samplers = flight.json["animations"][0]["samplers"]
        self.times, self.places, self.turns = flight.array(samplers[0]["input"]), *(flight.array(sampler["output"]) for sampler in samplers[:2])

    def posed(self, seconds):
        frame = int(np.argmin(abs(self.times - seconds)))
        return self.points @ matrix(self.turns[frame]).T + self.places[frame]


def held(clip, time):
    """The object in the attacker's hand, and how long it is there."""
    shown = {}
    for event in clip.notes["events"] if clip.notes.get("attacks", True) else ():
        if event["time"] <= time and event["function"] == "OnWeaponON":
            shown[event["text"]] = time - event["time"]
        elif event["time"] <= time and event["function"] == "OnWeaponOFF":
            shown.pop(event["text"], None)
    return shown.items()


def matrix(quaternion):
    x, y, z, w = quaternion
    return about((x, y, z), np.degrees(2 * np.arctan2(np.linalg.norm((x, y, z)), w))) if abs(w) < 1 - 1e-9 else np.eye(3)


looks, film, thing = functools.cache(Looks), functools.cache(Film), functools.cache(Thing)


def clips_of(name, *cast):
    """(clip, figure, starting place, direction) for a pair, or for a single wrestler."""
    pair = os.path.exists(f"{CONTENT}animations/{name}Action.json")
    films = [film(clip) for clip in ([name + "Action", name + "Reaction"] if pair else [name])]
    cast = cast or [it.notes.get("figure", "Oak") for it in films]
    return [(it, looks(figure), np.array([0, 0, k * it.notes.get("apart", 0)]), turn(k * 180)) for k, (it, figure) in enumerate(zip(films, cast))]


def moments(clip):
    """Evenly spaced moments of the clip, which include the impacts."""
    times = np.linspace(0, clip.times.max(), COLUMNS * int(np.clip(np.ceil(clip.times.max() / 2.4), 1, 3)))
    for event in clip.notes["events"]:
        if event["function"] == "OnHit":
            times[1 + int(np.argmin(abs(times[1:-1] - event["time"])))] = event["time"]
    return times


def draw(name, out):
    name, _, stretch = name.partition("@")
    people = clips_of(*name.split(":"))
    times = np.linspace(*map(float, stretch.split("-")), 2 * COLUMNS) if stretch else moments(people[0][0])
    wide = 2.5 if len(people) == 2 else 2.1
    lines = len(times) // COLUMNS
    picture = Image.new("RGB", (COLUMNS * CELL, lines * len(ANGLES) * CELL), (56, 61, 71))
    for k, time in enumerate(times):
        for row, angle in enumerate(ANGLES):
            at = (k % COLUMNS * CELL, (k // COLUMNS * len(ANGLES) + row) * CELL)
            picture.paste(cell(people, time, angle, wide), at)
            ImageDraw.Draw(picture).text((at[0] + 6, at[1] + 4), f"{time:.2f}", (255, 255, 255))
    os.makedirs(os.path.dirname(out), exist_ok=True)  # names such as lies/Face
    picture.save(out)


def cell(people, time, angle, wide):
    bodies = []
    for clip, figure, place, facing in people:
        points, hips = figure.posed(*clip.pose(time, figure))
        bodies.append((points @ facing.T + place, figure, facing @ hips + place))
        for name, seconds in held(clip, time):
            turned, at = figure.fist(*clip.pose(time, figure))
            bodies.append(((thing(name).posed(seconds) @ turned.T + at) @ facing.T + place, thing(name), bodies[-1][2]))
    middle = sum(hips for *_, hips in bodies) / len(bodies)
    middle[1] = max(middle[1] - 0.95, 0)  # the view rises with a body that is lifted
    view, scale = about((1, 0, 0), 12) @ turn(angle), CELL * SHARP / wide
    picture = Image.new("RGB", (CELL * SHARP, CELL * SHARP), (56, 61, 71))
    pen = ImageDraw.Draw(picture)

    def seen(points):
        """The place on the picture, and the distance."""
        turned = (points - middle) @ view.T
        return np.stack([CELL * SHARP / 2 + turned[:, 0] * scale, CELL * SHARP * 0.87 - turned[:, 1] * scale, turned[:, 2] * scale], 1)

    for corners, color in floor(middle * (1, 0, 1)):
        pen.polygon(seen(corners)[:, :2].ravel().tolist(), color)
    flat = [(seen(points)[figure.triangles], figure.colors) for points, figure, _ in bodies]
    corners, colors = (np.concatenate(parts) for parts in zip(*flat))
    out = np.cross(corners[:, 1] - corners[:, 0], corners[:, 2] - corners[:, 0]) * (-1, 1, -1)
    order = np.argsort(corners[:, :, 2].mean(1))
    order = order[out[order, 2] > 0]
    out = out[order] / np.linalg.norm(out[order], axis=1)[:, None]
    shade = 0.3 + sum(np.maximum(out @ way, 0) * strength for way, strength in LIGHTS)
    for points, color in zip(corners[order][:, :, :2].reshape(-1, 6).tolist(), np.clip(colors[order] * shade[:, None], 0, 255).astype(int).tolist()):
        pen.polygon(points, tuple(color))
    return picture.resize((CELL, CELL), Image.LANCZOS)


def floor(middle):
    """Tiles of half a metre, which stay in place while bodies move."""
    for x in np.arange(-3, 3) * 0.5 + round(middle[0] * 2) / 2:
        for z in np.arange(-3, 3) * 0.5 + round(middle[2] * 2) / 2:
            if np.hypot(x + 0.25 - middle[0], z + 0.25 - middle[2]) < 1.2:
                yield np.array([(x, 0, z), (x, 0, z + 0.5), (x + 0.5, 0, z + 0.5), (x + 0.5, 0, z)]), TILES[int(round((x + z) * 2)) % 2]


def page(folder):
    """A page with everything that was ever drawn into the folder."""
    rows = []
    for path in sorted(glob.glob(os.path.join(folder, "*.png"))):
        name = html.escape(os.path.basename(path)[:-4])
        rows.append(f"<h2>{name}</h2><img src='{name}.png' width='100%'>")
    with open(os.path.join(folder, "index.html"), "w") as file:
        file.write("<!doctype html><title>Moves</title><style>body{font:16px sans-serif;background:#222;color:#ddd}</style>" + "\n".join(rows) + "\n")


def main():
    folder, *names = sys.argv[1:]
    os.makedirs(folder, exist_ok=True)
    everything = {os.path.basename(path)[:-5].removesuffix("Action").removesuffix("Reaction") for path in glob.glob(CONTENT + "animations/*.json")}
    names = names or sorted(everything)
    with ProcessPoolExecutor() as pool:
        list(pool.map(draw, names, [os.path.join(folder, name.replace(":", "-") + ".png") for name in names]))
    page(folder)


if __name__ == "__main__":
    main()
