/*
 * Runs the screen of a knockout tournament with seven bouts, from backing wrestlers to fighting
 * for them. A routine polls twice a second while the screen is open: it picks the tournament,
 * reloads the labels and bouts, and then shows messages and the last result. The bouts report
 * choices and fights back by their index, which is also the node number in the progression. A
 * fight goes through OnFight, ShowPrefight and the squad screen, whose answer starts the match.
 * Rounds can end at any moment, so the later steps check again what the earlier ones have found.
 */
#include "screens/versus/PanelMenuVexhold.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/MatchSetUp.h"
#include "game/GameManager.h"
#include "items/eItemCategory.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/story/eStatus.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "screens/boards/EventBoards.h"
#include "screens/boards/PanelPopupVexholdLeaderboard.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/versus/PanelMenuVexholdObject.h"
#include "screens/versus/VexholdPhaseChangeAnimator.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelPopupInfoList.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"
#include "ui/shared/effects/StarBurst.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuVexhold);

using enum eVexholdPhases;

// The text's key is made from the enumerator's name in capitals, so renaming a phase, or adding
// one, also needs a matching text.
static std::string NameOfPhase(eVexholdPhases phase)
{
    return Texts::Get("k_VH_PHASE_" + Text::ToUpper(EnumText(phase)));
}

// The first round has to be nodes 0 to 3, since Backed counts just these.
static constexpr int bouts = 4; // number of bouts in the first round

/// In how many bouts of the first round the player backs a wrestler.
static int Backed(const VexholdProgressionData& cage)
{
    int backed = 0;
    for (int node = 0; node < bouts; ++node) backed += cage.GetChoice(node) != eVexholdPlayerChoice::NotSelected;
    return backed;
}

static int Tokens() { return PlayerData::Current().m_inventory->m_ItemsInventory.Count({eItemCategory::VH_TOKEN}); }

void PanelMenuVexhold::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objTournament, labelTournament, labelTournamentTimer, labelCurrentPhase, labelContextualDesc, labelScore,
            labelRetryAttempts, labelCurrentPhaseTimer, retryAttemptsParent, leaderBoardButton, buttonNext,
            ChampionParent, ChampionObject, championVFX, phaseChangeAnimator);
    MEMBERS(f, &PanelMenuVexhold::OnButton_Info, &PanelMenuVexhold::OnButton_LB, &PanelMenuVexhold::OnButton_Rewards,
            &PanelMenuVexhold::OnButton_RetryTokenToolTip, &PanelMenuVexhold::OnButton_Next);
    SKIPPED(f, m_event, m_nodes, m_bout, m_champion, m_introduction);
}

PanelMenuVexholdObject* PanelMenuVexhold::GetNodeObject(size_t node) const
{
    return node < m_nodes.size() ? m_nodes[node].Get() : nullptr;
}

/// Creates the bouts: the first round at both sides, the last bout in the middle.
void PanelMenuVexhold::InitializePanel()
{
    // The order is that of the node numbers: 0 to 3 are the first round, 4 and 5 the second, 6 is
    // the last bout. One object is created for each place, so the list has to match the
    // progression's nodes.
    constexpr Vec2 places[] = {{-770, 130}, {-770, -200}, {770, 130}, {770, -200}, {-385, -35}, {385, -35}, {0, -200}};
    m_nodes = Templates::MakeMany<PanelMenuVexholdObject>("03_UI_Assets/Prefabs/Menu/PanelMenuVexholdObject",
                                                          *objTournament, std::size(places), "Node_{0}");
    for (size_t i = 0; i < m_nodes.size(); ++i) {
        m_nodes[i]->Object().SetLocalPosition({places[i].x, places[i].y, 0.0f});
        m_nodes[i]->OnChoose = [this, i](eVexholdPlayerChoice choice) { OnChoose(static_cast<int>(i), choice); };
        m_nodes[i]->OnFight = [this, i] { OnFight(static_cast<int>(i)); };
        // The last bout leads nowhere and gets no line. The others are given the offset to their
        // next bout: from {-770, 130} to {-385, -35} that is {385, -165}.
        if (i < VexholdProgressionData::finalNode)
            m_nodes[i]->CreateLines(places[VexholdProgressionData::NextNode(static_cast<int>(i))] - places[i]);
    }
    // The popup about a round waits until the animation that announces the round has ended.
    phaseChangeAnimator->OnPhaseChangeAnimationComplete = [this] { CheckForPhaseChangePopupDisplay(); };
    FitTournament();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuVexhold::FitTournament);
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::VEXHOLD), this, &PanelMenuVexhold::OnBack);
}

