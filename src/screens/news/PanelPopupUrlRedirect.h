// Invites the player to a web page, often a survey. A remote variable says who is asked, when and how often. Players
// who have gone there aren't asked again.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class Picture;

class PanelPopupUrlRedirect : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelDesc, labelButton;
    Ref<Picture> textureInfo;

    /// Opens the popup, which invites the player to a web page, if the invitation is due now. Returns false if it stays
    /// closed.
    static bool AttemptUrlRedirectPopup();

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& headerKey, const std::string& descKey, const std::string& buttonKey,
                   const std::string& imageName, const std::string& url);
    void OnButton_OpenUrl();

protected:
    void DestroyPanel() override;

private:
    std::string urlStr;
};
