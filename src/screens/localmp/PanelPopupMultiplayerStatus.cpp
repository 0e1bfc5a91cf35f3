/*
 * One dialog in three forms: waiting with an animation, a plain message, and a question with two
 * answers. All of them go through Setup, so an open dialog can change from one form to another.
 * Only a question stores actions, and Choose runs them.
 */
#include "screens/localmp/PanelPopupMultiplayerStatus.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

LISTED_COMPONENT(PanelPopupMultiplayerStatus);

void PanelPopupMultiplayerStatus::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelMessage, objAnim, objButtonSingle, objButtonYes, objButtonNo, labelButtonSingle,
            labelButtonYes, labelButtonNo, &PanelPopupMultiplayerStatus::OnButton_Yes,
            &PanelPopupMultiplayerStatus::OnButton_No);
    SKIPPED(f, m_onYes, m_onNo);
}

void PanelPopupMultiplayerStatus::Setup(const std::string& title, const std::string& message, bool isWaiting,
                                        bool isChoice)
{
    // While waiting, the text is 150 high and sits at -94, which leaves room for the animation.
    // Otherwise it is 280 high and sits at 16.
    constexpr float underSpinner = -94.0f, alone = 16.0f;
    constexpr int lowHeight = 150, wholeHeight = 280;
    // The sound plays with every call, also when an open dialog only changes its content.
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    labelTitle->SetText(title);
    labelMessage->SetText(message);
    labelMessage->SetSize(labelMessage->Width(), isWaiting ? lowHeight : wholeHeight);
    labelMessage->Object().SetLocalPosition({0.0f, isWaiting ? underSpinner : alone, 0.0f});
    // The animation and all buttons are switched either on or off each time, so nothing remains
    // from an earlier form.
    objAnim->SetActive(isWaiting);
    objButtonSingle->SetActive(!isChoice);
    objButtonYes->SetActive(isChoice);
    objButtonNo->SetActive(isChoice);
}

void PanelPopupMultiplayerStatus::ShowPopup(const std::string& title, const std::string& message,
                                            std::string_view button)
{
    Setup(title, message, true, false);
    // The button takes the key of a text, whereas title and message arrive as finished texts.
    labelButtonSingle->SetText(Texts::Get(button));
}

void PanelPopupMultiplayerStatus::ShowInfo(const std::string& title, const std::string& message)
{
    Setup(title, message, false, false);
    labelButtonSingle->SetText(Texts::Get("k_BUTTON_OK"));
}

void PanelPopupMultiplayerStatus::ShowChoice(const std::string& title, const std::string& message, Answer yes,
                                             Answer no)
{
    Setup(title, message, false, true);
    labelButtonYes->SetText(Texts::Get(yes.caption));
    labelButtonNo->SetText(Texts::Get(no.caption));
    // Replaces the actions of an earlier question. The other forms leave them in place, but hide
    // both buttons that run them.
    m_onYes = std::move(yes.action);
    m_onNo = std::move(no.action);
}

/// What it leads to may open the next dialog, so this one goes first.
void PanelPopupMultiplayerStatus::Choose(const std::function<void()>& action)
{
    // The parameter refers to m_onYes or m_onNo. Closing the dialog or asking the next question
    // may change or destroy these, so a copy is run.
    const std::function<void()> chosen = action;
    ClosePopup(true);
    // An answer without an action only closes the dialog.
    if (chosen) chosen();
}
