// Fills the banner with the drill's objective and progress, and hides it while a special or another filmed scene runs.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

class PanelTrainingUIOverlay : public Component
{
public:
    // seconds of real time until the last objective is hidden
    static constexpr float LAST_OBJECTIVE_HIDE_DELAY_SECONDS = 1.0f;

    void Show(bool isShown);
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    static void Push(bool animate);
    void OnCountChanged(int count);
    Routine HideAfterLastObjective();

    bool _isShown = false;
    bool _hiddenForCinematic = false;
    bool _hiddenForScenarioEnd = false;
    Connections m_listening;
};
