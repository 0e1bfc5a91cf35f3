#include "screens/quests/PanelMenuTaskObject.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/kinds/eGameMode.h"
#include "modes/events/EventManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/TaskBase.h"
#include "modes/quests/TaskRules.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/ads/QVAdSupportManager.h"
#include "roster/CharacterDetails.h"
#include "roster/Happening.h"
#include "screens/DeepLinks.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "services/analytics/Reports.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelMenuRewardObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuTaskObject);

// --- Describing a task

static constexpr const char* videoPlacement = "Ad_Quest";

/// Returns the mode in which the task has to be done; NONE if any mode will do.
static eGameMode ModeOf(const TaskDefinition& task)
{
    if (task.m_eTaskType == eQuestTaskTypes::COMPLETE_SP_STORY_EPISODE) return eGameMode::STORY_MODE;
    const int mode = TaskRules::Of(task.m_eTaskType).mode;
    return mode > 0 ? static_cast<eGameMode>(task.m_EnumParams[static_cast<size_t>(mode - 1)]) : eGameMode::NONE;
}

/// Returns the screen on which the task is done; NULL_ for tasks that are done in fights or with one wrestler.
static UIManager::MenuState ScreenOf(const TaskDefinition& task)
{
    using Menu = UIManager::MenuState;
    using enum eQuestTaskTypes;
    if (task.m_eTaskType == OPEN_LOOTCASE) return Menu::LOOT;
    if (task.m_eTaskType != VISIT_SECTION) return Menu::NULL_;
    const int section = task.m_EnumParams[static_cast<size_t>(TaskRules::Of(VISIT_SECTION).kind - 1)];
    return QuestCallbackManager::ScreenOf(static_cast<eQuestVisitSectionType>(section));
}

/// Shows the player's best wrestler whom the task asks to improve, or the whole squad if the player has no such
/// wrestler.
static void ShowTrainee(const TaskDefinition& task)
{
    const TaskRules& rules = TaskRules::Of(task.m_eTaskType);
    const CharacterDetails* who =
        Training::BestWrestlerWho([&](const CharacterDetails& each) { return rules.FitsCharacter(task, each); });
    if (!who) return UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    task.m_eTaskType == eQuestTaskTypes::OVERDRIVE_CHAR ? PanelMenuSquadInfo::ShowItems(who->Info())
                                                        : PanelMenuSquadInfo::ShowSquad(who->Info());
}

static std::function<void()> WayTo(const TaskDefinition& task)
{
    using enum eQuestTaskTypes;
    if (IsOneOf(task.m_eTaskType, {CHAR_LVL_UP, CHAR_RANK_UP, OVERDRIVE_CHAR})) return [task] { ShowTrainee(task); };
    if (const auto screen = ScreenOf(task); screen != UIManager::MenuState::NULL_)
        return [screen] { UIManager::OnMenuUITransitionEvent(screen); };
    const auto event = EventManager::Current().GetEventWRTEventTag(task.m_strParam1);
    return DeepLinks::OpenerOfMode(ModeOf(task), event ? event->league->id : "");
}

/// Shows a video, which counts for the task as soon as the player has seen it. At rest: tasks that ask for videos, and
/// that begin again once their prize is taken. No packaged quest has any.
static void WatchVideo()
{
    QVAdSupportManager::ShowVideoRewardAd(videoPlacement, [](bool isEarned) {
        if (!isEarned) return;
        Happening::OnDone({.type = eQuestTaskTypes::WATCH_AD});
        Reports::Record("On_Ad_Clicked", {{"kind", videoPlacement}, {"reward", RewardItem()}});
    });
}

TaskView TaskView::Of(const TaskBase& task, const std::vector<RewardItem>& rewards)
{
    TaskView view{.text = task.TaskDescription(),
                  .progress = task.TaskProgress(),
                  .value = task.TaskProgressVal(),
                  .rewards = {rewards.begin(), rewards.end()},
                  .isClaimed = task.m_IsTaskRwdBasicClaimed(),
                  .info = task.m_TaskDefn.InfoKey()};
    const int level = task.LevelNeeded();
    if (PlayerData::Level() < level) view.locked = Texts::Format("k_EVENT_UNLOCKED_LEVEL", level);
    if (view.locked.empty() && !task.IsTaskCompleted()) view.redirect = WayTo(task.m_TaskDefn);
    if (view.locked.empty() && !task.IsTaskCompleted() && task.m_TaskDefn.m_eTaskType == eQuestTaskTypes::WATCH_AD &&
        QVAdSupportManager::IsVideoAvailable(videoPlacement)) {
        view.redirect = WatchVideo;
        view.redirectText = Texts::Get("k_WATCH");
    }
    return view;
}

// --- The row

void PanelMenuTaskObject::Describe(Fields& f)
{
    MEMBERS(f, labelDesc, labelProgress, labelUnlockDesc, labelRedirect, barProgress, objReward0, objReward1,
            objReward2, objRewardLock, buttonClaim, buttonRedirect, objLocked, objTimer, objInfoBtn, countdown,
            stretches, &PanelMenuTaskObject::OnButton_ClaimReward, &PanelMenuTaskObject::OnButton_Redirect,
            &PanelMenuTaskObject::OnButton_Select);
    SKIPPED(f, m_view);
}

