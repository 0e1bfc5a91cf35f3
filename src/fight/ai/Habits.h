// What the computer opponent remembers of the other side's charges and specials. The fewer kinds there are among them,
// the better it foresees the next one; a kind that hasn't come for a while still surprises it.
#pragma once

#include "fight/kinds/eMoveType.h"

#include <vector>

class Habits
{
public:
    /// Remembers a charge or special that the other side has begun.
    void Remember(eMoveType attack);
    /// How well the other side's latest attack could be foreseen from its earlier ones, from 0 to 1.
    float Strength() const;

private:
    std::vector<eMoveType> m_attacks; // the other side's last charges and specials, the latest at the end
};
