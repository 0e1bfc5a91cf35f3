#!/usr/bin/env python3
"""Writes the packaged events and campaigns: the leagues in which they return, and their episodes.

    tools/episodes/events.py
"""
import sys

from leagues import DAY, WEEK, calendar, league
from tables import (CURRENCY, HALLS, NAMES, TABLES, TIERS, Enum, chest, fight, gift, item, kit, rated, reward, row, stop, write)

from game_tables import balance  # noqa: E402
from wrestlers import gender_of  # noqa: E402

CLASS = Enum("items/kinds/eCharacterColors.h")
CLASSES = [name for name, number in CLASS.items() if 0 < number < CLASS.MAX]
SHOW = Enum("roster/kinds/eShowType.h")
GENDER = Enum("fight/kinds/eMoveGender.h")
BELT = Enum("items/kinds/eRankUpMaterialTypes.h")
MOVE = Enum("fight/kinds/eMoveType.h")
CASES = Enum("items/kinds/GachaType.h")
EVENT_SHARDS = CASES.EVENT_SHARDS
SPEAKER = Enum("fight/episodes/EpisodeKinds.h", "eSpeakerType")


# Wrestlers who greet the player at events. Their words are in content/texts/Narration.json, as
# k_SAYS_AT_EVENT_TITAN_1 and _2.
GREETERS = ("Titan", "Falcon", "Juniper", "Oak", "Baker", "Comet", "Polar", "Granite", "Walrus")


def greeted(nodes):
    """The last opponent says something before the fight."""
    def last(rating, skill):
        node = nodes[-1](rating, skill)
        who = next(name for name, number in NAMES.items() if number == node["m_nodeFightList"][0]["m_opponentList"][0]["m_eName"])
        if who not in GREETERS:
            sys.exit(f"{who} waits at the end of an event, but is none of GREETERS")
        node["m_nodeFightList"][0]["m_narrationNodeList"] = [{"m_speakerType": SPEAKER.OPPONENT, "m_messageType": 0}]
        return node
    return [*nodes[:-1], last]


# Opponents for players of each strength ----------------------------------------------------------------------------------
class Strength:
    """Opponents for players whose best man and best woman have at least these ratings. Most fights require one of the
    two alone, so the opponents are about as good as they are. The first entry is for players who have just reached
    level 3."""

    def __init__(self, end, men, women, below=()):
        self.end, self.isNew = end, not men
        self.best = {"Male": 130, "Female": 130} if self.isNew else {"Male": round(1.25 * men) + 30, "Female": round(1.25 * women) + 30}
        # number of other wrestlers in the player's team, who are half as good as these two
        self.others = 0 if self.isNew else 1 if min(men, women) < 1450 else 2 if min(men, women) < 3000 else 3
        self.harder = ((1.0, 1.5, 2.2), (0.75, 0.95, 1.2), (0.82, 1.0, 1.2), (0.9, 1.05, 1.2))[self.others]
        self.better = max(men, women) // 220  # how much better the computer's wrestlers fight
        self.men = men
        self.asks = "!".join([f"ps.man;>=;{men}", f"ps.woman;>=;{women}", *below])

    def asksFor(self, one):
        return f"ps.{one};>=;{self.men}"

    def times(self, factor):
        return {sex: round(factor * rating) for sex, rating in self.best.items()}


BOTH = (0, 330, 430, 550, 700, 900, 1150, 1450, 1850, 2300, 2800, 3400, 4100, 4700, 5300)
# For players whose best man and best woman differ much: the rating of the better one, and the range of the other's
UNLIKE = ((1000, 330, 600), (1800, 330, 600), (1700, 600, 1100), (3000, 600, 1100), (3000, 1100, 2000), (4500, 1100, 2000), (4500, 2000, 3000))
EVEN = [Strength(f"_{chr(ord('A') + place)}" if place else "", best, best) for place, best in enumerate(BOTH)]
STRENGTHS = EVEN + [
    Strength(f"_{sex}{place}", *((good, other) if sex == "man" else (other, good)), [f"ps.{less};<;{below}"])
    for place, (good, other, below) in enumerate(UNLIKE, 1) for sex, less in (("man", "woman"), ("woman", "man"))]


