// A wrestler's card: his portrait in the frame of his stars, with class, rating and, where the layout has room, his
// name. A screen binds it to somebody, or hands it whoever it is to show, and says what for.
//
//     card->InitSquad(name, rarity, true);
//     card->EnableSquad(eSquadState::ALL);
//
// What belongs to stars and classes in other widgets too, their sprites and colours, stands here once.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <functional>

class CharacterDetails;
class Grid;
class Label;
class Picture;
class Sprite;
class Texture;
class Widget;

enum class eSquadState : int
{
    NONE = -1, // hidden
    ALL,
    INFO,     // his rating counts what his team gives him
    INFO_TAG, // and these two what his class makes of the opponent's
    SELECT,
    DEFENSE,
    HIDDEN,  // nobody may know yet who it is
    INACTIVE // he can't take part
};
const EnumTable& NamesOf(eSquadState);

class PanelMenuSquadObject : public Component
{
public:
    // Some may be absent.
    Ref<Sprite> spriteFrame, spriteFrameOverlay, spriteGlow;
    Ref<Picture> textureCharacter;
    Ref<SceneObject> widgetInfo; // all that is written on the card
    Ref<Label> labelRating, labelName;
    Ref<Sprite> spriteType;
    Ref<Grid> gridStars;
    Ref<SceneObject> objHero; // in the place of stars
    Ref<Sprite> spriteHero;
    Ref<SceneObject> widgetHidden; // covers him
    Ref<Widget> spriteSelected;
    std::function<void()> OnSelect; // a tap on it; without one it is only looked at

    void Describe(Fields& f) override;
    void OnButton_Select();

    void InitSquad(eCharacterNames name, eRarity rarity, bool owned);
    /// Whom it is bound to.
    void EnableSquad(eSquadState state);
    void EnableSquad(eSquadState state, const CharacterDetails& details);
    void DisableSquad();
    /// Greyed, or as he was.
    void EnableSquadInactive(bool inactive);
    void ToggleSelected(bool selected);
    /// The player's own copy, or the one of the master table. Null for nobody.
    const CharacterDetails* Bound() const;

    int Rating() const { return _rating; }
    eSquadState State() const { return _state; }
    eCharacterNames CharID() const { return _id; }
    eRarity Rarity() const { return _rarity; }

    // --- How stars and classes look everywhere

    static const char* GetCharacterFrame(eRarity rarity);
    static Color GetCharacterFrameColor(eRarity rarity, bool inactive = false);
    static const char* GetRaritySprite(eRarity rarity, bool overdrive);
    static const char* GetTypeSprite(eCharacterColors type);
    static Color GetTypeColor(eCharacterColors type);
    /// Whole, and the same on cards and elsewhere.
    static int GetRating(float rating);
    /// "NONE" where there is no picture of him.
    static std::shared_ptr<Texture> GetCharacterTexture(const CharacterDetails* details);
    /// As many of the grid's children as he has stars; the emblem for those without.
    static void ShowStars(Grid& stars, SceneObject* hero, Sprite* emblem, const CharacterDetails& details);

private:
    void Refresh(const CharacterDetails& details);
    void ShowRating(const CharacterDetails& details);
    void Tint(bool inactive);
    void OnAuthorityCharacterUpdated(bool isFreeAgent, eCharacterNames name, eRarity rarity);

    eCharacterNames _id = eCharacterNames::None;
    eRarity _rarity = eRarity::NONE;
    bool _owned = false;
    bool _isFreeAgent = false; // and shows it by a green frame
    int _rating = 0;
    eSquadState _state = eSquadState::NONE;
    Connections m_listening;
};
