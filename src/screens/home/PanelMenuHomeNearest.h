// The strip above the home screen's main button. It hands over all rewards that are ready; if there are none, it shows
// the task that is nearest to its prize, and leads to the list of tasks.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"

#include <functional>
#include <vector>

class Badge;
class Label;
class PanelMenuItemObject;
class ProgressBar;
struct NearestPrize;
struct ReadyReward;

class PanelMenuHomeNearest : public Component
{
public:
    Ref<Label> labelTask, labelProgress;
    Ref<ProgressBar> barProgress;
    Ref<PanelMenuItemObject> objPrize;
    Ref<SceneObject> objTask, objReady; // only one of them is shown
    Ref<Badge> objBadge;                // the number of rewards that are ready; belongs to objReady

    void Describe(Fields& f) override;
    void Refresh();
    /// Whether it offers to collect rewards.
    bool HasRewards() const { return Object().IsSetActive() && objReady->IsSetActive(); }
    void OnButton_Select();

private:
    void ShowReady(const std::vector<ReadyReward>& ready);
    void ShowTask(const NearestPrize& nearest);
    void ShowPrize(const ItemInfo& prize);

    std::function<void()> m_select;
};
