/*
 * Converts the player's wishes into button masks and masks back into wishes. AddDecision enters a
 * decision as taps and holds into the local input. In each step, DoFixedUpdate takes the player's
 * mask from the buffer or, if it isn't known yet, from a prediction, and Apply compares it with
 * the previous mask in `m_down` to find presses and releases. The fight is changed through Hands
 * alone, for either player.
 */
#include "localmp/lockstep/LocalMpLockstepInputController.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/Hands.h"
#include "localmp/diagnosis/LocalMpFightLog.h"
#include "localmp/lockstep/LocalMpLockstepBuffer.h"
#include "localmp/lockstep/LocalMpLockstepLocalInput.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpRollback.h"

namespace {

using LocalMpLockstepActions::WalkLeft;
using LocalMpLockstepActions::WalkRight;
using Wish = Hands::Wish;

// A button's place in this list is its bit in the mask, so both devices need the same order of
// names. Each name must exist in eButton, because the result is dereferenced.
const std::vector<eButton>& Buttons()
{
    static const auto& buttons = *new std::vector<eButton>([] {
        std::vector<eButton> buttons;
        for (const char* name : LocalMpLockstepActions::Names) buttons.push_back(*EnumFrom<eButton>(name));
        return buttons;
    }());
    return buttons;
}

constexpr bool Has(unsigned mask, int action) { return (mask >> action & 1) != 0; }

void Hold(LocalMpLockstepLocalInput& input, int action, bool isHeld)
{
    isHeld ? input.Press(action) : input.Release(action);
}

void Tap(LocalMpLockstepLocalInput& input, eButton button)
{
    LocalMpFightLog::Input("tap", button);
    input.Tap(LocalMpLockstepInputController::ActionIndexOf(button));
}

void HoldButton(LocalMpLockstepLocalInput& input, eButton button, bool isHeld)
{
    LocalMpFightLog::Input(isHeld ? "press" : "release", button);
    Hold(input, LocalMpLockstepInputController::ActionIndexOf(button), isHeld);
}

void EnterWish(Wish wish, int what, LocalMpLockstepLocalInput& input)
{
    using enum eButton;
    switch (wish) {
    case Wish::Press:
        // A charge lasts until EndCharge, so it is held; other buttons that arrive as a press are
        // tapped.
        if (what == static_cast<int>(CHARGE)) return HoldButton(input, CHARGE, true);
        return Tap(input, static_cast<eButton>(what));
    case Wish::EndCharge:
        return HoldButton(input, CHARGE, false);
    case Wish::SwipeRight:
        return Tap(input, what == 0 ? RIGHT_SWIPE : RIGHT_SWIPE_FAR);
    case Wish::Block:
        return HoldButton(input, BLOCK, what != 0);
    // Sets both directions each time: going from -1 to 1 also releases left, and 0 releases both.
    case Wish::Walk:
        Hold(input, WalkLeft, what < 0);
        return Hold(input, WalkRight, what > 0);
    default:
        break; // ignored, since partners and managers don't take part in matches between two devices
    }
}

}

int LocalMpLockstepInputController::ActionIndexOf(eButton button)
{
    const auto found = std::ranges::find(Buttons(), button);
    return found == Buttons().end() ? -1 : static_cast<int>(found - Buttons().begin());
}

uint16_t LocalMpLockstepInputController::HeldBits()
{
    static const auto bits = static_cast<uint16_t>(
        1 << ActionIndexOf(eButton::BLOCK) | 1 << ActionIndexOf(eButton::CHARGE) | 1 << WalkLeft | 1 << WalkRight);
    return bits;
}

void LocalMpLockstepInputController::AddDecision(const Decision& decision, LocalMpLockstepLocalInput& input)
{
    if (decision.Kind == static_cast<int>(Decisions::Kind::Wish))
        EnterWish(static_cast<Wish>(decision.A), decision.B, input);
    else if (decision.Kind == static_cast<int>(Decisions::Kind::Button))
        EnterWish(Wish::Press, decision.A, input);
}

// --- In a step

uint16_t LocalMpLockstepInputController::UseMask(const LocalMpLockstepBuffer& buffer, int frame)
{
    // If there is neither a known nor a predicted mask, the step counts as missing, except after
    // the round's end or when it is run again.
    uint16_t mask = 0;
    const std::optional<uint16_t> known = buffer.TryGet(m_player, frame);
    if (known)
        mask = *known;
    else if (!LocalMpRollback::TryPredict(buffer, m_player, frame, mask))
        MissingFrames += !LocalMpLockstepStream::RoundOver() && !DeterminismMode::IsResimulating();
    LocalMpRollback::NoteUsed(m_player, frame, !known, mask);
    if (known) FramesApplied = std::max(FramesApplied, frame); // steps that run again are only counted once
    return mask;
}

void LocalMpLockstepInputController::DoFixedUpdate(const LocalMpLockstepBuffer& buffer, int frame)
{
    // Steps below 1 lie before the round's beginning and leave `m_down` as it is.
    if (frame >= 1) Apply(UseMask(buffer, frame));
}

/// Applies the buttons that are held down in every step, not only when they are pressed: the fight may have ended a
/// block by itself, or may not have allowed it until now.
void LocalMpLockstepInputController::Apply(uint16_t mask)
{
    // With 0110 before and 0011 now, 0001 is pressed and 0100 released. `m_down` is updated even
    // while the fight isn't live, so a button held since then doesn't count as newly pressed
    // later.
    const unsigned before = std::exchange(m_down, mask), pressed = mask & ~before, released = before & ~mask;
    if (!DeterminismMode::FightIsLive()) return;
    Hands& hands = Hands::Of(m_player);
    if (Has(released, ActionIndexOf(eButton::CHARGE))) hands.ApplyWish(Wish::EndCharge, 0);
    const int block = ActionIndexOf(eButton::BLOCK);
    // Compared with the state of the hands, not with the previous mask. A held block thus begins
    // as soon as it is allowed, and ends when it no longer is.
    const bool wantsBlock = Has(mask, block) && hands.May(Hands::Deed::Block);
    if (wantsBlock != hands.m_blockTap) hands.ApplyWish(Wish::Block, wantsBlock);
    // Left and right together cancel out to 0.
    const int walk = Has(mask, WalkRight) - Has(mask, WalkLeft);
    if (walk != hands.m_walk) hands.ApplyWish(Wish::Walk, walk);
    for (int action = 0; action < std::ssize(Buttons()); ++action) {
        if (!Has(pressed, action) || action == block) continue;
        const eButton button = Buttons()[static_cast<size_t>(action)];
        // Steps that run again would otherwise log the same press twice.
        if (KRN::IsLocal(m_player) && !DeterminismMode::IsResimulating()) LocalMpFightLog::Input("applied", button);
        if (button == eButton::RIGHT_SWIPE || button == eButton::RIGHT_SWIPE_FAR)
            hands.ApplyWish(Wish::SwipeRight, button == eButton::RIGHT_SWIPE_FAR);
        else
            hands.ApplyWish(Wish::Press, static_cast<int>(button));
    }
}

void LocalMpLockstepInputController::Describe(Fields& f)
{
    HeapObject::Describe(f);
    // Apply derives new presses from `m_down`; if it were missing from a restored state, held
    // buttons could count as pressed again. The counters are mere statistics.
    MEMBERS(f, m_down);
    SKIPPED(f, m_player, FramesApplied, MissingFrames);
}
