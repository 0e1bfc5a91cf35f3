// Events in which the members of an alliance earn points together.
#pragma once

class EventData;

namespace AllianceEvents {

bool IsAllianceEvent(const EventData& event);
}
