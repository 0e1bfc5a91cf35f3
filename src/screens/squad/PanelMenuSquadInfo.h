// The squad screen. It shows one view at a time: the list of the player's wrestlers, the details of one of them, or a
// celebration when a wrestler gets better.
#pragma once

#include "engine/base/NamedEnum.h"
#include "screens/squad/upgrades/Celebration.h"
#include "ui/framework/PanelBase.h"

class PanelMenuMgrInfoDetails;
class PanelMenuSquadInfoDetails;
class PanelMenuSquadInfoLevelUp;
class PanelMenuSquadInfoSelect;
class PanelMenuSquadInfoUnlock;
enum class eSquadDetailsState : int;
enum class eTeamManagerName : int;
struct SquadInfo;

/// The views of the squad screen. NONE: it hasn't been shown yet.
NAMED_ENUM(eSquadInfoState, NONE = -1, SELECT, DETAILS, LEVELUP, UNLOCK)

class PanelMenuSquadInfo : public PanelBase
{
public:
    Ref<PanelMenuSquadInfoSelect> panelSelect;
    Ref<PanelMenuSquadInfoDetails> panelDetails;
    Ref<PanelMenuMgrInfoDetails> panelMgrDetails;
    Ref<PanelMenuSquadInfoLevelUp> panelLevelUp;
    Ref<PanelMenuSquadInfoUnlock> panelUnlock;

    void Describe(Fields& f) override;
    // Opens the details of one of the player's wrestlers or managers. The back button then returns to the previous
    // screen.

    static void ShowSquad(const SquadInfo& who);
    /// Opens a wrestler's details at the items that improve the wrestler beyond the training.
    static void ShowItems(const SquadInfo& who);
    static void ShowManager(eTeamManagerName name);
    /// Opens the list of wrestlers, where this one is chosen.
    static void ShowList(const SquadInfo& who);
    /// Opens the list of managers, the characters who help a team with their abilities.
    static void ShowManagers();
    eSquadInfoState State() const { return _state; }

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    static void ShowWrestler(const SquadInfo& who, eSquadDetailsState tab);
    void OpenDetails(PanelBase& page, bool isKnown);
    void Open(eSquadInfoState state);
    void ShowDetails(PanelBase& page);
    void ChangeState(eSquadInfoState newState, bool instant = false);
    void OnStateChange(eSquadInfoState state);
    Routine CoverStage();
    PanelBase* PanelOf(eSquadInfoState state) const;
    void OnSquadInfoSelect(const SquadInfo& who, bool isOwned);
    void OnSquadInfoBack();
    void ScrollZaruveroze(int step);
    void Celebrate(Celebration celebration);
    Routine DelayedCelebrate(Celebration celebration);

    eSquadInfoState _state = eSquadInfoState::NONE;
    // whether the back button skips the list, because the player came from another screen for these details
    bool m_isFromElsewhere = false;
    Ref<PanelBase> m_details; // a wrestler's page or a manager's, whichever was filled last
    Ref<PanelBase> m_view;    // the visible view
};
