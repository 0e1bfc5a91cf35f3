"""Plain shapes with vertex colours for arenas, crowds and props."""
import numpy as np

from gltf import linear


def color_of(color):
    return linear(color) if isinstance(color, str) else np.asarray(color, float)


class Shapes:
    """Collects triangles. Faces are flat unless a shape says otherwise."""

    def __init__(self):
        self.positions, self.normals, self.colors, self.uvs, self.triangles = [], [], [], [], []

    def _append(self, points, normals, colors, triangles, uvs=None):
        start = len(self.positions)
        self.positions += [tuple(p) for p in points]
        self.normals += [tuple(n) for n in normals]
        self.colors += [tuple(c) for c in colors]
        self.uvs += [tuple(u) for u in (uvs if uvs is not None else np.zeros((len(points), 2)))]
        self.triangles += [(a + start, b + start, c + start) for a, b, c in triangles]

    def face(self, points, color, uvs=None):
        """A flat convex polygon, counter-clockwise seen from its front. One colour, or one for each corner."""
        points = np.array(points, float)
        normal = np.cross(points[1] - points[0], points[2] - points[0])
        normal /= np.linalg.norm(normal) or 1
        colors = [color_of(c) for c in color] if isinstance(color, list) else [color_of(color)] * len(points)
        self._append(points, [normal] * len(points), colors, [(0, i, i + 1) for i in range(1, len(points) - 1)], uvs)

    def box(self, center, size, color, taper=(1, 1), yaw=0, skip="", bottom=None):
        """An upright box; its top is `taper` times as wide. `skip` leaves faces out: any of 'trbflx' top, right ..."""
        half = np.array(size, float) / 2
        c, s = np.cos(np.radians(yaw)), np.sin(np.radians(yaw))

        def corner(x, y, z):
            tx, tz = taper if y > 0 else (1, 1)
            px, pz = x * half[0] * tx, z * half[2] * tz
            return np.array(center) + (px * c + pz * s, y * half[1], -px * s + pz * c)

        faces = {"t": [(-1, 1, 1), (1, 1, 1), (1, 1, -1), (-1, 1, -1)], "b": [(-1, -1, -1), (1, -1, -1), (1, -1, 1), (-1, -1, 1)],
                 "f": [(-1, -1, 1), (1, -1, 1), (1, 1, 1), (-1, 1, 1)], "k": [(1, -1, -1), (-1, -1, -1), (-1, 1, -1), (1, 1, -1)],
                 "r": [(1, -1, 1), (1, -1, -1), (1, 1, -1), (1, 1, 1)], "l": [(-1, -1, -1), (-1, -1, 1), (-1, 1, 1), (-1, 1, -1)]}
        for name, corners in faces.items():
            if name not in skip:
                shade = [bottom or color if y < 0 else color for _, y, _ in corners]
                self.face([corner(*k) for k in corners], shade)

    def front(self, center, size, color, taper=(1, 1), bottom=None, columns=6):
        """The rounded front half of an upright body, such as a trunk; its top is `taper` times as wide."""
        half, angles = np.array(size, float) / 2, np.radians(np.linspace(-100, 100, columns))
        around = np.stack([np.sin(angles), np.cos(angles)], 1)
        points = [np.array(center) + (x * half[0] * wide, y * half[1], z * half[2] * deep)
                  for y, (wide, deep) in ((-1, (1, 1)), (1, taper)) for x, z in around]
        normals = [(x, 0, z) for _ in range(2) for x, z in around]
        colors = [color_of(bottom or color)] * columns + [color_of(color)] * columns
        triangles = [triangle for k in range(columns - 1) for triangle in ((k, k + 1, k + 1 + columns), (k, k + 1 + columns, k + columns))]
        self._append(points, normals, colors, triangles)

    def tube(self, start, end, radius, color, sides=8, end_radius=None, segments=1, caps=False):
        """A smooth round bar."""
        start, end = np.array(start, float), np.array(end, float)
        axis = (end - start) / np.linalg.norm(end - start)
        u = np.cross(axis, (0, 0, 1) if abs(axis[2]) < 0.9 else (1, 0, 0))
        u /= np.linalg.norm(u)
        v = np.cross(axis, u)
        end_radius = radius if end_radius is None else end_radius
        angles = np.arange(sides) * 2 * np.pi / sides
        ring = np.cos(angles)[:, None] * u + np.sin(angles)[:, None] * v
        points, normals = [], []
        for i in range(segments + 1):
            t = i / segments
            points += list(start + (end - start) * t + ring * (radius + (end_radius - radius) * t))
            normals += list(ring)
        triangles = []
        for i in range(segments):
            for k in range(sides):
                a, b = i * sides + k, i * sides + (k + 1) % sides
                triangles += [(a, b, b + sides), (a, b + sides, a + sides)]
        self._append(points, normals, [color_of(color)] * len(points), triangles)
        if caps:
            self.face(list((end + ring * end_radius)), color)
            self.face(list((start + ring * radius))[::-1], color)

    def ball(self, center, size, color, sides=6, rings=3):
        """A smooth ellipsoid."""
        size = np.array(size, float) / 2
        directions = [(0, 1, 0)]
        for r in range(1, rings):
            polar = np.pi * r / rings
            for k in range(sides):
                angle = 2 * np.pi * k / sides
                directions.append((np.sin(polar) * np.sin(angle), np.cos(polar), np.sin(polar) * np.cos(angle)))
        directions.append((0, -1, 0))
        directions = np.array(directions)
        triangles = [(0, 1 + k, 1 + (k + 1) % sides) for k in range(sides)]
        for r in range(rings - 2):
            for k in range(sides):
                a, b = 1 + r * sides + k, 1 + r * sides + (k + 1) % sides
                triangles += [(a, a + sides, b + sides), (a, b + sides, b)]
        last = len(directions) - 1
        triangles += [(last, last - sides + (k + 1) % sides, last - sides + k) for k in range(sides)]
        normals = directions / size
        normals /= np.linalg.norm(normals, axis=1)[:, None]
        self._append(np.array(center) + directions * size, normals, [color_of(color)] * len(directions), triangles)

    def ring(self, center, radius, thickness, color, sides=10, around=48):
        """A smooth closed ring that faces along z. `thickness` is the radius of its bar."""
        points, normals, triangles = [], [], []
        for i in range(around):
            a = 2 * np.pi * i / around
            out = np.array([np.cos(a), np.sin(a), 0])
            for k in range(sides):
                b = 2 * np.pi * k / sides
                normals.append(out * np.cos(b) + np.array([0, 0, np.sin(b)]))
                points.append(np.array(center) + out * radius + normals[-1] * thickness)
                here, there = i * sides, (i + 1) % around * sides
                next_ = (k + 1) % sides
                triangles += [(here + k, there + k, there + next_), (here + k, there + next_, here + next_)]
        self._append(points, normals, [color_of(color)] * len(points), triangles)

    def write(self, writer, name, material, parent=None, textured=False, **node):
        primitive = writer.primitive(self.positions, self.normals, self.triangles, material, colors=self.colors,
                                     uvs=self.uvs if textured else None)
        return writer.node(name, parent, mesh=writer.mesh(name, [primitive]), **node)
