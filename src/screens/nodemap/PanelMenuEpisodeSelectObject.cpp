/*
 * Fills and runs one card of the selection screen, which stands either for an episode or for one
 * difficulty of an episode. The screen calls EnableEpisode or EnableDifficulty, and both set the
 * card's whole state anew, write its texts through the Show helpers and finish with ShowState,
 * which turns the flags into what is visible. IsOpen is derived from three of these flags and also
 * decides which button presses get through. Presses leave the card as static events of
 * PanelMenuEpisodeSelect that carry m_index, except for the info button, which opens a popup
 * itself.
 */
#include "screens/nodemap/PanelMenuEpisodeSelectObject.h"

#include "engine/base/Fields.h"
#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/story/EpisodeProgressionData.h"
#include "modes/story/MapProgression.h"
#include "player/BalancingRules.h"
#include "player/PlayerData.h"
#include "screens/nodemap/MapBoss.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/effects/StarBurst.h"

#include <array>

LISTED_COMPONENT(PanelMenuEpisodeSelectObject);

void PanelMenuEpisodeSelectObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, textureEpisode, textureCharacter, gridStats, labelRating, labelFights, labelEnergyRequired,
            objReplayStatus, labelReplayCount, objPrice, labelPriceText, priceEntry, objInfoEligibility, labelCompleted,
            objWon, objProgress, labelProgess, barProgress, objLocked, objUnlocked, labelLocked, labelLockedTitle,
            buttonClosed, buttonSelect, labelSelect, buttonRewards, vfxUnlock,
            &PanelMenuEpisodeSelectObject::OnButton_Select, &PanelMenuEpisodeSelectObject::OnButton_Rewards,
            &PanelMenuEpisodeSelectObject::OnButton_Info);
    // Both Enable methods set each of these anew, so nothing carries over when a card is used
    // again.
    SKIPPED(f, m_episode, m_index, m_rating, m_isEpisode, m_locked, m_completed, m_isClosed, m_isOpening);
}

/// Returns the colour of a difficulty, from green for the easiest to black.
static Color ColorOf(int difficulty)
{
    static constexpr std::array<Color, 7> colors{{{0.16f, 0.62f, 0.36f, 1.0f},
                                                  {0.16f, 0.42f, 0.86f, 1.0f},
                                                  {0.85f, 0.45f, 0.1f, 1.0f},
                                                  {0.78f, 0.12f, 0.22f, 1.0f},
                                                  {0.52f, 0.24f, 0.8f, 1.0f},
                                                  {0.85f, 0.62f, 0.14f, 1.0f},
                                                  {0.3f, 0.34f, 0.44f, 1.0f}}};
    // The remainder keeps the index in range, so the colours repeat: difficulty 7 gets the same
    // green as 0.
    return colors[static_cast<size_t>(difficulty) % colors.size()];
}

void PanelMenuEpisodeSelectObject::EnableDifficulty(const MapProgression& way, int difficulty,
                                                    std::shared_ptr<EpisodeData> episode, int level,
                                                    const PanelMenuEpisodeSelect::Card& told)
{
    // An unlock effect may still be waiting from the card's last use, and would later call
    // ShowState for the new content. Once stopped it can't reset m_isOpening, so that is done
    // here.
    StopAllRoutines();
    m_isOpening = false;
    m_episode = std::move(episode);
    m_index = difficulty;
    m_isEpisode = false;
    m_completed = told.isCompleted;
    m_isClosed = !told.closed.empty();
    buttonClosed->SetActive(told.isExplained);
    // A target given by the mode wins over the map's own. It decides the required level, the
    // colour and the title used when none is given.
    const eDifficulty target = told.target.value_or(
        m_episode->GetDifficulty(difficulty)->GetTargetDifficulty(static_cast<eDifficulty>(difficulty)));
    const int required = BalancingRules::GetDifficultyLevelRequirement(way.Mode(), target);
    // Reaching the level is enough: with 10 required, level 9 is locked and level 10 isn't.
    m_locked = level < required;
    labelTitle->SetText(told.title.empty() ? EpisodeDifficulty::GetDifficultyText(target) : told.title);
    textureEpisode->SetColor(ColorOf(static_cast<int>(target)));
    // The mode's reason takes precedence over the level. Otherwise the level text is written even
    // if the card is open, since ShowState hides objLocked then.
    if (m_isClosed)
        ShowLock(told.closedTitle, told.closed, told.opens);
    else
        ShowLock(Texts::Get("k_EVENT_UNLOCKED_AT"), Texts::Format("k_EVENT_UNLOCKED_LEVEL", required), 0);
    ShowCaptured(told.isCompleted ? std::nullopt : told.captured);
    ShowCosts(told);
    ShowMap(*m_episode, difficulty, way.GetOpponentMultiplier(difficulty));
    // Comes last because it reads the flags and counts the active lines in the grid, which the
    // calls above may have changed.
    ShowState();
    if (told.hasJustOpened && IsOpen()) StartRoutine(PlayUnlock());
}

