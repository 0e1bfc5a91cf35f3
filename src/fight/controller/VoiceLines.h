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
/// Says a line that has one recording for all fighters and one for each gender; chance decides between the general one
/// and that for the fighter. The lines of Say have two versions of each recording.
void SayOnce(const ControlsScript& fighter, std::string_view line);
/// Says each line with its own probability.
void SayAny(const ControlsScript& fighter, std::span<const SoundEffect> lines);
/// Says the line with its own probability; returns false if it isn't said. If `about` is given, half of the lines that
/// are said are those for that fighter's gender, the others those for all fighters. Steps that run again after a rewind
/// don't repeat a line.
bool SayPerhaps(const SoundEffect& line, const ControlsScript* about = nullptr);

}
