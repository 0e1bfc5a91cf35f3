#include "social/war/FightScore.h"

#include "engine/base/Math.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <cmath>

static constexpr int wonStatus = 3, lostStatus = 2;

double FightScore::Pack() const
{
    const int hundredths = damage < 100.0 ? static_cast<int>(std::max(damage, 0.0) * 100.0) : 9999;
    const std::string text =
        Text::Format("{0}.0{1}{2:000}{3:0000}{4}{5}{6}1", static_cast<int>(std::clamp(points, 0.0, mostPoints)),
                     std::clamp(difficulty, 0, 9), std::clamp(node, 0, 999), hundredths, isWon ? wonStatus : lostStatus,
                     std::clamp(attempts, 0, 9), isInFight ? 1 : 0);
    return Text::ToDouble(text).value_or(0.0);
}

std::optional<FightScore> FightScore::Read(double packed)
{
    constexpr int digits = 12;
    if (!(packed > 0.0) || packed >= mostPoints + 1.0) return std::nullopt;
    const std::string text = Text::Format("{0:0.000000000000}", packed);
    const size_t point = text.find('.');
    if (text.size() != point + digits + 1) return std::nullopt;
    const auto number = [&](size_t from, size_t count) {
        return Text::ToInt(text.substr(point + 2 + from, count)).value_or(0);
    };
    return FightScore{.points = std::floor(packed),
                      .difficulty = number(0, 1),
                      .node = number(1, 3),
                      .damage = number(4, 4) / 100.0,
                      .isWon = number(8, 1) >= wonStatus,
                      .attempts = number(9, 1),
                      .isInFight = number(10, 1) > 0};
}