void PanelMenuTaskObject::EnableTask(TaskView view)
{
    constexpr Vec3 besideIt(48.0f, 44.0f, 0.0f); // from the middle of a reward to its corner, where the lock is shown
    m_view = std::move(view);
    Object().SetActive(true);
    labelDesc->SetText(m_view.text);
    labelProgress->SetText(m_view.progress);
    barProgress->SetValue(m_view.value);
    // rows that only give information have no progress, so their bar is hidden
    barProgress->Object().SetActive(!m_view.progress.empty() || m_view.value > 0.0f);
    objInfoBtn->SetActive(!m_view.info.empty());
    objLocked->SetActive(!m_view.locked.empty());
    labelUnlockDesc->SetText(m_view.locked);
    buttonClaim->SetActive(m_view.claim != nullptr);
    MainButton::Mark(*buttonClaim->Get<Button>(), m_view.isNext);
    buttonRedirect->SetActive(!m_view.claim && m_view.redirect);
    labelRedirect->SetText(m_view.redirectText.empty() ? Texts::Get("k_QUEST_GO") : m_view.redirectText);
    const bool isTimed = m_view.end > 0 && m_view.locked.empty() && !m_view.claim && !m_view.redirect;
    objTimer->SetActive(isTimed);
    if (isTimed) countdown->Show(m_view.end);
    const bool answers =
        m_view.select || !m_view.info.empty() || m_view.claim || m_view.redirect || !m_view.rewards.empty();
    Get<Button>()->SetEnabled(answers);
    Get<Sprite>()->SetSpriteName(answers ? "Row" : "PanelInner");
    objRewardLock->SetActive(m_view.outOfReach > 0);
    if (stretches) FitWidth();
    size_t place = 0;
    for (const auto& reward : {objReward0, objReward1, objReward2}) {
        const size_t count = m_view.rewards.size(), reachable = count - m_view.outOfReach;
        if (place < count) {
            reward->EnableReward(m_view.rewards[place], m_view.isClaimed && place < reachable);
            if (place >= reachable) reward->ToggleClaimed(false, true);
            if (!m_view.locked.empty()) reward->objItem->ShowWithoutBonus();
            if (place == reachable) objRewardLock->SetLocalPosition(reward->Object().LocalPosition() + besideIt);
        } else {
            reward->DisableReward();
        }
        ++place;
    }
}

/// Places the rewards at the right edge with the buttons beside them, and gives the rest of the width to the text. The
/// bars below each other are equally long, unless a row with many rewards has no room for that.
void PanelMenuTaskObject::FitWidth()
{
    constexpr float margin = 20.0f, prize = 139.0f, action = 270.0f, info = 66.0f, left = 36.0f, usualBar = 540.0f;
    const float half = 0.5f * static_cast<float>(Get<Widget>()->Width());
    float free = half - margin; // the right end of the space that is still free
    constexpr size_t most = 3;
    const size_t count = std::min(m_view.rewards.size(), most);
    float x = free - prize * (static_cast<float>(count) - 0.5f);
    free -= prize * static_cast<float>(std::clamp(m_view.columns, count, most));
    for (const auto& reward : {objReward0, objReward1, objReward2}) {
        reward->Object().SetLocalX(x);
        x += prize;
    }
    const auto actions = {buttonClaim, buttonRedirect, objLocked, objTimer};
    for (const auto& each : actions) each->SetLocalX(free - margin - 0.5f * action);
    if (std::ranges::any_of(actions, [](const auto& each) { return each->IsSetActive(); })) free -= margin + action;
    const float room = free - margin + half - left;
    const float besideBar = static_cast<float>(labelProgress->Width()) + (objInfoBtn->IsSetActive() ? info : 0.0f);
    const float bar = std::min(room - besideBar, usualBar);
    labelDesc->SetWidth(ToInt(room));
    barProgress->Get<Widget>()->SetWidth(ToInt(bar));
    labelProgress->Object().SetLocalX(left - half + bar + margin);
    objInfoBtn->SetLocalX(free - margin - 0.5f * info);
}

/// These functions call copies of the row's handlers, since a handler may fill the row again and so replace itself.
void PanelMenuTaskObject::OnButton_ClaimReward() { std::function(m_view.claim)(); }
void PanelMenuTaskObject::OnButton_Redirect() { std::function(m_view.redirect)(); }
void PanelMenuTaskObject::OnButton_Select()
{
    if (m_view.select) return std::function(m_view.select)();
    if (!m_view.info.empty()) return OnButton_Info();
    if (m_view.claim) return OnButton_ClaimReward();
    if (m_view.redirect) return OnButton_Redirect();
    if (!m_view.rewards.empty()) objReward0->objItem->OnButton_Select();
}
void PanelMenuTaskObject::OnButton_Info()
{
    Popups::Open<PanelPopupOk>(Texts::Get("k_TASK_INFO_TITLE"), Texts::Get(m_view.info), false);
}
