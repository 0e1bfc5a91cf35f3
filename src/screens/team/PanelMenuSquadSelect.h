// The screen before a fight of any mode: the player's team against the opponents of the node. The player chooses the
// fighters, heals them, and begins the fight. UIManager has no menu state for this screen: the mode's screen opens it,
// and receives the fighters.
//
//     PanelMenuSquadSelect::Show(*this, {.mode = eGameMode::STORY_MODE, .progression = story, .episode = episode},
//                                Bind(this, &PanelMenuMapMode::OnSquadSelect));
#pragma once

#include "game/kinds/eGameMode.h"
#include "items/kinds/eBoostID.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/PanelBase.h"

class EpisodeData;
class EpisodeNode;
class Grid;
class Label;
class ModeProgression;
class PanelMenuDebugAA;
class LivingGuest;
class PanelMenuMgrObject;
class PanelMenuSquadSelectObject;
class PanelMenuSquadSelectVersusObject;
class PanelMenuSquadSelectVersusTagObject;
class PopUpBase;
class Sprite;
class StoreDataItem;
class Team;
struct NodeFight;
enum class PopupButtonClick : int;
enum class eItemsState : int;

class PanelMenuSquadSelect : public PanelBase
{
public:
    using Squad = CharacterDetails::Squad;
    /// Receives the fighters in their order; none if the player goes back.
    using SquadSelectCallback = std::function<void(const Squad& fighters)>;
    struct Match
    {
        eGameMode mode = eGameMode::NONE;
        // the mode's progress, which stores how much health the opponents have left
        std::shared_ptr<ModeProgression> progression;
        std::shared_ptr<EpisodeData> episode;
        int difficulty = 0;
        std::shared_ptr<EpisodeNode> node; // the node, with its fights prepared
        int fightIndex = 0;
        std::vector<eBoostID> opponentBoosts = {}; // the other player's boosts, in a match between two devices
        // called by buttonWinCondition: explains which kind of victory opens the next event; empty if any victory does
        std::function<void()> onWish = {};
    };

    Ref<Label> labelTitle;   // a text of two lines: the player's chances; the kind of fight and its time limit
    Ref<Label> labelRules;   // explains the rules
    Ref<Sprite> spriteMeter; // the needle of the meter, which leans to the stronger side
    Ref<SceneObject> panelSingle;
    Ref<PanelMenuSquadSelectVersusObject> versusObj;
    Ref<SceneObject> panelTag;
    Ref<Grid> gridVSTag;
    Ref<LivingGuest> guestPlayer, guestOpponent; // those who begin a tag fight, shown in large
    Ref<SceneObject> panelTeam;
    Ref<Grid> gridTeam, gridActions;
    Ref<Grid> gridMore; // the buttons that buttonMore shows, together with the details of both fighters
    Ref<SceneObject> buttonMore;
    Ref<Label> labelMore;
    Ref<SceneObject> managerParentObj; // shown beside a team that has a manager
    Ref<PanelMenuMgrObject> managerObj;
    Ref<SceneObject> buttonHeal, buttonVersusBoost, buttonUpgrade, buttonRewards;
    Ref<SceneObject> buttonWinCondition; // shown if it matters how the fight is won; explains why
    // the button that lets the computer fight in the player's place, and the mark that this is on
    Ref<SceneObject> buttonAutoplay, markAutoplay;
    Ref<SceneObject> buttonFight, objFightInvalid;
    Ref<Label> labelFightInvalid;

    void Describe(Fields& f) override;
    static void Show(PanelBase& screen, Match match, SquadSelectCallback callback);
    /// Returns the screen. Null if it hasn't been created.
    static PanelMenuSquadSelect* Get();
    /// Whether the player still has to choose the fighters. If the mode's screen is closed before that, it opens this
    /// screen again when the player comes back.
    bool IsWaiting() const { return m_callback != nullptr; }

    void OnFrame() override;

    /// The members of the team who may fight at this node, even if they are hurt or beaten.
    Squad Eligible() const;
    /// The wrestlers who fight next. If a place among them is empty, also a beaten wrestler who could fill it after
    /// being revived.
    std::vector<const CharacterDetails*> NeededFighters() const;

    void OnButton_Fight();
    void OnButton_Back();
    void OnButton_AutoPlay();
    void OnButton_More();
    void OnButton_Heal();
    void OnButton_Boosts();
    void OnButton_VersusBoosts();
    void OnButton_Upgrade();
    void OnButton_Rewards();
    void OnButton_WinCondition();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void FitWindow();
    void ShowMore(bool isShown);
    // --- Both sides
    void EnableSquadSelect();
    void ShowTitle(float meter);
    void EnableOpponents();
    void LoadTeam();
    void ShowManager(const Team* team);
    bool GetEligible(const CharacterDetails* details) const { return details && RefusalOf(*details).empty(); }
    std::string RefusalOf(const CharacterDetails& details) const;
    bool OfferRevival();
    void OnSquadItemPurchase(const StoreDataItem& product, int count);
    NodeFight& Fight() const;
    Team* ModeTeam() const;
    Squad Opponents() const;
    bool IsSingle() const;
    bool IsSurprise() const;

    // --- The player's fighters
    void LoadSingle();
    void LoadTag();
    void ShowCorners();
    int DefaultSelection_1v1() const;
    void CallToHeal(bool isCalling);
    void OnSquadSelect(int slot);
    void OnSquadSelectTag(int entry);
    void ShowInfo(int slot);
    void SelectSquad(int slot, bool instant);
    Routine DelayedLoadPreview();
    void SelectSquadTag(int entry, int slot);
    void Highlight(int slot);
    void SetMeter();
    float GetMeterValue_1v1(const CharacterDetails* player, const CharacterDetails* opponent) const;
    static float GetMeterValue_Tag(const Squad& players, const Squad& opponents);
    const CharacterDetails* Beaten() const;
    std::string WhyNoKitHelps() const;
    void ShowFightButton();
    Squad Fighters() const;
    CharacterDetails* InSlot(int slot) const;
    void OnBoostExpire();

    // --- Ways to other screens and back
    void ShowItems(int slot, eItemsState state);
    void OnPopupRevive(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void OnPopupTeamInfo(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    bool AskForChallenge();
    void AttemptTitleOffer(bool instant);
    void OnPopupTitle(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void FightSquad();
    void ShowNextAssist();

    Match m_match;
    SquadSelectCallback m_callback;
    Squad m_team; // one entry for each slot; null: an empty slot
    // the opponents on the screen; kept alive here, since the map behind this screen may replace its own
    std::vector<std::shared_ptr<CharacterDetails>> m_shown;
    std::shared_ptr<CharacterDetails> m_surprise; // the wrestler whom a surprise fight lends to the player
    int m_selected = -1;                          // the chosen slot; -1: none
    bool m_healEnabled = true;
    enum class Offer
    {
        None,
        New,
        Seen                  // the player has seen the offer, and left it for the store
    } m_offer = Offer::None;  // an offer for a title match, to be shown when the screen opens
    RoutineHandle m_changing; // the routine that replaces the wrestler on the stage
    std::vector<Ref<PanelMenuSquadSelectObject>> m_slots;
    // a row for each opponent, with the player's wrestler who faces him
    std::vector<Ref<PanelMenuSquadSelectVersusTagObject>> m_entries;
    Ref<PanelMenuDebugAA> m_assists; // a tool for developers that changes a wrestler's assist abilities
    size_t m_turnedAssist = 0;
};
