// The opponents whom the player meets in versus, and the rewards for beating them.
#include "backend/LeagueSource.h"
#include "fight/episodes/NodeFight.h"
#include "modes/events/EventManager.h"
#include "modes/versus/MadeUpOpponents.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "modes/versus/SquadIncome.h"
#include "modes/versus/StoredOpponents.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "modes/versus/VersusProgression.h"
#include "player/COwnedCharacter.h"
#include "player/OnePlayer.h"
#include "player/profile/SummaryData.h"
#include "roster/StarterRoster.h"
#include "roster/teams/TeamSystem.h"

// Plays out versus against opponents that are made up here or read from another player's summary.
// The fixture loads the game's variables and prepares the teams, and a test then typically gives
// the player some wrestlers, lets VersusMode fill a team and looks at who stands in it. Other
// tests follow the defenders, from the slots of their team through PvPRivalProgressionData to what
// they earn. Time is moved by setting now, not by waiting. The last two tests leave out the
// fixture and drive SquadIncome with times of their own.
class Versus : public OnePlayer
{
protected:
    Versus()
    {
        StarterRoster();
        GameVariables::Instance().Load();
        PlayerData::Current().m_teamSystem->InitializeTeamSystem();
    }
};

/// Players of any strength search for opponents many times, and must nearly always find equal ones.
TEST_F(Versus, FindsSomebodyAsGoodForEverybody)
{
    constexpr int searches = 10'000;
    MadeUpOpponents opponents(1);
    int count = 0, missed = 0;
    // The limit is checked between rounds, so each round goes through the whole roster at each
    // rank, and the count may end above the limit.
    while (count < searches)
        for (const auto& [key, original] : StarterRoster().CharacterDictionary())
            for (int rank = 0; rank <= original->MaxRank(); ++rank) {
                CharacterDetails player(*original);
                const int top = player.m_characterRankList[static_cast<size_t>(rank)].MaxLevel();
                // The count rises with each search, so the levels change from round to round. If 9
                // is the highest level, search 9 takes level 9 and search 10 takes level 0.
                player.InitCharacterDetailsForRankAndLevel(rank, ++count % (top + 1));
                const Opponent opponent = opponents.MakeSingle(nullptr, player);
                ASSERT_EQ(opponent.Team.size(), 1u);
                const CharacterDetails& met = *opponent.Team.front().m_characterDetails;
                EXPECT_EQ(met.m_IsMale, player.m_IsMale);
                // Adds 1 if the ratings differ by more than a tenth of the player's: for a player
                // with 200, an opponent with 221 is a miss, one with 219 isn't.
                missed += std::abs(met.m_CharRating - player.m_CharRating) > 0.1f * player.m_CharRating;
            }
    EXPECT_EQ(missed, 0);
}

/// A rival must always have all defenders. With a single weak one, the fight would bring more gold than its energy
/// costs.
TEST_F(Versus, NobodyIsDefendedByFewerThanWereToCome)
{
    SummaryData summary;
    // Granite has the highest rank, 3, but isn't among the expected defenders. Of the other three,
    // Baker with 2 and Falcon with 1 come before Titan with 0.
    for (const auto& [who, rank] : {std::pair(eCharacterNames::Titan, 0),
                                    {eCharacterNames::Granite, 3},
                                    {eCharacterNames::Falcon, 1},
                                    {eCharacterNames::Baker, 2}}) {
        summary.PlayerTopCharacters.emplace_back().m_eName = who;
        summary.PlayerTopCharacters.back().m_rank = rank;
    }
    // Makes a new opponent for each call, with Titan and Oak in the team, and lets SetDefense()
    // replace them as the summary allows. The summary is captured by reference, so changes made
    // between the calls count.
    const auto defenders = [&] {
        Opponent opponent{.oppUser = std::make_shared<QV_User>()};
        for (const eCharacterNames who : {eCharacterNames::Titan, eCharacterNames::Oak})
            opponent.Team.emplace_back().m_eName = who;
        StoredOpponents::SetDefense(opponent, summary);
        std::vector<eCharacterNames> names;
        for (const OpponentData& member : opponent.Team) names.push_back(member.m_eName);
        return names;
    };
    EXPECT_EQ(defenders(), (std::vector{eCharacterNames::Baker, eCharacterNames::Falcon}))
        << "the opponent's best wrestlers should defend";
    // Chooses Titan, who has the lowest rank. He must come first nevertheless, and the best of the
    // others, Baker, fills the second place.
    summary.PlayerDefenseTeamList = {summary.PlayerTopCharacters.front()};
    EXPECT_EQ(defenders(), (std::vector{eCharacterNames::Titan, eCharacterNames::Baker})) << "one of them chosen";
    // Titan is still chosen, but nobody is left to fill up from. So the second place keeps Oak,
    // who was in the team before.
    summary.PlayerTopCharacters.clear();
    EXPECT_EQ(defenders(), (std::vector{eCharacterNames::Titan, eCharacterNames::Oak}))
        << "the opponent has no other wrestlers";
}

