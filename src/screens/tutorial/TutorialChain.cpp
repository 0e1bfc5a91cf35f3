#include "screens/tutorial/TutorialChain.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TutorialManager.h"
#include "game/GameManager.h"
#include "items/ItemEvents.h"
#include "items/tables/ItemTables.h"
#include "modes/quests/FirstWeek.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "screens/nodemap/PanelMenuMapMode.h"
#include "screens/tutorial/Lesson.h"
#include "screens/tutorial/LessonMatch.h"
#include "screens/tutorial/PanelTutorial.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuKeyboard.h"

#include <algorithm>

LISTED_COMPONENT(TutorialChain);

void TutorialChain::Describe(Fields& f) { SKIPPED(f, m_step, m_from, m_to, m_idle, m_listening); }

void TutorialChain::OnCreated()
{
    current = this;
    m_listening.Add(GameManager::OnStateChanged, this, [this](eGameState state, eGameState) { OnStateChanged(state); });
    m_listening.Add(TutorialManager::OnSkipEvent, this, &TutorialChain::SkipTutorial);
    m_listening.Add(ItemEvents::OnUseItem, this, [this](const ItemId& item, int) { OnUseItem(item); });
}

static bool IsFight(eTutorial step)
{
    return step == eTutorial::GAMEPLAY_1 || step == eTutorial::GAMEPLAY_2 || step == eTutorial::GAMEPLAY_3;
}

