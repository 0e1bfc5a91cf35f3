// What the pieces of the team builder share, be they around a wrestler's card or a manager's: what can be picked, and
// the places of the team, which may be empty.
#pragma once

#include "roster/teams/SquadInfo.h"
#include "ui/shared/cards/PanelMenuMgrListObject.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"

class CharacterSlot;

/// One that can be picked from the list. A row that leaves the window comes back with others.
template <class Card, class Info> class SelectListCard : public Card
{
public:
    void Describe(Fields& f) override;
    Info Who() const { return m_info; }
    bool Selected() const { return m_selected; }

    void EnableList(const Info& info);
    void DisableList();
    void SelectList(bool select, bool instant);
    /// While no place is left: grey, and without taps.
    void LockList(bool isLocked);

private:
    Info m_info;
    bool m_selected = false;
};

/// A place of the team. Nobody in it shows as an empty one.
template <class Card, class Info> class TeamCard : public Card
{
public:
    Ref<SceneObject> objEmpty;

    void Describe(Fields& f) override;
    /// Empty where nobody stands there.
    Info Who() const { return m_info; }
    void EnableTeam(const Info& info);
    void DisableTeam();
    /// The place that the next pick fills.
    void HighlightTeam(bool highlight);

protected:
    void ShowEmpty();

private:
    Info m_info;
};

class PanelMenuSquadSelectListObject : public SelectListCard<PanelMenuSquadListObject, SquadInfo>
{
public:
    Ref<SceneObject> objGetMore; // leads to more wrestlers: the first one of the list

    void Describe(Fields& f) override;
    void EnableList(const SquadInfo& info);
    void ShowGetMore();
};
class PanelMenuMgrSelectListObject : public SelectListCard<PanelMenuMgrListObject, ManagerInfo>
{};

/// Of the row beside the list.
class PanelMenuSquadSelectTeamListObject : public TeamCard<PanelMenuSquadObject, SquadInfo>
{};
class PanelMenuMgrSelectTeamListObject : public TeamCard<PanelMenuMgrObject, ManagerInfo>
{};

/// A slot of the team. It may still be closed, and tells how many of his synergies its wrestler has here.
class PanelMenuSquadSelectTeamObject : public TeamCard<PanelMenuSquadObject, SquadInfo>
{
public:
    Ref<SceneObject> objLocked;
    Ref<Label> labelLocked;
    Ref<Widget> objSynergy;
    Ref<Label> labelSynergy;
    std::function<void()> OnSynergy;
    Ref<Widget> objBonus; // for a class of wrestlers that its slot favours in defence
    Ref<Sprite> spriteBonus;
    Ref<Label> labelBonus;

    void Describe(Fields& f) override;
    bool Locked() const { return objLocked->IsSetActive(); }
    void OpenTeam(const SquadInfo& info);
    /// Until the player has that level.
    void LockTeam(int level);
    /// Once the team's numbers are up to date. Null for an empty slot.
    void CheckSynergy(const CharacterDetails* details, eGameMode mode);
    /// In a team that defends. It shines where such a wrestler stands there.
    void ShowBonus(const CharacterSlot& slot);
    void OnButton_Select() override;
    void OnButton_Synergy();
    void OnButton_Bonus();

private:
    std::string m_bonus; // what it is, in words
};
class PanelMenuMgrSelectTeamObject : public TeamCard<PanelMenuMgrObject, ManagerInfo>
{};
