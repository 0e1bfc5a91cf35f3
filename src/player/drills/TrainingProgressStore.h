// Which drills the player has come through on this device.
#pragma once

#include <string>

namespace TrainingProgressStore {

bool IsCompleted(const std::string& id);
void MarkCompleted(const std::string& id);

}
