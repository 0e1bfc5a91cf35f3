/*
 * Counts up the points of a fight line by line, then moves the bar of the season's prizes, and
 * finally offers ways to win more. TallyProgress runs the whole sequence: it prepares and enables
 * the panel, awaits each count, shows the buttons and disables the panel after the player closes
 * it. The button to close only sets m_canClose, for which the routine waits. m_season is kept for
 * the button handlers, and is null if the tally has no season, in which case the bar and the extra
 * buttons stay hidden.
 */
#include "screens/alliance/PanelMenuAllianceProgress.h"

#include "core/audio/CountingSound.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"
#include "screens/boosts/PanelPopupFeatured.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuAllianceProgress);
LISTED_COMPONENT(PanelMenuAllianceProgressObject);

void PanelMenuAllianceProgress::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, spritePanel, labelTitle, labelPointsTotal, labelPointsCurrent, gridPoints, milestoneObject, buttonClose,
            gridWays, buttonLeaderboard, buttonFeatureCharacter, buttonManagerBonus,
            &PanelMenuAllianceProgress::OnButton_Close, &PanelMenuAllianceProgress::OnButton_Leaderboard,
            &PanelMenuAllianceProgress::OnButton_FeaturedCharacter, &PanelMenuAllianceProgress::OnButton_ManagerBonus);
    SKIPPED(f, m_canClose, m_season);
}

void PanelMenuAllianceProgressObject::Describe(Fields& f) { MEMBERS(f, labelTitle, labelMultiplier, labelPoints); }

void PanelMenuAllianceProgressObject::EnablePoints(const PanelMenuAllianceProgress::Points& part)
{
    labelTitle->SetText(part.title);
    labelPoints->SetText(Texts::Fill("+{0:n0}", part.points));
    // A multiplier of exactly 1 is left out, while 1.25 appears as "x1.25" and 2 as "x2.0".
    labelMultiplier->SetText(part.multiplier == 1.0f ? "" : Texts::Fill("x{0:0.0#}", part.multiplier));
    // The line starts invisible, and TallyPoints fades it in when its turn comes.
    Object().Get<Widget>()->SetAlpha(0.0f);
}

static std::string StandingOf(const EventData& season, double points)
{
    const std::string text = Texts::Format("k_VIP_STAGE_POINTS", points);
    // A rank of 0 means that there is none to show, so the text then consists of the points alone.
    return season.rank > 0.0 ? Texts::Format("k_REWARDS_RANK", season.rank) + " - " + text : text;
}

void PanelMenuAllianceProgress::Prepare(const Tally& tally)
{
    constexpr int around = 382, milestone = 160;
    // Rounds up, so that the panel is never too low for its lines. With 3 parts and cells 40.5
    // high, 121.5 becomes 122, and the panel with a prize is 382 + 122 + 160 = 664 high.
    const int lines = static_cast<int>(std::ceil(static_cast<float>(tally.parts.size()) * gridPoints->cellHeight));
    // The milestone is an index into the season's prizes. An index past the last prize shows no
    // bar, and neither does a negative one, which the cast turns into a huge number.
    const bool hasPrize = tally.season && static_cast<size_t>(tally.milestone) < tally.season->progressRewards.size();
    // Cleared for each tally, or else a flag left from the previous one would close the panel as
    // soon as the counting ends.
    m_canClose = false;
    m_season = tally.season;
    labelPointsCurrent->SetText(m_season ? StandingOf(*m_season, tally.seasonScore) : "");
    for (const Ref<SceneObject>& button : {buttonLeaderboard, buttonFeatureCharacter, buttonManagerBonus})
        button->SetActive(false);
    labelTitle->SetText(tally.title);
    labelPointsTotal->SetText(Texts::Format("k_VIP_STAGE_POINTS", 0));
    buttonClose->SetActive(false);
    milestoneObject->Object().SetActive(hasPrize);
    if (hasPrize)
        milestoneObject->EnableReward(tally.milestone, false, tally.seasonScore,
                                      tally.season->progressRewards[static_cast<size_t>(tally.milestone)]);
    spritePanel->SetHeight(around + lines + (hasPrize ? milestone : 0));
}

// Takes the tally by value, since the routine still reads it after its pauses, when the caller's
// object may be gone.
Routine PanelMenuAllianceProgress::TallyProgress(Tally tally)
{
    constexpr float rest = 0.4f;
    Prepare(tally);
    const auto lines = Rows::MakeRows<PanelMenuAllianceProgressObject>(
        *gridPoints, "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceProgressObject", tally.parts.size());
    for (size_t i = 0; i < lines.size(); ++i) lines[i]->EnablePoints(tally.parts[i]);
    gridPoints->Reposition();
    Enable(false);
    co_await Seconds(rest);
    int total = 0;
    for (size_t i = 0; i < lines.size(); ++i) {
        // Each line continues from the sum of those before it. Parts of 100 and 50 points count
        // from 0 to 100 and then from 100 to 150.
        co_await TallyPoints(lines[i]->Object().Get<Widget>(), total, total + tally.parts[i].points);
        total += tally.parts[i].points;
    }
    // The alliance's points in the season, including those of the fight. The season's board may already contain the
    // fight's points, so the greater of the two sums is the right one.
    const double reached = tally.season ? std::max(tally.season->Score(), tally.seasonScore + total) : 0.0;
    // Prepare has activated this object only if there is a season with a prize at this index, so
    // TallyMilestones may use the season without a check.
    if (milestoneObject->Object().IsSetActive())
        co_await TallyMilestones(tally.season, tally.milestone, tally.seasonScore, reached);
    ShowWaysOn(tally, reached);
    // From here on the player can close the panel. The routine then sleeps until OnButton_Close
    // sets the flag.
    buttonClose->SetActive(true);
    co_await Until([this] { return m_canClose; });
    Disable(false);
}

