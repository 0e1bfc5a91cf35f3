#!/usr/bin/env python3
"""Writes the definitions of all moves under content/16_MoveAssets. Run it after a clip has changed, and commit the files.

    tools/moves/moves.py

Frames are thirtieths of a second. A clip's own events say when it hits; everything else stands in the tables below.
"""
import json
import pathlib
import re
import struct

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
GENDERS = ["Male", "Female"]  # each has all moves, so that everybody can meet everybody
FPS = 30
WINDOW = 1.0  # seconds in which a special can be reversed


# Clips ----------------------------------------------------------------------------------------------------------------
def frames(clip):
    """How long a clip is: the last key of its channels."""
    data = (CONTENT / f"animations/{clip}.glb").read_bytes()
    gltf = json.loads(data[20:20 + struct.unpack_from("<I", data, 12)[0]])
    inputs = {sampler["input"] for animation in gltf["animations"] for sampler in animation["samplers"]}
    return round(max(gltf["accessors"][i]["max"][0] for i in inputs) * FPS)


def notes(clip):
    return json.loads((CONTENT / f"animations/{clip}.json").read_text())


def blows(clip):
    """When the clip strikes the opponent, and how hard; its other impacts are the fighter's own."""
    return [(round(e["time"] * FPS), e["number"]) for e in notes(clip)["events"] if e["function"] == "OnHit" and e["text"] != "A"]


def falls(clip):
    """Dust where a body lands on the mat."""
    return [{"castingFrame": round(e["time"] * FPS), "particleEffect": {"m_vfxName": "FX_Ground_Impact_" + ("Heavy" if e["number"] > 1.2 else "Normal"), "duration": 1.5}}
            for e in notes(clip)["events"] if e["function"] == "OnLand"]


# Parts of moves -------------------------------------------------------------------------------------------------------
def move(clip, role, **members):
    return {"fps": FPS, "animationClip": f"animations/{clip}", "applyRootMotion": True, "blendingIn": 0.1,
            "m_reversalType": role, **members}


def hit(frame, damage, part, strength="Weak", stun=14, push=3, radius=0.4, **members):
    return {"activeFramesBegin": frame - 1, "activeFramesEnds": frame + 1, "damageOnHit": damage,
            "damageOnBlock": damage, "hitStrength": strength, "hitStunOnHit": stun, "hitStunOnBlock": stun * 0.6,
            "pushForce": [push, 0], "groundBounce": False, "hurtBoxes": [{"bodyPart": part, "radius": radius}], **members}


def link(first, last, *moves, **members):
    return {"activeFramesBegins": first, "activeFramesEnds": last, "linkableMoves": list(moves), **members}


def chain(clip, *moves, **members):
    """Follows by itself, on the last frames."""
    return link(frames(clip) - 2, frames(clip), *moves, ignoreInputs=True, ignorePlayerConditions=True, **members)


def forces(reaction, apart, **members):
    """The opponent plays his half of the move, from its first frame on."""
    return [{"moveName": reaction, "position": [apart, 0, 0], "overrideHitAnimations": True, "resetAppliedForces": True,
             **members}]


def event(name, frame, **members):
    return {"isActive": True, "startFrame": frame, "callbackName": name, "m_event": name, **members}


def close(last, **members):
    """While two people hold each other, their bodies don't push each other away."""
    return {"totalFrames": last, "invincibleBodyParts": [{"activeFramesEnds": last + 1, "ignoreBodyColliders": True, **members}]}


def half(clip, wait=4, **members):
    """What the opponent plays. He keeps its last pose until the attacker's next move takes him on."""
    return move(clip, "NONE", **close(frames(clip) + wait, completelyInvincible=False), **members)


def pair(name, clip, role, **members):
    """Both halves of a move for two people. The name has a place for "Action" and "Reaction"."""
    apart = notes(clip + "Action")["apart"]
    reaction = name.format("Reaction")
    return {name.format("Action"): move(clip + "Action", role, opponentOverride=forces(reaction, apart), **close(frames(clip + "Action")), **members),
            reaction: half(clip + "Reaction", **{key: members[key] for key in ("wrapMode", "blendingIn") if key in members})}


# The moves ------------------------------------------------------------------------------------------------------------
LOOP = "STANDING_DAZED"
INIT = f"{LOOP} Init Action 1 BLOCKABLE"

