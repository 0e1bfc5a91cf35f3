/*
 * Saves a picture of each captured frame and describes both fighters in a line with the same
 * number, so that pose and values can be compared. The constructor writes the header to the notes
 * file, which decides whether the burst is open. Capture then collects the lines in memory only,
 * and SaveNotes writes the whole text.
 */
#include "fight/replay/FrameBurst.h"

#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/anim/Animator.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/replay/FightInRuns.h"

#include <fmt/format.h>

namespace {

std::string DescribeClip(const ControlsScript& fighter)
{
    const AnimatorControl* control = fighter.myMoveSetScript ? fighter.myMoveSetScript->animatorControl.Get() : nullptr;
    // Three dashes stand for clip, time and speed, so the columns after them keep their places.
    if (!control || !control->currentAnimationData) return "- - -";
    return fmt::format("{} {:.3f} {:.2f}", control->GetCurrentClipName(), control->GetCurrentClipTime(),
                       control->GetSpeed());
}

std::string DescribeState(ControlsScript& fighter)
{
    const Animator* animator = AnimatorOf(&fighter);
    if (!animator) return "noanim -";
    // Also two columns, but distinct from "noanim -": here an animator exists and has no state to
    // show.
    if (!animator->IsActive() || animator->LayerCount() == 0) return "00000000 0.000";
    const Animator::StateInfo state = animator->CurrentState();
    // The cast prints a negative value as eight plain digits: -1 becomes ffffffff.
    return fmt::format("{:08x} {:.3f}", static_cast<uint32_t>(state.state.value), state.time);
}

std::string Describe(const Ref<ControlsScript>& fighter)
{
    return fighter ? DescribeClip(*fighter) + " " + DescribeState(*fighter) : "null";
}

std::string DescribeInFull(const Ref<ControlsScript>& fighter)
{
    if (!fighter) return "null";
    std::string scaleX = "-", localX = "-";
    if (const SceneObject* model = fighter->character.Get()) {
        scaleX = fmt::format("{:.2f}", model->LocalScale().x);
        localX = fmt::format("{:.3f}", model->LocalPosition().x);
    }
    // Spaces separate the columns, so a move called "Low Kick" is written as "Low_Kick".
    const std::string move = fighter->currentMove ? Text::Replace(fighter->currentMove->moveName, " ", "_") : "-";
    // The order must match the header in the constructor.
    return fmt::format("{} {} {} {:.3f} {} {:d} charLocalX={} shake={:d} stun={:.3f}", Describe(fighter),
                       fighter->m_mirror, scaleX, fighter->Object().Position().x, move, fighter->isBlocking, localX,
                       fighter->shaking.shakeCharacter, fighter->stun.stunTime);
}

}

FrameBurst::FrameBurst(std::string folder)
    : m_folder(std::move(folder)),
      m_notes("# idx rel F | p1: clip secondsPlayed speed animState animNorm mirror scaleX posX move block charLocalX "
              "shake stun | p2: clip secondsPlayed speed animState animNorm\n")
{
    // A folder that fails the first test is never written to, since the second is then skipped.
    m_isOpen = Files::IsInside(m_folder) && Files::Write(PathOf("frames.txt"), m_notes);
}

std::string FrameBurst::PathOf(const std::string& fileName) const
{
    return DeterminismArming::PathFor(m_folder + "/" + fileName);
}

void FrameBurst::Capture()
{
    const int frame = DeterminismMode::FixedFrame;
    // Before the round begins, the frame's own number is used.
    const int rel = DeterminismMode::RoundBeganAt < 0 ? frame : DeterminismMode::SinceRoundBegan();
    // The count keeps names distinct if a step comes again after a rewind. Step 10 with count 3
    // gives "r00010_003.png".
    if (Window::CanDraw()) (void)Window::SavePicture(PathOf(fmt::format("r{:05}_{:03}.png", rel, m_count)));
    // The count goes up only here, after the picture was named, so both share one number.
    m_notes += fmt::format("{} {} {} | {} | {}\n", m_count++, rel, frame, DescribeInFull(KRN::p1ControlsScript),
                           Describe(KRN::p2ControlsScript));
}

void FrameBurst::SaveNotes() const
{
    if (m_isOpen) (void)Files::Write(PathOf("frames.txt"), m_notes);
}