void PanelMenuVexhold::FitTournament()
{
    constexpr float wide = 1900.0f;
    objTournament->SetLocalScale(Vec3(UIManager::ScaleToFit(wide)));
}

void PanelMenuVexhold::PrepareEnablePanel(bool instant)
{
    PanelMenuSubNavigation::ShowNoTabs();
    objTournament->SetActive(false);
    phaseChangeAnimator->Object().SetActive(false);
    if (!GameManager::m_instance) return; // a test or tool shows the screen without a game, so it stays empty
    UIManager::OnMenuSubstateChangeEvent(0);
    UIManager::GetInstance()->ToggleBackground(true, true);
    if (NavigationBadges::IsLocked(NavigationState::VEXHOLD))
        return PanelMenuLocked::OnShowLockedEvent(NavigationState::VEXHOLD, instant);
    // If the screen with both wrestlers is still waiting over this one, it is enabled again, and
    // the routine then keeps the tournament hidden behind it.
    if (IsBeforeFight()) MenuScreens::GetOver<PanelMenuSquadSelect>(*this)->Enable(false);
    StartRoutine(DelayedUpdate());
}

void PanelMenuVexhold::PrepareDisablePanel(bool)
{
    // The polling ends with the screen; PrepareEnablePanel starts it afresh, and its first pass
    // looks for a tournament again.
    StopAllRoutines();
    phaseChangeAnimator->Object().SetActive(false);
    // closed now, since the popup would otherwise lie over the next screen
    if (m_introduction) m_introduction->ClosePopup(true);
}

// --- Showing the tournament

/// Keeps the screen up to date while rounds begin and end. When a tournament is over, a player who took part sees the
/// final places, and the next tournament follows.
Routine PanelMenuVexhold::DelayedUpdate()
{
    for (bool hasJustCome = true;; hasJustCome = false) {
        // A tournament counts as the player's once it is selected, and is then kept for as long as
        // it runs. In all other cases a new one is looked for on each pass, so one that begins
        // while the screen is open appears by itself.
        const bool isIn = m_event && m_event->bIsSelected,
                   isOver = !m_event || m_event->Status() != QV_LeagueStatus::Started;
        if (isIn && isOver && !UIManager::IsCovered()) OnButton_LB();
        if (!isIn || isOver || hasJustCome) m_event = VexholdProgressionData::FindForPlayer();
        // The round can end while the player still looks at both wrestlers. Then m_bout is no
        // longer playable, and the player is taken back to the tournament.
        if (IsBeforeFight() && !(Cage() && Cage()->GetNodePlayable(m_bout))) LeavePrefight();
        objTournament->SetActive(Cage() && !IsBeforeFight());
        if (objTournament->IsSetActive()) {
            // The wins are refreshed before anything is drawn, so that the labels, bouts and
            // messages of this pass all rest on the same results.
            Cage()->RefreshWins();
            LoadTournament();
            // The messages come before the stamp: while a popup covers the screen,
            // StampLastAttempt leaves the result for a later pass.
            Introduce();
            StampLastAttempt();
        }
        co_await Seconds(0.5f);
    }
}

