// Asks the analytics service once in each run whether it wants events of this version of the game, and how.
#pragma once

#include "engine/scene/Routine.h"

#include <string>

struct QVAnalyticsConfig;

namespace QVARemoteConfigService {

struct Answer
{
    bool isEnabled = true; // where nobody answers, too
    std::string qvaUrl;    // where events go from now on; empty: as before
    int bulkQvaEventCap = 0;
};
Routine Fetch(std::shared_ptr<Answer> answer);
/// What the service sends back. Whatever makes no sense changes nothing.
Answer Read(const std::string& text);
void Apply(const Answer& answer, QVAnalyticsConfig& config);

}
