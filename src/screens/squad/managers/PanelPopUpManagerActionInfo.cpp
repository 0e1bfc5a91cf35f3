/*
 * Lists what each action adds to a team manager's meter, one row per entry of his action list. The
 * popup makes the rows and passes each its position and value; the row turns the position into a
 * text and the value into a percentage.
 */
#include "screens/squad/managers/PanelPopUpManagerActionInfo.h"

#include "core/balancing/GameVariables.h"
#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/hud/manager/ePowerStatsAction.h"
#include "roster/managers/TeamManager.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

LISTED_COMPONENT(PanelPopUpManagerActionInfo);
LISTED_COMPONENT(PanelManagerActionInfoObject);

void PanelPopUpManagerActionInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, texManager, gridActions);
}
void PanelManagerActionInfoObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, actionText, actionValue);
}

void PanelManagerActionInfoObject::SetText(int action, const std::string& percent)
{
    // The number becomes the name of the enum's value, and that becomes part of the text's key. A
    // new action therefore needs a text of its own, and renaming one changes its key.
    const std::string text = "k_ACTION_INFO_" + EnumText(static_cast<ePowerStatsAction>(action));
    // fills in how many actions of a combo count at most; texts about other actions don't contain this number
    actionText->SetText(Texts::Format(DeviceInUse::TextForDevice(text),
                                      GameVariables::Instance().TeamManagerData.POWERSTAT_COMBO_ACTION_COUNT_LIMIT));
    actionValue->SetText(Texts::Fill("{0}%", percent));
}

void PanelPopUpManagerActionInfo::ShowPopup(const TeamManager& manager)
{
    labelTitle->SetText(manager.GetNameDisplay());
    texManager->SetTexture(PanelMenuMgrObject::GetManagerTexture(&manager));
    const std::vector<int>& actions = manager.m_PowerStatsActionList;
    const auto rows =
        Templates::MakeMany<PanelManagerActionInfoObject>("03_UI_Assets/Prefabs/Menu/PanelManagerActionInfoObject",
                                                          gridActions->Object(), actions.size(), "Action_{0:D2}");
    // The position in the list is the action's number, so the list must keep the order of
    // ePowerStatsAction. With the values 5 and 10, action 0 shows 5% and action 1 shows 10%.
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->SetText(static_cast<int>(i), std::to_string(actions[i]));
    gridActions->Reposition();
}
