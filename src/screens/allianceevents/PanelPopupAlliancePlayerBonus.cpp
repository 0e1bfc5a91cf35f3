/*
 * Collects what a player has achieved in an event into a `Bonus` and writes that to the popup's
 * labels. `Of` first takes the counts from the event's own map progress; for an alliance event it
 * then replaces them with the current season's and adds the points. `ShowPopup` just formats the
 * finished value, so a caller can ask `HasGrown` before opening the popup.
 */
#include "screens/allianceevents/PanelPopupAlliancePlayerBonus.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/events/EventData.h"
#include "modes/events/PvEProgressionData.h"
#include "social/season/AllianceSeason.h"

#include <cmath>

LISTED_COMPONENT(PanelPopupAlliancePlayerBonus);

void PanelPopupAlliancePlayerBonus::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelInfo, gridLines, labelCompletions, objPoints, labelPoints, labelDifficultyTitle,
            labelDiffCompletions, labelDiffRatings);
}

PanelPopupAlliancePlayerBonus::Bonus PanelPopupAlliancePlayerBonus::Bonus::Of(const std::shared_ptr<EventData>& event,
                                                                              int difficulty)
{
    const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(event);
    Bonus bonus{.info = Texts::Get("k_POP_EVT_COMPLETION_INFO"),
                .difficulty = EpisodeDifficulty::GetDifficultyText(way->TargetOf(difficulty)),
                .difficultyCompletions = way->GetCompletions(difficulty)};
    // The total spans the valid difficulties: 2, 1 and 0 completions give 3, while
    // `difficultyCompletions` keeps the count of the requested one.
    for (int i = 0; i < way->Episode()->GetValidDifficultyCount(); ++i) bonus.completions += way->GetCompletions(i);
    if (event->EnableDifficultyScaling)
        bonus.stronger = GameVariables::Instance().PvEModeConfig.ShownStrength(bonus.difficultyCompletions);
    // Other events leave here with `points` absent, which hides that line in `ShowPopup`. The
    // difficulty's caption from above stays valid for both kinds.
    if (event->mode != eGameMode::ALLIANCE_EVENT) return bonus;
    const AllianceSeason& season = AllianceSeason::Current();
    bonus.info = Texts::Get("k_POP_AL_PBONUS_INFO");
    bonus.points = season.CalculatePlayerBonusPoints();
    bonus.completions = season.PlayerCompletions();
    bonus.difficultyCompletions = season.GetCompletions(difficulty);
    if (event->EnableDifficultyScaling) bonus.stronger = season.CalculateDifficultyDisplay(difficulty);
    return bonus;
}

void PanelPopupAlliancePlayerBonus::ShowPopup(const Bonus& bonus)
{
    labelInfo->SetText(bonus.info);
    labelCompletions->SetText(std::to_string(bonus.completions));
    // A present 0 still shows the line, as "+0"; an absent value hides it.
    objPoints->SetActive(bonus.points.has_value());
    labelPoints->SetText(Texts::Fill("+{0:n0}", bonus.points.value_or(0)));
    labelDifficultyTitle->SetText(bonus.difficulty);
    labelDiffCompletions->SetText(std::to_string(bonus.difficultyCompletions));
    // Rounded down, so 12.9 shows as "+12%". This agrees with `HasGrown`, which ignores anything
    // below 1 percent.
    labelDiffRatings->SetText(Texts::Fill("+{0}%", ToInt(std::floor(bonus.stronger))));
    gridLines->Reposition();
}
