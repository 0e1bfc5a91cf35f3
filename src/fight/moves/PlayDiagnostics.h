// Records which clips a fighter plays and which code started them, for finding differences between two devices.
#pragma once

class AnimatorControl;

/// Only in the first steps of a round, and while a rollback wants to know everything.
void NotePlay(const AnimatorControl& control, float blendingTime);
