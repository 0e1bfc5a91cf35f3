#!/usr/bin/env python3
"""The wrestlers: each is one row here, which all scripts read. This script runs the others in order, so that a new
wrestler appears in the ring, in loot cases and in the store, and a wrestler whose row is gone disappears from all of
them.

    tools/wrestlers.py           # makes missing figures and pictures, and all tables and texts
    tools/wrestlers.py Titan     # also makes Titan's figure and pictures again

It needs python3-numpy and python3-pil; to make a figure, also the other packages that tools/art/README.md names."""
import os
import re
import subprocess
import sys
from pathlib import Path

TOOLS = Path(__file__).resolve().parent
sys.path.append(str(TOOLS))
from game_tables import ROOT, Enum  # noqa: E402

# number: identifies the wrestler in saves, and is never used again
# kind: the class; show: where the wrestler appears; best: the kind of move that the abilities favour
# loot: how likely a loot case contains the wrestler
# health: more health means less damage; evened: makes up for a weak way to fight, as measured by tools/matches.py
# stance, speed, weight, manner: how the wrestler stands, moves, enters and pins (tools/moves/moves.py)
# specials: from the cheapest to the most expensive; charge: the blow at the end of a run-up
# abilities: what they do, and what triggers them; sequence: actions in a row that trigger another one, time and strength
# double: the outfit of an opponent who is the same wrestler; see OUTFITS in tools/art/outfits.py
# portrait: the clip and its moment, how far the wrestler turns away, and the distance
# hero: the same for the whole figure, without the distance
# cheer: the clip with which the wrestler celebrates (tools/art/victories.py)
# English, German, Arabic: name, nickname, and a line about the wrestler
# figure: see tools/art/characters.py
WRESTLERS = {
    "Titan": dict(
        number=2, kind="POWERHOUSE", show="TORVEL", health=1.12, best="SPECIAL", loot=20, evened=1.10,
        stance="Heavy", speed=0.9, weight=230, manner="POWERHOUSE", synergies=[0],
        specials=["BodySlam", "PressSlam", "ChokeSlam"], charge="Clothesline",
        abilities=[("REDUCE_DAMAGE", "LOW_HEALTH"), ("DAMAGE", "SHARED_SP_SUCCESS")],
        portrait=("entrances/Titan", 0.3, 48, 2.35), hero=("Taunt", 1.0, 15), cheer="VictoryWall",
        English=("Titan", "The Wall That Walks", "Nobody has ever moved him out of a doorway."),
        German=("Titan", "Die wandelnde Wand", "Aus einer Tür hat ihn noch nie jemand herausbekommen."),
        Arabic=("تيتان", "الجدار الذي يمشي", "لم يزحزحه أحد قط عن باب وقف فيه."),
        figure=dict(height=2.1, legs=0.95, torso=1.07, shoulders=1.32, arms=1.06, hips=1.1, neck=0.75, head=1.0, hands=1.12, muscle=1.65, fat=0.6,
                    skin="#c98d6a", mood="fierce", scar="#e6b49a", brows="#2b1a12", beard=dict(style="full", color="#33201a"),
                    singlet=dict(color="#1d2236", trim="#d8a02c", leg=0.45), boots=dict(color="#16181f", trim="#d8a02c", top=0.62),
                    tape=dict(color="#e9e4d6", length=0.34), kneepads="#10131c", belt=dict(color="#3b2415", plate="#d8a02c"))),
    "Falcon": dict(
        number=6, kind="HIGHFLYER", show="SKELDA", health=0.92, best="STRIKE", loot=18, evened=1.00,
        stance="Light", speed=1.1, weight=165, manner="ACROBAT", synergies=[1],
        specials=["DropKick", "CrossBody", "SkySplash"], charge="SpinKick",
        abilities=[("CRITICAL_RATE", "PASSIVE"), ("ENERGY_STEAL", "REVERSE_SUCCESS")],
        portrait=("IdleLight", 0.3, 30, 1.65), hero=("VictoryFlyer", 1.2, -25), cheer="VictoryFlyer",
        English=("Falcon", "Terror of the Top Rope", "Spends more of a match in the air than on the mat."),
        German=("Falke", "Schrecken vom obersten Seil", "Ist im Kampf mehr in der Luft als auf der Matte."),
        Arabic=("الصقر", "رعب الحبل العلوي", "يقضي من النزال في الهواء أكثر مما يقضيه على الأرض."),
        figure=dict(height=1.76, legs=1.03, shoulders=1.14, arms=1.02, hips=1.02, waist=0.93, head=1.08, hands=1.06, muscle=1.14, skin="#b9794f",
                    mask=dict(color="#0d8f8a", trim="#f4f0e2", accent="#f07c1d"), crest=dict(style="wings", color="#f07c1d"),
                    tights=dict(color="#0d8f8a", trim="#f07c1d", pattern="wings"),
                    belt=dict(color="#f4f0e2", plate="#f2b632"),
                    boots=dict(color="#f4f0e2", trim="#f07c1d", top=0.7), tape=dict(color="#f4f0e2", length=0.5), elbowpads="#0a5f5c")),
    "Juniper": dict(
        number=11, kind="TECHNICAL", show="TORVEL", health=0.97, best="SIGNATURE", loot=16, evened=1.09,
        stance="Light", speed=1.05, weight=175, manner="TECHNICIAN", synergies=[1, "CLASS_TECHNICAL"],
        specials=["RunningKnee", "BackBreaker", "Windmill"], charge="DropKick",
        abilities=[("REFLECT_DMG", "PARRY_SUCCESS"), ("ENERGY_STEAL", "REVERSE_SUCCESS")],
        portrait=("IdleLight", 1.2, -26, 1.65), hero=("TauntLight", 0.7, 30), cheer="VictoryKnot",
        English=("Iron Juniper", "Never Lets Go", "Ties people in knots. Most of them come undone again."),
        German=("Eisen-Juniper", "Lässt niemals los", "Macht Knoten in ihre Gegner. Die meisten gehen wieder auf."),
        Arabic=("جونيبر الحديدية", "لا تفلت أحداً", "تعقد الناس عقدًا، ومعظمها ينحل من جديد."),
        figure=dict(height=1.75, woman=True, shoulders=1.05, hips=1.08, head=1.08, hands=1.02, muscle=1.12, skin="#cf9670", mood="proud", freckles="#a4552f", brows="#7a2f14", eyes="#3c6b3a",
                    hair=dict(style="braid", color="#a23c16", trim="#d86a2c", pattern="strands"),
                    singlet=dict(color="#24693f", trim="#ecdcae", leg=0.0, neckline=0.1), kneepads="#173f27", boots=dict(color="#5a3a22", trim="#ecdcae", top=0.8),
                    tape=dict(color="#6b4a2c", length=0.6))),
    "Granite": dict(
        number=3, kind="BRAWLER", show="SKELDA", health=1.1, best="CHARGE", loot=14, evened=1.01,
        stance="Heavy", speed=0.9, weight=220, manner="POWERHOUSE", synergies=[0],
        specials=["Headbutt", "PowerBomb", "DoubleBomb"], charge="BodySlam",
        abilities=[("REDUCE_DAMAGE", "LOW_HEALTH"), ("HEALTH_REGEN", "PIN_BREAK")],
        sequence=(["BLOCK", "TAP"], "DAMAGE", (6, 10), (0.25, 0.4)),
        portrait=("IdleHeavy", 2.2, -22, 1.95), hero=("Uppercut", 0.4, 35), cheer="VictoryPower",
        English=("Lady Granite", "Harder Than She Looks", "The quarry had to close. There was nothing left of it."),
        German=("Lady Granit", "Härter, als sie aussieht", "Der Steinbruch musste schließen. Es war nichts mehr übrig."),
        Arabic=("سيدة الغرانيت", "أصلب مما تبدو", "أُغلق المحجر، فلم يبق منه شيء."),
        double=[(None, 352, 0.85, 1.3, 0.36)],
        figure=dict(height=1.9, woman=True, legs=1.0, shoulders=1.2, arms=1.03, hips=1.12, head=1.04, hands=1.1, muscle=1.5, skin="#7b4a30", mood="cold", brows="#20140e",
                    hair=dict(style="flat top", color="#b4bac6", trim="#6c7382", pattern="curls"), pads=dict(color="#5d626c", trim="#a2a7b0", pattern="stone"),
                    top=dict(color="#3a3f49", trim="#b9bec7", hem=0.25, neck=0.1), trunks=dict(color="#3a3f49", trim="#b9bec7", leg=0.3),
                    gloves=dict(color="#2a2d34"), boots=dict(color="#2a2d34", trim="#b9bec7", top=0.85), belt=dict(color="#20232a", plate="#b9bec7"))),
    "Baker": dict(
        number=4, kind="SHOWMAN", show="TORVEL", health=1.02, best="ALL", loot=9, evened=1.04,
        stance="Heavy", speed=1.0, weight=190, manner="SHOWMAN", authority=True,
        specials=["BellyBump", "ElbowDrop", "GiantSwing"], charge="CrossBody",
        abilities=[("HEALTH_REGEN", "PIN_BREAK"), ("MAX_HEALTH", "FULL_ENERGY")],
        portrait=("TauntHeavy", 0.2, 20, 2.6), hero=("IntroShow", 1.2, 20), cheer="VictoryTaste",
        English=("The Baker", "Fresh at Six, Sharp at Eight", "Up since three in the morning. It shows."),
        German=("Bäcker Brösel", "Um sechs frisch, um acht scharf", "Seit drei Uhr früh wach, und genau so gelaunt."),
        Arabic=("الخبّاز", "طازج في السادسة، حاد في الثامنة", "مستيقظ منذ الثالثة فجرًا، وهذا هو مزاجه."),
        double=[((195, 230), 0, 1.3, 1.15), (None, 222, 0.35, 0.3, 0.16)],
        figure=dict(height=1.72, legs=0.9, torso=1.04, shoulders=1.06, hips=1.12, head=1.16, hands=1.1, muscle=1.2, fat=1.0, skin="#d9997a", mood="merry", brows="#5a3418",
                    beard=dict(style="moustache", color="#5a3418"), hat=dict(style="toque", color="#f6f3ea"),
                    top=dict(color="#f3efe4", trim="#c4202c", hem=1.0, neck=0.068, sleeves=0.42, buttons="#c4202c"), tights=dict(color="#eef0f2", trim="#3d62a8", pattern="checks"),
                    boots=dict(color="#22242b", trim="#c4202c", top=0.4))),
    "Polar": dict(
        number=5, kind="WILDCARD", show="SKELDA", health=1.06, best="SPECIAL", loot=6, evened=1.23,
        stance="Heavy", speed=0.95, weight=210, manner="POWERHOUSE",
        specials=["Clothesline", "BearHug", "AirplaneSpin"], charge="BellyBump",
        abilities=[("MAX_HEALTH", "FULL_ENERGY"), ("DAMAGE", "SHARED_SP_SUCCESS")],
        portrait=("IdleHeavy", 1.4, 26, 1.95), hero=("VictoryPower", 1.0, -20), cheer="VictoryWelcome",
        English=("Polar Jack", "Cold Hands, Warm Welcome", "Finds every hall too hot, and every opponent lukewarm."),
        German=("Polar-Jack", "Kalte Hände, warmer Empfang", "Findet jede Halle zu heiß und jeden Gegner lauwarm."),
        Arabic=("جاك القطبي", "يدان باردتان وترحيب حار", "يجد كل قاعة حارة، وكل خصم فاترًا."),
        double=[((190, 230), 356, 1.1, 1.0)],
        figure=dict(height=2.0, legs=0.98, torso=1.04, shoulders=1.24, hips=1.08, head=1.03, hands=1.14, muscle=1.45, fat=0.35, skin="#d0937a", mood="proud", brows="#c9ccd0", eyes="#3b78a8",
                    beard=dict(style="long", color="#a9b4bd"), hat=dict(style="fur", color="#dfe5ea", trim="#6d8299", pattern="fur"),
                    collar=dict(color="#e0e6ea", trim="#6d8299", pattern="fur"), trunks=dict(color="#2a6cb0", trim="#e6ebef", leg=0.5),
                    gloves=dict(color="#1f3f66"), boots=dict(color="#1f3f66", trim="#e6ebef", top=0.62), cuffs=dict(color="#e0e6ea", trim="#6d8299", pattern="fur"),
                    belt=dict(color="#1f3f66", plate="#cfd8df"))),
    "Comet": dict(
        number=7, kind="HIGHFLYER", show="TORVEL", health=0.9, best="STRIKE", loot=7, evened=1.13,
        stance="Light", speed=1.15, weight=160, manner="ACROBAT", synergies=[1],
        specials=["SpinKick", "RisingKnee", "Meteor"], charge="DropKick",
        abilities=[("CRITICAL_RATE", "PASSIVE"), ("DAMAGE", "SHARED_SP_SUCCESS")],
        portrait=("IdleLight", 2.4, 34, 2.5), hero=("VictoryShow", 1.6, -20), cheer="VictoryComet",
        English=("Madame Comet", "Seen Once, Never Forgotten", "Bright, fast, and gone before you look up."),
        German=("Madame Komet", "Einmal gesehen, nie vergessen", "Hell, schnell und weg, bevor du hochschaust."),
        Arabic=("مدام كوميت", "تُرى مرة ولا تُنسى", "ساطعة وسريعة، وتختفي قبل أن ترفع رأسك."),
        double=[((240, 290), 172, 1.0, 0.95)],
        figure=dict(height=1.66, woman=True, legs=1.05, shoulders=0.98, hips=1.04, waist=0.95, head=1.1, muscle=0.92, skin="#a9693f", mood="sly", brows="#4a1f10", domino="#f2b632",
                    lips="#b3243c", hair=dict(style="comet", color="#f2551e", trim="#ffd257", pattern="flame"),
                    top=dict(color="#5a2a9a", trim="#f2b632", hem=1.0, neck=0.11, sleeves=0.95), tights=dict(color="#5a2a9a", trim="#f2b632", pattern="stars"),
                    flares=dict(color="#5a2a9a", trim="#f2b632", pattern="stars"), boots=dict(color="#f2b632", trim="#5a2a9a", top=0.15))),
    "Oak": dict(
        number=8, kind="TECHNICAL", show="SKELDA", health=1.03, best="SIGNATURE", loot=10, evened=1.07,
        stance="Heavy", speed=0.95, weight=205, manner="TECHNICIAN", synergies=["CLASS_TECHNICAL"], authority=True,
        specials=["SpineBuster", "SideSlam", "Drill"], charge="RunningKnee",
        abilities=[("REFLECT_DMG", "PARRY_SUCCESS"), ("HEALTH_REGEN", "PIN_BREAK")],
        portrait=("IdleHeavy", 0.9, -28, 2.05), hero=("TauntHeavy", 0.8, -25), cheer="VictorySalute",
        English=("Sergeant Oak", "By the Book, Off the Ropes", "He has left the army. The army is relieved."),
        German=("Feldwebel Eiche", "Nach Vorschrift in die Seile", "Er hat die Armee verlassen. Die Armee atmet auf."),
        Arabic=("الرقيب بلوط", "حسب القواعد وخارج الحبال", "ترك الجيش، فتنفس الجيش الصعداء."),
        double=[((75, 150), 2, 1.7, 1.7, 0.15)],
        figure=dict(height=1.85, shoulders=1.17, hips=1.02, waist=0.96, head=1.05, hands=1.08, jaw=1.08, muscle=1.3, skin="#c08a66", mood="cold", brows="#4f4034", stubble="#5a4a3c",
                    hair=dict(style="crop", color="#6a5c4c", trim="#8d7c68", pattern="strands"), beard=dict(style="goatee", color="#5a4a3c"), hat=dict(style="campaign", color="#5c5630", badge="#d8a83c"),
                    kilt=dict(color="#3c5a34", trim="#1f3322", accent="#e0b33c", pattern="plaid"), braces=dict(color="#2f2a20"),
                    belt=dict(color="#2f2a20", plate="#c9a23a"), boots=dict(color="#3a2a1c", trim="#c9a23a", top=0.75), tape=dict(color="#d9d2bf", length=0.3))),
    "Walrus": dict(
        number=12, kind="POWERHOUSE", show="SKELDA", health=1.12, best="CHARGE", loot=9, evened=1.10,
        stance="Heavy", speed=0.9, weight=245, manner="POWERHOUSE", synergies=[0],
        specials=["BellyBump", "SideSlam", "LandHo"], charge="BodySlam",
        abilities=[("MAX_HEALTH", "FULL_ENERGY"), ("REDUCE_DAMAGE", "LOW_HEALTH")],
        portrait=("IdleHeavy", 0.8, 22, 2.3), hero=("TauntHeavy", 1.2, 25), cheer="VictoryLaugh",
        English=("Captain Walrus", "He Rocks Every Boat", "Went down with three ships. The ships gave up first."),
        German=("Kapitän Walross", "Er bringt jedes Boot zum Kentern", "Ging mit drei Schiffen unter. Die Schiffe gaben zuerst auf."),
        Arabic=("القبطان والروس", "يهزّ كل قارب", "غرق مع ثلاث سفن، والسفن استسلمت أولًا."),
        double=[((200, 240), 354, 1.2, 1.7), (None, 218, 0.35, 0.36, 0.16)],
        figure=dict(height=1.88, legs=0.9, torso=1.08, shoulders=1.2, arms=1.0, hips=1.16, neck=0.8, head=1.1, hands=1.12, muscle=1.35, fat=0.95, skin="#dba186", mood="stern", brows="#8d8478",
                    eyes="#4a7a8a", beard=dict(style="walrus", color="#b9ad9a"), hat=dict(style="captain", color="#1d2b4a", badge="#e0b33c"),
                    top=dict(color="#e9e6da", trim="#1d2b4a", hem=1.0, neck=0.09, sleeves=0.3), trunks=dict(color="#1d2b4a", trim="#e0b33c", leg=0.9),
                    braces=dict(color="#a32a2a"), boots=dict(color="#2a2118", trim="#e0b33c", top=0.5), belt=dict(color="#2a2118", plate="#e0b33c"))),
    "Thistle": dict(
        number=13, kind="HIGHFLYER", show="TORVEL", health=0.94, best="STRIKE", loot=9, evened=1.01,
        stance="Light", speed=1.1, weight=165, manner="ACROBAT", synergies=[1],
        specials=["RunningKnee", "CrossBody", "ClimbingRose"], charge="SpinKick",
        abilities=[("REFLECT_DMG", "PARRY_SUCCESS"), ("CRITICAL_RATE", "PASSIVE")],
        portrait=("IdleLight", 0.6, -30, 1.85), hero=("TauntLight", 1.2, -25), cheer="VictoryThorns",
        English=("Miss Thistle", "Pretty Until You Touch", "Was asked to blend in. Chose purple."),
        German=("Miss Distel", "Hübsch, bis man sie anfasst", "Sollte nicht auffallen. Nahm Violett."),
        Arabic=("الآنسة شوك", "جميلة إلى أن تلمسها", "طُلب منها ألا تلفت الأنظار، فاختارت البنفسجي."),
        double=[((90, 150), 24, 1.6, 2.6, 0.3)],
        figure=dict(height=1.7, woman=True, legs=1.02, shoulders=1.02, hips=1.02, head=1.09, muscle=1.0, skin="#eab99a", mood="sly", brows="#3a1f4a", eyes="#5a8a4a", lips="#7a2a6a",
                    hair=dict(style="spikes", color="#8a3ab0", trim="#d88af0", pattern="strands"),
                    top=dict(color="#2c4a2a", trim="#a6c84a", hem=0.15, neck=0.09), tights=dict(color="#2c4a2a", trim="#a6c84a", pattern="bolts"),
                    tape=dict(color="#8a3ab0", length=0.45), elbowpads="#1b2e1a", boots=dict(color="#1f1a26", trim="#a6c84a", top=0.8))),
    "Anvil": dict(
        number=14, kind="BRAWLER", show="TORVEL", health=1.08, best="CHARGE", loot=8, evened=1.06,
        stance="Heavy", speed=0.95, weight=215, manner="POWERHOUSE", synergies=[0],
        specials=["Headbutt", "BearHug", "HammerAndNail"], charge="Clothesline",
        abilities=[("DAMAGE", "SHARED_SP_SUCCESS"), ("HEALTH_REGEN", "PIN_BREAK")],
        portrait=("IdleHeavy", 1.9, 24, 1.95), hero=("IntroPower", 1.2, 20), cheer="VictoryHammer",
        English=("Old Anvil", "Struck Daily, Never Dented", "Shakes your hand once. Then you need a new one."),
        German=("Opa Amboss", "Täglich geschlagen, nie verbeult", "Gibt jedem einmal die Hand. Danach braucht man eine neue."),
        Arabic=("السندان العجوز", "يُضرب كل يوم ولا ينبعج", "يصافحك مرة واحدة، ثم تحتاج إلى يد جديدة."),
        double=[((195, 260), 44, 4.0, 2.1, 0.1)],
        figure=dict(height=1.8, legs=0.92, torso=1.04, shoulders=1.3, arms=1.07, hips=1.0, neck=0.85, head=1.06, hands=1.24, jaw=1.08, muscle=1.6, fat=0.15, skin="#8a5236", mood="fierce",
                    brows="#77706a", beard=dict(style="fork", color="#8f8a84"), braces=dict(color="#4a2c18"),
                    tights=dict(color="#39424f", trim="#20262e", pattern="stripe"), gloves=dict(color="#3a2416"), belt=dict(color="#2c1c12", plate="#8f8a84"),
                    boots=dict(color="#241a14", trim="#8f8a84", top=0.6), tape=dict(color="#4a2c18", length=0.5))),
    "Ray": dict(
        number=15, kind="SHOWMAN", show="SKELDA", health=1.0, best="ALL", loot=8, evened=1.03,
        stance="Light", speed=1.05, weight=185, manner="SHOWMAN",
        specials=["SpinKick", "ElbowDrop", "LastDance"], charge="CrossBody",
        abilities=[("ENERGY_STEAL", "REVERSE_SUCCESS"), ("MAX_HEALTH", "FULL_ENERGY")],
        portrait=("IdleLight", 2.6, -22, 2.2), hero=("Roundhouse", 0.45, 40), cheer="VictoryDisco",
        English=("Disco Ray", "The Floor Is His", "Hasn't stood still since the lights came on."),
        German=("Disco-Ray", "Die Matte ist seine Tanzfläche", "Steht nicht mehr still, seit das Licht anging."),
        Arabic=("ديسكو راي", "الحلبة ساحة رقصه", "لم يقف ساكنًا منذ أُضيئت الأنوار."),
        double=[((290, 345), 212, 1.0, 1.0)],
        figure=dict(height=1.83, legs=1.04, shoulders=1.12, hips=0.98, waist=0.94, head=1.06, muscle=1.05, skin="#6a3f28", mood="merry", brows="#150e0a", glasses="#e0a02a",
                    hair=dict(style="afro", color="#21150f", trim="#5a3a26", pattern="curls"), beard=dict(style="goatee", color="#150e0a"),
                    top=dict(color="#e8e2f0", trim="#e0a02a", hem=1.0, neck=0.15, sleeves=0.3), tights=dict(color="#c8327a", trim="#f4c84a", pattern="stripe"),
                    flares=dict(color="#c8327a", trim="#f4c84a", pattern="stripe"), belt=dict(color="#f4c84a", plate="#ffffff"), boots=dict(color="#e8e2f0", trim="#e0a02a", top=0.15))),
    "Thunder": dict(
        number=16, kind="BRAWLER", show="SKELDA", health=1.1, best="SPECIAL", loot=8, evened=1.14,
        stance="Heavy", speed=0.95, weight=225, manner="POWERHOUSE", synergies=[0], authority=True,
        specials=["BodySlam", "AirplaneSpin", "Thunderclap"], charge="BellyBump",
        abilities=[("HEALTH_REGEN", "PIN_BREAK"), ("DAMAGE", "SHARED_SP_SUCCESS")],
        portrait=("IdleHeavy", 0.2, -24, 2.2), hero=("IntroThump", 1.0, 20), cheer="VictoryLouder",
        English=("Mama Thunder", "Heard Before She Is Felt", "Raised six sons. Each of them over her head."),
        German=("Mama Donner", "Erst hört man sie, dann spürt man sie", "Hat sechs Söhne hochgezogen. Jeden über den Kopf."),
        Arabic=("ماما رعد", "تسمعها قبل أن تشعر بها", "رفعت ستة أبناء، كل واحد منهم فوق رأسها."),
        double=[((335, 360), 214, 1.0, 1.6)],
        figure=dict(height=1.84, woman=True, legs=0.96, torso=1.03, shoulders=1.18, arms=1.02, hips=1.18, head=1.07, hands=1.08, muscle=1.35, fat=0.5, skin="#e2aa8c", mood="proud", brows="#a8762e",
                    eyes="#3b78a8", hair=dict(style="long", color="#e0b050", trim="#b27f2c", pattern="strands"), hat=dict(style="horns", color="#9aa2ad"),
                    singlet=dict(color="#7a2430", trim="#d8c08a", leg=0.35, neckline=0.08), collar=dict(color="#6a4a30", trim="#3a2818", pattern="fur"),
                    gloves=dict(color="#4a3020"), boots=dict(color="#4a3020", trim="#d8c08a", top=0.7), belt=dict(color="#3a2818", plate="#d8c08a"))),
    "Mantis": dict(
        number=17, kind="TECHNICAL", show="SKELDA", health=0.97, best="SIGNATURE", loot=7, evened=1.02,
        stance="Light", speed=1.05, weight=172, manner="TECHNICIAN", synergies=[1, "CLASS_TECHNICAL"],
        specials=["RisingKnee", "BackBreaker", "Origami"], charge="DropKick",
        abilities=[("ENERGY_STEAL", "REVERSE_SUCCESS"), ("REFLECT_DMG", "PARRY_SUCCESS")],
        portrait=("IdleLight", 1.8, 28, 2.2), hero=("IdleLight", 0.5, -30), cheer="VictoryMantis",
        English=("Sister Mantis", "Patience Has Long Arms", "Waits for your mistake. You're making it now."),
        German=("Schwester Mantis", "Geduld hat lange Arme", "Wartet auf deinen Fehler. Du machst ihn gerade."),
        Arabic=("الأخت سرعوفة", "للصبر ذراعان طويلتان", "تنتظر خطأك، وأنت ترتكبه الآن."),
        double=[((60, 110), 292, 0.85, 1.0)],
        figure=dict(height=1.86, woman=True, legs=1.08, torso=0.98, shoulders=1.0, arms=1.08, hips=0.96, waist=0.92, head=1.0, muscle=0.95, skin="#d8a478", mood="cold", brows="#14100e", eyes="#4a5a2a",
                    lips="#8a2f3a", hair=dict(style="topknot", color="#1b1a22", trim="#4a4a60", pattern="strands"), singlet=dict(color="#8ab02c", trim="#f0ead0", leg=1.0, neckline=0.06),
                    tape=dict(color="#f0ead0", length=0.85), kneepads="#3d5214", boots=dict(color="#3d5214", trim="#f0ead0", top=0.45))),
    "Scarecrow": dict(
        number=18, kind="WILDCARD", show="TORVEL", health=0.98, best="SPECIAL", loot=6, evened=1.14,
        stance="Light", speed=1.0, weight=170, manner="SHOWMAN",
        specials=["RunningKnee", "GiantSwing", "WeatherVane"], charge="RisingKnee",
        abilities=[("REDUCE_DAMAGE", "LOW_HEALTH"), ("CRITICAL_RATE", "PASSIVE")],
        portrait=("IdleLight", 0.1, -20, 2.3), hero=("IntroStretch", 1.0, 20), cheer="VictoryScarecrow",
        English=("The Scarecrow", "Even the Crows Buy Tickets", "Stood still for nine years. He's catching up."),
        German=("Krähenschreck", "Sogar die Krähen zahlen Eintritt", "Stand neun Jahre lang still. Das holt er jetzt nach."),
        Arabic=("الفزّاعة", "حتى الغربان تشتري التذاكر", "وقف ساكنًا تسع سنوات، وها هو يعوّضها."),
        double=[((0, 19), 278, 0.7, 0.8, 0.55), ((195, 240), 84, 1.3, 1.1, 0.2)],
        figure=dict(height=1.94, legs=1.06, torso=0.98, shoulders=1.08, arms=1.07, hips=0.92, waist=0.88, head=1.04, hands=1.1, muscle=0.85, skin="#c9a06a",
                    mask=dict(color="#c9a468", trim="#4a3018", accent="#8a6430", eyes="#d8721c"), hat=dict(style="straw", color="#d8b04a", trim="#9a7426", pattern="strands"),
                    top=dict(color="#a8442a", trim="#6a2818", hem=1.0, neck=0.075, sleeves=0.8), tights=dict(color="#4a5a7a", trim="#2c384e", pattern="checks"),
                    braces=dict(color="#4a3018"), belt=dict(color="#8a6430", plate="#d8b04a"), gloves=dict(color="#8a6430"), boots=dict(color="#3a2818", trim="#8a6430", top=0.5))),
    "Velvet": dict(
        number=19, kind="SHOWMAN", show="TORVEL", health=0.99, best="SIGNATURE", loot=6, evened=1.10,
        stance="Light", speed=1.0, weight=178, manner="SHOWMAN", synergies=[1],
        specials=["ElbowDrop", "SideSlam", "GoodnightKiss"], charge="Headbutt",
        abilities=[("MAX_HEALTH", "FULL_ENERGY"), ("ENERGY_STEAL", "REVERSE_SUCCESS")],
        portrait=("IdleLight", 1.0, 24, 2.75), hero=("VictoryPrize", 1.5, -25), cheer="VictoryShow",
        English=("Contessa Velvet", "Soft Voice, Hard Landing", "Apologises before every throw. And means it."),
        German=("Contessa Samt", "Sanfte Stimme, harte Landung", "Entschuldigt sich vor jedem Wurf. Und meint es ernst."),
        Arabic=("الكونتيسة مخمل", "صوت ناعم وهبوط قاسٍ", "تعتذر قبل كل رمية، وتعني ذلك."),
        double=[((310, 352), 168, 1.0, 0.95, 0.37)],
        figure=dict(height=1.77, woman=True, legs=1.02, shoulders=1.06, hips=1.1, head=1.06, muscle=1.1, skin="#9a6244", mood="proud", brows="#2a1a30", lips="#c22a4a",
                    hair=dict(style="beehive", color="#e9e4ee", trim="#b0a4c4", pattern="strands"),
                    top=dict(color="#a01f48", trim="#f0d8a0", hem=1.0, neck=0.12), trunks=dict(color="#a01f48", trim="#f0d8a0", leg=0),
                    tape=dict(color="#f0d8a0", length=0.95), boots=dict(color="#a01f48", trim="#f0d8a0", top=0.95), belt=dict(color="#5a1028", plate="#f0d8a0"))),
}