def against(*names, part=1.0, **kind):
    return lambda best, skill: fight(*(rated(name, part * best[gender_of(name)], skill) for name in names), **kind)


def grown(file, only=None):
    """The player meets the strongest suitable opponents at the time of the start. Some events are only for men, or for
    women."""
    closest = (EVEN if only else STRENGTHS)[:0:-1]
    return {"missionData": file, "groups": [{"id": each.end, "cond": each.asksFor(only) if only else each.asks} for each in closest], "groupFollowsPlayer": "true",
            "missionDataCollection": [{"group": each.end, "missionData": file + each.end} for each in closest]}


def town(best, skill, *nodes, others=None, worth=1, **more):
    """Requires a wrestler as good as the opponents, or a team whose best man and best woman are, with others half as
    good. Players with such a team win seven in ten of the last fights; with a weaker one, the match is even."""
    low, high = sorted(best.values())
    needed = low if others is None else low + high + 0.5 * low * others
    return {**stop(best, skill, *greeted(nodes), worth=worth, shards=EVENT_SHARDS), "m_targetRating": round(needed), **more}


def worth_of(place):
    """Harder ways pay more."""
    return 1 + place / 4


def maps(strength, skill, nodes, pays=lambda worth: {}):
    """The same way at three difficulties."""
    return [town(strength.times(factor), skill + strength.better + 10 * place, *nodes, others=strength.others, worth=worth_of(place), **pays(worth_of(place)))
            for place, factor in enumerate(strength.harder)]


def event(name, texts, category, kind, lasts, only=None, **more):
    """The picture, the league and the file have the event's name."""
    data = {"modeData": {"res": {"bg": name}, **more.pop("rules", {})}, "extra": {"sequentialDifficulty": "true", **more.pop("extra", {})}}
    return league(name, texts, "PVE_EVENT", lasts, subMode=kind, category=category, **grown(f"31_Events/{name}", only), **data, **more)


def open_ring():
    """An event that never closes, and can be played again and again."""
    file = "30_EndlessEvents/OpenRing"
    nodes = [against("Baker", part=0.8), gift(kit("TEAM_HEAL_KIT")), against("Comet", part=0.9), chest(1), against("Oak")]
    for strength in STRENGTHS:
        write(file + strength.end, *maps(strength, 8, nodes), m_traversalCost=1, m_arenaType=2, m_showType=10)  # golden ropes
    return league("OpenRing", {
        "English": ("Open Ring", "Come as often as you like. The big prizes are back every week."),
        "German": ("Offener Ring", "Komm, so oft du willst. Jede Woche gibt es die großen Belohnungen neu."),
        "Arabic": ("الحلبة المفتوحة", "تعال كلما شئت. تعود الجوائز الكبرى كل أسبوع."),
    }, "PVE_EVENT", WEEK, subMode="SPECIAL", category="SPECIAL", isEndlessEvent="true", **grown(file),
        event_tag="OpenRing", extra={"sequentialDifficulty": "true"}, modeData={"res": {"bg": "OpenRing"}})


# For some alone ----------------------------------------------------------------------------------------------------------
def only_for(whom, kind, name, begins, texts, *rivals, category=None, pays=lambda worth: {}):
    """An event for a single wrestler of one kind."""
    first, second, third = rivals
    nodes = [against(first, part=0.7), gift(kit("TEAM_HEAL_KIT")), against(second, part=0.75), gift(kit("TEAM_HEAL_KIT")), chest(1), against(third, part=0.8)]
    for strength in EVEN:
        parts = (1.0, 1.0, 1.4) if strength.isNew else (0.65, 0.9, 1.1) if strength.men < 900 else (0.9, 1.05, 1.2)
        write(f"31_Events/{name}{strength.end}", *(town(strength.times(part), 6 + 10 * place, *nodes, worth=worth_of(place), **pays(worth_of(place))) for place, part in enumerate(parts)), m_traversalCost=1, m_arenaType=1)
    only, gender = ("man", "MALE_ONLY") if gender_of(first) == "Male" else ("woman", "FEMALE_ONLY")
    return event(name, texts, category or kind, kind, WEEK, only=only, every=2 * WEEK, begins=begins, rules={"eligibility": {**whom, "gender": GENDER.known(gender)}})


