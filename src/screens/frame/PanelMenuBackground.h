// A backdrop for menus. Behind some screens the player sees the stage, a scene with figures; behind all others, this
// panel covers it.
#pragma once

#include "ui/framework/PanelBase.h"

class Picture;

class PanelMenuBackground : public PanelBase
{
public:
    Ref<Picture> textureHall, textureSection;
    Ref<SceneObject> specialMenuObject; // decoration while the special theme is switched on (`IsSpecialThemeEnabled`)

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    void FitWindow();
    void ShowSection();
};
