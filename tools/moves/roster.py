#!/usr/bin/env python3
"""Writes the starter fighters, their cards and the settings of a fight. Run it after tools/moves/moves.py has changed.

    tools/moves/roster.py
"""
from moves import CONTENT, DASHES, FOLDER, LOOP, SPECIALS, STRIKES, TAUNTS, frames, write

STARS = ["STAR_1", "STAR_2", "STAR_3", "STAR_4", "HERO", "STAR_5", "STAR_6", "STAR_7", "RISING_STAR"]
WALK = 1.7  # metres in a second
BODIES = f"{FOLDER.replace('16_MoveAssets', '06_CharacterAssets')}"

# Name, how he stands, speed and weight
FIGHTERS = [
    ("Titan", "Heavy", 0.9, 230), ("Granite", "Heavy", 0.9, 220), ("Polar", "Heavy", 0.95, 210), ("Oak", "Heavy", 0.95, 205),
    ("Baker", "Heavy", 1.0, 190), ("Juniper", "Light", 1.05, 175), ("Falcon", "Light", 1.1, 165), ("Comet", "Light", 1.15, 160),
]
# Card, tier, energy, from which star on
TIERS = {"Body_Slam": ("SP_SHARED", 4, 0), "Press_Slam": ("SP_SIGNATURE", 7, 0), "Choke_Slam": ("SP_SUPER", 10, 0)}
TYPES = {"SP_SHARED": "SPECIAL_MOVE", "SP_SIGNATURE": "SIGNATURE", "SP_SUPER": "SUPER"}


# Bodies ---------------------------------------------------------------------------------------------------------------
def basic(clip, **members):
    return {"clip1": f"animations/{clip}", **members}


def pace(clip, travel):
    """The clip's speed at which the feet don't slide."""
    return {"wrapMode": "Loop", "animationSpeed": round(WALK * frames(clip) / 30 / travel, 2)}


def basic_moves(style):
    """What the clip travels stands in tools/art's notes."""
    knocked = basic("FallBack", wrapMode="Once", applyRootMotion=True)
    hit = basic("HitHead", clip2="animations/HitBelly", clip3="animations/Stagger", wrapMode="Once", disableHeadLook=True)
    idle = basic(f"Idle{style}", wrapMode="Loop", stunClip="animations/Dazed", overrideBlendingIn=True, blendingIn=0.15)
    if style == "Heavy":
        idle["clip2"] = "animations/IdleHeavyLook"
    return {
        "idle": idle,
        "moveForward": basic("WalkForward", **pace("WalkForward", 0.9)),
        "moveBack": basic("WalkBack", **pace("WalkBack", 0.7)),
        "blockingHighPose": basic("BlockPose", wrapMode="Loop", isBlockMove=True),
        "blockingHighHit": basic("BlockHit", wrapMode="Once", isBlockMove=True),
        "blockingLowHit": basic("BlockHit", wrapMode="Once", isBlockMove=True),
        "getHitHigh": hit,
        "getHitLow": {**hit, "clip1": "animations/HitBelly"},
        **{name: knocked for name in ("getHitHighKnockdown", "getHitMidKnockdown", "getHitKnockBack", "getHitSweep", "getHitCrumple", "fallDown")},
        "standUp": basic("StandUpBack", wrapMode="Once", invincible=True),
    }


def fighter(name, style, speed, weight):
    moves = [card for card, *_ in STRIKES + DASHES] + ["Stand Up Action", "Stand Up Reaction"]
    return {
        "characterName": name,
        "physics": {"moveForwardSpeed": round(WALK * speed, 2), "moveBackSpeed": round(WALK * speed * 0.8, 2), "friction": 30, "weight": weight,
                    "canJump": False, "canCrouch": False, "groundCollisionMass": 1.2},
        "headLook": {"enabled": False},
        "animationType": "Animator",
        "animationFlow": "KRNEngine",
        "moves": [{"combatStance": "Stance1", "basicMoves": f"{FOLDER}/BasicMoves/{style}", "cinematicIntro": f"{FOLDER}/IntroOutro/Intro",
                   "attackMoves": [f"{FOLDER}/Basic/{move}" for move in moves]}],
    }


# Cards ----------------------------------------------------------------------------------------------------------------
def card(button, kind, icon="STRIKE", **members):
    return {"m_cardGender": "COMMON", "m_key": button.lower(), "m_name": f"k_CARD_{button.upper()}", "m_type": kind, "m_icon": icon,
            "m_myButton": button, **members}


