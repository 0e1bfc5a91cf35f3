// A wrestler's card before a fight: what is left of his health, and whether his class has the advantage.
#pragma once

#include "ui/shared/cards/CardLayouts.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

class ProgressBar;

class PanelMenuSquadCardObject : public FightCard<PanelMenuSquadObject>
{
public:
    Ref<Sprite> spriteAdvantageUp, spriteAdvantageDown;
    Ref<SceneObject> objCustomIcon; // a picture that a player chose for himself, in the place of the card
    Ref<Picture> customProfileIcon;
    Ref<Sprite> spriteHealth;
    Ref<ProgressBar> barHealth;
    Ref<ProgressBar> barHeal; // what the chosen kits would give him
    Ref<Label> labelHealth;

    void Describe(Fields& f) override;
    using PanelMenuSquadObject::RefreshSquad;
    void RefreshSquad(const CharacterDetails* details, bool isMine, const std::string& icon) override;
    void ShowClassAdvantageOnPreFight(const CharacterDetails& details, const OpponentData* opponent) override;
    using PanelMenuSquadObject::EnableSquadInactive;
    void EnableSquadInactive(bool inactive) override;
    void UpdateHeal(float heal) override;

private:
    void ShowHealth(const CharacterDetails& details);
    void ShowIcon(const std::string& icon);

    float _heal = 0.0f;
    int _advantage = 0;
};
