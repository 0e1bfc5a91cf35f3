// The player's progress through an event of the alliance in which each member plays alone, on a map of their own. What
// the player wins there counts for the season of alliances.
#pragma once

#include "modes/events/PvEProgressionData.h"

class AllianceMapProgression : public PvEProgressionData
{
public:
    using PvEProgressionData::PvEProgressionData;

    float GetOpponentMultiplier(int difficulty) const override;
    MatchOutcome HandleWin() override;

protected:
    void FinishDifficulty(MapPayments& payments) override;

private:
    bool m_isThrough = false; // whether the last won fight was the last one on the map
};
