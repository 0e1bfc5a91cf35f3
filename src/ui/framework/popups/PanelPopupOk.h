// A message with a title, a text and one button. The texts are shown as given.
//
//     Popups::Open<PanelPopupOk>(Texts::Get("k_OFFLINE_TITLE"), Texts::Get("k_OFFLINE"), false);
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class ScrollView;

class PanelPopupOk : public PopUpBase
{
public:
    // Each of these may be absent.
    Ref<Label> labelTitle, labelInfo, labelButton;
    Ref<SceneObject> buttonClose, buttonCenter;
    Ref<ScrollView> scrollView; // around long texts
    // At rest: the offer of a video, which no layout has; a VideoButton offers it where it is worth something.
    Ref<SceneObject> buttonCenterDisabled, ObjTimer;
    Ref<Label> labelTimer, labelNext, labelWatch;

    void Describe(Fields& f) override;

    /// Opens a larger popup, for a text that has to be scrolled.
    static void OpenLong(const std::string& title, const std::string& info);
    /// Opens the popup before all others, for a server's answer to something that the player has done in one of them.
    static void OpenOverOthers(const std::string& title, const std::string& info);

    void ShowPopup(const std::string& title, const std::string& info, bool scrolltoTop);
    void ShowPopup(const std::string& title, const std::string& info, const std::string& button, bool ShowCloseButton);
    void ShowWatchAdPopup(const std::string& title, const std::string& info, bool adAvailable,
                          const std::string& timerText); // At rest: a layout with that offer
    /// Tells the player for a moment that the game tries to connect again. For the message that there's no connection.
    void TellOfAnotherTry();
    /// For messages that are closed by code.
    void HideButton();

    /// Reports the button as usual; without a callback, it closes the popup.
    void OnButton_Center() override;

private:
    void Fill(const std::string& title, const std::string& info);
};
