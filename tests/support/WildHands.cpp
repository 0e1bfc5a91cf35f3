/*
 * Plays one side of a fight by handing random wishes to Decisions. PressAnything makes a single
 * random wish, while BeginToTry picks a deed that Try repeats, frame by frame, until the deed's
 * own test says that it has worked. BeginToTry must come before Try and HasDone, since the deed
 * has no test until then. Draws come from dice that the caller owns, so the same dice and the same
 * fight give the same presses.
 */
#include "support/WildHands.h"

#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/moves/MoveInfo.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"

using Wish = Hands::Wish;

template <eMoveType type> static bool IsA(const Card& card) { return card.m_type == type; }

ControlsScript& WildHands::Fighter() const { return *KRN::GetControlsScript(m_player); }

void WildHands::Make(Wish wish, int what) const
{
    // Every wish passes through here, so the check holds even if the computer takes over in the
    // middle of a deed.
    if (!KRN::GetCPU(m_player)) Decisions::Make(m_player, Decisions::Kind::Wish, static_cast<int>(wish), what);
}

void WildHands::PressAnything()
{
    constexpr eButton buttons[] = {eButton::TAP,   eButton::MOVE_1, eButton::MOVE_2,           eButton::MOVE_3,
                                   eButton::TAUNT, eButton::CHARGE, eButton::DASH_FORWARD_FAR, eButton::DASH_BACK};
    // Numbers without a case of their own end in the default, which makes button presses more
    // frequent than other wishes.
    switch (const auto wish = static_cast<Wish>(Draw(12))) {
    case Wish::SwipeRight:
    case Wish::Block:
        return Make(wish, Draw(2));
    case Wish::Walk:
    case Wish::Assist:
        // Gives -1, 0 or 1.
        return Make(wish, Draw(3) - 1);
    case Wish::Tag:
        return Make(wish, Draw(3));
    case Wish::ReleaseAll:
    case Wish::EndCharge:
        return Make(wish);
    default:
        Make(Wish::Press, static_cast<int>(buttons[Draw(std::size(buttons))]));
    }
}

void WildHands::LetGo() const
{
    // With `what` left at 0, Block ends a block; BeginToTry starts one with 1.
    for (Wish held : {Wish::Block, Wish::EndCharge}) Make(held);
}

std::function<bool()> WildHands::Plays(bool (*fits)(const Card&)) const
{
    // Remembers the move under way at the time of the choice, so that only a later, different move
    // counts. The function keeps `this` and must not outlive the WildHands.
    return [this, fits, before = Fighter().currentMove] {
        const ControlsScript& fighter = Fighter();
        return fighter.currentMove && fighter.currentMove != before && fighter.m_currentCard &&
               fits(*fighter.m_currentCard);
    };
}

void WildHands::BeginToTry()
{
    m_frame = 0;
    LetGo();
    if (KRN::GetCPU(m_player)) {
        // Make drops wishes while the computer plays, so the wish here has no effect. Any new move
        // with a card fulfils the deed.
        m_deed = {"fight on", Wish::EndCharge, 0, Plays([](const Card&) { return true; })};
        return;
    }
    const auto press = [](eButton button) { return static_cast<int>(button); };
    const auto charges = [](const Card& card) {
        return card.m_type == eMoveType::CHARGE || card.m_specialTier == eCardTier::SP_CHARGE;
    };
    const auto isSpecial = [](const Card& card) {
        return card.isSpecial() || card.m_isMatchSpecificMove == eMatchType::LADDER;
    };
    const TagTeam& team = *Fighter().m_myTagPlayer->m_myTeam;
    const int partner = Draw(team.GetSize());
    // Also holds if the partner can't come in, or the deed might never end. The draw may hit the
    // fighter who is already in, and then the deed is done at once.
    const auto comesIn = [&team, partner] { return team.m_currentPlayerIndex == partner || !team.CanComeIn(partner); };
    // Repeated entries are weights: of 11 draws, about 3 are specials and 2 call a partner.
    const Deed deeds[] = {
        {"strike", Wish::Press, press(eButton::TAP), Plays(IsA<eMoveType::TAP>)},
        {"swipe", Wish::SwipeRight, 1, Plays(IsA<eMoveType::SWIPE>)},
        {"block", Wish::Block, 1, [this] { return Fighter().isBlocking; }},
        {"taunt", Wish::Press, press(eButton::TAUNT), Plays(IsA<eMoveType::TAUNT>)},
        {"dash", Wish::Press, press(eButton::DASH_BACK), Plays(IsA<eMoveType::DASH_BACKWARD>)},
        {"charge", Wish::Press, press(eButton::CHARGE), Plays(charges)},
        {"begin a special", Wish::Press, press(eButton::MOVE_1), Plays(isSpecial), true},
        {"begin a special", Wish::Press, press(eButton::MOVE_2), Plays(isSpecial), true},
        {"begin a special", Wish::Press, press(eButton::MOVE_3), Plays(isSpecial), true},
        {"call a partner", Wish::Tag, partner, comesIn},
        {"call a partner", Wish::Tag, partner, comesIn},
    };
    m_deed = deeds[Draw(std::size(deeds))];
}

void WildHands::Try()
{
    // `again`: frames until the deed is tried again; `release`: frames until its button is released
    constexpr int again = 60, release = 45;
    const bool isFar = m_deed.isSpecial && Fighter().DistancePercent() > Hands::DISTANCE_STRIKE;
    // The deed is tried in frames 0, 60, 120 and so on, and let go in frames 45, 105 and so on. A
    // special out of striking distance turns into a dash forward, and is tried itself once the
    // fighter is close enough.
    if (m_frame % again == 0)
        isFar ? Make(Wish::Press, static_cast<int>(eButton::DASH_FORWARD_FAR)) : Make(m_deed.wish, m_deed.what);
    if (m_frame % again == release) Make(m_deed.wish == Wish::Block ? Wish::Block : Wish::EndCharge);
    ++m_frame;
}
