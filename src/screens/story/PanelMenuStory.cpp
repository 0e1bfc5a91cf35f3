#include "screens/story/PanelMenuStory.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/MatchSetUp.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/kinds/eEnergyMode.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/story/PanelMenuStoryModeSeasonObject.h"
#include "screens/story/PanelPopupRivalChoice.h"
#include "screens/story/PanelPopupRivalInfo.h"
#include "screens/story/PanelPopupSeasonRewards.h"
#include "screens/story/PanelPopupSurpriseFight.h"
#include "screens/story/StoryNarration.h"
#include "screens/team/PanelMenuEnergy.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/Popups.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuEdgeObject.h"
#include "ui/shared/StarBurst.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuStory);

void PanelMenuStory::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelModes, panelModesScroll, objModes, vfxEpisode);
    SKIPPED(f, m_story, m_episode, m_seasonIndex, m_episodeIndex, m_difficulty, m_node, m_fight, m_state,
            m_stateProgress, m_modes, m_edge);
}

Team& PanelMenuStory::StoryTeam() const { return PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

void PanelMenuStory::InitializePanel()
{
    m_edge = PanelMenuEdgeObject::Make(Object());
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::STORY), this, &PanelMenuStory::OnStoryBack);
    untilDestroyed.Add(OnStoryModeSelectEvent, this, &PanelMenuStory::OnStoryModeSelect);
    untilDestroyed.Add(OnStoryModeShiftEvent, this, &PanelMenuStory::OnStoryModeShift);
    untilDestroyed.Add(OnStoryModeRewardsEvent, this, &PanelMenuStory::OnStoryModeRewards);
    untilDestroyed.Add(PanelMenuNodeSelect::OnProgressResetEvent, this, &PanelMenuStory::OnProgressReset);
}

/// Whoever opens his story for the first time finds his best in the team.
static void FillTeam(const PlayerData& player, Team& team)
{
    if (team.GetNonEmptySlotCount() > 0) return;
    int slot = 0;
    for (const auto& owned : player.GetTopCharacters(team.GetUnlockedSlotCount()))
        team.SetCharacterForSlot(owned->m_character, slot++);
}

void PanelMenuStory::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    GameManager::SetMode(eGameMode::STORY_MODE);
    m_story = StoryModeProgressionData::Current();
    if (!m_story) return;
    if (StoryTeam().m_bTeamEditOptionEnabled) FillTeam(PlayerData::Current(), StoryTeam());
    m_stateProgress = m_story->HasProgressToShow();
    RefreshData();
    if (m_stateProgress || (m_state == eStoryState::NONE && !StoryTeam().m_bTeamEditOptionEnabled))
        m_state = eStoryState::SELECT_NODE;
    else if (m_state == eStoryState::NONE)
        m_state = eStoryState::MODES;
    Enter(m_state);
}

void PanelMenuStory::CompleteEnablePanel()
{
    if (m_stateProgress) StartRoutine(DelayedStoryProgress());
}

void PanelMenuStory::PrepareDisablePanel(bool)
{
    StopAllRoutines();
    m_stateProgress = false;
    Leave(m_state);
}

/// Where the player stands; or, while a won fight is being shown, where he has stood.
void PanelMenuStory::RefreshData()
{
    m_seasonIndex = m_story->m_currentSeasonIndex;
    m_episodeIndex = m_story->m_currentEpisodeIndex;
    m_difficulty = m_story->m_currentDifficultyIndex;
    m_node = m_story->m_currentNodeIndex;
    if (m_stateProgress) {
        m_seasonIndex = m_story->m_prevSeasonIndex;
        m_episodeIndex = m_story->m_prevEpisodeIndex;
        m_difficulty = MapProgression::nodeProgressDifficulty;
        m_node = MapProgression::nodeProgressIndex;
    }
    m_episode = m_story->GetEpisode(m_seasonIndex, m_episodeIndex);
    if (m_episode) m_episode->SetOverrideTraversalCost(m_difficulty);
}

// --- From step to step

