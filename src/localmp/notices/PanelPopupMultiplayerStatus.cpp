/*
 * Shows one dialog in three forms: a message with one button, a wait that can be cancelled, or a
 * question with two buttons. ShowPopup chooses the form and stores both actions, and the button
 * handlers pass one of them to CarryOutAnswer.
 */
#include "localmp/notices/PanelPopupMultiplayerStatus.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

LISTED_COMPONENT(PanelPopupMultiplayerStatus);

void PanelPopupMultiplayerStatus::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelMessage, objAnim, objButtonSingle, objButtonCancel, objButtonYes, objButtonNo,
            labelButtonSingle, labelButtonCancel, labelButtonYes, labelButtonNo,
            &PanelPopupMultiplayerStatus::OnButton_Yes, &PanelPopupMultiplayerStatus::OnButton_No);
    SKIPPED(f, m_yes, m_no);
}

void PanelPopupMultiplayerStatus::ShowPopup(const Message& message)
{
    constexpr float underSpinner = -94.0f, alone = 16.0f;
    constexpr int lowHeight = 150, wholeHeight = 280;
    SetText(message.title, message.text);
    labelMessage->SetSize(labelMessage->Width(), message.isWaiting ? lowHeight : wholeHeight);
    labelMessage->Object().SetLocalPosition({0.0f, message.isWaiting ? underSpinner : alone, 0.0f});
    objAnim->SetActive(message.isWaiting);
    // The caption of the yes answer alone makes a question. With isWaiting and no such caption,
    // only the cancel button is active; with neither, only the single button.
    const bool isQuestion = !message.yes.caption.empty();
    objButtonSingle->SetActive(!isQuestion && !message.isWaiting);
    objButtonCancel->SetActive(!isQuestion && message.isWaiting);
    objButtonYes->SetActive(isQuestion);
    objButtonNo->SetActive(isQuestion);
    // Three buttons share the no answer, so that its caption is right whichever of them is active.
    for (const auto& label : {labelButtonSingle, labelButtonCancel, labelButtonNo})
        label->SetText(Texts::Get(message.no.caption));
    if (isQuestion) labelButtonYes->SetText(Texts::Get(message.yes.caption));
    m_yes = message.yes.action;
    m_no = message.no.action;
}

void PanelPopupMultiplayerStatus::SetText(const std::string& title, const std::string& text)
{
    labelTitle->SetText(title);
    labelMessage->SetText(text);
}

/// Closes the dialog before it carries out the player's answer, which may open the next dialog.
void PanelPopupMultiplayerStatus::CarryOutAnswer(const std::function<void()>& action)
{
    // The parameter refers to m_yes or m_no. The copy keeps the action alive if closing or
    // reopening the dialog changes these members.
    const std::function<void()> chosen = action;
    ClosePopup(true);
    if (chosen) chosen();
}
