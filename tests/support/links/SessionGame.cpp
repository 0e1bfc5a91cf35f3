/*
 * Installs the clock, switches and account and fighter callbacks that sessions read from global
 * state, and resets them on destruction. Since they are global, two of these objects at once would
 * overwrite each other's settings. The air must outlive this object.
 */
#include "support/links/SessionGame.h"

#include "engine/scene/Time.h"
#include "fight/FightTypes.h"
#include "localmp/session/LocalMpAccountGate.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionService.h"

SessionGame::SessionGame(const MemoryAir& air, bool isLockstep) : m_air(air)
{
    RegisterFightTypes(); // needed for the fighters' abilities
    Time::SetClock([&air] { return air.now; });
    LocalMpQaSwitches::Get() = {.LockstepFights = isLockstep};
    LocalMpAccountGate::ResolveAccount = [] { return "Ann"; };
    LocalMpSessionService::ResolveLocalFighter = [](bool isHost) {
        LocalMpProtocol::FighterSpec spec;
        spec.character = isHost ? 2 : 6;
        spec.rarity = 0;
        spec.talents = isHost ? "1:200000" : "";
        return spec;
    };
}

SessionGame::~SessionGame()
{
    // Freezes the clock at the last time by value, so that it no longer refers to the air.
    Time::SetClock([now = m_air.now] { return now; });
    LocalMpQaSwitches::Get() = {};
    LocalMpAccountGate::ResolveAccount = nullptr;
    LocalMpSessionService::ResolveLocalFighter = nullptr;
}
