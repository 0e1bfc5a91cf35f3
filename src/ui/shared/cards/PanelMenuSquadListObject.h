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
    void RefreshSquad(const CharacterDetails* details, bool isMine, const std::string& customProfileIcon) override;

    /// Whether the player has all that his next training takes, not only a promotion.
    void ShowTraining();
    /// Whether he stands in another team, as far as that mode cares; all care for the alliance's war.
    void ToggleBadges(eGameMode mode, eCharacterNames name, eRarity rarity);
    /// Whether those who have fought rest in that mode.
    void ToggleCooldown(eGameMode mode);

private:
    Routine WatchCooldown();

    RoutineHandle m_watch;
};