/// A much stronger opponent must not come as an equal, even if their device claims that they are as strong as the
/// player.
TEST_F(Versus, NobodyMeetsAGiantAsAnEqual)
{
    CharacterDetails player(*StarterRoster().GetCharacterByCharacterName(eCharacterNames::Titan)), best(player);
    player.InitCharacterDetailsForRankAndLevel(1, 0);
    best.InitCharacterDetailsForMaxRankAndLevel();
    CharacterDataSummary liar(player);
    liar.m_OverDriveLevel = 1'000'000;
    liar.m_rank = liar.m_level = 1000;
    SummaryData summary;
    summary.PlayerTopCharacters = {liar};
    Opponent opponent = MadeUpOpponents(1).MakeSingle(std::make_shared<QV_User>(), player);
    // Emptied so that whoever is in the team afterwards has been put there by SetSingle().
    opponent.Team.clear();
    StoredOpponents::SetSingle(opponent, summary, player);
    EXPECT_TRUE(opponent.Team.empty());
    // The same call with honest figures must succeed. This shows that the claims were the reason
    // for the empty team above.
    summary.PlayerTopCharacters = {CharacterDataSummary(player)};
    StoredOpponents::SetSingle(opponent, summary, player);
    ASSERT_EQ(opponent.Team.size(), 1u);

    // SetDefense() isn't given the player, so it can't compare the two. Here the limit is on the
    // health instead: at most three times that of Titan at the highest rank and level.
    StoredOpponents::SetDefense(opponent, {.PlayerDefenseTeamList = {liar}});
    EXPECT_LE(opponent.Team.front().m_health, 3 * best.m_Health) << "with all the overdrive that there is";
}

