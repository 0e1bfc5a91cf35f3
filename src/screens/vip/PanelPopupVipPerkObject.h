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
    std::array<Ref<SceneObject>, passes> marks; // for passes that simply have the perk
    std::array<Ref<Label>, passes> labels;      // for passes that have it with a factor

    void Describe(Fields& f) override;
    /// `key` is that of the perk's name; with "_DESC", it is that of the explanation. Factors: 0: the pass doesn't have
    /// the perk, 1: it has it, others: by how much.
    void EnablePerk(const std::string& key, const std::array<float, passes>& factors);
    void OnButton_Info();

private:
    std::string m_key;
};