void PanelMenuStory::AttemptChangeState(eStoryState state)
{
    if (state == m_state) return;
    Leave(m_state);
    m_state = state;
    Enter(state);
}

/// The screen in which the player hasn't decided yet, if any.
template <class Screen> static Screen* Waiting()
{
    Screen* screen = Screen::Get();
    return screen && screen->IsWaiting() ? screen : nullptr;
}
template <class Screen> static void HideWaiting()
{
    if (Screen* screen = Waiting<Screen>()) screen->Disable(false);
}

void PanelMenuStory::Enter(eStoryState state)
{
    using enum eStoryState;
    const bool isCommitted = state == SELECT_NODE && !StoryTeam().m_bTeamEditOptionEnabled;
    UIManager::OnMenuSubstateChangeEvent(isCommitted || m_stateProgress ? 0 : static_cast<int>(state));
    if (state != SELECT_SQUAD) {
        MenuManager::OnStageBackgroundEvent(eGameMode::STORY_MODE);
        UIManager::GetInstance()->ToggleBackground(true, state != SELECT_TEAM && !m_stateProgress);
    }
    if (state == MODES) ShowModes();
    if (state == SELECT_EPISODE) ShowEpisodes();
    if (state == SELECT_NODE) ShowMap();
    if (state == SELECT_TEAM) ShowTeam();
    if (state == SELECT_SQUAD) ShowSquad();
}

void PanelMenuStory::Leave(eStoryState state)
{
    using enum eStoryState;
    panelModes->SetActive(false);
    if (state == MODES) PanelMenuEdgeObject::Slide(m_edge, false, delayOff);
    if (state == SELECT_EPISODE) PanelMenuEpisodeSelect::Hide();
    if (state == SELECT_NODE) PanelMenuNodeSelect::Hide();
    if (state == SELECT_TEAM) HideWaiting<PanelMenuSquadSelectTeam>();
    if (state == SELECT_SQUAD) HideWaiting<PanelMenuSquadSelect>();
}

void PanelMenuStory::OnStoryBack()
{
    using enum eStoryState;
    const auto* map = PanelMenuNodeSelect::Get();
    const auto* narration = PanelMenuNarration::Get();
    if (GetInTransition()) return;
    const bool isTold = narration && narration->GetActive();
    if (m_stateProgress || isTold || (map && map->GetNodeTransitionActive())) return UIManager::OnMenuShowToastEvent();
    if (m_state == SELECT_EPISODE)
        AttemptChangeState(MODES);
    else if (m_state == SELECT_NODE && StoryTeam().m_bTeamEditOptionEnabled)
        AttemptChangeState(SELECT_TEAM);
    else if (auto* builder = Waiting<PanelMenuSquadSelectTeam>(); builder && m_state == SELECT_TEAM)
        builder->OnButton_Back();
    else if (auto* prefight = Waiting<PanelMenuSquadSelect>(); prefight && m_state == SELECT_SQUAD)
        prefight->OnButton_Back();
    else
        UIManager::OnMenuQuitPopupEvent();
}

// --- The steps

/// Tours first, then the main story, and what is still to come.
void PanelMenuStory::ShowModes()
{
    const StoryModeManager& stories = StoryModeManager::Current();
    const int tours = stories.GetExtStoryCount();
    panelModes->SetActive(true);
    PanelMenuEdgeObject::Slide(m_edge, true, delayOn);
    if (m_modes.empty()) {
        for (int i = 0; i < tours; ++i)
            m_modes.push_back(Templates::Make<PanelMenuStoryModeSeasonObject>(
                                  "03_UI_Assets/Prefabs/Menu/PanelMenuStoryModeSeasonObject", *objModes)
                                  .Get());
        for (const bool isShown : {true, RemoteSwitches::Get().ShowStoryComingSoon})
            if (isShown)
                m_modes.push_back(Templates::Make<PanelMenuStoryModeObject>(
                    "03_UI_Assets/Prefabs/Menu/PanelMenuStoryModeObject", *objModes));
    }
    for (int i = 0; i < static_cast<int>(m_modes.size()); ++i) {
        const int index = i < tours ? i : StoryModeProgressionData::mainStory;
        const auto story = i <= tours ? stories.GetStoryModeData(index) : nullptr;
        if (story)
            m_modes[static_cast<size_t>(i)]->EnableMode(*story, index == stories.m_storyIndex);
        else
            m_modes[static_cast<size_t>(i)]->ShowComingSoon();
    }
    PlaceModes(0.0f);
    panelModesScroll->ResetPosition();
}

