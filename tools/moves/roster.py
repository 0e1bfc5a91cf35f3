#!/usr/bin/env python3
"""Writes the starter fighters, their cards and the settings of a fight. Run it after tools/moves/moves.py has changed.

    tools/moves/roster.py
"""
from moves import (CHARGES, CHEERS, CLIMB, CONTENT, DASHES, FAR, GENDERS, GRIPS, HAND_OVER, HOLDS, LOOP, SPECIALS, STRIKES, STYLES, TAG_BUTTON,
                   SUBMISSION_LOOP, TABLES, TAUNTS, WEAPONS, button, entrances_of, frames, loop_of, says, write)

from game_tables import Enum  # noqa: E402
from wrestlers import WRESTLERS, gender_of  # noqa: E402

BUTTON = Enum("fight/kinds/eMyButton.h")
STARS = ["STAR_1", "STAR_2", "STAR_3", "STAR_4", "HERO", "STAR_5", "STAR_6", "STAR_7", "RISING_STAR"]
WALK = 1.7  # metres in a second

# A fighter's specials, from the cheapest on: tier, kind, energy
TIERS = [("SP_SHARED", "SPECIAL_MOVE", 4), ("SP_SIGNATURE", "SIGNATURE", 7), ("SP_SUPER", "SUPER", 10)]
# energy for a strike together with the partner; its damage is between a special's and a signature's
# (DAMAGE_DOUBLE_TEAM)
HAND_OVER_COST = 5


# Bodies ---------------------------------------------------------------------------------------------------------------
def basic(main, **members):
    return {"clip1": f"animations/{main}", **members}


def pace(clip, travel):
    """The speed of the clip at which the feet don't slide."""
    return {"wrapMode": "Loop", "animationSpeed": round(WALK * frames(clip) / 30 / travel, 2)}


# occasional movements of a waiting wrestler
RESTLESS = {"Heavy": ("IdleHeavyLook", "IdleHeavyBeckon"), "Light": ("IdleLightLook", "IdleLightDare")}


def basic_moves(style):
    """The distance that a clip travels is in the notes of tools/art."""
    knocked = basic("FallBack", wrapMode="Once", applyRootMotion=True)
    hit = basic("HitHead", clip2="animations/HitBelly", clip3="animations/HitHard", clip=["animations/Stagger"], wrapMode="Once", disableHeadLook=True)
    idle = basic(f"Idle{style}", wrapMode="Loop", stunClip="animations/Dazed", overrideBlendingIn=True, blendingIn=0.15)
    one, other = (f"animations/{clip}" for clip in RESTLESS[style])
    idle |= {"clip2": one, "clip3": other, "clip": [other, one], "restingClipInterval": 4}
    return {
        "idle": idle,
        "moveForward": basic("WalkForward", **pace("WalkForward", 0.9)),
        "moveBack": basic("WalkBack", **pace("WalkBack", 0.7)),
        "blockingHighPose": basic("BlockPose", wrapMode="Loop", isBlockMove=True),
        "blockingHighHit": basic("BlockHit", clip2="animations/Parry", wrapMode="Once", isBlockMove=True),
        "blockingLowHit": basic("BlockHit", wrapMode="Once", isBlockMove=True),
        "getHitHigh": hit,
        "getHitLow": {**hit, "clip1": "animations/HitLegs", "clip2": "animations/HitLegs"},
        **{name: knocked for name in ("getHitHighKnockdown", "getHitMidKnockdown", "getHitKnockBack", "getHitSweep", "getHitCrumple", "fallDown")},
        # The ropes throw the fighter back.
        "standingWallBounce": basic("HitBehind", wrapMode="Once", applyRootMotion=True),
        "airWallBounce": basic("HitBehind", clip2="animations/FallFront", wrapMode="Once", applyRootMotion=True),
        "standUpFromAirWallBounce": basic("StandUpFront", wrapMode="Once", invincible=True),
        "standUp": basic("StandUpBack" if style == "Heavy" else "KipUp", wrapMode="Once", invincible=True),
    }


