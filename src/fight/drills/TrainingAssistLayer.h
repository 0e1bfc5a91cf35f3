// What a drill shows to beginners only.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// At rest: all of it.
class TrainingAssistLayer : public Component
{
public:
    bool moveDisplayActive = false;
    bool reversalIndicatorActive = false;
    bool reversalTimingBarActive = false;
    bool opponentFlashActive = false;

    void UpdateAssistsFromActiveScenario();
    void OnActivated() override;
    void OnDeactivated() override;
    void Describe(Fields& f) override;

private:
    Connection m_states;
};
