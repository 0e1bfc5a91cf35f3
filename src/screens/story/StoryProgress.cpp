// What the story shows after a won fight: the opened nodes, and at the end of an episode its rewards.
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/story/StoryModeManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/Team.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/story/PanelMenuStory.h"
#include "screens/story/PanelPopupEpisodeUnlocked.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/Guide.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"

/// In a surprise fight, the player must fight with a given wrestler instead of their team. Offers the player this
/// wrestler. False if the store has no such offer.
bool PanelMenuStory::OfferSurprise() const
{
    const int fight = GameManager::m_instance->m_currentFightIndex;
    const NodeFight* fought = m_episode->GetDifficulty(m_difficulty)->GetFight(m_node, fight);
    return fought && fought->m_fightType == eFightType::FIGHT_SURPRISE &&
           OfferManager::Instance().AttemptOffer({.placement = eIngameOfferPlacement::SURPRISE_FIGHT,
                                                  .rarity = static_cast<int>(fought->m_surpriseRarity),
                                                  .character = static_cast<int>(fought->m_surpriseID)});
}

Routine PanelMenuStory::DelayedProgress()
{
    const bool isEpisodeOver = ModeTeam().m_bTeamEditOptionEnabled;
    const bool isSeasonOver = isEpisodeOver && m_story->m_currentEpisodeIndex <= m_story->m_prevEpisodeIndex;
    co_await ShowNodeProgress();
    if (isEpisodeOver) co_await ShowFinishedEpisode(isSeasonOver);

    const OfferMoment end{.placement = eIngameOfferPlacement::STORY_END,
                          .season = m_seasonIndex,
                          .episode = m_episodeIndex,
                          .isLastEpisode = isSeasonOver,
                          .difficulty = m_difficulty};
    EndProgress();
    const bool isOffered = OfferSurprise();
    if (isEpisodeOver) m_story->ResetProgressionPrev();
    PlayerSaveData::MarkDirty(eSave::PROGRESSION | eSave::MY_PLAYER);
    RefreshData();
    if (!isEpisodeOver) {
        UIManager::GetInstance()->ToggleNavigation(true, false);
        co_return;
    }
    const bool isMainStory = !m_story->IsTour(); // tours make no offers at the end of an episode
    co_await OpenNextEpisode(isSeasonOver);
    if (!isOffered && isMainStory) OfferManager::Instance().AttemptOffer(end);
}

/// Leads the player from a finished episode to the next one: to its map, or first to the choice of a difficulty. After
/// a season, the player chooses where to go on.
Routine PanelMenuStory::OpenNextEpisode(bool isSeasonOver)
{
    const bool isTour = m_story->IsTour();
    m_isEpisodeChosen = false;
    if (Guide::IsLeadingAway()) co_return OpenNextAt(eMapStep::OVERVIEW);
    if (isSeasonOver || (Guide::IsLeading() && !isTour)) // a lesson opens the map itself
        AttemptChangeState(eMapStep::OVERVIEW);
    else if (!HasOneWay())
        AttemptChangeState(eMapStep::SELECT_EPISODE);
    else if (m_story->MoveTo({.season = m_seasonIndex, .episode = m_episodeIndex})) {
        RefreshData();
        ShowMap();
        UIManager::GetInstance()->ToggleNavigation(true, false);
    }
    co_await Seconds(delayOn);
    if (!isTour) co_return;
    if (isSeasonOver)
        OnStoryModeShiftEvent(m_story->StoryIndex(), true);
    else
        PanelMenuEpisodeSelect::OnViewEpisodeEvent(m_story->m_currentEpisodeIndex);
}

static bool IsNew(const StatusChange* change)
{
    return change && change->m_status == eStatus::UNLOCKED && change->m_statusPrev == eStatus::LOCKED;
}

Routine PanelMenuStory::ShowFinishedEpisode(bool isSeasonOver)
{
    const std::string title = isSeasonOver && !m_story->IsTour()
                                  ? Texts::Format("k_STORY_COMPLETE_SEASON", m_seasonIndex + 1)
                                  : Texts::Format("k_STORY_COMPLETE_EPISODE", m_episodeIndex + 1);
    co_await Celebrate(title, TextOfNewlyOpened(isSeasonOver));
    const auto next =
        m_story->IsTour() ? StoryModeManager::Current().GetStoryModeData(m_story->StoryIndex() + 1) : nullptr;
    if (!IsNew(next.get())) co_return;
    next->m_statusPrev = eStatus::UNLOCKED;
    Popups::Open<PanelPopupEpisodeUnlocked>(next->StoryIndex());
    co_await UIManager::UntilUncovered();
}

/// Returns a line about the next season or episode, but only the first time that it opens. Empty if a lesson leads the
/// player to the next episode.
std::string PanelMenuStory::TextOfNewlyOpened(bool isSeasonOver) const
{
    const int seasonIndex = m_story->m_currentSeasonIndex, episodeIndex = m_story->m_currentEpisodeIndex;
    const SeasonProgressionData* season = m_story->GetSeasonData(seasonIndex);
    const EpisodeProgressionData* episode = season ? season->GetEpisodeData(episodeIndex) : nullptr;
    if (isSeasonOver) // the text tells of the new season's rival; tours have no rivals, so they get no text
        return IsNew(season) && !m_story->IsTour() ? Texts::Format("k_STORY_UNLOCKED_SEASON_INFO", seasonIndex + 1)
                                                   : "";
    const bool isLed = Guide::current && Guide::current->LeadsOn();
    return IsNew(episode) && !isLed ? Texts::Format("k_STORY_UNLOCKED_EPISODE_INFO", episodeIndex + 1) : "";
}
