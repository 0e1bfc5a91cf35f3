// Two shows compete. Pages tell what that means, then the player sees who of his belongs to which of them, and joins
// one, now or another time.
#pragma once

#include "roster/kinds/eShowType.h"
#include "ui/shared/PanelPopupInfoList.h"

class PanelMenuSquadObject;
class Sprite;

class PanelPopupBrandEvent : public PanelPopupInfoList
{
public:
    Ref<SceneObject> objInfo, objZaruveroze, objSelect; // the pages
    Ref<SceneObject> objShows;                          // their names, on the last two
    Ref<Label> labelShow0, labelShow1;
    Ref<Sprite> spriteShow0, spriteShow1, spriteShowBkg0, spriteShowBkg1; // their signs
    Ref<PanelMenuSquadObject> objCharacter0, objCharacter1;
    Ref<Label> labelZaruveroze0, labelZaruveroze1; // how many he has

    void Describe(Fields& f) override;
    void ShowPopup(const std::vector<eShowType>& shows);
    void OnButton_Left() override { Join(0); }
    void OnButton_Right() override { Join(1); }
    /// On the last page arrows lead from show to show.
    bool Leaf(int by) override { return !objSelect->IsSetActive() && PanelPopupInfoList::Leaf(by); }

protected:
    int MorePages() const override { return 2; }
    void ShowPage(int page) override;
    void DestroyPanel() override;

private:
    void Join(size_t show);

    std::vector<eShowType> m_shows;
};