/// Defenders may have a bonus for their place, as this game's table gives it. Their player's device says who stands
/// there.
TEST_F(Versus, GivesDefendersTheBonusOfThePlaceAndNoMore)
{
    const CharacterDetails& titan = *StarterRoster().GetCharacterByCharacterName(eCharacterNames::Titan);
    CharacterDataSummary liar(titan);
    // Sends the same wrestler with the same claimed bonus either as a defender or as a single
    // opponent, and returns their health as the measure of strength. An empty team gives 0,
    // because front() needs a member.
    const auto strength = [&](float bonus, bool isDefender) {
        liar.m_classBonusMultiplier = bonus;
        Opponent opponent{.oppUser = std::make_shared<QV_User>()};
        if (isDefender)
            StoredOpponents::SetDefense(opponent, {.PlayerDefenseTeamList = {liar}});
        else
            StoredOpponents::SetSingle(opponent, {.PlayerTopCharacters = {liar}}, titan);
        return opponent.Team.empty() ? 0 : opponent.Team.front().m_health;
    };
    const int usual = strength(0.0f, false);
    EXPECT_EQ(strength(0.0f, true), usual);
    EXPECT_EQ(strength(1.0f, false), usual);
    // The device claims a bonus of 1.0, but a tenth is granted: a usual health of 1000 may become
    // 1100. The tolerance of 1 is for rounding to whole numbers.
    EXPECT_NEAR(strength(1.0f, true), 1.1 * usual, 1.0);

    SummaryData crowd;
    crowd.PlayerDefenseTeamList.assign(100'000, CharacterDataSummary(titan));
    Opponent opponent{.oppUser = std::make_shared<QV_User>()};
    // Takes the way of a summary that is packed and read again. Five of the 100,000 claimed
    // defenders may be left at its end.
    StoredOpponents::SetDefense(opponent, SummaryData::Load(crowd.Pack()));
    EXPECT_EQ(opponent.Team.size(), 5u);
}

// Equal ratings pay 100. The player's rating comes first: 70 points more for the opponent add 50,
// and 70 points less take 50 away.
TEST_F(Versus, PaysMoreForBetterOpponents)
{
    EXPECT_EQ(VersusProgression::RespectFor(100.0f, 100.0f), 100);
    EXPECT_EQ(VersusProgression::RespectFor(100.0f, 170.0f), 150);
    EXPECT_EQ(VersusProgression::RespectFor(170.0f, 100.0f), 50);
}

TEST_F(Versus, RaisesTheStakesWithEveryStreakOfATeam)
{
    EventData event;
    const TagEvent rules(event);
    EXPECT_EQ(rules.Slots, 2);
    EXPECT_EQ(rules.RespectFor(200.0f, 0, false), 50);
    EXPECT_EQ(rules.RespectFor(200.0f, 5, false), 62) << "the highest step that is reached counts";
    EXPECT_EQ(rules.RespectFor(7000.0f, 10, false), 300);
    EXPECT_EQ(rules.RespectFor(200.0f, 0, true), 125);
    // The event's own values come as strings, even the numbers. The list of thresholds and the
    // list of opponents belong together: with the threshold 2, one win still gives the first
    // entry, B1_Normal with 10, and two wins give the second, with 40.
    event.extra = *Json::Parse(R"({"tagPlayerCount": "3", "findCostType": "Gold", "findCostAmt": "5",
        "WinStreakThresholds_S": ["2"], "AIConfig": ["B1_Normal|10", "B2_Aggro|40"]})");
    const TagEvent own(event);
    EXPECT_EQ(own.Slots, 3);
    EXPECT_EQ(own.FindCost, (Currency{eCurrency::Gold, 5.0f}));
    EXPECT_EQ(own.GetAIData(1, false).difficulty, 10);
    EXPECT_EQ(own.GetAIData(2, false).difficulty, 40);
    EXPECT_EQ(own.GetAIData(2, true).difficulty, 70) << "the strong ones fight as they always do";
}

/// After many wins in a row, opponents become stronger, but only as strong as the wrestlers whom the event admits.
TEST_F(Versus, NoStreakAsksForMoreThanAnEventAdmits)
{
    now = 1'704'100'000; // in the first week of the calendar of events
    auto& source = game.Make<LeagueSource>();
    source.calendar.Load();
    auto& events = game.Make<EventManager>(source);
    events.Update(now);
    int count = 0;
    for (const auto& event : events.All()) {
        if (event->mode != eGameMode::PVP_EVENT) continue;
        const TagEvent rules(*event);
        // One wrestler is enough for an event to pass: at the highest rank and level, the event
        // must admit them, and even a streak of 1000 must not call for the stronger opponents.
        const auto isEnough = [&](const auto& entry) {
            CharacterDetails best(*entry.second);
            best.InitCharacterDetailsForMaxRankAndLevel();
            return rules.Mode.GetEligible(best) && !rules.ShouldDeathSquadTrigger(1000, {&best});
        };
        EXPECT_TRUE(std::ranges::any_of(StarterRoster().CharacterDictionary(), isEnough)) << event->league->name;
        ++count;
    }
    EXPECT_GE(count, 3);
}