void PanelMenuVexhold::LoadTournament()
{
    const std::shared_ptr<VexholdProgressionData> cage = Cage();
    const eVexholdPhases phase = cage->CurrentPhase();
    labelTournament->SetText(m_event->league->name);
    // Once all four bouts of the first round have a choice, the heading changes, although the
    // selection phase is still running.
    const bool hasChosen = phase == Selection && Backed(*cage) == bouts;
    labelCurrentPhase->SetText(hasChosen ? Texts::Get("k_VH_FIRST_ROUND_IN") : NameOfPhase(phase));
    labelCurrentPhaseTimer->Show(cage->EndOf(phase));
    // hidden in the last phase, which ends together with the tournament
    labelTournamentTimer->Object().SetActive(phase != Results);
    labelTournamentTimer->Show(cage->EndOf(Results));
    labelContextualDesc->SetText(GetContextualDescription());
    labelScore->SetText(Texts::Format("k_VH_SCORE", Texts::Fill("{0:n0}", std::max(m_event->Score(), 0.0))));
    retryAttemptsParent->SetActive(phase != Selection && phase != Results);
    // Shows how many retries the player could really make now. With 5 tokens, 2 retries left and a
    // maximum of 3 it reads "2/3"; with a single token it reads "1/3".
    labelRetryAttempts->SetText(
        Text::Format("{0}/{1}", std::min(Tokens(), cage->GetRetriesLeftForPhase()), cage->GetMaxRetryCount()));
    leaderBoardButton->SetActive(m_event->bIsSelected && phase != Selection);
    // The button is there only while the search would give another tournament than the one on the
    // screen.
    buttonNext->SetActive(VexholdProgressionData::FindForPlayer() != m_event);
    LoadNodes();
    LoadChampion();
}

void PanelMenuVexhold::LoadNodes()
{
    bool hasMain = false, isAsking = false;
    for (size_t i = 0; i < m_nodes.size(); ++i) {
        m_nodes[i]->Load(*Cage(), static_cast<int>(i));
        m_nodes[i]->labelRound->SetText(NameOfPhase(VexholdProgressionData::GetNodePhase(static_cast<int>(i))));
        // leads the player from bout to bout: only the first one without a choice is highlighted
        const bool isNext = !isAsking && Cage()->WaitsForChoice(static_cast<int>(i));
        m_nodes[i]->objAsk->SetActive(isNext);
        isAsking |= isNext;
        Button& fight = *m_nodes[i]->objFightButton->Get<Button>();
        // Only the first visible fight button is marked as the main one. As soon as a button has
        // isMain set, hasMain stops the bouts after it from being marked.
        MainButton::Mark(fight, !hasMain && m_nodes[i]->objFightButton->IsSetActive());
        hasMain |= fight.isMain;
    }
}

/// Shows the result of the player's last fight like a stamp, as soon as nothing covers the screen any more, such as the
/// fight's prizes.
void PanelMenuVexhold::StampLastAttempt()
{
    if (Cage()->justFought < 0 || GetInTransition() || UIManager::IsCovered() || phaseChangeAnimator->IsPlaying())
        return;
    // Resetting the number to -1 makes the stamp appear once, although this method runs on each
    // pass. A negative number means that there is no result to show.
    const int fought = std::exchange(Cage()->justFought, -1);
    m_nodes[static_cast<size_t>(fought)]->StampAttempt(*Cage(), fought);
}

void PanelMenuVexhold::LoadChampion()
{
    const VexholdProgressionData::Superstar champion = Cage()->Champion();
    ChampionParent->SetActive(champion != nullptr);
    // The card and the effect are started only when the champion changes; otherwise the polling
    // would restart the effect twice a second. Null is remembered too, so a champion who follows a
    // tournament without one is loaded in full.
    if (champion && champion != m_champion) {
        ChampionObject->InitSquad(*champion, false);
        ChampionObject->EnableSquadInfo(*champion);
        championVFX->Play();
    }
    m_champion = champion;
}

