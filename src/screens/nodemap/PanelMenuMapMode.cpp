#include "screens/nodemap/PanelMenuMapMode.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/MatchSetUp.h"
#include "game/GameManager.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eEnergyMode.h"
#include "modes/story/MapPayments.h"
#include "modes/story/MapProgression.h"
#include "online/IngameAccess.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/home/HomeGreetings.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/nodemap/popups/PanelPopupBoxReward.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/story/PanelPopupSurpriseFight.h"
#include "screens/team/PanelMenuEnergy.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/popups/PanelPopupTitleOffer.h"
#include "ui/framework/Guide.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelBlocker.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuEdgeObject.h"
#include "ui/shared/effects/StarBurst.h"

#include <climits>

void PanelMenuMapMode::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, vfxEpisode);
    SKIPPED(f, m_episode, m_difficulty, m_node, m_fight, m_heard, m_state, m_stateProgress, m_hasJustFought,
            m_hasCelebrated, m_isTellingDefeat, m_edge);
}

Team& PanelMenuMapMode::ModeTeam() const { return *PlayerData::Current().m_teamSystem->GetTeam(Mode()); }

PanelMenuNarration::Lines PanelMenuMapMode::GetNarration(const NodeFight&) const { return {}; }

void PanelMenuMapMode::InitializePanel()
{
    m_edge = PanelMenuEdgeObject::Make(Object());
    untilDestroyed.Add(PanelMenuNodeSelect::OnProgressResetEvent, this, &PanelMenuMapMode::OnProgressReset);
    untilDestroyed.Add(PanelMenuNodeSelect::OnEpisodeEndEvent, this, &PanelMenuMapMode::OnEpisodeEnd);
}

/// Whether the rest of the way has a fight for this gender.
static bool HasFightFor(const PanelMenuSquadSelectTeam::Opening& opening, eFightGender gender)
{
    const EpisodeDifficulty* way = opening.episode ? opening.episode->GetDifficulty(opening.difficulty) : nullptr;
    return way && std::ranges::any_of(way->Nodes, [&](const EpisodeNode& node) {
               return node.HasFight() && opening.IsAhead(node) &&
                      std::ranges::any_of(node.m_nodeFightList, [gender](const NodeFight& fight) {
                          const eFightGender asked = fight.GetFightGender();
                          return asked == gender || asked == eFightGender::MIX;
                      });
           });
}

/// If the way needs both men and women, keeps the team's last place for a man or a woman, whoever would otherwise be
/// missing. `best` lists the best wrestlers first.
static void KeepPlaceForBoth(Team& team, std::vector<int>& places, std::vector<std::shared_ptr<CharacterDetails>>& best)
{
    const CharacterDetails::Squad staying = team.GetCharacterListForTeam();
    if (staying.size() + places.size() < 2) return;
    for (const eFightGender gender : {eFightGender::MALE, eFightGender::FEMALE}) {
        const auto isOne = [gender](const auto& who) { return who->GetCharacterGender(gender); };
        const auto found = std::ranges::find_if(best, isOne);
        if (found == best.end() || std::ranges::any_of(staying, isOne)) continue;
        if (places.empty()) {
            places.push_back(team.GetUnlockedSlotCount() - 1);
            team.SetCharacterForSlot(nullptr, places.back());
        }
        const auto last = std::ssize(places) - 1;
        if (found - best.begin() > last) std::rotate(best.begin() + last, found, found + 1);
    }
}

