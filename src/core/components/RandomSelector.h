// Picks one of its names each time its object is activated. No name comes again before all others have.
// At rest: a layout that uses this component.
#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

class RandomSelector : public Component
{
public:
    std::vector<std::string> names;
    std::string current;

    void Describe(Fields& f) override;
    void OnActivated() override { RandomizeControlSet(); }
    void RandomizeControlSet();
    void SetCurrent(std::string name) { current = std::move(name); }

private:
    std::vector<std::string> m_left; // names that haven't been picked yet in this round
};
