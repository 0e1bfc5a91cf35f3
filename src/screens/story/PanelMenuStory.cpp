#include "screens/story/PanelMenuStory.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/tweens/Spring.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "modes/story/StoryModeManager.h"
#include "modes/story/StoryNames.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/Team.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/story/PanelMenuStoryModeSeasonDataObject.h"
#include "screens/story/PanelMenuStoryModeSeasonObject.h"
#include "screens/story/PanelPopupRivalChoice.h"
#include "screens/story/PanelPopupRivalInfo.h"
#include "screens/story/PanelPopupSeasonRewards.h"
#include "screens/story/StoryNarration.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/Guide.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuStory);

void PanelMenuStory::Describe(Fields& f)
{
    PanelMenuMapMode::Describe(f);
    MEMBERS(f, panelModes, panelModesScroll, objModes);
    SKIPPED(f, m_story, m_seasonIndex, m_episodeIndex, m_isEpisodeChosen, m_modes);
}

eGameMode PanelMenuStory::Mode() const { return eGameMode::STORY_MODE; }
std::shared_ptr<MapProgression> PanelMenuStory::GetProgression() const { return m_story; }

void PanelMenuStory::InitializePanel()
{
    PanelMenuMapMode::InitializePanel();
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::STORY), this, &PanelMenuStory::OnBack);
    untilDestroyed.Add(PanelMenuNavigation::OnPressedAgainEvent, this, &PanelMenuStory::OnPressedAgain);
    untilDestroyed.Add(OnStoryModeSelectEvent, this, &PanelMenuStory::OnStoryModeSelect);
    untilDestroyed.Add(OnStoryModeShiftEvent, this, &PanelMenuStory::OnStoryModeShift);
    untilDestroyed.Add(OnStoryModeRewardsEvent, this, &PanelMenuStory::OnStoryModeRewards);
}

void PanelMenuStory::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::ShowNoTabs();
    GameManager::SetMode(eGameMode::STORY_MODE);
    m_story = StoryModeProgressionData::Current();
    if (m_story) Resume();
}

/// Called when the player presses the button of the open screen, `place`, again. In the story, explains why the player
/// can't go to other stories now: all stories share one team, which is still on its way through this one.
void PanelMenuStory::OnPressedAgain(NavigationState place)
{
    if (place != NavigationState::STORY || State() != eMapStep::SELECT_NODE) return;
    if (ModeTeam().m_bTeamEditOptionEnabled || IsBusy()) return;
    Popups::Open<PanelPopupOk>(Texts::Get("k_STORY_ON_THE_WAY_TITLE"), Texts::Get("k_STORY_ON_THE_WAY"), false);
}

void PanelMenuStory::RefreshData()
{
    m_seasonIndex = m_story->m_currentSeasonIndex;
    m_episodeIndex = m_story->m_currentEpisodeIndex;
    m_difficulty = m_story->m_currentDifficultyIndex;
    m_node = m_story->m_currentNodeIndex;
    if (m_stateProgress) {
        m_seasonIndex = m_story->m_prevSeasonIndex;
        m_episodeIndex = m_story->m_prevEpisodeIndex;
        m_difficulty = m_story->nodeProgress->difficulty;
        m_node = m_story->nodeProgress->node;
    }
    m_episode = m_story->GetEpisode(m_seasonIndex, m_episodeIndex);
    if (m_episode) m_episode->SetOverrideTraversalCost(m_difficulty);
}

/// Shows all stories: the main story first, then the tours, and last those that are still to come.
void PanelMenuStory::ShowOverview()
{
    if (Guide::IsLeading()) return; // otherwise, the page would flash by
    const StoryModeManager& stories = StoryModeManager::Current();
    const int tours = stories.GetExtStoryCount();
    panelModes->SetActive(true);
    if (m_modes.empty()) {
        const std::string path = "03_UI_Assets/Prefabs/Menu/PanelMenuStoryMode";
        const auto add = [&] {
            m_modes.push_back(Templates::Make<PanelMenuStoryModeObject>(path + "Object", *objModes));
        };
        add();
        for (int i = 0; i < tours; ++i)
            m_modes.push_back(Templates::Make<PanelMenuStoryModeSeasonObject>(path + "SeasonObject", *objModes).Get());
        if (RemoteSwitches::Get().ShowStoryComingSoon) add();
    }
    int story = StoryModeProgressionData::mainStory;
    // after a finished tour, the overview shows the main story
    const bool isDone = m_story->IsTour() && m_story->IsAllNodesCaptured();
    const int next = isDone ? StoryModeProgressionData::mainStory : stories.m_storyIndex;
    for (const auto& mode : m_modes) {
        if (story < tours)
            mode->EnableMode(*stories.GetStoryModeData(story), story == next);
        else
            mode->ShowComingSoon();
        ++story;
    }
    if (!GameVariables::Instance().StoryModeConfig.EndlessSeasonEnabled) m_modes.front()->Object().SetActive(false);
    PlaceModes(0.0f, std::nullopt);
    panelModesScroll->ResetPosition();
}

