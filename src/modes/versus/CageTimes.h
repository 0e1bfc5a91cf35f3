// When the phases of a cage tournament begin and end. The game and its servers both go by this.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/data/Json.h"

#include <array>
#include <cstdint>
#include <optional>

NAMED_ENUM(eVexholdPhases, NONE, Selection, QuarterFinals, SemiFinals, Finals, Results)

struct CageTimes
{
    static constexpr int phases = 5, rounds = 3;

    std::array<int64_t, phases> seconds{}; // how long each phase lasts

    /// Reads the times from the "extra" settings of a league. Phases that these don't name last half an hour.
    static CageTimes Read(const Json& extra);
    /// Returns how many seconds after the league's start the phase begins and ends.
    int64_t StartOf(eVexholdPhases phase) const;
    int64_t EndOf(eVexholdPhases phase) const;
};