/// Fills the team with the best wrestlers who can fight on this way, and removes those who can't. Defenders may meet
/// anybody, so that any wrestler suits.
void PanelMenuMapMode::FillTeam(const PanelMenuSquadSelectTeam::Opening& opening)
{
    Team& team = ModeTeam();
    if (!team.m_bTeamEditOptionEnabled) return;
    const bool isForMen = HasFightFor(opening, eFightGender::MALE);
    const bool isForWomen = HasFightFor(opening, eFightGender::FEMALE);
    const auto canFight = [&](const CharacterDetails& who) {
        const bool isAsked = who.GetCharacterGender(eFightGender::MALE) ? isForMen : isForWomen;
        return (isAsked || isForMen == isForWomen) && IsAdmitted(who);
    };
    std::vector<std::shared_ptr<CharacterDetails>> best;
    for (const auto& owned : PlayerData::Current().GetTopCharacters(INT_MAX)) {
        const CharacterDetails& who = *owned->m_character;
        const bool isDouble = team.IsCharacterInTeam(who.m_eNames, who.m_characterRarity, false);
        if (canFight(who) && !isDouble) best.push_back(owned->m_character);
    }
    const bool isEmpty = team.GetNonEmptySlotCount() == 0;
    std::vector<int> places;
    for (int slot = 0; slot < team.GetUnlockedSlotCount(); ++slot) {
        const CharacterDetails* member = team.GetCharacterForSlot(slot);
        const bool makesRoom = member && !canFight(*member) && places.size() < best.size();
        if (makesRoom) team.SetCharacterForSlot(nullptr, slot);
        if (makesRoom || (!member && (isEmpty || team.GetCharacterForSlotPrev(slot).empty()))) places.push_back(slot);
    }
    if (isForMen && isForWomen) KeepPlaceForBoth(team, places, best);
    for (size_t i = 0; i < std::min(places.size(), best.size()); ++i) team.SetCharacterForSlot(best[i], places[i]);
}

template <class Handler> auto PanelMenuMapMode::WhileHere(Handler handler)
{
    return Bind(this, [this, step = m_state, handler](auto&&... args) {
        if (IsOpen() && m_state == step) std::invoke(handler, this, std::forward<decltype(args)>(args)...);
    });
}

void PanelMenuMapMode::Resume(eMapStep afterOthers)
{
    const std::shared_ptr<MapProgression> way = GetProgression();
    m_stateProgress = way && way->nodeProgress;
    m_hasJustFought = m_state == eMapStep::NONE && GameManager::m_statePrev == eGameState::GAME && way &&
                      ModeProgression::current.get() == way.get();
    // The bar at the top of the screen doesn't count up the player's money until the player has seen what the nodes
    // have brought. A fight's own rewards were shown with its results.
    if (m_stateProgress && !MapPayments::UnshownOf(Mode()).IsNothing()) PanelMenuPlayer::OnToggleTallyEvent(false);
    RefreshData();
    const bool isOnTheWay = way && !ModeTeam().m_bTeamEditOptionEnabled;
    if (m_stateProgress || (m_state == eMapStep::NONE && isOnTheWay))
        m_state = eMapStep::SELECT_NODE;
    else if (m_state == eMapStep::NONE || !way)
        m_state = afterOthers;
    WhileInState(m_state);
    if (m_state == eMapStep::SELECT_SQUAD)
        ReserveNode(WhileHere([](PanelMenuMapMode* mode, bool hasPlace) {
            if (!hasPlace) mode->ReturnToMap();
        }));
}

void PanelMenuMapMode::ReturnToMap()
{
    const std::shared_ptr<MapProgression> way = GetProgression();
    const bool isWon = way && way->GetNodeStatus({.node = m_node, .difficulty = m_difficulty}) == eStatus::COMPLETED;
    PanelNotificationText::AttemptShowText(Texts::Get(isWon ? "k_NODE_JUST_WON" : "k_BATTLEGROUP_PLACE_LOST"));
    AttemptChangeState(eMapStep::SELECT_NODE);
}

void PanelMenuMapMode::CompleteEnablePanel() { StartRoutine(ShowFightResult()); }

Routine PanelMenuMapMode::ShowDefeat() { co_return; }

