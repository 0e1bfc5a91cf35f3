/*
 * Keeps the set of modes in which the computer fights for the player, and hands player 1's side
 * over to it. BeginMatch starts wasUsed from that set. TogglePlayerAI changes the set for any
 * mode, but touches the ring only if that mode is the running one.
 */
#include "fight/flow/AutoPlay.h"

#include "core/helpers/OfPlayer.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/Hands.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"

#include <set>

static std::set<eGameMode>& ChosenModes()
{
    static const OfPlayer<std::set<eGameMode>> modes;
    return *modes;
}

bool AutoPlay::CheckValidPlayerBotMode(eGameMode mode)
{
    using enum eGameMode;
    return mode == STORY_MODE || mode == PVE_EVENT || mode == CAMPAIGN_EVENT || mode == ROAD_TO_GLORY;
}

bool AutoPlay::IsPlayerBotActive(eGameMode mode) { return ChosenModes().contains(mode); }

static bool wasUsed = false; // whether the computer has fought for the player in the current match

bool AutoPlay::DidUsePlayerBot() { return wasUsed; }
void AutoPlay::BeginMatch() { wasUsed = IsPlayerBotActive(GameManager::Mode()); }

const char* AutoPlay::ObstacleInRing()
{
    constexpr int level = 6;
    const eGameMode mode = GameManager::Mode();
    if (!CheckValidPlayerBotMode(mode)) return "k_AUTOPLAY_NOT_HERE";
    // Tested before level and pass, so whoever has the computer on can switch it off without
    // either.
    if (IsPlayerBotActive(mode)) return nullptr;
    if (PlayerData::Level() < level) return "k_AUTOPLAY_LATER";
    return PlayerData::HasSeasonPass() ? nullptr : "k_AUTOPLAY_BEFORE_FIGHT";
}

void AutoPlay::TogglePlayerAI(eGameMode mode, bool isOn)
{
    // In a mode without this choice, true becomes false here, and the mode is erased from the set.
    isOn = isOn && CheckValidPlayerBotMode(mode);
    if (isOn)
        ChosenModes().insert(mode);
    else
        ChosenModes().erase(mode);
    if (!KRN::p1ControlsScript || mode != GameManager::Mode()) return;
    // Switching off leaves wasUsed true until the next BeginMatch.
    wasUsed |= isOn;
    KRN::SetCPU(1, isOn);
    // Releases held buttons before the computer, or the player, takes over.
    Decisions::Make(1, Decisions::Kind::Computer, static_cast<int>(Hands::Act::LetGoOfBlock));
    Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::EndCharge));
}
