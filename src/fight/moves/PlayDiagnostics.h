// Which clips a fighter plays, and who wanted them, for those who look into fights that two devices play differently.
#pragma once

class AnimatorControl;

/// Only in the first steps of a round, and while a rollback wants to know everything.
void NotePlay(const AnimatorControl& control, float blendingTime);
