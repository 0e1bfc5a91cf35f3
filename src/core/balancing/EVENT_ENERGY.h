// How energy comes and goes in a kind of event match: both sides lose it by themselves, and hits bring more or less of
// it the weaker their opponent is.
#pragma once

#include <cmath>
#include <string>

class Fields;

struct EVENT_ENERGY
{
    struct Range
    {
        float fresh = 0.0f; // against an opponent with all of his health
        float beaten = 0.0f;

        float At(float opponentsHealth) const { return std::lerp(beaten, fresh, opponentsHealth); }
    };
    struct Side
    {
        Range fillRate{-0.6f, -0.3f}; // in a second
        float fillRateFinishHim = 0.35f;
        // Of what a standard match gives.
        Range onHit{1.25f, 2.0f};
        Range gotHit;
        Range onBlock{1.25f, 2.0f};
    };

    Side player;
    Side opponent{.fillRateFinishHim = 0.3f, .onHit = {0.75f, 1.0f}, .gotHit = {-1.5f, -1.0f}, .onBlock = {0.5f, 1.0f}};
    float taunt = 0.5f;

    /// Its values have the match's name before their own.
    void Describe(Fields& f, const std::string& match);
};
