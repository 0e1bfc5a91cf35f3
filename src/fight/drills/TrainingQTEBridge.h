// A drill asks for a quick-time event, and hears how it went.
#pragma once

#include "engine/base/Event.h"

namespace TrainingQTEBridge {

[[clang::no_destroy]] inline constinit Event<> OnQTETriggerRequested;
[[clang::no_destroy]] inline constinit Event<bool> OnQTEResult;

}
