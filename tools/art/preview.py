"""Renders pictures of exported files, skinned the way the game does it. Run (xvfb-run gives Blender a display):
  xvfb-run -a blender -b --factory-startup -P tools/art/preview.py -- OUT.png [options] FILE.glb ...
Every figure is drawn once for each angle and, with a clip, for each time:
  --clip Clip.glb  --times 0,0.2,0.4   --angles 0,45,90,180   --columns 8   --size 1600x900   --zoom head|hand|foot
An arena is drawn whole: --eye x,y,z --look x,y,z [--crowd Crowd.glb] and figures with --place x,yaw.
--engine CYCLES works without a display."""
import argparse
import json
import os
import sys
import tempfile

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
import numpy as np
from mathutils import Matrix, Quaternion, Vector

import flex
from gltf import Reader
from turns import quaternion, share_of

TO_BLENDER = Matrix(((1, 0, 0, 0), (0, 0, -1, 0), (0, 1, 0, 0), (0, 0, 0, 1)))


class Model:
    def __init__(self, path):
        self.file, self.name = Reader(path), os.path.basename(path)[:-4]
        self.nodes = self.file.json["nodes"]
        self.parent = {child: i for i, node in enumerate(self.nodes) for child in node.get("children", [])}
        self.materials = [make_material(self.file, m) for m in self.file.json.get("materials", [])]

    def world(self, pose=None):
        """World matrices of all nodes; `pose` maps names to (rotation, translation)."""
        matrices = {}

        def matrix(i):
            if i not in matrices:
                node = self.nodes[i]
                rotation, place = (pose or {}).get(node["name"], (None, None))
                rotation = rotation if rotation is not None else node.get("rotation", (0, 0, 0, 1))
                place = place if place is not None else node.get("translation", (0, 0, 0))
                if "limb" in node.get("extras", {}):  # takes a part of the turn of the limb above it
                    limb, *shares = (node["extras"][key] for key in ("limb", "along", "swing", "twist"))
                    whole = turn_of(pose, limb)
                    rotation = quaternion(whole.T @ share_of(whole, *shares))
                local = Matrix.Translation(place) @ Quaternion((rotation[3], *rotation[:3])).to_matrix().to_4x4()
                matrices[i] = matrix(self.parent[i]) @ local if i in self.parent else local
            return matrices[i]

        return [np.array(matrix(i)) for i in range(len(self.nodes))]

    def build(self, placement, pose=None, only=None):
        world = self.world(pose)
        for i, node in enumerate(self.nodes):
            if "mesh" not in node or (only and node["name"] != only):
                continue
            for primitive in self.file.json["meshes"][node["mesh"]]["primitives"]:
                attributes = {name: self.file.array(k) for name, k in primitive["attributes"].items()}
                points, normals = attributes["POSITION"], attributes["NORMAL"]
                if "skin" in node:
                    points, normals = flex.changed(points, normals, flex.read(self.file, primitive, len(points)), {arm: turn_of(pose, arm) for arm in ("ArmL", "ArmR")})
                    skin = self.file.json["skins"][node["skin"]]
                    inverse = self.file.array(skin["inverseBindMatrices"]).reshape(-1, 4, 4).transpose(0, 2, 1)
                    joints = np.array([world[j] for j in skin["joints"]]) @ inverse
                    blend = (joints[attributes["JOINTS_0"]] * attributes["WEIGHTS_0"][..., None, None]).sum(1)
                else:
                    blend = np.repeat(world[i][None], len(points), 0)
                points = np.einsum("nij,nj->ni", blend[:, :3, :3], points) + blend[:, :3, 3]
                normals = np.einsum("nij,nj->ni", blend[:, :3, :3], normals)
                triangles = self.file.array(primitive["indices"]).reshape(-1, 3)
                make_object(points, normals, triangles, attributes, self.materials[primitive["material"]], placement)


def turn_of(pose, joint):
    """How a joint is turned, seen from the one above it."""
    x, y, z, w = (pose or {}).get(joint, ((0, 0, 0, 1),))[0]
    return np.array(Quaternion((w, x, y, z)).to_matrix())


