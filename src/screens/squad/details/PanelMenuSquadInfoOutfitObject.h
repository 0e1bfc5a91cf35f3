// One look of a wrestler: his usual one, or an outfit.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Label;
class Picture;
class Sprite;
enum class eRarity : int;

class PanelMenuSquadInfoOutfitObject : public Component
{
public:
    struct Look
    {
        std::string name;
        std::string icon;      // the icon of the portrait
        eRarity rarity{};      // the wrestler's stars
        bool selected = false; // whether the wrestler wears this look
        bool locked = false;   // whether the player doesn't have this look
        bool active = false;   // whether the figure on the stage shows this look
    };

    Ref<Sprite> spriteCharacterBkg, spriteFrame;
    Ref<Picture> textureCharacter;
    Ref<Label> labelName;
    Ref<SceneObject> objLocked, objSelected, objActive;
    std::function<void()> OnSelect;

    void Describe(Fields& f) override;
    void EnableOutfit(const Look& look);
    void OnButton_Select() { OnSelect(); }
};
