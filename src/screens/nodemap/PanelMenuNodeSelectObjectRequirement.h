// A picture of something that a node asks of the player's team: a wrestler, stars, a class and so on. It takes turns
// with the opponents or rewards at the node.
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
    Ref<SceneObject> objRequirementCharacter, objRequirementSprite, objRequirementTags; // only one of these is shown
    Ref<Picture> textureRequirementCharacter;
    Ref<Grid> gridRequirementStars;
    Ref<SceneObject> objRequirementHero; // replaces the stars for wrestlers without any
    Ref<Sprite> spriteRequirementHero;
    // spriteRequirement: the icon; for a class, spriteRequirementAlt shows the class's colour behind it
    Ref<Sprite> spriteRequirement, spriteRequirementAlt;

    void Describe(Fields& f) override;

    /// Returns how many pictures show which wrestlers the node admits. For example, a node for two classes has two
    /// pictures. If a node has rules about several things, such as classes and stars, only the first of them is shown.
    static size_t CountOf(const EntryEligibilty& entry);
    void EnableRequirement(const EntryEligibilty& entry, size_t index);

private:
    void ShowCharacter(eCharacterNames name, eRarity rarity);
    void ShowRarity(eRarity rarity, bool overdrive);
    void ShowColor(eCharacterColors color);
    void ShowSprite(const std::string& sprite);
    void ShowOnly(const Ref<SceneObject>& part);
};