void PanelMenuStory::HideOverview() { panelModes->SetActive(false); }

/// Places the cards side by side, according to their widths, and scrolls to the card of story `viewed`.
void PanelMenuStory::PlaceModes(float seconds, std::optional<int> viewed)
{
    constexpr float height = 800.0f;
    float x = 0.0f, view = 0.0f;
    for (const auto& mode : m_modes) {
        if (!mode->Object().IsSetActive()) continue;
        const float middle = x + mode->cardWidth * 0.5f;
        TweenPosition::Begin(mode->Object(), seconds, {middle, 0.0f, 0.0f}, {.ease = Ease::InOut});
        if (mode->Index() == viewed) view = x + 0.5f * mode->Width();
        x += mode->Width();
    }
    const float half = 0.5f * std::min(x, UIManager::GetRelativeSize().x);
    if (viewed) Spring::Begin(panelModesScroll->Object(), {-std::clamp(view, half, x - half), 0.0f, 0.0f}, 12.0f);
    panelModesScroll->SetWholeContent(Vec4(0.0f, -0.5f * height, x, 0.5f * height));
}

void PanelMenuStory::OnStoryModeShift(int story, bool expand)
{
    constexpr float seconds = 0.35f;
    if (GetInTransition()) return;
    for (const auto& mode : m_modes)
        if (auto* tour = mode->Get<PanelMenuStoryModeSeasonObject>(); tour && tour->Index() == story)
            tour->ExpandMode(expand, seconds);
    PlaceModes(seconds, story);
}

void PanelMenuStory::OnStoryModeRewards(int story)
{
    const auto tour = StoryModeManager::Current().GetStoryModeData(story);
    if (GetInTransition() || story < 0 || !tour) return;
    Popups::Open<PanelPopupSeasonRewards>(StoryNames::OfTour(story), *tour);
}

/// Returns the season's title. Tours have names for their seasons and episodes, other stories only numbers.
std::string PanelMenuStory::SeasonTitle(int season) const
{
    return m_story->IsTour() ? PanelMenuStoryModeSeasonDataObject::TitleOf(m_story->StoryIndex(), season)
                             : Texts::Format("k_SEASON_NUM", season + 1);
}

/// Returns how many episodes a season has. The current season's later episodes may not be written yet.
int PanelMenuStory::CountEpisodes(int season) const
{
    const bool isCurrent = season == m_story->m_currentSeasonIndex && m_story->m_currentSeasonLength > 0;
    if (isCurrent) return m_story->m_currentSeasonLength;
    const SeasonProgressionData* record = m_story->GetSeasonData(season);
    return record ? static_cast<int>(record->m_episodes.size()) : 0;
}

std::string PanelMenuStory::EpisodeTitle(int season, int episode) const
{
    if (m_story->IsTour()) return PanelMenuEpisodeSelect::TitleOf(m_story->StoryIndex(), season, episode);
    return Texts::Format("k_EPISODE_NUM", episode + 1, CountEpisodes(season));
}

/// Returns the title of what follows the career's shown episode: the next episode, or the next season.
std::string PanelMenuStory::NextTitle() const
{
    const int next = m_episodeIndex + 1;
    return next < CountEpisodes(m_seasonIndex) ? EpisodeTitle(m_seasonIndex, next) : SeasonTitle(m_seasonIndex + 1);
}

void PanelMenuStory::ShowEpisodes()
{
    // the player comes back from the team's screen, and the episode's page would offer no choice
    if (HasOneWay()) return AttemptChangeState(eMapStep::OVERVIEW);
    const bool areListed = m_story->IsTour() && !m_isEpisodeChosen;
    PanelMenuEpisodeSelect::Opening opening{.progression = m_story,
                                            .place = {.season = m_seasonIndex, .episode = m_episodeIndex},
                                            .title = SeasonTitle(m_seasonIndex),
                                            .subtitle = areListed ? StoryNames::OfTour(m_story->StoryIndex())
                                                                  : EpisodeTitle(m_seasonIndex, m_episodeIndex)};
    if (!m_story->IsTour() && m_episode->GetValidDifficultyCount() > 1)
        opening.subtitle = Texts::Format("k_STORY_ONE_IS_ENOUGH", opening.subtitle);
    if (areListed)
        PanelMenuEpisodeSelect::EnableEpisodeSelect(*this, opening, m_story,
                                                    Bind(this, &PanelMenuStory::OnEpisodeSelect));
    else
        PanelMenuEpisodeSelect::EnableDifficultySelect(*this, opening, m_episode,
                                                       Bind(this, &PanelMenuStory::OnDifficultySelect));
}

