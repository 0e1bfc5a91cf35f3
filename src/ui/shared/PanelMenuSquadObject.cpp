/*
 * Shows a wrestler as a card, either the player's own copy or the one from the master collection.
 * InitSquad sets who it is and starts listening for changes of free agent status; EnableSquad then
 * looks up the details, or is given them, and draws the card through Refresh. The state in _state
 * decides which parts are visible, which rating is shown and whether the card is dimmed. Many
 * widgets are optional, so that different layouts can share this code. Static helpers such as
 * ShowStars also serve other tiles.
 */
#include "ui/shared/PanelMenuSquadObject.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Sprite.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuSquadObject);

const EnumTable& NamesOf(eSquadState)
{
    static const EnumTable names{{"NONE", -1},  {"ALL", 0},     {"INFO", 1},   {"INFO_TAG", 2},
                                 {"SELECT", 3}, {"DEFENSE", 4}, {"HIDDEN", 5}, {"INACTIVE", 6}};
    return names;
}

void PanelMenuSquadObject::Describe(Fields& f)
{
    MEMBERS(f, spriteFrame, spriteFrameOverlay, spriteGlow, textureCharacter, widgetInfo, labelRating, labelName,
            spriteType, gridStars, objHero, spriteHero, widgetHidden, spriteSelected,
            &PanelMenuSquadObject::OnButton_Select);
    SKIPPED(f, OnSelect, _id, _rarity, _owned, _isFreeAgent, _rating, _state, m_listening);
}

// --- Who it is

void PanelMenuSquadObject::InitSquad(eCharacterNames name, eRarity rarity, bool owned)
{
    _id = name;
    _rarity = rarity;
    _owned = owned;
    // Cleared first, so that a card that is set up again doesn't listen twice.
    m_listening.Clear();
    m_listening.Add(COwnedCharacter::OnAuthorityCharacterUpdatedEvent, this,
                    &PanelMenuSquadObject::OnAuthorityCharacterUpdated);
}

const CharacterDetails* PanelMenuSquadObject::Bound() const
{
    const CharacterDetails* owned = _owned ? PlayerData::Current().GetOwnedCharacterDetails(_id, _rarity) : nullptr;
    // A copy that the player turns out not to own is replaced by the master entry. Null only if
    // that is missing too, in which case EnableSquad hides the card.
    return owned ? owned : Warehouse::Current().m_CharMasterCollection.GetCharacter(_id, _rarity);
}

void PanelMenuSquadObject::EnableSquad(eSquadState state)
{
    if (const CharacterDetails* details = Bound())
        EnableSquad(state, *details);
    else
        DisableSquad();
}

void PanelMenuSquadObject::EnableSquad(eSquadState state, const CharacterDetails& details)
{
    _state = state;
    // Taken from the details, since callers may pass another wrestler than InitSquad named. The
    // frame and the filter in OnAuthorityCharacterUpdated rely on these two.
    _id = details.m_eNames;
    _rarity = details.m_characterRarity;
    Object().SetActive(true);
    if (widgetInfo) widgetInfo->SetActive(state != eSquadState::HIDDEN && state != eSquadState::INACTIVE);
    if (widgetHidden) widgetHidden->SetActive(state == eSquadState::HIDDEN);
    Refresh(details);
}

void PanelMenuSquadObject::OnButton_Select()
{
    if (OnSelect) OnSelect();
}

void PanelMenuSquadObject::ToggleSelected(bool selected)
{
    if (spriteSelected) spriteSelected->SetEnabled(selected);
}

void PanelMenuSquadObject::DisableSquad()
{
    _state = eSquadState::NONE;
    Object().SetActive(false);
}

// --- How he looks

