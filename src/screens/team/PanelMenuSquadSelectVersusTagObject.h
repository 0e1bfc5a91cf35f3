// One of up to three opponents of a tag fight, and the player's wrestler who faces this opponent.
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
    Ref<SceneObject> objAdd;                           // shown while no wrestler of the player has this place
    Ref<SceneObject> objBoth;                          // the background behind both wrestlers
    // Two separate backgrounds, shown instead of objBoth if the player has only one wrestler against several opponents:
    // objApart behind the opponent, objAlone behind the player's wrestler.
    Ref<SceneObject> objApart, objAlone;
    Ref<SceneObject> objVersus;
    Ref<Widget> spriteHighlight; // shown while the chosen wrestler could take this place
    std::function<void()> OnSelect;
    int TeamIndex = -1; // the slot of the player's wrestler; -1: none

    void Describe(Fields& f) override;
    void EnableOpponent(const CharacterDetails* details);
    /// Shows the player's wrestler; null if nobody has this place yet.
    void EnablePlayer(const CharacterDetails* details, int slot);
    /// Hides the player's side, if the player has fewer fighters than there are opponents.
    void DisablePlayer();
    /// If the player has only one wrestler against several opponents, places this wrestler in the middle of the column,
    /// `below` units of the layout under the first row.
    void StandAlone(bool isAlone, float below);
    void HighlightPlayer(bool highlight, bool instant);
    bool FacesWoman() const { return m_facesWoman; }
    void OnButton_Select();

private:
    void ShowCard(Ref<PanelMenuSquadObject>& card, SceneObject& holder, const CharacterDetails* details, bool isOwned);

    Ref<PanelMenuSquadObject> m_cardPlayer, m_cardOpponent;
    bool m_facesWoman = false;
};
