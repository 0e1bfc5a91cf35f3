// The commentators' lines about a fighter's actions. Say and SayOnce draw one of the fight's random numbers even if
// nothing is heard, so that a replay draws the same ones. The other functions don't use the fight's random numbers.
#pragma once

#include <span>
#include <string_view>

class ControlsScript;
struct SoundEffect;

namespace VoiceLines {

/// Says a line such as "Pin Success": one for all fighters or one for the fighter's gender, in one of two versions.
void Say(const ControlsScript& fighter, std::string_view line);
/// Says a line that was recorded in one version for all fighters, and in one for each gender.
void SayOnce(const ControlsScript& fighter, std::string_view line);
/// Says each line with its own probability.
void SayAny(const ControlsScript& fighter, std::span<const SoundEffect> lines);
/// Says the line with its probability; half of the time a line about that fighter, if there is one. False if nothing is
/// said. Steps that run again after a rewind don't repeat a line.
bool SayPerhaps(const SoundEffect& line, const ControlsScript* about = nullptr);

}
