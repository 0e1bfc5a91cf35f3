/*
 * Makes up players whose whole data follow from a number and a level. MakeCharacters builds their
 * characters, from which AddPlayer derives the public profile, the summary for opponents and the
 * scores, and DefendersOf the defenders for a war. AddOpponents uses this for a fixed set of
 * single opponents.
 */
#include "backend/ScoreNames.h"
#include "backend/UserNames.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "modes/versus/MadeUpOpponents.h"
#include "player/COwnedCharacter.h"
#include "player/profile/PlayerProfileData.h"
#include "player/profile/SummaryData.h"
#include "player/save/ServerSave.h"
#include "server/GameServers.h"
#include "server/starters/Starters.h"
#include "social/war/ActiveMemberInfo.h"

#include <cmath>

using Characters = std::vector<std::shared_ptr<CharacterDetails>>;

/// Makes all characters of a made-up player, the best first; half of them are women.
static Characters MakeCharacters(int number, int level)
{
    // roughly the rating of a player's best character at this level
    const double best = 90.0 * std::pow(1.1, level - 1);
    // The number is the seed. AddPlayer and DefendersOf make the characters separately, so both
    // need the same number and level for a player if the defenders are to match the profile.
    MadeUpOpponents opponents(static_cast<uint64_t>(number));
    Characters characters;
    CharMasterCollection::Names taken;
    for (int i = 0; i < 6 + level; ++i) {
        // Ratings fall evenly from the best towards 30 percent of it. At level 10 there are 16
        // characters, and the last has 1 - 0.7 * 15 / 16, about 34 percent.
        const double part = 1.0 - 0.7 * i / (6 + level);
        auto character = opponents.MakeCharacter(static_cast<float>(best * part), i % 2 == 0, taken);
        // The list can thus be shorter than 6 + level, or empty, and callers have to go by its
        // size.
        if (!character) break;
        taken.push_back(character->m_IsActualChar);
        characters.push_back(std::move(character));
    }
    return characters;
}

/// Makes the summary that other players' games read before a match against the made-up player. Three men are the
/// defenders.
static SummaryData SummaryOf(const Characters& characters, int number, int level)
{
    SummaryData summary;
    for (const auto& character : characters) {
        summary.PlayerTopCharacters.emplace_back(*character);
        constexpr size_t defenders = 3;
        // As the best come first, these are the strongest men; with fewer than three men, the team
        // stays smaller.
        if (character->m_IsMale && summary.PlayerDefenseTeamList.size() < defenders)
            summary.PlayerDefenseTeamList.emplace_back(*character);
    }
    // One match in every three is lost, and the number decides which. Level 10 gives 20 wins and
    // 10 losses, in line with the level * 2 wins in ProfileOf.
    for (int i = 0; i < level * 3; ++i)
        i % 3 == number % 3 ? summary.Versus.AddLoss(eVersusMode::SINGLE)
                            : summary.Versus.AddWin(eVersusMode::SINGLE, 100);
    return summary;
}

/// Makes the made-up player's public profile.
static PlayerProfileData ProfileOf(const Characters& characters, int level)
{
    PlayerProfileData profile;
    profile.PlayerLevel = level;
    profile.TotalVersusFightsWon = profile.TotalVersus1V1FightsWon = level * 2;
    profile.TotalNumberOfHeroes = static_cast<int>(characters.size());
    for (const auto& character : characters) {
        const CharacterDataSummary known(*character);
        // Counts all characters, not just the top ones. AddPlayer also stores this sum as the
        // player's rating score.
        profile.TotalBaseHeroRating += std::lround(known.m_rating);
        if (profile.TopCharacters.size() < PlayerProfileData::NUM_TOP_CHARACTERS)
            profile.TopCharacters.push_back(
                std::make_shared<COwnedCharacter>(known.m_eName, known.m_eRarityType, character));
    }
    return profile;
}

std::string Starters::DefendersOf(const std::string& userName, int number, int level, const std::vector<int>& nodes)
{
    const Characters characters = MakeCharacters(number, level);
    ActiveMemberInfo member(userName);
    // Each character defends one node, the best taking the first. Nodes beyond the number of
    // characters get no defender.
    for (size_t i = 0; i < std::min(nodes.size(), characters.size()); ++i) {
        member.m_ListOfDefendingCharacters.push_back({CharacterDataSummary(*characters[i])});
        member.m_ListOfDefendingCharacters.back().m_NodeID = nodes[i];
    }
    return member.Pack();
}

void Starters::AddPlayer(GameServers& servers, const std::string& userName, const std::string& name, int number,
                         int level)
{
    // Keeps a player who is already there, so repeated calls neither duplicate players nor reset
    // their scores.
    if (!servers.Player(userName).IsNull()) return;
    const Characters characters = MakeCharacters(number, level);
    const PlayerProfileData profile = ProfileOf(characters, level);
    const Json attributes = Json::Members{
        {"username", userName}, {"display_name", "FirstName"}, {"first_name", name}, {"extras", profile.Pack()}};
    servers.AddPlayer(
        {.attributes = attributes,
         .scores =
             Json::Members{{"level", level}, {"xp", level * 1000}, {ScoreNames::rating, profile.TotalBaseHeroRating}},
         .save = ToJson(ServerSave::Pack(Json::Object(), SummaryOf(characters, number, level).Pack())),
         .isMadeUp = true});
}

void Starters::AddOpponents(GameServers& servers)
{
    constexpr int count = 20, highestLevel = 30;
    for (int i = 0; i < count; ++i) {
        const std::string userName = Text::Format(UserNames::botName, i);
        // Spreads the levels evenly from 1 to 30. The product comes before the integer division: i
        // = 10 gives 1 + 290 / 19 = 16, and i = 19 gives exactly 30.
        AddPlayer(servers, userName, UserNames::NameOfBot(userName), i, 1 + i * (highestLevel - 1) / (count - 1));
    }
}
