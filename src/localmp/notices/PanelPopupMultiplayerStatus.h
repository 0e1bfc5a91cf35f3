// What there is to say while two devices find each other and fight: that somebody is waited for, why it didn't work, or
// a question.
//
//     Popups::Open<PanelPopupMultiplayerStatus>(PanelPopupMultiplayerStatus::Message{
//         .title = title, .text = text, .isWaiting = true, .no = {"k_BUTTON_CANCEL", stop}});
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;

// At rest: the sign of the link that was chosen, since there is only one.
class PanelPopupMultiplayerStatus : public PopUpBase
{
public:
    struct Answer
    {
        std::string_view caption; // its key
        std::function<void()> action = {};
    };
    struct Message
    {
        std::string title, text;
        bool isWaiting = false;   // something turns meanwhile
        Answer no{"k_BUTTON_OK"}; // the back key means the same
        Answer yes = {};          // with a caption, it is a question
    };

    Ref<Label> labelTitle, labelMessage;
    Ref<SceneObject> objAnim;                          // turns while somebody is waited for
    Ref<SceneObject> objButtonSingle, objButtonCancel; // one of them, unless it is a question
    Ref<SceneObject> objButtonYes, objButtonNo;
    Ref<Label> labelButtonSingle, labelButtonCancel, labelButtonYes, labelButtonNo;

    void Describe(Fields& f) override;
    void ShowPopup(const Message& message);
    /// Other words; the buttons stay.
    void SetText(const std::string& title, const std::string& text);

    void OnButton_Yes() { Choose(m_yes); }
    void OnButton_No() { Choose(m_no); }
    void EscapeKeyHandler() override { OnButton_No(); }

private:
    void Choose(const std::function<void()>& action);

    std::function<void()> m_yes, m_no;
};
