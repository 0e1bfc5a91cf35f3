#include "screens/nodemap/PanelMenuEpisodeSelectObject.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/story/EpisodeProgressionData.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <array>
#include <cmath>

LISTED_COMPONENT(PanelMenuEpisodeSelectObject);

void PanelMenuEpisodeSelectObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, textureEpisode, textureCharacter, parentWidget, labelRating, labelFights,
            labelEnergyRequired, labelCompleted, objProgress, labelProgess, barProgress, objLocked, objUnlocked,
            labelLocked, labelLockedTitle, buttonSelect, buttonRewards, &PanelMenuEpisodeSelectObject::OnButton_Select,
            &PanelMenuEpisodeSelectObject::OnButton_Rewards);
    SKIPPED(f, m_index, m_isEpisode, m_locked, m_completed);
}

/// From green to black.
static Color ColorOf(int difficulty)
{
    static constexpr std::array<Color, 7> colors{{{0.16f, 0.62f, 0.36f, 1.0f},
                                                  {0.16f, 0.42f, 0.86f, 1.0f},
                                                  {0.85f, 0.45f, 0.1f, 1.0f},
                                                  {0.78f, 0.12f, 0.22f, 1.0f},
                                                  {0.52f, 0.24f, 0.8f, 1.0f},
                                                  {0.85f, 0.62f, 0.14f, 1.0f},
                                                  {0.3f, 0.34f, 0.44f, 1.0f}}};
    return colors[static_cast<size_t>(difficulty) % colors.size()];
}

static int RequiredLevel(eGameMode mode, eDifficulty difficulty)
{
    const GameVariables& variables = GameVariables::Instance();
    const auto levelOf = [difficulty](const auto& config) {
        switch (difficulty) {
        case eDifficulty::MEDIUM:
            return config.MediumLevelRequirement;
        case eDifficulty::HARD:
            return config.HardLevelRequirement;
        case eDifficulty::INSANE:
            return config.InsaneLevelRequirement;
        case eDifficulty::EPIC:
            return config.EpicLevelRequirement;
        case eDifficulty::LEGENDARY:
            return config.LegendaryLevelRequirement;
        case eDifficulty::UNDISPUTED:
            return config.UndisputedLevelRequirement;
        default:
            return 0;
        }
    };
    if (mode == eGameMode::STORY_MODE) return levelOf(variables.StoryModeConfig);
    const bool isEvent = mode == eGameMode::PVE_EVENT || mode == eGameMode::ALLIANCE_EVENT;
    return isEvent ? levelOf(variables.PvEModeConfig) : 0;
}

void PanelMenuEpisodeSelectObject::EnableDifficulty(eGameMode mode, int difficulty, EpisodeData& episode, int level)
{
    m_index = difficulty;
    m_isEpisode = m_completed = false;
    const eDifficulty target =
        episode.GetDifficulty(difficulty)->GetTargetDifficulty(static_cast<eDifficulty>(difficulty));
    const int required = RequiredLevel(mode, target);
    m_locked = level < required;
    labelTitle->SetText(EpisodeDifficulty::GetDifficultyText(target));
    textureEpisode->SetColor(ColorOf(static_cast<int>(target)));
    labelLockedTitle->SetText(Texts::Get("k_EVENT_UNLOCKED_AT"));
    labelLocked->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", required));
    objProgress->SetActive(false);
    ShowMap(episode, difficulty);
    ShowState();
}

void PanelMenuEpisodeSelectObject::EnableEpisode(int index, const std::string& title, EpisodeData& episode,
                                                 const EpisodeProgressionData& record)
{
    m_index = index;
    m_isEpisode = true;
    m_locked = record.m_status == eStatus::LOCKED;
    m_completed = record.m_status == eStatus::COMPLETED;
    labelTitle->SetText(title);
    textureEpisode->SetColor(ColorOf(index + 1));
    labelLockedTitle->SetText(Texts::Get("k_EVENT_COMPLETE_LOCKED"));
    labelLocked->SetText(Texts::Format("k_EPISODE_INDEX", index));
    float captured = 0.0f;
    for (const DifficultyProgressionData& map : record.m_difficultyProgressionData) captured += map.NodesProgress();
    captured /= static_cast<float>(std::max<size_t>(record.m_difficultyProgressionData.size(), 1));
    objProgress->SetActive(!m_locked);
    barProgress->SetValue(captured, false);
    labelProgess->SetText(Texts::Format("k_EVENT_COMPLETE_PROGRESS", ToInt(std::floor(captured * 100.0f))));
    ShowMap(episode, 0);
    ShowState();
}

void PanelMenuEpisodeSelectObject::ShowMap(EpisodeData& episode, int difficulty)
{
    EpisodeDifficulty& map = *episode.GetDifficulty(difficulty);
    const auto played = static_cast<eDifficulty>(difficulty);
    const int rating =
        map.m_targetRating >= 1 ? map.m_targetRating : map.GetTargetRating(map.GetTargetDifficulty(played));
    buttonRewards->SetActive(map.HasRewards());
    labelRating->SetText(std::to_string(std::max(rating, 0)));
    labelFights->SetText(std::to_string(map.GetTotalFights()));
    const int ofMap = map.m_traversalCost_Override;
    labelEnergyRequired->SetText(std::to_string(std::max(ofMap >= 1 ? ofMap : episode.m_traversalCost, 0)));
    const EpisodeNode* last = map.GetLastFight();
    OpponentData* boss = last ? map.GetNode(last->m_id)->GetOpponent(0, 0) : nullptr;
    const bool isKnown = boss && boss->MakeCharacter();
    textureCharacter->SetEnabled(isKnown);
    if (isKnown)
        textureCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(boss->m_characterDetails.get()));
}

void PanelMenuEpisodeSelectObject::ShowState()
{
    constexpr float pale = 0.2f;
    objLocked->SetActive(m_locked);
    objUnlocked->SetActive(IsOpen());
    labelCompleted->SetActive(m_completed);
    parentWidget->SetAlpha(IsOpen() ? 1.0f : pale);
    Object().SetActive(true);
}

void PanelMenuEpisodeSelectObject::SetMain(bool isMain) { buttonSelect->isMain = isMain; }

void PanelMenuEpisodeSelectObject::OnButton_Select()
{
    if (!IsOpen()) return;
    (m_isEpisode ? PanelMenuEpisodeSelect::OnSelectEpisodeEvent
                 : PanelMenuEpisodeSelect::OnSelectDifficultyEvent)(m_index);
}

void PanelMenuEpisodeSelectObject::OnButton_Rewards()
{
    if (IsOpen()) PanelMenuEpisodeSelect::OnSelectRewardsEvent(m_index);
}
