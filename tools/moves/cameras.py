#!/usr/bin/env python3
"""Writes the camera's ways through specials, as clips under content/cameras. Run it after a change, and commit the files.

    tools/moves/cameras.py

Places are metres from a fighter who looks along z, with his opponent before him; x points to the audience that the camera belongs to.
"""
import json
import math
import pathlib
import struct

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
FPS, SECONDS = 30, 3.0
FACING = math.radians(270)  # how the camera hangs on the joint that the clip moves

# From and to: degrees round the middle between both, distance from it, height, and the height that it looks at
WAYS = {
    "Orbit": ((42, 3.5, 1.3, 1.0), (-30, 3.0, 1.0, 0.8)),
    "Low": ((-38, 3.3, 0.35, 1.1), (-8, 2.8, 0.55, 0.7)),
    "High": ((12, 3.4, 2.7, 0.9), (38, 3.1, 1.2, 0.7)),
    "Grip": ((52, 2.5, 1.5, 1.25), (24, 2.2, 1.35, 1.2)),
}


def times(a, b):
    (aw, ax, ay, az), (bw, bx, by, bz) = a, b
    return (aw * bw - ax * bx - ay * by - az * bz, aw * bx + ax * bw + ay * bz - az * by,
            aw * by - ax * bz + ay * bw + az * bx, aw * bz + ax * by - ay * bx + az * bw)


def about_y(angle):
    return math.cos(angle / 2), 0, math.sin(angle / 2), 0


def about_x(angle):
    return math.cos(angle / 2), math.sin(angle / 2), 0, 0


def pose(way, part):
    """Place and turn; it starts and ends gently."""
    part = part * part * (3 - 2 * part)
    angle, distance, height, target = (a + (b - a) * part for a, b in zip(*way))
    x, z = distance * math.cos(math.radians(angle)), 0.6 + distance * math.sin(math.radians(angle))
    look = (-x, target - height, 0.6 - z)
    yaw, pitch = math.atan2(look[0], look[2]), math.atan2(-look[1], math.hypot(look[0], look[2]))
    return (x, height, z), times(times(about_y(yaw), about_x(pitch)), about_y(-FACING))


def write(name, way):
    """The file's x goes the other way than the game's."""
    keys = [pose(way, frame / (FPS * SECONDS)) for frame in range(round(FPS * SECONDS) + 1)]
    columns = [[(frame / FPS,) for frame in range(len(keys))], [(-x, y, z) for (x, y, z), _ in keys], [(x, -y, -z, w) for _, (w, x, y, z) in keys]]
    data, views, accessors = b"", [], []
    for column, kind in zip(columns, ("SCALAR", "VEC3", "VEC4")):
        raw = b"".join(struct.pack(f"<{len(row)}f", *row) for row in column)
        views.append({"buffer": 0, "byteOffset": len(data), "byteLength": len(raw)})
        accessors.append({"bufferView": len(views) - 1, "componentType": 5126, "count": len(column), "type": kind})
        data += raw
    accessors[0] |= {"min": [0], "max": [SECONDS]}
    channels = [{"sampler": i, "target": {"node": 0, "path": path}} for i, path in enumerate(("translation", "rotation"))]
    animation = {"name": name, "channels": channels, "samplers": [{"input": 0, "output": i + 1} for i in range(2)]}
    text = json.dumps({"asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}], "nodes": [{"name": "Camera"}], "animations": [animation],
                       "buffers": [{"byteLength": len(data)}], "bufferViews": views, "accessors": accessors}, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    (CONTENT / f"cameras/{name}.glb").write_bytes(
        struct.pack("<4sIII4s", b"glTF", 2, 28 + len(text) + len(data), len(text), b"JSON") + text + struct.pack("<I4s", len(data), b"BIN\0") + data)


if __name__ == "__main__":
    for name, way in WAYS.items():
        write(name, way)
