// The messages between the two devices during a fight that only the host's device computes: the joiner sends presses,
// and the host sends what the joiner's device shows. Lockstep matches have other messages for their steps. Slots are
// player numbers.
#pragma once

#include "localmp/protocol/LocalMpProtocol.h"

namespace LocalMpProtocol {

// --- Presses

struct InputFramePayload
{
    // BuildJson takes the message type from this constant. TryParseJson doesn't compare it with
    // the message, so the receiver has to look at TypeOf before it chooses a record.
    static constexpr MessageType type = MessageType::InputFrame;
    int playerSlot = 0;
    int button = 0;
    bool pressed = false;
    int auxParam = 0;    // number of this press, by which repeated messages are recognised
    bool viaUdp = false; // whether the press came in an InputBurstPayload, together with earlier ones
    std::string cardKey;
    void Describe(Fields& f);
};

// One entry of an InputBurstPayload. It has no message type, because it travels only as part of a
// burst.
struct InputEventPayload
{
    // The same press can arrive in several bursts; its number shows whether it is already known.
    int seq = 0;
    int button = 0;
    bool pressed = false;
    std::string cardKey;
    void Describe(Fields& f);
};

/// The latest presses. Each is sent several times, so that a lost message is made up for by the next one.
struct InputBurstPayload
{
    static constexpr MessageType type = MessageType::InputBurst;
    int playerSlot = 0;
    // The sender has to limit the number of entries: the whole message, with its type byte and
    // JSON text, may not exceed MaxPayloadBytes, which is 1024.
    std::vector<InputEventPayload> events;
    void Describe(Fields& f);
};

// The joiner's report back to the host: how far it has got with the snapshots, and which buttons
// are held.
struct PresenterHeartbeatPayload
{
    static constexpr MessageType type = MessageType::PresenterHeartbeat;
    std::string sessionId;
    // Wider than the 32-bit counter m_sequence in LocalMpSnapshotSender, so each of its values
    // fits without turning negative.
    int64_t lastAppliedSequence = 0; // number of the newest snapshot that the joiner has shown
    int heldMask = 0;
    // Ties heldMask to a press number, so that the mask can be put in order with presses that
    // travel in other messages.
    int64_t heldAsOfInputSeq = 0;
    void Describe(Fields& f);
};

// --- Pins and submissions

struct QteStartPayload
{
    static constexpr MessageType type = MessageType::QteStart;
    std::string sessionId;
    // The messages that follow repeat this id together with the session, so that a late one isn't
    // taken for part of a newer pin.
    int qteId = 0;
    int attackerSlot = 0;
    int qteType = 0;
    float victimHealth01 = 0.0f;
    int winByForRga = 0;
    int victimLastChance = 0;
    bool attackerEarlyPin = false;
    void Describe(Fields& f);
};

// Names its sender's slot, where the start message names the attacker's; the two slots need not be
// equal.
struct QteVerdictPayload
{
    static constexpr MessageType type = MessageType::QteVerdict;
    std::string sessionId;
    int qteId = 0;
    int senderSlot = 0;
    int qteType = 0;
    int result = 0;
    int pinCount = 0;
    void Describe(Fields& f);
};

struct QteResolvePayload
{
    static constexpr MessageType type = MessageType::QteResolve;
    std::string sessionId;
    int qteId = 0;
    int outcome = 0;
    void Describe(Fields& f);
};

struct QteCountPayload
{
    static constexpr MessageType type = MessageType::QteCount;
    static constexpr int Break = 0; // this value in place of a count means that the pin was broken off
    std::string sessionId;
    int qteId = 0;
    // Real counts have to begin at 1, since 0 is Break. A message without this member also reads
    // as Break, because missing members keep their defaults.
    int count = 0;
    void Describe(Fields& f);
};

// Carries the two times that QteStartPayload lacks, and leaves out the members of that record that
// concern pins.
struct SubmissionStartPayload
{
    static constexpr MessageType type = MessageType::SubmissionStart;
    std::string sessionId;
    int qteId = 0;
    int attackerSlot = 0;
    float victimHealth01 = 0.0f;
    int qteType = 0;
    float loopDamageTime = 0.0f;
    float hitFullTime = 0.0f;
    void Describe(Fields& f);
};

struct SubmissionSetPayload
{
    static constexpr MessageType type = MessageType::SubmissionSet;
    std::string sessionId;
    int qteId = 0;
    int setIndex = 0;
    void Describe(Fields& f);
};

struct SubmissionEndPayload
{
    static constexpr MessageType type = MessageType::SubmissionEnd;
    std::string sessionId;
    int qteId = 0;
    // False unless the message says otherwise, so an end without this member counts as one without
    // a tap.
    bool tapped = false;
    void Describe(Fields& f);
};

struct SubmissionTapPayload
{
    static constexpr MessageType type = MessageType::SubmissionTap;
    std::string sessionId;
    int qteId = 0;
    // The message doesn't name the set, so both devices must number the circles in the same way.
    int circleIndex = 0;
    bool hit = false;
    void Describe(Fields& f);
};

// --- Damage bar

struct DamageBarStartPayload
{
    static constexpr MessageType type = MessageType::DamageBarStart;
    std::string sessionId;
    // The result and cancel messages refer to the bar by this id.
    int qteId = 0;
    int attackerSlot = 0;
    float duration = 0.0f;
    bool holds = false;
    float hostRatingDiff = 0.0f;
    void Describe(Fields& f);
};

struct DamageBarResultPayload
{
    static constexpr MessageType type = MessageType::DamageBarResult;
    std::string sessionId;
    int qteId = 0;
    int result = 0;
    int damagePercent = 0;
    void Describe(Fields& f);
};

struct DamageBarCancelPayload
{
    static constexpr MessageType type = MessageType::DamageBarCancel;
    // Also the default of `reason`: a message that lacks the member reads as a timeout.
    static constexpr int ReasonTimeout = 0;
    static constexpr int ReasonMoveEnded = 1;
    static constexpr int ReasonLinkLost = 2;
    std::string sessionId;
    int qteId = 0;
    int reason = 0;
    void Describe(Fields& f);
};

// --- Reversals

struct ReversalOfferPayload
{
    static constexpr MessageType type = MessageType::ReversalOffer;
    static constexpr int KindOpening = 0;
    static constexpr int KindReversalOfReversal = 1;
    std::string sessionId;
    // The answer and the close message repeat this id. As an offer can be superseded by another,
    // the id shows for which of them an answer was meant.
    int offerId = 0;
    int attackerSlot = 0;
    std::string attackerCardKey;
    float windowSeconds = 0.0f;
    int kind = 0;
    // The host's figure for the defender's energy; the answer brings the joiner's own in
    // joinerEnergy, so the host has both.
    float hostDefenderEnergy = 0.0f;
    void Describe(Fields& f);
};

struct ReversalAnswerPayload
{
    static constexpr MessageType type = MessageType::ReversalAnswer;
    // Also the default of `choice`, so a sender that declines or isn't eligible has to write the
    // member explicitly.
    static constexpr int ChoiceReverse = 0;
    static constexpr int ChoiceDecline = 1;
    static constexpr int ChoiceNotEligible = 2;
    std::string sessionId;
    int offerId = 0;
    int choice = 0;
    int button = 0;
    std::string cardKey;
    float joinerEnergy = 0.0f;
    int shownMs = 0;
    void Describe(Fields& f);
};

struct ReversalClosePayload
{
    static constexpr MessageType type = MessageType::ReversalClose;
    static constexpr int ReasonSucceeded = 0;
    static constexpr int ReasonReversed = 1;
    static constexpr int ReasonRejected = 2;
    static constexpr int ReasonMoveEnded = 3;
    // The offer gave way to another one, so this close must be matched by offerId and not be
    // applied to whichever offer is open.
    static constexpr int ReasonSuperseded = 4;
    std::string sessionId;
    int offerId = 0;
    int reason = 0;
    void Describe(Fields& f);
};

// --- What is only shown

struct BigScreenNoticePayload
{
    static constexpr MessageType type = MessageType::BigScreenNotice;
    static constexpr int KindBreak = 0;
    static constexpr int KindTapped = 1;
    std::string sessionId;
    int kind = 0;
    float delay = 0.0f;
    float length = 0.0f;
    void Describe(Fields& f);
};

struct HealthNumberPayload
{
    static constexpr MessageType type = MessageType::HealthNumber;
    static constexpr int KindTick = 0;
    static constexpr int KindOverkill = 1;
    static constexpr int KindCritical = 2;
    std::string sessionId;
    int hostSlot = 0;
    int amount = 0;
    int kind = 0;
    void Describe(Fields& f);
};

// One record for eight kinds of display; `kind` tells the receiver which one is meant. A new kind
// needs a value of its own after 7, because the existing values are fixed by the protocol.
struct SpecialPresentationPayload
{
    static constexpr MessageType type = MessageType::SpecialPresentation;
    static constexpr int KindMoveBanner = 0;
    static constexpr int KindCinematicBanner = 1;
    static constexpr int KindMomentOn = 2;
    static constexpr int KindMomentOff = 3;
    static constexpr int KindCinematicHide = 4;
    static constexpr int KindSpecialStarted = 5;
    static constexpr int KindSlots = 6;
    static constexpr int KindTalentBanner = 7;
    std::string sessionId;
    int kind = 0;
    int hostSlot = 0;
    std::string cardKey;
    std::string text;
    float duration = 0.0f;
    bool flag = false;
    int rarity = 0;
    int tier = 0;
    // Counts towards the 1024 bytes of a message along with `text` and `cardKey`, so the list has
    // to stay short.
    std::vector<std::string> slotKeys;
    int talentNotification = 0;
    void Describe(Fields& f);
};

}