TEST_F(Versus, SponsorsWantAllTeamsAlike)
{
    EventData event;
    event.mode = eGameMode::PVP_EVENT;
    event.m_bSponsored = true;
    const TagEvent rules(event);
    EXPECT_EQ(rules.RespectFor(200.0f, 0, false), rules.RespectFor(9000.0f, 0, false));
    EXPECT_EQ(rules.RespectFor(200.0f, 10, false), 200);
    std::vector<CharacterDetails> team;
    for (const auto& [key, original] : StarterRoster().CharacterDictionary())
        if (team.size() < 2 && original->m_characterRarity == eRarity::STAR_3) team.emplace_back(*original);
    ASSERT_EQ(team.size(), 2u);
    // Different ranks and levels, so that an opponent who matches one wrestler can't stand in for
    // the other.
    team[0].InitCharacterDetailsForRankAndLevel(1, 3);
    team[1].InitCharacterDetailsForRankAndLevel(2, 0);
    const Opponent opponent = MadeUpOpponents(1).MakeTeam(nullptr, {&team[0], &team[1]}, rules, {.m_Winsteak = 12});
    ASSERT_EQ(opponent.Team.size(), 2u);
    for (const CharacterDetails& member : team)
        EXPECT_TRUE(std::ranges::any_of(opponent.Team, [&](const OpponentData& met) {
            const CharacterDetails& details = *met.m_characterDetails;
            return details.m_IsMale == member.m_IsMale && details.m_characterRarity == member.m_characterRarity &&
                   details.m_currentRank == member.m_currentRank && details.m_currentLevel == member.m_currentLevel &&
                   std::abs(details.m_CharRating - member.m_CharRating) <= 1.0f;
        })) << member.m_name;
    for (const OpponentData& met : opponent.Team)
        EXPECT_EQ(met.m_aiDifficulty, 0) << "the opponent should fight as well as the player does by then";
}

/// The game must know whether there are enough wrestlers for a match. Otherwise, a player could pay for it without
/// having a team.
TEST_F(Versus, TellsWhetherEnoughMenOrWomenAreFree)
{
    Player().m_teamSystem->InitializeTeamSystem();
    Player().AddedCharactersToOwnedList(eCharacterNames::Falcon, eRarity::STAR_3, 1, "");
    for (const auto who : {eCharacterNames::Titan, eCharacterNames::Juniper})
        Player().AddedCharactersToOwnedList(who, eRarity::STAR_1, 1, "");
    // Three wrestlers are owned, but Juniper can't join the two men, Falcon and Titan. So a team
    // of two is possible and a team of three isn't.
    EXPECT_TRUE(VersusMode::HasTeamFor(2, {}));
    EXPECT_FALSE(VersusMode::HasTeamFor(3, {})) << "men and women don't mix";
    const auto titan = Player().GetOwnedCharacter(eCharacterNames::Titan, eRarity::STAR_1);
    titan->SetPVPCoolDownTimer(1, now, 1.0f);
    titan->UpdateCoolDownTimer();
    EXPECT_FALSE(VersusMode::HasTeamFor(2, {})) << "Titan rests, so too few wrestlers are free";
    EXPECT_EQ(VersusMode::WhoRests(2), "") << "Titan wasn't asked for, and shouldn't be named";
    // From now on, Titan belongs to the team that the player used last, so WhoRests() has a reason
    // to name him.
    VersusMode::RememberTeam({titan->m_character->Info(), SquadInfo{eCharacterNames::Falcon, eRarity::STAR_3}});
    EXPECT_THAT(VersusMode::WhoRests(2), testing::StartsWith("Titan ("));
    Player().AddedCharactersToOwnedList(eCharacterNames::Thunder, eRarity::STAR_1, 1, "");
    EXPECT_TRUE(VersusMode::HasTeamFor(2, {}));
    Team& team = Player().m_teamSystem->GetTeam(eVersusMode::TAG);
    VersusMode{.ModeSlots = 2}.FillTeam(team);
    EXPECT_EQ(team.GetNonEmptySlotCount(), 2) << "two women, however good the one man is";
    // Goes through both women, so one of them must come first although the other may be stronger.
    // Strength alone couldn't pass both rounds.
    for (const CharacterDetails* woman : team.GetCharacterListForTeam()) {
        const SquadInfo last = woman->Info();
        VersusMode::RememberTeam({last});
        Team& alone = Player().m_teamSystem->m_pvpRivalTeam;
        alone.Reset();
        VersusMode{.ModeSlots = 1}.FillTeam(alone);
        EXPECT_EQ(alone.GetCharacterForSlot(0)->Info(), last)
            << "the wrestler whom the player has brought last should come first";
    }
}

