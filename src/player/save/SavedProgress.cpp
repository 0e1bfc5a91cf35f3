#include "player/save/SavedProgress.h"

bool SavedProgress::IsMuchLessThan(const SavedProgress& other) const
{
    const auto isHalf = [](double here, double there, double few) { return there > few && here <= there / 2.0; };
    constexpr double few = 3.0, fewOfMoney = 1000.0; // so soon after the beginning nobody misses much
    return isHalf(level, other.level, few) || isHalf(wrestlers, other.wrestlers, few) ||
           isHalf(earned, other.earned, fewOfMoney);
}
