// Back from a won fight: the map shows what it has opened, and at an episode's end the player hears what he gets for
// it.
#include "core/helpers/Utility.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/story/MapPayments.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/Team.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/story/PanelMenuStory.h"
#include "ui/framework/Popups.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/StarBurst.h"

static bool IsCovered()
{
    const Ref<PanelBase> loading = UIManager::GetInstance()->_pnlLoading;
    return PopupManager::GetInstance()->GetPopupActive() || (loading && loading->GetActive());
}

Routine PanelMenuStory::DelayedStoryProgress()
{
    const bool isEpisodeOver = StoryTeam().m_bTeamEditOptionEnabled;
    const bool isSeasonOver = isEpisodeOver && m_story->m_currentEpisodeIndex <= m_story->m_prevEpisodeIndex;
    co_await Until([] {
        const auto* map = PanelMenuNodeSelect::Get();
        return map && map->GetActive() && !map->GetInTransition() && !IsCovered();
    });
    const auto isShown = std::make_shared<bool>(false);
    PanelMenuNodeSelect::OnProgressNodeEvent([isShown] { *isShown = true; });
    co_await Until([isShown] { return *isShown; });
    if (isEpisodeOver) co_await TellOfEpisode(isSeasonOver);

    MapProgression::nodeProgress = false;
    MapPayments::earned.clear();
    MapPayments::opened.clear();
    m_stateProgress = false;
    if (isEpisodeOver) m_story->ResetProgressionPrev();
    PlayerSaveData::MarkDirty(eSave::PROGRESSION | eSave::MY_PLAYER);
    RefreshData();
    if (isEpisodeOver)
        AttemptChangeState(isSeasonOver || !m_story->IsTour() ? eStoryState::MODES : eStoryState::SELECT_EPISODE);
    else
        UIManager::GetInstance()->ToggleNavigation(true, false);
}

Routine PanelMenuStory::TellOfEpisode(bool isSeasonOver)
{
    vfxEpisode->Play();
    co_await Seconds(0.5f);
    const MapPayments::Rewards rewards = std::exchange(MapPayments::earned, {});
    const std::string title = isSeasonOver && !m_story->IsTour()
                                  ? Texts::Format("k_STORY_COMPLETE_SEASON", m_seasonIndex + 1)
                                  : Texts::Format("k_STORY_COMPLETE_EPISODE", m_episodeIndex + 1);
    if (!rewards.empty())
        Popups::Open<PanelPopupItemReward>(title, "", std::vector<ItemInfo>(rewards.begin(), rewards.end()));
    co_await Until([] { return !IsCovered(); });
}