/// Side by side, with as much room as each takes.
void PanelMenuStory::PlaceModes(float seconds)
{
    constexpr float height = 700.0f;
    float x = 0.0f;
    for (const auto& mode : m_modes) {
        const float middle = x + PanelMenuStoryModeObject::cardWidth * 0.5f;
        TweenPosition::Begin(mode->Object(), seconds, {middle, 0.0f, 0.0f}, {.ease = Ease::InOut});
        x += mode->Width();
    }
    panelModesScroll->SetWholeContent(Vec4(0.0f, -0.5f * height, x, 0.5f * height));
    panelModesScroll->contentPivot = x <= UIManager::GetRelativeSize().x ? Pivot::Center : Pivot::Left;
}

void PanelMenuStory::OnStoryModeShift(int story, bool expand)
{
    constexpr float seconds = 0.35f;
    if (GetInTransition()) return;
    for (const auto& mode : m_modes)
        if (auto* tour = mode->Get<PanelMenuStoryModeSeasonObject>(); tour && tour->Index() == story)
            tour->ExpandMode(expand, seconds);
    PlaceModes(seconds);
    panelModesScroll->RestrictWithinBounds(false);
}

void PanelMenuStory::OnStoryModeRewards(int story)
{
    const auto tour = StoryModeManager::Current().GetStoryModeData(story);
    if (GetInTransition() || story < 0 || !tour) return;
    Popups::Open<PanelPopupSeasonRewards>(Texts::Get(Text::Format("k_STORY_SEASON_EX_{0}", story)), *tour);
}

std::string PanelMenuStory::EpisodeTitle(int season, int episode) const
{
    const SeasonProgressionData* record = m_story->GetSeasonData(season);
    const int written = record ? static_cast<int>(record->m_episodes.size()) : 0;
    const bool isCurrent = season == m_story->m_currentSeasonIndex && m_story->m_currentSeasonLength > 0;
    return Texts::Format("k_EPISODE_NUM", episode + 1, isCurrent ? m_story->m_currentSeasonLength : written);
}

void PanelMenuStory::ShowEpisodes()
{
    PanelMenuEpisodeSelect::Opening opening{.progression = m_story,
                                            .place = {.season = m_seasonIndex, .episode = m_episodeIndex},
                                            .title = Texts::Format("k_SEASON_NUM", m_seasonIndex + 1),
                                            .subtitle = EpisodeTitle(m_seasonIndex, m_episodeIndex)};
    if (m_story->IsTour())
        PanelMenuEpisodeSelect::EnableEpisodeSelect(opening, m_story, Bind(this, &PanelMenuStory::OnEpisodeSelect));
    else
        PanelMenuEpisodeSelect::EnableDifficultySelect(opening, m_episode,
                                                       Bind(this, &PanelMenuStory::OnDifficultySelect));
}

void PanelMenuStory::ShowMap()
{
    if (!m_episode) return;
    const SquadInfo rival = m_seasonIndex > 0 && !m_story->IsTour() ? m_story->m_currentRival : SquadInfo();
    PanelMenuNodeSelect::Show(
        {.progression = m_story,
         .episode = m_episode,
         .place = {.season = m_seasonIndex, .episode = m_episodeIndex, .node = m_node, .difficulty = m_difficulty},
         .title = Texts::Format("k_SEASON_NUM", m_seasonIndex + 1),
         .subtitle = EpisodeTitle(m_seasonIndex, m_episodeIndex),
         .rival = rival,
         .onRival = [rival] { Popups::Open<PanelPopupRivalInfo>(rival, false); },
         .nodeProgress = m_stateProgress},
        Bind(this, &PanelMenuStory::OnNodeSelect));
}

