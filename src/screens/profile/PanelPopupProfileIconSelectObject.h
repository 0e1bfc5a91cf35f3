// One picture in PanelPopupProfileIconSelect.
#pragma once

#include "engine/scene/SceneObject.h"

#include <memory>

class Picture;
class Sprite;
class Texture;

class PanelPopupProfileIconSelectObject : public Component
{
public:
    Ref<Picture> TextureIcon;
    Ref<Sprite> spriteSelected;
    Ref<SceneObject> objLock;

    void Describe(Fields& f) override;
    void EnableIcon(int index, std::shared_ptr<Texture> texture, bool isLocked);
    void SelectIcon(bool isSelected, bool instant);
    void OnButton_Select();

private:
    int _index = -1;
    bool _locked = false;
};
