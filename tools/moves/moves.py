#!/usr/bin/env python3
"""Writes the definitions of all moves under content/16_MoveAssets. Run it after a clip has changed, and commit the
files.

    tools/moves/moves.py

Frames are thirtieths of a second. The clip's events say when it hits; everything else is in the tables below.
"""
import itertools
import json
import pathlib
import struct
import sys

sys.path.append(str(pathlib.Path(__file__).resolve().parents[1]))
sys.path.append(str(pathlib.Path(__file__).resolve().parents[1] / "sound"))
import commentary  # noqa: E402
from game_tables import some  # noqa: E402
from wrestlers import WRESTLERS, button, gender_of  # noqa: E402

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
GENDERS = ["Male", "Female"]  # men and women have all moves, so that everybody can fight everybody
FPS = 30
SPOKEN = {line["key"] for line in commentary.lines()}
WINDOW = 1.0  # seconds in which a special can be reversed
# metres that the attacker of a hold stands before the ring's middle, so that no rope is in the way of the throw
ROOM = 0.8


# Clips ----------------------------------------------------------------------------------------------------------------
def frames(clip, folder="animations"):
    """How long a clip is: the last key of its channels."""
    data = (CONTENT / f"{folder}/{clip}.glb").read_bytes()
    gltf = json.loads(data[20:20 + struct.unpack_from("<I", data, 12)[0]])
    inputs = {sampler["input"] for animation in gltf["animations"] for sampler in animation["samplers"]}
    return round(max(gltf["accessors"][i]["max"][0] for i in inputs) * FPS)


def notes(clip):
    return json.loads((CONTENT / f"animations/{clip}.json").read_text())


def blows(clip):
    """When the clip hits the opponent, and how hard. Its other impacts are the fighter's own."""
    return [(round(e["time"] * FPS), e["number"]) for e in notes(clip)["events"] if e["function"] == "OnHit" and e["text"] != "A"]


def hardest(clip):
    """When the hardest blow lands; the last one if several are equal."""
    return max(blows(clip), key=lambda blow: (blow[1], blow[0]))[0]