LANGUAGES = list(dict.fromkeys(member for row in WRESTLERS.values() for member in row if member[0].isupper()))
CONTENT = ROOT / "content"


def gender_of(name):
    return "Female" if WRESTLERS[name]["figure"].get("woman") else "Male"


# Before anything is written --------------------------------------------------------------------------------------------
HEADER = "items/kinds/eCharacterNames.h"
CLIP = CONTENT / "animations"
PAINTERS = "".join((TOOLS / f"art/{name}.py").read_text() for name in ("body", "kit", "skeleton"))
MANAGERS = (TOOLS / "art/characters.py").read_text()
SYNERGIES = (TOOLS / "roster/tables.py").read_text()


def first_wrong(*told):
    return next((said for said in told if said is not True), True)


def one_of(*names):
    return lambda value: value in names or f'"{value}" is none of {", ".join(names)}'


def between(low, high):
    return lambda value: isinstance(value, (int, float)) and low <= value <= high or f"{value!r} isn't between {low} and {high}"


def named(header):
    names = Enum(header)
    return lambda value: value in names or f'"{value}" is none of src/{header}'


def button(clip):
    """The card of a special: "BodySlam" becomes "Body_Slam"."""
    return re.sub("(?<=[a-z])(?=[A-Z])", "_", clip)


