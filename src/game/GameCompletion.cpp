// The login has ended: the player is known, and the menu may open.
#include "core/helpers/BootTimeline.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "ui/framework/UIManager.h"

void GameManager::OnInitializationCompleted(bool isNewProfile)
{
    StartRoutine(DelayedOnInitializationCompleted(isNewProfile));
}

Routine GameManager::DelayedOnInitializationCompleted(bool isNewProfile)
{
    if (UnpackSaveInProgress) co_await Until([this] { return !UnpackSaveInProgress; });
    if (IsInitializationComplete()) co_return;
    m_watchesConnection = false;
    UIManager::SetInitializationComplete(true);
    AddFreeInitialCharacterToPlayer();
    m_playerData->m_inventory->ValidateFromSeasonPassCollection();
    m_playerData->m_teamSystem->UpdateUnLockKey();
    NoteLaunch(isNewProfile);
    m_playerData->m_SpecialCurrencyMgr.CheckAndUpdateCurrencies(m_playerData->m_wallet);
    OnGameInitializationCompleted();
    m_saveData->Save(false, false, false);
}

void GameManager::NoteLaunch(bool isNewProfile)
{
    std::string now = std::to_string(TimeInSeconds());
    if (isNewProfile || m_playerData->m_intallDate.empty()) m_playerData->m_intallDate = now;
    m_prevLaunchDate = std::exchange(m_playerData->m_LaunchDate, now);
    if (m_prevLaunchDate.empty()) m_prevLaunchDate = now;
}

/// With whom a new player begins.
void GameManager::AddFreeInitialCharacterToPlayer()
{
    if (!m_playerData->m_ownedCharacters.empty()) return;
    constexpr eCharacterNames starters[] = {static_cast<eCharacterNames>(2), static_cast<eCharacterNames>(11)};
    for (eCharacterNames starter : starters) m_playerData->AddedCharactersToOwnedList(starter, eRarity::STAR_1, 1, {});
    if (RemoteSwitches::Get().IsBeginnerCalendarEnabled) QV_DailyReward::Current().SetBeginnerDailyReward();
}
