// A member of the team beside the kits: how much health he has, and how much the chosen ones would give him.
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
    Ref<SceneObject> objSquad; // holds his card
    Ref<ProgressBar> barHealth, barHealed;
    Ref<Widget> spriteSelected;
    std::function<void()> OnSelect;

    void Describe(Fields& f) override;
    /// Null hides it.
    void EnableTeam(const CharacterDetails* character);
    void SelectTeam(bool select, bool instant);
    /// What so many kits would come to; none shows what he has.
    void RefreshTeam(const ItemInfo& kit, int amount);
    void OnButton_Select();

    /// The health that he has after so many of them: heal kits don't serve who is down, revive kits nobody else.
    static float HealthAfter(const CharacterDetails& character, const ItemInfo& kit, int amount);

private:
    const CharacterDetails* m_character = nullptr;
    Ref<PanelMenuSquadObject> m_card;
};