def is_special(clip):
    """Whether the move is a special whose card has a name."""
    name = f"k_CARD_{button(clip).upper()}"
    isNamed = f'"{name}"' in (CONTENT / "texts/Shared.json").read_text()
    return first_wrong(is_move(clip), named("fight/kinds/eMyButton.h")(button(clip)), isNamed or f"{name} is missing in content/texts/Shared.json")


def is_move(clip):
    function = button(clip).lower()
    isThere = (CLIP / f"{clip}Action.glb").exists() or any(f"def {function}(" in file.read_text() for file in (TOOLS / "art").glob("*.py"))
    return isThere or f'there is no move "{clip}"'


def each(test, count=None):
    """Checks each element of a list."""
    def all_of(values):
        if not isinstance(values, list) or count and len(values) != count or len({str(value) for value in values}) < len(values):
            return f"{values} isn't a list of {count or 'some'}, each once"
        return first_wrong(*map(test, values))
    return all_of


def is_ability(entry):
    if not isinstance(entry, tuple) or len(entry) != 2:
        return f"{entry} isn't an ability and what starts it"
    return first_wrong(named("roster/kinds/eCharacterAbility.h")(entry[0]), named("roster/kinds/eAbilityTriggerType.h")(entry[1]))


def is_synergy(value):
    return f"synergy({value}," in SYNERGIES or f"synergy(SYNERGIES.{value}," in SYNERGIES or f"tools/roster/tables.py has no synergy {value!r}"


