// The drills that the player has finished on this device.
#pragma once

#include <string>

namespace TrainingProgressStore {

bool IsCompleted(const std::string& id);
void MarkCompleted(const std::string& id);

}
