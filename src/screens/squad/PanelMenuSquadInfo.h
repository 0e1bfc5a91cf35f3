// The squad: the list of those whom the player has, one of them at a time, and what is celebrated when he gets better.
// It shows one of these views.
#pragma once

#include "engine/base/NamedEnum.h"
#include "screens/squad/upgrades/Celebration.h"
#include "ui/framework/PanelBase.h"

class PanelMenuMgrInfoDetails;
class PanelMenuSquadInfoDetails;
class PanelMenuSquadInfoLevelUp;
class PanelMenuSquadInfoSelect;
class PanelMenuSquadInfoUnlock;
enum class eTeamManagerName : int;
struct SquadInfo;

/// NONE: before it is shown first.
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
    // Open with one of the player's; back leads to where the player was.

    static void ShowSquad(const SquadInfo& who);
    static void ShowManager(eTeamManagerName name);
    /// The list of them.
    static void ShowManagers();
    eSquadInfoState State() const { return _state; }

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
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
    bool m_isFromElsewhere = false; // he came for the one whose details are shown: back leads past the list
    Ref<PanelBase> m_details;       // a wrestler's page or a manager's, whichever was filled last
    Ref<PanelBase> m_view;          // that is shown now
};
