/*
 * Notes who started an animation in the first frames of a round, with the call stack, for matches
 * that want deep notes.
 */
#include "fight/moves/PlayDiagnostics.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "engine/base/program/CallStack.h"
#include "engine/data/Text.h"
#include "fight/moves/AnimatorControl.h"

void LogPlay(const AnimatorControl& control, float blendingTime)
{
    constexpr int notedFrames = 12;
    int frame = DeterminismMode::FixedFrame - DeterminismMode::RoundBeganAt;
    // The limit is inclusive: if the round began at frame 100, plays up to frame 112 are noted.
    // The match is asked first, so it must exist whenever this is called.
    if (!DeterminismMode::Match->WantsDeepNotes() || DeterminismMode::RoundBeganAt < 0 || frame > notedFrames) return;
    // Puts the stack on one line, so that each play stays a single note.
    std::string stack = Text::Replace(Text::Replace(CallStack(), "\r", ""), "\n", " <- ");
    DeterminismMode::NoteFromLockstep("rollbackPlayDiag",
                                      Text::Format("R+{0} resim={1} {2} from={3} blend={4} stack={5}", frame,
                                                   DeterminismMode::IsResimulating() ? 1 : 0, control.Name(),
                                                   control.currentAnimationData ? control.GetCurrentClipName() : "-",
                                                   blendingTime, stack));
}
