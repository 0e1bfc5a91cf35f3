// Covers the screen while a scene is left and another one comes, with a tip to read.
#pragma once

#include "ui/framework/LoadingTipScript.h"
#include "ui/framework/PanelBase.h"

class Label;

// At rest: pictures from the web and of the theme.
class PanelLoading : public PanelBase
{
public:
    Ref<Label> labelLoading;
    Ref<Label> labelTip;
    Ref<SceneObject> textureGame; // behind them on the way into a fight
    Ref<SceneObject> textureMenu; // and on any other way

    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void UpdateCenterLoadingText();
    void ShowTip();
};
