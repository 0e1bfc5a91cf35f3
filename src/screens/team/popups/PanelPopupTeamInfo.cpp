/*
 * Shows one wrestler's card and condition, in the team screens and in a fight. LoadCharacter fills
 * what both popups have in common. The first popup then chooses between the buttons for healing
 * and removing, while the one for a fight looks up the fighter behind the given details, to show
 * the current health and deck. That lookup compares addresses, so callers must pass the fight's
 * own CharacterDetails, not a copy.
 */
#include "screens/team/popups/PanelPopupTeamInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/cards/Deck.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/kinds/eGameMode.h"
#include "roster/CharacterDetails.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/squad/details/PanelPopupMoves.h"
#include "screens/team/SelectVersusInfo.h"
#include "screens/team/popups/PanelPopupSynergy.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupTeamInfo);
LISTED_COMPONENT(PanelPopupTeamInfoGame);

void PanelPopupTeamInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelTeam, objCard, info, gridButtons, buttonHeal, buttonSwap);
}

void PanelPopupTeamInfo::LoadCharacter(const CharacterDetails& details)
{
    labelTitle->SetText(details.GetNameDisplay());
    objCard->EnableSquad(eSquadState::INFO_TAG, details);
    info->SetInfo(&details);
}

void PanelPopupTeamInfo::ShowPopup(const CharacterDetails& details, eGameMode mode, bool isBuilt, bool canHeal)
{
    // `true` shows the card as if the player owned the wrestler, which makes a free agent's card green
    objCard->InitSquad(details.m_eNames, details.m_characterRarity, true);
    LoadCharacter(details);
    // A rating of 1000 that synergies raise to 1125 gives 12.5. The lower limit of 1 prevents a
    // division by zero; if both ratings are 0, the result is -100 and the label stays empty.
    const float help = 100.0f * (details.m_CharRatingSynergy / std::max(details.m_CharRating, 1.0f) - 1.0f);
    constexpr float least = 0.05f; // the smallest gain that is shown, in percent; smaller ones would read as 0%
    labelTeam->SetText(help < least ? "" : Texts::Format("k_POP_SYNERGY_TEAM_RATING", Texts::Fill("{0:0.#}", help)));
    // The two conditions contain isBuilt and its opposite, so both buttons can't appear together,
    // but the mode can hide both.
    buttonSwap->SetActive(isBuilt && mode != eGameMode::ROAD_TO_GLORY);
    buttonHeal->SetActive(!isBuilt && canHeal && mode != eGameMode::PVP_EVENT);
    ShowNeed(*buttonHeal, IsHurt(&details));
    // Comes last, when it is settled which buttons are visible.
    gridButtons->Reposition();
}

bool PanelPopupTeamInfo::IsHurt(const CharacterDetails* member)
{
    // An empty place, given as null, counts as not hurt.
    return member && member->m_CurrentHealth < member->m_Health;
}

void PanelPopupTeamInfo::ShowNeed(const SceneObject& heal, bool isNeeded)
{
    auto& button = *heal.Get<Button>();
    button.normalSprite = isNeeded ? "ButtonGreen" : "ButtonSilver";
    button.pressedSprite = button.normalSprite + "Pressed";
    // The button's fields just name its sprites; setting the plate as well shows the new colour at
    // once.
    button.plate->SetSpriteName(button.normalSprite);
}

// Searches both teams and returns null if the fighter is in neither. Comparing addresses tells two
// fighters apart even if both teams have the same wrestler.
static Ptr<TagPlayer> MemberOf(const CharacterDetails& fighter)
{
    const TagManager& teams = TagManager::Current();
    for (const Ptr<TagTeam>& team : {teams.m_playerTagTeam, teams.m_opponentTagTeam}) {
        if (!team) continue;
        for (const Ptr<TagPlayer>& member : team->m_playerList)
            if (member->m_charDetail.Get() == &fighter) return member;
    }
    return nullptr;
}

void PanelPopupTeamInfoGame::ShowPopup(const CharacterDetails& details)
{
    LoadCharacter(details);
    const Ptr<TagPlayer> member = MemberOf(details);
    // LoadCharacter has already shown the health from the details. This replaces it with the
    // health in the fight, if the fighter has a HealthManager.
    if (const HealthManager* health = member ? member->HealthMgr() : nullptr)
        info->SetInfo(&details, health->FactorHealth());
}

void PanelPopupTeamInfoGame::OpenForFighter(const CharacterDetails& fighter, bool isPlayer)
{
    // Captures the fighter by reference, so the details must exist until the popup has been
    // answered.
    const auto tellMore = [&fighter, isPlayer](const std::string&, PopupButtonClick click, PopUpBase*) {
        // shows the deck that the fighter has in this fight, since dealing a new one would use up some of the fight's
        // random numbers
        const Ptr<TagPlayer> member = MemberOf(fighter);
        const Ptr<Deck> deck = member ? member->m_currentDeck : nullptr;
        // The moves and the abilities need a deck, so without one these two buttons open nothing.
        // The synergies don't depend on it.
        if (click == PopupButtonClick::RightButtonClick && deck) Popups::Open<PanelPopupMoves>(fighter, *deck);
        if (click == PopupButtonClick::CenterButtonClick && deck)
            Popups::Open<PanelPopUpAbility>(fighter, isPlayer, nullptr, deck.Get());
        if (click == PopupButtonClick::LeftButtonClick) PanelPopupSynergy::OpenForFight(fighter, isPlayer);
    };
    Popups::Ask<PanelPopupTeamInfoGame>({}, tellMore, fighter);
}
