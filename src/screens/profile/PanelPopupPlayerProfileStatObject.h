// A number in PanelPopupPlayerProfile, with its title.
#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <string>

class Label;

class PanelPopupPlayerProfileStatObject : public Component
{
public:
    Ref<Label> labelStat, labelValue;

    void Describe(Fields& f) override;
    void Show(const std::string& stat, int64_t value);
};
