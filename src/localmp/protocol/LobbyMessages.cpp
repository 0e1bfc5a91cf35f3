/*
 * Lists the members that make up the JSON bodies of the messages before and after a match. Sending
 * and receiving share these lists, so a member missing here would silently keep its default on the
 * other device.
 */
#include "localmp/protocol/LobbyMessages.h"

namespace LocalMpProtocol {

void HelloPayload::Describe(Fields& f)
{
    MEMBERS(f, protocolVersion, appVersion, deviceName, accountDisplayName, sessionId, isHost, osFamily, declined,
            declineReason, lockstep, abi, buildGuid, mathfp, content, packages, tables);
}

void ReadyPayload::Describe(Fields& f) { MEMBERS(f, ready, deviceName, character, rarity, pickRound); }

void StartMatchPayload::Describe(Fields& f)
{
    // p1Spec and p2Spec are nested records, written by FighterSpec::Describe, so a change there
    // changes this message and CharacterLockedPayload too.
    MEMBERS(f, seed, p1Character, p1Rarity, p2Character, p2Rarity, sessionId, p1Spec, p2Spec, lockstep, inputDelay,
            rollback, motionTablePlan, tuningBytes, tuningHash);
}

void PausePayload::Describe(Fields& f) { MEMBERS(f, paused, deviceName); }
void QuitPayload::Describe(Fields& f) { MEMBERS(f, deviceName, reason); }
void RematchPayload::Describe(Fields& f) { MEMBERS(f, wantsRematch, withdrawn, rejected, deviceName, sessionId); }
void MatchEndPayload::Describe(Fields& f) { MEMBERS(f, winnerSlot, p1Won, reason, sessionId); }
void FightReadyPayload::Describe(Fields& f) { MEMBERS(f, sessionId); }
void CharacterLockedPayload::Describe(Fields& f) { MEMBERS(f, deviceName, character, rarity, spec); }
void CharacterUnlockedPayload::Describe(Fields& f) { MEMBERS(f, deviceName); }

}
