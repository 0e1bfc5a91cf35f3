#include "screens/versus/PanelMenuVersusRivals.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanTitle.h"
#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/text/Markup.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "modes/versus/StoredOpponents.h"
#include "modes/versus/VersusMode.h"
#include "online/AsyncMatchMaking.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/SelectCards.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "screens/versus/PanelMenuVersusRevengeObject.h"
#include "screens/versus/PanelMenuVersusStatObject.h"
#include "screens/versus/VersusStats.h"
#include "services/analytics/Reports.h"
#include "ui/framework/Badge.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/cards/Duelist.h"
#include "ui/shared/cards/Stranger.h"
#include "ui/shared/effects/StarBurst.h"

#include <algorithm>
#include <numeric>

LISTED_COMPONENT(PanelMenuVersusRivals);

static std::shared_ptr<PvPRivalProgressionData> Rivals() { return PvPRivalProgressionData::Current(); }
static Team& Defense() { return PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam; }

static Currency CostOf(int type, int amount) { return {static_cast<eCurrency>(type), static_cast<float>(amount)}; }

void PanelMenuVersusRivals::Describe(Fields& f)
{
    PanelMenuMapMode::Describe(f);
    MEMBERS(f, panelRivals, captain, stranger, labelDefense, gridMiddle, gridStats, gridDefense, objRating, labelRating,
            objIncome, labelIncome, objIncomeTime, objIncomeClaim, objIncomeInactive, labelIncomeTime, vfxIncome,
            buttonFind, priceFind, panelMatch, panelRivalsMatch, gridRevenge, labelRevenge, labelRevengeEmpty,
            inputRivalsSearch, priceSearch, &PanelMenuVersusRivals::OnButton_ClaimIncome,
            &PanelMenuVersusRivals::OnButton_FindMatch, &PanelMenuVersusRivals::OnSearchSubmit);
    SKIPPED(f, m_search, m_madeUp, m_stats, m_defense, m_revenge, _state);
}

eGameMode PanelMenuVersusRivals::Mode() const { return eGameMode::PVP_RIVAL; }

/// Returns the way through the rival's defenders. Null until the player has accepted a rival, since a rival who was
/// only found has no episode yet.
std::shared_ptr<MapProgression> PanelMenuVersusRivals::GetProgression() const
{
    return Rivals()->Episode() ? Rivals() : nullptr;
}

void PanelMenuVersusRivals::InitializePanel()
{
    PanelMenuMapMode::InitializePanel();
    panelMatch->Initialize(false);
    panelMatch->OnAccept = [this] { AttemptChangeState(eMapStep::SELECT_TEAM); };
    panelMatch->OnFindNew = [this] {
        const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
        FindMatch(CostOf(config.ReMatchCostType, config.ReMatchCostAmount), {.rules = MatchRules::ForRivals()});
    };
    constexpr size_t stats = 4;
    m_stats = Templates::MakeMany<PanelMenuVersusStatObject>("03_UI_Assets/Prefabs/Menu/PanelMenuVersusStatObject",
                                                             gridStats->Object(), stats, "Stat_{0}");
    m_defense = Templates::MakeMany<PanelMenuSquadSelectTeamObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuSquadSelectTeamObject", gridDefense->Object(),
        static_cast<size_t>(Defense().Count()), "{0}_Defense");
    for (const auto& slot : m_defense) slot->OnSelect = [this] { OnDefenseSelect(); };
    captain->OnSelect = [this] { OnDefenseSelect(); };
    constexpr size_t MAX_REVENGE = 10;
    m_revenge = Templates::MakeMany<PanelMenuVersusRevengeObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuVersusRevengeObject", gridRevenge->Object(), MAX_REVENGE, "{0:D2}_Revenge");
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuVersusRivals::FitWindow);
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::RIVALS), this, &PanelMenuVersusRivals::OnRivalsBack);
    untilDestroyed.Add(QV_AsyncMultiplayer::OnGetSessionsSuccessEvent, this, [this](auto&&...) {
        if (GetActive()) LoadRevenge();
    });
}

