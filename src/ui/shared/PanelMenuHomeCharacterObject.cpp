/*
 * Fills the labels, the type sprite and the stars from one CharacterDetails, and leaves the
 * drawing of type and stars to PanelMenuSquadObject, so that they match the squad cards.
 */
#include "ui/shared/PanelMenuHomeCharacterObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/WholeRating.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuHomeCharacterObject);

void PanelMenuHomeCharacterObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelNickname, labelClass, labelRating, spriteType, gridStars, objHero, spriteHero);
}

void PanelMenuHomeCharacterObject::EnableCharacter(const CharacterDetails& details)
{
    // The key ends in the enum's name in upper case. Characters without such a text get an empty
    // label.
    const std::string nickname = "k_ROSTER_NICK_" + Text::ToUpper(EnumText(details.m_eNames));
    labelName->SetText(details.GetNameDisplay());
    labelNickname->SetText(Texts::Has(nickname) ? Texts::Get(nickname) : "");
    labelClass->SetText(details.GetCharacterClassText());
    // Both numbers are rounded the same way. The larger one serves as the maximum, so a rating of
    // 120 with a maximum of 100 reads as 120 out of 120.
    const int rating = WholeRating(details.m_CharRating), most = WholeRating(details.m_MaxCharRating);
    labelRating->SetText(Texts::Format("k_RATING_OUT_OF", rating, std::max(rating, most)));
    spriteType->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(details.m_characterColors));
    PanelMenuSquadObject::ShowStars(*gridStars, objHero.Get(), spriteHero.Get(), details);
}
