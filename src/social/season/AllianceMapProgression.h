// The player's progress through an event of the alliance that each member crosses alone. What the player wins there
// counts for the season of alliances.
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
