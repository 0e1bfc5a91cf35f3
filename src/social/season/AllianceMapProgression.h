// The player's way through an event of his alliance that each member crosses by himself: what he wins there counts for
// the season of alliances.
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
    bool m_isThrough = false; // the last win was the map's last
};
