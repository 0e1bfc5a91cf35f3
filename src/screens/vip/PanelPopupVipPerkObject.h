// One thing that VIP passes are good for, and how each of them has it. A tap tells more.
#pragma once

#include "engine/scene/SceneObject.h"

#include <array>
#include <string>

class Label;

class PanelPopupVipPerkObject : public Component
{
public:
    static constexpr size_t passes = 3;

    Ref<Label> labelPerk;
    std::array<Ref<SceneObject>, passes> marks; // where a pass simply has it
    std::array<Ref<Label>, passes> labels;      // or how much of it

    void Describe(Fields& f) override;
    /// The key of its name; with "_DESC", of what it is. Factors: 0 for a pass without it, 1 for one that has it.
    void EnablePerk(const std::string& key, const std::array<float, passes>& factors);
    void OnButton_Info();

private:
    std::string m_key;
};
