// What the player uses up before a fight, or buys for it: kits for wounds, boosts, and what raises his winnings. Back
// leads to the screen that opened it, with all that was chosen there.
#pragma once

#include "screens/team/PanelMenuItemSelectObject.h"
#include "ui/framework/PanelBase.h"

class CharacterDetails;
class Grid;
class HealReviveKit;
class Label;
class PanelMenuItemSelectBoostObject;
class PanelMenuItemTeamObject;
class Picture;
class ScrollView;
class Team;
enum class eHealKitType : int;

enum class eItemsState : int
{
    NONE = -1,
    BOOST,
    HEAL_REVIVE,
    VERSUS_BOOST,
    CURRENCY // boosts of what fights bring
};

class PanelMenuItems : public PanelBase
{
public:
    Ref<Label> labelTitle, labelEmpty, labelLeft; // of the first aid that a round allows
    Ref<Picture> textureWrestler;                 // who is treated, beside the list, where there is room
    Ref<ScrollView> scrollItems;
    Ref<Grid> gridItems;
    Ref<SceneObject> panelTeam;
    Ref<Grid> gridTeam;
    Ref<SceneObject> panelActive; // boosts that run
    Ref<Grid> gridActive;

    void Describe(Fields& f) override;
    /// Kits serve that slot of the team; -1: all of it, where there are several.
    static void Show(int slot, Team* team, eItemsState state);
    /// For that member of the team, with one of them chosen; null where that kit isn't shown.
    Widget* GetUseButton(eHealKitType kit, const CharacterDetails& member);

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    using Row = PanelMenuItemSelectObject;
    void Load();
    void ShowWrestler();
    void ChooseFirst();
    using Supply = PanelMenuItemSelectObject::Supply;
    std::vector<Supply> Boosts() const;
    void LoadBoosts();
    void ShowRunning();
    void LoadHealRevives();
    void LoadTeam();
    std::vector<int> TreatedSlots() const;
    std::vector<const HealReviveKit*> UsefulKits() const;
    int CountOfUse(const ItemInfo& kit) const;
    bool OnAttemptSubNavigation(int tab);
    void OnTeamSelect(int slot);
    void OnAmountChange(Row& row);
    void OnUse(Row& row);
    void OnBuy(Row& row);
    void Choose(const ItemId& item, int amount);
    void UseKit(const ItemInfo& kit, int amount);
    void UseBoost(const ItemInfo& boost);

    eItemsState m_state = eItemsState::BOOST;
    Team* m_team = nullptr; // the player's
    int m_slot = -1;
    bool m_isForTeam = false, m_isForAlliance = false;
    std::vector<Ref<Row>> m_rows;
    std::vector<Ref<PanelMenuItemTeamObject>> m_members;
    std::vector<Ref<PanelMenuItemSelectBoostObject>> m_active;
};
