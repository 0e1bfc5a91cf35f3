// Covers the stage behind the screens that aren't played on it.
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
