// A crest in PanelPopupAllianceIconSelect.
#pragma once

#include "engine/scene/Component.h"

class Picture;
class Sprite;

class PanelPopupAllianceIconSelectObject : public Component
{
public:
    Ref<Picture> TextureIcon;
    Ref<Sprite> spriteSelected;

    void Describe(Fields& f) override;
    void EnableIcon(int index, bool isSelected);
    void SelectIcon(bool isSelected, bool instant);
    int Index() const { return _index; }
    void OnButton_Select();

private:
    // Number of the crest shown, counted from 0. It is -1 until EnableIcon runs, so that an
    // unfilled cell matches no crest.
    int _index = -1;
};
