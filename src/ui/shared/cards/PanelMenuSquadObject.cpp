/*
 * Draws a wrestler's card from an id and rarity, from whether the card stands for the player's
 * copy, and from a state that says what the card is for. InitSquad binds the wrestler; the
 * EnableSquad methods then change the state before they refresh, because rating, portrait and
 * frame depend on State(). The refresh overloads lead to RefreshSquad(const CharacterDetails*),
 * which does the drawing, and which subclasses override to add their own parts. It also stores
 * health and power for the popup behind the button. For owned authority wrestlers, an event
 * recolours the frame between refreshes.
 */
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Sprite.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/logging/GameLog.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelPopupItemInfo.h"

LISTED_COMPONENT(PanelMenuSquadObject);

void PanelMenuSquadObject::Describe(Fields& f)
{
    MenuCard::Describe(f);
    MEMBERS(f, spriteGlow, textureCharacter, objFrameAnim, obj7StarAnim, gridStars);
    SKIPPED(f, _id, _rarity, m_health, m_power, m_listening);
}

void PanelMenuSquadObject::OnButton_Select()
{
    // A handler set in OnSelect replaces the popup altogether. Without one, a hidden card does
    // nothing, since the popup would reveal the wrestler.
    if (OnSelect) return MenuCard::OnButton_Select();
    if (State() == eSquadState::HIDDEN || !ShownCharacter()) return;
    Button::Sounded("Button");
    const auto popup = Popups::Open<PanelPopupItemInfo>(
        ItemInfo(eItemCategory::CHARACTERS, static_cast<int>(_id), static_cast<int>(_rarity), 0, 0));
    // The popup is opened with id and rarity alone, so it is handed the numbers from the card's
    // last refresh.
    if (popup) popup->ShowNumbers(Rating(), m_health, m_power);
}

// --- The wrestler

const COwnedCharacter* PanelMenuSquadObject::OwnCopy() const
{
    return PlayerData::Current().GetOwnedCharacter(_id, _rarity).get();
}

const CharacterDetails* PanelMenuSquadObject::ShownCharacter() const
{
    // A missing copy falls back to the table, so the result can be a wrestler whom the player
    // doesn't have, even on an owned card.
    const COwnedCharacter* own = Owned() ? OwnCopy() : nullptr;
    return own ? own->m_character.get() : Warehouse::Current().m_CharMasterCollection.GetCharacter(_id, _rarity);
}

void PanelMenuSquadObject::InitSquad(eCharacterNames name, eRarity rarity, bool owned)
{
    _id = name;
    _rarity = rarity;
    SetOwned(owned);
    // OwnCopy looks up _id and _rarity, so both have to be set by now.
    const COwnedCharacter* own = owned ? OwnCopy() : nullptr;
    // Drops the connection made for the previous wrestler, so that a card used again doesn't react
    // twice. Whether a new one is needed is decided only here, not on a refresh.
    m_listening.Clear();
    if (own && own->m_character->m_IsAuthority)
        m_listening.Add(COwnedCharacter::OnAuthorityCharacterUpdatedEvent, this,
                        &PanelMenuSquadObject::OnAuthorityCharacterUpdated);
}

void PanelMenuSquadObject::InitSquad(const CharacterDetails& details, bool owned)
{
    InitSquad(details.m_eNames, details.m_characterRarity, owned);
    RefreshSquad(&details);
}

// --- The card's purpose

void PanelMenuSquadObject::EnableSquad(eSquadState state, const CharacterDetails& details)
{
    ChangeState(state);
    RefreshSquad(&details);
}

void PanelMenuSquadObject::RefreshBound()
{
    // An owned card takes the COwnedCharacter overload even if the copy is missing, and then ends
    // in the state NONE. The list card relies on this path to update its rest display.
    if (Owned())
        RefreshSquad();
    else
        RefreshSquad(ShownCharacter());
}

void PanelMenuSquadObject::EnableSquad(eSquadState state)
{
    ChangeState(state);
    RefreshBound();
}

void PanelMenuSquadObject::EnableSquadInfo()
{
    ChangeState(eSquadState::INFO);
    // Because of the fallback to the table, an owned card without a copy still shows a wrestler
    // here, where EnableSquad would hide it.
    RefreshSquad(ShownCharacter());
}