void PanelMenuVersusRivals::FitWindow()
{
    constexpr float wide = 1840.0f; // units that the defenders and their slots need
    panelRivals->SetLocalScale(Vec3(UIManager::ScaleToFit(wide)));
}

void PanelMenuVersusRivals::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::ShowNoTabs();
    GameManager::SetMode(eGameMode::PVP_RIVAL);
    // a test or tool shows the screen without a game, so it stays empty
    if (!GameManager::m_instance) return HideOverview();
    VersusMode::Current().Mode = eVersusMode::RIVALS;
    VersusMode::Current().ModeEvent = nullptr;
    Resume(Rivals()->IsRivalWaiting() ? eMapStep::SELECT_EPISODE : eMapStep::OVERVIEW);
}

void PanelMenuVersusRivals::PrepareDisablePanel(bool instant)
{
    m_search.Cancel();
    PanelMenuMapMode::PrepareDisablePanel(instant);
}

/// Whether a wrestler may attack a rival: only men may, since all defenders are men, and only those who aren't needed
/// elsewhere, for example as the player's own defenders.
static bool MayAttack(const CharacterDetails& who)
{
    return who.m_IsMale &&
           PlayerData::Current().m_teamSystem->ModeThatNeeds(who.Info(), eGameMode::PVP_RIVAL) == eGameMode::NONE;
}

/// Whether a man could attack if he has rested.
static bool HasAttacker()
{
    return std::ranges::any_of(PlayerData::Current().m_ownedCharacters,
                               [](const auto& owned) { return MayAttack(*owned.second->m_character); });
}

bool PanelMenuVersusRivals::IsAdmitted(const CharacterDetails& character) const
{
    return MayAttack(character) && !PlayerData::Current().IsResting(character);
}

/// Removes women from the team, since the player may have chosen them for another mode. If no wrestler is available,
/// the line above the team tells who will have rested soon.
void PanelMenuVersusRivals::PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const
{
    const auto& owned = PlayerData::Current().m_ownedCharacters;
    const bool canCome =
        std::ranges::any_of(owned, [&](const auto& each) { return IsAdmitted(*each.second->m_character); });
    const std::string resting = VersusMode::WhoRests(MayAttack);
    opening.rule =
        canCome || resting.empty() ? Texts::Get("k_NODE_REQ_MEN") : Texts::Format("k_VS_TEAM_RESTS", resting);
    // empties the team for versus events, so that its wrestlers can be chosen for this fight, too
    PlayerData::Current().m_teamSystem->m_pvpEventTeam.ResetAllPlayerSelections();
    for (int slot = 0; slot < ModeTeam().Count(); ++slot)
        if (const CharacterDetails* member = ModeTeam().GetCharacterForSlot(slot); member && !member->m_IsMale)
            ModeTeam().SetCharacterForSlot(nullptr, slot);
}

void PanelMenuVersusRivals::RefreshData()
{
    m_episode = Rivals()->Episode();
    m_difficulty = 0;
    m_node = m_stateProgress ? Rivals()->nodeProgress->node : Rivals()->m_currentNodeIndex;
}

// --- The overview: the defenders, and what they earn

/// Says which level opens the first slot for a defender; absent if it is open. A shortcut on the device's home screen
/// leads here at any level.
static std::optional<std::string> WhenOpen()
{
    if (Defense().GetUnlockedSlotCount() > 0) return std::nullopt;
    return Texts::Format("k_UNLOCK_AT_LEVEL", Defense().GetSlotUnlock(0));
}

