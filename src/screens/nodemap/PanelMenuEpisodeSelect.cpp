#include "screens/nodemap/PanelMenuEpisodeSelect.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/tweens/Spring.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/story/StoryModeProgressionData.h"
#include "modes/story/StoryNames.h"
#include "player/PlayerData.h"
#include "screens/nodemap/PanelMenuEpisodeSelectObject.h"
#include "screens/team/BestTeam.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuEdgeObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuEpisodeSelect);

void PanelMenuEpisodeSelect::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelTitle, labelSubtitle, labelTime, scrollEpisodes, gridEpisodes);
    SKIPPED(f, m_episode, m_episodes, m_opening, m_callback, m_cards, m_edge);
}

PanelMenuEpisodeSelect* PanelMenuEpisodeSelect::Get() { return MenuScreens::Get<PanelMenuEpisodeSelect>(); }

void PanelMenuEpisodeSelect::Refresh()
{
    if (PanelMenuEpisodeSelect* panel = Get(); panel && panel->m_episode) panel->LoadDifficulties();
}

void PanelMenuEpisodeSelect::InitializePanel()
{
    m_edge = PanelMenuEdgeObject::Make(Object());
    untilDestroyed.Add(OnSelectRewardsEvent, this, &PanelMenuEpisodeSelect::OnSelectRewards);
    untilDestroyed.Add(OnSelectDifficultyEvent, this, &PanelMenuEpisodeSelect::OnSelect);
    untilDestroyed.Add(OnSelectEpisodeEvent, this, &PanelMenuEpisodeSelect::OnSelect);
    untilDestroyed.Add(OnViewEpisodeEvent, this, &PanelMenuEpisodeSelect::OnViewEpisode);
}

void PanelMenuEpisodeSelect::PrepareEnablePanel(bool) { PanelMenuEdgeObject::Slide(m_edge, true, delayOn); }
void PanelMenuEpisodeSelect::PrepareDisablePanel(bool)
{
    m_episode = nullptr; // forgets the episode, since the next call may show another one
    PanelMenuEdgeObject::Slide(m_edge, false, delayOff);
}

void PanelMenuEpisodeSelect::EnableDifficultySelect(PanelBase& mode, Opening opening,
                                                    std::shared_ptr<EpisodeData> episode, Callback callback)
{
    MenuScreens::OpenOver<PanelMenuEpisodeSelect>(mode, [=](PanelMenuEpisodeSelect& panel) {
        panel.m_episode = episode;
        panel.m_episodes.clear();
        panel.Open(opening, callback);
        panel.LoadDifficulties();
    });
}

void PanelMenuEpisodeSelect::EnableEpisodeSelect(PanelBase& mode, Opening opening,
                                                 std::shared_ptr<StoryModeProgressionData> story, Callback callback)
{
    MenuScreens::OpenOver<PanelMenuEpisodeSelect>(mode, [=](PanelMenuEpisodeSelect& panel) {
        panel.m_episode = nullptr;
        panel.m_episodes = story->Story()->GetSeason(opening.place.season)->m_episodeData;
        panel.Open(opening, callback);
        panel.LoadEpisodes(*story);
    });
}

void PanelMenuEpisodeSelect::Open(const Opening& opening, const Callback& callback)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Levels");
    m_opening = opening;
    m_callback = callback;
    Enable(false);
    labelTitle->SetText(opening.title);
    labelSubtitle->SetText(opening.subtitle);
    labelTime->Object().SetActive(opening.end > 0);
    if (opening.end > 0) labelTime->Show(opening.end);
}

// --- The cards

PanelMenuEpisodeSelectObject* PanelMenuEpisodeSelect::GetEpisodeObject(int index) const
{
    return static_cast<size_t>(index) < m_cards.size() ? m_cards[static_cast<size_t>(index)].Get() : nullptr;
}

PanelMenuEpisodeSelectObject& PanelMenuEpisodeSelect::CardAt(int index)
{
    while (static_cast<int>(m_cards.size()) <= index)
        m_cards.push_back(Templates::Make<PanelMenuEpisodeSelectObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuEpisodeSelectObject", gridEpisodes->Object()));
    return *m_cards[static_cast<size_t>(index)];
}

void PanelMenuEpisodeSelect::LoadDifficulties()
{
    GameManager::m_instance->m_currentEpisode = m_episode;
    const int count = m_episode->GetValidDifficultyCount();
    const int level = PlayerData::Current().m_XpLevels.m_CurrentXpLevel;
    for (int i = 0; i < count; ++i)
        CardAt(i).EnableDifficulty(*m_opening.progression, i, m_episode, level,
                                   m_opening.describe ? m_opening.describe(i) : Card());
    DisplayEpisodes(count);
}

std::string PanelMenuEpisodeSelect::TitleOf(int tour, int season, int episode)
{
    return Text::Format("{0}: {1}", episode + 1, StoryNames::OfEpisode(tour, season, episode));
}

void PanelMenuEpisodeSelect::LoadEpisodes(const StoryModeProgressionData& story)
{
    const int season = m_opening.place.season;
    const SeasonProgressionData& record = *story.GetSeasonData(season);
    const int count = static_cast<int>(std::min(m_episodes.size(), record.m_episodes.size()));
    for (int i = 0; i < count; ++i) {
        CardAt(i).EnableEpisode(i, TitleOf(story.StoryIndex(), season, i), *m_episodes[static_cast<size_t>(i)],
                                *record.GetEpisodeData(i));
    }
    DisplayEpisodes(count);
}

/// Shows the cards, and highlights the one that the player most likely wants: the last open one. If they differ only in
/// difficulty, it is the hardest for which the player's team is strong enough, or else the first.
void PanelMenuEpisodeSelect::DisplayEpisodes(int count)
{
    const bool isSameWay = m_episode && !m_opening.describe;
    const float strength = isSameWay ? BestTeam::Rating(GameManager::Mode()) : 0.0f;
    int last = -1;
    for (int i = 0; i < count; ++i) {
        const bool isInReach = !isSameWay || static_cast<float>(CardAt(i).Rating()) <= strength;
        if (CardAt(i).IsOpen() && (last < 0 || isInReach)) last = i;
    }
    for (size_t i = 0; i < m_cards.size(); ++i) {
        m_cards[i]->SetMain(static_cast<int>(i) == last);
        if (static_cast<int>(i) >= count) m_cards[i]->DisableEpisode();
    }
    gridEpisodes->Reposition();
    scrollEpisodes->InvalidateBounds();
    scrollEpisodes->ResetPosition();
    OnViewEpisode(last);
}

void PanelMenuEpisodeSelect::OnViewEpisode(int index)
{
    const PanelMenuEpisodeSelectObject* card = GetEpisodeObject(index);
    if (!card || !scrollEpisodes->CanScroll(true)) return;
    const float way = -scrollEpisodes->Object().Parent()->ToLocal(card->Object().Position()).x;
    scrollEpisodes->MoveRelative({way, 0.0f, 0.0f});
    scrollEpisodes->RestrictWithinBounds(true);
}

// --- Its buttons

void PanelMenuEpisodeSelect::OnSelect(int index)
{
    if (!GetInTransition() && m_callback) m_callback(index);
}

void PanelMenuEpisodeSelect::OnSelectRewards(int index)
{
    if (GetInTransition()) return;
    ModeProgression::Place place = m_opening.place;
    (m_episode ? place.difficulty : place.episode) = index;
    EpisodeData& episode = m_episode ? *m_episode : *m_episodes[static_cast<size_t>(index)];
    Popups::Open<PanelPopupRewards>(*episode.GetDifficulty(place.difficulty), place, m_opening.progression.get());
}