/// The player has chosen a team for an event with other rules, and gone back. Wrestlers whom this event doesn't admit
/// must leave the team.
TEST_F(Versus, AWrestlerWhomAnEventRefusesLeavesTheTeam)
{
    using enum eCharacterNames;
    Player().m_teamSystem->InitializeTeamSystem();
    for (const auto& [who, stars] : {std::pair(Falcon, eRarity::STAR_3), {Granite, eRarity::STAR_3}})
        Player().AddedCharactersToOwnedList(who, stars, 1, "");
    for (const auto who : {Titan, Thunder, Oak}) Player().AddedCharactersToOwnedList(who, eRarity::STAR_1, 1, "");
    Team& team = Player().m_teamSystem->GetTeam(eVersusMode::TAG);
    VersusMode{.ModeSlots = 2}.FillTeam(team);
    const auto event = std::make_shared<EventData>();
    ModeData& rules = event->modeData;
    rules.entry.rarityList = {eRarity::STAR_1};
    VersusMode{.ModeEvent = event, .ModeSlots = 2}.FillTeam(team);
    // The places of those who had to leave must be filled again, not left empty.
    EXPECT_EQ(team.GetNonEmptySlotCount(), 2);
    std::vector<SquadInfo> light;
    for (const CharacterDetails* who : team.GetCharacterListForTeam()) {
        EXPECT_TRUE(rules.GetEligible(*who)) << who->m_name;
        light.push_back(who->Info());
    }
    // Remembers the light team together with the rules that forced it on the player. Without
    // regard to these rules, the next call of FillTeam() could bring the light team again.
    VersusMode::RememberTeam(light, &rules);
    VersusMode::Current().SelectMode(eVersusMode::TAG, std::make_shared<EventData>(), 2);
    VersusMode{.ModeSlots = 2}.FillTeam(team);
    EXPECT_TRUE(team.IsCharacterInTeam(Falcon, eRarity::STAR_3, false))
        << "the player's best wrestler should come again after the event that refused this one";
}

/// The team builder leaves out the wrestlers who are fighting against a rival, but only until the rival is beaten.
TEST_F(Versus, AWrestlerWhoHasBeatenARivalIsFreeForOthers)
{
    using enum eCharacterNames;
    TeamSystem& teams = *Player().m_teamSystem;
    teams.InitializeTeamSystem();
    for (const auto who : {Titan, Oak, Falcon}) Player().AddedCharactersToOwnedList(who, eRarity::STAR_1, 1, "");
    const auto oak = Player().GetOwnedCharacter(Oak, eRarity::STAR_1)->m_character;
    // Both cases in one loop: first the rival is beaten and Oak is free, then the fight is still
    // open and he isn't.
    for (const bool isOver : {true, false}) {
        teams.m_pvpRivalTeam.SetCharacterForSlot(oak, 0);
        teams.m_pvpRivalTeam.m_bTeamEditOptionEnabled = isOver;
        // The player owns three men. If Oak is bound, Titan and Falcon are left.
        const int places = isOver ? 3 : 2;
        Team& team = teams.GetTeam(eVersusMode::TAG);
        team.ResetAllPlayerSelections();
        VersusMode{.ModeSlots = places}.FillTeam(team);
        teams.ResetPvPCharacters(eGameMode::PVP_EVENT, places);
        EXPECT_EQ(team.GetNonEmptySlotCount(), places) << isOver;
        EXPECT_EQ(team.IsCharacterInTeam(Oak, eRarity::STAR_1, false), isOver);
    }
}

