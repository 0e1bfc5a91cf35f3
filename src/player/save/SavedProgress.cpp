#include "player/save/SavedProgress.h"

bool SavedProgress::IsMuchLessThan(const SavedProgress& other) const
{
    const auto isHalf = [](double here, double there, double few) { return there > few && here <= there / 2.0; };
    // below these values, a save is so young that losing it does little harm
    constexpr double few = 3.0, fewOfMoney = 1000.0;
    return isHalf(level, other.level, few) || isHalf(wrestlers, other.wrestlers, few) ||
           isHalf(earned, other.earned, fewOfMoney);
}
