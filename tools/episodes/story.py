#!/usr/bin/env python3
"""Writes the stories: the main one with its seasons, the patterns for generated seasons, a tour, and the dialogues
before fights.

    tools/episodes/story.py
"""
from tables import (AI, CURRENCY, FIGHT, HALLS, MATCH, NAMES, NODE, TABLES, TIERS, Enum, ability, against, chest, enhancement, fight,
                    found, gift, item, kit, layout, opponent, rated, reward, row, stop, write)

from game_tables import balance  # noqa: E402

OVERRIDE = Enum("roster/kinds/eOpponentOverride.h")
OPPONENT = Enum("roster/master/OpponentChoice.h", "eOpponentType")
SPEAKER = Enum("fight/episodes/EpisodeKinds.h", "eSpeakerType")
SPEAKERS = {"Rival": SPEAKER.RIVAL, **{name: NAMES[name] for name in ("Oak", "Falcon", "Baker", "Walrus", "Polar")}}
CATEGORY = Enum("modes/story/NarrationData.h", "NarrationCategory")
# The wrestlers who are the story's opponents: without those that every player begins with, so that nobody meets a
# double, and without Oak, who cheers the player on.
MEN, WOMEN = ["Falcon", "Polar", "Baker", "Walrus"], ["Comet", "Thunder", "Granite"]


# Opponents ------------------------------------------------------------------------------------------------------------
def beginner(name, health, damage, skill, **more):
    """An opponent who is weaker than the roster's wrestlers, with only a part of the usual health and damage."""
    return opponent(name, 0, skill, m_overrideType=OVERRIDE.HEALTH_DAMAGE, m_overridenHealth=health, m_overridenDamage=damage, **more)


def choice(easy, hard):
    """Two fights, of which the player chooses one."""
    return {**easy, "m_nodeType": NODE.CHOICE_NODE, "m_nodeFightList": easy["m_nodeFightList"] + hard["m_nodeFightList"]}


# The dialogues before fights, by season and episode: somebody has stolen Falcon's recipe. "Oak 5" is the text
# k_SAYS_OAK_5 in content/texts/Narration.json; "Rival" is the rival whom the player has chosen.
SAID = {
    (1, 1): {"first": ["Oak 1"]},
    (1, 2): {"second": ["Oak 2"], "last": ["Oak 3"]},
    (2, 1): {"first": ["Rival 1", "Oak 5"], "last": ["Falcon 1", "Oak 11"]},
    (2, 2): {"first": ["Baker 1", "Oak 6"], "last": ["Oak 9"]},
    (2, 3): {"first": ["Walrus 1"], "last": ["Rival 10", "Oak 10"]},
    (3, 1): {"first": ["Baker 2"], "last": ["Oak 12"]},
    (3, 2): {"first": ["Walrus 2"], "last": ["Oak 13"]},
    (3, 3): {"first": ["Falcon 2"], "last": ["Rival 9", "Oak 14"]},
    (4, 1): {"first": ["Oak 15"], "last": ["Baker 3"]},
    (4, 2): {"first": ["Falcon 3", "Oak 16"], "last": ["Oak 17"]},
    (4, 3): {"first": ["Polar 1"], "last": ["Rival 8", "Oak 18"]},
}
# Players who were in the middle of an episode when newer lines replaced these still hear them.
EARLIER = ["Oak 4", "Oak 7", "Oak 8"]


def message(line):
    """The number of a line for a fight. The rival's lines have the numbers 10 to 14."""
    speaker, number = line.split()
    if speaker == "Rival":
        return 10 + ["1", "10", "9", "8"].index(number)
    return int(number) - 1 + (0 if int(number) <= 10 else 42)


def told(season, episode, nodes):
    """The nodes of an evening, with the dialogues before their fights."""
    fights = [node["m_nodeFightList"][0] for node in nodes if "m_nodeFightList" in node]
    for place, lines in SAID[season, episode].items():
        fights[{"first": 0, "second": 1, "last": -1}[place]]["m_narrationNodeList"] = [
            {"m_speakerType": SPEAKERS[line.split()[0]], "m_messageType": message(line)} for line in lines]
    return nodes


