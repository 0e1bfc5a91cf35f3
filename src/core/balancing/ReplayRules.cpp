/*
 * Turns the number of times a difficulty was completed into the strength of its opponents.
 * ProgressOf maps the completions to a part from 0 to 1, and StrengthOf and ShownStrength use that
 * part to blend between a lowest and a highest value. MostReplays is a plain lookup that doesn't
 * depend on completions.
 */
#include "core/balancing/ReplayRules.h"

#include "engine/base/Fields.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

float ReplayRules::ProgressOf(int completions) const
{
    const int from = CompletionStatMin, to = CompletionStatMax;
    // Equal bounds, as in the defaults, would divide by zero below. Progress then stays 0, so
    // strength stays at its minimum however often the player wins.
    if (from == to) return 0.0f;
    // The casts keep the division from truncating to whole numbers. With bounds 2 and 6, 5
    // completions give 3 / 4 = 0.75; 1 completion gives -0.25, which is clamped to 0.
    return std::clamp(static_cast<float>(completions - from) / static_cast<float>(to - from), 0.0f, 1.0f);
}

float ReplayRules::StrengthOf(size_t difficulty, int completions) const
{
    // The order is the difficulty's index, from 0 for Easy to 6 for Undisputed, and must match the
    // order in MostReplays.
    const std::pair<float, float> ranges[] = {{EasyStatMin, EasyStatMax},
                                              {MediumStatMin, MediumStatMax},
                                              {HardStatMin, HardStatMax},
                                              {InsaneStatMin, InsaneStatMax},
                                              {EpicStatMin, EpicStatMax},
                                              {LegendaryStatMin, LegendaryStatMax},
                                              {UndisputedStatMin, UndisputedStatMax}};
    const auto [weakest, strongest] = ranges[std::min(difficulty, std::size(ranges) - 1)];
    return std::lerp(weakest, strongest, ProgressOf(completions));
}

float ReplayRules::ShownStrength(int completions) const
{
    return std::lerp(DiffDisplayMin, DiffDisplayMax, ProgressOf(completions));
}

int ReplayRules::MostReplays(size_t difficulty) const
{
    const int most[] = {EasyReplayMax, MediumReplayMax,    HardReplayMax,      InsaneReplayMax,
                        EpicReplayMax, LegendaryReplayMax, UndisputedReplayMax};
    // Unlike StrengthOf, this doesn't clamp to the last entry: index 6 gives UndisputedReplayMax,
    // but 7 gives EpicReplayMax.
    return difficulty < std::size(most) ? most[difficulty] : EpicReplayMax;
}

void ReplayRules::Describe(Fields& f)
{
    MEMBERS(f, EasyStatMin, EasyStatMax, MediumStatMin, MediumStatMax, HardStatMin, HardStatMax, InsaneStatMin,
            InsaneStatMax, EpicStatMin, EpicStatMax, LegendaryStatMin, LegendaryStatMax, UndisputedStatMin,
            UndisputedStatMax, CompletionStatMin, CompletionStatMax, DiffDisplayMin, DiffDisplayMax);
    MEMBERS(f, EasyReplayMax, MediumReplayMax, HardReplayMax, InsaneReplayMax, EpicReplayMax, LegendaryReplayMax,
            UndisputedReplayMax);
}
