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
    if (!(packed > 0.0) || packed >= mostPoints + 1.0) return std::nullopt;
    // Before the point stand the fight's points, after it thirteen decimals. The first twelve are the other values; the
    // last one is always 1, and only marks the number as a fight's score.
    constexpr double twelvePlaces = 1e12;
    int64_t rest = std::llround((packed - std::floor(packed)) * twelvePlaces);
    const auto last = [&rest](int64_t range) {
        const int64_t number = rest % range;
        rest /= range;
        return static_cast<int>(number);
    };
    FightScore score{.points = std::floor(packed)};
    score.isInFight = last(10) > 0;
    score.attempts = last(10);
    score.isWon = last(10) >= wonStatus;
    score.damage = last(10'000) / 100.0;
    score.node = last(1000);
    score.difficulty = last(10);
    return score;
}
