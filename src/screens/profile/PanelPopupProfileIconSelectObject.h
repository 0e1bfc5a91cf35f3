// A picture in PanelPopupProfileIconSelect.
#pragma once

#include "engine/scene/SceneObject.h"

#include <memory>
#include <string>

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
    /// Shows a picture. `lock` says how to earn it; empty if the player has it.
    void EnableIcon(int index, std::shared_ptr<Texture> texture, std::string lock);
    void SelectIcon(bool isSelected, bool instant);
    void OnButton_Select();

private:
    int _index = -1;
    std::string m_lock;
};