def classes():
    """Events for each class. A new player has one wrestler of each of these two."""
    return [only_for({"class": [CLASS.known("POWERHOUSE")]}, "CLASS", "PowerhouseWeek", 0, {
        "English": ("Powerhouse Week", "For powerhouses only. Nobody will hold the door for you."),
        "German": ("Woche der Kraftpakete", "Nur für Kraftpakete. Niemand hält dir die Tür auf."),
        "Arabic": ("أسبوع الأقوياء", "لأصحاب القوة وحدهم. لن يفتح لك أحد الباب.")}, "Baker", "Falcon", "Oak"),
        only_for({"class": [CLASS.known("TECHNICAL")]}, "CLASS", "TechnicalWeek", WEEK, {
            "English": ("School of Holds", "For technicians only. Strength isn't on the timetable."),
            "German": ("Schule der Griffe", "Nur für Techniker. Kraft steht nicht auf dem Stundenplan."),
            "Arabic": ("مدرسة المسكات", "للفنيين وحدهم. القوة ليست في الجدول.")}, "Comet", "Velvet", "Granite")]


def shows():
    """Events for the men or the women of one show, which also bring shards for its loot case. Free agents may join the
    other show's."""
    def pays(show):
        shards = [item("GACHA_SHARDS", 40, EVENT_SHARDS), item("GACHA_SHARDS", 10, CASES[f"COLLECTION_{show}"])]
        return lambda worth: {"m_difficultyReward": reward(round(500 * worth), 0, *shards)}
    return [only_for({"showType": [SHOW.known("SKELDA")]}, "SHOW", "SkeldaWeek", 0, {
        "English": ("Skelda's Gate", "Torvel sends its best. Only Skelda's own may stop them."),
        "German": ("Skeldas Tor", "Torvel schickt seine Besten. Nur wer aus Skelda ist, darf sie aufhalten."),
        "Arabic": ("بوابة سكيلدا", "ترسل تورفيل أفضل رجالها، ولا يوقفهم إلا مصارعو سكيلدا.")}, "Anvil", "Scarecrow", "Titan", category="SPECIAL", pays=pays("SKELDA")),
        only_for({"showType": [SHOW.known("TORVEL")]}, "SHOW", "TorvelWeek", WEEK, {
            "English": ("Torvel's Gate", "Skelda is at the door. Only Torvel's own may answer it."),
            "German": ("Torvels Tor", "Skelda steht vor der Tür. Nur wer aus Torvel ist, darf aufmachen."),
            "Arabic": ("بوابة تورفيل", "سكيلدا عند الباب، ولا يفتح لها إلا مصارعو تورفيل.")}, "Ray", "Polar", "Walrus", category="SPECIAL", pays=pays("TORVEL")),
        only_for({"showType": [SHOW.known("TORVEL")]}, "SHOW", "TorvelWall", 0, {
            "English": ("Torvel's Wall", "Skelda's women want to climb it. Only Torvel's own may stand on top."),
            "German": ("Torvels Mauer", "Skeldas Frauen wollen hinauf. Oben stehen darf nur, wer aus Torvel ist."),
            "Arabic": ("سور تورفيل", "تريد مصارعات سكيلدا تسلقه، ولا تقف فوقه إلا مصارعات تورفيل.")}, "Mantis", "Thunder", "Granite", category="SPECIAL", pays=pays("TORVEL")),
        only_for({"showType": [SHOW.known("SKELDA")]}, "SHOW", "SkeldaWall", WEEK, {
            "English": ("Skelda's Wall", "Torvel's women want to climb it. Only Skelda's own may stand on top."),
            "German": ("Skeldas Mauer", "Torvels Frauen wollen hinauf. Oben stehen darf nur, wer aus Skelda ist."),
            "Arabic": ("سور سكيلدا", "تريد مصارعات تورفيل تسلقه، ولا تقف فوقه إلا مصارعات سكيلدا.")}, "Thistle", "Velvet", "Comet", category="SPECIAL", pays=pays("SKELDA"))]