/// Shows the overview or, if the player went to the store while choosing defenders, the choice of the defenders.
void PanelMenuVersusRivals::ShowOverview()
{
    if (auto* builder = MenuScreens::GetWaiting<PanelMenuSquadSelectTeam>(*this)) return builder->Enable(false);
    const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
    Rivals()->ForgetUnmetRival();            // forgets a rival who was found, but whom the player hasn't accepted
    UIManager::OnMenuSubstateChangeEvent(1); // lets the back button lead to the other versus modes
    ShowTabs();
    ShowTab();
    for (const auto& price : {priceFind, priceSearch})
        price->Show(static_cast<eCurrency>(config.FindCostType), config.FindCostAmount);
    LoadDefense();
    StartRoutine(DelayedUpdateIncome());
}

void PanelMenuVersusRivals::HideOverview()
{
    panelRivals->SetActive(false);
    panelRivalsMatch->SetActive(false);
    PanelMenuSubNavigation::ShowNoTabs();
    if (panelMatch->IsOpen()) panelMatch->Disable(true);
}

void PanelMenuVersusRivals::LoadDefense()
{
    const std::vector<CharacterSlot> slots = Rivals()->Defense();
    std::vector<const CharacterSlot*> defenders;
    for (size_t i = 0; i < m_defense.size(); ++i) {
        const CharacterDetails* defender = slots[i].m_characterRef.get();
        const bool isOpen = Defense().IsSlotUnlocked(static_cast<int>(i));
        if (isOpen && defender) defenders.push_back(&slots[i]);
        if (isOpen)
            m_defense[i]->OpenTeam(defender ? defender->Info() : SquadInfo());
        else
            m_defense[i]->LockTeam(Defense().GetSlotUnlock(static_cast<int>(i)));
        m_defense[i]->ShowBonus(slots[i]);
    }
    gridDefense->Reposition();
    ShowDuel(defenders);
    const bool isReady = !defenders.empty() && HasAttacker();
    labelDefense->SetText(WhenOpen().value_or(Texts::Get(isReady ? "k_VS_DEFENSE_INFO" : "k_VS_DEFENSE_NONE")));
    MainButton::ShowReady(*buttonFind, isReady);
    ShowRating(defenders);
    ShowStats();
    Reports::Record("OnRivalDefense");
}

/// Lets the first defender face a stranger. As long as nobody can defend, the player's best man stands there.
void PanelMenuVersusRivals::ShowDuel(const std::vector<const CharacterSlot*>& defenders)
{
    CharacterSlot shown;
    for (const auto& owned : PlayerData::Current().GetTopCharactersByGender(true, 1))
        shown.m_characterRef = owned->m_character;
    if (!defenders.empty()) shown = *defenders.front();
    captain->Object().SetActive(shown.m_characterRef != nullptr);
    if (!shown.m_characterRef) return;
    captain->EnableSquadInfo(*shown.m_characterRef);
    captain->WriteRating(shown.DefenseRating(*shown.m_characterRef));
    stranger->SetOpponentOf(*captain->ShownCharacter());
}

/// Shows the rating of all defenders. Chosen ones earn something, which is then shown instead.
void PanelMenuVersusRivals::ShowRating(const std::vector<const CharacterSlot*>& defenders)
{
    const auto rating = [](int sum, const CharacterSlot* slot) {
        return sum + slot->DefenseRating(*slot->m_characterRef);
    };
    labelRating->SetText(Texts::Fill("{0:n0}", std::accumulate(defenders.begin(), defenders.end(), 0, rating)));
    const bool isChosen = Defense().GetNonEmptySlotCount() > 0;
    objIncome->SetActive(isChosen);
    objRating->SetActive(!isChosen && !defenders.empty());
}

/// Shows the player's results so far. Before the first fight against a rival there are none.
void PanelMenuVersusRivals::ShowStats()
{
    const PvPStatsData::Record record = VersusMode::Current().OwnRecord();
    gridStats->Object().Parent()->SetActive(record.WinCount + record.LoseCount > 0);
    VersusStats::Show(m_stats, false);
    gridStats->Reposition();
    gridMiddle->Reposition();
}