# The main story -------------------------------------------------------------------------------------------------------
def first_season():
    """A new player has one man and one woman, who fight in turn, and then together. The season teaches the game."""
    write("FirstNight", {"m_targetRating": 100, "m_difficultyReward": reward(100, 0), "Nodes": told(1, 1, [
        fight(beginner("Falcon", 0.6, 0.5, 2, m_aiBehaviour=AI.B6_FTUE_1), cash=150, xp=40)])}, m_traversalCost=1)
    write("SecondNight", {"m_targetRating": 200, "m_difficultyReward": reward(200, 0, kit("TEAM_REVIVE_KIT")), "Nodes": told(1, 2, [
        fight(beginner("Baker", 0.7, 0.6, 2, m_aiBehaviour=AI.B7_FTUE_2), cash=150, xp=40),
        fight(beginner("Comet", 0.85, 0.75, 4), cash=200, xp=50, m_dynamicAbility=ability("HEALTH_REGEN", "PIN_BREAK", for_opponent=False),
                   m_enhancement=enhancement("ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE", 1.25)),
        fight(beginner("Polar", 0.75, 0.7, 4), beginner("Granite", 0.75, 0.7, 4),
                   kind="FIGHT_2v2_MIX_TAG", cash=400, xp=80),
    ])}, m_traversalCost=1)


FIRST_SKILL, SKILL_STEP = 8, 4
# the opponents' rating on a season's first evening, and the increase for each further one; every player can win there
RATINGS = [(90, 45), (290, 70), (520, 100)]
# factor for the increase of the ratings, by difficulty: players who train well reach about the last one
STEEP = [1, 2, 3]


def evening(season, episode, difficulty):
    """Six nodes. The season's last evening ends with its title match."""
    first, step = RATINGS[season - 1]
    rating = (first + step * episode) * STEEP[difficulty]
    skill = FIRST_SKILL + SKILL_STEP * (3 * (season - 1) + episode) // 2 + 10 * difficulty
    cash, xp = 100 + 50 * (season - 1) + 60 * difficulty, 60 + 20 * season + 20 * difficulty
    man = lambda place: MEN[(episode + place + season) % len(MEN)]  # noqa: E731
    woman = lambda place: WOMEN[(episode + place) % len(WOMEN)]  # noqa: E731
    # The first opponents after the lessons are weaker, since the player has two wrestlers. On the first evening, they
    # also hit less hard.
    def rival(name, part):
        worn = {"m_overrideType": OVERRIDE.HEALTH, "m_overridenHealth": 0.85} if season == 1 and difficulty == 0 else {}
        if worn and episode == 0:
            worn.update(m_overrideType=OVERRIDE.HEALTH_DAMAGE, m_overridenDamage=0.85)
        return rated(name, rating * part, skill, **worn)
    is_title = episode == 2
    last = (fight(rival(man(3), 1.1), kind="FIGHT_1v1_TITLE", cash=3 * cash, xp=2 * xp) if is_title else
            fight(rival(man(3), 0.9), rival(woman(3), 0.9), kind="FIGHT_2v2_MIX_TAG", cash=2 * cash, xp=xp + 20))
    # The first fight after the lessons has chairs and tables, which a new player would otherwise see much later.
    nodes = [
        fight(rival(man(0), 0.8), cash=cash, xp=xp, rules="NoDQ" if season == 1 and episode == 0 else "STANDARD"),
        found(kit("TEAM_HEAL_KIT"), item("CURRENCY", cash, CURRENCY.Cash)),
        fight(rival(woman(1), 0.9), cash=cash, xp=xp, rules="NoDQ" if episode == 1 else "STANDARD"),
        choice(fight(rival(woman(2), 0.85), cash=cash, xp=xp), fight(rival(man(2), 1.05), cash=2 * cash, xp=xp + 10)),
        found(kit("TEAM_REVIVE_KIT"), item("CHAR_LEVELUP_MATERIAL", 2 + difficulty, TIERS.TIER_1)),
        last,
    ]
    shards = item("GACHA_SHARDS", 20 * (difficulty + 1), 2)
    # Beginners have two fighters; later the game itself reckons how good a whole team should be.
    more = {"m_targetRating": round(2 * rating)} if season == 1 else {}
    return {**more, "m_difficultyReward": reward(3 * cash, 0, shards), "Nodes": told(season + 1, episode + 1, nodes)}


def season(number, names):
    for episode, name in enumerate(names):
        write(name, *(evening(number, episode, difficulty) for difficulty in range(3)), m_traversalCost=1, m_arenaType=HALLS[(number + episode) % 4])


