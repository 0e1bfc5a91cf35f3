/*
 * Turns the flags of a Look into the status text, its color and the set of buttons that the popup
 * offers.
 */
#include "screens/squad/details/PanelPopupOutfitUse.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

LISTED_COMPONENT(PanelPopupOutfitUse);

void PanelPopupOutfitUse::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, textureCharacter, labelInfo, labelStatus, gridButtons, buttonPreview, buttonUse, buttonBuy,
            colorSelected, colorUnlocked, colorLocked);
}

void PanelPopupOutfitUse::ShowPopup(const Look& look)
{
    labelTitle->SetText(look.title);
    textureCharacter->SetTexture(Resources::Load<Texture>("03_UI_Assets/Textures/Characters/" + look.icon));
    labelInfo->SetText(look.info);
    // The worn look counts first: if a look is both selected and locked, text and color say
    // selected.
    labelStatus->SetText(Texts::Get(look.selected ? "k_SQUAD_OUTFITS_SELECTED"
                                    : look.locked ? "k_SQUAD_OUTFITS_LOCKED"
                                                  : "k_SQUAD_OUTFITS_UNLOCKED"));
    labelStatus->SetColor(look.selected ? colorSelected : look.locked ? colorLocked : colorUnlocked);
    buttonPreview->SetActive(!look.isShown);
    // The two buttons exclude each other, since one needs an unlocked look and the other a locked
    // one. A locked look that isn't sold gets neither.
    buttonUse->SetActive(!look.selected && !look.locked);
    buttonBuy->SetActive(look.locked && look.isSold);
    // Comes after the buttons are switched, so that the grid arranges the ones now visible.
    gridButtons->Reposition();
}