/// A team has two men, and one of them has since become a defender. The other one must not take both places.
TEST_F(Versus, NobodyStandsInATeamTwice)
{
    using enum eCharacterNames;
    TeamSystem& teams = *Player().m_teamSystem;
    teams.InitializeTeamSystem();
    Player().m_XpLevels.m_CurrentXpLevel = 20;
    for (const auto who : {Titan, Oak}) Player().AddedCharactersToOwnedList(who, eRarity::STAR_1, 1, "");
    Team& team = teams.GetTeam(eVersusMode::TAG);
    VersusMode{.ModeSlots = 2}.FillTeam(team);
    const SquadInfo first = team.GetCharacterForSlot(0)->Info();
    teams.m_pvpRivalDefenseTeam.SetCharacterForSlot(Player().FindCharacter(first.Key()), 0);
    teams.ResetPvPCharacters(eGameMode::PVP_EVENT, 2);
    // The man who is left would fit both slots, so this must fill one and leave the other empty.
    VersusMode{.ModeSlots = 2}.FillTeam(team);
    EXPECT_EQ(team.GetNonEmptySlotCount(), 1);
}

/// After two wins in a row, and only then, a trained agent takes the place of the usual computer opponent.
TEST_F(Versus, LetsAgentsPlayAgainstAPlayerWhoKeepsWinning)
{
    RemoteSwitches::Get().PvP_1v1MLConfig = "<2>18;0.38;1.58;38;07;17;07;8;";
    PvPStatsData& stats = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData;
    const VersusMode mode{.Mode = eVersusMode::SINGLE};
    NodeFight fight;
    // At the start of a round, the number of wins so far equals wins, because the win is added at
    // the end. So the list is empty with 0 and 1, and has one entry with 2.
    for (int wins = 0; wins < 3; ++wins) {
        mode.AddVersusSwitches(fight);
        const std::vector<SwitchObject>& switches = fight.m_mlSwitchObject.SwitchList;
        ASSERT_EQ(switches.size(), wins < 2 ? 0u : 1u);
        if (wins == 2) EXPECT_EQ(switches[0].SelectAI, eAI_Type::BalancedML);
        stats.AddWin(mode.Mode, 0);
    }
    stats.AddLoss(mode.Mode);
    // The same fight still has the agent from the last round. So after a loss, it isn't enough to
    // add nothing: the list must be emptied.
    mode.AddVersusSwitches(fight);
    EXPECT_TRUE(fight.m_mlSwitchObject.SwitchList.empty());
}

/// A rival must be shown by the name that others read. The servers' own name for a player who has signed in through a
/// social network is a number.
TEST_F(Versus, CallsARivalByTheShownName)
{
    const auto holly = std::make_shared<QV_User>();
    holly->userName = "10158012345";
    holly->name = "Holly";
    PvPRivalProgressionData& rivals = game.Make<PvPRivalProgressionData>();
    rivals.SetRival(MadeUpOpponents(1).MakeDefense(holly));
    // A second object reads what the first has packed, so the shown name must also survive saving
    // and loading.
    PvPRivalProgressionData kept;
    EXPECT_TRUE(kept.Load(rivals.Pack()));
    EXPECT_EQ(kept.GetRivalName(), "Holly");
}

/// A wrestler was hurt in the story, and is about to fight there again. A look at the defenders must not heal them.
TEST_F(Versus, NobodyIsHealedByALookAtTheDefence)
{
    Player().m_XpLevels.m_CurrentXpLevel = 8;
    Player().m_teamSystem->InitializeTeamSystem();
    Player().AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
    const auto titan = Player().GetOwnedCharacter(eCharacterNames::Titan, eRarity::STAR_1)->m_character;
    // Both teams get the same wrestler object, so healing him for one would show in the other.
    Player().m_teamSystem->m_pvpRivalDefenseTeam.SetCharacterForSlot(titan, 0);
    Team& story = Player().m_teamSystem->m_pveStoryTeam;
    story.SetCharacterForSlot(titan, 0);
    // With a health of 1000, this leaves 250, a factor of 0.25. The ASSERT makes sure that he is
    // really hurt before the test goes on.
    story.SetHealthForSlot(0.25f * titan->m_Health, 0);
    ASSERT_FLOAT_EQ(story.GetCharacterForSlot(0)->m_CurrentHealthFactor, 0.25f);
    // builds the summary, as each save for a server does
    EXPECT_EQ(SummaryData::Of(Player()).PlayerDefenseTeamList.size(), 1u);
    EXPECT_FLOAT_EQ(titan->m_CurrentHealthFactor, 0.25f);
    // computes what the defenders have earned, as the game does regularly
    game.Make<PvPRivalProgressionData>().Income();
    EXPECT_FLOAT_EQ(titan->m_CurrentHealthFactor, 0.25f);
}