Routine PanelMenuMapMode::ShowFightResult()
{
    const bool isBack = m_stateProgress || m_hasJustFought;
    m_hasCelebrated = false;
    if (m_stateProgress) {
        const MenuKeyboard::Pause pause;
        co_await StartRoutine(DelayedProgress());
        if (m_stateProgress) StopShowingResult(); // cleans up if an exception has ended DelayedProgress early
        PanelMenuPlayer::OnToggleTallyEvent(true);
        RefreshAfterFight();
    } else if (std::exchange(m_hasJustFought, false)) {
        m_isTellingDefeat = true;
        co_await StartRoutine(ShowDefeat());
        m_isTellingDefeat = false;
        RefreshAfterFight();
        OfferHelp(Mode());
    }
    // The player is in haste after pressing a button that this panel still covers, and during an alliance's event,
    // which leaves little time. Then the earnings and a new level are only told when the player has left the map.
    const bool isInHaste = PanelBlocker::RepeatMissedPress() || IsOfAlliance(GameManager::Mode());
    if (isInHaste) co_await Until([this] { return m_state <= eMapStep::SELECT_EPISODE; });
    const bool hasNewLevel = isBack && PlayerData::Current().m_XpLevels.levelUpFrom != 0;
    if (!hasNewLevel) co_await ShowEarned();
    // A new level is told here and not only at home: the player may go on fighting for long, and the level may help.
    // Without a new level, this only looks for other news. These wait for the next fight if the player is in haste, or
    // has just seen the page of a won episode.
    if (hasNewLevel || (isBack && !isInHaste && !m_hasCelebrated)) co_await HomeGreetings::ShowNewLevel();
}

void PanelMenuMapMode::PrepareDisablePanel(bool)
{
    StopAllRoutines();
    if (m_stateProgress) PanelMenuPlayer::OnToggleTallyEvent(true);
    m_stateProgress = m_isTellingDefeat = false;
    Leave(m_state);
}

// --- From step to step

/// Shows another part of the mode, such as the choice of the team, or the map. While this screen isn't open, the part
/// is only noted, and is shown when the screen opens.
void PanelMenuMapMode::AttemptChangeState(eMapStep state)
{
    if (state == m_state) return;
    if (IsOpen()) Leave(m_state);
    UIManager::GetInstance()->CloseOver(*this);
    m_state = state;
    if (IsOpen()) WhileInState(state);
}

/// Shows or hides the back button. It is hidden while the result of a fight is shown. It is also hidden once the player
/// has begun to cross the map with a team, except in modes that have another screen to go back to.
void PanelMenuMapMode::ShowBack()
{
    const bool isCommitted = m_state == eMapStep::SELECT_NODE && !ModeTeam().m_bTeamEditOptionEnabled;
    const int depth = isCommitted || m_stateProgress ? 0 : static_cast<int>(m_state);
    UIManager::OnMenuSubstateChangeEvent(HasScreenBefore() && !m_stateProgress ? std::max(depth, 1) : depth);
}

void PanelMenuMapMode::WhileInState(eMapStep state)
{
    using enum eMapStep;
    ShowBack();
    if (state != SELECT_SQUAD) {
        MenuManager::OnStageBackgroundEvent(Mode());
        UIManager::GetInstance()->ToggleBackground(true, state != SELECT_TEAM && !m_stateProgress);
    }
    if (state == OVERVIEW) {
        PanelMenuEdgeObject::Slide(m_edge, true, delayOn);
        ShowOverview();
    }
    if (state == SELECT_EPISODE) ShowEpisodes();
    if (state == SELECT_NODE) ShowMap();
    if (state == SELECT_TEAM) ShowTeam();
    if (state == SELECT_SQUAD) ShowSquad();
}

void PanelMenuMapMode::Leave(eMapStep state)
{
    HideOverview();
    if (state == eMapStep::OVERVIEW) PanelMenuEdgeObject::Slide(m_edge, false, delayOff);
}

bool PanelMenuMapMode::IsBusy() const
{
    const auto* map = MenuScreens::GetOver<PanelMenuNodeSelect>(*this);
    const auto* narration = MenuScreens::GetOver<PanelMenuNarration>(*this);
    return IsShowingResult() || (narration && narration->IsOpen()) || (map && map->GetNodeTransitionActive());
}

