// A wrestler's card before a fight, with the remaining health and whether the wrestler's class has an advantage.
#pragma once

#include "ui/shared/cards/CardLayouts.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

class ProgressBar;

class PanelMenuSquadCardObject : public FightCard<PanelMenuSquadObject>
{
public:
    Ref<Sprite> spriteAdvantageUp, spriteAdvantageDown;
    Ref<Sprite> spriteHealth;
    Ref<ProgressBar> barHealth;
    Ref<Label> labelHealth;

    void Describe(Fields& f) override;
    using PanelMenuSquadObject::RefreshSquad;
    void RefreshSquad(const CharacterDetails* details) override;
    void ShowClassAdvantageOnPreFight(const CharacterDetails& details, const OpponentData* opponent) override;
    using PanelMenuSquadObject::EnableSquadInactive;
    void EnableSquadInactive(bool inactive) override;

private:
    void ShowHealth(const CharacterDetails& details);

    int _advantage = 0;
};
