"""Portraits for cards, bars and the arena's big screen: head and shoulders in good light, nothing behind them. Run:
  xvfb-run -a blender -b --factory-startup -P tools/art/portraits.py -- [Titan ...]   (without names: the whole cast)"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
import numpy as np
from mathutils import Matrix, Vector
from PIL import Image, ImageFilter

from characters import MANAGERS, WRESTLERS
from outfits import OUTFITS
from preview import TO_BLENDER, Model, light, read_clip, scaled

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/")
TEXTURES = CONTENT + "03_UI_Assets/Textures/"
OUT = TEXTURES + "Characters/"
SIZE = 320  # pixels
LARGE = 560  # pixels of a portrait for the big screen, which free sides of menus also show
RIM = (255, 226, 140)
VIEW = 22  # the camera's angle, in degrees
# The clip and its moment for the portrait, how far the person turns away from the viewer, and the distance.
LOOKS = {name: row["portrait"] for name, row in WRESTLERS.items()}
LOOKS |= {manager: ("Intro", 0.1, 22, 1.75) for manager in MANAGERS}
LOOKS |= {outfit: LOOKS[figure] for outfit, (figure, _) in OUTFITS.items()}
# silhouettes: an empty place, and a wrestler who can't fight now
SHADOWS = {"None": (23, 37, 84, 255), "IconDisableChar": (70, 76, 92, 150)}


def place(model, pose, joint):
    return Vector(model.world(pose)[[node["name"] for node in model.nodes].index(joint)][:3, 3])


def portrait(name):
    take(name, f"{TEXTURES}{'TeamManagers' if name in MANAGERS else 'Characters'}/{name}.png", SIZE)
    if name not in MANAGERS:
        path = f"{CONTENT}21_BigScreen/{name}.png"
        take(name, path, LARGE)
        light_up(path)


def take(name, path, size):
    clip, time, yaw, distance = LOOKS[name]
    model, pose, turn = figure(name, clip, time, yaw)
    head, chest = (turn @ place(model, pose, joint) for joint in ("Head", "Chest"))
    render(path, size, head * 0.72 + chest * 0.28 + Vector((0, 0.07, 0)), 0.04, distance)


def light_up(path):
    """Adds a light rim, as from the arena's lamps. The portrait fades into the screen where its picture ends."""
    face = Image.open(path).convert("RGBA")
    rim = Image.new("RGBA", face.size, (*RIM, 0))
    rim.putalpha(face.getchannel("A").filter(ImageFilter.GaussianBlur(LARGE / 60)).point(lambda alpha: min(255, int(alpha * 1.5))))
    rim.alpha_composite(face)
    y, x = np.mgrid[0:LARGE, 0:LARGE] / (LARGE - 1)
    shown = np.clip(np.minimum(x, 1 - x) / 0.12, 0, 1) * np.clip((1 - y) / 0.22, 0, 1)
    rim.putalpha(Image.fromarray((np.asarray(rim.getchannel("A")) * shown).astype(np.uint8)))
    rim.save(path, optimize=True)


def corners(thing):
    """The places of an object's points, with y upwards."""
    return np.array([TO_BLENDER.inverted() @ thing.matrix_basis @ point.co for point in thing.data.vertices])


def facing(model, pose):
    """How far the face is turned away from the viewer, in degrees."""
    head = [node["name"] for node in model.nodes].index("Head")
    ahead = model.world(pose)[head][:3, :3] @ np.linalg.inv(model.world()[head][:3, :3]) @ (0, 0, 1)
    return np.degrees(np.arctan2(ahead[0], ahead[2]))


def figure(name, clip, time, yaw, by_face=False):
    """Puts somebody into an empty scene. Returns the model, its pose and how it is turned: the whole person, or so that the
    face looks there."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    model, path = Model(f"{CONTENT}characters/{name}.glb"), f"{CONTENT}animations/{clip}.glb"
    pose = scaled(read_clip(path, time), model, path, time)
    turn = Matrix.Rotation(np.radians(yaw - (facing(model, pose) if by_face else 0)), 4, "Y")
    model.build(turn, pose)
    return model, pose, turn


def render(path, size, look, above, distance):
    """Takes a picture of the scene, by a camera that stands a little above the point at which it looks."""
    scene = bpy.context.scene
    camera = scene.camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    bpy.context.collection.objects.link(camera)
    camera.data.angle = np.radians(VIEW)
    start, end = TO_BLENDER @ (look + Vector((0, above, distance))), TO_BLENDER @ look
    camera.location, camera.rotation_euler = start, (end - start).to_track_quat("-Z", "Y").to_euler()

    at = tuple(look)
    light("SUN", (at[0] + 2, at[1] + 2.4, at[2] + 3), 3.4, (1, 0.94, 0.86), look=at).use_shadow = False  # fists would darken the chest
    light("SUN", (at[0] - 4, at[1] + 0.6, at[2] + 1.5), 1.1, (0.6, 0.75, 1), look=at)
    for side in (-1, 1):  # an edge of light from behind keeps dark hair off dark cards
        light("SUN", (at[0] + 3 * side, at[1] + 1.5, at[2] - 3), 4.5, (0.85, 0.92, 1), look=at)
    world = scene.world = bpy.data.worlds.new("world")
    world.use_nodes = True
    world.node_tree.nodes["Background"].inputs[0].default_value = (0.2, 0.22, 0.27, 1)

    scene.render.engine, scene.eevee.taa_render_samples, scene.eevee.use_gtao = "BLENDER_EEVEE", 24, True
    scene.render.film_transparent, scene.view_settings.view_transform = True, "Standard"
    scene.render.resolution_x = scene.render.resolution_y = size
    scene.render.image_settings.color_mode, scene.render.image_settings.compression = "RGBA", 100
    scene.render.filepath = os.path.abspath(path)
    # leaves out the date, so that the file is the same on every run
    scene.render.use_stamp_date = scene.render.use_stamp_render_time = False
    bpy.ops.render.render(write_still=True)


def shadow(name, color):
    """A silhouette in one colour."""
    image = Image.open(OUT + "Falcon.png")
    flat = Image.new("RGBA", image.size, color)
    flat.putalpha(image.getchannel("A").point(lambda alpha: alpha * color[3] // 255))
    flat.save(f"{OUT}{name}.png", optimize=True)


def main():
    for name in sys.argv[sys.argv.index("--") + 1:] or LOOKS:
        portrait(name)
    for name, color in SHADOWS.items():
        shadow(name, color)


if __name__ == "__main__":
    main()
