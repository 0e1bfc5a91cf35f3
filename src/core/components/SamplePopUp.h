// Shows how popups and notices work together: opens a popup and tells what was answered.
// At rest: a layout with one, for whoever tries out popups.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class SamplePopUp : public Component
{
public:
    void Describe(Fields& f) override;
    void ShowPopUp(std::string name);
    void OnCommand(std::string command);
};
