// Lies over the vault while loot cases open. A tap anywhere stops the reel of possible contents, or goes on. It
// introduces wrestlers who come out of a case.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

class GachaItem;
class Grid;
class Label;
class Sprite;
class Widget;

class PanelMenuLootOpen : public Component
{
public:
    Ref<SceneObject> tapToStop;
    Ref<SceneObject> widgetCharacter; // the wrestler from the case, with name and rating; slides in from below
    Ref<Widget> spriteCharacterBkg;
    // says whether the player has the wrestler already, and which team the wrestler can't join yet
    Ref<Widget> spriteNote;
    Ref<Label> labelNote, labelName, labelRating;
    Ref<Sprite> spriteType;
    Ref<Grid> gridStars;
    Ref<SceneObject> objHero;
    Ref<Sprite> spriteHero;

    void LootOpenToggle(bool toggle);
    void LootOpened(const GachaItem& item);
    void LootOpenedReset();
    void OnButton_Skip();

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    Connections m_listening;
};