void PanelMenuVersusRivals::LoadIncome()
{
    using enum SquadIncome::eState;
    const SquadIncome& income = Rivals()->Income();
    labelIncome->SetText(Texts::Fill("{0:n0}", income.TotalIncome()));
    objIncomeTime->SetActive(income.State() == ACTIVE);
    objIncomeClaim->SetActive(income.State() == CLAIM);
    objIncomeInactive->SetActive(income.State() == NONE);
    if (income.State() == ACTIVE) labelIncomeTime->Show(income.End());
}

Routine PanelMenuVersusRivals::DelayedUpdateIncome()
{
    while (State() == eMapStep::OVERVIEW) {
        LoadIncome();
        co_await Seconds(0.5f);
    }
}

void PanelMenuVersusRivals::OnButton_ClaimIncome()
{
    if (GetInTransition()) return;
    const int collected = Rivals()->ClaimIncome();
    if (collected == 0) return;
    Reports::Record("OnRivalTeamIncomeCollect", {{"collected", collected}});
    VersusStats::Show(m_stats, false);
    vfxIncome->Play();
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Gold");
    LoadIncome();
}

/// Opens the choice of the defenders, who are all chosen together.
void PanelMenuVersusRivals::OnDefenseSelect()
{
    if (GetInTransition()) return;
    if (WhenOpen()) return Refuse();
    Rivals()->UseProposedDefense();
    panelRivals->SetActive(false);
    PanelMenuSquadSelectTeam::Show(
        *this, {.mode = eGameMode::PVP_DEFENSE, .slots = Defense().Count(), .rule = Texts::Get("k_VS_DEFENSE_RULE")},
        Bind(this, [this](const std::vector<SquadInfo>&) {
            Rivals()->OnDefenseChanged();
            UIManager::GetInstance()->ToggleBackground(true, true);
            ShowOverview();
        }));
}

// --- Other people

/// Shows the tabs. Without a server there are no other players, and no tabs.
void PanelMenuVersusRivals::ShowTabs()
{
    if (!QV_AsyncMultiplayer::IsInitialized()) return;
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        static_cast<int>(_state), {Texts::Get("k_DEFENSE"), Texts::Get("k_OPPONENT")}, [this](int tab) {
            _state = static_cast<eVersusRivalsState>(tab);
            ShowTab();
            AskForRevenge();
            return true;
        });
    AskForRevenge();
}

/// Asks the server for new matches in which somebody has beaten the player's defenders.
void PanelMenuVersusRivals::AskForRevenge()
{
    constexpr int enough = 50;
    QV_AsyncMultiplayer::Instance()->GetSessions(enough, {});
}

void PanelMenuVersusRivals::ShowTab()
{
    const bool isAway = _state == eVersusRivalsState::OPPONENT && QV_AsyncMultiplayer::IsInitialized();
    panelRivals->SetActive(!isAway);
    panelRivalsMatch->SetActive(isAway);
    LoadRevenge();
}

void PanelMenuVersusRivals::LoadRevenge()
{
    if (!QV_AsyncMultiplayer::IsInitialized() || State() != eMapStep::OVERVIEW) return;
    size_t shown = 0;
    const std::vector<QV_Sessions::Session> open =
        QV_AsyncMultiplayer::Instance()->player->sessions.GetOpenRevenges(EnumText(eVersusMode::RIVALS));
    for (const QV_Sessions::Session& session : open) {
        if (shown == m_revenge.size()) break;
        PanelMenuVersusRevengeObject& row = *m_revenge[shown++];
        row.OnSelect = [this, session] { TakeRevenge(*session); };
        row.EnableRevengeObj(*session);
    }
    for (size_t i = shown; i < m_revenge.size(); ++i) m_revenge[i]->Object().SetActive(false);
    labelRevenge->SetActive(shown > 0);
    labelRevengeEmpty->SetActive(shown == 0);
    constexpr size_t ofOneLine = 5;
    constexpr float inTwoLines = 0.58f; // the cards' scale
    gridRevenge->Object().SetLocalScale(Vec3(shown > ofOneLine ? inTwoLines : 1.0f));
    gridRevenge->Reposition();
    PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(eVersusRivalsState::OPPONENT),
                                                             Badge::Dot(static_cast<int>(open.size())));
}