void PanelMenuStory::ShowTeam()
{
    if (auto* builder = Waiting<PanelMenuSquadSelectTeam>()) return builder->Enable(false);
    PanelMenuSquadSelectTeam::Show({.mode = eGameMode::STORY_MODE,
                                    .episode = m_episode,
                                    .difficulty = m_difficulty,
                                    .progression = m_story,
                                    .energy = m_episode->GetEnergyInit(m_difficulty),
                                    .onPreview = Bind(this, [this] { AttemptChangeState(eStoryState::SELECT_NODE); })},
                                   Bind(this, &PanelMenuStory::OnTeamSelect));
}

void PanelMenuStory::ShowSquad()
{
    if (auto* prefight = Waiting<PanelMenuSquadSelect>()) return prefight->Enable(false);
    PanelMenuSquadSelect::Show({.mode = eGameMode::STORY_MODE,
                                .progression = m_story,
                                .episode = m_episode,
                                .difficulty = m_difficulty,
                                .node = m_story->PrepareNode(m_node),
                                .fightIndex = m_fight},
                               Bind(this, &PanelMenuStory::OnSquadSelect));
}

// --- What the player decides there

void PanelMenuStory::OnStoryModeSelect(int story, int season)
{
    if (GetInTransition() || m_stateProgress) return;
    StoryModeManager::Current().m_storyIndex = story;
    m_story = StoryModeProgressionData::Current();
    if (season >= 0) {
        m_story->m_currentSeasonIndex = season;
        const int episodes = static_cast<int>(m_story->GetSeasonData(season)->m_episodes.size());
        m_story->m_currentEpisodeIndex = std::clamp(m_story->m_currentEpisodeIndex, 0, episodes - 1);
    }
    RefreshData();
    if (!m_story->IsTour() && !m_story->CurrentRivalCharacterValid() && m_story->CurrentRivalChoiceValid()) {
        std::vector<SquadInfo> rivals;
        for (const auto& choice : m_story->m_currentRivalData.Choices) rivals.push_back(choice.rival);
        Popups::Ask<PanelPopupRivalChoice>("", Bind(this, &PanelMenuStory::OnPopupRivalChoice), rivals);
        return;
    }
    AttemptChangeState(eStoryState::SELECT_EPISODE);
}

void PanelMenuStory::OnPopupRivalChoice(const std::string& tag, PopupButtonClick, PopUpBase* popup)
{
    m_story->AssignRivalForNewSeason(Text::ToInt(tag).value_or(0));
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    popup->ClosePopup(true);
    Popups::Ask<PanelPopupRivalInfo>("",
                                     Bind(this,
                                          [this](const std::string&, PopupButtonClick, PopUpBase*) {
                                              RefreshData();
                                              AttemptChangeState(eStoryState::SELECT_EPISODE);
                                          }),
                                     m_story->m_currentRival, true);
}

void PanelMenuStory::OnDifficultySelect(int difficulty) { GoTo(m_episodeIndex, difficulty); }

/// A tour's episode may have several difficulties as well: they are offered next.
void PanelMenuStory::OnEpisodeSelect(int episode)
{
    const std::shared_ptr<EpisodeData> chosen = m_story->GetEpisode(m_seasonIndex, episode);
    if (chosen->GetValidDifficultyCount() < 2) return GoTo(episode, 0);
    m_episodeIndex = episode;
    m_episode = chosen;
    PanelMenuEpisodeSelect::EnableDifficultySelect({.progression = m_story,
                                                    .place = {.season = m_seasonIndex, .episode = episode},
                                                    .title = Texts::Format("k_SEASON_NUM", m_seasonIndex + 1),
                                                    .subtitle = EpisodeTitle(m_seasonIndex, episode)},
                                                   chosen, Bind(this, &PanelMenuStory::OnDifficultySelect));
}