void PanelMenuAllianceProgress::ShowWaysOn(const Tally& tally, double points)
{
    if (!m_season) return;
    // Replaces the standing from before the fight, which Prepare has shown, with the points
    // reached now.
    labelPointsCurrent->SetText(StandingOf(*m_season, points));
    buttonLeaderboard->SetActive(true);
    // The featured character and manager are offered only if the season has them and the tally
    // doesn't say that they were already used.
    buttonFeatureCharacter->SetActive(!tally.hasFeaturedWrestler && m_season->featuredCharacter.IsValid());
    buttonManagerBonus->SetActive(!tally.hasFeaturedManager && m_season->featuredManager.IsValid());
    gridWays->Reposition();
}

Routine PanelMenuAllianceProgress::TallyPoints(Ref<Widget> line, int from, int to)
{
    constexpr float appears = 0.25f, seconds = 0.5f, rest = 0.4f;
    // The fade isn't awaited, so it runs while the points are already counting.
    TweenAlpha::Begin(line->Object(), appears, 1.0f);
    {
        // Lives only in this block, so it is destroyed when the counting ends, before the rest.
        const CountingSound sound;
        for (float gone = 0.0f; gone < seconds; gone += Time::Delta()) {
            // Goes by elapsed time, not by frames: from 100 to 150, the label shows 125 after 0.25
            // seconds.
            const auto points = std::floor(std::lerp(from, to, gone / seconds));
            labelPointsTotal->SetText(Texts::Format("k_VIP_STAGE_POINTS", points));
            co_await NextFrame();
        }
    }
    // The loop ends without having shown the last value, so the exact sum is set here.
    labelPointsTotal->SetText(Texts::Format("k_VIP_STAGE_POINTS", to));
    co_await Seconds(rest);
}

/// Moves the bar over all points that the fight has won, prize by prize, within one second.
Routine PanelMenuAllianceProgress::TallyMilestones(std::shared_ptr<EventData> season, int milestone, double from,
                                                   double to)
{
    constexpr float larger = 1.1f, shrinks = 0.125f, rest = 0.2f;
    // a copy, since a server may change the prizes while the points are being counted up
    const std::vector<RwdData> rewards = season->progressRewards;
    // Read once before the loop, so that each prize is enlarged from the original size and the
    // enlargements don't add up.
    const Vec3 size = milestoneObject->Object().LocalScale();
    // At least 1, since the durations below are divided by it.
    const double gain = std::max(to - from, 1.0);
    for (auto i = static_cast<size_t>(milestone); i < rewards.size() && from < to; ++i) {
        // From 900 to 1300 points with limits of 1000 and 1500, the first prize takes 100 / 400 =
        // 0.25 and the second 300 / 400 = 0.75 of the time.
        const double limit = rewards[i].Limit(), reached = std::min(limit, to);
        milestoneObject->EnableReward(static_cast<int>(i), false, from, rewards[i]);
        co_await milestoneObject->DelayedTallyReward(from, reached, limit,
                                                     static_cast<float>(std::max(reached - from, 0.0) / gain));
        from = reached;
        // The points end before this prize, so the bar stays where it is. Reaching the limit
        // exactly counts as winning the prize.
        if (reached < limit) co_return;
        milestoneObject->EnableReward(static_cast<int>(i), true, reached, rewards[i]);
        milestoneObject->Object().SetLocalScale(size * larger);
        TweenScale::Begin(milestoneObject->Object(), shrinks, size);
        co_await Seconds(rest);
    }
}

// Returns whether the request was handled here. An active panel returns true even while the points
// are still counting, when it shows a toast instead of closing.
bool PanelMenuAllianceProgress::ClosePage()
{
    if (!Object().IsActive()) return false;
    buttonClose->IsSetActive() ? OnButton_Close() : UIManager::OnMenuShowToastEvent();
    return true;
}

void PanelMenuAllianceProgress::OnButton_Close()
{
    // Doesn't disable the panel itself, as TallyProgress does that once it sees the flag.
    if (!GetInTransition()) m_canClose = true;
}
void PanelMenuAllianceProgress::OnButton_Leaderboard()
{
    if (!GetInTransition() && m_season) Popups::Open<PanelPopupAllianceLeaderboard>(m_season);
}
void PanelMenuAllianceProgress::OnButton_FeaturedCharacter()
{
    // The status is checked at the press, since the season may have ended while the panel was
    // open. The leaderboard needs only a season, whatever its status.
    if (GetInTransition() || !m_season || m_season->Status() != QV_LeagueStatus::Started) return;
    Popups::Open<PanelPopupFeaturedSuperstar>(m_season->featuredCharacter, m_season->featuredSuperstarOffer);
}
void PanelMenuAllianceProgress::OnButton_ManagerBonus()
{
    if (GetInTransition() || !m_season || m_season->Status() != QV_LeagueStatus::Started) return;
    Popups::Open<PanelPopupFeaturedManager>(m_season->featuredManager);
}
