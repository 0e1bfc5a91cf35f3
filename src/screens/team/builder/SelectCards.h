// Parts of the team builder that work for cards of wrestlers and of managers alike: entries of the lists, and places of
// the team.
#pragma once

#include "roster/teams/SquadInfo.h"
#include "ui/shared/cards/PanelMenuMgrListObject.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"

class CharacterSlot;

/// A card in the list. When its row scrolls out of the window, it is used again for another entry.
template <class Card, class Info> class SelectListCard : public Card
{
public:
    void Describe(Fields& f) override;
    Info Who() const { return m_info; }
    bool Selected() const { return m_selected; }

    void EnableList(const Info& info);
    void DisableList();
    void SelectList(bool select, bool instant);
    /// Makes the card grey and ignores taps on it, while all places of the team are taken.
    void LockList(bool isLocked);

private:
    Info m_info;
    bool m_selected = false;
};

/// A place of the team, which may be empty.
template <class Card, class Info> class TeamCard : public Card
{
public:
    Ref<SceneObject> objEmpty;

    void Describe(Fields& f) override;
    /// The wrestler or manager who has this place. Empty if nobody has it.
    Info Who() const { return m_info; }
    void EnableTeam(const Info& info);
    void DisableTeam();
    /// Highlights the place that the next pick fills.
    void HighlightTeam(bool highlight);

protected:
    void ShowEmpty();

private:
    Info m_info;
};

class PanelMenuSquadSelectListObject : public SelectListCard<PanelMenuSquadListObject, SquadInfo>
{
public:
    Ref<SceneObject> objGetMore; // shown on the first card of the list, which leads to the store

    void Describe(Fields& f) override;
    void EnableList(const SquadInfo& info);
    void ShowGetMore();
};
class PanelMenuMgrSelectListObject : public SelectListCard<PanelMenuMgrListObject, ManagerInfo>
{};

/// A place in the row of picked wrestlers beside the list.
class PanelMenuSquadSelectTeamListObject : public TeamCard<PanelMenuSquadObject, SquadInfo>
{};
class PanelMenuMgrSelectTeamListObject : public TeamCard<PanelMenuMgrObject, ManagerInfo>
{};

/// A slot of the team. It may still be locked, and shows how many of the wrestler's synergies work in this team.
class PanelMenuSquadSelectTeamObject : public TeamCard<PanelMenuSquadObject, SquadInfo>
{
public:
    Ref<SceneObject> objLocked;
    Ref<Label> labelLocked;
    Ref<Widget> objSynergy;
    Ref<Label> labelSynergy;
    std::function<void()> OnSynergy;
    Ref<Widget> objBonus; // the bonus that this slot gives to defenders of one class
    Ref<Sprite> spriteBonus;
    Ref<Label> labelBonus;

    void Describe(Fields& f) override;
    bool Locked() const { return objLocked->IsSetActive(); }
    void OpenTeam(const SquadInfo& info);
    /// Locks the slot, and says that the player needs this level to use it.
    void LockTeam(int level);
    /// Shows how many of the wrestler's synergies (bonuses for certain partners) work. Called after the team's numbers
    /// were updated; null for an empty slot.
    void CheckSynergy(const CharacterDetails* details, eGameMode mode);
    /// Shows the bonus of a slot for defenders; bright if its wrestler is of the right class.
    void ShowBonus(const CharacterSlot& slot);
    void OnButton_Select() override;
    void OnButton_Synergy();
    void OnButton_Bonus();

private:
    std::string m_bonus; // text that a tap on the bonus shows
    int m_level = 0;     // the player's level that opens the slot
};
class PanelMenuMgrSelectTeamObject : public TeamCard<PanelMenuMgrObject, ManagerInfo>
{};