void PanelMenuStory::GoTo(int episode, int difficulty)
{
    if (!m_story->GoTo({.season = m_seasonIndex, .episode = episode, .difficulty = difficulty})) return;
    RefreshData();
    AttemptChangeState(eStoryState::SELECT_TEAM);
}

/// From here on the team is the one that goes through the episode.
void PanelMenuStory::OnTeamSelect(const std::vector<SquadInfo>& ids)
{
    if (ids.empty()) return AttemptChangeState(eStoryState::SELECT_EPISODE);
    const int cost = m_story->GetTraversalCost(0);
    if (!m_story->EnterNode(0)) {
        ShowTeam();
        return PanelMenuEnergy::Show(eEnergyMode::DEFAULT);
    }
    if (cost > 0) PanelMenuPlayer::OnEnergyConsumeEvent(cost, eEnergyMode::DEFAULT);
    std::vector<CharMasterDictKey> keys;
    for (const SquadInfo& member : ids) keys.push_back({member.ID, member.Rarity});
    StoryTeam().SetCharactersForSlots(eGameMode::STORY_MODE, keys, "", Warehouse::Current().m_CharMasterCollection);
    PlayerSaveData::MarkDirty(eSave::PROGRESSION | eSave::MY_PLAYER);
    RefreshData();
    AttemptChangeState(eStoryState::SELECT_NODE);
    OfferManager::Instance().AttemptOffer(
        {.placement = eIngameOfferPlacement::STORY_START, .season = m_seasonIndex, .episode = m_episodeIndex}, "");
}

void PanelMenuStory::OnNodeSelect(int node, int fight)
{
    if (StoryTeam().m_bTeamEditOptionEnabled) return AttemptChangeState(eStoryState::SELECT_TEAM);
    m_node = node;
    m_fight = fight;
    const PanelMenuNarration::Lines lines =
        StoryNarration::GetNarrationData(*m_story, *m_episode->GetDifficulty(m_difficulty)->GetFight(node, fight));
    if (lines.empty()) return OnNarrationDisplay();
    UIManager::GetInstance()->ToggleNavigation(false, false);
    PanelMenuNarration::Show(lines, Bind(this, &PanelMenuStory::OnNarrationDisplay));
}

/// Somebody may step in for the player's team.
void PanelMenuStory::OnNarrationDisplay()
{
    const NodeFight* chosen = m_episode->GetDifficulty(m_difficulty)->GetFight(m_node, m_fight);
    const CharacterDetails* surprise =
        chosen && chosen->m_fightType == eFightType::FIGHT_SURPRISE
            ? Warehouse::Current().m_CharMasterCollection.GetCharacter(chosen->m_surpriseID, chosen->m_surpriseRarity)
            : nullptr;
    if (!surprise) return AttemptChangeState(eStoryState::SELECT_SQUAD);
    Popups::Ask<PanelPopupSurpriseFight>("",
                                         Bind(this,
                                              [this](const std::string&, PopupButtonClick, PopUpBase* popup) {
                                                  popup->ClosePopup(true);
                                                  AttemptChangeState(eStoryState::SELECT_SQUAD);
                                              }),
                                         *surprise);
}

void PanelMenuStory::OnSquadSelect(const std::vector<CharacterDetails*>& fighters)
{
    if (fighters.empty()) return AttemptChangeState(eStoryState::SELECT_NODE);
    MatchSetUp{.mode = eGameMode::STORY_MODE,
               .progression = m_story,
               .episode = m_episode,
               .node = EpisodeData::ShareNode(m_episode, m_difficulty, m_node),
               .fightIndex = m_fight,
               .players = MatchSetUp::ForFight(fighters)}
        .Begin();
}

/// The player has given up the episode: it begins anew.
void PanelMenuStory::OnProgressReset()
{
    if (!GetActive() || GameManager::Mode() != eGameMode::STORY_MODE) return;
    MapProgression::nodeProgress = false;
    RefreshData();
    AttemptChangeState(eStoryState::SELECT_EPISODE);
}
