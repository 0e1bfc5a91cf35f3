// The team builder: the player fills the slots of the team that a mode will fight with, and picks its manager. No state
// of the menu: the mode's screen opens it, and gets the team once the player is content with it.
//
//     PanelMenuSquadSelectTeam::Show(*this, {.mode = eGameMode::STORY_MODE, .episode = episode},
//                                    Bind(this, &PanelMenuMapMode::OnTeamSelect));
//
// It has two views. In the one with the slots he looks at his team; a tap on a slot opens the other one, the list of
// those who may join. The list writes the team once he presses its button; until then going back changes nothing.
#pragma once

#include "engine/base/Color.h"
#include "game/kinds/eGameMode.h"
#include "items/kinds/eDifficulty.h"
#include "player/PlayerWallet.h"
#include "roster/teams/SquadInfo.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/popups/PopupButtonClick.h"
#include "ui/shared/filter/FilterChoice.h"

#include <vector>

class COwnedCharacter;
class CharacterDetails;
class EpisodeData;
class EpisodeDifficulty;
class EpisodeNode;
class EventData;
class Grid;
class Label;
class MapProgression;
class PanelMenuFilterObject;
class PanelMenuMgrSelectListObject;
class PanelMenuMgrSelectTeamListObject;
class PanelMenuMgrSelectTeamObject;
class PanelMenuSquadSelectListObject;
class PanelMenuSquadSelectOpponentObject;
class PanelMenuSquadSelectTeamListObject;
class PanelMenuSquadSelectTeamObject;
class PriceTag;
class ScrollView;
class Sprite;
class Team;
class UIGridWrap;
class Widget;

class PanelMenuSquadSelectTeam : public PanelBase
{
public:
    static constexpr size_t INIT_TEAM = 5;

    /// The team, the first slot first. Nobody: the player goes back.
    using TeamSelectCallback = std::function<void(const std::vector<SquadInfo>& ids)>;
    struct Opening
    {
        eGameMode mode = eGameMode::NONE;
        std::shared_ptr<EpisodeData> episode; // null where the opponents aren't known yet
        int difficulty = 0;
        std::shared_ptr<MapProgression> progression = {}; // knows which of its prizes the player has
        std::shared_ptr<const EventData> event = {};      // whose rules hold as well
        std::shared_ptr<const EventData> season = {};     // whose wrestlers and managers bring more points
        std::vector<int> beginnings = {0};                // nodes, one of which they must be able to fight for
        int slots = static_cast<int>(INIT_TEAM);          // that the mode has a use for
        int energy = 0;                                   // that it takes; 0 for nothing
        std::string rule = {};                            // who may be chosen, in the mode's own words
        std::optional<Currency> cost;                     // the player is asked; whoever opened the screen takes it
        std::function<void()> onPreview = {};             // the mode shows where the team will fight
        std::function<void()> onWish = {};                // it tells how they must win to open more
        /// The mode warns of what such a team can't reach, and hears of the buttons. False where there is nothing.
        std::function<bool(const std::vector<SquadInfo>& ids, PopupManagerButtonDelegate callback)> onWarn = {};

        /// Whether they may come to that node: others may have beaten those who were there.
        bool IsAhead(const EpisodeNode& node) const;
    };

    // The slots
    Ref<SceneObject> panelTeam;
    Ref<Label> lblTeamDesc;
    Ref<Grid> gridTeam;
    Ref<SceneObject> objTeamManagerSection;
    Ref<PanelMenuMgrSelectTeamObject> teamManager;
    Ref<SceneObject> panelOpponents;
    Ref<PanelMenuSquadSelectOpponentObject> oppReq; // fights that ask for somebody special
    Ref<PanelMenuSquadSelectOpponentObject> oppMale, oppFemale;
    Ref<Grid> gridOpponents;
    Ref<Grid> gridRating;
    Ref<SceneObject> objRatingTarget; // where it is known whom they meet
    Ref<Label> labelRatingTarget, labelRatingTotal;
    Color colorRatingValid, colorRatingInvalid;
    Ref<Widget> widgetButton; // the one that confirms the team, whatever it costs
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonRewards, buttonPreview, buttonWish;
    Ref<Grid> gridFeatured;
    Ref<SceneObject> buttonFeaturedSuperstar, managerBonusInfoBtn;
    Ref<Label> labelButton;
    Ref<SceneObject> buttonFree, buttonEnergy, buttonCost;
    Ref<Label> labelEnergy;
    Ref<Sprite> spriteEnergy;
    Ref<PriceTag> priceCost;
    // The lists
    Ref<SceneObject> panelList;
    Ref<Label> labelInfo;
    Ref<SceneObject> objInfoButton; // what the entry asks for
    Ref<SceneObject> objSuperstarSection, objManagerSection;
    Ref<ScrollView> scrollList, managerScrollList;
    Ref<UIGridWrap> gridList, managerGridList;
    Ref<Grid> gridSelected;
    Ref<PanelMenuMgrSelectTeamListObject> selectedManager;
    Ref<Widget> buttonList, buttonManagerSelect;
    Ref<Label> labelManagerSelect;
    Ref<SceneObject> objManagerEmpty;

