// What there is to say while two devices find each other: that somebody is waited for, why it didn't work, or a
// question. An open one may be asked to show the next thing.
#pragma once

#include "ui/framework/PopUpBase.h"

class Label;

// At rest: the sign of the link that was chosen, since there is only one.
class PanelPopupMultiplayerStatus : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelMessage;
    Ref<SceneObject> objAnim; // turns while somebody is waited for
    Ref<SceneObject> objButtonSingle, objButtonYes, objButtonNo;
    Ref<Label> labelButtonSingle, labelButtonYes, labelButtonNo;

    void Describe(Fields& f) override;

    // The single button reports to whoever opened the dialog, and closes it.

    /// Somebody is waited for; the player may give up.
    void ShowPopup(const std::string& title, const std::string& message)
    {
        ShowPopup(title, message, "k_BUTTON_CANCEL");
    }
    void ShowPopup(const std::string& title, const std::string& message, std::string_view button);
    void ShowInfo(const std::string& title, const std::string& message);

    struct Answer
    {
        std::string_view caption; // its key
        std::function<void()> action;
    };
    void ShowChoice(const std::string& title, const std::string& message, Answer yes, Answer no);
    void OnButton_Yes() { Choose(m_onYes); }
    void OnButton_No() { Choose(m_onNo); }

private:
    void Setup(const std::string& title, const std::string& message, bool isWaiting, bool isChoice);
    void Choose(const std::function<void()>& action);

    std::function<void()> m_onYes, m_onNo;
};
