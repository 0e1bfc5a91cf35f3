// How an event changes each time that the player has come through one of its difficulties: its opponents grow, and at
// some time he can't play it any more. Events of alliances have numbers of their own.
#pragma once

#include <cstddef>

class Fields;

struct ReplayRules
{
    /// How strong opponents are, compared with what their map says, once he has come through that difficulty so often.
    /// Those beyond the last one are like it.
    float StrengthOf(size_t difficulty, int completions) const;
    /// The same of any of them, as he reads it.
    float ShownStrength(int completions) const;
    /// How often it can be repeated. Those beyond the last one are like EPIC.
    int MostReplays(size_t difficulty) const;

    void Describe(Fields& f);

    float EasyStatMin = 1.0f;
    float EasyStatMax = 1.0f;
    float MediumStatMin = 1.0f;
    float MediumStatMax = 1.0f;
    float HardStatMin = 1.0f;
    float HardStatMax = 1.0f;
    float InsaneStatMin = 1.0f;
    float InsaneStatMax = 1.0f;
    float EpicStatMin = 1.0f;
    float EpicStatMax = 1.0f;
    float LegendaryStatMin = 1.0f;
    float LegendaryStatMax = 1.0f;
    float UndisputedStatMin = 1.0f;
    float UndisputedStatMax = 1.0f;
    int CompletionStatMin = 0; // so often, and they begin to grow
    int CompletionStatMax = 0; // and have their full strength
    float DiffDisplayMin = 0.0f;
    float DiffDisplayMax = 0.0f;
    int EasyReplayMax = 0;
    int MediumReplayMax = 0;
    int HardReplayMax = 0;
    int InsaneReplayMax = 0;
    int EpicReplayMax = 0;
    int LegendaryReplayMax = 0;
    int UndisputedReplayMax = 0;

private:
    float PartOf(int completions) const; // from 0 to 1, of all that they grow
};
