// Something that the player has done, as tasks and achievements count it. QuestCallbackManager tells of each.
#pragma once

#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"
#include "fight/kinds/eQTEType.h"
#include "game/kinds/eGameMode.h"
#include "items/ItemId.h"
#include "items/kinds/eDifficulty.h"
#include "modes/quests/eQuestTaskTypes.h"

#include <array>

class CharacterDetails;
class EventData;

struct Happening
{
    eQuestTaskTypes type = eQuestTaskTypes::NONE; // of the tasks that count it
    double amount = 1.0;
    const CharacterDetails* who = nullptr; // his fighter; of FIGHT_WIN_AGAINST_OPP, the one whom he has beaten

    eGameMode mode = eGameMode::NONE;
    const EventData* event = nullptr;          // in which it happened; null outside events
    eDifficulty difficulty = eDifficulty::MAX; // of that event
    eFightType fightType = eFightType::NONE;
    eMatchType matchType = eMatchType::NONE;
    eQTEType finish = eQTEType::NONE;

    int kind = 0; // of special, action, loot case, overdrive or section
    /// A special that turned the opponent's round; a win after a loss; an item that was earned, not used; a place that
    /// his alliance has reached.
    bool flag = false;
    ItemId item;
    std::array<int, 3> place{};   // in the story: which one, its season, the episode
    int64_t rank = 0, ranked = 0; // his place in an event that is over, and among how many
};
