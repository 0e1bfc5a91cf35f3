"""Whole wrestlers in the middle of something, larger than the portraits: for the menus' cards and free sides. Run:
  xvfb-run -a blender -b --factory-startup -P tools/art/heroes.py -- [Titan ...]   (without names: all of them)"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
import numpy as np
from mathutils import Vector

from portraits import TEXTURES, VIEW, corners, figure, render

SIZE = 720  # pixels
# The clip and its moment, and how far the face is turned away from the viewer, in degrees.
HEROES = {
    "Anvil": ("IntroPower", 1.2, 20), "Baker": ("IntroShow", 1.2, 20), "Comet": ("VictoryShow", 1.6, -20), "Falcon": ("VictoryFlyer", 1.2, -25),
    "Granite": ("Uppercut", 0.4, 35), "Juniper": ("TauntLight", 0.7, 30), "Mantis": ("IdleLight", 0.5, -30), "Oak": ("TauntHeavy", 0.8, -25),
    "Polar": ("VictoryPower", 1.0, -20), "Ray": ("Roundhouse", 0.45, 40), "Thunder": ("IntroThump", 1.0, 20), "Titan": ("Taunt", 1.0, 15),
    "Velvet": ("VictoryPrize", 1.5, -25), "Walrus": ("TauntHeavy", 1.2, 25), "Thistle": ("TauntLight", 1.2, -25), "Scarecrow": ("IntroStretch", 1.0, 20),
}


def hero(name):
    clip, time, yaw = HEROES[name]
    figure(name, clip, time, yaw, by_face=True)
    points = np.concatenate([corners(each) for each in bpy.context.scene.objects])
    low, high = points.min(0), points.max(0)
    height = max(high[1] - low[1], high[0] - low[0]) * 1.05
    distance = height / 2 / np.tan(np.radians(VIEW / 2)) + 0.3
    render(f"{TEXTURES}Heroes/{name}.png", SIZE, Vector(((low[0] + high[0]) / 2, (low[1] + high[1]) / 2, 0)), 0, distance)


if __name__ == "__main__":
    for each in sys.argv[sys.argv.index("--") + 1:] or HEROES:
        hero(each)
