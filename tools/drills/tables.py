#!/usr/bin/env python3
"""Writes the catalogue of drills, content/22_Training/ScenarioDB.json. Their texts are in content/texts/Drills.json.

    tools/drills/tables.py

Values that aren't given here are the defaults in src/player/drills/ScenarioDef.h. One hit taken ends a drill unless
hits are allowed."""
import json
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import ROOT, Enum, some  # noqa: E402

PROFILE = Enum("player/drills/ScenarioDef.h", "OpponentBehaviorProfile")
TYPE = Enum("player/drills/ObjectiveDef.h", "ObjectiveType")
GATE = Enum("player/drills/ObjectiveDef.h", "SpecialTierGate")
REASON = Enum("player/drills/ObjectiveDef.h", "FailReason")


def objective(kind, text, count=1, **more):
    """An objective with its text's key. On touch screens, the text with "_TOUCH" after the key replaces it, if there is
    one."""
    return {"descriptionKey": text, "type": TYPE.known(kind), "targetCount": count, **more}


def drill(id, key, level, opponent, seconds, *objectives, hits=True, helps=(), feedback=None, **more):
    reasons = {"TimeExpired": "k_TRAINING_FEEDBACK_TIME", **(feedback or {})}
    return {"id": id, "name": key.title(), "nameKey": f"k_TRAINING_SCENARIO_NAME_{key}", "objectiveKey": f"k_TRAINING_SCENARIO_OBJECTIVE_{key}",
            "opponentProfile": PROFILE.known(opponent), "unlockLevel": level, "timeLimit": seconds,
            "constraints": {"allowHitReceived": hits, **more.pop("rules", {})},
            "assistDefaults": {"showMoveDisplay": True, **{name: True for name in helps}},
            "feedbackMap": [{"reason": REASON.known(reason), "feedbackKey": text} for reason, text in reasons.items()], **some(objectives=objectives), **more}


# For filling the energy bar, which would otherwise be full at the beginning
EMPTY = {"energyAutoRefillDisabled": True}
WATCH = {"blockPlayerInput": True}

DRILLS = [
    drill("basic_controls", "BLOWS", 1, "TrainingDummy", 90,
          objective("TapCount", "k_TUT_GAMEPLAY_1_3_2", 3), objective("SwipeCount", "k_TUT_GAMEPLAY_1_4_2", 3), objective("ChargeCount", "k_TUT_GAMEPLAY_1_7_2")),
    drill("guard", "GUARD", 1, "ScriptedAttacker", 60,
          objective("BlockCount", "k_TUT_GAMEPLAY_1_5_2", 3), objective("DodgeCount", "k_TRAINING_OBJ_DODGE"), scriptedAttackCadence=1.6,
          helps=["showOpponentFlash"]),
    drill("specials_signatures", "SPECIALS", 1, "TrainingDummy", 120,
          objective("FillEnergyBar", "k_TRAINING_OBJ_ENERGY", **EMPTY), objective("SpecialCount", "k_TRAINING_OBJ_SPECIAL"),
          objective("TauntCount", "k_TRAINING_OBJ_TAUNT"), objective("SpecialAfterTaunt", "k_TRAINING_OBJ_AFTER_TAUNT")),
    drill("reversals", "REVERSALS", 1, "SpecialAttacker", 120,
          objective("ReverseSpecialCount", "k_TRAINING_OBJ_REVERSE", 2, specialTierGate="SP3Only", unblockInputOnOpponentSpecial=True, **WATCH),
          helps=["showReversalIndicator"], overrideOpponentCharacter="Thistle"),
    drill("combo_10_hit", "COMBO", 6, "ScriptedAttacker", 60, scriptedAttackCadence=2.5,
          rules={"targetCount": 10}, feedback={"ComboDropped": "k_TRAINING_FEEDBACK_COMBO"}),
    drill("pins_qte", "PINS", 1, "SpecialAttacker", 180,
          objective("QTEEscape", "k_TRAINING_OBJ_KICK_OUT", **WATCH), objective("DamageToHealthThreshold", "k_TRAINING_OBJ_WEAKEN", 30),
          objective("PinOpponent", "k_TRAINING_OBJ_PIN"),
          playerStartHealthPercent=0.25, feedback={"MissedInput": "k_TRAINING_FEEDBACK_PIN"}),
    drill("submission_qte", "HOLDS", 3, "SpecialAttacker", 120,
          objective("QTEEscape", "k_TRAINING_OBJ_ESCAPE", **WATCH), objective("SubmitOpponent", "k_TRAINING_OBJ_HOLD"),
          playerStartHealthPercent=0.5, feedback={"MissedInput": "k_TRAINING_FEEDBACK_HOLD"}),
    drill("tag_team", "TAG", 1, "PassiveDummy", 60,
          objective("TagSuccess", "k_TUT_GAMEPLAY_4_2", 2)),
]


if __name__ == "__main__":
    for each, following in zip(DRILLS, DRILLS[1:] + DRILLS[:1], strict=True):
        each["recommendedNext"] = [following["id"]]
    file = ROOT / "content/22_Training/ScenarioDB.json"
    file.parent.mkdir(exist_ok=True)
    file.write_text('{"scenarios": [\n' + ",\n".join(" " + json.dumps(each) for each in DRILLS) + "\n]}\n")