void PanelMenuSquadObject::EnableSquadSelect(const CharacterDetails& details, const OpponentData* opponent)
{
    ChangeState(eSquadState::SELECT);
    // Has to come after the change of state, because the fight card shows its arrows only in
    // SELECT. The refresh below then leaves them alone.
    ShowClassAdvantageOnPreFight(details, opponent);
    RefreshSquad(&details);
}

void PanelMenuSquadObject::EnableSquadHidden(const CharacterDetails& details, bool alternateHidden)
{
    ChangeState(eSquadState::HIDDEN, alternateHidden);
    RefreshSquad(&details);
}

// --- The wrestler's looks

Picture& PanelMenuSquadObject::Portrait() const { return *textureCharacter; }

void PanelMenuSquadObject::RefreshSquad() { RefreshSquad(OwnCopy()); }

void PanelMenuSquadObject::RefreshSquad(const COwnedCharacter* owned)
{
    RefreshSquad(owned ? owned->m_character.get() : nullptr);
}

static float RatingIn(eSquadState state, const CharacterDetails& details)
{
    // The same wrestler can show three different numbers: the rating with synergy in INFO, the one
    // with the class bonus in INFO_TAG and SELECT, and the plain one in the other states.
    switch (state) {
    case eSquadState::INFO:
        return details.m_CharRatingSynergy;
    case eSquadState::INFO_TAG:
    case eSquadState::SELECT:
        return details.m_CharRatingClassBonus;
    default:
        return details.m_CharRating;
    }
}

void PanelMenuSquadObject::RefreshSquad(const CharacterDetails* details)
{
    // Returns before anything is stored, so id, rarity, health and power stay those of the
    // previous wrestler.
    if (!details) {
        GameLog::Error("No CharacterDetails!");
        return ChangeState(eSquadState::NONE);
    }
    // Both are stored before anything is drawn, because ShowFrame and FrameColor read _rarity
    // rather than the details.
    _id = details->m_eNames;
    _rarity = details->m_characterRarity;
    ShowPortrait(*details);
    ShowName(details->GetNameDisplay());
    // Outside SELECT, the null opponent clears arrows left from an earlier use of the card. In
    // SELECT, this would wipe out what EnableSquadSelect has just shown, as the opponent isn't
    // known here.
    if (State() != eSquadState::SELECT) ShowClassAdvantageOnPreFight(*details, nullptr);
    ShowFrame(*details);
    if (gridStars) ShowStars(*gridStars, objHero.Get(), spriteHero.Get(), *details);
    m_health = details->m_Health;
    m_power = details->m_Damage;
    constexpr int smallest = 1;
    ShowRating(RatingIn(State(), *details), smallest);
}

void PanelMenuSquadObject::ShowPortrait(const CharacterDetails& details)
{
    const bool isHidden = State() == eSquadState::HIDDEN;
    // A null stands for no picture, so a hidden card gets the placeholder instead of the
    // wrestler's portrait.
    textureCharacter->SetTexture(GetCharacterTexture(isHidden ? nullptr : &details));
    textureCharacter->Object().SetLocalPosition(GetCharacterPosition(SquadLarge()));
    const bool isWithoutClass =
        GameManager::Mode() == eGameMode::VEXHOLD && details.m_characterColors == eCharacterColors::TRANSPERENT;
    if (spriteType) spriteType->SetSpriteName(isWithoutClass ? "" : GetTypeSprite(details.m_characterColors));
    // The glow keeps its own alpha, and only the tint follows the class.
    if (spriteGlow) spriteGlow->SetColor(GetTypeColor(details.m_characterColors).WithAlpha(spriteGlow->Alpha()));
}

void PanelMenuSquadObject::ShowFrame(const CharacterDetails& details)
{
    const bool isInactive = State() == eSquadState::INACTIVE;
    spriteFrame->SetSpriteName(State() == eSquadState::HIDDEN ? "SquadFrame3"
                                                              : GetCharacterFrame(_rarity, SquadLarge()));
    if (SquadLarge()) spriteFrame->SetMaterial(isInactive ? nullptr : GetCharacterFrameMaterial(_rarity, true));
    if (spriteFrameOverlay) SetCharacterFrameOverlay(*spriteFrameOverlay, _rarity, SquadLarge());
    if (spriteInfoBkg) spriteInfoBkg->SetWidth(GetInfoWidth(_rarity, SquadLarge()));
    if (objFrameAnim) objFrameAnim->SetActive(_rarity == eRarity::STAR_6 && !details.hide6StarFrameAnim);
    if (obj7StarAnim) obj7StarAnim->SetActive(_rarity == eRarity::STAR_7 && !details.hide7StarFrameAnim);
    // Has to follow the switching above, because animations that are off are passed over.
    DullFrameAnimations(isInactive);
    if (GameManager::Mode() == eGameMode::VEXHOLD)
        spriteFrame->SetColor(FrameColor(isInactive));
    else
        FadeColors(FrameColor(isInactive));
}

