// A wrestler's card in the squad and in the lists from which teams are chosen.
#pragma once

#include "ui/shared/cards/CardLayouts.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

enum class eGameMode : int;

class PanelMenuSquadListObject : public ListCard<PanelMenuSquadObject>
{
public:
    Ref<Widget> widgetCooldown;

    void Describe(Fields& f) override;
    using PanelMenuSquadObject::RefreshSquad;
    void RefreshSquad(const COwnedCharacter* owned) override;
    void RefreshSquad(const CharacterDetails* details) override;

    /// Whether the player has all that his next training takes, not only a promotion.
    void ShowTraining();
    /// Whether he stands in another team, as far as that mode cares; all care for the alliance's war.
    void ToggleBadges(eGameMode mode, eCharacterNames name, eRarity rarity);
    /// The mode says whether those who have fought may rest.
    void ToggleCooldown(eGameMode mode);

private:
    bool IsResting() const;
    void ShowRest();
    Routine WatchCooldown();

    eGameMode m_mode{}; // in which he would fight
    RoutineHandle m_watch;
};
