// Events whose points members of an alliance earn together.
#pragma once

#include "engine/base/Event.h"

class EventData;

namespace AllianceEvents {

bool IsOne(const EventData& event);
/// The player has pressed news of them.
[[clang::no_destroy]] inline constinit Event<> OnShowEvent;

}