def cards():
    strikes = [card(name, "TAP" if name.startswith("Tap") else "SWIPE", "KICK" if part in ("rightFoot", "rightCalf") else "STRIKE")
               for name, _, _, part, *_ in STRIKES]
    dashes = [card("Dash_Fwd", "DASH_FOWARD", "NONE"), card("Dash_Back", "DASH_BACKWARD", "NONE")]
    others = [card("Block", "BLOCK", "NONE")] + [card(name, "TAUNT", "NONE") for name, *_ in TAUNTS]
    specials = [card(name, TYPES[TIERS[name][0]], "THROW", m_loopType=LOOP, m_pinType="Generic") for name, *_ in SPECIALS]
    return strikes + dashes + others + specials


def entry(button, tier="BASIC", cost=0, first=0, blockable="UNBLOCKABLE"):
    return {"m_cardType": button, "m_tier": tier, "m_cost": cost, "m_blockableType": blockable, "m_rarityList": STARS[first:]}


def deck(entries):
    return {"m_characterDeckCollection": [{"m_playerDeckList": entries}]}


# A fight --------------------------------------------------------------------------------------------------------------
BUTTONS = sorted({1, 2, 5} | {int(button.removeprefix("Button")) for _, _, button, *_ in STRIKES + DASHES + TAUNTS} | {30})


def inputs(player):
    return [{"inputType": "HorizontalAxis", "inputButtonName": f"P{player}Horizontal"}] + [
        {"inputType": "Button", "inputButtonName": f"P{player}Button{number}", "engineRelatedButton": f"Button{number}"} for number in BUTTONS]


def impact(sound, seconds, shake):
    return {"m_audioKey": sound, "autoHitStop": False, "hitStop": seconds, "freezingTime": seconds, "animationSpeed": 0.05, "shakeDensity": shake,
            "shakeCameraOnHit": shake > 0.2}


def configuration():
    ring = "KRN/Ring"
    return {
        "fps": 30,
        "executionBufferTime": 8,
        "executionBufferType": "OnlyMoveLinks",
        "languages": [{"defaultSelection": True}],
        "cameraOptions": {"initialDistance": [0, 1.7, -5.6], "initialRotation": [5, 0, 0], "initialFieldOfView": 34, "minZoom": 5, "maxZoom": 9,
                          "maxDistance": 22, "movementSpeed": 6},
        "roundOptions": {"totalRounds": 1, "hasTimer": True, "timer": 99, "p1XPosition": -1.5, "p2XPosition": 1.5, "allowMovement": False},
        "comboOptions": {"maxCombo": 99},
        "blockOptions": {"blockType": "HoldButton5"},
        "hitOptions": {"weakHit": impact("Weak", 0.06, 0.1), "mediumHit": impact("Medium", 0.09, 0.2), "heavyHit": impact("Heavy", 0.13, 0.4),
                       "crumpleHit": impact("Heavy", 0.15, 0.4)},
        "gameGUI": {"hasGauge": False},
        "player1_Inputs": inputs(1),
        "player2_Inputs": inputs(2),
        "selectedStage": ring,
        "stages": [ring],
        "debugOptions": {"startGameImmediately": True, "skipLoadingScreen": True},
    }


# Files ----------------------------------------------------------------------------------------------------------------
def main():
    write(CONTENT / FOLDER / "BasicMoves", {style: basic_moves(style) for style in ("Heavy", "Light")})
    write(CONTENT / BODIES, {name: fighter(name, *rest) for name, *rest in FIGHTERS})
    for name, *_ in FIGHTERS:
        (CONTENT / BODIES / f"{name}.xml").write_text(f'<object rotation="0,90,0" model="characters/{name}"/>\n')
    write(CONTENT / "07_CardCollection/Cards", {"CardCollection": {"m_cards": cards()}})
    decks = CONTENT / "07_CardCollection/CharacterConfigs" / FOLDER.split("/")[1]
    write(decks / "BasicDecks", {"Deck_BASIC": deck([entry(card["m_myButton"]) for card in cards() if card["m_type"] not in TYPES.values()])})
    write(decks / "CharacterDecks", {f"Deck_{name}": deck([entry(special, *TIERS[special], "BLOCKABLE") for special, *_ in SPECIALS])
                                     for name, *_ in FIGHTERS})
    write(CONTENT / "KRN", {"KRN_Config": configuration(), "Ring": {"stageName": "Ring", "groundFriction": 30, "leftBoundary": -5, "rightBoundary": 5}})


if __name__ == "__main__":
    main()
