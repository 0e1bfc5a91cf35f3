/*
 * Lists, for each message record of a fight, the members that make up its JSON body. Writing
 * through BuildJson and reading through TryParseJson rely on the same list, so the two directions
 * can't drift apart. A new member has to be added here as well as to the struct, or it isn't sent
 * and keeps its default on the other device. Keys and their order are part of the protocol, so
 * changing a list means a new ProtocolVersion.
 */
#include "localmp/protocol/FightMessages.h"

namespace LocalMpProtocol {

void InputFramePayload::Describe(Fields& f) { MEMBERS(f, playerSlot, button, pressed, auxParam, viaUdp, cardKey); }
// Has no slot of its own, since the burst around it names the player once for all its events.
void InputEventPayload::Describe(Fields& f) { MEMBERS(f, seq, button, pressed, cardKey); }
// The events are records too, so each entry is written by the list of InputEventPayload above.
void InputBurstPayload::Describe(Fields& f) { MEMBERS(f, playerSlot, events); }
void PresenterHeartbeatPayload::Describe(Fields& f)
{
    MEMBERS(f, sessionId, lastAppliedSequence, heldMask, heldAsOfInputSeq);
}

void QteStartPayload::Describe(Fields& f)
{
    MEMBERS(f, sessionId, qteId, attackerSlot, qteType, victimHealth01, winByForRga, victimLastChance,
            attackerEarlyPin);
}
void QteVerdictPayload::Describe(Fields& f) { MEMBERS(f, sessionId, qteId, senderSlot, qteType, result, pinCount); }
void QteResolvePayload::Describe(Fields& f) { MEMBERS(f, sessionId, qteId, outcome); }
void QteCountPayload::Describe(Fields& f) { MEMBERS(f, sessionId, qteId, count); }
void SubmissionStartPayload::Describe(Fields& f)
{
    MEMBERS(f, sessionId, qteId, attackerSlot, victimHealth01, qteType, loopDamageTime, hitFullTime);
}
void SubmissionSetPayload::Describe(Fields& f) { MEMBERS(f, sessionId, qteId, setIndex); }
void SubmissionEndPayload::Describe(Fields& f) { MEMBERS(f, sessionId, qteId, tapped); }
void SubmissionTapPayload::Describe(Fields& f) { MEMBERS(f, sessionId, qteId, circleIndex, hit); }

void DamageBarStartPayload::Describe(Fields& f)
{
    MEMBERS(f, sessionId, qteId, attackerSlot, duration, holds, hostRatingDiff);
}
void DamageBarResultPayload::Describe(Fields& f) { MEMBERS(f, sessionId, qteId, result, damagePercent); }
void DamageBarCancelPayload::Describe(Fields& f) { MEMBERS(f, sessionId, qteId, reason); }

void ReversalOfferPayload::Describe(Fields& f)
{
    MEMBERS(f, sessionId, offerId, attackerSlot, attackerCardKey, windowSeconds, kind, hostDefenderEnergy);
}
void ReversalAnswerPayload::Describe(Fields& f)
{
    MEMBERS(f, sessionId, offerId, choice, button, cardKey, joinerEnergy, shownMs);
}
void ReversalClosePayload::Describe(Fields& f) { MEMBERS(f, sessionId, offerId, reason); }

void BigScreenNoticePayload::Describe(Fields& f) { MEMBERS(f, sessionId, kind, delay, length); }
void HealthNumberPayload::Describe(Fields& f) { MEMBERS(f, sessionId, hostSlot, amount, kind); }
void SpecialPresentationPayload::Describe(Fields& f)
{
    // Shared by all kinds of presentation, so a member added for one kind becomes part of the
    // record for the others too.
    MEMBERS(f, sessionId, kind, hostSlot, cardKey, text, duration, flag, rarity, tier, slotKeys, talentNotification);
}

}