/// If the player has chosen no defenders, the game proposes some. They can't attack, so the best men must stay free.
TEST_F(Versus, ProposesDefendersAndKeepsTheBestForAttacks)
{
    using enum eCharacterNames;
    Player().m_XpLevels.m_CurrentXpLevel = 14;
    Player().m_teamSystem->InitializeTeamSystem();
    PvPRivalProgressionData& rivals = game.Make<PvPRivalProgressionData>();
    Team& defense = Player().m_teamSystem->m_pvpRivalDefenseTeam;
    const auto defenders = [&] {
        std::vector<eCharacterNames> names;
        for (const CharacterSlot& slot : rivals.Defense())
            if (slot.m_characterRef) names.push_back(slot.m_characterRef->m_eNames);
        return names;
    };
    Player().AddedCharactersToOwnedList(Titan, eRarity::STAR_3, 1, "");
    Player().AddedCharactersToOwnedList(Juniper, eRarity::STAR_1, 1, "");
    EXPECT_FALSE(rivals.UseProposedDefense()) << "the only man would be missing in attacks";
    Player().AddedCharactersToOwnedList(Baker, eRarity::STAR_3, 1, "");
    Player().AddedCharactersToOwnedList(Falcon, eRarity::STAR_1, 1, "");
    Player().AddedCharactersToOwnedList(Oak, eRarity::STAR_1, 1, "");
    Player().AddedCharactersToOwnedList(Titan, eRarity::STAR_1, 1, "");    // who is there already, with more stars
    // The slots' classes are fixed by hand, since the expected order depends on them: Falcon
    // belongs in slot 1, which leaves slot 0 to Oak.
    defense.m_characterSlots[1].m_SlotColor = eCharacterColors::HIGHFLYER; // Falcon's class
    defense.m_characterSlots[0].m_SlotColor = defense.m_characterSlots[2].m_SlotColor = eCharacterColors::BRAWLER;
    // Titan and Baker, the men with three stars, stay free for attacks, and Titan's one-star
    // version isn't proposed either. So one of the three slots stays empty.
    EXPECT_EQ(defenders(), (std::vector{Oak, Falcon}));
    EXPECT_EQ(defense.GetNonEmptySlotCount(), 0) << "until the player agrees";
    EXPECT_TRUE(rivals.UseProposedDefense());
    EXPECT_EQ(defense.GetNonEmptySlotCount(), 2);
    EXPECT_EQ(rivals.Income().State(), SquadIncome::eState::ACTIVE);
}

/// Defenders with five stars earn nothing, but what other defenders have earned before must stay.
TEST_F(Versus, KeepsWhatFormerDefendersHaveEarned)
{
    Player().m_wallet.Initialize();
    Player().m_XpLevels.m_CurrentXpLevel = 8;
    Player().m_teamSystem->InitializeTeamSystem();
    PvPRivalProgressionData& rivals = game.Make<PvPRivalProgressionData>();
    Team& defense = Player().m_teamSystem->m_pvpRivalDefenseTeam;
    // Replaces the whole defence with one Titan of the given stars. OnDefenseChanged() comes last,
    // because it must find the new team in the slots.
    const auto defend = [&](eRarity stars) {
        Player().AddedCharactersToOwnedList(eCharacterNames::Titan, stars, 1, "");
        defense.ResetCharacters();
        defense.SetCharacterForSlot(Player().GetOwnedCharacter(eCharacterNames::Titan, stars)->m_character, 0);
        rivals.OnDefenseChanged();
    };
    defend(eRarity::STAR_1);
    // Longer than the five hours for which defenders earn, so the income is complete.
    now += 6 * 3600;
    defend(eRarity::STAR_5);
    // Titan with five stars is in place now, but the income of his one-star version still waits.
    // Once it is claimed, nothing new starts, and the state is NONE.
    EXPECT_EQ(rivals.Income().State(), SquadIncome::eState::CLAIM);
    EXPECT_GT(rivals.ClaimIncome(), 0);
    EXPECT_EQ(rivals.Income().State(), SquadIncome::eState::NONE);
}