/// Returns the time until the next tournament, as a text.
static std::string TimeUntilNext(const VexholdProgressionData& cage)
{
    // Starts from this tournament's end and takes an earlier start if an upcoming tournament has
    // one. If this one ends in 7200 seconds and the next starts in 3600, the text tells 3600
    // seconds.
    int64_t begins = cage.EndOf(Results);
    for (const auto& event : EventManager::Current().GetEvents(eGameMode::VEXHOLD, QV_LeagueStatus::UpComing))
        begins = std::min(begins, event->league->StartTime());
    return Utility::GetTimeString(begins - GameManager::TimeInSeconds());
}

/// Says what the player can do now.
std::string PanelMenuVexhold::GetContextualDescription() const
{
    const std::shared_ptr<VexholdProgressionData> cage = Cage();
    const eVexholdPhases phase = cage->CurrentPhase();
    // Tests only the bouts of the current round, so a choice or fight that belongs to another
    // round doesn't affect the text.
    const auto any = [&](const auto& test) {
        for (int node = 0; node < VexholdProgressionData::nodes; ++node)
            if (VexholdProgressionData::GetNodePhase(node) == phase && test(node)) return true;
        return false;
    };
    const int backed = Backed(*cage);
    if (phase == Selection)
        return backed < bouts ? Texts::Format("k_VH_DESC_SELECTION", backed, bouts) : Texts::Get("k_VH_DESC_SELECTED");
    if (phase == Results) {
        const VexholdProgressionData::Superstar champion = cage->Champion();
        return champion ? Texts::Format("k_VH_DESC_RESULTS", champion->GetNameDisplay())
                        : Texts::Get("k_VH_DESC_COUNTING");
    }
    // The order of these checks is the order of importance: an open choice comes before the notice
    // that fights are closing, and a possible fight before the texts for players who have missed
    // the first round or can only wait.
    if (any([&](int node) { return cage->GetChoice(node) == eVexholdPlayerChoice::CanSelect; }))
        return Texts::Get("k_VH_DESC_CHOOSE");
    if (cage->IsFightButtonDisabled()) return Texts::Get("k_VH_DESC_CLOSING");
    const auto canFight = [&](int node) {
        // A fight is possible if the bout is playable and is either unlocked for its first try or
        // open for a retry. Tokens aren't considered here; OnFight asks for them.
        return cage->GetNodePlayable(node) &&
               (cage->GetNodeStatus(node) == eStatus::UNLOCKED || cage->IsRetryAvailable(node));
    };
    if (any(canFight)) return Texts::Get("k_VH_DESC_FIGHT");
    if (backed == 0) return Texts::Format("k_VH_DESC_MISSED", TimeUntilNext(*cage));
    return Texts::Get("k_VH_DESC_WAIT");
}

// --- What the player is told about the tournament

/// Tells the player one thing at a time: why the last fight didn't count, what the points have brought, how the
/// tournament works (only once), and then what each round is about.
void PanelMenuVexhold::Introduce()
{
    static constexpr const char* VH_NEW_BADGE = "VH_NEW_BADGE";
    // The polling calls this again and again, so each message simply returns, and the next one
    // follows on a later pass, when nothing covers the screen and no animation plays.
    if (GetInTransition() || UIManager::IsCovered() || phaseChangeAnimator->IsPlaying()) return;
    if (std::exchange(Cage()->cameTooLate, false)) {
        Popups::Open<PanelPopupOk>(m_event->league->name, Texts::Get("k_VH_TOO_LATE"), false);
        return;
    }
    if (PanelPopupItemReward::ShowEarned()) return;
    const eVexholdPhases phase = Cage()->CurrentPhase();
    if (PlayerPrefsManager::GetInt(VH_NEW_BADGE) != 1) {
        PlayerPrefsManager::SetInt(VH_NEW_BADGE, 1);
        // the introduction also says what the announcement of this phase would say
        if (phase == Selection) Cage()->AnnouncePhase();
        return OnButton_Info();
    }
    // A round whose fights are already closed isn't announced, as the player could no longer act
    // on it. The results are exempt, since there is nothing to fight in them.
    const bool comesTooLate = phase != Results && Cage()->IsFightButtonDisabled();
    if (Cage()->IsPhaseAnnounced() || comesTooLate) return;
    // The first and the last phase have no animation and go straight to the popup. For the rounds
    // between them, the animation's end leads to the same method.
    if (phase == Selection || phase == Results) return CheckForPhaseChangePopupDisplay();
    phaseChangeAnimator->OnPhaseChangeAnimationStart(phase);
}

