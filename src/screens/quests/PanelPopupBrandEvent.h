// Two shows compete, and the player joins one of them, now or another time.
#pragma once

#include "roster/kinds/eShowType.h"
#include "ui/framework/PopUpBase.h"

#include <vector>

class Label;
class PanelMenuSquadObject;

class PanelPopupBrandEvent : public PopUpBase
{
public:
    Ref<Label> labelShow0, labelShow1;
    Ref<PanelMenuSquadObject> objCharacter0, objCharacter1;
    Ref<Label> labelZaruveroze0, labelZaruveroze1; // how many he has

    void Describe(Fields& f) override;
    void ShowPopup(const std::vector<eShowType>& shows);
    void OnButton_Left() override { Join(0); }
    void OnButton_Right() override { Join(1); }

private:
    void Join(size_t show);

    std::vector<eShowType> m_shows;
};
