// A row about a task: its text, its progress, its rewards, and a button that claims them or leads to the place where
// the task can be done. Used by lists of tasks, seasons, achievements and collections.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"

#include <functional>

class CountdownLabel;
class Label;
class PanelMenuRewardObject;
class ProgressBar;
class TaskBase;

/// What a row shows.
struct TaskView
{
    std::string text;
    std::string progress;          // the progress as a text, such as "3/5"
    float value = 0.0f;            // the progress as the bar shows it, from 0 to 1
    std::vector<ItemInfo> rewards; // the rewards of the task, of which the first three are shown
    size_t columns = 0;            // the most rewards of a row in this list, so that what stands beside them lines up
    bool isClaimed = false;
    size_t outOfReach = 0;          // how many of the last rewards need a pass that the player doesn't have
    int64_t end = 0;                // when the task ends, by the game's clock; 0: never
    std::string locked;             // text that says why the task can't be done yet; empty if it can
    std::function<void()> claim;    // claims the rewards; empty if that isn't possible now
    bool isNext = false;            // whether the Enter key claims this task
    std::function<void()> redirect; // leads to the place where the task can be done; empty if there is none
    // called by a tap on the row. If empty, the tap explains the task, or else does what the row's button does, or
    // else explains the reward.
    std::function<void()> select;
    std::string redirectText; // the text of the button for `redirect`; if empty, "Go there"
    std::string info;         // key of the text that explains the task; empty: there is no explanation

    /// Fills in the task's text, its progress, and where it can be done.
    static TaskView Of(const TaskBase& task, const std::vector<RewardItem>& rewards);
};

class PanelMenuTaskObject : public Component
{
public:
    Ref<Label> labelDesc, labelProgress, labelUnlockDesc, labelRedirect;
    Ref<ProgressBar> barProgress;
    Ref<PanelMenuRewardObject> objReward0, objReward1, objReward2;
    Ref<SceneObject> objRewardLock; // marks the first reward that needs a pass
    Ref<SceneObject> buttonClaim, buttonRedirect, objLocked, objTimer, objInfoBtn;
    Ref<CountdownLabel> countdown;
    bool stretches = false; // whether the text and the bar fill all the width that rewards and buttons leave

    void Describe(Fields& f) override;
    void EnableTask(TaskView view);
    void DisableTask() { Object().SetActive(false); }
    void OnButton_ClaimReward();
    void OnButton_Redirect();
    void OnButton_Select();
    void OnButton_Info();

private:
    void FitWidth();

    TaskView m_view;
};
