#include "screens/settings/SettingSwitchObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/settings/PanelMenuSettingsToggleObject.h"

LISTED_COMPONENT(SettingSwitchObject);

void SettingSwitchObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, toggle, &SettingSwitchObject::OnButton_Turn);
    SKIPPED(f, m_turn);
}

void SettingSwitchObject::Show(Setting setting, bool instant)
{
    toggle->Object().SetName(std::move(setting.name));
    labelName->SetText(setting.text);
    toggle->Toggle(setting.isOn, instant);
    m_turn = std::move(setting.turn);
}

void SettingSwitchObject::OnButton_Turn()
{
    const std::function<void()> turn = m_turn; // a copy, since the row is filled again during the call
    turn();
}
