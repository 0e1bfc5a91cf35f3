// A row that tells of something to be done: what it is, how far the player is, what it gives, and a button that claims
// it or leads to where it can be done. Lists of tasks, seasons, achievements and collections consist of them.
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
    std::string progress;          // "3/5"
    float value = 0.0f;            // from 0 to 1
    std::vector<ItemInfo> rewards; // the first three are shown
    bool isClaimed = false;
    size_t outOfReach = 0;          // of the rewards, the last ones: he lacks what they ask for
    int64_t end = 0;                // until when it can be done, by the game's clock; 0 where it has no end
    std::string locked;             // why it can't be done yet; empty where it can
    std::function<void()> claim;    // where it can be claimed
    bool isNext = false;            // Enter claims it
    std::function<void()> redirect; // where there is a place for it
    std::function<void()> select;   // where a tap on the row itself does something
    std::string redirectText;       // of its button; "Go there" where it is empty
    std::string info;               // key of a text that helps

    /// The task's text, progress and the place where it can be done.
    static TaskView Of(const TaskBase& task, const std::vector<RewardItem>& rewards);
};

class PanelMenuTaskObject : public Component
{
public:
    Ref<Label> labelDesc, labelProgress, labelUnlockDesc, labelRedirect;
    Ref<ProgressBar> barProgress;
    Ref<PanelMenuRewardObject> objReward0, objReward1, objReward2;
    Ref<SceneObject> objRewardLock; // at the first one that he needs a pass for
    Ref<SceneObject> buttonClaim, buttonRedirect, objLocked, objTimer, objInfoBtn;
    Ref<CountdownLabel> countdown;
    bool stretches = false; // the task's text and bar take all the room that prizes and buttons leave

    void Describe(Fields& f) override;
    void EnableTask(TaskView view);
    void DisableTask() { Object().SetActive(false); }
    void OnButton_ClaimReward();
    void OnButton_Redirect();
    void OnButton_Select();
    void OnButton_Info();

private:
    void Stretch();

    TaskView m_view;
};
