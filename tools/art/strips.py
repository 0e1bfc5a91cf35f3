"""Strips of moves from two angles, and a page that shows them all. Run (without names: every clip that is there):
  xvfb-run -a blender -b --factory-startup -P tools/art/strips.py -- FOLDER [Name ...]   ->  FOLDER/Name.png, FOLDER/index.html
BodySlam:Comet:Titan shows the clips of BodySlam on two others."""
import glob
import html
import json
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
import numpy as np
from mathutils import Matrix, Vector

from gltf import Reader
from preview import TO_BLENDER, Model, light, make_object, read_clip, scaled

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/")
ANGLES = (90, 35)  # as the fight's camera sees it, and half from the front
HEIGHT, COLUMNS = 3.0, 8
models = {}


def notes(clip):
    return json.load(open(f"{CONTENT}animations/{clip}.json"))


def clips_of(name, *cast):
    """(clip, figure, where it begins, facing): a pair, or somebody alone."""
    pair = os.path.exists(f"{CONTENT}animations/{name}Action.json")
    clips = [name + "Action", name + "Reaction"] if pair else [name]
    cast = cast or [notes(clip).get("figure", "Oak") for clip in clips]
    return [(clip, model(figure), k * notes(clip).get("apart", 0), k * 180) for k, (clip, figure) in enumerate(zip(clips, cast))]


def model(figure):
    if figure not in models:
        models[figure] = Model(f"{CONTENT}characters/{figure}.glb")
    return models[figure]


def moments(clip):
    """Evenly through the clip, but the impacts themselves are seen."""
    file = Reader(f"{CONTENT}animations/{clip}.glb")
    times = np.linspace(0, file.array(file.json["animations"][0]["samplers"][0]["input"]).max(), COLUMNS)
    for event in notes(clip)["events"]:
        if event["function"] == "OnHit":
            times[1 + int(np.argmin(abs(times[1:-1] - event["time"])))] = event["time"]
    return times


def draw(name, out):
    for mesh in list(bpy.data.meshes):  # the materials stay, which take longest
        bpy.data.meshes.remove(mesh)
    people = clips_of(*name.split(":"))
    width = 2.7 if len(people) == 2 else 2.0
    for row, angle in enumerate(ANGLES):
        for column, time in enumerate(moments(people[0][0])):
            cell(people, time, angle, ((column - (COLUMNS - 1) / 2) * width, -row * HEIGHT, 0))
    frame_picture(width)
    bpy.context.scene.render.filepath = os.path.abspath(out)
    bpy.ops.render.render(write_still=True)


def cell(people, time, angle, at):
    placed = []
    for clip, figure, z, facing in people:
        path = f"{CONTENT}animations/{clip}.glb"
        pose = scaled(read_clip(path, time), figure, path, time)
        placed.append((figure, pose, Matrix.Translation((0, 0, z)) @ Matrix.Rotation(np.radians(facing), 4, "Y")))
    hips = [place @ Vector(figure.world(pose)[[n["name"] for n in figure.nodes].index("Hips")][:3, 3]) for figure, pose, place in placed]
    middle = sum(hips, Vector()) / len(hips)
    view = Matrix.Translation(at) @ Matrix.Rotation(np.radians(12), 4, "X") @ Matrix.Rotation(np.radians(angle), 4, "Y") @ Matrix.Translation((-middle[0], 0, -middle[2]))
    for figure, pose, place in placed:
        figure.build(view @ place, pose)
    floor(middle, view)


def floor(middle, view):
    """Tiles of half a metre, which stay where they are while bodies move."""
    tiles = ([], [])
    for x in np.arange(-3, 3) * 0.5 + round(middle[0] * 2) / 2:
        for z in np.arange(-3, 3) * 0.5 + round(middle[2] * 2) / 2:
            if np.hypot(x + 0.25 - middle[0], z + 0.25 - middle[2]) < 1.2:
                tiles[int(round((x + z) * 2)) % 2].extend([(x, 0, z), (x, 0, z + 0.5), (x + 0.5, 0, z + 0.5), (x + 0.5, 0, z)])
    for dark, corners in enumerate(tiles):
        triangles = np.arange(0, len(corners), 4)[:, None, None] + [(0, 1, 2), (0, 2, 3)]
        make_object(np.array(corners), np.tile((0.0, 1.0, 0.0), (len(corners), 1)), triangles.reshape(-1, 3), {}, tile(dark), view)


def tile(dark):
    name = f"tile{dark}"
    if name not in bpy.data.materials:
        material = bpy.data.materials.new(name)
        material.use_nodes = True
        material.node_tree.nodes["Principled BSDF"].inputs["Base Color"].default_value = ((0.55, 0.56, 0.6, 1), (0.45, 0.46, 0.5, 1))[dark]
    return bpy.data.materials[name]


def studio():
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    camera = scene.camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    bpy.context.collection.objects.link(camera)
    world = scene.world = bpy.data.worlds.new("world")
    world.use_nodes = True
    world.node_tree.nodes["Background"].inputs[0].default_value = (0.22, 0.24, 0.28, 1)
    light("SUN", (4, 8, 6), 3.0, (1, 0.95, 0.88), look=(0, 0, 0))
    light("SUN", (-6, 5, -5), 2.0, (0.65, 0.8, 1), look=(0, 0, 0))
    scene.render.engine, scene.eevee.taa_render_samples = "BLENDER_EEVEE", 2
    scene.view_settings.view_transform = "Standard"


def frame_picture(width):
    scene, rows = bpy.context.scene, len(ANGLES)
    scene.render.resolution_x, scene.render.resolution_y = 2000, int(2000 * rows * HEIGHT / (COLUMNS * width))
    scene.camera.data.type, scene.camera.data.ortho_scale = "ORTHO", max(COLUMNS * width, rows * HEIGHT)
    middle = 0.95 - (rows - 1) / 2 * HEIGHT
    start, end = TO_BLENDER @ Vector((0, middle, 30)), TO_BLENDER @ Vector((0, middle, 0))
    scene.camera.location, scene.camera.rotation_euler = start, (end - start).to_track_quat("-Z", "Y").to_euler()


def page(folder):
    """Everything that was ever drawn into the folder."""
    rows = []
    for path in sorted(glob.glob(os.path.join(folder, "*.png"))):
        name = os.path.basename(path)[:-4]
        rows.append(f"<h2>{html.escape(name)}</h2><img src='{html.escape(name)}.png' width='100%'>")
    with open(os.path.join(folder, "index.html"), "w") as file:
        file.write("<!doctype html><title>Moves</title><style>body{font:16px sans-serif;background:#222;color:#ddd}</style>" + "\n".join(rows) + "\n")


def main():
    folder, *names = sys.argv[sys.argv.index("--") + 1:]
    os.makedirs(folder, exist_ok=True)
    everything = {os.path.basename(path)[:-5].removesuffix("Action").removesuffix("Reaction") for path in glob.glob(CONTENT + "animations/*.json")}
    studio()
    for name in names or sorted(everything):
        draw(name, os.path.join(folder, name.replace(":", "-") + ".png"))
    page(folder)


main()
