#include "game/WholeGame.h"

#include "backend/LeagueSource.h"
#include "core/helpers/AnrContext.h"
#include "core/helpers/BootTimeline.h"
#include "engine/base/Fields.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Texts.h"
#include "engine/render/Window.h"
#include "engine/scene/Scenes.h"
#include "game/RateUsManager.h"
#include "modes/events/EventManager.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/events/RoadToGloryLeagues.h"
#include "modes/story/StoryModeProgressionData.h"
#include "modes/versus/VexholdProgressionData.h"
#include "player/PlayerData.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/BeltBonusList.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/GameSettingsData.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "services/platform/Device.h"
#include "services/platform/OpenedLinks.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/Guide.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

static int VersionNumber() { return Text::ToInt(Text::Replace(Device::BuildVersion(), ".", "")).value_or(0); }

void WholeGame::OnCreated()
{
    if (m_instance) return Object().Destroy();
    CurrentVersion = VersionNumber();
    m_instance = this;
    BootTimeline::Mark("GameManager.Awake");
    Scenes::KeepAcrossLoads(Object());
    InitBasicManagers();
}

void WholeGame::OnStarted()
{
    if (m_instance != this) return;
    AttemptChangeState(eGameState::INTRO, false);
    StartRoutine(MyStart());
}

void WholeGame::OnDestroyed()
{
    if (m_instance == this) m_instance = nullptr;
}

// --- States

// the game outlives every fight, so its values aren't rewound
void WholeGame::Describe(Fields& f) { SKIPPED(f, *this); }

static const char* SceneOf(eGameState state)
{
    switch (state) {
    case eGameState::INITIALIZATION:
        return "_Initialization";
    case eGameState::MENU:
        return "_Menu";
    case eGameState::GAME:
        return "_Game";
    default:
        return nullptr;
    }
}

void WholeGame::SetFrameRate() const
{
    Window::SetTargetFrameRate(GameSettingsData::Current().batterySaverOn ? 30 : 60);
}

void WholeGame::AttemptChangeState(eGameState state, bool isForced)
{
    if (state == m_state && !isForced) return;
    m_statePrev = std::exchange(m_state, state);
    AnrContext::OnGameState(EnumText(state));
    if (state == eGameState::MENU || state == eGameState::GAME) SetFrameRate();
    if (const char* scene = SceneOf(state))
        if (UIManager* screens = UIManager::GetInstance()) screens->LoadLevel(scene);
    if (state == eGameState::MENU) PlayerPrefsManager::Save();
    OnStateChanged(m_state, m_statePrev);
}

// --- Regular work

void WholeGame::OnFrame()
{
    ShowSaveIsLocked();
    if (m_watchesConnection) WatchConnection();
    if (m_state != eGameState::MENU || !PlayerData::Exists()) return;
    RefreshPlayer();
    OpenDeepLink();
}

/// Follows a link that has opened the game from outside, skipping the title screen. Waits until the player has answered
/// all questions and read all messages. Before the first lessons are done, the link is dropped.
void WholeGame::OpenDeepLink()
{
    if (!m_DeepLinkingUrl.starts_with(OpenedLinks::scheme) ||
        !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1))
        m_DeepLinkingUrl.clear();
    else if (UIManager::GetStateMenu() < UIManager::MenuState::HOME)
        UIManager::SetIntroComplete(true);
    else if (!Guide::current || Guide::current->IsMenuQuiet())
        OnDeepLink(std::exchange(m_DeepLinkingUrl, {}));
}

/// Updates what may have filled up or ended by now, such as energy and boosts.
void WholeGame::UpdateByClock()
{
    PlayerData& player = PlayerData::Current();
    player.m_PlayerModeEnergy.UpdateEnergyLevel();
    player.UpdateAllCoolDownsTimer();
    player.m_inventory->UpdateByClock();
    player.m_activeBeltBonusList->UpdateByClock();
    if (PlayerProgressionData::Current().m_SubscriptionData.UpdateByClock())
        PlayerSaveData::MarkDirty(eSave::PROGRESSION);
}

/// Updates what changes with time for the player. Called in every frame, but works only once a second.
void WholeGame::RefreshPlayer()
{
    int64_t now = TimeInSeconds();
    if (std::exchange(m_lastRefresh, now) == now) return;
    UpdateByClock();
    if (std::string link = OpenedLinks::TakeLastLink(); !link.empty()) m_DeepLinkingUrl = std::move(link);
    Manager<TimedEventsManager>()->CheckEventTriggers();
    RoadToGloryLeagues::Current().AddLeagues(LeagueSource::Current(), now);
    EventManager::Current().Update(now);
    VexholdProgressionData::SendWins();
    PlayerTeamSystem::Current().Update();
    WatchSaving();
}

/// Warns the player when the game can't be saved, so that nobody plays for hours and loses all progress.
void WholeGame::WatchSaving()
{
    if (UIManager::GetStateMenu() < UIManager::MenuState::HOME) return;
    const bool wasRefused = std::exchange(m_isSavingRefused, KeptFiles::IsRefused());
    if (wasRefused || !m_isSavingRefused) return;
    Popups::Open<PanelPopupOk>(Texts::Get("k_POP_SAVING_HEADER"), Texts::Get("k_POP_SAVING_REFUSED"), false);
}

void WholeGame::OnLateFrame()
{
    const std::shared_ptr<StoryModeProgressionData> story = StoryModeProgressionData::Current();
    if (auto* save = Manager<PlayerSaveData>()) save->LateSaveStep(story ? story->m_currentSeasonIndex : 0);
}

void WholeGame::OnPause(bool isPaused)
{
    if (isPaused)
        SaveEverything();
    else
        UIManager::OnGameMaximizeEvent(true);
    CheckBalancingFileUpdate(isPaused);
}

void WholeGame::OnQuit() { SaveEverything(); }

/// Saves everything, since the game may be closed at any time from here on.
void WholeGame::SaveEverything()
{
    if (auto* save = Manager<PlayerSaveData>()) save->SaveMarkedSections();
    SetPushNotifications();
    // until the start is complete, the save hasn't been read, and it may come from a later version
    if (IsInitializationComplete()) {
        SaveGameSettings();
        Manager<RateUsManager>()->Save();
    }
    PlayerPrefsManager::Save();
}

void WholeGame::SaveGameSettings()
{
    if (!Manager<GameSettingsData>()) return;
    GameSettingsData::Current().Save();
    SetFrameRate();
}
