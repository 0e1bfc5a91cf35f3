// An arrow on either side of a promotion, while there are others to look at.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelPromotionPopUpHandler : public PanelBase
{
public:
    /// Before the popup of a promotion opens. It goes with that.
    static void ShowPopupHandler();

    Ref<SceneObject> buttonHandler; // both of them

    void Describe(Fields& f) override;
    void OnButton_Left();
    void OnButton_Right();

protected:
    void PrepareEnablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    void OnPopupOpen(const std::string& popup);
    void OnPopupClose(const std::string& popup);

    std::string m_promotion; // the popup that it belongs to; what opens over that has no arrows
};
