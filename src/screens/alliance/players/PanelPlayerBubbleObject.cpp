/*
 * Holds the text and action of one button. SetupButton stores the action, and a press closes the
 * surrounding PanelPlayerBubble before running it.
 */
#include "screens/alliance/players/PanelPlayerBubbleObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/players/PanelPlayerBubble.h"

LISTED_COMPONENT(PanelPlayerBubbleObject);

void PanelPlayerBubbleObject::Describe(Fields& f)
{
    MEMBERS(f, labelButton, &PanelPlayerBubbleObject::OnButtonPressed);
    SKIPPED(f, callbackButton);
}

void PanelPlayerBubbleObject::SetupButton(const std::string& text, std::function<void()> callback)
{
    labelButton->SetText(text);
    callbackButton = std::move(callback);
}

void PanelPlayerBubbleObject::OnButtonPressed()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    const auto callback = callbackButton; // a copy, since the action may open the buttons of another player
    // Closing comes first: if the action opens the buttons for another player, closing afterwards
    // would shut those instead.
    if (auto* bubble = Object().GetInParents<PanelPlayerBubble>()) bubble->OnButton_Disable();
    // A button without an action just closes the panel.
    if (callback) callback();
}
