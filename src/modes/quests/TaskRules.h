// Which happenings a kind of task counts, and how. A new kind is a row of TaskRules.cpp.
#pragma once

#include "items/ItemId.h"
#include "modes/quests/eQuestTaskTypes.h"

#include <optional>

class CharacterDetails;
enum class eCharacterNames : int;
enum class eRarity : int;
struct Happening;
struct TaskDefinition;

/// Somebody whom a task asks for.
struct TaskCharacter
{
    eCharacterNames Name;
    eRarity Rarity;

    bool operator==(const TaskCharacter&) const = default;
};

struct TaskRules
{
    eQuestTaskTypes type = eQuestTaskTypes::NONE;

    // Which of the definition's numbers, counted from 1, is that criterion; 0: it isn't asked for.
    int mode = 0, character = 0, rarity = 0, color = 0, show = 0;
    int finish = 0, difficulty = 0, fightType = 0, matchType = 0;
    int kind = 0;
    int anyKind = -2, noKind = -2; // these values of it stand for every kind

    bool keepsRest = false; // what is beyond the target counts for the next time
    /// What else has to be true.
    bool (*fits)(const TaskDefinition& task, const Happening& happening) = nullptr;

    /// Null for what nothing counts.
    static const TaskRules* Of(eQuestTaskTypes type);
    bool Counts(const TaskDefinition& task, const Happening& happening) const;
    /// Whether he is whom it asks for.
    bool FitsCharacter(const TaskDefinition& task, const CharacterDetails& who) const;
    /// With whom the player has to do it. Absent where that may be anybody, or with any stars.
    std::optional<TaskCharacter> CharacterOf(const TaskDefinition& task) const;
    /// What the player has to use up or to earn: NONE and -1 where anything will do.
    static ItemId ItemOf(const TaskDefinition& task);
};
