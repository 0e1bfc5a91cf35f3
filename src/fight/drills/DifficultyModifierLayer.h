// During a drill, the player's health stays at the drill's value, whatever hits the fighter.
#pragma once

#include "fight/drills/DrillPart.h"

class DifficultyModifierLayer : public DrillPart<DifficultyModifierLayer>
{
public:
    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    static void BeginStep();

    Connection m_steps;
};
