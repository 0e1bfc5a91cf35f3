/*
 * Names the fields of a drill and its parts for Fields, and derives from them whether the drill is
 * open, whether it needs a partner, and which name it shows.
 */
#include "player/drills/ScenarioDef.h"

#include "engine/base/Fields.h"
#include "player/PlayerData.h"
#include "player/drills/UILoc.h"

#include <algorithm>

void ConstraintSet::Describe(Fields& f)
{
    MEMBERS(f, allowHitReceived, requireSpecificMove, allowedMoveNames, targetCount, targetStreak);
}

void AssistConfig::Describe(Fields& f) { MEMBERS(f, showMoveDisplay, showReversalIndicator, showOpponentFlash); }

void ScenarioDef::Describe(Fields& f)
{
    MEMBERS(f, id, name, nameKey, unlockTitleKey, objective, objectiveKey, opponentProfile, defaultDifficulty,
            constraints, feedbackMap, successCondition, timeLimit, recommendedNext, assistDefaults);
    MEMBERS(f, overridePlayerCharacter, overrideOpponentCharacter, overridePlayerPartner, overrideOpponentPartner,
            playerCharacterRarity, opponentCharacterRarity, overrideArena, objectives, scriptedAttackCadence,
            playerStartHealthPercent, unlockLevel);
}

bool ScenarioDef::IsUnlocked() const
{
    // A level below 1 decides at once, so open drills don't ask for a player. With an unlockLevel
    // of 5, level 4 is refused and level 5 is enough.
    return unlockLevel < 1 || (PlayerData::Exists() && PlayerData::Level() >= unlockLevel);
}

bool ScenarioDef::IsTagMatch() const
{
    // One objective of this type is enough, wherever it stands in the list.
    return std::ranges::count(objectives, ObjectiveType::TagSuccess, &ObjectiveDef::type) > 0;
}

std::string ScenarioDef::GetName() const { return UILoc::Get(nameKey, name); }