def lands(clip):
    """When the body that the hardest blow has thrown lands: with the blow itself, or within half a second after it."""
    return max(frame for frame, _ in blows(clip) if frame <= hardest(clip) + FPS // 2)


LIMBS = {"HandL": "leftHand", "HandR": "rightHand", "ForearmL": "leftForearm", "ForearmR": "rightForearm", "ElbowL": "leftForearm", "ElbowR": "rightForearm", "CrookL": "leftForearm", "CrookR": "rightForearm", "ShinL": "leftCalf", "ShinR": "rightCalf",
         "FootL": "leftFoot", "FootR": "rightFoot", "Head": "head"}


def limb(clip, frame):
    """The limb that hits in this frame; none if the whole body, a weapon or the mat does."""
    return next((LIMBS.get(part) for time, part, _ in notes(clip).get("blows", []) if abs(time * FPS - frame) <= 1), None)


def pushed(clip):
    """When the wrestler who is held throws the other off."""
    return next(round(e["time"] * FPS) for e in notes(clip)["events"] if e["function"] == "OnHit" and e["text"] == "A")


def falls(clip):
    """Dust where a body lands on the mat."""
    return [{"castingFrame": round(e["time"] * FPS) + 1, "particleEffect": {"m_vfxName": "FX_Ground_Impact_" + ("Heavy" if e["number"] > 1.2 else "Normal"), "duration": 1.5}}
            for e in notes(clip)["events"] if e["function"] == "OnLand"]


def trembling(frame):
    """The visible ropes shake when a body lands."""
    return {"m_castFrame": frame, "m_ropeAnim": "Rope_Bounce", "m_leftSide": True, "m_rightSide": True, "m_backSide": True}


# Parts of moves -------------------------------------------------------------------------------------------------------
def move(clip, role, **members):
    return {"fps": FPS, "animationClip": f"animations/{clip}", "applyRootMotion": True, "blendingIn": 0.1,
            "m_reversalType": role, **members}


def says(key, frame=1, **members):
    """A call of the commentators: a key of tools/sound/commentary.tsv."""
    return {"castingFrame": frame, "m_audioSource": "VOICE_COMM1", "soundKey": key, **members}


def is_super(clip):
    return any(clip == supers for _, _, supers in SPECIALS.values())


def called(clip):
    """The commentators name the special, if that has been recorded. They are silent during the greatest ones."""
    return [says(button(clip), **({"canOverride": True} if is_super(clip) else {}))] if button(clip) in SPOKEN else []


def hit(frame, damage, part, strength="Weak", stun=14, push=3, radius=0.4, **members):
    """The blow pauses the fight for a moment, so it counts when the clip has arrived there."""
    return {"activeFramesBegin": frame + 1, "activeFramesEnds": frame + 3, "damageOnHit": damage,
            "damageOnBlock": damage, "hitStrength": strength, "hitStunOnHit": stun, "hitStunOnBlock": stun * 0.6,
            "pushForce": [push, 0], "groundBounce": False, "hurtBoxes": [{"bodyPart": part, "radius": radius}], **members}


# heights above the mat at which a strike can aim
HEIGHTS = {"Head": (1.0, 2.4), "Chest": (0.9, 1.4), "Spine": (0.8, 1.2), "Thigh": (0.2, 0.4)}


def ahead(clip):
    """The space that a blow passes through, up to the reach that LandBlows gives the limb; a knee reaches less far."""
    _, part, aim = notes(clip)["blows"][0]
    low, high = next(span for joint, span in HEIGHTS.items() if aim.startswith(joint))
    reach = 1.05 if part.startswith("Shin") else 1.35
    return [{"bodyPart": "root", "shape": "rectangle", "rect": {"x": 0, "y": low, "width": reach, "height": round(high - low, 2)}}]


def sparks(part, strength):
    """Sparks where the blow lands, at the end of the attacker's arm or leg."""
    return {} if not part else {"m_overrideVfx": True, "m_hitVfx": "Medium" if strength == "Slap" else strength, "m_hitEffectBodyPart": part, "m_hitEffectOnSelf": True}


def link(first, last, *moves, **members):
    return {"activeFramesBegins": first, "activeFramesEnds": last, "linkableMoves": list(moves), **members}


def chain(clip, *moves, **members):
    """Continues with one of these moves automatically, in the last frames."""
    return link(frames(clip) - 2, frames(clip), *moves, ignoreInputs=True, ignorePlayerConditions=True, **members)


def forces(reaction, apart, **members):
    """The opponent plays the other half of the move, from its first frame."""
    return [{"moveName": reaction, "position": [apart, 0, 0], "overrideHitAnimations": True, "resetAppliedForces": True,
             **members}]


def impacts(clip, sound="Medium", after=0):
    """Impacts without damage: their effects and sounds. Those until the frame `after` have been seen before."""
    at = [frame for frame, _ in blows(clip) if frame > after]
    if not at: return {}
    return {"particleEffects": [{"castingFrame": frame + 1, "particleEffect": {"m_vfxName": sound, "duration": 0.6, **(
                {"bodyPart": limb(clip, frame)} if limb(clip, frame) else {"bodyPart": "upperTorso", "m_playOnOpponent": True})}} for frame in at],
            "soundEffects": [{"castingFrame": frame + 1, "m_audioSource": "PLAYER", "soundKey": sound} for frame in at]}


def shot(clip):
    """The camera's path for a clip, from tools/moves/cameras.py."""
    return [{"cinematicType": "AnimationFile", "animationClip": f"cameras/{clip.removesuffix('Action')}", "camAnimationSpeed": 1, "fieldOfView": 38}]


# The camera during pins and holds: height, tilt, field of view, and distance from the wrestler who is held
VIEWS = {"HoldArmLoop": (1.9, 26, 29, 0), "Hold": (1.25, 12, 41, 0), "PinBoot": (1.2, 7, 48, 0), "PinLeap": (1.2, 15, 34, 0.35), "Pin": (1.2, 17, 30, 0)}
STANDING = (1.3, 4, 50, 0)  # the camera for a fighter who comes to the other one, and for a winner who cheers


def near(ahead, height, down, field):
    """The camera approaches a place so far ahead of the fighter."""
    return [{"cinematicType": "CameraEditor", "position": [round(ahead, 3), height, -3], "rotation": [down, 0, 0], "duration": 60, "fieldOfView": field, "camSpeed": 1}]


def closer(clip):
    """The camera approaches the wrestlers on the mat. One who comes to the other stands for half of the way."""
    def seen(view):
        height, down, field, beyond = view
        return near(notes(f"{clip}Action")["apart"] - 0.1 + beyond, height, down, field)
    if clip.endswith("Success"):
        return seen(STANDING)
    onMat = seen(next(view for start, view in VIEWS.items() if clip.startswith(start)))
    return seen(STANDING) + [onMat[0] | {"castingFrame": frames(f"{clip}Action") // 2}] if clip.endswith("Init") else onMat


def slowed(first, last, percentage):
    """Slow motion between these frames."""
    return {"slowEnable": True, "slowMoEffects": [{"castingFrame": first, "percentage": percentage}, {"castingFrame": last, "percentage": 100}]}


def event(name, frame, **members):
    return {"isActive": True, "startFrame": frame, "callbackName": name, "m_event": name, **members}


def weapons(clip):
    """The objects in the fighter's hand, from the clip's events."""
    return [event(e["function"], round(e["time"] * FPS), stringValue=e["text"]) for e in notes(clip)["events"] if e["function"].startswith("OnWeapon")]


def prop(kind, last, place, turn, *states):
    """An object that appears, changes and disappears: (frame, action, sound). Its place is as seen by a fighter who
    looks to the right."""
    shown = [{"m_state": "ENABLE", "m_frame": states[0][0]}]
    shown += [{"m_state": state, "m_frame": frame, "m_audioChannel": "PROP1", "m_audioKey": sound} for frame, state, sound in states]
    shown[-1]["m_disableOnFinish"] = True
    return {"m_type": kind, "m_rangeMax": last, "m_position": place, "m_rotation": [0, turn, 0], "m_state": shown}


def table(clip):
    """A table where the victim lands. It breaks when the back reaches its top."""
    came, ahead, aside, falling = TABLES[clip]
    down, last = falls(f"{clip}Reaction")[-1]["castingFrame"], frames(f"{clip}Action")
    return prop("Table_Slam", last, [round(ahead - ROOM, 2), 0, aside], 0, (came, "Clip_1", "Slides"), (down - falling, "Clip_2", "TableBreaks"), (last - 8, "Clip_3", "Slides"))


def ladder_seized(clip):
    """The frame in which the climber's hands seize the ladder, to set it up."""
    return round(min(begin for _, held, begin, _ in notes(f"{clip}Action")["grips"] if not held) * FPS)


def ladder(clip):
    """Somebody pushes a ladder into the ring, the attacker sets it up, and kicks it over in the jump. Then it is pulled
    out."""
    last, lands = frames(f"{clip}Action"), blows(f"{clip}Action")[-1][0]
    return prop("Ladder_Splash", last, [round(-0.15 - ROOM, 2), 0, 0], 90, (10, "Clip_1", "Slides"), (ladder_seized(clip), "Clip_2", "Slides"), (lands - 24, "Clip_4", "Slides"))



def close(last, **members):
    """While two wrestlers hold each other, their bodies don't push each other away."""
    return {"totalFrames": last, "invincibleBodyParts": [{"activeFramesEnds": last + 1, "ignoreBodyColliders": True, **members}]}


def half(clip, wait=4, **members):
    """The opponent's half of a move. It keeps its last pose until the attacker's next move begins."""
    return move(clip, "NONE", **close(frames(clip) + wait, completelyInvincible=False), **members)


def pair(name, clip, role, **members):
    """Both halves of a move for two. The name has a placeholder for "Action" and "Reaction"."""
    apart = notes(clip + "Action")["apart"]
    reaction = name.format("Reaction")
    return {name.format("Action"): move(clip + "Action", role, opponentOverride=forces(reaction, apart), **close(frames(clip + "Action")), **members),
            reaction: half(clip + "Reaction", **{key: members[key] for key in ("wrapMode", "blendingIn", "animationSpeed", "slowEnable") if key in members})}


def quicker(moves, speed):
    """Plays clips faster, for scenes whose result is already decided."""
    def scaled(value, key=""):
        if isinstance(value, dict):
            return {name: scaled(member, name) for name, member in value.items()}
        if isinstance(value, list):
            return [scaled(member) for member in value]
        return round(value / speed) if key in ("totalFrames", "activeFramesBegins", "activeFramesEnds") else value
    return {name: scaled(members) | {"animationSpeed": speed} for name, members in moves.items()}


# The moves ------------------------------------------------------------------------------------------------------------
LOOP = "STANDING_DAZED"
# The loops of specials that begin in other ways: with a headlock, a boot in the belly, a pull at the wrist, and a shove
# before a run-up
HEADLOCK_LOOP, KICK_LOOP, PULL_LOOP, RUN_LOOP = "STANDING_BEHIND", "TOP_ROPE_GROUND", "IRISH_WHIP", "TURNBUCKLE"
SUBMISSION_LOOP = "CRAB_START"  # the loop in which a submission begins
# How specials seize the opponent, or strike first: loop, whether a block prevents it, clips, button
GRIPS = [
    (LOOP, "BLOCKABLE", "Grapple", "Button40"),
    (HEADLOCK_LOOP, "BLOCKABLE", "Headlock", "Button44"),
    (LOOP, "UNBLOCKABLE", "Clinch", "Button41"),
    (SUBMISSION_LOOP, "BLOCKABLE", "Wrist", "Button42"),
    (LOOP, "TAG_TRANSITION", "Clinch", "Button43"),
    (HEADLOCK_LOOP, "UNBLOCKABLE", "Headlock", "Button46"),
    (KICK_LOOP, "BLOCKABLE", "Kick", "Button47"),
    (KICK_LOOP, "UNBLOCKABLE", "Kick", "Button48"),
    (PULL_LOOP, "BLOCKABLE", "Pull", "Button49"),
    (RUN_LOOP, "BLOCKABLE", "Shove", "Button50"),
    (RUN_LOOP, "UNBLOCKABLE", "Shove", "Button51"),
]
# The clips in which a fighter reverses a special, by whether the attacker is about to run, and whether the fighter's own
# special begins with a run-up
REVERSALS = {(False, False): "Reversal", (True, False): "ReversalElbow", (False, True): "ReversalBoot", (True, True): "ReversalStop"}
DUCK = "ReversalDuck"  # instead of the first one, if one of the two specials is a hold

# Card, clip, button, what strikes, damage (times what the card does), strength
STRIKES = [
    ("Tap_1", "Jab", "Button10", "leftHand", 1.0, "Weak"),
    ("Tap_2", "Cross", "Button11", "rightHand", 1.1, "Weak"),
    ("Tap_3", "Elbow", "Button12", "rightForearm", 1.7, "Heavy"),
    ("Tap_4", "Chop", "Button17", "rightHand", 1.05, "Slap"),
    ("Tap_5", "BodyBlow", "Button18", "rightHand", 1.0, "Medium"),
    ("Swipe_1", "LowKick", "Button13", "rightFoot", 0.9, "Weak"),
    ("Swipe_2", "Knee", "Button14", "rightCalf", 1.0, "Medium"),
    ("Swipe_3", "Uppercut", "Button15", "rightHand", 1.1, "Heavy"),
    ("Swipe_4", "BigBoot", "Button16", "rightFoot", 1.7, "Heavy"),
    ("Swipe_5", "Roundhouse", "Button19", "rightFoot", 1.15, "Slap"),
    ("Swipe_6", "Lunge", "Button23", "rightHand", 1.1, "Medium"),
    ("Swipe_7", "Charge", "Button24", "rightUpperArm", 1.2, "Heavy"),
    ("Swipe_8", "ChargeKick", "Button25", "rightFoot", 1.2, "Heavy"),
]
FAR = {"Swipe_6", "Swipe_7", "Swipe_8"}  # strikes that begin a few steps away from the opponent
FELLING = {"Swipe_7", "Swipe_8"}  # strikes that knock the opponent down
LAST = {"Tap_3", "Swipe_4"}  # strikes that end a series: the opponent reels back, and may act next
# Card, clip, button, name
DASHES = [("Dash_Fwd", "DashForward", "Button20", "DashForward"), ("Dash_Back", "DashBack", "Button21", "DashBackward"),
          ("Dash_Fwd_Far", "ChargeIn", "Button26", "DashForward_Far")]
TAG_BUTTON = "Button29"  # calls a partner
HAND_OVER = "HandOver"  # also calls a partner, and ends with a boot in the opponent's chest
# A run at the opponent that ends in a special. Card, kind, clip of its blow, button, what strikes
CHARGES = [
    ("Charge_1", "CHARGE_GRAB", "ChargeGrab", "Button30", "rightHand"),
    ("Charge_2", "CHARGE_PUNCH", "ChargePunch", "Button31", "rightHand"),
    ("Charge_3", "CHARGE_KICK", "ChargeKick", "Button32", "rightFoot"),
]
TAUNTS = [("Taunt_Generic_1", "Taunt", "Button22"), ("Taunt_Heavy", "TauntHeavy", "Button27"), ("Taunt_Light", "TauntLight", "Button28")]
# From the cheapest to the dearest
SPECIALS = {name: row["specials"] for name, row in WRESTLERS.items()}
# How they begin, if not with LOOP. No wrestler has two alike, except for those who mostly run.
BEGINNINGS = {
    HEADLOCK_LOOP: {"Headbutt", "GiantSwing", "Windmill", "LastDance", "Thunderclap", "Origami"},
    KICK_LOOP: {"PowerBomb", "RisingKnee", "ElbowDrop", "AirplaneSpin", "PressSlam", "SkySplash", "Drill", "HammerAndNail", "ChairShot", "LadderSplash"},
    PULL_LOOP: {"SideSlam", "BearHug"},
    RUN_LOOP: {"DropKick", "CrossBody", "RunningKnee", "Clothesline", "SpinKick", "BellyBump", "Meteor", "LandHo", "ClimbingRose"},
}
# Moves with an object, for matches without rules: tier, kind, energy, and the class that they suit
WEAPONS = {"ChairShot": ("SP_SHARED", "SPECIAL_MOVE", 4, None), "LadderSplash": ("SP_SIGNATURE", "SIGNATURE", 7, "ACROBAT")}
# Specials that break a table in these matches: when it appears, its distance ahead of the attacker and from the camera,
# and how many frames the back needs from its top to the mat
TABLES = {"PressSlam": (66, 0.8, -0.1, 3), "AirplaneSpin": (90, 1.65, 0, 3), "DoubleBomb": (100, 1.6, 0, 3), "Thunderclap": (60, 0.75, 0, 3)}
SHATTERING = "DoubleBomb"  # the landing makes the big screen burst
# The pins and the submission holds of each style: names, clips
PINS = {"Generic": "Pin", "Surprise": "Pin", "Boot": "PinBoot", "Leap": "PinLeap", "Sofa": "PinSofa"}
HOLDS = {"Ankle_Lock": "Hold", "Chin_Lock": "HoldChin", "Arm_Bar": "HoldArm", "Crab": "HoldCrab"}
# how the opponent comes to the mat before a hold
TAKE_DOWNS = {"Ankle_Lock": "TakeDown", "Chin_Lock": "TakeDownHeave", "Arm_Bar": "TakeDownSweep", "Crab": "TakeDownTrip"}
NIMBLE = [name for name, row in WRESTLERS.items() if row["stance"] == "Light"]  # wrestlers who jump up from the floor
# Clips for entrances, pins and holds, by class
ENTRANCES = {"POWERHOUSE": ("IntroPower", "IntroThump"), "ACROBAT": ("IntroFlyer", "IntroShadow"), "SHOWMAN": ("IntroShow", "IntroFriends"), "TECHNICIAN": ("Intro", "IntroStretch")}
MANNERS = {"POWERHOUSE": ("Boot", "Chin_Lock"), "ACROBAT": ("Leap", "Arm_Bar"), "SHOWMAN": ("Sofa", "Crab"), "TECHNICIAN": ("Generic", "Ankle_Lock")}
CHEERS = {name: row["cheer"] for name, row in WRESTLERS.items()}
TITLE_CHEER = "VictoryTitle"  # for the winner of a belt
# cheers at the end of a ladder match
LADDER_CHEERS = {"Ladder_Attempt_Outro": "VictoryPrize", "Ladder_Attempt_Outro_Opp": "VictoryPrize", "Ladder_Attempt_Outro_01": "VictoryPrize",
                 "Ladder_Attempt_Outro_Belt": "VictoryClimber", "Ladder_Attempt_Outro_Opp_Belt": "VictoryClimber"}
STYLES = {name: MANNERS[row["manner"]] for name, row in WRESTLERS.items()}


def entrances_of(name):
    """The entrance with which the fight computes, which half of those with the same manner share, and the other one, for
    when somebody has just entered in the same way. The picture shows a gesture of the wrestler's own instead
    (tools/art/entrances.py)."""
    manner = WRESTLERS[name]["manner"]
    alike = [other for other, row in WRESTLERS.items() if row["manner"] == manner]
    return ENTRANCES[manner][::-1 if alike.index(name) % 2 else 1]


def loop_of(clip):
    """The position into which a special brings the opponent first."""
    return next((loop for loop, clips in BEGINNINGS.items() if clip in clips), LOOP)


def grip(loop, kind):
    return f"{loop} Init Action 1 {kind}"


# a blow drives the opponent back, and the attacker follows: so the fight comes to the ropes
DRIVING = {"push": 4.5, "appliedForce": [3.3, 0]}


def strikes(gender):
    """Each strike can lead to every other one, and to the specials, once it has hit. After the last one of a series,
    only a special can follow."""
    moves, grips = {}, [f"16_MoveAssets/{gender}/Specials/Inits&Loops/{loop}/{grip(loop, kind)}" for loop, kind, *_ in GRIPS if kind != "TAG_TRANSITION"]
    for card, clip, button, part, damage, strength in STRIKES:
        at = blows(clip)[0][0]
        thrown = {"pushForce": [6, 6]} if card in FELLING else {}
        off_ropes = {"wallBounce": True} if strength == "Heavy" else {}
        last = {"isComboEnder": True, "push": 9} if card in LAST else {}
        others = [] if last else [other[0] for other in STRIKES if other[0] != card]
        moves[card] = move(
            clip, "BASIC", m_basicType="T2T_ATTACK_TAP" if card.startswith("Tap") else "T2T_ATTACK_SWIPE",
            myButton=[card], buttonExecution=[button], startUpFrames=at, activeFrames=3,
            hits=[hit(at, damage, part, strength, hurtBoxes=ahead(clip), **sparks(part, strength), **{**DRIVING, **thrown, **off_ropes, **last})],
            soundEffects=[{"castingFrame": max(at - 4, 0), "m_audioSource": "PLAYER", "soundKey": "Whoosh"}],
            particleEffects=[{"castingFrame": max(at - 4, 0), "particleEffect": {"m_vfxName": "FX_Trail_" + ("Heavy" if strength == "Heavy" else "Normal"),
                                                                                 "bodyPart": part, "stick": True, "duration": 0.35}}],
            frameLinks=[link(at + 2, frames(clip), *others, *grips, linkType="HitConfirm")])
    return moves


def dashes():
    return {card: move(clip, "BASIC", moveName=name, m_basicType="TRANSITION", myButton=[card], buttonExecution=[button],
                       **some(dodgeFramesConfigs=[{"activeFramesBegin": 2, "activeFramesEnds": 8}] if card == "Dash_Back" else []))
            for card, clip, button, name in DASHES}


LONGEST_HOLD = 200 * FPS  # longer than any match
WINDS_UP = 3  # frames, as long as its clip is faded in: otherwise the fighter would jerk into it


def charge(card, kind, clip, button, part):
    """The fighter runs until the opponent is near enough, waits while the button is held, and strikes. The cards decide
    what follows."""
    at, hold, strike = blows(clip)[0][0], f"{card}_Loop", f"{card}_Strike"
    near = link(2, frames("ChargeIn") - 3, hold, linkType="Distance", moveCancelDistance=0.07, ignoreInputs=True, ignorePlayerConditions=True)
    return {
        f"{card}_In": move("ChargeIn", "BASIC", m_basicType="CHARGE", m_chargeType=kind, myButton=[card], buttonExecution=[button],
                           frameLinks=[near, chain("ChargeIn", hold)]),
        hold: move("ChargeHold", "LOOP", m_chargeType=kind, m_isDontExitLoopImmediately=True, wrapMode="Loop", totalFrames=LONGEST_HOLD,
                   frameLinks=[link(WINDS_UP, LONGEST_HOLD, strike, m_isSuccessCase="SUCCESS", ignoreInputs=True, ignorePlayerConditions=True)]),
        strike: move(clip, "BASIC", m_chargeType=kind, hits=[hit(at, 1.0, part, "Heavy", stun=20, push=1)],
                     customEvents=[event("OnChargeLoop", at + 5)], frameLinks=[chain(clip, None)]),
    }


def defeat():
    return {"Defeat": move("Defeat", "NONE")}


def tags():
    slap = next(round(event["time"] * FPS) for event in notes("TagOut")["events"] if event["function"] == "OnHit")
    return {"Tag_In": move("TagIn", "BASIC", m_basicType="TAG_TRANSITION_IN", VOEffects=[says("Tag")]),
            "Tag_Out": move("TagOut", "BASIC", m_basicType="TAG_TRANSITION_OUT", myButton=["Tag_Out"], buttonExecution=[TAG_BUTTON],
                            soundEffects=[{"castingFrame": slap, "m_audioSource": "PLAYER", "soundKey": "Tag"}]),
            "Make_Room": move("TagOut", "NONE")}  # for a wrestler who leaves when the other side sends a partner


COMES_TO = 20  # frames after which a dazed wrestler can act again


def stand_up(gender):
    """The attacker waits while the opponent gets up. Beside a ladder, both already stand."""
    rise, jump, speed = frames("StandUpBack"), "Stand Up Reaction Light", 1.2
    nimble = [{"characterName": name, "move": f"16_MoveAssets/{gender}/Basic/{jump}"} for name in NIMBLE]
    return {
        "Stand Up Action": move("IdleHeavy", "BASIC", m_isStandupType=True, m_standType="IsStanding", totalFrames=round(rise / speed) + 2,
                                opponentOverride=forces("Stand Up Reaction", 0, m_dontSetPosition=True, characterSpecificMoves=nimble)),
        "Come To Action": move("IdleHeavy", "BASIC", m_isStandupType=True, m_standType="OnGround", totalFrames=COMES_TO, opponentOverride=forces("Come To Reaction", 0, m_dontSetPosition=True)),
        "Come To Reaction": move("IdleHeavy", "NONE", totalFrames=COMES_TO),
        # the fighter was lying there before the picture changed
        "Stand Up Tag Action": move("StandUpBack", "BASIC", m_isStandupType=True, m_standType="IsAfterTagReaction", blendingIn=0),
    } | quicker({"Stand Up Reaction": move("StandUpBack", "NONE", totalFrames=rise), jump: move("KipUp", "NONE", totalFrames=frames("KipUp"))}, speed)


def taunts():
    return {card: move(clip, "BASIC", m_basicType="TAUNT", myButton=[card], buttonExecution=[button],
                       # the crowd dislikes taunts
                       soundEffects=[{"castingFrame": 12, "m_audioSource": "CROWD", "soundKey": "Boo"}],
                       customEvents=[event("OnTauntStart", 1), event("OnTauntEnd", frames(clip) - 6)])
            for card, clip, button in TAUNTS}


# metres a second: the attacker of a hold moves up to the opponent, also after a blow that has driven the opponent away
STEP = 8


# puts the attacker at a fixed place, also after a reversal: otherwise, tables and ladders would stand elsewhere
placed = {"m_isResetPositionAtStart": True, "m_resetPosition": [ROOM, 0, 0]}


def inits(loop, kind, clip, button):
    """Seizes the opponent. The next part follows automatically, and the opponent has a moment for a reversal."""
    first, second = f"{clip}Init1Action", f"{clip}Init2"
    grasp, part = frames(first), {"m_targetLoopType": loop, "m_blockableType": kind}
    for_two = kind == "TAG_TRANSITION"  # a move of two partners can't be blocked
    strikes = notes(first).get("blows")  # the blow's limb touches in the frame in which the hit counts; then the body gives way
    pushing = 4 if strikes else 0
    seize = move(first, "INIT_1", **part, buttonExecution=[button],
                 appliedForces=[{"castingFrame": 1, "force": [STEP * (1.5 if for_two else 1), 0]}],
                 **some(invincibleBodyParts=[{"activeFramesEnds": grasp}] if for_two else []),
                 # all grips reach out with this hit, which closes the last gap
                 hits=[hit(grasp - 9, 1, "leftHand", radius=0.9, push=0, appliedForce=[7, 0],
                           **({"unblockable": True} if for_two else {}), **(sparks(LIMBS[strikes[0][1]], "Medium") if strikes else {}))],
                 frameLinks=[link(grasp - 6, grasp - 1, f"{loop} Init Action 2 {kind}", linkType="HitConfirm", onBlock=False, onParry=False,
                                  ignoreInputs=True, ignorePlayerConditions=True)])
    hold = pair(f"{loop} Init {{}} 2 {kind}", second, "INIT_2", **part, **impacts(f"{second}Action", after=pushing), **placed,
                cameraMovements=shot(second), customEvents=[event("ReversalResponseWindow_Start", 3, floatValue=WINDOW)],
                frameLinks=decided_or_held(loop, frames(f"{second}Action")))
    return {grip(loop, kind): seize} | hold


def loops(loop):
    beat, apart = 15, notes(REVERSALS[loop == RUN_LOOP, False] + "Action")["apart"]
    wait = move("IdleHeavy", "LOOP", m_sourceLoopType=loop, **close(beat), opponentOverride=forces(f"{loop} Loop Reaction", apart), cameraMovements=near(apart / 2, 1.25, 4, 42),
                frameLinks=decided_or_held(loop, beat))
    return {f"{loop} Loop Action": wait, f"{loop} Loop Reaction": half("Dazed")}


def decided_or_held(loop, last):
    """The chosen move; the hold if none was chosen."""
    window = {"ignoreInputs": True, "ignorePlayerConditions": True}
    return [link(last - 2, last, None, m_isSuccessCase="SUCCESS", **window),
            link(last - 2, last, f"{loop} Loop Action", m_isSuccessCase="LOOP", **window)]


def success(clip):
    """The blows share the card's damage by their force."""
    last, hard = frames(clip + "Action"), blows(clip + "Action")
    force = sum(number for _, number in hard)
    # the body reaches the mat at full speed, and bounces in slow motion
    first, then = lands(clip + "Action") + 1, lands(clip + "Action") + 7
    isGreat = any(clip in dearer for _, *dearer in SPECIALS.values())
    slow = slowed(first, then, 30) if isGreat else {}
    heard = [event("OnSlowMotionStart", first), event("OnSlowMotionEnd", then)] if isGreat else []
    moves = pair(f"{button(clip)} Success {{}}", clip, "SUCCESS", m_sourceLoopType=loop_of(clip), myButton=[button(clip)], **placed,
                 hits=[hit(at, round(number / force, 3), "upperTorso", "Heavy", radius=3, push=0, downHit=True, **sparks(limb(f"{clip}Action", at), "Heavy")) for at, number in hard],
                 customEvents=[event("OnTriggerAbility", 1), event("OnPinCheck", last - 8), *weapons(f"{clip}Action"), *heard],
                 cameraMovements=shot(clip), VOEffects=called(clip), **slow,
                 frameLinks=[chain(clip + "Action", None)])
    if clip in TABLES:
        moves[f"{button(clip)} Success Action"]["modifiers"] = [table(clip)]
        moves[f"{button(clip)} Success Action"]["VOEffects"].append(says("Through Table", hard[-1][0], m_VOPlayStage="MODIFIERS", canOverride=True))
    if clip == "LadderSplash":
        moves[f"{button(clip)} Success Action"]["modifiers"] = [ladder(clip)]
    if clip == "ChairShot":  # the second hit is the fall on the mat
        moves[f"{button(clip)} Success Action"]["soundEffects"] = [{"castingFrame": hard[0][0] + 1, "m_audioSource": "PROP1", "soundKey": "Chair"}]
    if clip == SHATTERING:
        moves[f"{button(clip)} Success Action"]["customEvents"].append(event("OnBigScreenShatter", hard[-1][0] + 1))
    if is_super(clip):  # during a super, the player can increase its damage
        moves[f"{button(clip)} Success Action"]["bHasDamageBarQTE"] = True
    landed = falls(clip + "Reaction")
    moves[f"{button(clip)} Success Reaction"] |= {"particleEffects": landed, "ropes": [trembling(each["castingFrame"]) for each in landed]}
    return moves


CLIMB = "LADDER_VORK"  # the way to what hangs above the ring


def ladder_match(gender):
    """Moves by folder. They need no buttons: when both are exhausted, the stronger wrestler climbs the ladder, and the
    opponent may tip it and climb, too."""
    folder, hold = f"16_MoveAssets/{gender}/Specials", "LadderHoldAction"
    inits, ends, turns = f"{folder}/Inits&Loops/{CLIMB}/{CLIMB}", f"{folder}/Success/Ladder_Attempt/Ladder_Attempt", f"{folder}/Reversals/Reverse {CLIMB} {CLIMB}"
    at_once, target = {"ignoreInputs": True, "ignorePlayerConditions": True}, {"m_targetLoopType": CLIMB, "m_blockableType": "UNBLOCKABLE"}
    there = {"m_sourceLoopType": CLIMB, "blendingIn": 0.05}
    comes_in, climbs, fights, takes = ({"cameraMovements": [{"cinematicType": "CameraEditor", "position": [aside, height, -5.4], "rotation": [down, 0, 0], "duration": 60, "fieldOfView": field, "camSpeed": speed}]}
                                       for aside, height, down, field, speed in ((0.3, 2.2, 11, 42, 3), (0.4, 2.3, 3, 43, 1.5), (0.25, 2.6, 2, 34, 1), (0.15, 2.35, 0, 40, 1.4)))
    # the whole ladder is seen on the mat, and the climber from the first rung on
    sets_up = {"cameraMovements": comes_in["cameraMovements"] + [climbs["cameraMovements"][0] | {"castingFrame": frames("LadderClimbAction") // 2}]}
    # it stays where it falls if the opponent climbs next, and leaves the ring if nobody does
    comes, rises = (prop("Ladder_Splash", 60, [0, 0, 0], 90, (frame, clip, "Slides")) for frame, clip in ((1, "Clip_1"), (ladder_seized("LadderClimb"), "Clip_2")))
    for stays in comes, rises:
        del stays["m_state"][-1]["m_disableOnFinish"]
    falls_over, goes = ({"m_type": "Ladder_Splash", "m_rangeMax": 40, "m_state": [{"m_state": clip, "m_frame": 12, "m_disableOnFinish": leaves, "m_audioChannel": "PROP1", "m_audioKey": "Slides"}]}
                        for clip, leaves in (("Clip_3", False), ("Clip_4", True)))
    taken = {"m_type": "Ladder_Prize", "m_rangeMax": 90, "m_state": [{"m_state": "DISABLE", "m_frame": 46}]}  # when the one in the hands is seen
    outcomes = {"SUCCESS": f"{ends} Success Action", "LOOP_DAMAGE": f"{ends} Hit Success Action", "COUNTER": f"{ends} Break Action", "REVERSE": f"{turns} Action"}
    turner = turns.rsplit("/", 1)[1] + " Reaction"
    return {
        f"Inits&Loops/{CLIMB}":
            {f"{CLIMB} Init Action 1 UNBLOCKABLE": move("IdleHeavy", "INIT_1", **target, **close(4), buttonExecution=["Button45"], modifiers=[comes], frameLinks=[link(1, 4, f"{inits} Init Action 2 UNBLOCKABLE", **at_once)])}
            | pair(f"{CLIMB} Init {{}} 2 UNBLOCKABLE", "LadderClimb", "INIT_2", **target, **sets_up, m_isResetPositionAtStart=True, m_resetPosition=[0.15, 0, 0], modifiers=[rises], VOEffects=[says("Ladder Climb")],
                   frameLinks=[chain("LadderClimbAction", f"{inits} Loop Action")])
            | pair(f"{CLIMB} Loop {{}}", "LadderHold", "LOOP", **there, **fights, m_isDontExitLoopImmediately=True, wrapMode="Loop",
                   frameLinks=[link(0, frames(hold), name, m_isSuccessCase=case, **at_once) for case, name in outcomes.items()] + [chain(hold, f"{inits} Loop Action", m_isSuccessCase="LOOP")]),
        "Success/Ladder_Attempt":
            pair("Ladder_Attempt Success {}", "LadderTake", "SUCCESS", **there, **takes, myButton=["Ladder_Attempt"], modifiers=[taken], VOEffects=[says("Ladder Prize", 43, canOverride=True)],
                 customEvents=[*weapons("LadderTakeAction"), event("OnPinCheck", frames("LadderTakeAction") - 6)], frameLinks=[chain("LadderTakeAction", None)])
            | pair("Ladder_Attempt Hit Success {}", "LadderKick", "LOOP_DAMAGE", **there, **fights, **impacts("LadderKickAction", "Heavy"), frameLinks=[chain("LadderKickAction", f"{inits} Loop Action")])
            | pair("Ladder_Attempt Break {}", "LadderFall", "COUNTER", **there, **climbs, modifiers=[goes], VOEffects=[says("Ladder Falls")], frameLinks=[chain("LadderFallAction", None)]),
        "Reversals": {
            turns.rsplit("/", 1)[1] + " Action": move("LadderFallAction", "REVERSE", **there, **close(frames("LadderFallAction") + 4), m_targetLoopType=CLIMB, **climbs, VOEffects=[says("Ladder Falls")],
                                                      opponentOverride=forces(turner, notes("LadderFallAction")["apart"])),
            # the ladder now belongs to this fighter
            turner: move("LadderFallReaction", "REACTION_REVERSE", **there, **close(frames("LadderFallReaction")), m_targetLoopType=CLIMB, modifiers=[falls_over],
                         frameLinks=[chain("LadderFallReaction", f"{inits} Init Action 2 UNBLOCKABLE")])}}


def reversal(source, target, clip, variation=""):
    """The Action belongs to the former attacker, whose move is reversed; the Reaction belongs to the wrestler who
    reverses it."""
    turned, turns = (f"Reverse {source} {target} {half}{variation}" for half in ("Action", "Reaction"))
    loops = {"m_sourceLoopType": source, "m_targetLoopType": target}
    return {
        turned: move(f"{clip}Reaction", "REVERSE", **loops, **close(frames(f"{clip}Reaction") + 4), opponentOverride=forces(turns, notes(f"{clip}Action")["apart"]), cameraMovements=shot(clip)),
        turns: move(f"{clip}Action", "REACTION_REVERSE", **loops, **close(frames(f"{clip}Action")), **impacts(f"{clip}Action", "Heavy"), frameLinks=[chain(f"{clip}Action", None)]),
    }


def reversals():
    loops = [LOOP, SUBMISSION_LOOP, *BEGINNINGS]
    moves = reversal(LOOP, SUBMISSION_LOOP, REVERSALS[False, False], " VAR_1")
    for source, target in itertools.product(loops, loops):
        runs = source == RUN_LOOP, target == RUN_LOOP
        moves |= reversal(source, target, DUCK if SUBMISSION_LOOP in (source, target) and not any(runs) else REVERSALS[runs])
    return moves


SHOULDER_UP = 0.9  # for this many seconds after the push, the camera stays where it is


def ending(name, clips, first, **members):
    """The common part of pins and holds: rounds, until it is decided whether the opponent gets free. The opponent stays
    on the mat while the winner is cheered."""
    loop, pin = f"{clips}LoopAction", {"m_isPinType": True, "m_pinType": name, **members}
    # faster than usual, since the match is decided; the push itself keeps its speed
    speed, push = 1.25, pushed(f"{clips}BreakAction")
    follows = {"SUCCESS": "Success", "COUNTER": "Break", "LOOP": "Loop"}
    moves = (first(pin)
             | pair(f"{name} Pin Loop {{}}", f"{clips}Loop", "LOOP", **pin, m_isDontExitLoopImmediately=True, wrapMode="Loop", blendingIn=0, cameraMovements=closer(f"{clips}Loop"),
                    frameLinks=[chain(loop, f"{name} Pin {part} Action", m_isSuccessCase=case) for case, part in follows.items()])
             | pair(f"{name} Pin Success {{}}", f"{clips}Success", "SUCCESS", **pin, blendingIn=0, cameraMovements=closer(f"{clips}Success"),
                    customEvents=[event("CheckGameEnd", frames(f"{clips}SuccessAction") - 8)], frameLinks=[chain(f"{clips}SuccessAction", None)])
             | pair(f"{name} Pin Break {{}}", f"{clips}Break", "COUNTER", **pin, blendingIn=0, animationSpeed=speed, **slowed(push, push + 1, 10),
                    cameraMovements=[view | {"duration": round(push / FPS / speed + SHOULDER_UP, 2)} for view in closer(f"{clips}Loop")], frameLinks=[chain(f"{clips}BreakAction", None)]))
    moves[f"{name} Pin Success Reaction"] = half(f"{clips}SuccessReaction", wait=20 * FPS, blendingIn=0)
    return moves


def pin(name, clips):
    return ending(name, clips, lambda kind: pair(f"{name} Pin Init {{}}", f"{clips}Init", "INIT_1", **kind, customEvents=[event("PinDownQTE_Start", 2)], cameraMovements=closer(f"{clips}Init"),
                                                 frameLinks=[chain(f"{clips}InitAction", f"{name} Pin Loop Action")]))


def hold_down(name, clips, gender):
    """Takes the opponent down first. An opponent with enough strength left gets free in the end."""
    down = TAKE_DOWNS[name]
    moves = ending(name, clips, lambda kind: (
        pair(f"{name} Pin Init {{}}", down, "INIT_1", **kind, customEvents=[event("OnTriggerAbility", 1), event("PinDownQTE_Start", 2)], cameraMovements=near(0.9, *STANDING[:3]), frameLinks=[chain(f"{down}Action", f"{name} Pin Hold Action")])
        | pair(f"{name} Pin Hold {{}}", f"{clips}Init", "NONE", **kind, blendingIn=0, cameraMovements=[view | {"camSpeed": 2} for view in closer(f"{clips}Loop")], frameLinks=[chain(f"{clips}InitAction", f"{name} Pin Loop Action")])), m_isSubmissionPin=True)
    for part, clip in (("Init", down), ("Hold", f"{clips}Init")):  # some fall on the mat only when the hold begins
        moves[f"{name} Pin {part} Reaction"] |= some(particleEffects=falls(f"{clip}Reaction"))
    moves[f"{name} Pin Loop Action"]["hits"] = [hit(12, 0.3, "upperTorso", radius=3, push=0, downHit=True)]
    moves[f"{name} Pin Loop Action"]["VOEffects"] = [{"m_audioSource": "PLAYER_STATE", "soundKey": "GruntMan" if gender == "Male" else "GruntWoman"}, says(name, soundProbability=60)]
    # counts as a block, since a hold only hurts an opponent who blocks
    moves[f"{name} Pin Loop Reaction"]["isBlockMove"] = True
    return moves


def cheer(clip, **members):
    confetti = {"m_vfxName": "FX_Arena_Confetti", "m_arenaDock": "Ring_Up", "duration": 9}
    return move(clip, "WIN", blendingIn=0, cameraMovements=shot(clip), particleEffects=[{"castingFrame": 1, "particleEffect": confetti}], **members)


def entrances(gender):
    """Entrances and celebrations."""
    intros = {clip: move(clip, "INTRO", moveName="Intro", cameraMovements=shot(clip)) for clips in ENTRANCES.values() for clip in clips}
    outros = {clip: cheer(clip, moveName="Outro") for name, clip in CHEERS.items() if gender_of(name) == gender}
    return intros | outros | {"Outro_Generic_Win_01": cheer("Victory")}


# Files ----------------------------------------------------------------------------------------------------------------
def write(folder, moves):
    folder.mkdir(parents=True, exist_ok=True)
    for name, members in moves.items():
        (folder / f"{name}.json").write_text(json.dumps(members, indent=1) + "\n")


def write_moves(folder, gender):
    write(folder / "Basic", strikes(gender) | dashes() | defeat() | tags() | stand_up(gender))
    for card, *rest in CHARGES:
        write(folder / f"Basic/{card}", charge(card, *rest))
    write(folder / "Taunts", taunts())
    for loop, *rest in GRIPS:
        write(folder / f"Specials/Inits&Loops/{loop}", inits(loop, *rest) | loops(loop))
    for part, moves in ladder_match(gender).items():
        write(folder / "Specials" / part, moves)
    for clip in [clip for clips in SPECIALS.values() for clip in clips] + list(WEAPONS):
        write(folder / f"Specials/Success/{button(clip)}", success(clip))
    write(folder / f"Specials/Success/{button(HAND_OVER)}", success(HAND_OVER))
    write(folder / "Specials/Reversals", reversals())
    for name, clips in PINS.items():
        write(folder / f"Specials/Pins/{name}", pin(name, clips))
    for name, clips in HOLDS.items():
        write(folder / f"Specials/Submissions/{name}", hold_down(name, clips, gender))
    write(folder / "IntroOutro", entrances(gender))
    write(folder / "IntroOutro/Shared", {"TitleMatch_Outro": cheer(TITLE_CHEER, customEvents=weapons(TITLE_CHEER))})
    # removes the ladder on which the winner has stood until then
    gone = {"m_type": "Ladder_Splash", "m_rangeMax": 10, "m_state": [{"m_state": "DISABLE", "m_frame": 1}]}
    write(folder / "IntroOutro/Ladder_Attempt", {name: cheer(clip, customEvents=weapons(clip), modifiers=[gone]) for name, clip in LADDER_CHEERS.items()})


def main():
    for gender in GENDERS:
        write_moves(CONTENT / "16_MoveAssets" / gender, gender)


if __name__ == "__main__":
    main()
