"""Living faces: a figure's eyes and mouth are parts of their own, whose picture has a cell for each expression of
kit.py. figures.py uses this; to paint the expressions of finished figures again:

    python3 tools/art/faces.py [Name ...]

Needs python3-numpy and python3-pil, but no Blender. Run outfits.py afterwards."""
import sys

import numpy as np

import body
import flex
import kit
import lively
import pictures
import skeleton
from characters import CAST
from gltf import Reader, Writer
from lively import in_head
from skin import CHARACTERS, PICTURE
from texels import shaded, spread, texels

CELL = np.array([256, 128])  # pixels; src/fight/presentation/LivingFace.cpp knows the order of the cells
COLUMNS, ROWS = 4, 5
MARGIN = 4
# For each part of the face: which entry of a figure sets its look, the looks that it can have, and its first row of
# cells in the picture
PARTS = {"Eyes": ("look", kit.EYES, 0), "Mouth": ("mouth", kit.MOUTHS, 3)}
HEAD = (0, 704, 620, 320)  # the head's place on the body's picture


def find(points, uvs, triangles, joints, scale, row):
    """The triangles of each part."""
    at, on_picture = in_head(points, joints, scale, row)[triangles].mean(1), uvs[triangles].mean(1) * (1, -1) + (0, 1)
    x, y, width, height = HEAD
    front = ((on_picture * PICTURE > (x, y)) & (on_picture * PICTURE < (x + width, y + height))).all(1)
    front &= (abs(at[:, 0]) < np.where(at[:, 1] > 0.082, 0.062, 0.046)) & (at[:, 2] > 0.03) & (at[:, 1] > 0.006) & (at[:, 1] < 0.149)
    return {"Eyes": front & (at[:, 1] > 0.082), "Mouth": front & (at[:, 1] <= 0.082)}


def on_cell(uvs, part):
    """Places on the body's picture as places on the first cell of the part."""
    low, high = uvs.min(0), uvs.max(0)
    cell = MARGIN + (uvs - low) / (high - low) * (CELL - 2 * MARGIN)
    return (cell + (0, PARTS[part][2] * CELL[1])) / (CELL * (COLUMNS, ROWS))


def paint(parts, field, joints, scale, row):
    """The picture with all cells. For each part, `parts` has points, places on the first cell, triangles, and how far
    the jaw moves each point."""
    picture = np.zeros((ROWS * CELL[1], COLUMNS * CELL[0], 3), np.float32)
    for part, (points, uvs, triangles, shares) in parts.items():
        setting, looks, first = PARTS[part]
        on_first = uvs * (COLUMNS, ROWS) - (0, first)
        position, covered = texels(on_first[triangles], triangles, points, tuple(CELL))
        at = field.project(position[covered])
        surface, shade = kit.Surface(at, field.part_distances(at), joints, scale, row), shaded(field, at, joints, scale)
        for k, look in enumerate(looks):
            cell = np.zeros((*CELL[::-1], 3), np.float32)
            surface.row = row | {setting: look}
            shown, _ = texels(on_first[triangles], triangles, lively.open_jaw(points, shares, looks[look].get("jaw", 0), joints, scale, row), tuple(CELL))
            surface.lips = in_head(shown[covered] * np.where(shown[covered][:, :1] < 0, (-1, 1, 1), 1), joints, scale, row)
            cell[covered] = kit.colors(surface, surface.row) * shade
            y, x = (first + k // COLUMNS) * CELL[1], k % COLUMNS * CELL[0]
            picture[y:y + CELL[1], x:x + CELL[0]] = spread(cell, covered, 24)
    return pictures.jpeg(picture, 84)


def save(name, row, field, joints, scale, picture, points, normals, uvs, triangles, bones, weights, changes):
    """Writes a figure: its body with that picture (a JPEG file), its face, and its skeleton."""
    found = find(points, uvs, triangles, joints, scale, row)
    bones, weights = lively.bind(points, bones, weights, field, joints, scale, row)
    parts = {}
    for part, chosen in {"Body": ~np.any(list(found.values()), axis=0), **found}.items():
        used, corners = np.unique(triangles[chosen], return_inverse=True)
        at = uvs[used] if part == "Body" else on_cell(uvs[used], part)
        parts[part] = points[used], normals[used], corners.reshape(-1, 3), at, bones[used], weights[used], changes[used]
    write(name, row, field, joints, scale, picture, parts)


def write(name, row, field, joints, scale, picture, parts):
    writer = Writer()
    on_body = writer.image(picture, "image/jpeg")
    on_face = writer.image(paint({part: (arrays[0], arrays[3], arrays[2], lively.jaw_shares(*arrays[4:6])) for part, arrays in parts.items() if part != "Body"}, field, joints, scale, row), "image/jpeg")
    nodes = skeleton.add_nodes(writer, joints)
    skeleton.add_partly(writer, nodes)
    places = [joints[skeleton.bone_of(joint)] for joint in skeleton.JOINTS] + lively.add_nodes(writer, nodes, joints, scale, row)
    inverse = np.tile(np.eye(4, dtype=np.float32), (len(nodes), 1, 1))
    inverse[:, 3, :3] = -np.array(places)  # the file needs each matrix by columns
    writer.json["skins"] = [{"joints": nodes, "skeleton": nodes[0], "inverseBindMatrices": writer.accessor(inverse.reshape(-1, 16)), "extras": {"flex": flex.described()}}]
    primitives = []
    for part, (points, normals, corners, uvs, bones, weights, changes) in parts.items():
        material = writer.material(name if part == "Body" else part, roughness=0.72, texture=on_body if part == "Body" else on_face)
        primitives.append(writer.primitive(points, normals, corners, material, uvs=uvs, joints=bones, weights=weights))
        flex.write(writer, primitives[-1], points, changes)
    writer.node(name, mesh=writer.mesh(name, primitives), skin=0)
    skeleton.add_palms(writer, nodes, joints)
    writer.save(CHARACTERS + name + ".glb")


def paint_again(name):
    file, row = Reader(CHARACTERS + name + ".glb"), CAST[name]
    parts = {}
    for part, primitive in zip(("Body", *PARTS), file.json["meshes"][0]["primitives"]):
        points, normals, uvs, bones, weights = (file.array(primitive["attributes"][key]) for key in ("POSITION", "NORMAL", "TEXCOORD_0", "JOINTS_0", "WEIGHTS_0"))
        parts[part] = points, normals, file.array(primitive["indices"]).reshape(-1, 3).astype(int), uvs, bones, weights, flex.read(file, primitive, len(points))
    field, joints, scale = body.build(row)
    write(name, row, field, joints, scale, file.view(file.json["images"][0]["bufferView"]), parts)


if __name__ == "__main__":
    for chosen in sys.argv[1:] or CAST:
        paint_again(chosen)
