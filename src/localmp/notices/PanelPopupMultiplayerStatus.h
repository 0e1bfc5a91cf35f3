// The dialogs that players see while two devices find each other and fight: a wait for the other player, the reason of
// a failure, or a question.
//
//     Popups::Open<PanelPopupMultiplayerStatus>(PanelPopupMultiplayerStatus::Message{
//         .title = title, .text = text, .isWaiting = true, .no = {"k_BUTTON_CANCEL", stop}});
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;

// The dialog doesn't show which kind of link is used, since a desktop only has one.
class PanelPopupMultiplayerStatus : public PopUpBase
{
public:
    struct Answer
    {
        std::string_view caption; // the key of the button's text
        std::function<void()> action = {};
    };
    struct Message
    {
        std::string title, text;
        bool isWaiting = false;   // shows a turning sign while the player waits
        Answer no{"k_BUTTON_OK"}; // this answer is also chosen by the back key
        Answer yes = {};          // if this answer has a caption, the dialog is a question with two buttons
    };

    Ref<Label> labelTitle, labelMessage;
    Ref<SceneObject> objAnim; // the sign that turns while the player waits
    // the button of a dialog that is no question: to close it, or to cancel a wait
    Ref<SceneObject> objButtonSingle, objButtonCancel;
    Ref<SceneObject> objButtonYes, objButtonNo;
    Ref<Label> labelButtonSingle, labelButtonCancel, labelButtonYes, labelButtonNo;

    void Describe(Fields& f) override;
    void ShowPopup(const Message& message);
    /// Changes the texts; the buttons stay the same.
    void SetText(const std::string& title, const std::string& text);

    void OnButton_Yes() { CarryOutAnswer(m_yes); }
    void OnButton_No() { CarryOutAnswer(m_no); }
    void EscapeKeyHandler() override { OnButton_No(); }

private:
    void CarryOutAnswer(const std::function<void()>& action);

    std::function<void()> m_yes, m_no;
};
