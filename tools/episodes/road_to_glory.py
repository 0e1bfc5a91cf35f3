#!/usr/bin/env python3
"""Writes the road to glory of each wrestler who can have seven stars: the wrestler fights alone, and some fights must
end with a certain special.

    tools/episodes/road_to_glory.py
"""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1] / "moves"))
from moves import SPECIALS, button  # noqa: E402
from tables import CURRENCY, Enum, against, chest, gift, item, kit, reward, stop, write  # noqa: E402

BUTTON = Enum("fight/kinds/eMyButton.h")


def ending(clip):
    """A fight that only counts if this special ends it."""
    return {"m_exitEligibility": {"winMoveType2": [BUTTON[button(clip)]]}}


def polar():
    shared, signature, _ = SPECIALS["Polar"]
    nodes = [against("Baker", part=0.75), gift(kit("TEAM_HEAL_KIT")), against("Oak", part=0.85, **ending(shared)), chest(3),
             against("Falcon", part=0.9, **ending(signature)), gift(kit("TEAM_HEAL_KIT")), against("Walrus", kind="FIGHT_1v1_TITLE")]
    prizes = {"m_difficultyReward": reward(5000, 0, item("GACHA_SHARDS", 100, 3)), "m_completionReward": reward(5000, 0, item("CURRENCY", 50, CURRENCY.Gold))}
    write("33_RoadToGlory/Rtg_Ep_Polar", {**stop(2000, 25, *nodes), **prizes, "m_targetRating": 2000}, m_traversalCost=1, m_arenaType=2, m_RtgCardSpawnPivot=1)


polar()
