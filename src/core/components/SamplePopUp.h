// An example of popups and notices: opens a popup and shows the answer.
// At rest: a layout that uses this component.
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
