// What the commentators say to a fighter's deeds. Say and SayOnce draw one of the fight's random numbers, heard or not,
// so that a replay draws the same ones; the others leave those alone.
#pragma once

#include <span>
#include <string_view>

class ControlsScript;
struct SoundEffect;

namespace VoiceLines {

/// Such as "Pin Success": for all fighters or for his gender, in one of two versions.
void Say(const ControlsScript& fighter, std::string_view line);
/// A line that has one version for all fighters, and one for his gender.
void SayOnce(const ControlsScript& fighter, std::string_view line);
/// Each of them may be heard, as likely as it says.
void SayAny(const ControlsScript& fighter, std::span<const SoundEffect> lines);
/// Half of the time about that fighter, where there is one. False where chance is against it; what was heard before
/// these steps ran again isn't said a second time.
bool SayPerhaps(const SoundEffect& line, const ControlsScript* about = nullptr);

}
