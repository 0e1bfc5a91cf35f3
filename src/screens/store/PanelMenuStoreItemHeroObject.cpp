#include "screens/store/PanelMenuStoreItemHeroObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"
#include "ui/shared/cards/Pose.h"

LISTED_COMPONENT(PanelMenuStoreItemHeroObject);

void PanelMenuStoreItemHeroObject::Describe(Fields& f)
{
    PanelMenuStoreItem::Describe(f);
    MEMBERS(f, textureFigure, gridStars);
}

void PanelMenuStoreItemHeroObject::LoadIcon()
{
    const CharacterDetails* wrestler = Warehouse::Current().m_CharMasterCollection.GetCharacter(
        static_cast<eCharacterNames>(m_product.m_subType1), static_cast<eRarity>(m_product.m_subType2));
    textureFigure->SetTexture(wrestler ? FigureOf(*wrestler) : nullptr);
    gridStars->Object().SetActive(wrestler != nullptr);
    if (wrestler) PanelMenuSquadObject::ShowStars(*gridStars, nullptr, nullptr, *wrestler);
}