def is_range(value):
    return isinstance(value, tuple) and len(value) == 2 and value[0] <= value[1] or f"{value!r} isn't the least and the most"


def is_sequence(value):
    if not isinstance(value, tuple) or len(value) != 4:
        return "it takes deeds, an ability, seconds and strength"
    return first_wrong(*map(named("roster/abilities/eAdvanceAbilityTriggerType.h"), value[0]), named("roster/kinds/eCharacterAbility.h")(value[1]),
                       *map(is_range, value[2:]))


def is_view(**limits):
    """Whether a value is a clip and these numbers, each within its limits."""
    def is_one(value):
        if not isinstance(value, tuple) or len(value) != len(limits) + 1:
            return f"it takes these: clip, {', '.join(limits)}"
        clip, *place = value
        return first_wrong((CLIP / f"{clip}.glb").exists() or f'there is no clip "{clip}"',
                           *(between(*limit)(number) for number, limit in zip(place, limits.values())))
    return is_one


def is_drawn(value):
    """Whether a value describes a figure or a part of it: names that the drawing scripts know, whole colours, and
    proportions of an average build."""
    if isinstance(value, dict):
        return first_wrong(*map(is_drawn, value), *map(is_drawn, value.values()))
    if not isinstance(value, str):
        return between(0, 3)(value)
    if value.startswith("#"):
        return re.fullmatch("#[0-9a-f]{6}", value) is not None or f'"{value}" is no colour'
    return f'"{value}"' in PAINTERS or f"{value}=" in PAINTERS or f'nobody draws "{value}"'


