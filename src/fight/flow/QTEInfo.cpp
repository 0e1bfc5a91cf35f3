#include "fight/flow/QTEInfo.h"

#include "engine/base/Fields.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"

namespace {

/// The kind of special for analytics: -1 for a submission, 0 for a charge, then on to 3 for a super; 99 for other
/// cards.
int KindOfWin(const Card& card)
{
    if (card.m_isSubmission) return -1;
    if (!IsSpecialOrCharge(card.m_specialTier)) return 99;
    return static_cast<int>(card.m_specialTier) - static_cast<int>(eCardTier::SP_CHARGE);
}

}

QTEInfo::QTEInfo(ControlsScript& fighter, bool isPlayer, EventType type, const Card& card)
    : ControlScript(fighter), QTE(type), IsPlayerPin(isPlayer), winByForQVA(KindOfWin(card))
{}

QTEInfo QTEInfo::ForCard(ControlsScript& fighter, const Card& card, bool isForced, bool isPlayer)
{
    const EventType submission = card.m_loopDamageMove ? EventType::SUBMISSION_TAP : EventType::SUBMISSION;
    const EventType pin = isForced ? EventType::PIN_FORCE_END : EventType::PIN;
    return {fighter, isPlayer, card.m_isSubmission ? submission : pin, card};
}

void QTEInfo::Describe(Fields& f)
{
    MEMBERS(f, ControlScript, QTE, IsPlayerPin, winByForQVA);
    SKIPPED(f, counted); // not saved, since only the event's panel needs it
}