void PanelMenuMapMode::OnBack()
{
    using enum eMapStep;
    if (GetInTransition()) return;
    if (IsBusy()) return UIManager::OnMenuShowToastEvent();
    if (m_state == SELECT_EPISODE) {
        if (!ReturnToEpisodes()) AttemptChangeState(OVERVIEW);
    } else if (m_state == SELECT_NODE && ModeTeam().m_bTeamEditOptionEnabled)
        AttemptChangeState(SELECT_TEAM);
    else if (auto* builder = MenuScreens::GetWaiting<PanelMenuSquadSelectTeam>(*this);
             builder && m_state == SELECT_TEAM)
        builder->OnButton_Back();
    else if (auto* prefight = MenuScreens::GetWaiting<PanelMenuSquadSelect>(*this); prefight && m_state == SELECT_SQUAD)
        prefight->OnButton_Back();
    else
        UIManager::OnMenuQuitPopupEvent();
}

// --- The steps

void PanelMenuMapMode::ShowMap()
{
    if (!m_episode) return;
    PanelMenuNodeSelect::Map map = GetMap();
    map.onWish = GetWinExplainer();
    PanelMenuNodeSelect::Show(*this, std::move(map), WhileHere(&PanelMenuMapMode::OnNodeSelect));
}

int PanelMenuMapMode::EnergyToBegin() const
{
    return PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(Mode()).CostOf(
        m_episode->GetEnergyInit(m_difficulty));
}

/// Opens the choice of the team, filled up with wrestlers who can come now.
void PanelMenuMapMode::ShowTeam()
{
    PanelMenuSquadSelectTeam::Opening opening{.mode = Mode(),
                                              .episode = m_episode,
                                              .difficulty = m_difficulty,
                                              .progression = GetProgression(),
                                              .energy = EnergyToBegin(),
                                              .onPreview =
                                                  Bind(this, [this] { AttemptChangeState(eMapStep::SELECT_NODE); }),
                                              .onWish = GetWinExplainer()};
    PrepareTeamSelect(opening);
    FillTeam(opening);
    if (auto* builder = MenuScreens::GetWaiting<PanelMenuSquadSelectTeam>(*this)) return builder->Enable(false);
    PanelMenuSquadSelectTeam::Show(*this, std::move(opening), WhileHere(&PanelMenuMapMode::OnTeamSelect));
}

void PanelMenuMapMode::ShowSquad()
{
    if (auto* prefight = MenuScreens::GetWaiting<PanelMenuSquadSelect>(*this)) return prefight->Enable(false);
    const bool isLast = m_episode->GetDifficulty(m_difficulty)->IsLastNode(m_node, m_episode->m_IsBranchNode);
    PanelMenuSquadSelect::Show(*this,
                               {.mode = Mode(),
                                .progression = GetProgression(),
                                .episode = m_episode,
                                .difficulty = m_difficulty,
                                .node = GetProgression()->PrepareNode(m_node),
                                .fightIndex = m_fight,
                                .onWish = isLast ? GetWinExplainer() : nullptr},
                               WhileHere(&PanelMenuMapMode::OnSquadSelect));
}

// --- The player's decisions on the map

void PanelMenuMapMode::OnTeamSelect(const std::vector<SquadInfo>& ids)
{
    if (ids.empty()) return AttemptChangeState(eMapStep::SELECT_EPISODE);
    PanelMenuSquadSelectTeam::Opening way{.energy = EnergyToBegin()};
    PrepareTeamSelect(way);
    const ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(Mode());
    if (!energy.CheckRequiredEnergy(way.energy)) {
        ShowTeam();
        return PanelMenuEnergy::Show(energy.m_eModeType);
    }
    EnterDifficulty(WhileHere([ids, shown = way.energy](PanelMenuMapMode* mode, bool isThere) {
        isThere ? mode->BeginEpisode(ids, shown) : mode->ShowTeam();
    }));
}

