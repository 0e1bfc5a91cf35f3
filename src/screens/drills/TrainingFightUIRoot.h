// Adds to the fight's screens what drills need: the banner with the objective, and the result at the end.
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
