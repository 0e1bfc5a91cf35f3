// A warning before the player opens a loot case that will still improve: when that happens, and what it will contain.
// The right button opens it anyway.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <array>

class Gacha;
class Label;

class PanelPopupItemGachaEarly : public PopUpBase
{
public:
    static constexpr size_t most = 4;

    Ref<Label> labelTitle;
    // one text for each date on which the chances in the loot case become better
    std::array<Ref<SceneObject>, most> objInfo;
    std::array<Ref<Label>, most> m_DateMonth, m_Chance;

    void Describe(Fields& f) override;
    void ShowPopup(const Gacha& gacha);
};
