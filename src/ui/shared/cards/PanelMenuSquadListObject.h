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

    /// Shows whether the player has everything for the wrestler's next training. A possible rise in rank alone isn't
    /// enough.
    void ShowTraining();
    /// Shows whether the wrestler belongs to another team that matters for this mode. The alliance's war matters for
    /// all modes.
    void ToggleBadges(eGameMode mode, eCharacterNames name, eRarity rarity);
    /// Shows whether the wrestler is resting. The mode decides whether wrestlers have to rest after a fight.
    void ToggleCooldown(eGameMode mode);

private:
    bool IsResting() const;
    void ShowRest();
    Routine HideCooldownWhenOver();

    eGameMode m_mode{}; // the mode for which the card is shown
    RoutineHandle m_watch;
};
