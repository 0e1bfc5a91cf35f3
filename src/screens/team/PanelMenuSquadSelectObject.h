// A place of the player's team before a fight. A tap chooses its wrestler for the fight.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>

class CharacterDetails;
class Label;
class PanelMenuSquadObject;
class Widget;
struct OpponentData;

class PanelMenuSquadSelectObject : public Component
{
public:
    Ref<SceneObject> objSquad; // holds the wrestler's card
    Ref<Widget> spriteSelected;
    Ref<SceneObject> objRefusal;
    Ref<Label> labelRefusal;
    std::function<void()> OnSelect;

    void Describe(Fields& f) override;
    /// Shows a wrestler; null hides the object. `refusal` says why he can't fight here; he is then dark and ignores
    /// taps. `opponent` is null if classes don't matter in this fight.
    void EnableSelect(const CharacterDetails* details, const OpponentData* opponent, const std::string& refusal);
    void HighlightSelect(bool highlight, bool instant);
    void OnButton_Select();

private:
    Ref<PanelMenuSquadObject> m_card;
    bool m_isEligible = false;
};