bool PanelMenuStory::ReturnToEpisodes()
{
    if (!std::exchange(m_isEpisodeChosen, false)) return false;
    ShowEpisodes();
    return true;
}

PanelMenuNodeSelect::Map PanelMenuStory::GetMap() const
{
    const SquadInfo rival = m_seasonIndex > 0 && !m_story->IsTour() ? m_story->m_currentRival : SquadInfo();
    const bool isCareer = !m_story->IsTour();
    return {.progression = m_story,
            .episode = m_episode,
            .place = {.season = m_seasonIndex, .episode = m_episodeIndex, .node = m_node, .difficulty = m_difficulty},
            .title = SeasonTitle(m_seasonIndex),
            .subtitle = EpisodeTitle(m_seasonIndex, m_episodeIndex),
            .rival = rival,
            .isRivalKnown = m_episodeIndex > 0 || m_node > 0 || m_stateProgress,
            .onRival = [rival] { Popups::Open<PanelPopupRivalInfo>(rival, false); },
            .isPaidAtEnd = isCareer,
            .nextStop = isCareer ? NextTitle() : "",
            .nodeProgress = m_stateProgress};
}

PanelMenuNarration::Lines PanelMenuStory::GetNarration(const NodeFight& fight) const
{
    return StoryNarration::GetNarrationData(*m_story, fight);
}

// --- The player's decisions

void PanelMenuStory::OnStoryModeSelect(int story, int season)
{
    if (GetInTransition() || m_stateProgress) return;
    m_isEpisodeChosen = false;
    StoryModeManager::Current().m_storyIndex = story;
    m_story = StoryModeProgressionData::Current();
    if (season >= 0) {
        m_story->m_currentSeasonIndex = season;
        const int episodes = static_cast<int>(m_story->GetSeasonData(season)->m_episodes.size());
        m_story->m_currentEpisodeIndex = std::clamp(m_story->m_currentEpisodeIndex, 0, episodes - 1);
    }
    RefreshData();
    const bool needsRival = !m_story->IsTour() && m_seasonIndex > 0 && !m_story->CurrentRivalCharacterValid();
    if (needsRival && m_story->CurrentRivalChoiceValid()) {
        std::vector<SquadInfo> rivals;
        for (const auto& choice : m_story->m_currentRivalData.Choices) rivals.push_back(choice.rival);
        Popups::Ask<PanelPopupRivalChoice>("", Bind(this, &PanelMenuStory::OnPopupRivalChoice), rivals);
        return;
    }
    if (needsRival) m_story->AssignRivalForNewSeason(0);
    HasOneWay() ? GoTo(m_episodeIndex, 0) : AttemptChangeState(eMapStep::SELECT_EPISODE);
}

/// Whether the main story's current episode has a single difficulty, so that its page would offer no choice.
bool PanelMenuStory::HasOneWay() const
{
    return !m_story->IsTour() && m_episode && m_episode->GetValidDifficultyCount() == 1;
}

/// Called when the player has chosen the season's rival. If the popup is closed without a choice, it opens again later.
void PanelMenuStory::OnPopupRivalChoice(const std::string& tag, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
    m_story->AssignRivalForNewSeason(Text::ToInt(tag).value_or(0));
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    popup->ClosePopup(true);
    Popups::Ask<PanelPopupRivalInfo>("",
                                     Bind(this,
                                          [this](const std::string&, PopupButtonClick, PopUpBase*) {
                                              RefreshData();
                                              AttemptChangeState(eMapStep::SELECT_EPISODE);
                                          }),
                                     m_story->m_currentRival, true);
}

void PanelMenuStory::OnDifficultySelect(int difficulty) { GoTo(m_episodeIndex, difficulty); }

/// Opens an episode. If it has several difficulties, as in tours, the player chooses one first.
void PanelMenuStory::OnEpisodeSelect(int episode)
{
    const std::shared_ptr<EpisodeData> chosen = m_story->GetEpisode(m_seasonIndex, episode);
    if (chosen->GetValidDifficultyCount() < 2) return GoTo(episode, 0);
    m_episodeIndex = episode;
    m_episode = chosen;
    m_isEpisodeChosen = true;
    ShowEpisodes();
}

void PanelMenuStory::GoTo(int episode, int difficulty)
{
    if (!m_story->MoveTo({.season = m_seasonIndex, .episode = episode, .difficulty = difficulty})) return;
    RefreshData();
    AttemptChangeState(eMapStep::SELECT_TEAM);
}

void PanelMenuStory::OnEpisodeBegun()
{
    OfferManager::Instance().AttemptOffer(
        {.placement = eIngameOfferPlacement::STORY_START, .season = m_seasonIndex, .episode = m_episodeIndex});
}