def is_language(name):
    isNamed = f'"k_LANGUAGE_{name}"' in (CONTENT / "texts/Menu.json").read_text()
    return isNamed or f"if it is a language, content/texts/Menu.json lacks its name, k_LANGUAGE_{name}"


def is_text(texts):
    return isinstance(texts, tuple) and len(texts) == 3 and all(isinstance(text, str) and text.strip() for text in texts) or "it takes a name, a nickname, and a line about the wrestler"


def problems(name, row):
    """All errors in a row."""
    known = Enum(HEADER)
    wanted = {
        "number": lambda value: isinstance(value, int) and 0 <= value < known["MAX"] and known.get(name, value) == value or f"{value!r} isn't the wrestler's number in saves, {known.get(name, 'a new one below ' + str(known['MAX']))}",
        "kind": one_of("BRAWLER", "WILDCARD", "TECHNICAL", "POWERHOUSE", "HIGHFLYER", "SHOWMAN"), "show": named("roster/kinds/eShowType.h"), "best": named("items/kinds/ePreferredMove.h"),
        "loot": between(1, 100), "health": between(0.7, 1.4), "evened": between(0.7, 1.4), "speed": between(0.7, 1.3), "weight": between(80, 300),
        "stance": one_of("Heavy", "Light"), "manner": one_of("POWERHOUSE", "ACROBAT", "SHOWMAN", "TECHNICIAN"), "specials": each(is_special, 3), "charge": is_move,
        "abilities": each(is_ability, 2), "portrait": is_view(moment=(0, 10), angle=(-180, 180), distance=(1, 5)),
        "hero": is_view(moment=(0, 10), angle=(-180, 180)), "cheer": lambda clip: (CLIP / f"{clip}.glb").exists() or f'there is no clip "{clip}"',
        "figure": lambda value: is_drawn(value) if isinstance(value, dict) else "it takes proportions and colours", "English": is_text,
    }
    may = {"synergies": each(is_synergy), "sequence": is_sequence, "double": lambda _: True, "authority": lambda _: True,
           **{language: lambda texts, language=language: first_wrong(is_language(language), is_text(texts)) for language in LANGUAGES if language not in wanted}}
    if not re.fullmatch("[A-Za-z][A-Za-z0-9]*", name):
        yield "the key takes a to z and digits only, a letter first"
    if f'"{name}": dict(' in MANAGERS:
        yield "a manager has that key"
    yield from (f"{member} is missing" for member in wanted if member not in row)
    yield from (f'nobody knows "{member}"' for member in row if member not in wanted | may)
    for member, test in (wanted | may).items():
        said = test(row[member]) if member in row else True
        if said is not True:
            yield f"{member}: {said}"


