#!/usr/bin/env python3
"""Writes the events of alliances: one that each member plays for the alliance, one in sets whose maps the leaders
choose, and the season that contains them.

    tools/episodes/alliance_events.py
"""
import json

from leagues import DAY, WEEK, cash, gold, league, prize
from tables import CURRENCY, HALLS, NODE, TIERS, Enum, against, chest, gift, item, kit, layout, reward, stop, write

from game_tables import ROOT, balance, record  # noqa: E402

OVERRIDE = Enum("roster/kinds/eOpponentOverride.h")
ALLIANCE_SHARDS = Enum("items/kinds/GachaType.h").ALLIANCE_SHARDS
MINUTES = 60  # minutes that a set, which is one round of an alliance event, lasts
OF_ALLIANCES = "ALLIANCE_HEAL_REVIVE_KIT"


# Maps for groups: several members find something to do at a time ---------------------------------------------------------
class Map:
    """Columns of nodes from left to right, and which nodes of the next column each one leads to."""

    def __init__(self, rating, worth, names, *columns):
        self.rating, self.worth, self.names = rating, worth, names
        self.team = rating * (5 if rating > 1000 else 3)  # experienced players have a full team of five
        self.ways, self.places, first = {}, [], 0
        for number, column in enumerate(columns):
            after = first + len(column)
            gap = 150 if len(column) < 3 else 82  # all nodes of a column are visible at once, above the team
            for place, leads in enumerate(column):
                height = gap * place - gap * (len(column) - 1) / 2
                # moves every second node aside, which would otherwise cover its neighbour's price
                aside = 56 if len(column) > 2 and place % 2 else 0
                self.places.append((150 * number + aside, height))
                if leads:
                    self.ways[first + place] = [after + to for to in leads]
            first = after

    def nodes(self):
        harder = [0.8 + 0.4 * place / (len(self.places) - 1) for place in range(len(self.places))]
        return [against(self.names[place % len(self.names)], part=part)(self.rating, 10) for place, part in enumerate(harder)]

    def pays(self):
        """The prizes for each part of the map that a group has taken, for the whole map, and for its last node."""
        part = self.worth
        return {"m_percentageCompletionReward": reward(round(800 * part), 0, item("GACHA_SHARDS", round(30 * part), ALLIANCE_SHARDS)),
                "m_completionReward": reward(round(400 * part), 0, item("CURRENCY", round(10 * part), CURRENCY.Gold)),
                "m_conquerorReward": {"m_ItemList": [item("CHAR_LEVELUP_MATERIAL", round(2 * part), TIERS.TIER_1), kit("TEAM_REVIVE_KIT", OF_ALLIANCES)]}}


# Ways on which two members find a fight at the same time
WIDE = [[0, 1], [1, 2]], [[0], [1], [2]], [[0], [0, 1], [1]], [[0], [0]], [[0]], [[]]
MAPS = [Map(250, 1, ["Baker", "Comet", "Oak"], [[0], [1]], [[0], [1]], [[0], [0]], [[0]], [[]]),
        Map(900, 1.5, ["Falcon", "Polar", "Granite"], [[0, 1], [1, 2]], [[0], [0, 1], [1]], [[0], [0]], [[0]], [[]]),
        Map(2400, 2.5, ["Thunder", "Walrus", "Velvet", "Granite"], *WIDE),
        Map(4000, 4, ["Polar", "Juniper", "Falcon", "Thunder"], *WIDE)]


