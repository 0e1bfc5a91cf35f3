// The screen for rivals: the player's defenders and their income, and the way through another player's defenders. If
// there is a server, a second tab shows who has beaten the player's defenders, and finds players by name.
#pragma once

#include "modes/versus/MadeUpOpponents.h"
#include "screens/nodemap/PanelMenuMapMode.h"
#include "screens/versus/VersusSearch.h"

class CharacterSlot;
class CountdownLabel;
class Duelist;
class Grid;
class Label;
class PanelMenuSquadSelectTeamObject;
class PanelMenuVersusMatch;
class PanelMenuVersusRevengeObject;
class PanelMenuVersusStatObject;
class PriceTag;
class StarBurst;
class Stranger;
class TextInput;
class Widget;
struct QV_Session;

enum class eVersusRivalsState : int
{
    DEFENSE,
    OPPONENT
};

class PanelMenuVersusRivals : public PanelMenuMapMode
{
public:
    Ref<SceneObject> panelRivals;
    Ref<Duelist> captain;    // the first defender
    Ref<Stranger> stranger;  // the dark figure of the rival to come
    Ref<Label> labelDefense; // explains the purpose of the defenders
    Ref<Grid> gridMiddle;    // the results and the income, between the two defenders
    Ref<Grid> gridStats;     // the player's results so far
    Ref<Grid> gridDefense;
    Ref<SceneObject> objRating, objIncome; // the proposed defenders' rating, or what the chosen ones have earned
    Ref<Label> labelRating, labelIncome;
    // about the income; only one of these objects is shown
    Ref<SceneObject> objIncomeTime, objIncomeClaim, objIncomeInactive;
    Ref<CountdownLabel> labelIncomeTime;
    Ref<StarBurst> vfxIncome;
    Ref<Widget> buttonFind; // looks for a rival; grey if there are too few men
    Ref<PriceTag> priceFind;
    Ref<PanelMenuVersusMatch> panelMatch; // the rival who was found
    // the second tab: who has beaten the player's defenders, and a search for players
    Ref<SceneObject> panelRivalsMatch;
    Ref<Grid> gridRevenge;
    Ref<SceneObject> labelRevenge, labelRevengeEmpty;
    Ref<TextInput> inputRivalsSearch;
    Ref<PriceTag> priceSearch;

    void Describe(Fields& f) override;
    void OnButton_ClaimIncome();
    void OnButton_FindMatch();
    void OnSearchSubmit();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

    eGameMode Mode() const override;
    std::shared_ptr<MapProgression> GetProgression() const override;
    bool IsAdmitted(const CharacterDetails& character) const override;
    void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const override;
    void RefreshData() override;
    void ShowOverview() override;
    void HideOverview() override;
    void ShowEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    void EnterDifficulty(const Answer& answer) override;
    void EnterFight(const Answer& answer) override;
    Routine DelayedProgress() override;

private:
    void FitWindow();
    void LoadDefense();
    void ShowDuel(const std::vector<const CharacterSlot*>& defenders);
    void ShowRating(const std::vector<const CharacterSlot*>& defenders);
    void ShowStats();
    static bool IsDefended();
    static void Refuse();
    void LoadIncome();
    Routine DelayedUpdateIncome();
    void OnDefenseSelect();
    void ShowTabs();
    void ShowTab();
    static void AskForRevenge();
    void LoadRevenge();
    void TakeRevenge(const QV_Session& session);
    void FindMatch(const Currency& cost, const VersusSearch::Wanted& wanted = {},
                   const std::string& revengeSession = {});
    void OnRivalsBack();

    VersusSearch m_search;
    MadeUpOpponents m_madeUp;
    std::vector<Ref<PanelMenuVersusStatObject>> m_stats;
    std::vector<Ref<PanelMenuSquadSelectTeamObject>> m_defense;
    std::vector<Ref<PanelMenuVersusRevengeObject>> m_revenge;
    eVersusRivalsState _state = eVersusRivalsState::DEFENSE;
};