def check():
    """Prints all errors at once, and writes nothing if there are any."""
    told = [f"{name}: {problem}" for name, row in WRESTLERS.items() for problem in problems(name, row)]
    numbers = [row.get("number") for row in WRESTLERS.values()]
    told += [f"{name}: somebody else has the number {row['number']}" for name, row in WRESTLERS.items() if numbers.count(row.get("number")) > 1]
    told += [f"{name} has no row, but {place}, names the wrestler" for name in leaving() for place in named_still(name)]
    if told:
        sys.exit("\n".join(told))


# Wrestlers who leave ---------------------------------------------------------------------------------------------------
def files_of(name, folder="*"):
    """All files that scripts have made for this wrestler alone."""
    places = ["characters/{}.glb", "03_UI_Assets/Textures/Characters/{}.png", "03_UI_Assets/Textures/Heroes/{}.png",
              "06_CharacterAssets/{folder}/{}.json", "06_CharacterAssets/{folder}/{}.xml",
              "07_CardCollection/CharacterConfigs/{folder}/CharacterDecks/Deck_{}.json"]
    return [file for place in places for look in (name, f"{name}Double") for file in CONTENT.glob(place.format(look, folder=folder))]


def leaving():
    """Wrestlers who have a figure but no row."""
    return sorted(body.stem for body in CONTENT.glob("06_CharacterAssets/*/*.json") if body.stem not in WRESTLERS)


