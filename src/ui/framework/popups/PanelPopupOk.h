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
    // Layouts may leave out each of these.
    Ref<Label> labelTitle, labelInfo, labelButton;
    Ref<SceneObject> buttonClose, buttonCenter;
    Ref<ScrollView> scrollView; // scrolls a long text; absent if the layout has none
    // At rest: an offer of a video in this popup. No layout has it, since VideoButton offers videos.
    Ref<SceneObject> buttonCenterDisabled, ObjTimer;
    Ref<Label> labelTimer, labelNext, labelWatch;

    void Describe(Fields& f) override;

    /// Opens a larger popup, for a text that has to be scrolled.
    static void OpenLong(const std::string& title, const std::string& info);
    /// Opens the popup before all others. Used for a server's answer to something that the player has done in another
    /// popup.
    static void OpenOverOthers(const std::string& title, const std::string& info);

    void ShowPopup(const std::string& title, const std::string& info, bool scrolltoTop);
    void ShowPopup(const std::string& title, const std::string& info, const std::string& button, bool ShowCloseButton);
    void ShowWatchAdPopup(const std::string& title, const std::string& info, bool adAvailable,
                          const std::string& timerText); // At rest: a layout with the offer of a video
    /// Tells the player for a moment that the game tries to connect again. Used by the message that there is no
    /// connection.
    void ShowNewAttempt();
    /// Hides the button, for messages that are closed by code.
    void HideButton();

    /// Calls the callback; if there is none, closes the popup.
    void OnButton_Center() override;

private:
    void Fill(const std::string& title, const std::string& info);
};