def sets():
    write("35_AllianceEvents/LongNight", *({"Nodes": each.nodes(), "m_diffMultiplier": each.worth, "m_RecommendedUserCount": 5, "m_targetRating": each.team, **each.pays()} for each in MAPS),
          m_traversalCost=1, m_arenaType=2, m_nodeLinkData="82;".join(layout(each.ways, each.places, 1) for each in MAPS),
          m_battleGroupCount=3, m_usersPerBattleGroup=10, m_eventSetDuractionInHours=MINUTES // 60, m_restrictionPercentage=100)
    balance("_GameVariables", m_AllianceBGConstants={"EnableTreasuryTab": True, "EventSetDurationInMinutes": MINUTES})


def prices():
    """The first group on the first map is free, since an alliance may have no money yet."""
    def each(currency, *cost):
        return {"currency": CURRENCY[currency], "cost": cost}
    record("Alliance/AllianceBattleGroupsCostingData", costingData=[
        {"index": 0, "costing": [each("Cash", 0, 300, 600, 900, 1200)]},
        {"index": 1, "costing": [each("Cash", 500, 800, 1100, 1400, 1700)]},
        {"index": 2, "costing": [each("Cash", 1000, 1500, 2000, 2500, 3000)]},
        {"index": 3, "costing": [each("Cash", 2000, 2500, 3000, 3500, 4000)]}])
    record("Alliance/AllianceEventSetItemsUsageLimit", bActive=True, limit=10)


# Events that each member plays alone, for the alliance ---------------------------------------------------------------------
def giant(name, times):
    """An opponent with the health of many. The damage by one member counts for all."""
    def node(rating, skill):
        met = against(name)(rating, skill)
        met["m_nodeType"] = NODE.ALLIANCE_COOP_NODE
        met["m_nodeFightList"][0]["m_opponentList"][0].update(m_overrideType=OVERRIDE.HEALTH, m_overridenHealth=times)
        return met
    return node


def the_wall():
    nodes = [against("Baker", part=0.8), giant("Oak", 6), gift(kit("TEAM_HEAL_KIT")), against("Comet"), giant("Granite", 12), chest(2), giant("Walrus", 20)]
    write("35_AllianceEvents/TheWall", {**stop(300, 12, *nodes, shards=ALLIANCE_SHARDS), "m_targetRating": 900, "m_ScorePointData": {"MatchPoints": 30, "CompletionPoints": 150}},
          m_traversalCost=1, m_arenaType=HALLS[3])


def home_ground():
    nodes = [against("Baker", part=0.8), gift(kit("TEAM_HEAL_KIT", OF_ALLIANCES)), against("Comet", part=0.9), chest(1), against("Granite")]
    maps = [{**stop(rating, 8 + 10 * place, *nodes, worth=1 + place, shards=ALLIANCE_SHARDS), "m_ScorePointData": {"MatchPoints": 20 * (place + 1), "CompletionPoints": 50 * (place + 1)}}
            for place, rating in enumerate((200, 700, 1800))]
    write("35_AllianceEvents/HomeGround", *maps, m_traversalCost=1, m_arenaType=1)


# Their leagues: games without a server have no alliances ------------------------------------------------------------------
def board(name, score, **more):
    return {"lb_id": name, "lb_description": name, "lb_field": f"league_scores['{score}']", **more}


def of_members(made, *boards):
    made["configs"]["leaderboards"] = list(boards)
    return made


IN_ALLIANCE = {"lb_params": ["user.groups.clan.id"]}
MEMBERS = board("ranked", "x11", **IN_ALLIANCE)  # ranks the alliance's members by their points
ALLIANCES = board("alliance", "x11", lb_target="groups:clan")
PLACES = board("fight", "x10", **IN_ALLIANCE)  # shows where each member is on the map


def prizes_for_giants(made):
    """Prizes for each giant that an alliance defeats, once for every member."""
    made["configs"]["rewards"] = [{"fightRewards": [{"cond": f"fight;==;{fight}", "rwds": [gold(amount), cash(100 * amount)]} for fight, amount in ((2, 5), (5, 10), (7, 20))]}]


def places(made, part):
    """The prizes for ranks, which each member finds in the inbox after the event."""
    prizes = {1: [gold(50), cash(3000), prize("ALLIANCE_POINT_MULTIPLIER", 1, "MULTIPLIER_1")], 3: [gold(30), cash(2000)], 10: [gold(15), cash(1200)], 100: [cash(800)]}
    made["configs"].setdefault("rewards", []).append({"allianceRewards": [
        {"cond": f"top;<=;{place}", "rwds": [{**each, "qty": str(max(1, round(part * int(each["qty"]))))} for each in rewards]} for place, rewards in prizes.items()]})


def featured():
    """Wrestlers and managers who bring more points for a season when they are in the team."""
    names = ["Comet", "Oak", "Polar"]
    return {"featuredCharater": {"characterBonus": [{"bonusPoint": str(points), "zaruvEroze": [{"char": name, "rarity": stars} for name in who]}
                                                    for stars, points, who in (("STAR_7", 60, ["Polar"]), ("STAR_5", 40, names), ("STAR_3", 15, names), ("STAR_1", 5, names))]},
            "ManagerBonusData": {"ManagerBonus": [{"MgrName": "Duchess", "points": "15"}], "ManagerRankBonus": [{"MgrRank": "GOLD", "points": "10"}]}}


def leagues():
    night = of_members(league("LongNight", {
        "English": ("The Long Night", "Your alliance chooses the maps. You take them together, hour by hour."),
        "German": ("Die lange Nacht", "Eure Allianz wählt die Karten. Ihr nehmt sie gemeinsam ein, Stunde um Stunde."),
        "Arabic": ("الليلة الطويلة", "يختار تحالفكم الخرائط، وتستولون عليها معًا ساعةً بعد ساعة."),
    }, "ALLIANCE_EVENT", DAY, subMode="EVENT_SET", ranked_lb_tag="ranked", alliance_lb_tag="alliance", modeData={"res": {"bg": "LongNight"}}), MEMBERS, ALLIANCES, PLACES)
    night["configs"]["custom"][0]["missionData"] = "35_AllianceEvents/LongNight"
    home = league("HomeGround", {
        "English": ("Home Ground", "You each walk this map alone. Every win earns your alliance season points."),
        "German": ("Heimspiel", "Jeder geht seinen Weg allein. Für die Saison eurer Allianz zählt alles."),
        "Arabic": ("على أرضنا", "كلٌّ منكم يعبرها وحده، وكل ما تكسبونه يُحسب لموسم تحالفكم."),
    }, "ALLIANCE_EVENT", DAY, every=2 * DAY, subMode="SPECIAL", extra={"sequentialDifficulty": "true", "EnableDifficultyScaling": "true"},
       modeData={"res": {"bg": "HomeGround"}})
    home["configs"]["custom"][0]["missionData"] = "35_AllianceEvents/HomeGround"
    wall = league("TheWall", {
        "English": ("The Wall", "Three giants that hardly anybody beats alone. What one of you takes from them is gone for good."),
        "German": ("Die Mauer", "Drei Riesen, die kaum jemand allein schlägt. Was einer von euch ihnen nimmt, bleibt weg."),
        "Arabic": ("الجدار", "ثلاثة عمالقة قلّما يهزمهم أحد وحده. وما ينتزعه أحدكم منهم لا يعود إليهم."),
    }, "ALLIANCE_EVENT", DAY, every=2 * DAY, begins=DAY, subMode="COOP", modeData={"res": {"bg": "TheWall"}})
    wall["configs"]["custom"][0]["missionData"] = "35_AllianceEvents/TheWall"
    wall["configs"]["leaderboards"] = [PLACES]
    prizes_for_giants(wall)
    # Players without an alliance get one for this event, with nine others
    strangers = league("TenForThree", {
        "English": ("Ten for Three", "Three giants. Fight them with nine strangers, or your alliance."),
        "German": ("Zehn für drei", "Drei Riesen. Schlag sie mit neun Fremden oder deiner Allianz."),
        "Arabic": ("عشرة لثلاثة", "أنت وتسعة غرباء أمام ثلاثة عمالقة. ومن له تحالف يأتي به."),
    }, "PVE_EVENT", DAY, every=3 * DAY, subMode="COOP", category="SPECIAL", modeData={"res": {"bg": "TenForThree"}})
    strangers["configs"]["custom"][0]["missionData"] = "35_AllianceEvents/TheWall"
    strangers["configs"].update(leaderboards=[PLACES], segmentation=[{"user": {"segment_size": 10}}])
    prizes_for_giants(strangers)
    season = of_members(league("AllianceSeason", {
        "English": ("Alliance Season", "Your points from all events of this week."),
        "German": ("Allianzsaison", "Deine Punkte aus allen Events dieser Woche."),
        "Arabic": ("موسم التحالفات", "حصيلة كل أحداث هذا الأسبوع."),
    }, "ALLIANCE_SEASONS", WEEK, ranked_lb_tag="ranked", alliance_lb_tag="alliance", **featured()), ALLIANCES, MEMBERS, board("fight", "x11", **IN_ALLIANCE))
    steps = {100: [cash(300)], 500: [cash(600), gold(5)], 2000: [cash(1200), gold(10)], 6000: [cash(2500), gold(25)], 20000: [cash(5000), gold(60)]}
    season["configs"]["rewards"] = [{"progressRewards": [{"cond": f"score;>=;{limit}", "rwds": prizes} for limit, prizes in steps.items()]}]
    places(night, 0.4)
    places(season, 1)
    return [night, home, wall, strangers, season]


def publish(own):
    """Adds these events to those of wars."""
    file = ROOT / "content/services/leagues.json"
    names = [each["id"] for each in own]
    others = [each for each in json.loads(file.read_text()) if each["id"] not in names]
    file.write_text(json.dumps(others + own, indent=4, ensure_ascii=False) + "\n")


sets()
prices()
home_ground()
the_wall()
publish(leagues())
