// After signing in, the player chooses whether to continue with the progress of the account or with that of this
// device. The callback gets the left button for the account, the right one for the device.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
struct QV_Login;

class PanelPopupProfileSelect : public PopUpBase
{
public:
    Ref<Label> labelInfo;
    Ref<SceneObject> profileLeft, profileRight;

    void Describe(Fields& f) override;
    void ShowPopup(const QV_Login& account);
};
