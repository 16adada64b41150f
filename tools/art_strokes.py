"""Strokes of varying width for tools/make_art, which SVG itself lacks.

<path data-taper="x y width, x y width, …"/> is a smooth curve through the points: hair, ribbons, feathers, horns.
<path data-limb="…"/> runs straight from point to point with rounded joints: arms and legs.
A width of 0 gives a sharp tip. Other ends are round, or flat with data-cut="start", "end" or "both".
Several strokes are separated by ";", and each is painted over the one before.
"""

import math

SAMPLES = 12  # per segment, and per round end


def blend(points, weights):
    return tuple(sum(point[axis] * weight for point, weight in zip(points, weights)) for axis in range(3))


def curve(points):
    """Samples a Catmull-Rom spline through the points."""
    padded = [blend(points[:2], (2, -1)), *points, blend(points[-2:], (-1, 2))]
    for i in range(len(points) - 1):
        for t in (step / SAMPLES for step in range(SAMPLES)):
            yield blend(padded[i:i + 4], (-t * (1 - t) ** 2 / 2, 1 - 2.5 * t * t + 1.5 * t ** 3,
                                          t / 2 + 2 * t * t - 1.5 * t ** 3, -t * t * (1 - t) / 2))
    yield points[-1]


def bones(points):
    """Samples straight segments, with every corner rounded."""
    corners = [points[0]]
    for before, joint, after in zip(points, points[1:], points[2:]):
        arc = blend((joint, before), (0.8, 0.2)), joint, blend((joint, after), (0.8, 0.2))
        corners += [blend(arc, ((1 - t) ** 2, 2 * t * (1 - t), t * t)) for t in (step / 6 for step in range(7))]
    corners.append(points[-1])
    for a, b in zip(corners, corners[1:]):
        steps = max(1, round(math.dist(a[:2], b[:2]) / 10))
        yield from (blend((a, b), (1 - step / steps, step / steps)) for step in range(steps))
    yield points[-1]


def outline(spine, cut):
    """The path data of the shape around a sampled centre line."""
    def beside(i, turn, reach=1.0):
        (x, y, width), before, after = spine[i], spine[max(i - 1, 0)], spine[min(i + 1, len(spine) - 1)]
        heading = math.atan2(after[1] - before[1], after[0] - before[0])
        along, across = (max(width, 0) / 2 * part for part in (math.cos(turn) * reach, math.sin(turn)))
        return (x + along * math.cos(heading) - across * math.sin(heading),
                y + along * math.sin(heading) + across * math.cos(heading))

    def side(turn):
        # On the inside of a tight bend the edge would loop; those points lie within the stroke and are dropped.
        for i in range(len(spine)):
            point, radius = beside(i, turn), spine[i][2] / 2
            if all(math.dist(point, other[:2]) > min(radius, other[2] / 2) - 0.5 for other in spine):
                yield point

    def end(i, start, flat):
        return [beside(i, start + math.pi * step / SAMPLES, 0.25 if flat else 1) for step in range(SAMPLES + 1)]

    points = [*side(-math.pi / 2), *end(len(spine) - 1, -math.pi / 2, cut in ("end", "both")),
              *reversed(list(side(math.pi / 2))), *end(0, math.pi / 2, cut in ("start", "both"))]
    return "M" + " ".join(f"{x:.1f} {y:.1f}" for x, y in points) + "Z"


def parse(stroke):
    points = [tuple(float(word) for word in point.split()) for point in stroke.split(",")]
    if len(points) < 2 or any(len(point) != 3 for point in points):
        raise ValueError(f'the stroke "{stroke.strip()}" wants two or more points of x, y and width')
    return points


def expand(root):
    """Turns every such stroke of a drawing into a plain path. Returns whether there was one."""
    found = False
    for element in list(root.iter()):
        for name, sample in (("data-taper", curve), ("data-limb", bones)):
            if name not in element.attrib:
                continue
            found = True
            shapes = [outline(list(sample(parse(stroke))), element.get("data-cut"))
                      for stroke in element.attrib.pop(name).split(";")]
            if len(shapes) == 1:
                element.set("d", shapes[0])
                continue
            for shape in shapes:
                element.append(element.makeelement(element.tag, {"d": shape}))
            element.tag = element.tag.removesuffix("path") + "g"
    return found
