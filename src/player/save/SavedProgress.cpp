#include "player/save/SavedProgress.h"

#include "engine/data/Text.h"

SavedProgress SavedProgress::Of(const Json& save)
{
    const std::vector<std::string> xp = Text::Split(save["Xp_Level"].Text(), "|"); // "650|17|..."
    return {.level = xp.size() > 1 ? Text::ToInt(xp[1]).value_or(0) : 0,
            .wrestlers = static_cast<int>(Text::SplitWithoutEmpty(save["MyCharacters"].Text(), "~").size())};
}

bool SavedProgress::IsMuchLessThan(const SavedProgress& other) const
{
    constexpr int few = 3; // so soon after the beginning nobody misses much
    const auto isHalf = [](int here, int there) { return there > few && here <= there / 2; };
    return isHalf(level, other.level) || isHalf(wrestlers, other.wrestlers);
}