def make_object(points, normals, triangles, attributes, material, placement):
    mesh = bpy.data.meshes.new("mesh")
    mesh.from_pydata(points.tolist(), [], triangles.tolist())
    corners = np.array([loop.vertex_index for loop in mesh.loops])
    if "TEXCOORD_0" in attributes:
        uvs = attributes["TEXCOORD_0"][corners] * (1, -1) + (0, 1)
        mesh.uv_layers.new().data.foreach_set("uv", uvs.ravel())
    colors = mesh.color_attributes.new("Color", "FLOAT_COLOR", "CORNER")
    values = attributes["COLOR_0"][corners] if "COLOR_0" in attributes else np.ones((len(corners), 4))
    colors.data.foreach_set("color", values.ravel())
    mesh.polygons.foreach_set("use_smooth", np.ones(len(mesh.polygons), bool))
    mesh.use_auto_smooth = True
    normals = normals / np.maximum(np.linalg.norm(normals, axis=1), 1e-9)[:, None]
    mesh.normals_split_custom_set_from_vertices(normals.tolist())
    mesh.materials.append(material)
    item = bpy.data.objects.new("item", mesh)
    item.matrix_world = TO_BLENDER @ placement
    bpy.context.collection.objects.link(item)


def make_material(file, data):
    pbr = data["pbrMetallicRoughness"]
    material = bpy.data.materials.new(data["name"])
    material.use_nodes = True
    material.use_backface_culling = True
    nodes, links = material.node_tree.nodes, material.node_tree.links
    shader = nodes["Principled BSDF"]
    shader.inputs["Roughness"].default_value = pbr["roughnessFactor"]
    shader.inputs["Specular"].default_value = 0.3
    color = nodes.new("ShaderNodeVertexColor")
    color.layer_name = "Color"
    mix = nodes.new("ShaderNodeMixRGB")
    mix.blend_type, mix.inputs[0].default_value = "MULTIPLY", 1
    mix.inputs[2].default_value = pbr["baseColorFactor"]
    links.new(color.outputs[0], mix.inputs[1])
    output = mix.outputs[0]
    if "baseColorTexture" in pbr:
        image = file.json["images"][file.json["textures"][pbr["baseColorTexture"]["index"]]["source"]]
        path = tempfile.mktemp(".jpg" if "jpeg" in image["mimeType"] else ".png")
        open(path, "wb").write(file.view(image["bufferView"]))
        texture = nodes.new("ShaderNodeTexImage")
        texture.image = bpy.data.images.load(path)
        texture.image.pack()
        os.remove(path)
        both = nodes.new("ShaderNodeMixRGB")
        both.blend_type, both.inputs[0].default_value = "MULTIPLY", 1
        links.new(output, both.inputs[1])
        links.new(texture.outputs[0], both.inputs[2])
        output = both.outputs[0]
    if "emissiveFactor" in data:
        if "emissiveTexture" in data:
            links.new(output, shader.inputs["Emission"])
        else:
            shader.inputs["Emission"].default_value = (*data["emissiveFactor"], 1)
    links.new(output, shader.inputs["Base Color"])
    return material


def read_clip(path, time):
    """The pose of a clip at a time, as {joint: (rotation, translation)}."""
    clip = Reader(path)
    animation, pose = clip.json["animations"][0], {}
    for channel in animation["channels"]:
        sampler = animation["samplers"][channel["sampler"]]
        keys, values = clip.array(sampler["input"]), clip.array(sampler["output"])
        value = values[int(np.argmin(abs(keys - time)))]
        name = clip.json["nodes"][channel["target"]["node"]]["name"]
        rotation, place = pose.get(name, (None, None))
        pose[name] = (value, place) if channel["target"]["path"] == "rotation" else (rotation, value)
    return pose


def scaled(pose, model, clip_path, time):
    """Hips and Root travel are for a figure of the sidecar's hip height. Wrestlers who move together keep the original
    distances."""
    notes = json.load(open(clip_path[:-4] + ".json"))
    size = next(n for n in model.nodes if n["name"] == "Hips")["translation"][1] / notes["hipHeight"]
    own = np.interp(time, *zip(*notes.get("ownSize", [(0, 1)])))
    factors = {"Root": 1 if "ownSize" in notes else size, "Hips": 1 + (size - 1) * own}
    return {name: (r, None if t is None else np.array(t) * factors[name]) for name, (r, t) in pose.items()}


def light(kind, place, energy, color=(1, 1, 1), size=1.0, look=(0, 1, 0)):
    data = bpy.data.lights.new("light", kind)
    data.energy, data.color = energy, color
    if kind == "SPOT":
        data.spot_size, data.spot_blend = 1.6, 0.7
    if kind != "SUN":
        data.shadow_soft_size = size
    item = bpy.data.objects.new("light", data)
    start, end = TO_BLENDER @ Vector(place), TO_BLENDER @ Vector(look)
    item.location, item.rotation_euler = start, (end - start).to_track_quat("-Z", "Y").to_euler()
    bpy.context.collection.objects.link(item)
    return data


