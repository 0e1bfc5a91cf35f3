// The cage tournament: its seven bouts, the wrestlers whom the player backs in them, and the fights in which the player
// controls these wrestlers.
#pragma once

#include "modes/versus/VexholdProgressionData.h"
#include "ui/framework/PanelBase.h"

class CountdownLabel;
class Label;
class PanelMenuSquadObject;
class PanelMenuVexholdObject;
class PopUpBase;
class StarBurst;
class VexholdPhaseChangeAnimator;

class PanelMenuVexhold : public PanelBase
{
public:
    Ref<SceneObject> objTournament;
    Ref<Label> labelTournament, labelCurrentPhase, labelContextualDesc, labelScore, labelRetryAttempts;
    Ref<CountdownLabel> labelCurrentPhaseTimer, labelTournamentTimer;
    Ref<SceneObject> retryAttemptsParent, leaderBoardButton, buttonNext;
    Ref<SceneObject> ChampionParent;
    Ref<PanelMenuSquadObject> ChampionObject;
    Ref<StarBurst> championVFX;
    Ref<VexholdPhaseChangeAnimator> phaseChangeAnimator;

    void Describe(Fields& f) override;
    /// Returns the bout at this place. Null if there is none.
    PanelMenuVexholdObject* GetNodeObject(size_t node) const;
    void OnButton_Info();
    void OnButton_LB();
    void OnButton_Rewards();
    void OnButton_RetryTokenToolTip();
    void OnButton_Next();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    std::shared_ptr<VexholdProgressionData> Cage() const { return VexholdProgressionData::Of(m_event); }
    void FitTournament();
    Routine DelayedUpdate();
    void LoadTournament();
    void LoadNodes();
    void StampLastAttempt();
    void LoadChampion();
    std::string GetContextualDescription() const;
    void Introduce();
    void CheckForPhaseChangePopupDisplay();
    void OnChoose(int node, eVexholdPlayerChoice choice);
    void OnFight(int node);
    void ShowPrefight(int node);
    bool IsBeforeFight() const;
    void LeavePrefight();
    void OnBack();

    std::shared_ptr<EventData> m_event; // the tournament; null if there is none
    std::vector<Ref<PanelMenuVexholdObject>> m_nodes;
    int m_bout = 0;                               // the bout that the player is about to fight
    VexholdProgressionData::Superstar m_champion; // the champion whom the card shows
    Ref<PopUpBase> m_introduction;
};
