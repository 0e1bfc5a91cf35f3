// Asks the analytics service once after each start of the program whether it wants events of this version of the game,
// and how.
#pragma once

#include "engine/scene/Routine.h"

#include <string>

struct QVAnalyticsConfig;

namespace QVARemoteConfigService {

struct Answer
{
    bool isEnabled = true; // whether the service wants events; also true if it doesn't answer
    std::string qvaUrl;    // the new address for events; empty: the old one is still valid
    int bulkQvaEventCap = 0;
};
Routine Fetch(std::shared_ptr<Answer> answer);
/// Reads the service's answer. Invalid parts change nothing.
Answer Read(const std::string& text);
void Apply(const Answer& answer, QVAnalyticsConfig& config);

}