# Card, clip, button, what strikes, damage (times what the card does), strength
STRIKES = [
    ("Tap_1", "Jab", "Button10", "leftHand", 1.0, "Weak"),
    ("Tap_2", "Cross", "Button11", "rightHand", 1.1, "Weak"),
    ("Tap_3", "Elbow", "Button12", "rightForearm", 1.25, "Medium"),
    ("Tap_4", "Chop", "Button17", "rightHand", 1.05, "Medium"),
    ("Tap_5", "BodyBlow", "Button18", "rightHand", 1.0, "Weak"),
    ("Swipe_1", "LowKick", "Button13", "rightFoot", 0.9, "Weak"),
    ("Swipe_2", "Knee", "Button14", "rightCalf", 1.0, "Medium"),
    ("Swipe_3", "Uppercut", "Button15", "rightHand", 1.1, "Heavy"),
    ("Swipe_4", "BigBoot", "Button16", "rightFoot", 1.2, "Heavy"),
    ("Swipe_5", "Roundhouse", "Button19", "rightFoot", 1.15, "Medium"),
]
# Card, clip, button
DASHES = [("Dash_Fwd", "DashForward", "Button20"), ("Dash_Back", "DashBack", "Button21")]
TAUNTS = [("Taunt_Generic_1", "Taunt", "Button22")]
# Whose they are, from the cheapest to the dearest
SPECIALS = {
    "Titan": ["BodySlam", "PressSlam", "ChokeSlam"],
    "Granite": ["Headbutt", "PowerBomb", "DoubleBomb"],
    "Polar": ["Clothesline", "BearHug", "AirplaneSpin"],
    "Oak": ["SpineBuster", "SideSlam", "Drill"],
    "Baker": ["BellyBump", "ElbowDrop", "GiantSwing"],
    "Juniper": ["RunningKnee", "BackBreaker", "Windmill"],
    "Falcon": ["DropKick", "CrossBody", "SkySplash"],
    "Comet": ["SpinKick", "RisingKnee", "Meteor"],
}
# How they come in and how they cheer
POWERHOUSE, ACROBAT, SHOWMAN, TECHNICIAN = ("IntroPower", "VictoryPower"), ("IntroFlyer", "VictoryFlyer"), ("IntroShow", "VictoryShow"), ("Intro", "Victory")
ENTRANCES = {"Titan": POWERHOUSE, "Granite": POWERHOUSE, "Polar": POWERHOUSE, "Falcon": ACROBAT, "Comet": ACROBAT, "Baker": SHOWMAN, "Juniper": TECHNICIAN, "Oak": TECHNICIAN}


def button(clip):
    """The card of a special: "BodySlam" is "Body_Slam"."""
    return re.sub("(?<=[a-z])(?=[A-Z])", "_", clip)


def strikes(gender):
    """Each leads on to every other one, and to the specials, once it has hit."""
    moves = {}
    for card, clip, button, part, damage, strength in STRIKES:
        at = blows(clip)[0][0]
        others = [other[0] for other in STRIKES if other[0] != card]
        moves[card] = move(
            clip, "BASIC", m_basicType="T2T_ATTACK_TAP" if card.startswith("Tap") else "T2T_ATTACK_SWIPE",
            myButton=[card], buttonExecution=[button], startUpFrames=at - 1, activeFrames=3,
            hits=[hit(at, damage, part, strength)],
            soundEffects=[{"castingFrame": max(at - 4, 0), "m_audioSource": "PLAYER", "soundKey": "Whoosh"}],
            frameLinks=[link(at + 2, frames(clip), *others, f"16_MoveAssets/{gender}/Specials/Inits&Loops/{LOOP}/{INIT}", linkType="HitConfirm")])
    return moves


def dashes():
    names = {"Dash_Fwd": "DashForward", "Dash_Back": "DashBackward"}
    return {card: move(clip, "BASIC", moveName=names[card], m_basicType="TRANSITION", myButton=[card], buttonExecution=[button],
                       dodgeFramesConfigs=[{"activeFramesBegin": 2, "activeFramesEnds": 8}] if card == "Dash_Back" else [])
            for card, clip, button in DASHES}


def stand_up():
    """The attacker waits while the other one gets up."""
    rise = frames("StandUpBack")
    return {
        "Stand Up Action": move("IdleHeavy", "BASIC", m_isStandupType=True, m_standType="IsStanding", totalFrames=rise + 2,
                                opponentOverride=forces("Stand Up Reaction", 0, m_dontSetPosition=True)),
        "Stand Up Reaction": move("StandUpBack", "NONE"),
    }


def taunts():
    return {card: move(clip, "BASIC", m_basicType="TAUNT", myButton=[card], buttonExecution=[button],
                       customEvents=[event("OnTauntStart", 1), event("OnTauntEnd", frames(clip) - 6)])
            for card, clip, button in TAUNTS}


def inits():
    """Seizes the opponent. What has hold of him goes on by itself, and he has a moment to turn it round."""
    grip = frames("GrappleInit1Action")
    seize = move("GrappleInit1Action", "INIT_1", m_targetLoopType=LOOP, m_blockableType="BLOCKABLE", buttonExecution=["Button30"],
                 appliedForces=[{"castingFrame": 1, "force": [9, 0], "resetPreviousHorizontal": True}],
                 hits=[hit(grip - 7, 1, "rightHand", radius=0.6, push=0)],
                 frameLinks=[link(grip - 6, grip - 1, f"{LOOP} Init Action 2 BLOCKABLE", linkType="HitConfirm", onBlock=False, onParry=False,
                                  ignoreInputs=True, ignorePlayerConditions=True)])
    hold = pair(f"{LOOP} Init {{}} 2 BLOCKABLE", "GrappleInit2", "INIT_2", m_targetLoopType=LOOP, m_blockableType="BLOCKABLE",
                customEvents=[event("ReversalResponseWindow_Start", 6, floatValue=WINDOW)],
                frameLinks=decided_or_held(frames("GrappleInit2Action")))
    beat = 30
    wait = move("IdleHeavy", "LOOP", m_sourceLoopType=LOOP, **close(beat), opponentOverride=forces(f"{LOOP} Loop Reaction", 1.2),
                frameLinks=decided_or_held(beat))
    return {INIT: seize} | hold | {f"{LOOP} Loop Action": wait, f"{LOOP} Loop Reaction": half("Dazed")}


