// What a drill adds to the fight's screens: the banner that says what to do, and how it has ended.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelTrainingEndScreen;
class PanelTrainingUIOverlay;
class PanelTutorialProgress_Practice;
enum class TrainingState : int;

class TrainingFightUIRoot : public PanelBase
{
public:
    Ref<PanelTrainingUIOverlay> panelOverlay;
    Ref<PanelTutorialProgress_Practice> panelProgress;
    Ref<PanelTrainingEndScreen> panelEndScreen;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    void OnStateChanged(TrainingState state);
};
