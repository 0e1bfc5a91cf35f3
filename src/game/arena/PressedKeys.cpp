/*
 * Plays a fixed series of keys for player 1 by sending wishes to Decisions, while the computer's
 * own decisions for this fighter are switched off. In each frame, Press() follows the fighter in
 * the ring, then tries the current key or goes on to the next one. The callback set in ListenTo()
 * reports through m_hasBegun that the move has begun, and Next() clears this state for the
 * following key. The keys must have passed AreKnown(), since the results of Find() are used
 * without a test for null.
 */
#include "game/arena/PressedKeys.h"

#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/Hands.h"
#include "fight/hands/Presses.h"
#include "fight/teams/TagManager.h"

#include <algorithm>

namespace {

constexpr int player = 1;
// A key is tried at counts 0, 9, 18, 27, 36 and 45 of m_frames; at 46 it is given up.
constexpr int framesBetween = 9, framesOfTurn = 45, framesOfBlock = 20;

struct FightKey
{
    char letter;
    eButton button;
    eMoveType move;
};
constexpr FightKey known[] = {
    {'j', eButton::TAP, eMoveType::TAP},
    {'k', eButton::RIGHT_SWIPE, eMoveType::SWIPE},
    {'l', eButton::CHARGE, eMoveType::CHARGE},
    {'o', eButton::MOVE_3, eMoveType::SPECIAL_MOVE},
    {'i', eButton::MOVE_2, eMoveType::SPECIAL_MOVE},
    {'u', eButton::MOVE_1, eMoveType::SPECIAL_MOVE},
    {'w', eButton::DASH_FORWARD, eMoveType::DASH_FOWARD},
    {'s', eButton::DASH_BACK, eMoveType::DASH_BACKWARD},
    {'t', eButton::TAUNT, eMoveType::TAUNT},
    {'q', eButton::TAG, eMoveType::TAG_TRANSITION},
    {'b', eButton::BLOCK, eMoveType::BLOCK}, // stands for the space bar
};

const FightKey* Find(char letter)
{
    const auto* key = std::ranges::find(known, letter, &FightKey::letter);
    return key == std::end(known) ? nullptr : key;
}

void SendWish(Hands::Wish wish, int what = 0)
{
    Decisions::Make(player, Decisions::Kind::Wish, static_cast<int>(wish), what);
}

/// Whether the fighter is too far from the opponent for this button's move.
bool IsOutOfReach(const ControlsScript& fighter, eButton button)
{
    // Special moves and charges are allowed from as far away as a swipe, all other buttons only
    // from the distance of a strike.
    const bool isGreat = IsSpecial(button) || button == eButton::CHARGE;
    return fighter.DistancePercent() > (isGreat ? Hands::DISTANCE_SWIPE_FAR : Hands::DISTANCE_STRIKE);
}

}

bool PressedKeys::AreKnown(const std::string& keys) { return !keys.empty() && std::ranges::all_of(keys, Find); }

PressedKeys::PressedKeys(std::string keys) : m_keys(std::move(keys)) { TindraRandomAI::Of(player)->Hold(true); }

/// Listens to the fighter who is in the ring, which changes with each tag.
void PressedKeys::ListenTo(const ControlsScript& fighter)
{
    // Without this test, each frame would connect another callback. Only a fighter with a
    // different callback manager needs a new one.
    if (m_heard.Get() == fighter.m_callBackMgr.Get()) return;
    m_heard = fighter.m_callBackMgr;
    m_hears = fighter.m_callBackMgr->Del_OnSetMove.Connect([this](auto&&) {
        // Compares kinds of moves, not buttons: the three special keys share one kind, so any
        // special move counts for them.
        const Ptr<Card> card = KRN::GetControlsScript(player)->GetCurrentCard();
        m_hasBegun |= card && card->m_type == Find(m_keys[m_next])->move;
    });
}

void PressedKeys::Press()
{
    // switches the computer's decisions off in each frame, since a change of difficulty switches them on again
    TindraRandomAI::Of(player)->DisableAIDecisions(true);
    const ControlsScript& fighter = *KRN::GetControlsScript(player);
    ListenTo(fighter);
    const eButton button = Find(m_keys[m_next])->button;
    if (button == eButton::BLOCK) return Block();
    // With a single key there is nothing to skip to, so a special move that can't be paid for yet
    // is tried again.
    const bool isTooDear = m_keys.size() > 1 && IsSpecial(button) && !Presses::CanPay(fighter, button);
    if (m_hasBegun || isTooDear || m_frames > framesOfTurn) return Next();
    if (m_frames++ % framesBetween != 0) return;
    if (button == eButton::TAG)
        return SendWish(Hands::Wish::Tag, TagManager::Current().TeamOf(player)->GetAnotherAlivePlayerIndex());
    // Out of reach, a swipe takes the place of the key's own move, and the key is tried again nine
    // frames later.
    if (button == eButton::RIGHT_SWIPE || IsOutOfReach(fighter, button)) return SendWish(Hands::Wish::SwipeRight);
    SendWish(Hands::Wish::EndCharge);
    SendWish(Hands::Wish::Press, static_cast<int>(button));
}

void PressedKeys::Block()
{
    // Holds the block at counts 0 to 19, then sends the same wish with 0 to let go before the next
    // key.
    const bool isHeld = m_frames++ < framesOfBlock;
    SendWish(Hands::Wish::Block, isHeld);
    if (!isHeld) Next();
}

void PressedKeys::Next()
{
    m_next = (m_next + 1) % m_keys.size();
    m_frames = 0;
    m_hasBegun = false;
}
