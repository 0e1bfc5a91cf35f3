"""Whole wrestlers in the middle of something, larger than the portraits: for the menus' cards and free sides. Run:
  xvfb-run -a blender -b --factory-startup -P tools/art/heroes.py -- [Titan ...]   (without names: all of them)"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
import numpy as np
from mathutils import Vector

from characters import WRESTLERS
from pictures import slim
from portraits import TEXTURES, VIEW, corners, figure, render

SIZE = 720  # pixels


def hero(name):
    clip, time, yaw = WRESTLERS[name]["hero"]  # the angle is that of the face
    figure(name, clip, time, yaw, by_face=True)
    points = np.concatenate([corners(each) for each in bpy.context.scene.objects])
    low, high = points.min(0), points.max(0)
    height = max(high[1] - low[1], high[0] - low[0]) * 1.05
    distance = height / 2 / np.tan(np.radians(VIEW / 2)) + 0.3
    path = f"{TEXTURES}Heroes/{name}.png"
    render(path, SIZE, Vector(((low[0] + high[0]) / 2, (low[1] + high[1]) / 2, 0)), 0, distance)
    slim(path)


if __name__ == "__main__":
    for each in sys.argv[sys.argv.index("--") + 1:] or WRESTLERS:
        hero(each)
