// Before a loot case is opened that still gets better: when that is, and what will be in it then. Whoever opens it all
// the same reports Right.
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
    std::array<Ref<SceneObject>, most> objInfo; // one for each time that it gets better
    std::array<Ref<Label>, most> m_DateMonth, m_Chance;

    void Describe(Fields& f) override;
    void ShowPopup(const Gacha& gacha);
};