void PanelMenuMapMode::LockTeam(const std::vector<SquadInfo>& ids, const std::string& event)
{
    std::vector<CharMasterDictKey> keys;
    for (const SquadInfo& member : ids) keys.push_back({member.ID, member.Rarity});
    ModeTeam().SetCharactersForSlots(Mode(), keys, event, Warehouse::Current().m_CharMasterCollection);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

std::vector<int> PanelMenuMapMode::OpenNodes(const MapProgression& way)
{
    std::vector<int> nodes;
    for (const NodeProgressionData& node : way.CurrentMap()->m_nodes)
        if (node.IsPlayable()) nodes.push_back(node.m_id);
    return nodes;
}

void PanelMenuMapMode::BeginEpisode(const std::vector<SquadInfo>& ids, int energy)
{
    if (!GetProgression()->EnterNode(GetProgression()->m_currentNodeIndex, energy)) return ShowTeam();
    const eEnergyMode kind = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(Mode()).m_eModeType;
    if (energy > 0) PanelMenuPlayer::OnEnergyConsumeEvent(energy, kind);
    LockTeam(ids, ModeTeam().m_id);
    PlayerSaveData::MarkDirty(GetProgression()->Section());
    RefreshData();
    AttemptChangeState(eMapStep::SELECT_NODE);
    OnEpisodeBegun();
}

void PanelMenuMapMode::OnNodeSelect(int node, int fight)
{
    if (node < 0) return AttemptChangeState(eMapStep::SELECT_TEAM);
    m_node = node;
    m_fight = fight;
    const Heard now{m_episode, m_difficulty, node, fight};
    const bool isKnown = std::exchange(m_heard, now) == now;
    const PanelMenuNarration::Lines lines =
        GetNarration(*m_episode->GetDifficulty(m_difficulty)->GetFight(node, fight));
    if (lines.empty() || isKnown) return OnNarrationDisplay();
    UIManager::GetInstance()->ToggleNavigation(false, false);
    PanelMenuNarration::Show(*this, lines, WhileHere(&PanelMenuMapMode::OnNarrationDisplay));
}

void PanelMenuMapMode::OnNarrationDisplay()
{
    PanelMenuNodeSelect::Get()->IntroduceRival(WhileHere(&PanelMenuMapMode::GoToFight));
}

/// Goes on to the choice of the fighters. If the node has a surprise fight, a popup first presents the wrestler who
/// will fight there in place of the player's team.
void PanelMenuMapMode::GoToFight()
{
    const NodeFight* chosen = m_episode->GetDifficulty(m_difficulty)->GetFight(m_node, m_fight);
    const CharacterDetails* surprise =
        chosen && chosen->m_fightType == eFightType::FIGHT_SURPRISE
            ? Warehouse::Current().m_CharMasterCollection.GetCharacter(chosen->m_surpriseID, chosen->m_surpriseRarity)
            : nullptr;
    if (!surprise) return AttemptChangeState(eMapStep::SELECT_SQUAD);
    const auto goOn = [this](const std::string&, PopupButtonClick, PopUpBase* popup) {
        popup->ClosePopup(true);
        AttemptChangeState(eMapStep::SELECT_SQUAD);
    };
    const auto isHere = [this, isOpen = StillOpen()] { return isOpen() && m_state == eMapStep::SELECT_NODE; };
    Popups::Ask<PanelPopupSurpriseFight>("", While(isHere, Bind(this, goOn)), *surprise);
}

void PanelMenuMapMode::OnSquadSelect(const std::vector<CharacterDetails*>& fighters)
{
    if (fighters.empty()) return AttemptChangeState(eMapStep::SELECT_NODE);
    const MatchSetUp match{.mode = Mode(),
                           .progression = GetProgression(),
                           .episode = m_episode,
                           .node = EpisodeData::ShareNode(m_episode, m_difficulty, m_node),
                           .fightIndex = m_fight,
                           .players = MatchSetUp::ForFight(fighters)};
    EnterFight(WhileHere([match](PanelMenuMapMode* mode, bool isThere) {
        if (isThere) return match.Begin();
        IngameAccess::ReleaseAccess();
        mode->AttemptChangeState(eMapStep::SELECT_NODE);
    }));
}

/// Leads back to the choice of an episode, after the player has given one up.
void PanelMenuMapMode::OnProgressReset()
{
    if (!GetActive() || GameManager::Mode() != Mode()) return;
    if (const std::shared_ptr<MapProgression> way = GetProgression()) way->nodeProgress.reset();
    RefreshData();
    AttemptChangeState(eMapStep::SELECT_EPISODE);
}

// --- Results of a fight

/// Shows the result of an episode whose end the player has reached without a fight.
void PanelMenuMapMode::OnEpisodeEnd()
{
    if (!GetActive() || GameManager::Mode() != Mode()) return;
    m_stateProgress = true;
    RefreshData();
    StartRoutine(ShowFightResult());
}

/// After a defeat, offers items that make the team stronger, which the player can buy with gold. Newcomers aren't asked
/// to pay, nor are players who fought for their alliance.
void PanelMenuMapMode::OfferHelp(eGameMode mode)
{
    if (IsOfAlliance(mode) || UIManager::IsCovered() || ModeProgression::IsNewcomer() ||
        !GoldOffers::OfUpgrades().AreEnabled())
        return;
    PanelPopupUpgradeOffer::Attempt(mode, [](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        popup->ClosePopup(true);
        if (click == PopupButtonClick::CenterButtonClick)
            PanelMenuStore::ShowStoreCategory(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold));
    });
}

