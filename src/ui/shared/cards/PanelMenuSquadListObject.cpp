/*
 * Adds marks to a wrestler's card in lists: new, ready for an upgrade, resting, or needed in
 * another team. A refresh from CharacterDetails sets the first two; one from COwnedCharacter runs
 * through that and then updates the rest display, which a routine switches off later. ShowTraining
 * replaces the upgrade mark that a refresh has set, so it has to be called after the refresh.
 */
#include "ui/shared/cards/PanelMenuSquadListObject.h"

#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"

LISTED_COMPONENT(PanelMenuSquadListObject);

void PanelMenuSquadListObject::Describe(Fields& f)
{
    ListCard::Describe(f);
    MEMBERS(f, widgetCooldown);
    SKIPPED(f, m_mode, m_watch);
}

// --- Wrestlers who rest after a fight

bool PanelMenuSquadListObject::IsResting() const
{
    const auto owned = PlayerData::Current().GetOwnedCharacter(CharID(), Rarity());
    return owned && owned->IsRestingFor(m_mode);
}

void PanelMenuSquadListObject::RefreshSquad(const COwnedCharacter* owned)
{
    PanelMenuSquadObject::RefreshSquad(owned);
    ShowRest();
}

void PanelMenuSquadListObject::ShowRest()
{
    const bool isResting = State() == eSquadState::ALL && IsResting();
    // The old routine is stopped first, so that repeated calls don't leave several running. A card
    // that is inactive now gets no new one and keeps its display until ShowRest runs again.
    m_watch.Stop();
    widgetCooldown->SetAlpha(isResting ? 1.0f : 0.0f);
    if (isResting && Object().IsActive()) m_watch = StartRoutine(HideCooldownWhenOver());
}

// Asks every two seconds, so the display can outlast the rest by about that long.
Routine PanelMenuSquadListObject::HideCooldownWhenOver()
{
    while (IsResting()) co_await Seconds(2.0f);
    widgetCooldown->SetAlpha(0.0f);
}

void PanelMenuSquadListObject::ToggleCooldown(eGameMode mode)
{
    m_mode = mode;
    widgetCooldown->Object().SetActive(true);
    ShowRest();
}

// --- What the list shows about the wrestler

void PanelMenuSquadListObject::RefreshSquad(const CharacterDetails* details)
{
    if (details && Owned()) {
        std::vector<std::string>& newOnes = PlayerData::Current().m_newOwnedCharacters;
        // Erasing answers whether the wrestler is new and also marks the wrestler as seen: the
        // first refresh shows the badge, and the next one finds no key and hides it.
        widgetNewBadge->SetActive(std::erase(newOnes, details->GetCharacterKey()) > 0);
        ShowUpgrade(details->IsMaxedOut(), details->IsRankUpAvailable(true), details->IsRankUpAvailable(false));
    } else if (details) {
        widgetNewBadge->SetActive(false);
        widgetUpgrade->SetActive(false);
    }
    PanelMenuSquadObject::RefreshSquad(details);
}

void PanelMenuSquadListObject::ShowTraining()
{
    CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(CharID(), Rarity());
    if (!own) return;
    const Training training(*own);
    ShowUpgrade(training.IsMaxedOut(), training.IsPossible(), own->IsRankUpAvailable(false));
}

void PanelMenuSquadListObject::ToggleBadges(eGameMode mode, eCharacterNames name, eRarity rarity)
{
    TeamSystem& teams = *PlayerData::Current().m_teamSystem;
    // in lists for a team against rivals, wrestlers who are already fighting a rival are marked, too
    using enum eGameMode;
    const eGameMode other = teams.ModeThatNeeds({name, rarity}, mode == PVP_RIVAL ? PVP_EVENT : mode);
    // There may be no valid war team; a null counts as not belonging to it.
    const auto isIn = [&](Team* ofWar) { return ofWar && ofWar->IsCharacterInTeam(name, rarity, false); };
    ShowBadges(other == PVP_DEFENSE || isIn(teams.GetAllianceWarValidDefenceTeam()),
               other == PVP_RIVAL || isIn(teams.GetAllianceWarValidAttackTeam()));
}
