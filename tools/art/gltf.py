"""Reads and writes the glTF 2.0 binary files of this project: only what the game uses, the same bytes on every run."""
import json
import struct

import numpy as np

COMPONENTS = {np.dtype(np.uint8): 5121, np.dtype(np.int16): 5122, np.dtype(np.uint16): 5123, np.dtype(np.uint32): 5125, np.dtype(np.float32): 5126}
SHAPES = {1: "SCALAR", 2: "VEC2", 3: "VEC3", 4: "VEC4", 16: "MAT4"}


def linear(hex_color):
    """'#rrggbb' as the linear colour that factors and COLOR_0 hold."""
    srgb = np.array([int(hex_color[i:i + 2], 16) for i in (1, 3, 5)]) / 255.0
    return np.where(srgb <= 0.04045, srgb / 12.92, ((srgb + 0.055) / 1.055) ** 2.4)


class Writer:
    def __init__(self):
        self.json = {"asset": {"version": "2.0", "generator": "tools/art"}, "scene": 0, "scenes": [{"nodes": []}],
                     "nodes": [], "accessors": [], "bufferViews": []}
        self.data = bytearray()

    def _view(self, raw, target=None):
        self.data += b"\0" * (-len(self.data) % 4)
        view = {"buffer": 0, "byteOffset": len(self.data), "byteLength": len(raw)}
        if target:
            view["target"] = target
        self.data += raw
        return self._add("bufferViews", view)

    def _add(self, kind, item):
        items = self.json.setdefault(kind, [])
        items.append(item)
        return len(items) - 1

    def accessor(self, array, target=None, bounds=False, normalized=False):
        array = np.ascontiguousarray(array)
        width = 1 if array.ndim == 1 else array.shape[1]
        accessor = {"bufferView": self._view(array.tobytes(), target), "componentType": COMPONENTS[array.dtype],
                    "count": len(array), "type": SHAPES[width]}
        if normalized:
            accessor["normalized"] = True
        if bounds:
            flat = array.reshape(len(array), width)
            accessor["min"], accessor["max"] = flat.min(0).tolist(), flat.max(0).tolist()
        return self._add("accessors", accessor)

    def image(self, raw, mime):
        image = self._add("images", {"bufferView": self._view(raw), "mimeType": mime})
        sampler = self._add("samplers", {"magFilter": 9729, "minFilter": 9987}) if image == 0 else 0
        return self._add("textures", {"source": image, "sampler": sampler})

    def material(self, name, color=(1, 1, 1), roughness=0.8, emissive=None, texture=None, two_sided=False):
        pbr = {"baseColorFactor": [round(float(c), 5) for c in color] + [1.0], "metallicFactor": 0.0, "roughnessFactor": roughness}
        if texture is not None:
            pbr["baseColorTexture"] = {"index": texture}
        material = {"name": name, "pbrMetallicRoughness": pbr}
        if emissive is not None:
            material["emissiveFactor"] = [round(float(min(c, 1)), 5) for c in emissive]
        if two_sided:
            material["doubleSided"] = True
        return self._add("materials", material)

    def primitive(self, positions, normals, triangles, material, colors=None, uvs=None, joints=None, weights=None):
        attributes = {"POSITION": self.accessor(np.float32(positions), 34962, bounds=True)}
        if colors is not None:
            rgba = np.ones((len(colors), 4))
            rgba[:, :len(colors[0])] = np.clip(colors, 0, 1)
            attributes["COLOR_0"] = self.accessor(np.uint16(np.round(rgba * 65535)), 34962, normalized=True)
        if joints is None:
            attributes["NORMAL"] = self.accessor(np.float32(normals), 34962)
            if uvs is not None:
                attributes["TEXCOORD_0"] = self.accessor(np.float32(uvs), 34962)
        else:  # figures have many points, which need no finer numbers than these
            for name, values, kind in (("NORMAL", normals, np.int16), ("TEXCOORD_0", uvs, np.uint16), ("WEIGHTS_0", weights, np.uint16)):
                whole = np.round(np.clip(values, -1 if kind == np.int16 else 0, 1) * np.iinfo(kind).max)
                attributes[name] = self.accessor(kind(whole), 34962, normalized=True)
            attributes["JOINTS_0"] = self.accessor(np.uint8(joints), 34962)
        kind = np.uint16 if len(positions) < 65536 else np.uint32
        return {"attributes": attributes, "indices": self.accessor(kind(np.ravel(triangles)), 34963), "material": material}

    def mesh(self, name, primitives):
        return self._add("meshes", {"name": name, "primitives": primitives})

    def node(self, name, parent=None, translation=None, **more):
        node = {"name": name, **more}
        if translation is not None:
            node["translation"] = [round(float(v), 6) for v in translation]
        index = self._add("nodes", node)
        if parent is None:
            self.json["scenes"][0]["nodes"].append(index)
        else:
            self.json["nodes"][parent].setdefault("children", []).append(index)
        return index

    def animate(self, name, times, tracks):
        """`tracks` are (node, "translation" or "rotation", values at those times)."""
        keys = self.accessor(np.float32(times), bounds=True)
        animation = {"name": name, "channels": [], "samplers": []}
        for sampler, (node, path, values) in enumerate(tracks):
            output = self.accessor(values, normalized=values.dtype == np.int16)
            animation["samplers"].append({"input": keys, "interpolation": "LINEAR", "output": output})
            animation["channels"].append({"sampler": sampler, "target": {"node": node, "path": path}})
        self.json["animations"] = [animation]

    def save(self, path):
        self.data += b"\0" * (-len(self.data) % 4)
        self.json["buffers"] = [{"byteLength": len(self.data)}]
        text = json.dumps(self.json, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        with open(path, "wb") as file:
            file.write(struct.pack("<4sIII4s", b"glTF", 2, 28 + len(text) + len(self.data), len(text), b"JSON"))
            file.write(text + struct.pack("<I4s", len(self.data), b"BIN\0") + self.data)


class Reader:
    """A file as its JSON and arrays; for previews and checks."""

    def __init__(self, path):
        raw = open(path, "rb").read()
        length = struct.unpack_from("<I", raw, 12)[0]
        self.json = json.loads(raw[20:20 + length])
        self.data = raw[28 + length:]

    def view(self, index):
        view = self.json["bufferViews"][index]
        return self.data[view["byteOffset"]:view["byteOffset"] + view["byteLength"]]

    def array(self, index):
        accessor = self.json["accessors"][index]
        kind = {code: dtype for dtype, code in COMPONENTS.items()}[accessor["componentType"]]
        width = {name: width for width, name in SHAPES.items()}[accessor["type"]]
        array = np.frombuffer(self.view(accessor["bufferView"]), kind)[:accessor["count"] * width]
        array = array.reshape(-1, width) if width > 1 else array
        return array / np.iinfo(kind).max if accessor.get("normalized") else array
