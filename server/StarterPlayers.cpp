/*
 * Fills the servers with made-up players whose levels are spread evenly from 1 to 30. A player's
 * number determines his user name and level, and seeds the choice of his characters, which are
 * packed into his save with his versus results. Players whom the server already has are skipped,
 * so this can be called again.
 */
#include "server/StarterPlayers.h"

#include "backend/UserNames.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "fight/FightTypes.h"
#include "modes/versus/MadeUpOpponents.h"
#include "player/SummaryData.h"
#include "player/save/ServerSave.h"
#include "server/GameServers.h"

#include <cmath>

namespace {

constexpr int count = 20, highestLevel = 30;

/// Everybody whom he has, the best first: half of them women. Three of the men defend him.
SummaryData MakeTeams(int number, int level)
{
    // Grows by a tenth with each level: 90 at level 1, about 1428 at level 30.
    const double best = 90.0 * std::pow(1.1, level - 1); // about what players have by then
    MadeUpOpponents opponents(static_cast<uint64_t>(number));
    SummaryData summary;
    CharMasterCollection::Names taken;
    for (int i = 0; i < 6 + level; ++i) {
        // Falls evenly from 1 towards 0.3, so the last of the 7 characters at level 1 gets 0.4 of
        // the best.
        const double part = 1.0 - 0.7 * i / (6 + level);
        const auto character = opponents.MakeCharacter(static_cast<float>(best * part), i % 2 == 0, taken);
        if (!character) break;
        taken.push_back(character->m_IsActualChar);
        summary.PlayerTopCharacters.emplace_back(*character);
        constexpr size_t defenders = 3;
        if (character->m_IsMale && summary.PlayerDefenseTeamList.size() < defenders)
            summary.PlayerDefenseTeamList.emplace_back(*character);
    }
    // Exactly a third are losses: 10 of 30 at level 10.
    for (int i = 0; i < level * 3; ++i)
        i % 3 == number % 3 ? summary.Versus.AddLoss(eVersusMode::SINGLE)
                            : summary.Versus.AddWin(eVersusMode::SINGLE, 100);
    return summary;
}

}

void StarterPlayers::AddTo(GameServers& server)
{
    RegisterFightTypes(); // characters have abilities
    GameVariables::Instance().Load();
    for (int i = 0; i < count; ++i) {
        const std::string userName = Text::Format(UserNames::botName, i);
        if (!server.Player(userName).IsNull()) continue;
        // Multiplies before the whole-number division, so the last player reaches exactly 30;
        // number 10 gets 1 + 290 / 19 = 16.
        const int level = 1 + i * (highestLevel - 1) / (count - 1);
        Json attributes = Json::Members{{"username", userName}, {"display_name", "FirstName"}};
        attributes.Set("first_name", UserNames::NameOfBot(userName));
        server.AddPlayer({.attributes = attributes,
                          .scores = Json::Members{{"level", level}, {"xp", level * 1000}},
                          .save = ToJson(ServerSave::Pack(Json::Object(), MakeTeams(i, level).Pack())),
                          .isMadeUp = true});
    }
}