# For one day -------------------------------------------------------------------------------------------------------------
def today(day, name, texts, *nodes, **more):
    """An event for each day of the week. It can be won several times, and has smaller prizes, mostly items for one
    class."""
    kind = CLASSES[day % len(CLASSES)]
    things = [item("CHAR_LEVELUP_MATERIAL", 2, TIERS.TIER_1, CLASS[kind]), item("CHAR_RANKUP_MATERIAL", 1, TIERS.TIER_2, BELT[kind])]
    pays = lambda worth: {"m_difficultyReward": reward(round(150 * worth), 0, item("GACHA_SHARDS", 15, EVENT_SHARDS)), "m_completionReward": reward(round(250 * worth), 0, *things)}
    episode = {"m_traversalCost": 1, "m_arenaType": HALLS[day % 4], **more.pop("episode", {})}
    for strength in STRENGTHS:
        write(f"31_Events/{name}{strength.end}", *maps(strength, 8, nodes, pays), **episode)
    extra = {"canReplaySameDifficulty": "1", **more.pop("extra", {})}
    return event(name, texts, "TODAY", "SHOW", DAY, every=WEEK, begins=day * DAY, extra=extra, **more)


def days():
    duo = dict(kind="FIGHT_2v2_MIX_TAG", part=0.9)
    return [
        today(0, "MondayShift", {"English": ("Early Shift", "Two quick fights, then home."), "German": ("Frühschicht", "Zwei schnelle Kämpfe, dann ab nach Hause."),
                                 "Arabic": ("الوردية المبكرة", "نزالان سريعان ثم إلى البيت.")}, against("Baker", part=0.8), against("Comet", part=0.9)),
        today(1, "NoRules", {"English": ("No Rules", "The referee has the day off."), "German": ("Ohne Regeln", "Der Ringrichter hat frei."),
                             "Arabic": ("بلا قواعد", "الحكم في إجازة اليوم.")}, against("Falcon", part=0.8, rules="NoDQ"), against("Granite", part=0.9, rules="NoDQ")),
        today(2, "CageNight", {"English": ("Cage Night", "Nobody leaves early."), "German": ("Käfignacht", "Niemand geht früher."),
                               "Arabic": ("ليلة القفص", "لا أحد يغادر مبكرًا.")}, against("Oak", part=0.8, rules="CAGE"), against("Granite", part=0.9, rules="CAGE")),
        today(3, "TwoByTwo", {"English": ("Two by Two", "Bring a partner you trust."), "German": ("Zu zweit", "Bring jemanden mit, dem du traust."),
                              "Arabic": ("اثنان اثنان", "أحضر شريكًا تثق به.")}, against("Baker", "Comet", **duo), against("Polar", "Granite", **duo)),
        today(4, "LastOnes", {"English": ("Last Ones Standing", "One pin, and a whole team goes home."), "German": ("Die Letzten", "Ein Pin, und ein ganzes Team geht heim."),
                              "Arabic": ("آخر الواقفين", "تثبيت واحد، ويعود فريق كامل إلى بيته.")}, against("Falcon", "Comet", rules="ELIMINATION", **duo)),
        today(5, "PrizeNight", {"English": ("Prize Night", "You pay at the door. It's worth it."), "German": ("Preisabend", "Der Eintritt kostet. Er lohnt sich."),
                                "Arabic": ("ليلة الجوائز", "للدخول ثمن، وهو يستحق.")}, against("Polar", part=0.9), chest(2), against("Comet"),
              rules={"cost": {"curr": "cash", "qty": "300"}}, episode={"m_costDebitFrequencey": 2}),
        today(6, "GrowingPains", {"English": ("Growing Pains", "They learn. They're stronger each time, and you're paid each time."),
                                  "German": ("Wachstumsschmerzen", "Sie lernen dazu: jedes Mal stärker, und jedes Mal gibt es Lohn."),
                                  "Arabic": ("آلام النمو", "إنهم يتعلمون: أقوى في كل مرة، وفي كل مرة أجر.")}, against("Polar", part=0.8), against("Granite", part=0.85),
              extra={"EnableDifficultyScaling": "true"}),
    ]


