#include "screens/settings/PanelMenuSettingsToggleObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

LISTED_COMPONENT(PanelMenuSettingsToggleObject);

void PanelMenuSettingsToggleObject::Describe(Fields& f) { MEMBERS(f, spriteBkg, spriteToggle); }

void PanelMenuSettingsToggleObject::Toggle(bool toggle, bool instant)
{
    constexpr float seconds = 0.1f;
    float reach = static_cast<float>(spriteBkg->Width() - spriteBkg->Height()) / 2.0f;
    spriteBkg->SetSpriteName(toggle ? "SwitchOn" : "SwitchOff");
    TweenPosition::Begin(spriteToggle->Object(), instant ? 0.0f : seconds, {toggle ? reach : -reach, 0.0f, 0.0f},
                         {.ease = Ease::InOut});
}
