// Stands on a button that takes energy from the player, while it shows how much.
#pragma once

#include "ui/framework/input/Cost.h"

class EnergyTag : public Cost
{
public:
    void Describe(Fields& f) override {}
    bool IsDue() const override { return true; }
    std::string Text() const override;
};
