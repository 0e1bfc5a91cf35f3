// While a drill runs, the player keeps the health that it gives him, whatever hits him.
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
