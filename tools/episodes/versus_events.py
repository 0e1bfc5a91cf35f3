#!/usr/bin/env python3
"""Writes the leagues of versus: events for teams of two and of three, and the season in which all respect counts. Also
writes the costs and rewards of its fights.

    tools/episodes/versus_events.py
"""
from leagues import DAY, WEEK, calendar, cash, contest, gold, prize
from tables import AI, CURRENCY

from game_tables import balance  # noqa: E402


def teams(name, texts, slots, level, begins, lasts=7 * DAY // 2, rules={}, extra={}, **cost):
    """Events of half a week each, in turn or always."""
    points = {50: [cash(150)], 250: [cash(300), prize("HEAL_REVIVE_KIT", 1, "TEAM_HEAL_KIT")], 700: [gold(5), cash(500)],
              1500: [prize("CHAR_LEVELUP_MATERIAL", 3, "TIER_2", "TRANSPERENT"), cash(800)], 3000: [gold(15), cash(1500)]}
    places = {1: [gold(20), cash(2000)], 3: [gold(10), cash(1000)], 10: [cash(600)]}
    return contest(points, places, name, texts, "PVP_EVENT", lasts, every=WEEK, begins=begins, best=2500, subMode="TAG",
                   modeData={"eligibility": {"level": str(level), **rules}, **cost, "res": {"bg": name}}, extra={"tagPlayerCount": str(slots), **extra})


def season():
    """A win brings 80 points at level 6 and 135 at level 45, so three fights a day are enough for three prizes.
    Defenders bring up to three wins each time, which is enough for the fourth. The last prize is for players who fight
    more."""
    points = {200: [cash(300)], 1500: [cash(500), gold(5)], 5000: [cash(1000), prize("CHAR_LEVELUP_MATERIAL", 3, "TIER_2", "TRANSPERENT")],
              12_000: [gold(20), cash(2000)], 30_000: [gold(40), cash(4000)]}
    places = {1: [gold(50), cash(5000)], 5: [gold(25), cash(2500)], 10: [gold(10), cash(1000)]}
    return contest(points, places, "VersusSeason", {
        "English": ("Season of Respect", "Every win in versus counts."),
        "German": ("Saison des Respekts", "Jeder Sieg in Versus zählt."),
        "Arabic": ("موسم الاحترام", "كل فوز في المواجهات محسوب.")}, "PVP_SEASONS", 4 * WEEK, best=40_000)


def cage(minute):
    """Every hour: a quarter of an hour to choose, three rounds, and the results. The next tournament opens a minute
    before the choice in the last one ends."""
    points = {500: [cash(50)], 10_000: [cash(150)], 40_000: [cash(250), prize("VH_TOKEN", 1)], 70_000: [gold(2), cash(350)],
              120_000: [gold(8), prize("CHAR_LEVELUP_MATERIAL", 2, "TIER_2", "TRANSPERENT")]}
    places = {1: [gold(5), cash(500)], 3: [gold(2), cash(250)], 10: [cash(150)]}
    fighters = [f"{man}|STAR_3" for man in ("Titan", "Falcon", "Baker", "Oak", "Polar", "Walrus", "Anvil", "Ray")]
    rounds = {"VexholdTimeSplit": {"Selection": "16", "QuarterFinals": "15", "SemiFinals": "10", "Finals": "10", "Results": "9"},
              "VexholdRetryCosts": {"QuarterFinalsMaxRetry": "3", "SemiFinalsMaxRetry": "2", "FinalsMaxRetry": "2"}}
    return contest(points, places, f"Cage{minute or ''}", {
        "English": ("Cage Tournament", "Eight go in, one comes out. Your wins decide who."),
        "German": ("Käfigturnier", "Acht gehen hinein, einer kommt heraus. Eure Siege entscheiden, wer."),
        "Arabic": ("بطولة القفص", "يدخل ثمانية ويخرج واحد. انتصاراتكم تقرر من هو.")}, "VEXHOLD", 1, begins=minute / 60, best=90_000,
                   modeData={"eligibility": {"level": "8"}}, extra={"superstars": fighters, "rating": "600", **rounds})


calendar("versus", [
    teams("Duos", {
        "English": ("Double Trouble", "Two against two. Wins in a row earn more."),
        "German": ("Doppelter Ärger", "Zwei gegen zwei. Wer in Folge gewinnt, verdient mehr."),
        "Arabic": ("متاعب مزدوجة", "اثنان ضد اثنين. من يفز تباعًا يكسب أكثر.")}, 2, 4, 0),
    teams("Trios", {
        "English": ("Three's a Crowd", "Three against three. Nobody fights alone."),
        "German": ("Dreierpack", "Drei gegen drei. Niemand kämpft allein."),
        "Arabic": ("ثلاثة حشد", "ثلاثة ضد ثلاثة. لا أحد يصارع وحده.")}, 3, 7, 7 * DAY // 2),
    teams("OneStar", {
        "English": ("One Star Is Enough", "Two against two, and nobody with more than one star."),
        "German": ("Ein Stern genügt", "Zwei gegen zwei, und niemand mit mehr als einem Stern."),
        "Arabic": ("نجمة واحدة تكفي", "اثنان ضد اثنين، ولا أحد بأكثر من نجمة.")}, 2, 6, 0, WEEK, {"starRating": ["STAR_1"]}, {"VsRatingThresholds_L": ["15", "20"]}, cost={"curr": "cash", "qty": "250"}),
    season(), *map(cage, (0, 15, 30, 45))])

# By wins in a row: what a win is worth, how much stronger the opponents are, and how well they fight
STREAKS = [(0, 1.0, -0.15, 0.0, "B1_Normal", 15), (3, 1.25, -0.1, 0.05, "B2_Aggro", 30), (6, 1.5, -0.05, 0.1, "B4_Wild", 45), (10, 2.0, 0.0, 0.15, "B2_Aggro", 60)]
STRONG = (0, 2.5, 0.2, 0.3, "B2_Aggro", 70)


def row(wins, factor, least, most, behaviour, difficulty):
    return {"Winsteak": wins, "Multiplier": factor, "MinRange": least, "MaxRange": most, "AIBehaviour": AI[behaviour], "AIDifficulty": difficulty}


# What a defender earns each half an hour, by stars and rating
INCOME = {"1Star": (1, 2), "2Star": (1, 4), "3Star": (2, 6), "4Star": (3, 8), "Hero": (2, 7)}

another = {"ReMatchCostType": CURRENCY.Cash, "ReMatchCostAmount": 10}
waits = {"RankRwdExpiryTimerinMin": 0}  # the prize for the player's rank never expires, as in all other events
tables = {**waits, "MinRating": 200.0, "MaxRating": 7000.0, "TagMultiplerTable": [row(*streak) for streak in STREAKS], "DeathSquadMultiplierTable": [row(*STRONG)],
          "WinStreakThresholds_S": [6, 12], "VsRatingThresholds_L": [15, 30]}
balance("_GameVariables", m_PvP_1v1_Config=another, m_PvP_Tag_Config={**another, **tables}, m_PvP_Tag_Config_3v3={**another, **tables},
        m_PvP_Tag_Config_Sponsored={**another, **waits, "BaseRespectPoints": 100, "TagMultiplerTable": [row(wins, factor, 0.0, 0.0, "B1_Normal", 25) for wins, factor, *_ in STREAKS]},
        # hours before the start; all other notices come during their phase, and the shortest phase has nine minutes
        m_VH_DATA={"SelectionPhaseStartPNTimerHrs": 0.25,
                   **{f"{phase}PNTimerHrs": 0.1 for phase in ("SelectionPhaseEnd", "QuaterFinalPhase", "SemiFinalPhase", "FinalPhase", "ResultPhase")}},
        VersusSquad={"CoinGenerationRateSec": 1800, **{f"Coin{end}{stars}": coins for stars, ends in INCOME.items() for end, coins in zip(("Min", "Max"), ends)}},
        m_PvP_Rivals_Config=another, m_PvPConfig={"CoolDownTimeMin": 60.0, "CoolDownTimeMax": 600.0})
