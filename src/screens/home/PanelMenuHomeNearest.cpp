#include "screens/home/PanelMenuHomeNearest.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/quests/NearestPrize.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuHomeNearest);

void PanelMenuHomeNearest::Describe(Fields& f)
{
    MEMBERS(f, labelTask, labelProgress, barProgress, objPrize, &PanelMenuHomeNearest::OnButton_Select);
    SKIPPED(f, m_openList);
}

/// Shows the task that is nearest to its prize; nothing during the tutorial, where the player has nothing to choose.
void PanelMenuHomeNearest::Refresh()
{
    const bool isLearning = !PlayerData::Exists() || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    const auto nearest = isLearning ? std::nullopt : NearestPrize::Find();
    Object().SetActive(nearest.has_value());
    if (!nearest) return;
    const bool isDone = nearest->task.value >= 1.0f;
    m_openList = nearest->openList;
    labelTask->SetText(nearest->task.text);
    labelProgress->SetText(isDone ? Texts::Get("k_HOME_WIDGET_READY") : nearest->task.progress);
    barProgress->SetValue(nearest->task.value, false);
    objPrize->InitItem(false);
    objPrize->EnableItem(nearest->task.rewards.front(), false);
    objPrize->ToggleInput(false);
}

void PanelMenuHomeNearest::OnButton_Select()
{
    if (m_openList) m_openList();
}
