// One of up to three opponents of a tag fight, and who of the player's team stands against him.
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
    Ref<SceneObject> objSquadPlayer, objSquadOpponent; // hold their cards
    Ref<SceneObject> objAdd;                           // somebody is missing here
    Ref<SceneObject> objBoth;                          // behind the two of them
    Ref<SceneObject> objApart, objAlone; // in its place behind each, where one of the player's faces several
    Ref<SceneObject> objVersus;
    Ref<Widget> spriteHighlight; // he could stand here
    std::function<void()> OnSelect;
    int TeamIndex = -1; // his slot; -1: nobody

    void Describe(Fields& f) override;
    void EnableOpponent(const CharacterDetails* details);
    /// Null for nobody yet.
    void EnablePlayer(const CharacterDetails* details, int slot);
    /// Fewer fight for the player than against him.
    void DisablePlayer();
    /// One of the player's faces all opponents, before their middle: so far below the first one's row.
    void StandAlone(bool isAlone, float below);
    void HighlightPlayer(bool highlight, bool instant);
    bool FacesWoman() const { return m_facesWoman; }
    void OnButton_Select();

private:
    void ShowCard(Ref<PanelMenuSquadObject>& card, SceneObject& holder, const CharacterDetails* details, bool isOwned);

    Ref<PanelMenuSquadObject> m_cardPlayer, m_cardOpponent;
    bool m_facesWoman = false;
};
