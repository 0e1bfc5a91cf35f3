// A league as the backend describes it, before the game makes a QV_League of it. The packaged calendar is written in the
// same way:
//
//     {"id": "...", "name": "...", "start": 1700000000, "end": 1700086400, "remaining": 3600,
//      "configs": {"leaderboards": [{...}], "custom": [{...}], "platform": [{...}]}}
#pragma once

#include "engine/data/Json.h"

#include <optional>

struct VXLeague
{
    static constexpr double notBegun = -2.0, over = -1.0; // remaining times that stand for more than a number

    std::string id, name, description;
    int64_t startTimeStamp = 0, endTimeStamp = 0; // in seconds since 1970
    double remaining = over;                      // in seconds; also where the backend doesn't say it
    Json configs;                                 // lists of objects, by what they are about

    /// Absent for what is no league.
    static std::optional<VXLeague> Read(const Json& json);
};
