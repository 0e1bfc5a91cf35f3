// A wrestler's card: the portrait in a frame for the wrestler's stars, with class, rating and name. A screen chooses
// the wrestler and the purpose of the card, and refreshes it when the wrestler has changed.
//
//     card->InitSquad(name, rarity, true);
//     card->EnableSquadAll();
//
// The static functions return the sprites and colours of stars and classes for other widgets, too.
#pragma once

#include "engine/base/Connections.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "ui/shared/cards/MenuCard.h"

#include <memory>

class COwnedCharacter;
class CharacterDetails;
class Grid;
class Material;
class Texture;
enum class eFightGender : int;
enum class eMoveGender : int;
enum class eRankUpMaterialTypes : int;
enum class eShowType : int;
struct OpponentData;

class PanelMenuSquadObject : public MenuCard
{
public:
    static constexpr const char* SPRITE_STAR = "SquadStar";
    static constexpr const char* SPRITE_STAR_OVERDRIVE = "SquadStarOverdrive";
    static constexpr const char* SPRITE_HERO = "StarHero";
    static constexpr const char* SPRITE_HERO_OVERDRIVE = "StarHeroOverdrive";
    static constexpr const char* SPRITE_RISING = "RisingStar";
    static constexpr const char* SPRITE_RISING_OVERDRIVE = "RisingStarOverdrive";

    Ref<Sprite> spriteGlow; // light behind the wrestler, in the colour of the wrestler's class
    Ref<Picture> textureCharacter;
    Ref<SceneObject> objFrameAnim; // an animated frame for wrestlers with six stars
    Ref<SceneObject> obj7StarAnim; // an animated frame for wrestlers with seven stars
    Ref<Grid> gridStars;

    void Describe(Fields& f) override;
    void OnButton_Select() override;

    // --- The wrestler. If the player has the wrestler, the card follows the time of the free agent's contract.

    void InitSquad(eCharacterNames name, eRarity rarity, bool owned);
    void InitSquad(const CharacterDetails& details, bool owned);

    // --- The card's purpose. Without details, it shows the wrestler that was set before.

    void EnableSquadAll() { EnableSquad(eSquadState::ALL); }
    void EnableSquad(eSquadState state);
    void EnableSquadInfo();
    void EnableSquadInfo(const CharacterDetails& details) { EnableSquad(eSquadState::INFO, details); }
    void EnableSquadInfoTag(const CharacterDetails& details) { EnableSquad(eSquadState::INFO_TAG, details); }
    void EnableSquadSelect(const CharacterDetails& details, const OpponentData* opponent);
    using MenuCard::EnableSquadInactive;
    void EnableSquadInactive(const CharacterDetails& details) { EnableSquad(eSquadState::INACTIVE, details); }
    void EnableSquadHidden(const CharacterDetails& details, bool alternateHidden = false);
    void EnableSquad(eSquadState state, const CharacterDetails& details);

    // --- After the wrestler has changed

    void RefreshSquad();
    virtual void RefreshSquad(const COwnedCharacter* owned);
    /// Shows this wrestler on the card; null hides the card.
    virtual void RefreshSquad(const CharacterDetails* details);
    /// Shows whether the wrestler's class has an advantage. `opponent` is null if there is none yet.
    virtual void ShowClassAdvantageOnPreFight(const CharacterDetails&, const OpponentData*) {}
    void EnableSquadInactive(bool inactive) override;
    virtual void UpdateHealth(float, float, bool) {}

    eCharacterNames CharID() const { return _id; }
    eRarity Rarity() const { return _rarity; }
    /// Returns the player's own copy of the wrestler, or the one from the table. Null if the card has no wrestler.
    const CharacterDetails* ShownCharacter() const;

    // --- The looks of stars and classes, for all widgets. Lists have large cards.

    /// Gives a portrait's frame the shape and colour for wrestlers with these stars; a darker colour if `inactive`.
    static void SetCharacterFrame(Sprite& frame, eRarity rarity, bool inactive = false);
    static const char* GetCharacterFrame(eRarity rarity, bool list = false);
    static void SetCharacterFrameOverlay(Sprite& overlay, eRarity rarity, bool list = false);
    /// Returns the sprite that lies over the frame of wrestlers with these stars; "NA" if there is none. `list` chooses
    /// the large version, for cards in lists.
    static const char* GetCharacterFrameOverlay(eRarity rarity, bool list = false);
    /// Returns the material that makes the frame shine; null for wrestlers with few stars. `scroll` chooses the version
    /// for lists that scroll.
    static std::shared_ptr<Material> GetCharacterFrameMaterial(eRarity rarity, bool scroll);
    static Color GetCharacterFrameColor(eRarity rarity, bool inactive = false);
    static void SetCharacterFrameSelect(Sprite& select, eRarity rarity, eSquadState state, bool list = false);
    static int GetInfoWidth(eRarity rarity, bool list = false);
    static int GetInfoHeight(eRarity rarity, bool tag);
    static Vec3 GetCharacterPosition(bool list);
    static const char* GetRaritySprite(eRarity rarity, bool overdrive);
    static const char* GetTypeSprite(eCharacterColors type);
    static const char* GetTypeSprite(eRankUpMaterialTypes type);
    static Color GetTypeColor(eCharacterColors type, bool experience = false);
    static Color GetTypeColor(eRankUpMaterialTypes type);
    /// Returns the sign of a show; empty for shows that belong to a single event.
    static const char* GetShowSprite(eShowType type);
    static Color GetShowColor(eShowType type); // the colour behind the sign of a show
    static const char* GetGenderSprite(eFightGender gender);
    static const char* GetGenderSprite(eMoveGender gender);
    /// Returns the wrestler's picture; the texture "NONE" if there is none.
    static std::shared_ptr<Texture> GetCharacterTexture(const CharacterDetails* details);
    /// Shows as many of the grid's children as the wrestler has stars. For a wrestler without stars, shows `hero`
    /// instead, with the right sprite on `emblem`.
    static void ShowStars(Grid& stars, SceneObject* hero, Sprite* emblem, const CharacterDetails& details);
    static void ShowStars(Grid& stars, SceneObject* hero, Sprite* emblem, eRarity rarity, bool overdrive);

protected:
    Picture& Portrait() const override;
    void ShowFrameSelect() override;

private:
    const COwnedCharacter* OwnCopy() const;
    void RefreshBound();
    void ShowPortrait(const CharacterDetails& details);
    void ShowFrame(const CharacterDetails& details);
    /// Returns the colour of the card's frame: green while the wrestler has a valid contract as a free agent, otherwise
    /// the colour for the wrestler's stars, which is darker if `inactive`.
    Color FrameColor(bool inactive) const;
    void DullFrameAnimations(bool isDull);
    void OnAuthorityCharacterUpdated(bool isFreeAgent, eCharacterNames name, eRarity rarity);

    eCharacterNames _id = eCharacterNames::None;
    eRarity _rarity = eRarity::NONE;
    // numbers of the wrestler whom the card shows, who may be better trained than the one of the game's table
    float m_health = 0.0f, m_power = 0.0f;
    Connections m_listening;
};