def main():
    parser = argparse.ArgumentParser()
    parser.add_argument("out")
    parser.add_argument("files", nargs="+")
    for name, default in {"clip": None, "times": "0", "angles": "0,45,90,180", "size": "1600x900", "zoom": None, "eye": None, "look": "0,0.8,0",
                          "crowd": None, "engine": "BLENDER_EEVEE", "fov": "40"}.items():
        parser.add_argument("--" + name, default=default)
    parser.add_argument("--columns", type=int, default=8)
    parser.add_argument("--place", action="append", default=[])
    options = parser.parse_args(sys.argv[sys.argv.index("--") + 1:])
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    models = [Model(path) for path in options.files]
    times = [float(t) for t in options.times.split(",")]
    camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    bpy.context.collection.objects.link(camera)
    scene.camera = camera
    scene.render.resolution_x, scene.render.resolution_y = map(int, options.size.split("x"))
    world = scene.world = bpy.data.worlds.new("world")
    world.use_nodes = True

    if options.eye:
        models[0].build(Matrix())
        for model, place in zip(models[1:], options.place):
            x, yaw = map(float, place.split(","))
            pose = scaled(read_clip(options.clip, times[0]), model, options.clip, times[0]) if options.clip else None
            model.build(Matrix.Translation((x, 0, 0)) @ Matrix.Rotation(np.radians(yaw), 4, "Y"), pose)
        if options.crowd:
            crowd = Model(options.crowd)
            for seat in json.load(open(options.crowd[:-4] + ".json")):
                crowd.build(Matrix.Translation((seat["x"], seat["y"], seat["z"])) @ Matrix.Rotation(np.radians(seat["yaw"]), 4, "Y"), None,
                            f"Fan{seat['kind']}")
        world.node_tree.nodes["Background"].inputs[0].default_value = (0.015, 0.02, 0.04, 1)
        light("SPOT", (3, 6.2, 4.2), 900, (1, 0.93, 0.82), 0.3, (0, 0, 0))
        light("SPOT", (-4.2, 6.2, 2), 500, (1, 0.95, 0.9), 0.3, (0, 0, 0))
        light("SPOT", (-2, 6.2, -4.2), 700, (0.6, 0.75, 1), 0.3, (0, 0, 0))
        light("SUN", (0, 10, 4), 0.25, (0.6, 0.7, 1))
        eye, look = ([float(v) for v in text.split(",")] for text in (options.eye, options.look))
        camera.data.angle = np.radians(float(options.fov) * 16 / 9)
    else:
        angles = [float(a) for a in options.angles.split(",")]
        cells = [(model, time, angle) for model in models for time in times for angle in angles]
        columns = min(options.columns, len(cells))
        rows = -(-len(cells) // columns)
        width, height = {"head": (0.42, 0.42), "hand": (0.5, 0.4), "foot": (0.5, 0.5)}.get(options.zoom, (1.5, 2.35))
        for k, (model, time, angle) in enumerate(cells):
            pose = scaled(read_clip(options.clip, time), model, options.clip, time) if options.clip else None
            spot = Vector(((k % columns - (columns - 1) / 2) * width, -(k // columns) * height, 0))
            turn = Matrix.Rotation(np.radians(-angle), 4, "Y")
            if options.zoom:
                joint = {"head": "Head", "hand": "HandL", "foot": "FootL"}[options.zoom]
                at = model.world(pose)[[n["name"] for n in model.nodes].index(joint)][:3, 3]
                spot -= turn @ (Vector(at) + Vector((0, {"head": 0.06, "hand": -0.05, "foot": 0.1}[options.zoom], 0)))
            model.build(Matrix.Translation(spot) @ turn, pose)
        middle = -(rows - 1) / 2 * height + (0 if options.zoom else 1.08)
        aspect = scene.render.resolution_x / scene.render.resolution_y
        camera.data.type = "ORTHO"
        camera.data.ortho_scale = max(columns * width, rows * height * aspect)
        eye, look = (0, middle + (0 if options.zoom else 1.5), 30), (0, middle, 0)
        world.node_tree.nodes["Background"].inputs[0].default_value = (0.22, 0.24, 0.28, 1)
        light("SUN", (4, 8, 6), 3.0, (1, 0.95, 0.88), look=(0, 0, 0))
        light("SUN", (-6, 5, -5), 2.0, (0.65, 0.8, 1), look=(0, 0, 0))
    start, end = TO_BLENDER @ Vector(eye), TO_BLENDER @ Vector(look)
    camera.location, camera.rotation_euler = start, (end - start).to_track_quat("-Z", "Y").to_euler()
    scene.render.engine = options.engine
    if options.engine == "CYCLES":
        scene.cycles.samples = 12
    else:
        scene.eevee.taa_render_samples = 8
        scene.eevee.use_gtao = True
    scene.view_settings.view_transform = "Standard"
    scene.render.filepath = os.path.abspath(options.out)
    bpy.ops.render.render(write_still=True)


if __name__ == "__main__":
    main()