/// Explains the round in a popup, if the player has something to do in it.
void PanelMenuVexhold::CheckForPhaseChangePopupDisplay()
{
    const std::shared_ptr<VexholdProgressionData> cage = Cage();
    // AnnouncePhase has to come before the question whether the player must act. In the other
    // order, a round with nothing to do would stay unannounced, and Introduce would play its
    // animation over and over. The tournament can be gone by now, as the animation takes time.
    if (!cage || !cage->AnnouncePhase() || !cage->GetUserNeedsToTakeAction()) return;
    const eVexholdPhases phase = cage->CurrentPhase();
    const auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupVHTutorial");
    if (popup)
        popup->ShowPopup(NameOfPhase(phase), Texts::Get("k_VH_POPUP_TUT_" + Text::ToUpper(EnumText(phase))), false);
    m_introduction = popup;
}

static PanelPopupInfoList::Pages InfoPages(const VexholdScores& scores)
{
    // Matches the place of "Leaderboard" in the list below, counted from 0, so the two have to
    // change together.
    constexpr int points = 3;
    PanelPopupInfoList::Pages pages;
    for (const char* picture : {"Title", "Selection", "Winner", "Leaderboard", "Retry", "Rewards"}) {
        pages.textures.push_back(std::string("ObjChampionshipInfo") + picture);
        // The size is read after the picture was added, so the keys count from 1: the first page
        // uses k_VH_TUTORIAL_TEXT01, the last one k_VH_TUTORIAL_TEXT06.
        pages.keys.push_back(Text::Format("k_VH_TUTORIAL_TEXT0{0}", pages.textures.size()));
    }
    for (const eVexholdPhases phase : {QuarterFinals, SemiFinals, Finals})
        pages.parameter[points].push_back(Texts::Fill("{0:n0}", scores.PointsOf(phase)));
    return pages;
}

void PanelMenuVexhold::OnButton_Info()
{
    if (GetInTransition()) return;
    // Without a tournament the pages are filled with the points of a default VexholdScores, so the
    // help can still be opened.
    const VexholdScores scores = Cage() ? Cage()->Scores() : VexholdScores();
    m_introduction = Popups::Open<PanelPopupInfoList>(Texts::Get("k_VH_INFO_TITLE"), InfoPages(scores));
}
void PanelMenuVexhold::OnButton_LB()
{
    if (!GetInTransition()) Popups::Open<PanelPopupVexholdLeaderboard>(m_event);
}
void PanelMenuVexhold::OnButton_Rewards()
{
    if (!GetInTransition()) EventBoards::ShowRewards(m_event);
}

/// Shows the next tournament. The button appears when there is nothing left to do for the player in this one.
void PanelMenuVexhold::OnButton_Next()
{
    if (GetInTransition()) return;
    m_event = VexholdProgressionData::FindForPlayer();
    // Loaded at once, so that the press has a visible effect before the next pass of the routine.
    if (Cage()) LoadTournament();
}

void PanelMenuVexhold::OnButton_RetryTokenToolTip()
{
    PanelTooltip::AttemptShowTooltip(*retryAttemptsParent, Texts::Get("k_VH_TOOLTIP_VH_TOKEN_COUNT"),
                                     {.side = PanelTooltip::Side::Bottom, .offset = 55.0f, .seconds = 5.0f});
}

