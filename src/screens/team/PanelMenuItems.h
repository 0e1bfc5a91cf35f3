// What the player can use or buy before a fight: kits that heal or revive wrestlers, boosts for the fight, and boosts
// for the money that fights pay. The back button returns to the screen that opened this one, which has kept the
// player's choices.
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
class Sprite;
class Team;
enum class eHealKitType : int;

enum class eItemsState : int
{
    NONE = -1,
    BOOST,
    HEAL_REVIVE,
    VERSUS_BOOST,
    CURRENCY // boosts that raise what fights pay
};

class PanelMenuItems : public PanelBase
{
public:
    // labelLeft: how many kits the player may still use in this round of an alliance's event
    Ref<Label> labelTitle, labelEmpty, labelLeft;
    Ref<Sprite> spriteEmpty; // the sign above labelEmpty
    // the treated wrestler, shown beside the list if the window is wide enough
    Ref<Picture> textureWrestler;
    Ref<ScrollView> scrollItems;
    Ref<Grid> gridItems;
    Ref<SceneObject> panelTeam;
    Ref<Grid> gridTeam;
    Ref<SceneObject> panelActive; // the running boosts
    Ref<Grid> gridActive;

    void Describe(Fields& f) override;
    /// Opens the screen. Healing kits are then for the wrestler in this slot of the team; -1: for the whole team.
    static void Show(int slot, Team* team, eItemsState state);
    /// Chooses the kit for this member of the team, and returns the button that uses it. Null if the kit isn't listed.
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
    Team* m_team = nullptr; // the team whose members the kits treat
    int m_slot = -1;
    bool m_isForTeam = false, m_isForAlliance = false;
    std::vector<Ref<Row>> m_rows;
    std::vector<Ref<PanelMenuItemTeamObject>> m_members;
    std::vector<Ref<PanelMenuItemSelectBoostObject>> m_active;
};
