// A title in PanelPopUpTitleSystem.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"
#include "items/kinds/eTitle.h"

class Label;
class Sprite;
class Title;

class PanelPopUpTitleSystemObject : public Component
{
public:
    Ref<SceneObject> objSelection;
    Ref<Sprite> spriteBkg;
    Ref<Label> labelTitle;
    Ref<Sprite> spriteTitleIcon;
    Color activeColor; // the colour behind the title that the player wears

    void Describe(Fields& f) override;
    void InitTitle(int id, const Title& title, bool isOwned, bool isSelf);
    void ShowActive(eTitle worn);
    void UpdateSelection(int selectionId);
    eTitle GetTitle() const { return _eTitle; }
    void OnButton_Selected();
    void OnButton_Info();

private:
    int _id = -1;
    eTitle _eTitle = eTitle::NONE;
    bool _isOwned = false;
    bool _isSelf = false; // whether the popup shows the local player's titles, so that one can be chosen
};