// --- The player's actions

void PanelMenuVexhold::OnChoose(int node, eVexholdPlayerChoice choice)
{
    if (GetInTransition()) return;
    if (Cage()->Choose(node, choice)) LoadTournament();
    // The abilities are offered even if Choose returned false, as long as there is a wrestler on
    // that side of the bout.
    if (const auto who = Cage()->GetSuperStarForNode(node, choice))
        m_nodes[static_cast<size_t>(node)]->OfferAbilities(choice, who);
}

static void OfferTokens()
{
    const auto show = [] {
        PanelMenuStore::ShowStoreTab(
            StoreDataManager::Current().GetStoreSectionByID("k_STORE_MISC", eStoreDisplay::ITEMS));
    };
    Popups::Ask<PanelPopupYesNo>("tokens", IfYes(show),
                                 PanelPopupYesNo::Question{.title = Texts::Get("k_NEED_VH_TOKENS"),
                                                           .info = Texts::Get("k_GET_VH_TOKEN"),
                                                           .right = Texts::Get("k_VH_TO_STORE"),
                                                           .positive = true});
}

/// Tells the player why a lost bout can't be tried again.
static void TellWhyNot(const VexholdProgressionData& cage, int node, SceneObject& button)
{
    // Looks at the last try that this bout allows. If it is lost, the bout itself is used up;
    // otherwise the reason given is the limit of retries for the whole round.
    const bool isUsedUp = cage.GetAttempt(node, VexholdProgressionData::retriesPerNode) == eFightAttemptState::Lost;
    PanelTooltip::AttemptShowTooltip(button,
                                     isUsedUp ? Texts::Get("k_VH_TOOLTIP_ATTEMPT_UNAVAILABLE")
                                              : Texts::Format("k_VH_TOOLTIP_RETRY_UNAVAILABLE", cage.GetMaxRetryCount(),
                                                              NameOfPhase(cage.CurrentPhase())),
                                     {.offset = 45.0f, .seconds = 5.0f});
}

/// Begins a bout. After a defeat, another try costs a token.
void PanelMenuVexhold::OnFight(int node)
{
    if (GetInTransition()) return;
    // A bout that isn't ACTIVE goes to the prefight without a question. For an ACTIVE one, which
    // would be a retry, the limits are checked first, then the tokens, and only then is the player
    // asked.
    if (Cage()->GetNodeStatus(node) != eStatus::ACTIVE) return ShowPrefight(node);
    if (!Cage()->IsRetryAvailable(node))
        return TellWhyNot(*Cage(), node, *m_nodes[static_cast<size_t>(node)]->objRetryButton);
    if (Tokens() == 0) return OfferTokens();
    Popups::Ask<PanelPopupYesNo>("retry", While(StillOpen(), IfYes(Bind(this, [this, node] { ShowPrefight(node); }))),
                                 PanelPopupYesNo::Question{.title = Texts::Get("k_VH_RETRY_TITLE"),
                                                           .info = Texts::Format("k_VH_RETRY_DESC", Tokens())});
}

