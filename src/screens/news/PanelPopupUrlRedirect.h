// Invites the player to a page of the web, often a survey. A remote variable says who is asked, when and how often;
// whoever has gone there isn't asked again.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class Picture;

class PanelPopupUrlRedirect : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelDesc, labelButton;
    Ref<Picture> textureInfo;

    /// True where there is something to be asked, and the popup has opened.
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