void PanelMenuSquadObject::Refresh(const CharacterDetails& details)
{
    // A hidden wrestler gets the texture for null details, so his picture isn't given away.
    textureCharacter->SetTexture(GetCharacterTexture(_state == eSquadState::HIDDEN ? nullptr : &details));
    spriteFrame->SetSpriteName(GetCharacterFrame(_rarity));
    if (labelName) labelName->SetText(details.GetNameDisplay());
    if (spriteType) spriteType->SetSpriteName(GetTypeSprite(details.m_characterColors));
    // Only the hue changes; the glow keeps the strength set in its layout.
    if (spriteGlow) spriteGlow->SetColor(GetTypeColor(details.m_characterColors).WithAlpha(spriteGlow->Alpha()));
    if (gridStars) ShowStars(*gridStars, objHero.Get(), spriteHero.Get(), details);
    // Has to precede Tint, which chooses the frame's colour by it.
    _isFreeAgent = _owned && details.m_IsAuthority && details.m_IsFreeAgentTypeActive;
    Tint(_state == eSquadState::INACTIVE);
    ShowRating(details);
}

void PanelMenuSquadObject::ShowStars(Grid& stars, SceneObject* hero, Sprite* emblem, const CharacterDetails& details)
{
    int count = details.GetCharacterStars();
    const char* name = GetRaritySprite(details.m_characterRarity, details.m_OverDriveLevel > 0);
    // The grid's children are switched on and off, not created, so it can show no more stars than
    // it has. A negative count shows none and brings up the hero emblem instead.
    for (int i = 0; i < stars.Object().ChildCount(); ++i) {
        SceneObject& star = stars.Object().Child(i);
        star.SetActive(i < count);
        if (i < count) star.Get<Sprite>()->SetSpriteName(name);
    }
    stars.Reposition();
    if (hero) hero->SetActive(count < 0);
    if (emblem && count < 0) emblem->SetSpriteName(name);
}

int PanelMenuSquadObject::GetRating(float rating)
{
    constexpr float rounding = 0.01f;
    // Rounds up, but ignores an excess of up to about 0.01, such as arithmetic can leave behind:
    // 100.005 stays 100, while 100.5 becomes 101.
    return static_cast<int>(std::ceil(rating - rounding));
}

void PanelMenuSquadObject::ShowRating(const CharacterDetails& details)
{
    float rating = _state == eSquadState::INFO_TAG || _state == eSquadState::SELECT ? details.m_CharRatingClassBonus
                   : _state == eSquadState::INFO                                    ? details.m_CharRatingSynergy
                                                                                    : details.m_CharRating;
    _rating = GetRating(rating);
    // Ratings below 1 leave the label empty instead of showing a zero.
    if (labelRating) labelRating->SetText(_rating < 1 ? "" : Text::Format("{0:n0}", _rating));
}

void PanelMenuSquadObject::Tint(bool inactive)
{
    constexpr Color green{0.0f, 1.0f, 0.0f, 1.0f};
    float light = inactive ? 0.5f : 1.0f;
    // Green takes precedence over the inactive colour, so a free agent's frame stays green while
    // the rest is dimmed.
    spriteFrame->SetColor(_isFreeAgent ? green : GetCharacterFrameColor(_rarity, inactive));
    const Ref<Widget> dimmed[] = {spriteFrameOverlay, textureCharacter, labelRating, labelName, spriteType, spriteHero};
    for (const Ref<Widget>& widget : dimmed)
        if (widget) widget->SetColor({light, light, light, widget->Alpha()});
    if (!gridStars) return;
    for (Sprite* star : gridStars->Object().GetAllInChildren<Sprite>(true)) star->SetColor({light, light, light, 1.0f});
}

// Leaves _state alone, so the next Refresh or change of free agent status tints the card by its
// state again.
void PanelMenuSquadObject::EnableSquadInactive(bool inactive) { Tint(inactive); }

void PanelMenuSquadObject::OnAuthorityCharacterUpdated(bool isFreeAgent, eCharacterNames name, eRarity rarity)
{
    // The event is raised for any wrestler, so each card picks out its own by name and rarity.
    // Cards that don't show the player's copy ignore it.
    if (!_owned || name != _id || rarity != _rarity) return;
    _isFreeAgent = isFreeAgent;
    Tint(_state == eSquadState::INACTIVE);
}
