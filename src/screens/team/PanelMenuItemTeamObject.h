// A member of the team beside the list of healing kits: the wrestler's health, and how much the chosen kits would add.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"

#include <functional>

class CharacterDetails;
class PanelMenuSquadObject;
class ProgressBar;
class Widget;

class PanelMenuItemTeamObject : public Component
{
public:
    Ref<SceneObject> objSquad; // holds the wrestler's card
    Ref<ProgressBar> barHealth, barHealed;
    Ref<Widget> spriteSelected;
    std::function<void()> OnSelect;

    void Describe(Fields& f) override;
    /// Shows a wrestler; null hides the object.
    void EnableTeam(const CharacterDetails* character);
    void SelectTeam(bool select, bool instant);
    /// Shows the wrestler's health as it would be after this many healing kits; 0: as it is now.
    void RefreshTeam(const ItemInfo& kit, int amount);
    void OnButton_Select();

    /// The wrestler's health after this many kits. Kits that heal don't help a beaten wrestler, and kits that revive
    /// help nobody else.
    static float HealthAfter(const CharacterDetails& character, const ItemInfo& kit, int amount);

private:
    const CharacterDetails* m_character = nullptr;
    Ref<PanelMenuSquadObject> m_card;
};
