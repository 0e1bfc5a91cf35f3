// The versus hub: a strip of cards with all that can be played against other players' teams, and the player's way from
// there to a fight and back.
#pragma once

#include "game/kinds/eVersusMode.h"
#include "screens/versus/eVersusState.h"
#include "ui/framework/PanelBase.h"

class PanelMenuEdgeObject;
class PanelMenuMultiplayerModeObject;
class PanelMenuVersusModeObject;
class ScrollView;

class PanelMenuVersus : public PanelBase
{
public:
    static inline auto& OnVersusModeSelectEvent = *new Event<eVersusMode>;

    Ref<SceneObject> panelModes;
    Ref<ScrollView> panelModesScroll;
    Ref<SceneObject> objModes; // the cards

    void Describe(Fields& f) override;
    eVersusState State() const { return m_state; }
    void SetState(eVersusState state) { AttemptChangeState(state, !GetActive()); }
    /// Null where there is none.
    PanelMenuVersusModeObject* GetModeObject(size_t index) const;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void AttemptChangeState(eVersusState state, bool instant);
    void Enter(eVersusState state, bool instant);
    void Leave(eVersusState state, bool instant);
    void OnVersusBack();

    void LoadEvents();
    PanelMenuVersusModeObject& ModeCard(size_t index);
    void LayoutModes(float width);
    void OnVersusModeSelect(eVersusMode mode);
    void OnMultiplayerCardSelect();

    eVersusState m_state = eVersusState::NONE;
    std::vector<Ref<PanelMenuVersusModeObject>> m_modeObjects;
    Ref<PanelMenuMultiplayerModeObject> m_multiplayerObject;
    Ref<PanelMenuEdgeObject> m_edge;
};