void PanelMenuEpisodeSelectObject::ShowLock(const std::string& title, const std::string& reason, int64_t opens)
{
    CountdownLabel& time = *labelLocked->Get<CountdownLabel>();
    labelLockedTitle->SetText(title);
    labelLocked->SetText(reason);
    // Without an opening time, a countdown left from the card's last use has to stop, or it would
    // go on under the new text.
    opens > 0 ? time.Show(opens, &PanelMenuEpisodeSelect::Refresh) : time.Stop();
}

/// Shows what the player should know before choosing a team: the difficulty's price, and how often it can be won.
void PanelMenuEpisodeSelectObject::ShowCosts(const Card& told)
{
    constexpr Color wornOut{1.0f, 0.61f, 0.55f, 1.0f};
    // A mostReplays of 0 stands for no limit. Then only this mark tells of earlier wins, while
    // with a limit the count is shown instead, such as 2/3.
    objWon->SetActive(told.replays > 0 && told.mostReplays == 0 && !told.isCompleted);
    objReplayStatus->SetActive(told.mostReplays > 0);
    labelReplayCount->SetText(Text::Format("{0}/{1}", told.replays, told.mostReplays));
    labelReplayCount->SetColor(told.replays < told.mostReplays ? Color{} : wornOut);
    objPrice->SetActive(told.cost.Valid());
    labelPriceText->SetText(Texts::Get(told.isPaidOnce ? "k_ENTRY_COST_ONCE" : "k_ENTRY_COST_PER"));
    if (told.cost.Valid()) priceEntry->Show(told.cost.Type, static_cast<int64_t>(told.cost.Amount));
}

void PanelMenuEpisodeSelectObject::ShowCaptured(std::optional<float> captured)
{
    objProgress->SetActive(captured.has_value());
    barProgress->SetValue(captured.value_or(0.0f), false);
    // Rounding down keeps an unfinished map below 100: a share of 0.996 shows 99.
    labelProgess->SetText(Texts::Format("k_EVENT_COMPLETE_PROGRESS", RoundDown(captured.value_or(0.0f) * 100.0f)));
}

/// Shows the card as closed for a last moment, then opens it with an effect.
Routine PanelMenuEpisodeSelectObject::PlayUnlock()
{
    const MenuKeyboard::Pause pause;
    // IsOpen is already true here, so this flag alone makes ShowState draw the card as closed
    // until the effect has played.
    m_isOpening = true;
    ShowLock("", "", 0);
    ShowState();
    co_await Seconds(0.7f);
    vfxUnlock->Play();
    co_await Seconds(0.5f);
    m_isOpening = false;
    ShowState();
}

