// Something that the player has done, for tasks and achievements to count. The code that notices it reports it, in any
// folder:
//
//     Happening::OnDone({.type = eQuestTaskTypes::JOIN_ALLIANCE});
//
// QuestCallbackManager reports what happens in fights, and events to which other code listens as well, such as
// promotions.
#pragma once

#include "engine/base/Event.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"
#include "fight/kinds/eQTEType.h"
#include "game/kinds/eGameMode.h"
#include "items/ItemId.h"
#include "items/kinds/eDifficulty.h"
#include "roster/kinds/eQuestTaskTypes.h"

#include <array>

class CharacterDetails;
class EventData;

struct Happening
{
    [[clang::no_destroy]] static inline constinit Event<const Happening&> OnDone;

    eQuestTaskTypes type = eQuestTaskTypes::NONE; // type of the tasks for which this counts
    double amount = 1.0;
    const CharacterDetails* who = nullptr; // the player's fighter; for FIGHT_WIN_AGAINST_OPP, the beaten opponent

    eGameMode mode = eGameMode::NONE;
    const EventData* event = nullptr;          // the event in which it happened; null outside events
    eDifficulty difficulty = eDifficulty::MAX; // difficulty at which the player plays the event
    eFightType fightType = eFightType::NONE;
    eMatchType matchType = eMatchType::NONE;
    eQTEType finish = eQTEType::NONE;

    // what exactly it was, as a number: which kind of special, action, loot case or overdrive, or which part of the
    // menu the player has visited
    int kind = 0;
    /// The meaning depends on `type`. True if the special was an answer that has reversed the opponent's special, if
    /// the win followed a loss, if the item was earned (not used), or if the player's alliance reached the place.
    bool flag = false;
    ItemId item;
    std::array<int, 3> place{};   // in the story: indices of the story, the season and the episode
    int64_t rank = 0, ranked = 0; // the player's place in an event that is over, and the number of places
};