def decided_or_held(last):
    """The move that was decided on; without a decision, the hold."""
    window = {"ignoreInputs": True, "ignorePlayerConditions": True}
    return [link(last - 2, last, None, m_isSuccessCase="SUCCESS", **window),
            link(last - 2, last, f"{LOOP} Loop Action", m_isSuccessCase="LOOP", **window)]


def success(clip):
    """Its blows share the card's damage by their force."""
    last, hard = frames(clip + "Action"), blows(clip + "Action")
    force = sum(number for _, number in hard)
    moves = pair(f"{button(clip)} Success {{}}", clip, "SUCCESS", m_sourceLoopType=LOOP, myButton=[button(clip)],
                 hits=[hit(at, round(number / force, 3), "upperTorso", "Heavy", radius=3, push=0, downHit=True) for at, number in hard],
                 customEvents=[event("OnTriggerAbility", 1), event("OnPinCheck", last - 8)],
                 cameraMovements=[{"position": [2.1, 1.1, -3.4], "rotation": [3, -24, 0], "duration": round(last / FPS, 2), "fieldOfView": 38}],
                 frameLinks=[chain(clip + "Action", None)])
    moves[f"{button(clip)} Success Reaction"]["particleEffects"] = falls(clip + "Reaction")
    return moves


def reversals():
    """The Action is the former attacker's, who is turned round; the Reaction is that of the one who turns him."""
    name = f"Reverse {LOOP} {LOOP}"
    loops = {"m_sourceLoopType": LOOP, "m_targetLoopType": LOOP}
    return {
        f"{name} Action": move("ReversalReaction", "REVERSE", **loops, **close(frames("ReversalReaction") + 4), opponentOverride=forces(f"{name} Reaction", 1.2)),
        f"{name} Reaction": move("ReversalAction", "REACTION_REVERSE", **loops, **close(frames("ReversalAction")), frameLinks=[chain("ReversalAction", None)]),
    }


def pins():
    name, pin = "Generic Pin", {"m_isPinType": True, "m_pinType": "Generic"}
    loop = "PinLoopAction"
    moves = (pair(f"{name} Init {{}}", "PinInit", "INIT_1", **pin, customEvents=[event("PinDownQTE_Start", 2)],
                  frameLinks=[chain("PinInitAction", f"{name} Loop Action")])
             | pair(f"{name} Loop {{}}", "PinLoop", "LOOP", **pin, m_isDontExitLoopImmediately=True, wrapMode="Loop", blendingIn=0,
                    frameLinks=[chain(loop, f"{name} Success Action", m_isSuccessCase="SUCCESS"),
                                chain(loop, f"{name} Break Action", m_isSuccessCase="COUNTER"),
                                chain(loop, f"{name} Loop Action", m_isSuccessCase="LOOP")])
             | pair(f"{name} Success {{}}", "PinSuccess", "SUCCESS", **pin, blendingIn=0,
                    customEvents=[event("CheckGameEnd", frames("PinSuccessAction") - 8)], frameLinks=[chain("PinSuccessAction", None)])
             | pair(f"{name} Break {{}}", "PinBreak", "COUNTER", **pin, blendingIn=0, frameLinks=[chain("PinBreakAction", None)]))
    moves[f"{name} Success Reaction"] = half("PinSuccessReaction", wait=20 * FPS, blendingIn=0)  # he lies there while the other one is cheered
    return moves


def endings():
    own = {clip: move(clip, role, moveName=name) for style in ENTRANCES.values() for clip, role, name in zip(style, ("INTRO", "WIN"), ("Intro", "Outro"))}
    return own | {"Outro_Generic_Win_01": move("Victory", "WIN")}


# Files ----------------------------------------------------------------------------------------------------------------
def write(folder, moves):
    folder.mkdir(parents=True, exist_ok=True)
    for name, members in moves.items():
        (folder / f"{name}.json").write_text(json.dumps(members, indent=1) + "\n")


def write_moves(folder, gender):
    write(folder / "Basic", strikes(gender) | dashes() | stand_up())
    write(folder / "Taunts", taunts())
    write(folder / f"Specials/Inits&Loops/{LOOP}", inits())
    for clips in SPECIALS.values():
        for clip in clips:
            write(folder / f"Specials/Success/{button(clip)}", success(clip))
    write(folder / "Specials/Reversals", reversals())
    write(folder / "Specials/Pins/Generic", pins())
    write(folder / "IntroOutro", endings())


def main():
    for gender in GENDERS:
        write_moves(CONTENT / "16_MoveAssets" / gender, gender)


if __name__ == "__main__":
    main()