def story(name, *seasons, **rewards):
    """Each season is a list of episodes, or a record with one."""
    rows = [{"m_id": i, **(each if isinstance(each, dict) else {"m_episodes": each})} for i, each in enumerate(seasons)]
    file = TABLES / f"12_ProgressionData/Stories/{name}.txt"
    file.parent.mkdir(parents=True, exist_ok=True)
    members = "".join(f" {row(key)}: {row(value)},\n" for key, value in rewards.items())
    file.write_text("{\n" + members + ' "m_seasons": [\n' + ",\n".join("  " + row(each) for each in rows) + "\n ]\n}\n")


# A tour ---------------------------------------------------------------------------------------------------------------
def tour():
    line = [against("Baker", part=0.9), gift(), against("Thunder"), chest(1), against("Walrus", part=1.1)]
    ends = [against("Oak", part=0.9), against("Comet"), chest(2), against("Polar", "Granite", part=0.9, kind="FIGHT_2v2_MIX_TAG")]
    # Two ways that meet again: a hard one with a loot case, and an easy one with a kit.
    fork = [against("Baker", part=0.8), against("Walrus", part=1.2), against("Thunder", part=0.8), chest(1, "INSTANT_REWARD_BOX"), gift(kit("TEAM_REVIVE_KIT")), against("Falcon")]
    ways, places = {0: [1, 2], 1: [3], 2: [4], 3: [5], 4: [5]}, [(0, 0), (190, -70), (190, 70), (380, -70), (380, 70), (570, 0)]
    title = [against("Polar", part=0.9), chest(3), against("Oak"), against("Falcon", part=1.2, kind="FIGHT_1v1_TITLE")]
    # By difficulty: how strong the opponents are, and how many characters the player has by then. The tour is open from
    # the beginning, and its last difficulty is for players of level 20.
    steep = ((1, 2), (3, 4), (8, 5))
    for name, nodes, first, more in (
            ("Tour_Harbour", line, 250, {}), ("Tour_Crossroads", fork, 300, {"m_nodeLinkData": layout(ways, places, len(steep))}),
            ("Tour_Mountains", ends, 380, {}), ("Tour_Capital", title, 450, {})):
        maps = [{"m_targetRating": first * factor * team, **stop(first * factor, 20 + 10 * place, *nodes, worth=1 + place)}
                for place, (factor, team) in enumerate(steep)]
        write(name, *maps, m_traversalCost=1, m_arenaType=HALLS[3], **more)
    legs = [{"m_episodes": names, "m_completionReward": reward(cash, 0), "m_completionReward100": reward(3 * cash, 0, item("CURRENCY", 20, CURRENCY.Gold))}
            for names, cash in ((["Tour_Harbour", "Tour_Crossroads"], 1000), (["Tour_Mountains", "Tour_Capital"], 2000))]
    story("ExtendedStory_0", *legs, m_completionReward=reward(3000, 0), m_completionReward100=reward(10000, 0, item("CURRENCY", 100, CURRENCY.Gold)))


# Generated seasons ----------------------------------------------------------------------------------------------------
def bout(chance, low, high, kind="FIGHT_1v1", rules="STANDARD"):
    """A kind of fight: how often it comes, and the range of the required rating, both in percent."""
    return {"m_probability": chance, "m_fightType": FIGHT[kind], "m_matchType": MATCH[rules], "m_opponent": {"m_opponentType": OPPONENT.RANDOM},
            "m_fightDiffPercentageMin": low, "m_fightDiffPercentageMax": high}


def shape(number, *kinds):
    """A pattern for generated seasons. Nodes get harder on the way, and those for better players come last. Wrestlers
    with three stars have a rating of at least 500, so nodes for them begin there: the first ones must not require much
    less than the player has. "Easy" leaves room for a team that isn't as good as its best three."""
    def node(kind, place, difficulty):
        low = (84 if difficulty else 68) + 3 * place
        single, free, pair = bout(70, low, low + 8), bout(30, low, low + 8, rules="NoDQ"), bout(30, low, low + 5, "FIGHT_TAG")
        return {"fight": {"m_nodeType": NODE.FIGHT_REWARD, "m_nodeFightList": [single, free]},
                "pair": {"m_nodeType": NODE.FIGHT_REWARD, "m_nodeFightList": [single, pair], "m_minXpLevel": 10},
                "choice": {"m_nodeType": NODE.CHOICE_NODE, "m_nodeFightList": [bout(50, low - 3, low), bout(50, low + 5, low + 10, rules="NoDQ")]},
                "gift": {"m_nodeType": NODE.REWARD_ONLY}}[kind]
    maps = [{"Nodes": [node(kind, place, difficulty) for place, kind in enumerate(kinds)]} for difficulty in range(3)]
    file = TABLES / f"12_ProgressionData/Template_{number:02}.txt"
    file.write_text(f'{{\n "m_traversalCost": 1,\n "m_storyLine": 0,\n "m_arenaType": {HALLS[number % 4]},\n "m_difficulty": [\n' + ",\n".join("  " + row(each) for each in maps) + "\n ]\n}\n")


