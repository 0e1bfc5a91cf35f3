// Lies over the vault while cases open: nothing else can be pressed, a tap stops the reel or goes on, and a wrestler
// who comes out of one is introduced.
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
    Ref<SceneObject> widgetCharacter; // slides in
    Ref<Widget> spriteCharacterBkg;
    Ref<Widget> spriteNote; // whether he has that one already, and where it can't go yet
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
