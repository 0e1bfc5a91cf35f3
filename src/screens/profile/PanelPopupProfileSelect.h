// The player has signed in, and this device has another progress than his account: he chooses with which he goes on.
// Whoever asked hears the left button for the account's, the right one for this device's.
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
