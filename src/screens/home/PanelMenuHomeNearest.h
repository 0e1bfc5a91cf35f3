// The strip above the home screen's main button, with one thing at a time. It hands over all rewards that are ready,
// then opens the player's loot cases; if there are none, it shows the task that is nearest to its prize, and leads to
// the list of tasks.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"
#include "items/kinds/GachaType.h"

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
    Ref<Label> labelCollect;            // says what the button of objReady does
    Ref<Badge> objBadge;                // the number of rewards or cases that are ready; belongs to objReady

    void Describe(Fields& f) override;
    void Refresh();
    void OnButton_Select();

private:
    void ShowReady(const ItemInfo& best, size_t count, const char* button, std::function<void()> select);
    void ShowRewards(const std::vector<ReadyReward>& ready);
    void ShowCases(const std::vector<GachaType>& cases);
    void ShowTask(const NearestPrize& nearest);
    void ShowPrize(const ItemInfo& prize);

    std::function<void()> m_select;
};