bool PanelMenuMapMode::IsBackFrom(eGameMode mode)
{
    return GameManager::m_instance && GameManager::m_statePrev == eGameState::GAME && GameManager::Mode() == mode;
}

Routine PanelMenuMapMode::ShowEarned()
{
    co_await UIManager::UntilUncovered();
    if (PanelPopupItemReward::ShowEarned()) co_await UIManager::UntilUncovered();
}

Routine PanelMenuMapMode::ShowNodeProgress()
{
    co_await Until([] {
        const auto* map = PanelMenuNodeSelect::Get();
        return map && map->GetActive() && !map->GetInTransition() && !UIManager::IsCovered();
    });
    const auto isShown = std::make_shared<bool>(false);
    PanelMenuNodeSelect::OnProgressNodeEvent([isShown] { *isShown = true; });
    co_await Until([isShown] { return *isShown; });
}

Routine PanelMenuMapMode::Celebrate(std::string title, std::string info)
{
    constexpr float fireworks = 0.5f;
    vfxEpisode->Play();
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Fireworks");
    co_await Seconds(fireworks);
    for (const auto& [reason, gifts] : std::exchange(MapPayments::UnshownOf(Mode()).titled, {}))
        // ShowWaitingRewards shows these gifts further below: after the other rewards, and before copies of wrestlers
        RewardAnalyser::CacheRewards(eGameMode::MAX, reason, "", gifts);
    const std::vector<ItemInfo> rewards = PanelPopupBoxReward::ShowOpened(Mode());
    // banners only come once the lessons are over
    const bool isBannerEnough = info.empty() && !Guide::IsLeading();
    const bool isTold = rewards.empty() || (isBannerEnough && PanelPopupItemReward::ShowAsBanner(title, rewards));
    if (!isTold) Popups::Open<PanelPopupItemReward>(title, info, rewards);
    if (!UIManager::IsCovered()) PanelPopupItemReward::ShowWaitingRewards();
    m_hasCelebrated = UIManager::IsCovered();
    co_await UIManager::UntilUncovered();
}

/// Stops showing the fight's results. The player keeps everything, even what wasn't shown.
void PanelMenuMapMode::StopShowingResult()
{
    EndProgress();
    RefreshData();
    WhileInState(m_state);
}

void PanelMenuMapMode::EndProgress()
{
    if (const std::shared_ptr<MapProgression> way = GetProgression()) way->nodeProgress.reset();
    MapPayments::UnshownOf(Mode()) = {};
    m_stateProgress = false;
    ShowBack();
}