void PanelMenuEpisodeSelectObject::EnableEpisode(int index, const std::string& title, EpisodeData& episode,
                                                 const EpisodeProgressionData& record)
{
    StopAllRoutines();
    m_isOpening = false;
    // An empty m_episode marks a card without entry criteria: ShowMap hides their button and
    // OnButton_Info does nothing. It must be cleared before ShowMap runs.
    m_episode = nullptr;
    m_index = index;
    m_isEpisode = true;
    m_locked = record.m_status == eStatus::LOCKED;
    m_completed = record.m_status == eStatus::COMPLETED;
    m_isClosed = false;
    buttonClosed->SetActive(false);
    labelTitle->SetText(title);
    textureEpisode->SetColor(ColorOf(index + 1));
    ShowLock(Texts::Get("k_EVENT_COMPLETE_LOCKED"), Texts::Format("k_EPISODE_INDEX", index), 0);
    ShowCaptured(m_locked ? std::nullopt : std::optional(record.NodesProgress()));
    ShowCosts({});
    ShowMap(episode, 0, 1.0f);
    ShowState();
}

void PanelMenuEpisodeSelectObject::ShowMap(EpisodeData& episode, int difficulty, float strength)
{
    // The episode must have this difficulty, as the result is used without a check.
    EpisodeDifficulty& map = *episode.GetDifficulty(difficulty);
    buttonRewards->SetActive(map.HasRewards());
    objInfoEligibility->SetActive(m_episode && map.CheckForEligibilityReq());
    m_rating = map.RecommendedRating(strength);
    labelRating->SetText(Texts::Fill("{0:n0}", m_rating));
    labelFights->SetText(std::to_string(map.GetTotalFights()));
    const auto& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(GameManager::Mode());
    // A negative override means that the map has none. 0 is a real override: with an episode cost
    // of 6, an override of 0 passes 0 to CostOf, and -1 passes 6.
    const int ofMap = map.m_traversalCost_Override;
    labelEnergyRequired->SetText(std::to_string(energy.CostOf(ofMap >= 0 ? ofMap : episode.m_traversalCost)));
    MapBoss::Show(*textureCharacter, &map);
}

void PanelMenuEpisodeSelectObject::ShowState()
{
    constexpr float titleAbove = 68.0f;
    const bool looksOpen = IsOpen() && !m_isOpening;
    // A completed card that is neither locked nor closed shows neither objLocked nor objUnlocked,
    // only its completed label.
    objLocked->SetActive(m_locked || m_isClosed || m_isOpening);
    objUnlocked->SetActive(looksOpen);
    labelCompleted->SetActive(m_completed);
    textureEpisode->SetGrey(!looksOpen);
    textureEpisode->Get<Button>()->SetEnabled(looksOpen);
    textureCharacter->SetGrey(!looksOpen);
    Object().SetActive(true);
    gridStats->Reposition();
    int lines = 0;
    for (int i = 0; i < gridStats->Object().ChildCount(); ++i) lines += gridStats->Object().Child(i).IsSetActive();
    // Keeps the title just above the grid, one cell higher for each further active line. With the
    // grid at -100, cells of 30 and 3 lines, it sits at -100 + 60 + 68 = 28.
    labelTitle->Object().SetLocalY(gridStats->Object().LocalPosition().y +
                                   gridStats->cellHeight * static_cast<float>(lines - 1) + titleAbove);
}

void PanelMenuEpisodeSelectObject::SetMain(bool isMain) { MainButton::Mark(*buttonSelect, isMain); }

void PanelMenuEpisodeSelectObject::OnButton_Select()
{
    // A card closed by the mode still sends its event if the level suffices, so that the listener
    // can respond. A card locked by level, or completed but not closed, stays silent.
    if (!IsOpen() && (m_locked || !m_isClosed)) return;
    (m_isEpisode ? PanelMenuEpisodeSelect::OnSelectEpisodeEvent
                 : PanelMenuEpisodeSelect::OnSelectDifficultyEvent)(m_index);
}

void PanelMenuEpisodeSelectObject::OnButton_Rewards()
{
    if (IsOpen()) PanelMenuEpisodeSelect::OnSelectRewardsEvent(m_index);
}

void PanelMenuEpisodeSelectObject::OnButton_Info()
{
    // Only EnableDifficulty sets m_episode, so m_index is a difficulty here.
    if (m_episode) Popups::Open<PanelPopupEntryCriteria>(m_episode->GetDifficulty(m_index)->m_EntryEligibilty);
}