/// Shows both wrestlers before the fight. A token is taken only when the fight begins.
void PanelMenuVexhold::ShowPrefight(int node)
{
    using enum eVexholdPlayerChoice;
    constexpr int difficulties[] = {30, 45, 60};
    const std::shared_ptr<VexholdProgressionData> cage = Cage();
    if (!cage) return; // the tournament has ended while the question was open
    const eVexholdPlayerChoice mine = cage->GetChoice(node);
    const auto player = cage->GetSuperStarForNode(node, mine);
    // The opponent is whoever stands on the side that the player didn't choose.
    const auto opponent = cage->GetSuperStarForNode(node, mine == Character1 ? Character2 : Character1);
    // the round has ended, so the fight isn't possible any more
    if (!player || !opponent || !cage->GetNodePlayable(node)) return LoadTournament();
    // Gives 0, 1 or 2 as an index into the difficulties, so a bout of the second round is fought
    // at 45. This needs QuarterFinals, SemiFinals and Finals to stay in sequence in the
    // enumeration, and every bout to belong to one of them.
    const int round = static_cast<int>(VexholdProgressionData::GetNodePhase(node)) - static_cast<int>(QuarterFinals);
    const std::shared_ptr<EpisodeData> episode = EpisodeData::LoadFromFile("PvP_1v1");
    const std::shared_ptr<EpisodeNode> bout = EpisodeData::ShareNode(episode, 0, 0);
    // The episode is a template: its first bout is filled with these two wrestlers, and has to
    // contain at least one fight.
    NodeFight& fight = bout->m_nodeFightList.front();
    fight.m_opponentList = {OpponentData::Of(CharacterAbilities::ForFight(*opponent), 0)};
    fight.SetDifficulty(difficulties[round]);
    fight.m_fightType = FightBase::KindFor(1, player->m_IsMale ? 1 : 0);
    fight.m_matchType = eMatchType::ELIMINATION;
    fight.m_reward = Reward(ItemTables::Current().m_PvP1v1Rewards->m_RewardList.GetAlwaysGiven(PlayerData::Level()));
    fight.SetFightType(0, 0);
    Team& team = *PlayerData::Current().m_teamSystem->GetTeam(eGameMode::VEXHOLD);
    // Emptied first, so that the team holds just the backed wrestler and nobody from an earlier
    // bout.
    team.Reset();
    team.SetCharacterForSlot(CharacterAbilities::ForFight(*player), 0);
    objTournament->SetActive(false);
    // DelayedUpdate watches this bout while the squad screen is open, so it has to be set before
    // that screen is shown.
    m_bout = node;
    // Keeps its own copies of the tournament, episode and bout, since the answer comes long after
    // this method has returned. An empty squad means that the player went back; it is tested
    // first, so that EnterFight isn't called and no token is spent. If EnterFight refuses, the
    // tournament is shown again.
    const auto answer = [=, this](const CharacterDetails::Squad& fighters) {
        if (fighters.empty() || !cage->EnterFight(node)) return LeavePrefight();
        MatchSetUp{.mode = eGameMode::VEXHOLD,
                   .progression = cage,
                   .episode = episode,
                   .node = bout,
                   .players = MatchSetUp::ForFight(fighters)}
            .Begin();
    };
    PanelMenuSquadSelect::Show(
        *this, {.mode = eGameMode::VEXHOLD, .progression = cage, .episode = episode, .node = bout}, Bind(this, answer));
}

// Derived from the waiting screen itself, so there is no flag that could disagree with it.
bool PanelMenuVexhold::IsBeforeFight() const { return MenuScreens::GetWaiting<PanelMenuSquadSelect>(*this) != nullptr; }

/// Closes the screen that shows both wrestlers before a fight. Also called if the round ends while it is open.
void PanelMenuVexhold::LeavePrefight()
{
    UIManager::GetInstance()->CloseOver(*this);
    // Sets the menu's substate and background again as PrepareEnablePanel does, because the
    // tournament is now in front once more.
    UIManager::OnMenuSubstateChangeEvent(0);
    UIManager::GetInstance()->ToggleBackground(true, true);
    objTournament->SetActive(Cage() != nullptr);
    if (Cage()) LoadTournament();
}

void PanelMenuVexhold::OnBack()
{
    if (GetInTransition()) return;
    // Before a fight, back goes to the squad screen's own button, so the player leaves only that
    // screen and not the whole tournament.
    IsBeforeFight() ? MenuScreens::GetOver<PanelMenuSquadSelect>(*this)->OnButton_Back() : UIManager::GoBack();
}