    void Describe(Fields& f) override;
    static void Show(PanelBase& screen, Opening opening, TeamSelectCallback callback);
    /// Null while it isn't there.
    static PanelMenuSquadSelectTeam* Get();
    /// The player hasn't decided yet: the mode's screen shows it again when it comes back.
    bool IsWaiting() const { return m_callback != nullptr; }
    /// Another one holds from now on.
    void ShowRule(const std::string& rule);
    bool ListActive() const { return m_listState != List::None; }

    /// Out of the filters, out of the list, out of the screen.
    void OnButton_Back();
    void OnButton_SelectTeam();
    void OnButton_SelectList();
    void OnButton_ManagerSelect();
    void OnButton_Rewards();
    void OnButton_Preview();
    void OnButton_Wish();
    void OnButton_FeaturedCharacter();
    void OnButton_ManagerBonus();
    void OnButton_Info();
    void OnButton_ReqInfo();
    void OnButton_ClassInfo();
    void OnButton_GetMore();
    void OnButton_GetManager();
    void OnButton_Manager();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;
    void DestroyPanel() override;

private:
    void FitWindow();
    enum class List
    {
        None,
        Superstars,
        Managers
    };

    // --- The team
    void MakeSlots();
    void ShowTeam();
    void ShowOpponents();
    void ShowButtons();
    const char* CountFighters(const std::vector<CharacterDetails*>& fighters);
    void RefreshTeam();
    Team& ModeTeam() const;
    EpisodeDifficulty* Difficulty() const;
    std::vector<SquadInfo> Members() const;

    // --- The list
    void MakeFilter();
    void MakeLists();
    void EnableList(List list);
    void ShowInfo();
    /// With whoever is there by now.
    void FillList();
    void LoadSquadSelect();
    void ShowListEntry(size_t entry, size_t character);
    void WrapSquadSelect(int entry, int row);
    bool IsWanted(const COwnedCharacter& owned) const;
    bool HasEntryRules() const;
    bool IsSponsored() const; // then nobody has to rest, nor is anybody busy
    bool IsCharacterEligible(const CharacterDetails& details) const;

    // --- Picking
    void OnTeamSelectAdd(size_t slot);
    void OnTeamSelectIndex(int row);
    void OnListSelect(PanelMenuSquadSelectListObject& entry);
    bool IsBusy(PanelMenuSquadSelectListObject& entry);
    void Wake(const SquadInfo& who);
    void ShowPicked();
    void SelectList();
    void OnAuthorityCharacterUpdated(bool isFreeAgent, eCharacterNames name, eRarity rarity);

    // --- Managers
    void LoadManagerSelect();
    void ListManagers();
    void ShowManagerEntry(size_t entry, size_t manager);
    void OnManagerListSelect(PanelMenuMgrSelectListObject& entry);
    void ShowPickedManager(bool isNew);

    // --- What leads away
    struct Refusal
    {
        const char* title;
        const char* text;
    };
    void OnTeamSelect(size_t slot);
    void OnTeamSynergy(size_t slot);
    std::optional<Refusal> RefusalOf(const std::vector<SquadInfo>& team) const;
    bool IsRatingTooLow() const;
    void CheckRating();
    std::optional<SquadInfo> WhomToTrain() const;
    void WarnOfRating();
    void OnPopupRatingMismatch(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void OnPopupTeamInfo(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void OnPopupManagerInfo(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void SelectTeam();
    void HandOver();

    // As the player chose them last, whatever the mode.
    static inline auto& filterSort = *new FilterSortMap;
    static inline auto& filterTypes = *new FilterTypeMap;

    Opening m_opening;
    TeamSelectCallback m_callback;
    List m_listState = List::None;
    std::vector<Ref<PanelMenuSquadSelectTeamObject>> m_slots;
    std::vector<Ref<PanelMenuSquadSelectOpponentObject>> m_opponents; // one for each class
    int m_men = 0;                                                    // among the opponents
    int m_women = 0;
    int m_recommendedRating = 0;
    int m_totalRating = 0;
    const char* m_advice = "k_TEAM_EDIT"; // to whoever looks at the team

    Ref<PanelMenuFilterObject> m_filter;
    std::vector<SquadInfo> m_listCharacters; // the first one stands for more of them
    std::vector<Ref<PanelMenuSquadSelectListObject>> m_listObjects;
    std::vector<Ref<PanelMenuSquadSelectTeamListObject>> m_row; // who is picked so far
    int m_teamIndex = -1;                                       // the place of the row that is next; -1: it is full
    int m_teamMax = 0;                                          // places that are open
    std::vector<ManagerInfo> m_listManagers;
    std::vector<Ref<PanelMenuMgrSelectListObject>> m_managerObjects;
};
