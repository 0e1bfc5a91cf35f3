// The team builder: the player fills the slots of a mode's team, and picks its manager. UIManager has no menu state for
// this screen: the mode's screen opens it, and receives the team once the player confirms it.
//
//     PanelMenuSquadSelectTeam::Show(*this, {.mode = eGameMode::STORY_MODE, .episode = episode},
//                                    Bind(this, &PanelMenuMapMode::OnTeamSelect));
//
// It has two views: the slots of the team, and the list of wrestlers, which a tap on a slot opens. The list changes the
// team only when the player presses its button; the back button changes nothing.
#pragma once

#include "core/helpers/OfPlayer.h"
#include "engine/base/Color.h"
#include "game/kinds/eGameMode.h"
#include "items/kinds/eDifficulty.h"
#include "player/PlayerWallet.h"
#include "roster/teams/SquadInfo.h"
#include "screens/team/builder/PanelPopupRatingMismatch.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/popups/PopupButtonClick.h"
#include "ui/shared/filter/FilterChoice.h"

#include <optional>
#include <vector>

class COwnedCharacter;
class CharacterDetails;
class Duelist;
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
class PanelMenuSquadObject;
class PanelMenuSquadSelectTeamObject;
class PanelMenuVersusStatObject;
class PriceTag;
class ScrollView;
class Sprite;
class Stranger;
class Team;
class UIGridWrap;
class Widget;

class PanelMenuSquadSelectTeam : public PanelBase
{
public:
    static constexpr size_t INIT_TEAM = 5;

    /// Receives the team, the first slot first; empty if the player goes back.
    using TeamSelectCallback = std::function<void(const std::vector<SquadInfo>& ids)>;
    struct Opening
    {
        eGameMode mode = eGameMode::NONE;
        std::shared_ptr<EpisodeData> episode; // the map with its opponents; null if they aren't known yet
        int difficulty = 0;
        // the mode's progress, which stores the prizes that the player has already won
        std::shared_ptr<MapProgression> progression = {};
        std::shared_ptr<const EventData> event = {}; // an event whose rules apply as well
        // a season in which some wrestlers and managers bring more points
        std::shared_ptr<const EventData> season = {};
        // nodes at which the way over the map can begin; the team must be able to fight at one of them
        std::vector<int> beginnings = {0};
        int slots = static_cast<int>(INIT_TEAM); // how many slots the team has in this mode
        int energy = 0;                          // the energy that the way over the map takes; 0: none
        std::string rule = {};                   // text in which the mode explains who may be chosen
        // the price of entering; the player is asked here, but the mode's screen takes the money
        std::optional<Currency> cost;
        std::function<void()> onPreview = {}; // shows where the team will fight
        // called by a button of this screen: explains which kind of victory opens the next event
        std::function<void()> onWish = {};
        /// Warns the player if this team can't achieve something, such as a bonus. The callback gets the button that
        /// the player presses. False if there is nothing to warn of.
        std::function<bool(const std::vector<SquadInfo>& ids, PopupManagerButtonDelegate callback)> onWarn = {};

        /// Whether the team still has to fight at this node. Other members of an alliance may have won it already.
        bool IsAhead(const EpisodeNode& node) const;
    };

    // The view with the slots
    Ref<SceneObject> panelTeam;
    Ref<Label> lblTeamDesc;
    Ref<Grid> gridTeam;
    Ref<SceneObject> objTeamManagerSection;
    Ref<PanelMenuMgrSelectTeamObject> teamManager;
    Ref<SceneObject> objBench; // wrestlers who could join a team with few slots
    Ref<Grid> gridBench;
    Ref<Grid> gridMiddle; // the panels between the two sides
    Ref<SceneObject> panelRating, panelOpponents;
    Ref<SceneObject> panelRecord; // the player's results in versus matches
    Ref<Grid> gridRecord;
    Ref<Duelist> captain;       // a member of the team, shown in large
    Ref<Stranger> stranger;     // stands for an opponent whom nobody knows yet
    Ref<Duelist> firstOpponent; // the first one ahead whom the map shows
    Ref<SceneObject> objVersus;
    Ref<PanelMenuSquadSelectOpponentObject> oppReq; // shown if one of the fights admits only certain wrestlers
    Ref<PanelMenuSquadSelectOpponentObject> oppMale, oppFemale;
    Ref<Grid> gridOpponents;
    Ref<Grid> gridRating;
    Ref<SceneObject> objRatingTarget; // shown if the opponents are known
    Ref<Label> labelRatingTarget, labelRatingTotal;
    // above these two: whether they are those of the team, or of its men or women
    Ref<Label> labelRatingWhose, labelRatingRecommended;
    Color colorRatingValid, colorRatingInvalid;
    Ref<Widget> widgetButton; // the button that confirms the team, in any of its three forms
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonRewards, buttonPreview, buttonWish;
    Ref<Grid> gridFeatured;
    Ref<SceneObject> buttonFeaturedSuperstar, managerBonusInfoBtn;
    Ref<Label> labelButton;
    Ref<SceneObject> buttonFree, buttonEnergy, buttonCost;
    Ref<Label> labelEnergy;
    Ref<Sprite> spriteEnergy;
    Ref<PriceTag> priceCost;
    // The view with the lists of wrestlers and managers
    Ref<SceneObject> panelList;
    Ref<Label> labelInfo;
    Ref<SceneObject> objInfoButton; // a button that explains the rules about who may enter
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
    /// Returns the screen. Null if it hasn't been created.
    static PanelMenuSquadSelectTeam* Get();
    /// Whether the player still has to confirm the team. If the player leaves the mode's screen before that and comes
    /// back later, the mode's screen opens the choice of the team again.
    bool IsWaiting() const { return m_callback != nullptr; }
    /// Changes the mode's explanation of who may be chosen.
    void ShowRule(const std::string& rule);
    bool ListActive() const { return m_listState != List::None; }
    /// Whether all opponents are of the other gender, so that this wrestler can't fight any of them.
    bool OnlyWatches(const CharacterDetails& who) const;

