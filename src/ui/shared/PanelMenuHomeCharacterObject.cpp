#include "ui/shared/PanelMenuHomeCharacterObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuHomeCharacterObject);

void PanelMenuHomeCharacterObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelClass, labelRating, spriteType, gridStars, objHero, spriteHero);
}

void PanelMenuHomeCharacterObject::EnableCharacter(const CharacterDetails& details)
{
    labelName->SetText(details.GetNameDisplay());
    labelClass->SetText(details.GetCharacterClassText());
    labelRating->SetText(Texts::Format("k_RATING", details.m_CharRating));
    spriteType->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(details.m_characterColors));
    PanelMenuSquadObject::ShowStars(*gridStars, objHero.Get(), spriteHero.Get(), details);
}