def named_still(name):
    """Where other scripts and layouts name the wrestler."""
    files = sorted(file for folder, ending in ((TOOLS, "py"), (TOOLS, "tsv"), (CONTENT / "ui", "xml")) for file in folder.rglob(f"*.{ending}"))
    return [f"{file.relative_to(ROOT)}, line {number}" for file in files for number, line in enumerate(file.read_text().split("\n"), 1)
            if re.search(rf'["/\t]{name}["\t ]', line)]


def see_off():
    for name in leaving():
        print(f"{name} leaves")
        for file in files_of(name):
            file.unlink()


# The other scripts, in the order in which they depend on each other ----------------------------------------------------
def run(*command):
    """Runs a command with Debian's Python, which has numpy, even if another Python started this script."""
    print(*(str(word).removeprefix(f"{ROOT}/") for word in command))
    done = subprocess.run(command, cwd=ROOT, env={**os.environ, "PATH": "/usr/bin:/bin"}, stdout=subprocess.PIPE, text=True)
    if done.returncode:
        sys.exit(f"{done.stdout}It ends here: see above")


def blender(script, names):
    if names:
        run("xvfb-run", "-a", "blender", "-b", "--factory-startup", "-noaudio", "--python-exit-code", "1", "-P", f"tools/art/{script}.py", "--", *names)


def main():
    for name in sys.argv[1:]:
        if name not in WRESTLERS:
            sys.exit(f"{name} has no row")
    check()
    run("python3", "tools/roster/names.py")
    see_off()
    blender("figures", [name for name in WRESTLERS if name in sys.argv or not (CONTENT / f"characters/{name}.glb").exists()])
    moves = {clip for row in WRESTLERS.values() for clip in (*row["specials"], row["charge"])}
    if new := sorted(clip for clip in moves if not (CLIP / f"{clip}Action.glb").exists()):
        run("python3", "tools/art/moves.py", *new)
    for script, folder in (("portraits", "Characters"), ("heroes", "Heroes")):
        blender(script, [name for name in WRESTLERS if name in sys.argv or not (CONTENT / f"03_UI_Assets/Textures/{folder}/{name}.png").exists()])
    filmed = all((CONTENT / f"cameras/{clip}.glb").exists() for row in WRESTLERS.values() for clip in row["specials"])
    for script in ("art/spots", "moves/moves", *([] if filmed else ["moves/cameras"]), "moves/roster", "ui/move_sprites", "art/outfits", "all_tables"):
        run("python3", f"tools/{script}.py")


if __name__ == "__main__":
    main()