def fighter(name):
    row, folder = WRESTLERS[name], f"16_MoveAssets/{gender_of(name)}"
    intro, other, outro = (f"{folder}/IntroOutro/{clip}" for clip in (*entrances_of(name), CHEERS[name]))
    moves = [card for card, *_ in STRIKES + DASHES] + ["Tag_In", "Tag_Out", "Make_Room", "Stand Up Action", "Come To Action", "Come To Reaction", "Stand Up Tag Action", "Stand Up Reaction", "Stand Up Reaction Light", "Defeat"]
    return {
        "characterName": name,
        "physics": {"moveForwardSpeed": round(WALK * row["speed"], 2), "moveBackSpeed": round(WALK * row["speed"] * 0.8, 2), "friction": 30, "weight": row["weight"],
                    "groundCollisionMass": 1.2},
        "headLook": {"enabled": True, "segments": [{"bodyPart": "head", "bendingMultiplier": 0.6, "maxAngleDifference": 35, "maxBendingAngle": 40, "responsiveness": 5}]},
        "animationType": "Animator",
        "animationFlow": "KRNEngine",
        "moves": [{"combatStance": "Stance1", "basicMoves": f"{folder}/BasicMoves/{row['stance']}", "cinematicIntro": intro, "otherIntro": other, "cinematicOutro": outro,
                   "attackMoves": [f"{folder}/Basic/{move}" for move in moves]}],
    }


# Specials for which a friend enters the ring, unless that friend is one of the fighters: name and gender.
GUESTS = {"Windmill": ("Oak", "Male"), "AirplaneSpin": ("Oak", "Male")}


# The icons on the buttons of specials; all others are throws. No wrestler has two alike. AERIAL would also trigger
# abilities, and HOLD is only for HOLDS, since it promises that the move can make the opponent give up.
ICONS = {"SMASH": ("BodySlam", "DoubleBomb", "SpineBuster", "SkySplash", "ElbowDrop", "Meteor", "LandHo"), "WEAPON": ("ChairShot",),
         "CHOKE": ("ChokeSlam", "BackBreaker", "BearHug", "WeatherVane"), "KICK": ("DropKick", "RunningKnee", "SpinKick"),
         "STRIKE": ("Headbutt", "BellyBump", "Clothesline", "CrossBody", "RisingKnee", "Thunderclap", "GoodnightKiss", "LadderSplash", "Drill")}
SURPRISE = "SpineBuster"  # the special that ends in a pin even if the opponent has lost no health yet


# Cards ----------------------------------------------------------------------------------------------------------------
def card(button, kind, icon="STRIKE", **members):
    return {"m_cardGender": "COMMON", "m_key": button.lower(), "m_name": f"k_CARD_{button.upper()}", "m_type": kind, "m_icon": icon,
            "m_myButton": BUTTON.known(button), **members}


def icon_of(clip):
    return next((icon for icon, clips in ICONS.items() if clip in clips), "THROW")


def guest(clip):
    if clip not in GUESTS:
        return {}
    name, gender = GUESTS[clip]
    return {"m_isGuestInvolved": True, "m_isGuestMale": gender == "Male", "m_guestName": name, "m_guestAnimName": "GuestCheer"}


def strike_kind(name):
    return "SWIPE_FAR" if name in FAR else "TAP" if name.startswith("Tap") else "SWIPE"


def cards():
    strikes = [card(name, strike_kind(name), "KICK" if part in ("rightFoot", "rightCalf") else "STRIKE") for name, _, _, part, *_ in STRIKES]
    dashes = [card("Dash_Fwd", "DASH_FOWARD", "NONE"), card("Dash_Fwd_Far", "DASH_FORWARD_FAR", "NONE"), card("Dash_Back", "DASH_BACKWARD", "NONE")]
    charges = [card(name, "CHARGE", m_chargeType=kind) for name, kind, *_ in CHARGES]
    others = [card("Block", "BLOCK", "NONE"), card("Tag_Out", "TAG_TRANSITION", "NONE")] + [card(name, "TAUNT", "NONE") for name, *_ in TAUNTS]
    specials = {}  # several fighters may share a special; the first of them determines its way of pinning
    for name, clips in SPECIALS.items():
        for clip, (_, kind, _) in zip(clips, TIERS, strict=True):
            prop = {"m_hasModifier": True} if clip in TABLES else {}
            specials.setdefault(clip, card(button(clip), kind, icon_of(clip), m_loopType=loop_of(clip), m_pinType="Surprise" if clip == SURPRISE else STYLES[name][0], **prop, **guest(clip)))
    specials = list(specials.values())
    specials += [card(button(clip), kind, icon_of(clip), m_loopType=loop_of(clip), m_pinType="Generic", m_isWeaponMove=True, **({"m_alwaysModifierOn": True} if clip == "LadderSplash" else {}))
                 for clip, (_, kind, *_) in WEAPONS.items()]
    holds = [card(name, "SIGNATURE", "HOLD", m_loopType=SUBMISSION_LOOP, m_pinType=name, m_isSubmission=True) for name in HOLDS]
    hand_over = card(button(HAND_OVER), "TAG_TRANSITION", "KICK", m_loopType=LOOP, m_pinType="Generic", m_isTandemTagMove=True, m_tandemTagAnimName=f"{HAND_OVER}Partner")
    climb = card("Ladder_Attempt", "AUTO_MOVE", "NONE", m_loopType=CLIMB, m_isMatchSpecificMove="LADDER")
    return strikes + dashes + charges + others + specials + holds + [hand_over, climb]


