// Two shows compete with each other. The popup explains this, shows which of the player's wrestlers belong to each
// show, and lets the player join one of them.
#pragma once

#include "roster/kinds/eShowType.h"
#include "ui/shared/PanelPopupInfoList.h"

class PanelMenuSquadObject;
class Sprite;

class PanelPopupBrandEvent : public PanelPopupInfoList
{
public:
    Ref<SceneObject> objInfo, objZaruveroze, objSelect; // the three pages of the popup
    Ref<SceneObject> objShows;                          // the names of the shows, on the last two pages
    Ref<Label> labelShow0, labelShow1;
    Ref<Sprite> spriteShow0, spriteShow1, spriteShowBkg0, spriteShowBkg1; // the logos of the two wrestling shows
    Ref<PanelMenuSquadObject> objCharacter0, objCharacter1;
    Ref<Label> labelZaruveroze0, labelZaruveroze1; // how many of the player's wrestlers belong to each show

    void Describe(Fields& f) override;
    void ShowPopup(const std::vector<eShowType>& shows);
    void OnButton_Left() override { Join(0); }
    void OnButton_Right() override { Join(1); }
    /// Turns to another page of the popup. On the last page, arrows lead from show to show instead.
    bool TurnPagesBy(int by) override { return !objSelect->IsSetActive() && PanelPopupInfoList::TurnPagesBy(by); }

protected:
    int MorePages() const override { return 2; }
    void ShowPage(int page) override;
    void DestroyPanel() override;

private:
    void Join(size_t show);

    std::vector<eShowType> m_shows;
};
