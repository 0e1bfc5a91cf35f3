/*
 * Shows the class a wrestler is strong against and the one he is weak against. Show looks up both
 * with Against, which tries the classes one by one, and ShowClass puts the icon and name of each
 * on its pair of widgets.
 */
#include "screens/squad/SquadStrengths.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/texts/GameNames.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(SquadStrengths);

void SquadStrengths::Describe(Fields& f) { MEMBERS(f, labelBeats, labelFears, spriteBeats, spriteFears); }

/// Returns the class against which wrestlers of the class `own` are strong (`bonus` is 1) or weak (-1).
static eCharacterColors Against(eCharacterColors own, int bonus)
{
    // The search starts at 1, so the class with the value 0 is never tried, and the first match
    // wins.
    for (int other = 1; other < static_cast<int>(eCharacterColors::MAX); ++other)
        if (CharacterDetails::checkClassBonus(own, static_cast<eCharacterColors>(other)) == bonus)
            return static_cast<eCharacterColors>(other);
    // Without a match this value is returned, and ShowClass displays it like any other.
    return eCharacterColors::TRANSPERENT;
}

static void ShowClass(eCharacterColors type, Sprite& sprite, Label& label)
{
    sprite.SetSpriteName(PanelMenuSquadObject::GetTypeSprite(type));
    label.SetText(GameTexts::GetClassName(type));
}

void SquadStrengths::Show(const CharacterDetails& details)
{
    ShowClass(Against(details.m_characterColors, 1), *spriteBeats, *labelBeats);
    ShowClass(Against(details.m_characterColors, -1), *spriteFears, *labelFears);
}