def of_everybody(each):
    """Whether every wrestler has this card. Charges belong to the specials that end them, and taunts to the styles that
    have them."""
    return not each.get("m_loopType") and each["m_type"] != "CHARGE" and each["m_myButton"] not in ("Taunt_Heavy", "Taunt_Light")


def own_deck(name):
    """The most expensive special can't be blocked. The special after a charge costs nothing, since the player doesn't
    choose it."""
    row = WRESTLERS[name]
    entries = [entry(button(clip), tier, cost, "UNBLOCKABLE" if tier == "SP_SUPER" else "BLOCKABLE") for clip, (tier, _, cost) in zip(SPECIALS[name], TIERS, strict=True)]
    # here, only supers for this kind of match apply
    entries.append({**entries[-1], "m_overrideMatchSpecific": "ELIMINATION"})
    entries += [entry(button(row["charge"]), "SP_CHARGE", blockable="BLOCKABLE"), entry(f"Taunt_{row['stance']}")]
    entries += [entry(button(clip), tier, cost, "BLOCKABLE") for clip, (tier, _, cost, manner) in WEAPONS.items() if manner in (None, row["manner"])]
    return deck(entries + [entry(STYLES[name][1], "SP_SIGNATURE", 7, "BLOCKABLE"), entry(button(HAND_OVER), "TAG_TRANSITION", HAND_OVER_COST, "TAG_TRANSITION")])


def first_deck(name):
    """The deck of a wrestler who helps a new player: the most expensive special comes sooner."""
    entries = own_deck(name)["m_characterDeckCollection"][0]["m_playerDeckList"]
    return deck([{**each, "m_cost": 8} if each["m_tier"] == "SP_SUPER" else each for each in entries])


def entry(name, tier="BASIC", cost=0, blockable="UNBLOCKABLE"):
    return {"m_cardType": name, "m_tier": tier, "m_cost": cost, "m_blockableType": blockable, "m_rarityList": STARS}


def deck(entries):
    return {"m_characterDeckCollection": [{"m_playerDeckList": entries}]}


# A fight --------------------------------------------------------------------------------------------------------------
WALKING_AND_BLOCKING = {1, 2, 5}
BUTTONS = sorted(WALKING_AND_BLOCKING | {int(value.removeprefix("Button")) for row in STRIKES + DASHES + CHARGES + TAUNTS + GRIPS + [(TAG_BUTTON,)] for value in row if str(value).startswith("Button")})


def inputs(player):
    return [{"inputType": "HorizontalAxis", "inputButtonName": f"P{player}Horizontal"}] + [
        {"inputType": "Button", "inputButtonName": f"P{player}Button{number}", "engineRelatedButton": f"Button{number}"} for number in BUTTONS]


FELT = {"Block": "ImpactLight", "Weak": "ImpactLight", "Medium": "ImpactMedium", "Heavy": "ImpactHeavy"}


def impact(sound, seconds, shake):
    """The sound and the sparks have the same name."""
    return {"m_audioKey": sound, "hapticEvent": True, "hapticType": FELT[sound], "m_vfxName": sound, "autoHitStop": False, "hitStop": seconds, "freezingTime": seconds, "animationSpeed": 0.05, "shakeDensity": shake,
            "shakeCameraOnHit": shake > 0.2}