/// Looks for the player who has beaten the defenders, to fight against them. This search costs nothing.
void PanelMenuVersusRivals::TakeRevenge(const QV_Session& session)
{
    if (GetInTransition() || !session.CanTakeRevenge()) return;
    Rivals()->UseProposedDefense();
    FindMatch({}, {.name = session.OppnInfo().userName, .isUserName = true}, session.id);
}

void PanelMenuVersusRivals::OnSearchSubmit()
{
    const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
    const std::string name = Text::Trim(inputRivalsSearch->Value());
    if (GetInTransition() || name.empty() || !IsDefended()) return;
    FindMatch(CostOf(config.FindCostType, config.FindCostAmount), {.name = name});
}

// --- Away: somebody else's defenders

/// Whether a man defends while another one attacks. If the player has chosen no defenders, the proposed men defend from
/// now on. If there are too few men, a popup says so.
bool PanelMenuVersusRivals::IsDefended()
{
    if (Rivals()->UseProposedDefense() && HasAttacker()) return true;
    Refuse();
    return false;
}

/// Tells why the player can't fight against rivals yet: because of the level, or because there are too few men.
void PanelMenuVersusRivals::Refuse()
{
    const std::optional<std::string> opening = WhenOpen();
    Popups::Open<PanelPopupOk>(Texts::Get(opening ? "k_VS_EVENT_RIVALS" : "k_POP_EMPTY_DEFENSE_TITLE"),
                               opening.value_or(Texts::Get("k_POP_EMPTY_DEFENSE_DESC")), false);
}

void PanelMenuVersusRivals::OnButton_FindMatch()
{
    const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
    if (GetInTransition() || !IsDefended()) return;
    AsyncMatchMaking::Instance->ClearOpponentUserList();
    FindMatch(CostOf(config.FindCostType, config.FindCostAmount), {.rules = MatchRules::ForRivals()});
}

void PanelMenuVersusRivals::FindMatch(const Currency& cost, const VersusSearch::Wanted& wanted,
                                      const std::string& revengeSession)
{
    const bool isAnybody = wanted.name.empty();
    m_search.Begin("RIVALS", cost,
                   {.make =
                        [this](const auto& user) {
                            Opponent opponent = m_madeUp.MakeDefense(user);
                            if (const SummaryData* summary = AsyncMatchMaking::Instance->CurrentSummary())
                                StoredOpponents::SetDefense(opponent, *summary);
                            return opponent;
                        },
                    .found = Bind(this,
                                  [this, revengeSession, cost](const Opponent& opponent) {
                                      Reports::Record("OnRivalFindOpponent",
                                                      {{"isAgain", State() == eMapStep::SELECT_EPISODE},
                                                       {"currency", cost.Type},
                                                       {"amount", cost.Amount}});
                                      Rivals()->SetRival(opponent, revengeSession);
                                      RefreshData();
                                      if (State() == eMapStep::SELECT_EPISODE)
                                          panelMatch->ReloadOpponent(opponent);
                                      else
                                          AttemptChangeState(eMapStep::SELECT_EPISODE);
                                  }),
                    .refused =
                        [isAnybody] {
                            if (!isAnybody) PanelNotificationText::AttemptShowText(Texts::Get("k_VS_SEARCH_NONE"));
                        },
                    .isWanted = StillOpen()},
                   wanted);
}