void PanelMenuSquadObject::ShowStars(Grid& stars, SceneObject* hero, Sprite* emblem, const CharacterDetails& details)
{
    ShowStars(stars, hero, emblem, details.m_characterRarity, details.m_OverDriveLevel > 0);
}

void PanelMenuSquadObject::ShowStars(Grid& stars, SceneObject* hero, Sprite* emblem, eRarity rarity, bool overdrive)
{
    // A count of 5 in a grid of 7 children shows children 0 to 4 and switches off 5 and 6. A
    // negative count stands for a wrestler without stars: all children go off, and `hero` appears
    // unless the rarity is NONE. The grid can't show more stars than it has children.
    const int count = CharacterDetails::GetCharacterStars(rarity);
    const char* name = GetRaritySprite(rarity, overdrive);
    for (int i = 0; i < stars.Object().ChildCount(); ++i) {
        SceneObject& star = stars.Object().Child(i);
        star.SetActive(i < count);
        if (i < count) star.Get<Sprite>()->SetSpriteName(name);
    }
    // The grid is arranged only after the loop, when it is settled which children are shown.
    stars.Reposition();
    if (hero) hero->SetActive(count < 0 && rarity != eRarity::NONE);
    if (emblem && count < 0) emblem->SetSpriteName(name);
}

static constexpr Color freeAgentGreen{0.0f, 1.0f, 0.0f, 1.0f};

Color PanelMenuSquadObject::FrameColor(bool inactive) const
{
    const COwnedCharacter* own = Owned() ? OwnCopy() : nullptr;
    // Green takes precedence over `inactive`, so a free agent's frame isn't darkened by its
    // colour.
    const bool isFreeAgent = own && own->m_character->m_IsAuthority && own->m_character->m_IsFreeAgentTypeActive;
    return isFreeAgent ? freeAgentGreen : GetCharacterFrameColor(_rarity, inactive);
}

void PanelMenuSquadObject::DullFrameAnimations(bool isDull)
{
    // Dull animations get about 0.48 for red, green and blue alike. Each sprite keeps its own
    // alpha, so transparent parts stay transparent.
    const float light = isDull ? 123.0f / 255.0f : 1.0f;
    for (const Ref<SceneObject>& animation : {objFrameAnim, obj7StarAnim}) {
        if (!animation || !animation->IsSetActive()) continue;
        for (Sprite* sprite : animation->GetAllInChildren<Sprite>(true))
            sprite->SetColor({light, light, light, sprite->Alpha()});
    }
}

void PanelMenuSquadObject::EnableSquadInactive(bool inactive)
{
    MenuCard::EnableSquadInactive(inactive);
    if (gridStars)
        for (Sprite* star : gridStars->Object().GetAllInChildren<Sprite>(true)) star->SetLight(inactive ? 0.5f : 1.0f);
    // The colour follows the argument and not State(), so a screen can dim the card and restore it
    // without a refresh.
    spriteFrame->SetColor(FrameColor(inactive));
    spriteFrame->SetMaterial(inactive ? nullptr : GetCharacterFrameMaterial(_rarity, true));
    DullFrameAnimations(inactive);
}

void PanelMenuSquadObject::OnAuthorityCharacterUpdated(bool isFreeAgent, eCharacterNames name, eRarity rarity)
{
    // The event isn't tied to one wrestler, so each listening card has to pass over reports about
    // others.
    if (!Owned() || name != _id || rarity != _rarity) return;
    const COwnedCharacter* own = OwnCopy();
    // The copy is looked up again, because the player's data may have changed since InitSquad
    // connected the card.
    if (!own || !own->m_character->m_IsAuthority) return;
    spriteFrame->SetColor(isFreeAgent ? freeAgentGreen : GetCharacterFrameColor(_rarity));
}

void PanelMenuSquadObject::ShowFrameSelect()
{
    SetCharacterFrameSelect(*spriteSelected, _rarity, State(), SquadLarge());
}
