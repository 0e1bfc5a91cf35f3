// Records which clips a fighter plays and which code started them, for finding differences between two devices.
#pragma once

class AnimatorControl;

/// Logs only the first steps of a round, or everything while a rollback is being analysed.
void NotePlay(const AnimatorControl& control, float blendingTime);
