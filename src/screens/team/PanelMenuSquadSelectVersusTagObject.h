// One of up to three opponents of a tag fight, and the player's wrestler against him.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class CharacterDetails;
class PanelMenuSquadObject;
class SelectVersusInfo;
class Widget;

class PanelMenuSquadSelectVersusTagObject : public Component
{
public:
    Ref<SceneObject> objPlayer, objOpponent;
    Ref<SelectVersusInfo> infoPlayer, infoOpponent;
    Ref<SceneObject> objSquadPlayer, objSquadOpponent; // hold the wrestlers' cards
    Ref<SceneObject> objAdd;                           // shown while the player has nobody here
    Ref<SceneObject> objBoth;                          // the background behind both wrestlers
    // backgrounds behind each side, used if one of the player's wrestlers faces several opponents
    Ref<SceneObject> objApart, objAlone;
    Ref<SceneObject> objVersus;
    Ref<Widget> spriteHighlight; // shown while the chosen wrestler could take this place
    std::function<void()> OnSelect;
    int TeamIndex = -1; // the slot of the player's wrestler; -1: none

    void Describe(Fields& f) override;
    void EnableOpponent(const CharacterDetails* details);
    /// Shows the player's wrestler; null while there is none.
    void EnablePlayer(const CharacterDetails* details, int slot);
    /// Hides the player's side, if the player has fewer fighters than there are opponents.
    void DisablePlayer();
    /// Places a single wrestler in the middle before all opponents, `below` units under the first row.
    void StandAlone(bool isAlone, float below);
    void HighlightPlayer(bool highlight, bool instant);
    bool FacesWoman() const { return m_facesWoman; }
    void OnButton_Select();

private:
    void ShowCard(Ref<PanelMenuSquadObject>& card, SceneObject& holder, const CharacterDetails* details, bool isOwned);

    Ref<PanelMenuSquadObject> m_cardPlayer, m_cardOpponent;
    bool m_facesWoman = false;
};
