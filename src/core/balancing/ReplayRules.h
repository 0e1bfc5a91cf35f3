// How an event changes with each completion of one of its difficulties: its opponents grow stronger, and after some
// time it can't be played any more. Alliance events have their own numbers.
#pragma once

#include <cstddef>

class Fields;

struct ReplayRules
{
    /// Returns the factor for the opponents' strength on the event's map at this difficulty, which the player has
    /// completed `completions` times. Difficulties beyond the last one count as the last one.
    float StrengthOf(size_t difficulty, int completions) const;
    /// Returns the opponents' strength as screens show it, which is the same for all difficulties.
    float ShownStrength(int completions) const;
    /// Returns how often a difficulty can be repeated. Difficulties beyond the last one are like EPIC.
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
    int CompletionStatMin = 0; // completions after which the opponents begin to grow stronger
    int CompletionStatMax = 0; // completions after which the opponents no longer grow stronger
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
    // Returns how far the opponents' strength has grown from its lowest to its highest value, from 0 to 1.
    float ProgressOf(int completions) const;
};
