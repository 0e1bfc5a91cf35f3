/*
 * Fills one line about the opponents: a sprite and a border in the style of a class, and a count.
 * The overload with a class sets the style and leaves the rest to the other one, which also serves
 * lines without a class.
 */
#include "screens/team/builder/PanelMenuSquadSelectOpponentObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuSquadSelectOpponentObject);

void PanelMenuSquadSelectOpponentObject::Describe(Fields& f) { MEMBERS(f, spriteType, spriteBorder, labelCount); }

void PanelMenuSquadSelectOpponentObject::SetOpponent(eCharacterColors classType, int count)
{
    spriteType->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(classType));
    spriteBorder->SetColor(PanelMenuSquadObject::GetTypeColor(classType));
    SetOpponent(count);
}

void PanelMenuSquadSelectOpponentObject::SetOpponent(int count)
{
    // A count of 0 fades the line, 1 shows it without a number, and 3 adds "x3".
    const float alpha = count < 1 ? 0.2f : 1.0f;
    spriteType->SetAlpha(alpha);
    spriteBorder->SetAlpha(alpha);
    labelCount->SetText("x" + std::to_string(count));
    labelCount->Object().SetActive(count > 1);
}
