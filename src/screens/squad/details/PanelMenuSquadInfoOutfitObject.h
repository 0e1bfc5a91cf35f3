// One look of a wrestler, his own one or an outfit.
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
        std::string icon;      // of its portrait
        eRarity rarity{};      // of whoever wears it
        bool selected = false; // he wears it
        bool locked = false;   // the player lacks it
        bool active = false;   // he stands on the stage in it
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
