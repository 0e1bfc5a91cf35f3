// Builds what the analytics service receives: the sender, and the events with their ids, times and sessions.
#pragma once

#include "services/analytics/pipeline/EventStore.h"

struct QVAEventData;

namespace BatchBuilder {

/// Converts an event to the text that waits on the device until the event is sent.
std::string SerializeEvent(const QVAEventData& event);

struct Body
{
    std::string json;
    size_t included = 0; // number of events in the batch; those that can't be read are logged and left out
};
Body Build(const std::vector<EventRecord>& events, const std::string& topic);

}
