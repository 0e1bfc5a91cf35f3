/*
 * Fills one entry of a wrestler's looks from a `Look`: portrait, frame, name and three marks,
 * while a press is passed on through `OnSelect`.
 */
#include "screens/squad/details/PanelMenuSquadInfoOutfitObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuSquadInfoOutfitObject);

void PanelMenuSquadInfoOutfitObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, spriteCharacterBkg, spriteFrame, textureCharacter, labelName, objLocked, objSelected, objActive,
            &PanelMenuSquadInfoOutfitObject::OnButton_Select);
    SKIPPED(f, OnSelect);
}

void PanelMenuSquadInfoOutfitObject::EnableOutfit(const Look& look)
{
    constexpr Color dark{0.5f, 0.5f, 0.5f, 1.0f}, bright{1.0f, 1.0f, 1.0f, 1.0f};
    textureCharacter->SetTexture(Resources::Load<Texture>("03_UI_Assets/Textures/Characters/" + look.icon));
    // A look that the player lacks is greyed on portrait and background, and the frame is told of
    // the lock too, so that the parts agree.
    textureCharacter->SetColor(look.locked ? dark : bright);
    spriteCharacterBkg->SetColor(look.locked ? dark : bright);
    PanelMenuSquadObject::SetCharacterFrame(*spriteFrame, look.rarity, look.locked);
    labelName->SetText(look.name);
    objLocked->SetActive(look.locked);
    // These two marks are independent: the stage can show one look while the wrestler still wears
    // another.
    objSelected->SetActive(look.selected);
    objActive->SetActive(look.active);
}
