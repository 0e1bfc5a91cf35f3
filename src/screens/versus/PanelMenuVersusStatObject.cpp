/*
 * Shows a title with its value. EnableStat fills in both and makes the object visible, while
 * ToggleStat replaces only the value and leaves a hidden object hidden.
 */
#include "screens/versus/PanelMenuVersusStatObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

LISTED_COMPONENT(PanelMenuVersusStatObject);

void PanelMenuVersusStatObject::Describe(Fields& f) { MEMBERS(f, labelTitle, labelStat); }

void PanelMenuVersusStatObject::EnableStat(const std::string& title, const std::string& value)
{
    labelTitle->SetText(title);
    labelStat->SetText(value);
    Object().SetActive(true);
}

void PanelMenuVersusStatObject::ToggleStat(const std::string& value)
{
    // The value jumps to 1.4 times its size and shrinks back within 0.2 seconds.
    constexpr float seconds = 0.2f, larger = 1.4f;
    labelStat->SetText(value);
    labelStat->Object().SetLocalScale(Vec3(larger));
    TweenScale::Begin(labelStat->Object(), seconds, Vec3(1.0f));
}

void PanelMenuVersusStatObject::DisableStat() { Object().SetActive(false); }