/// Even the best defenders must earn less than a player who fights.
TEST_F(Versus, FiveDefendersBringNoMoreThanAFewWins)
{
    Player().m_wallet.Initialize();
    Player().m_XpLevels.m_CurrentXpLevel = 45;
    Player().m_teamSystem->InitializeTeamSystem();
    PvPRivalProgressionData& rivals = game.Make<PvPRivalProgressionData>();
    Team& defense = Player().m_teamSystem->m_pvpRivalDefenseTeam;
    int slot = 0;
    for (const auto& [key, original] : StarterRoster().CharacterDictionary()) {
        if (original->m_characterRarity != eRarity::STAR_3 || !original->m_IsMale || slot == 5) continue;
        Player().AddedCharactersToOwnedList(original->m_eNames, eRarity::STAR_3, 1, "");
        const auto best = Player().GetOwnedCharacter(original->m_eNames, eRarity::STAR_3)->m_character;
        best->InitCharacterDetailsForMaxRankAndLevel();
        defense.SetCharacterForSlot(best, slot++);
    }
    ASSERT_EQ(slot, 5);
    rivals.OnDefenseChanged();
    now += 6 * 3600;
    // Equal ratings pay 100 for a win, so the five must earn from 101 to 300.
    const int win = VersusProgression::RespectFor(100.0f, 100.0f), earned = rivals.ClaimIncome();
    EXPECT_GT(earned, win);
    EXPECT_LE(earned, 3 * win);
}

TEST(SquadIncomeTest, PaysFiveHoursForFiveHoursAway)
{
    GameVariables::Instance().Load();
    constexpr int64_t hour = 3600, begin = 1'000'000'000;
    SquadIncome watched;
    EXPECT_EQ(watched.State(), SquadIncome::eState::NONE);
    watched.Intiate(begin, 2.0);
    SquadIncome away;
    // The second object starts from the packed state of the first, so both have the same
    // beginning.
    ASSERT_TRUE(away.Load(watched.Pack()));
    // Half an hour, 1800 seconds, isn't a multiple of 7, so a payment can come due between two
    // updates. Nothing may be lost or paid twice by that.
    for (int64_t second = 0; second <= 6 * hour; second += 7) watched.Update(begin + second, 2.0);
    away.Update(begin + 5 * hour - 1, 2.0);
    EXPECT_EQ(away.State(), SquadIncome::eState::ACTIVE);
    // Far beyond the five hours. The surplus must not add anything: 5 hours with 2 payments of 2
    // make 20, as for the object that was updated all the time.
    away.Update(begin + 1000 * hour, 2.0);
    EXPECT_EQ(away.State(), SquadIncome::eState::CLAIM) << "then it waits";
    EXPECT_EQ(away.TotalIncome(), 5 * 2 * 2) << "each half an hour";
    EXPECT_EQ(watched.TotalIncome(), away.TotalIncome());
}

TEST(SquadIncomeTest, NobodyWaitsForAClockThatWasAhead)
{
    GameVariables::Instance().Load();
    constexpr int64_t hour = 3600, now = 1'000'000'000;
    SquadIncome income;
    income.Intiate(now + 1000 * hour, 2.0);
    // The clock is right again and lies before the beginning. The five hours must count from this
    // update, or the income would be complete only after 1005 hours.
    income.Update(now, 2.0);
    income.Update(now + 5 * hour, 2.0);
    EXPECT_EQ(income.State(), SquadIncome::eState::CLAIM);
    EXPECT_EQ(income.TotalIncome(), 5 * 2 * 2);
}
