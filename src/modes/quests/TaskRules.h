// Which happenings a kind of task counts, and how. A kind with criteria of its own is a row of TaskRules.inc.
#pragma once

#include "items/ItemId.h"
#include "roster/kinds/eQuestTaskTypes.h"

#include <optional>

class CharacterDetails;
enum class eCharacterNames : int;
enum class eRarity : int;
struct Happening;
struct TaskDefinition;

/// A character whom a task asks for.
struct TaskCharacter
{
    eCharacterNames Name;
    eRarity Rarity;

    bool operator==(const TaskCharacter&) const = default;
};

struct TaskRules
{
    eQuestTaskTypes type = eQuestTaskTypes::NONE;

    // The place of each criterion among the definition's numbers, counted from 1; 0: this type of task doesn't have it.
    int mode = 0, character = 0, rarity = 0, color = 0, show = 0;
    int finish = 0, difficulty = 0, fightType = 0, matchType = 0;
    int kind = 0;
    int anyKind = -2, noKind = -2; // the two values of the criterion `kind` that mean "any kind" in a task's definition

    bool keepsRest = false; // what the player does beyond the target counts for the next repetition of the task
    /// A condition that a happening must also meet; null: none.
    bool (*fits)(const TaskDefinition& task, const Happening& happening) = nullptr;

    /// Returns the rules for this type of task. Types without a row in TaskRules.inc have no criteria.
    static const TaskRules& Of(eQuestTaskTypes type);
    bool Counts(const TaskDefinition& task, const Happening& happening) const;
    /// Whether the character meets the task's criteria.
    bool FitsCharacter(const TaskDefinition& task, const CharacterDetails& who) const;
    /// Returns the character whom the task asks for; absent if any character, or any number of stars, will do.
    std::optional<TaskCharacter> CharacterOf(const TaskDefinition& task) const;
    /// What the player has to use up or earn; NONE and -1 stand for anything.
    static ItemId ItemOf(const TaskDefinition& task);
};