def made_seasons():
    shape(1, "fight", "gift", "fight", "choice", "fight", "pair")
    shape(2, "fight", "choice", "gift", "fight", "fight", "pair")
    shape(3, "fight", "fight", "gift", "choice", "fight")
    shape(4, "choice", "gift", "fight", "gift", "fight", "fight", "pair")
    shape(5, "fight", "gift", "choice", "fight", "choice", "pair")
    # The player's rating from which on opponents have this number of stars; -1: never
    easy, stars = ([0, -1, three, -1, -1, five, -1, -1, -1] for three, five in ((650, 1850), (500, 1500)))
    balance("_GameVariables", StoryModeConfig={"FixedSeasonCount": 4, "ExtStoryCount": 1,
                                               "EpisodeConfig": {"DifficultyConfig": [{"StarRatingStartSeason": each} for each in [easy] + [stars] * 6]}},
            StoryModeBeltBonusConfig={"Multiplier": 1.5, "ActiveDuration": 86400}, PvEBeltBonusConfig={"Multiplier": 1.5, "ActiveDuration": 86400})


# Dialogues ------------------------------------------------------------------------------------------------------------
def lines(speaker, *numbers):
    return [f"k_SAYS_{speaker}_{number}" for number in numbers]


def narration():
    """Who speaks. The texts are in content/texts/Narration.json."""
    folder = TABLES / "20_Narration"
    folder.mkdir(exist_ok=True)
    def put(name, record):
        (folder / f"{name}.txt").write_text(row(record) + "\n")
    said = EARLIER + [line for evening in SAID.values() for each in evening.values() for line in each]
    put("NarrationData", {"m_storyLineDataList": [{"m_storyLineType": 0, "m_characterList": [
        {"m_speakerType": number, "m_messageData": [
            {"m_messageType": message(line), "m_listofMessageList": lines(*line.upper().split())}
            for line in sorted(said, key=message) if line.startswith(speaker)]}
        for speaker, number in SPEAKERS.items()]}]})
    put("SeasonNarrationData", {"m_Stories": [{"m_storyLineType": 0, "m_Details": [{"m_SpeakerType": SPEAKER.RIVAL, "m_Attributes": [
        {"m_Category": CATEGORY[category], "m_Probability": chance, "m_MessageList": lines("RIVAL", *numbers)}
        for category, chance, numbers in (("Season_Intro", 100, (1, 2, 3)), ("Season_Generic", 60, (4, 5, 6, 7)), ("Season_Outro", 100, (8, 9, 10)))]}]}]})
    put("EpisodeNarrationData", {"m_Stories": [{"m_storyLineType": 0, "m_Details": [{"m_SpeakerType": SPEAKER.OPPONENT, "m_Attributes": [
        {"m_FightType": FIGHT[kind], "m_MatchType": MATCH[rules], "m_Probability": 30, "m_MessageList": lines("OPPONENT", *numbers)}
        for kind, rules, numbers in (("FIGHT_1v1", "STANDARD", (1, 2, 3, 4, 5)), ("FIGHT_1v1", "NoDQ", (6, 7, 8)), ("FIGHT_TAG", "STANDARD", (9, 10)))]}]}]})


first_season()
seasons = [["LocalHall_1", "LocalHall_2", "LocalHall_3"], ["OnTheRoad_1", "OnTheRoad_2", "OnTheRoad_3"], ["BigStage_1", "BigStage_2", "BigStage_3"]]
for place, names in enumerate(seasons, 1):
    season(place, names)
story("SeasonList", ["FirstNight", "SecondNight"], *seasons)
tour()
made_seasons()
narration()
