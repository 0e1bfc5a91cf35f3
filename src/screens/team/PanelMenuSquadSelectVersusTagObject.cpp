/*
 * Pairs one opponent with the player's wrestler who faces him, each with a card and an info block.
 * Both sides get their cards from ShowCard, but a tap on the player's card leads to OnSelect,
 * while one on the opponent's card opens his abilities. EnablePlayer and DisablePlayer keep
 * TeamIndex in line with what is shown. Call StandAlone after them, as it reads whether the
 * player's side is active.
 */
#include "screens/team/PanelMenuSquadSelectVersusTagObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/team/SelectVersusInfo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuSquadSelectVersusTagObject);

void PanelMenuSquadSelectVersusTagObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, objPlayer, objOpponent, infoPlayer, infoOpponent, objSquadPlayer, objSquadOpponent, objAdd, objBoth,
            objApart, objAlone, objVersus, spriteHighlight, &PanelMenuSquadSelectVersusTagObject::OnButton_Select);
    SKIPPED(f, OnSelect, TeamIndex, m_cardPlayer, m_cardOpponent, m_facesWoman);
}

void PanelMenuSquadSelectVersusTagObject::ShowCard(Ref<PanelMenuSquadObject>& card, SceneObject& holder,
                                                   const CharacterDetails* details, bool isOwned)
{
    // `card` is a reference to m_cardPlayer or m_cardOpponent, so the new card is kept there and
    // reused by later calls.
    if (!card)
        card = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadSmallObject", holder,
                                                         1, "Squad")
                   .front();
    if (!details) return card->DisableSquad();
    card->InitSquad(details->m_eNames, details->m_characterRarity, isOwned);
    card->EnableSquad(eSquadState::INFO_TAG, *details);
    card->OnSelect = [this] { OnButton_Select(); };
}

void PanelMenuSquadSelectVersusTagObject::EnableOpponent(const CharacterDetails* details)
{
    ShowCard(m_cardOpponent, *objSquadOpponent, details, false);
    // Must follow ShowCard, which has just linked the tap to OnButton_Select. The handler keeps
    // the bare pointer, so the details must live as long as this card can be tapped.
    if (details) m_cardOpponent->OnSelect = [details] { Popups::Open<PanelPopUpAbility>(*details, false); };
    infoOpponent->SetInfo(details);
    m_facesWoman = details && !details->m_IsMale;
}

void PanelMenuSquadSelectVersusTagObject::EnablePlayer(const CharacterDetails* details, int slot)
{
    // An empty place reports -1 whatever `slot` is; the side itself stays visible to show objAdd.
    TeamIndex = details ? slot : -1;
    objPlayer->SetActive(true);
    objAdd->SetActive(!details);
    ShowCard(m_cardPlayer, *objSquadPlayer, details, true);
    infoPlayer->Object().SetActive(details != nullptr);
    if (details) infoPlayer->SetInfo(details);
}

void PanelMenuSquadSelectVersusTagObject::DisablePlayer()
{
    TeamIndex = -1;
    objPlayer->SetActive(false);
}

void PanelMenuSquadSelectVersusTagObject::StandAlone(bool isAlone, float below)
{
    objBoth->SetActive(!isAlone);
    for (const auto& half : {objApart, objAlone}) half->SetActive(isAlone);
    // In a normal pair the versus mark is shown in any case; when standing alone, only in the row
    // that still has the player's side.
    objVersus->SetActive(!isAlone || objPlayer->IsSetActive());
    // Positive `below` moves down, as the sign is turned: 100 gives a local y of -100. Zero puts
    // both back in the row.
    for (const auto& moved : {objPlayer, objVersus}) moved->SetLocalY(-below);
}

void PanelMenuSquadSelectVersusTagObject::HighlightPlayer(bool highlight, bool instant)
{
    TweenAlpha::Begin(spriteHighlight->Object(), instant ? 0.0f : 0.25f, highlight ? 1.0f : 0.0f);
}

void PanelMenuSquadSelectVersusTagObject::OnButton_Select()
{
    if (OnSelect) OnSelect();
}