void PanelMenuVersusRivals::ShowEpisodes()
{
    const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
    // the player has given up the rival
    if (!FoundOpponents::Current().Rival().oppUser) return AttemptChangeState(eMapStep::OVERVIEW);
    // shows the backdrop, but hides the navigation bar, which would cover the buttons
    UIManager::GetInstance()->ToggleBackground(true, false);
    panelMatch->LoadPlayer();
    panelMatch->LoadCost(CostOf(config.ReMatchCostType, config.ReMatchCostAmount));
    panelMatch->ReloadOpponent(FoundOpponents::Current().Rival());
    panelMatch->buttonFindNew->SetActive(!Rivals()->IsRevenge());
    // the wrestlers on this screen are defenders; the attackers are chosen next
    panelMatch->labelAccept->SetText(Texts::Get("k_NODE_TEAM"));
    panelMatch->Enable(false);
}

void PanelMenuVersusRivals::EnterDifficulty(const Answer& answer)
{
    Rivals()->BeginSession();
    answer(true);
}

void PanelMenuVersusRivals::EnterFight(const Answer& answer)
{
    VersusMode::Current().InitProgress();
    answer(true);
}

/// Returns the rival's alliance and level.
static std::string AboutRival(const PvPRivalProgressionData& rivals)
{
    if (rivals.RivalLevel() == 0) return Texts::Get("k_VS_EVENT_RIVALS");
    const std::string level = Texts::Format("k_EVENT_UNLOCKED_LEVEL", rivals.RivalLevel());
    return rivals.RivalAlliance().empty() ? level
                                          : Markup::Escape(ClanTitle::NameOf(rivals.RivalAlliance())) + " · " + level;
}

PanelMenuNodeSelect::Map PanelMenuVersusRivals::GetMap() const
{
    return {.progression = GetProgression(),
            .episode = m_episode,
            .place = {.node = m_node, .difficulty = 0},
            .title = Markup::Escape(Rivals()->GetRivalName()),
            .subtitle = AboutRival(*Rivals()),
            .rival = {},
            .nodeProgress = m_stateProgress};
}

void PanelMenuVersusRivals::OnRivalsBack()
{
    if (m_search.IsRunning()) return UIManager::OnMenuShowToastEvent();
    if (!IsBusy() && State() == eMapStep::SELECT_NODE && !ModeTeam().m_bTeamEditOptionEnabled)
        PanelMenuNodeSelect::OnQuitEpisodeEvent();
    else if (auto* builder = MenuScreens::GetOver<PanelMenuSquadSelectTeam>(*this);
             State() == eMapStep::OVERVIEW && builder && builder->IsOpen())
        builder->OnButton_Back();
    else if (State() == eMapStep::SELECT_EPISODE && !GetInTransition() && !Rivals()->IsRevenge())
        PanelMenuVersusMatch::AskToLeave(panelMatch->StillOpen(),
                                         Bind(this, [this] { AttemptChangeState(eMapStep::OVERVIEW); }));
    else if (State() == eMapStep::OVERVIEW)
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS);
    else
        OnBack();
}

Routine PanelMenuVersusRivals::DelayedProgress()
{
    constexpr int words = 5;
    const bool isOver = !Rivals()->IsPvPRivalSessionOn();
    co_await ShowNodeProgress();
    if (isOver)
        co_await Celebrate(Texts::Get("k_VS_RIVAL_COMPLETE"),
                           Texts::Format("k_VS_RIVAL_COMPLETE_DESC_" + std::to_string(Random::Range(1, words + 1)),
                                         Markup::Escape(Rivals()->GetRivalName())));
    EndProgress();
    RefreshData();
    if (!isOver) {
        UIManager::GetInstance()->ToggleNavigation(true, false);
        co_return;
    }
    AttemptChangeState(eMapStep::OVERVIEW);
    // makes the overview of the versus modes, which opens now, show what the victory has brought
    VersusMode::Current().ModeProgress = true;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS);
}
