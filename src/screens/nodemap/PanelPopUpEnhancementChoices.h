// A node lets the player choose what its fight raises or lowers. Until he has fought there he may change his mind only
// by beginning the episode anew.
#pragma once

#include "roster/stats/EnhancementData.h"
#include "ui/framework/PopUpBase.h"

#include <functional>
#include <vector>

class Grid;

class PanelPopUpEnhancementChoices : public PopUpBase
{
public:
    using Choose = std::function<void(const EnhancementData& chosen)>;

    Ref<Grid> gridActive;

    void Describe(Fields& f) override;
    /// Without a function they are only looked at.
    void ShowPopup(const std::vector<EnhancementData>& choices, Choose choose);
};
