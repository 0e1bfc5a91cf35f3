#!/usr/bin/env python3
"""Composes the pictures of the road to glory from portraits, as events.py does: for authors, not for players.

    tools/ui/road_to_glory.py
"""
from news import TEXTURES, add, save, stage

GOLD, CARD = ((176, 118, 20), (40, 18, 10), (255, 226, 150)), (440, 236)
ROADS = {"Polar": ["Baker", "Oak", "Falcon", "Walrus"]}  # the opponents, fight by fight

(TEXTURES / "RoadToGlory").mkdir(exist_ok=True)
for hero, foes in ROADS.items():
    poster = stage(*GOLD)
    add(poster, hero, 382, 400, bright=1.1)
    save(f"Events/Road{hero}", poster)
    for fight, foe in enumerate(foes):
        card = stage((150, 30, 46), (28, 8, 22), (255, 190, 120), CARD)
        add(card, hero, 120, 220, bright=1.1)
        add(card, foe, 322, 220, True, 0.9)
        save(f"RoadToGlory/Rtg_{hero}_{fight}", card)
save("RoadToGlory/RtgDefaultcard", stage((150, 30, 46), (28, 8, 22), (255, 190, 120), CARD))
kind = stage(*GOLD)
for name, x, height in (("Titan", 160, 310), ("Oak", 610, 310), ("Polar", 385, 400)):
    add(kind, name, x, height, x > 400)
save("Events/EventTypeRTGBg", kind)