def configuration():
    ring = "KRN/Ring"
    return {
        "fps": 30,
        "executionBufferTime": 8,
        "executionBufferType": "OnlyMoveLinks",
        "languages": [{"defaultSelection": True}],
        "cameraOptions": {"initialDistance": [0, 1.05, -2.2], "initialRotation": [3, 0, 0], "initialFieldOfView": 28, "minZoom": 2.1, "maxZoom": 5.5,
                          "maxDistance": 7, "movementSpeed": 5, "enableLookAt": True, "rotationOffSet": [0, 1, 0], "rotationSpeed": 6,
                          "edgeThreshold": 1, "initialDistanceLeft": [0.6, 1.05, -2.2], "initialDistanceRight": [-0.6, 1.05, -2.2]},
        "roundOptions": {"totalRounds": 1, "hasTimer": True, "timer": 120, "p1XPosition": -1.5, "p2XPosition": 1.5, "allowMovement": False, "idleTimer": 5},
        "aiOptions": {"m_attackRange": 19},
        "comboOptions": {"maxCombo": 99},
        "blockOptions": {"blockType": "HoldButton5", "blockHitEffects": impact("Block", 0.05, 0.1)},
        "hitOptions": {"weakHit": impact("Weak", 0.06, 0.1), "mediumHit": impact("Medium", 0.09, 0.2), "heavyHit": impact("Heavy", 0.13, 0.4),
                       "crumpleHit": impact("Heavy", 0.15, 0.4), "hitArrayCustom": [impact("Medium", 0.09, 0.3)]},
        "knockDownOptions": {"air": {"knockedOutTime": 1.6, "standUpTime": 1.3, "hideHitBoxes": True}, "wallbounce": {"knockedOutTime": 2, "standUpTime": 1.6, "hideHitBoxes": True}},
        "wallBounceOptions": {"bounceForce": "Medium", "minimumBounceForce": 1, "maximumBounces": 1, "shakeDensity": 0.3, "bounceSound": "sounds/RopeTwang"},
        "gameGUI": {"hasGauge": False},
        "SubmissionLoopVOLimits": [0.5, 60], "GapBetweenSubmissionLoops": 2.4, "GapBetweenToetoToes": 2,
        "ParryVOEffects": [says("Parry")], "StunnedVOEffects": [says("Stunned")],
        "LackOfActionVOEffects": [says("No Action", soundProbability=60)], "MatchEndVOEffects": [says("Match End", canOverride=True)],
        "player1_Inputs": inputs(1),
        "player2_Inputs": inputs(2),
        "selectedStage": ring,
        "stages": [ring],
    }


# Files ----------------------------------------------------------------------------------------------------------------
def main():
    basics = [each for each in cards() if of_everybody(each)]
    for gender in GENDERS:
        write(CONTENT / f"16_MoveAssets/{gender}/BasicMoves", {style: basic_moves(style) for style in ("Heavy", "Light")})
        write(CONTENT / f"07_CardCollection/CharacterConfigs/{gender}/BasicDecks", {"Deck_BASIC": deck([entry(each["m_myButton"]) for each in basics])})
        write(CONTENT / f"07_CardCollection/CharacterConfigs/{gender}/FightSpecificDecks", {"Deck_LADDER": deck([entry("Ladder_Attempt", "AUTO_MOVE")])})
    for name in WRESTLERS:
        body = CONTENT / f"06_CharacterAssets/{gender_of(name)}"
        write(body, {name: fighter(name)})
        (body / f"{name}.xml").write_text(f'<object rotation="0,90,0" model="characters/{name}"/>\n')
        write(CONTENT / f"07_CardCollection/CharacterConfigs/{gender_of(name)}/CharacterDecks", {f"Deck_{name}": own_deck(name)})
    write(CONTENT / "07_CardCollection/CharacterConfigs/Male/CharacterDecks", {"Deck_FTUE_1": first_deck("Titan")})
    write(CONTENT / "07_CardCollection/Cards", {"CardCollection": {"m_cards": cards()}})
    write(CONTENT / "KRN", {"KRN_Config": configuration(), "Ring": {"groundFriction": 30, "leftBoundary": -2.6, "rightBoundary": 2.6}})


if __name__ == "__main__":
    main()
