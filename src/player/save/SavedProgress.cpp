#include "player/save/SavedProgress.h"

#include "engine/data/Text.h"

SavedProgress SavedProgress::Of(const Json& save)
{
    const std::vector<std::string> xp = Text::Split(save["Xp_Level"].Text(), "|"); // "650|17|..."
    const std::vector<std::string> money = Text::Split(save["Wallet"].Text(), "|");
    const auto number = [](const std::vector<std::string>& fields, size_t place) {
        return place < fields.size() ? Text::ToDouble(fields[place]).value_or(0.0) : 0.0;
    };
    constexpr size_t level = 1, goldEarned = 4,
                     cashEarned = 6; // behind four balances stands what was earned and spent of each
    return {.level = static_cast<int>(number(xp, level)),
            .wrestlers = static_cast<int>(Text::SplitWithoutEmpty(save["MyCharacters"].Text(), "~").size()),
            .gold = number(money, 0),
            .earned = number(money, goldEarned) + number(money, cashEarned)};
}

bool SavedProgress::IsMuchLessThan(const SavedProgress& other) const
{
    const auto isHalf = [](double here, double there, double few) { return there > few && here <= there / 2.0; };
    constexpr double few = 3.0, fewOfMoney = 1000.0; // so soon after the beginning nobody misses much
    return isHalf(level, other.level, few) || isHalf(wrestlers, other.wrestlers, few) ||
           isHalf(earned, other.earned, fewOfMoney);
}
