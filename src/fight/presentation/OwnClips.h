// The clips with which the picture shows what the fight plays alike for everybody.
#pragma once

#include <memory>
#include <string>
#include <vector>

class Clip;
class ControlsScript;

/// The clips in this folder of content/animations: the fighter's own, followed by those of the fighter's class.
std::vector<std::shared_ptr<Clip>> OwnClips(const std::string& folder, const ControlsScript& fighter);
