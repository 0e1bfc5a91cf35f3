// A perk of the VIP passes, and which of them have it. A tap explains it.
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
    // for perks without a factor, which a pass simply has or lacks: marks in the columns of the passes that have the
    // perk
    std::array<Ref<SceneObject>, passes> marks;
    // for perks with a factor: the factor in the column of each pass that has the perk
    std::array<Ref<Label>, passes> labels;

    void Describe(Fields& f) override;
    /// Shows a perk. `key` is the key of its name; with "_DESC" added, that of its explanation. `factors` has a value
    /// for each pass: 0 if it doesn't have the perk, 1 if it simply has it, otherwise the factor.
    void EnablePerk(const std::string& key, const std::array<float, passes>& factors);
    void OnButton_Info();

private:
    std::string m_key;
};
