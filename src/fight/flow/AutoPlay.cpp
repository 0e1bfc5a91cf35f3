#include "fight/flow/AutoPlay.h"

#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "game/GameManager.h"

#include <set>

using enum eGameMode;

static bool s_isActive = false;
static std::set<eGameMode>& Chosen()
{
    static auto& modes = *new std::set<eGameMode>;
    return modes;
}

bool AutoPlay::CheckValidPlayerBotMode(eGameMode mode)
{
    return mode == STORY_MODE || mode == PVE_EVENT || mode == CAMPAIGN_EVENT || mode == ROAD_TO_GLORY;
}

bool AutoPlay::IsPlayerBotActive() { return s_isActive; }

void AutoPlay::TogglePlayerAI(bool isOn)
{
    const eGameMode mode = GameManager::Mode();
    s_isActive = isOn && CheckValidPlayerBotMode(mode);
    ToggleModePlayerBot(mode, s_isActive);
    if (!KRN::p1ControlsScript) return; // before the match
    KRN::SetCPU(1, s_isActive);
    // The computer finds his hands empty.
    if (s_isActive) Decisions::Make(1, Decisions::Kind::Computer, static_cast<int>(Hands::Act::LetGoOfBlock));
    if (IComputerOpponent* ai = IComputerOpponent::Of(1)) ai->EnableDisableAIDecision(s_isActive);
}

void AutoPlay::SetPlayerBotFromMode(eGameMode mode) { s_isActive = Chosen().contains(mode); }

void AutoPlay::ToggleModePlayerBot(eGameMode mode, bool isOn)
{
    if (isOn && mode != ROAD_TO_GLORY)
        Chosen().insert(mode);
    else
        Chosen().erase(mode);
}