# Campaigns ---------------------------------------------------------------------------------------------------------------
def three_towns():
    """Three chapters with the same road at different strengths. Each town is one of their events."""
    name = "ThreeTowns"
    towns = [[against("Baker", part=0.8), gift(kit("TEAM_HEAL_KIT")), against("Falcon", part=0.85), against("Comet", part=0.9)],
             [against("Thunder", part=0.9), chest(1), against("Oak", part=0.95), gift(kit("TEAM_REVIVE_KIT")), against("Polar", "Granite", part=0.85, kind="FIGHT_2v2_MIX_TAG")],
             [against("Granite", part=0.95), against("Baker"), gift(kit("TEAM_HEAL_KIT")), chest(2), against("Walrus", kind="FIGHT_1v1_TITLE")]]
    # A new player has a man of the one class and a woman of the other: the last fight's opponent must suit them.
    wishes = [[{}, {}, {"m_ClassValue": CLASS.POWERHOUSE}],
              [{}, {"m_MoveTypeValue": MOVE.SPECIAL_MOVE}, {"m_TimeValue": 3 * DAY}],
              [{}, {"m_ClassValue": CLASS.TECHNICAL}, {"m_MoveTypeValue": MOVE.SPECIAL_MOVE, "m_TimeValue": 6 * DAY}]]
    for strength in STRENGTHS:
        road(name, strength, towns, wishes)
    return league(name, {
        "English": ("The Three Towns", "One road, three rings, and a prize at the end."),
        "German": ("Die drei Städte", "Eine Straße, drei Ringe und am Ende eine Belohnung."),
        "Arabic": ("المدن الثلاث", "طريق واحد وثلاث حلبات وجائزة في آخره."),
    }, "CAMPAIGN_EVENT", 2 * WEEK, category="CAMPAIGN", **grown(f"32_Campaigns/{name}"), extra={}, modeData={"res": {"bg": name}})


def road(name, strength, towns, wishes):
    chapters = []
    for chapter in range(3):
        file = f"32_Campaigns/{name}{strength.end}_{chapter + 1}"
        skill = 8 + strength.better + 8 * chapter
        write(file, *(town(strength.times(strength.harder[0] + 0.05 * chapter), skill + 3 * place, *nodes, others=strength.others) for place, nodes in enumerate(towns)),
              m_traversalCost=1, m_arenaType=chapter)
        entries = [{"m_EventName": f"k_CAMPAIGN_TOWN_{place + 1}", **wish} for place, wish in enumerate(wishes[chapter])]
        chapters.append({"m_difficulty": chapter, "m_episodeFile": file, "m_CampaignEventData": entries,
                         "m_campaignDiffReward": reward(1500 * (chapter + 1), 0, item("GACHA_SHARDS", 60, EVENT_SHARDS))})
    campaign = {"m_campaignDescription": "k_CAMPAIGN_THREE_TOWNS", "m_eDiffUnlockCondition": 1, "maxReplayRewards": 2, "m_CampaignDiffData": chapters,
                "m_campaignReward": reward(3000, 0, item("CURRENCY", 50, CURRENCY.Gold))}
    (TABLES / f"12_ProgressionData/PveEpisodes/32_Campaigns/{name}{strength.end}.txt").write_text(row(campaign) + "\n")


def tabs():
    file = TABLES / "31_EventsSubNavigationInfo/PvEEventsSubNavigationMenuList.txt"
    file.parent.mkdir(exist_ok=True)
    items = [{"m_tag": tag, "m_title": f"k_EVENT_TAB_{tag}", "priority": priority} for priority, tag in enumerate(("VIP_PASS", "CLASS", "TODAY", "SPECIAL"))]
    file.write_text(row({"m_subnavigationItems": items}) + "\n")


def greetings():
    people = [{"m_speakerType": NAMES[name], "m_messageData": [{"m_messageType": 0, "m_listofMessageList": [f"k_SAYS_AT_EVENT_{name.upper()}_{line}" for line in (1, 2)]}]}
              for name in GREETERS]
    (TABLES / "20_Narration/EventNarrationData.txt").write_text(row({"m_storyLineDataList": [{"m_storyLineType": 0, "m_characterList": people}]}) + "\n")


calendar("events", [open_ring(), *classes(), *shows(), *days(), three_towns()])
tabs()
greetings()
# How often the event of a day can be won, and how much stronger its opponents get each time
balance("_GameVariables", PvEModeConfig={**{f"{level}ReplayMax": 3 for level in ("Easy", "Medium", "Hard")}, "CompletionStatMin": 0, "CompletionStatMax": 3, "DiffDisplayMax": 30,
                                         **{f"{level}StatMax": 1.3 for level in ("Easy", "Medium", "Hard")}})
