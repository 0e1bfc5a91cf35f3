// Records which clips a fighter plays and which code started them, for finding out why two linked devices compute
// different fights.
#pragma once

class AnimatorControl;

/// Logs the clip that begins, with the call stack. Does so only in the first steps of a round, and only if the match
/// between two devices asks for detailed notes.
void LogPlay(const AnimatorControl& control, float blendingTime);
