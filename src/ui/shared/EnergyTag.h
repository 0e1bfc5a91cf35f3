// Belongs to the price on a button that costs energy. While the price is shown, the Enter key doesn't choose the button
// by itself (see Cost).
#pragma once

#include "ui/framework/input/Cost.h"

class EnergyTag : public Cost
{
public:
    void Describe(Fields& f) override {}
    bool IsDue() const override { return true; }
    std::string Text() const override;
};
