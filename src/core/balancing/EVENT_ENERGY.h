// How energy changes in some event matches: both sides lose it over time, and the weaker the opponent, the more (or the
// less) of it a hit earns.
#pragma once

#include <cmath>
#include <string>

class Fields;

struct EVENT_ENERGY
{
    struct Range
    {
        // the value while the opponent has full health (`fresh`), and once the opponent has none (`beaten`)
        float fresh = 0.0f;
        float beaten = 0.0f;

        float At(float opponentsHealth) const { return std::lerp(beaten, fresh, opponentsHealth); }
    };
    struct Side
    {
        Range fillRate{-0.6f, -0.3f}; // energy that this side gains per second; below 0, it loses some
        float fillRateFinishHim = 0.35f;
        // Factors for the energy that fighters get from hits and blocks, compared with a standard match.
        Range onHit{1.25f, 2.0f};
        Range gotHit;
        Range onBlock{1.25f, 2.0f};
    };

    Side player;
    Side opponent{.fillRateFinishHim = 0.3f, .onHit = {0.75f, 1.0f}, .gotHit = {-1.5f, -1.0f}, .onBlock = {0.5f, 1.0f}};
    float taunt = 0.5f;

    /// Lists the members for reading them from the file. There, each name begins with `match`, which stands for a kind
    /// of event match, such as "energyMobrix".
    void Describe(Fields& f, const std::string& match);
};
