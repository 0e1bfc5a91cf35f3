// The arrows beside a promotion, which lead to the other ones.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelPromotionPopUpHandler : public PanelBase
{
public:
    /// Prepares the arrows. Called before the popup of a promotion opens; they disappear with that popup.
    static void ShowPopupHandler();

    // contains the two arrows with which the player turns to the previous or the next promotion
    Ref<SceneObject> buttonHandler;

    void Describe(Fields& f) override;
    void OnButton_Left();
    void OnButton_Right();

protected:
    void PrepareEnablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    void OnPopupOpen(const std::string& popup);
    void OnPopupClose(const std::string& popup);

    std::string m_promotion; // the popup to which the arrows belong; they are hidden while another one covers it
};
