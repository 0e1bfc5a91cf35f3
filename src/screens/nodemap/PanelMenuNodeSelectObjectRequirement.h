// A picture of what a node asks of the player's team: a wrestler, stars, a class ... They take turns with the node's
// own face.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

class Grid;
class Picture;
class Sprite;
enum class eCharacterColors : int;
enum class eCharacterNames : int;
enum class eRarity : int;
struct EntryEligibilty;

class PanelMenuNodeSelectObjectRequirement : public Component
{
public:
    Ref<SceneObject> objRequirementCharacter, objRequirementSprite, objRequirementTags; // one at a time
    Ref<Picture> textureRequirementCharacter;
    Ref<Grid> gridRequirementStars;
    Ref<SceneObject> objRequirementHero; // in their place for those without
    Ref<Sprite> spriteRequirementHero;
    Ref<Sprite> spriteRequirement, spriteRequirementAlt; // in front of the colour of a class

    void Describe(Fields& f) override;

    /// How many there are of the first kind that the rules have.
    static size_t CountOf(const EntryEligibilty& entry);
    void EnableRequirement(const EntryEligibilty& entry, size_t index);

private:
    void ShowCharacter(eCharacterNames name, eRarity rarity);
    void ShowRarity(eRarity rarity, bool overdrive);
    void ShowColor(eCharacterColors color);
    void ShowSprite(const std::string& sprite);
    void ShowOnly(const Ref<SceneObject>& part);
};