    /// Closes the filters, the list or the screen, whichever is on top.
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
    void ShowDuel();
    void MakeBench();
    void ShowRecord();
    void ShowBench();
    bool CanSwapIn(COwnedCharacter& owned) const;
    void SwapIn(const PanelMenuSquadObject& card);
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
    /// Fills the list with the wrestlers or managers whom the player has now.
    void FillList();
    void LoadSquadSelect();
    void ShowListEntry(size_t entry, size_t character);
    void WrapSquadSelect(int entry, int row);
    bool IsWanted(const COwnedCharacter& owned) const;
    bool HasEntryRules() const;
    bool IsSponsored() const; // A sponsor's event also admits wrestlers who rest or are busy elsewhere
    bool IsCharacterEligible(const CharacterDetails& details) const;

    // --- Picking
    void OnTeamSelectAdd(size_t slot);
    void OnTeamSelectIndex(int row);
    void OnListSelect(PanelMenuSquadSelectListObject& entry);
    bool RefuseBusy(PanelMenuSquadSelectListObject& entry);
    void OfferToEndRest(const SquadInfo& who);
    void ShowPicked();
    void SelectList();
    void OnAuthorityCharacterUpdated(bool isFreeAgent, eCharacterNames name, eRarity rarity);

    // --- Managers
    void LoadManagerSelect();
    void ListManagers();
    void ShowManagerEntry(size_t entry, size_t manager);
    void OnManagerListSelect(PanelMenuMgrSelectListObject& entry);
    void ShowPickedManager(bool isNew);

    // --- Ways to other screens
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
    std::optional<SquadInfo> WeakestToTrain() const;
    void WarnOfRating();
    void OnPopupRatingMismatch(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void OnPopupTeamInfo(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void OnPopupManagerInfo(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void SelectTeam();
    void CallBackWithTeam();

    // The last order and filter that the player chose, shared by all modes.
    static inline const OfPlayer<FilterSortMap> filterSort;
    static inline const OfPlayer<FilterTypeMap> filterTypes;

    Opening m_opening;
    TeamSelectCallback m_callback;
    List m_listState = List::None;
    std::vector<Ref<PanelMenuSquadSelectTeamObject>> m_slots;
    // lines that tell how many opponents belong to each class
    std::vector<Ref<PanelMenuSquadSelectOpponentObject>> m_opponents;
    std::vector<Ref<PanelMenuSquadObject>> m_bench;
    std::vector<Ref<PanelMenuVersusStatObject>> m_record;
    int m_men = 0; // how many of the opponents are men
    int m_women = 0;
    float m_ratingOfMen = 0.0f; // the sum of these opponents' ratings
    float m_ratingOfWomen = 0.0f;
    int m_opponentsRating = 0; // the rating that is recommended for the whole team
    // the ratings that the player sees: the team's, or those of its men or women if they are too weak
    PanelPopupRatingMismatch::Ratings m_ratings;
    const char* m_advice = "k_TEAM_EDIT"; // key of the advice below the team

    Ref<PanelMenuFilterObject> m_filter;
    // the wrestlers in the list; the first entry is empty, and its card leads to the store
    std::vector<SquadInfo> m_listCharacters;
    std::vector<Ref<PanelMenuSquadSelectListObject>> m_listObjects;
    std::vector<Ref<PanelMenuSquadSelectTeamListObject>> m_row; // the row of picked wrestlers beside the list
    int m_teamIndex = -1; // the place of `m_row` that the next pick fills; -1: all are full
    int m_teamMax = 0;    // how many places the player's level has unlocked
    std::vector<ManagerInfo> m_listManagers;
    std::vector<Ref<PanelMenuMgrSelectListObject>> m_managerObjects;
};
