// The game's message: a title, a text and one button. Texts are shown as given.
//
//     Popups::Open<PanelPopupOk>(Texts::Get("k_OFFLINE_TITLE"), Texts::Get("k_OFFLINE"), false);
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class ScrollView;

class PanelPopupOk : public PopUpBase
{
public:
    // Each may be absent.
    Ref<Label> labelTitle, labelInfo, labelButton;
    Ref<SceneObject> buttonClose, buttonCenter;
    Ref<ScrollView> scrollView; // around long texts
    // At rest: the offer of a video, which no layout has; a VideoButton offers it where it is worth something.
    Ref<SceneObject> buttonCenterDisabled, ObjTimer;
    Ref<Label> labelTimer, labelNext, labelWatch;

    void Describe(Fields& f) override;

    /// Larger, for a text that has to be scrolled.
    static void OpenLong(const std::string& title, const std::string& info);
    /// Before all that is open: a server's answer to what he did in one of them.
    static void OpenOverOthers(const std::string& title, const std::string& info);

    void ShowPopup(const std::string& title, const std::string& info, bool scrolltoTop);
    void ShowPopup(const std::string& title, const std::string& info, const std::string& button, bool ShowCloseButton);
    void ShowWatchAdPopup(const std::string& title, const std::string& info, bool adAvailable,
                          const std::string& timerText);
    /// Another text while it is open.
    void AnimateBodyText(const std::string& text);
    /// For messages that somebody else closes.
    void HideButton();

    /// Reports as ever; where nobody listens, it closes the popup.
    void OnButton_Center() override;

private:
    void Fill(const std::string& title, const std::string& info);
};
