"""Turns a distance field into an even mesh of triangles: fine on face and hands, coarse elsewhere, both halves alike."""
import bmesh
import bpy
import numpy as np

CELL = 0.006


def extract(field, low, high):
    """The surface of the left half as small quads."""
    low = np.array([-2 * CELL, low[1], low[2]])
    counts = (np.ceil((np.array(high) - low) / CELL / 4).astype(int) * 4) + 1
    values = np.full(counts, 1, np.float32)
    coarse = np.stack(np.meshgrid(*[np.arange(0, n, 4) for n in counts], indexing="ij"), -1).reshape(-1, 3)
    near = coarse[abs(field.distance(low + coarse * CELL)) < CELL * 9]
    block = np.stack(np.meshgrid(*[np.arange(-2, 3)] * 3, indexing="ij"), -1).reshape(1, -1, 3)
    cells = (near[:, None] + block).reshape(-1, 3)
    cells = cells[((cells >= 0) & (cells < counts)).all(1)]
    flat = np.unique(np.ravel_multi_index(cells.T, counts))
    cells = np.stack(np.unravel_index(flat, counts), -1)
    values.ravel()[flat] = np.concatenate([field.distance(low + part * CELL) for part in np.array_split(cells, max(1, len(cells) // 200000))])
    # Points that the coarse pass skipped take the sign of their surroundings, so that the inside stays inside.
    skipped = np.ones(counts, bool)
    skipped.ravel()[flat] = False
    inside = field.distance(low + coarse * CELL).reshape([len(range(0, n, 4)) for n in counts]) < 0
    spread = inside.repeat(4, 0).repeat(4, 1).repeat(4, 2)[:counts[0], :counts[1], :counts[2]]
    values[skipped & spread] = -1

    solid = values < 0
    corners = [solid[a:counts[0] - 1 + a, b:counts[1] - 1 + b, c:counts[2] - 1 + c] for a in (0, 1) for b in (0, 1) for c in (0, 1)]
    count = sum(corner.astype(np.int8) for corner in corners)
    cell = np.argwhere((count > 0) & (count < 8))
    index = np.full(counts - 1, -1)
    index[tuple(cell.T)] = np.arange(len(cell))
    quads = []
    for axis in range(3):
        ahead = np.moveaxis(solid, axis, 0)
        crossing = np.argwhere(np.moveaxis(ahead[1:] != ahead[:-1], 0, axis))
        u, v = np.eye(3, dtype=int)[(axis + 1) % 3], np.eye(3, dtype=int)[(axis + 2) % 3]
        crossing = crossing[(crossing[:, (axis + 1) % 3] > 0) & (crossing[:, (axis + 2) % 3] > 0)]
        crossing = crossing[(crossing < counts - 1).all(1)]
        around = [index[tuple((crossing - du * u - dv * v).T)] for du, dv in ((1, 1), (0, 1), (0, 0), (1, 0))]
        quad = np.stack(around, -1)
        outward = solid[tuple(crossing.T)]
        quad[~outward] = quad[~outward][:, ::-1]
        quads.append(quad)
    points = low + (cell + 0.5) * CELL
    for _ in range(3):
        points = field.project(points)
    return points, np.concatenate(quads)


def remesh(field, points, quads, size, enough=11000, rounds=9):
    """Triangles whose edges are as long as size(points) asks, by splitting, collapsing, flipping and relaxing."""
    mesh = bpy.data.meshes.new("half")
    mesh.from_pydata(points.tolist(), [], quads.tolist())
    bm = bmesh.new()
    bm.from_mesh(mesh)
    bmesh.ops.bisect_plane(bm, geom=bm.verts[:] + bm.edges[:] + bm.faces[:], dist=1e-5, plane_co=(0, 0, 0), plane_no=(1, 0, 0), clear_inner=True)
    bmesh.ops.triangulate(bm, faces=bm.faces)
    while len(bm.faces) > enough:  # reduces the faces here, since Blender's own reduction differs from run to run
        collapse_short(bm, size)
        relax(bm, field, last=False)  # thin shapes would collapse into themselves
    for turn in range(rounds):
        split_long(bm, size)
        for _ in range(4):
            collapse_short(bm, size)
        flip(bm)
        relax(bm, field, last=turn == rounds - 1)
    bmesh.ops.mirror(bm, geom=bm.verts[:] + bm.edges[:] + bm.faces[:], axis="X", merge_dist=1e-5)
    keep_largest(bm)
    bmesh.ops.recalc_face_normals(bm, faces=bm.faces)
    return bm


def keep_largest(bm):
    """Drops the walls of hollows that shapes enclosed between them."""
    islands, seen = [], set()
    for start in bm.verts:
        if start in seen:
            continue
        island, todo = [], [start]
        seen.add(start)
        while todo:
            vertex = todo.pop()
            island.append(vertex)
            for edge in vertex.link_edges:
                other = edge.other_vert(vertex)
                if other not in seen:
                    seen.add(other)
                    todo.append(other)
        islands.append(island)
    islands.sort(key=len)
    bmesh.ops.delete(bm, geom=[vertex for island in islands[:-1] for vertex in island], context="VERTS")


def wanted(size, edges):
    middle = np.array([(e.verts[0].co + e.verts[1].co) / 2 for e in edges])
    return np.array([e.calc_length() for e in edges]) / size(middle)


def split_long(bm, size):
    edges = bm.edges[:]
    longest = [e for e, ratio in zip(edges, wanted(size, edges)) if ratio > 1.35]
    bmesh.ops.subdivide_edges(bm, edges=longest, cuts=1)
    bmesh.ops.triangulate(bm, faces=[f for f in bm.faces if len(f.verts) > 3])


def collapse_short(bm, size):
    edges = bm.edges[:]
    ratios = wanted(size, edges)
    locked, targets = set(), {}
    for k in np.argsort(ratios, kind="stable"):
        if ratios[k] > 0.75:
            break
        edge = edges[k]
        a, b = edge.verts
        if a.is_boundary and b.is_boundary and not edge.is_boundary:
            continue
        around_a, around_b = {e.other_vert(a) for e in a.link_edges}, {e.other_vert(b) for e in b.link_edges}
        if len(around_a & around_b) != len(edge.link_faces) or (around_a | around_b) & locked:
            continue
        if a.is_boundary and not b.is_boundary:
            a, b = b, a
        elif a.is_boundary == b.is_boundary:
            b.co = (a.co + b.co) / 2
        targets[a] = b
        locked |= {a, b}
    bmesh.ops.weld_verts(bm, targetmap=targets)


def flip(bm):
    """Turns edges where that brings their corners closer to six neighbours, and never folds the surface."""
    def ideal(v):
        return 4 if v.is_boundary else 6

    for edge in bm.edges[:]:
        if not edge.is_valid or len(edge.link_faces) != 2:
            continue
        a, b = edge.verts
        c, d = ([v for v in f.verts if v not in (a, b)][0] for f in edge.link_faces)
        if c is d:  # both sides of a sheet without thickness
            continue
        before = sum(abs(len(v.link_edges) - ideal(v)) for v in (a, b, c, d))
        after = sum(abs(len(v.link_edges) + change - ideal(v)) for v, change in ((a, -1), (b, -1), (c, 1), (d, 1)))
        if after >= before or bm.edges.get((c, d)):
            continue
        one, two = (a.co - c.co).cross(d.co - c.co), (d.co - c.co).cross(b.co - c.co)
        if one.length < 1e-9 or two.length < 1e-9 or one.normalized().dot(two.normalized()) < 0.5:
            continue
        bmesh.utils.edge_rotate(edge, True)


def relax(bm, field, last):
    bm.verts.index_update()
    points = np.array([v.co for v in bm.verts])
    border = np.array([v.is_boundary for v in bm.verts])
    pairs = np.array([[v.index for v in e.verts] for e in bm.edges])
    total, count = np.zeros_like(points), np.zeros(len(points))
    for a, b in ((0, 1), (1, 0)):
        use = ~border[pairs[:, a]] | border[pairs[:, b]]
        np.add.at(total, pairs[use, a], points[pairs[use, b]])
        np.add.at(count, pairs[use, a], 1)
    moved = points + 0.6 * (total / np.maximum(count, 1)[:, None] - points)
    normals = field.gradient(points)
    moved -= ((moved - points) * normals).sum(1)[:, None] * normals
    for _ in range(2 if last else 1):
        step = field.project(moved)
        step[border, 0] = 0
        moved = step
    for end in field.ends:
        moved[np.linalg.norm(moved - end, axis=1).argmin()] = end
    for v, co in zip(bm.verts, moved):
        v.co = co
