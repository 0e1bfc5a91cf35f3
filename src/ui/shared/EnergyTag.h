// Marks a button that costs energy, as long as the button shows how much.
#pragma once

#include "ui/framework/input/Cost.h"

class EnergyTag : public Cost
{
public:
    void Describe(Fields& f) override {}
    bool IsDue() const override { return true; }
    std::string Text() const override;
};