/// Ends the running lesson when the scene changes. If the lesson was to lead the player to a fight, it is complete now.
void TutorialChain::OnStateChanged(eGameState state)
{
    const eTutorial left = TutorialManager::Tutorial();
    StopAllRoutines();
    if (state != eGameState::GAME || TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    if (left == eTutorial::STORY_1 || left == eTutorial::STORY_2) CompleteTutorial(left);
    const eTutorial next = GetDue();
    if (GameManager::Mode() != eGameMode::STORY_MODE || !IsFight(next)) return;
    FirstWeek::GiveTasks();
    LessonMatch::TurnIntoLesson(next);
}

bool TutorialChain::IsQuiet()
{
    const MenuScreens::Row* row = MenuScreens::Of(UIManager::GetStateMenu());
    const PanelBase* screen = row ? UIManager::GetInstance()->GetMenuScreen(row->layout) : nullptr;
    const auto* mode = Scenes::FindComponent<PanelMenuMapMode>();
    return UIManager::GetStateMenu() >= UIManager::MenuState::HOME && screen && screen->GetActive() &&
           !screen->GetInTransition() && !(mode && mode->IsBusy()) && !MenuKeyboard::IsPaused() &&
           !UIManager::IsCovered();
}

void TutorialChain::OnFrame()
{
    // while the game restarts, the player's progress isn't loaded yet
    if (!TutorialManager::teaches || !GameManager::IsInitializationComplete()) return;
    const bool isInMenu = UIManager::GetState() == UIManager::UIState::MENU;
    // whether the player has left the screens of the running lesson; if so, or if there is nothing to press, the lesson
    // is interrupted and begins again later
    const bool isElsewhere = UIManager::GetStateMenu() != m_from && UIManager::GetStateMenu() != m_to;
    if (m_step.IsRunning() && isInMenu && (isElsewhere || CountIdleTime())) StopAllRoutines();
    if (m_step.IsRunning()) return;
    if (UIManager::GetState() == UIManager::UIState::GAME) BeginLessonOfFight();
    if (isInMenu) BeginLessonOfMenu();
}

/// Returns the picture that lies over the menu during lessons; null while the game restarts.
static const PanelTutorial* LessonCover()
{
    const Ref<PanelBase>& panel = UIManager::GetInstance()->_pnlTutorial;
    return panel ? panel->Get<PanelTutorial>() : nullptr;
}

/// Later lessons only hold the player once they point at something. Until then, the page may still be moving, and the
/// player may leave it.
bool TutorialChain::HoldsMenu() const
{
    return m_step.IsRunning() && (LeadsOn() || !LessonCover() || !LessonCover()->HidesAll());
}

/// Counts for how long the lesson leaves the player nothing to do. Returns whether that is longer than a screen takes
/// to open.
bool TutorialChain::CountIdleTime()
{
    constexpr float longest = 3.0f;
    const bool isIdle = LessonCover() && LessonCover()->HidesAll() && IsQuiet();
    m_idle = isIdle ? m_idle + Time::UnscaledDelta() : 0.0f;
    return m_idle > longest;
}

/// Begins the lesson of a fight as soon as both fighters are in the ring.
void TutorialChain::BeginLessonOfFight()
{
    const LevelManager* level = LevelManager::_instance.Get();
    if (IsFight(TutorialManager::Tutorial()) && KRN::p1ControlsScript && level && !level->m_fightEnded)
        StartGameplayTutorial(TutorialManager::Tutorial());
    else if (IsTagDue())
        m_step = StartRoutine(DelayedTagTeamTutorial());
}

/// Begins the next lesson in the menu, before the player can do anything else there.
void TutorialChain::BeginLessonOfMenu()
{
    if (UIManager::GetStateMenu() < UIManager::MenuState::HOME) return;
    const bool isBeginner = !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    StartMenuTutorial(isBeginner ? GetDue() : GetLaterDue());
    if (isBeginner || m_step.IsRunning() || !IsPartnerWaiting()) return;
    m_to = UIManager::MenuState::LOOT;
    m_step = StartRoutine(DelayedMenuTutorialPartner());
}

/// Waits until nothing has moved or opened on the screen for a moment. Until then, the player can only use popups.
Routine TutorialChain::WaitForQuiet()
{
    // a screen that the lesson leaves at once shouldn't look as if there was something to do
    const float pause = IsLeadingToOtherScreen() ? 0.1f : 0.5f;
    Lesson::LetPlayerOnlyLook();
    for (float seconds = 0.0f; seconds < pause; seconds = IsQuiet() ? seconds + Time::UnscaledDelta() : 0.0f)
        co_await NextFrame();
}

static UIManager::MenuState WayOf(eTutorial step)
{
    using enum UIManager::MenuState;
    switch (step) {
    case eTutorial::LOOT_1:
        return LOOT;
    case eTutorial::STORY_1:
    case eTutorial::STORY_2:
        return STORY;
    case eTutorial::UPGRADE_1:
        return SQUAD;
    default:
        return ITEMS;
    }
}

bool TutorialChain::IsLeadingToOtherScreen() const { return m_to != UIManager::GetStateMenu(); }

void TutorialChain::StartMenuTutorial(eTutorial step)
{
    m_from = UIManager::GetStateMenu();
    m_to = WayOf(step);
    if (IsFight(step)) m_step = StartRoutine(DelayedWayIntoRing());
    if (step == eTutorial::LOOT_1) m_step = StartRoutine(DelayedMenuTutorialLoot_1());
    if (step == eTutorial::STORY_1 || step == eTutorial::STORY_2) m_step = StartRoutine(DelayedMenuTutorialStory(step));
    if (step == eTutorial::HEAL_1 || step == eTutorial::REVIVE_1) m_step = StartRoutine(DelayedMenuTutorialKit(step));
    if (step == eTutorial::TEAM_1) m_step = StartRoutine(DelayedMenuTutorialTeam());
    if (step == eTutorial::UPGRADE_1) m_step = StartRoutine(DelayedMenuTutorialUpgrade_1());
}

void TutorialChain::StartGameplayTutorial(eTutorial step)
{
    if (step == eTutorial::GAMEPLAY_1) m_step = StartRoutine(DelayedGameplayTutorial_1());
    if (step == eTutorial::GAMEPLAY_2) m_step = StartRoutine(DelayedGameplayTutorial_2());
    if (step == eTutorial::GAMEPLAY_3) m_step = StartRoutine(DelayedGameplayTutorial_3());
}

// --- The order of the lessons

static bool IsWon(int episode, int node)
{
    const auto story = StoryModeManager::Current().GetStoryModeData(StoryModeProgressionData::mainStory);
    return !story || story->GetNodeStatus({.season = 0, .episode = episode, .node = node}) == eStatus::COMPLETED;
}

static bool HasUpgraded()
{
    const auto& owned = PlayerData::Current().m_ownedCharacters;
    return std::ranges::any_of(owned, [](const auto& each) { return each.second->m_character->m_currentLevel > 0; });
}

static bool HasReached(eTutorial step)
{
    switch (step) {
    case eTutorial::GAMEPLAY_1:
        return IsWon(0, 0);
    case eTutorial::LOOT_1:
        return PlayerData::Current().m_ownedCharacters.size() >= 2;
    case eTutorial::STORY_1:
    case eTutorial::GAMEPLAY_2:
        return IsWon(1, 0);
    case eTutorial::STORY_2:
    case eTutorial::GAMEPLAY_3:
        return IsWon(1, 1);
    default:
        return HasUpgraded();
    }
}

eTutorial TutorialChain::GetDue()
{
    using enum eTutorial;
    for (const eTutorial step : {GAMEPLAY_1, LOOT_1, STORY_1, GAMEPLAY_2, STORY_2, GAMEPLAY_3, UPGRADE_1}) {
        if (TutorialProgressionData::IsComplete(step)) continue;
        if (!HasReached(step)) return step;
        CompleteTutorial(step);
    }
    return NONE;
}

bool TutorialChain::GetGameplayTutorialActive()
{
    const eTutorial due = GetDue();
    if (IsFight(due)) LessonMatch::Begin(due);
    return IsFight(due);
}

// --- Its end

void TutorialChain::CompleteTutorial(eTutorial step)
{
    if (TutorialProgressionData::IsComplete(step)) return;
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(step);
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    if (step == eTutorial::UPGRADE_1) FTUEComplete();
}

void TutorialChain::FTUEComplete()
{
    FirstWeek::Begin();
    PlayerPrefsManager::SetInt("SHOULD_PLAY_TAG_TEAM_TUTORIAL", 1);
    GameManager::Manager<PlayerSaveData>()->Save(true, true, false);
}

static std::vector<RewardItem> SkipRewards()
{
    const TutorialSkipRewardData& data = *ItemTables::Current().m_TutorialSkipRewardData;
    const eTutorial step = TutorialManager::Tutorial();
    const TutorialSkipRewardGroup& group = step == eTutorial::GAMEPLAY_3   ? data.m_RewardGroup3
                                           : step == eTutorial::GAMEPLAY_2 ? data.m_RewardGroup2
                                                                           : data.m_RewardGroup1;
    return group.GetRewardItemList();
}

void TutorialChain::SkipTutorial()
{
    if (const std::vector<RewardItem> rewards = SkipRewards(); !rewards.empty()) {
        Reports::Record("Skip_Tutorial", {{"lesson", TutorialManager::Tutorial()}});
        RewardAnalyser::ProcessRewardList(rewards, 1.0f, "REWARD_TUTORIAL_SKIP");
        RewardAnalyser::CacheRewards(eGameMode::QUEST, Texts::Get("k_SKIP_TUTORIAL_REWARD_TITLE"), "", rewards);
    }
    StopAllRoutines();
    for (int step = 0; step <= static_cast<int>(eTutorial::UPGRADE_1); ++step)
        CompleteTutorial(static_cast<eTutorial>(step));
    GameManager::SetMode(eGameMode::NONE);
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
}
