// Where a member stands in the fights of an event that his alliance plays together, and what he tells the others of it.
// At rest: all of it.
#pragma once

#include <string>

struct FightProgression
{
    static constexpr const char *SetActivateTag = "<<Set>>:", *FightActivateTag = "<<Fight>>:",
                                *SaveDataTag = "<<SaveData>>:", *DirectSaveDataTag = "<<DirectSaveData>>:";

    int fight = 0; // that comes next, from 0 on
    int fightMax = 0;
    int fightLoss = 0, fightLossMax = 1;

    bool IsFinished() const { return fightMax > 0 && fight >= fightMax; }
    bool IsFailed() const { return fightLoss >= fightLossMax; }
};
