/*
 * Draws one row of an event's rewards, either for a number of points or for a bracket of ranks.
 * Both ways in set the matching part of the row visible and the other hidden, then pass the items
 * to `LoadRewards`, which also shows the row itself. That makes a row reusable for the other kind
 * after `DisableRewards`. The points can also be counted up over time by a routine that draws
 * through the same `ShowPoints`.
 */
#include "screens/boards/PanelPopupEventRewardsObject.h"

#include "core/audio/CountingSound.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "items/ItemInfo.h"
#include "modes/events/RwdData.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelMenuRewardObject.h"
#include "ui/shared/Rows.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelPopupEventRewardsObject);

void PanelPopupEventRewardsObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBackground, objRank, labelRank, labelRankLocked, objMilestone, labelMilestone, labelPoints,
            barProgress, gridItems);
    SKIPPED(f, m_rewards);
}

void PanelPopupEventRewardsObject::LoadRewards(const std::vector<RewardItem>& rewards, bool isClaimed)
{
    constexpr float besideCaption = 680.0f, largest = 0.88f;
    std::vector<ItemInfo> items(rewards.begin(), rewards.end());
    // Sorts by the items' display order; items of equal order stay as the reward lists them.
    std::ranges::stable_sort(items, {}, [](const ItemInfo& item) { return ItemBase::GetItemOrder(item.Item); });
    // Item widgets are kept between calls. Missing ones are added here, and the loop below
    // disables those beyond the present number.
    while (m_rewards.size() < items.size())
        m_rewards.push_back(Templates::Make<PanelMenuRewardObject>("03_UI_Assets/Prefabs/Menu/PanelMenuRewardObject",
                                                                   gridItems->Object()));
    for (size_t i = 0; i < m_rewards.size(); ++i)
        i < items.size() ? m_rewards[i]->EnableReward(items[i], isClaimed) : m_rewards[i]->DisableReward();
    Rows::ShrinkLine(*gridItems, items.size(), besideCaption, largest);
    gridItems->Reposition();
    Object().SetActive(true);
}

// --- Rewards for points

void PanelPopupEventRewardsObject::ShowPoints(double score, double limit)
{
    // The score is rounded down, so 499.9 of 500 reads "499 / 500" and never looks complete too
    // early.
    labelPoints->SetText(score >= limit ? Texts::Get("k_QUEST_PROGRESS_COMPLETE")
                                        : Texts::Fill("{0:n0} / {1:n0}", std::floor(score), limit));
    // A limit of 0 counts as reached, which also avoids dividing by it. A score of 700 for a limit
    // of 500 is clamped to a full bar.
    barProgress->SetValue(limit > 0.0 ? static_cast<float>(std::clamp(score / limit, 0.0, 1.0)) : 1.0f);
}

void PanelPopupEventRewardsObject::EnableReward(int index, bool isNext, double score, const RwdData& reward)
{
    objRank->SetActive(false);
    objMilestone->SetActive(true);
    spriteBackground->SetEnabled(isNext);
    labelMilestone->SetText(std::to_string(index + 1));
    ShowPoints(score, reward.Limit());
    // The items are marked as claimed as soon as the score reaches the limit, by the same test
    // that `ShowPoints` uses for its text.
    LoadRewards(reward.rewards, score >= reward.Limit());
}

// Counts from one score to another over `seconds`, redrawing once per frame. From 200 to 900 with
// a limit of 500, it stops at 500; halfway through, it shows 350.
Routine PanelPopupEventRewardsObject::DelayedTallyReward(double from, double to, double limit, float seconds)
{
    const double end = std::min(to, limit);
    {
        // Lives in its own block, so the sound object is destroyed when counting ends, before the
        // final value is drawn.
        const CountingSound sound;
        for (float gone = 0.0f; gone < seconds; gone += Time::Delta()) {
            ShowPoints(std::lerp(from, end, static_cast<double>(gone / seconds)), limit);
            co_await NextFrame();
        }
    }
    // The loop ends without drawing the exact end value, since `gone` stays below `seconds` inside
    // it. With a duration of 0, the loop is skipped and this is the only drawing.
    ShowPoints(end, limit);
}

// --- Rewards for ranks

namespace {

using enum RwdCondition::eOperator;

// Turns a condition into a caption. `lastLimit` is the limit of the row before, or 0 at the start
// of a scale, and supplies the lower bound that most conditions don't state.
std::string BracketOf(const RwdCondition& asked, int64_t lastLimit)
{
    const auto limit = static_cast<int64_t>(asked.limit);
    if (asked.IsTopPercent()) {
        // A `range` brings its own bounds; other operators start where the previous row ended.
        // After 10, a limit of 25 gives 10 to 25, and with nothing before it, just the top 25.
        const auto from = asked.operation == range ? static_cast<int64_t>(asked.limit_min) : lastLimit;
        const auto to = asked.operation == range ? static_cast<int64_t>(asked.limit_max) : limit;
        return asked.operation == gt ? Texts::Fill("> {0}%", limit)
               : from > 0            ? Texts::Format("k_POP_REWARDS_RANK_TOP_LIMIT", from, to)
                                     : Texts::Format("k_POP_REWARDS_RANK_TOP", to);
    }
    if (asked.operation == gt) return Texts::Format("k_REWARDS_RANK_BEHIND", limit);
    // After ranks up to 5, a limit of 10 gives 6 to 10. The minimum keeps a repeated limit from
    // running backwards: 10 after 10 gives 10, not 11 to 10. If both ends are equal, a single rank
    // is named.
    const int64_t first = asked.operation == equ ? limit : std::min(lastLimit + 1, limit);
    return first == limit ? Texts::Format("k_REWARDS_RANK", limit) : Texts::Format("k_REWARDS_RANKS", first, limit);
}

}

void PanelPopupEventRewardsObject::EnablePlace(int64_t lastLimit, bool isPlayers, double score, const RwdData& reward)
{
    const std::optional<double> missing = reward.MissingScore(score);
    // Must come before the next two steps: it clears `labelRankLocked`, and it creates the item
    // widgets that the loop changes.
    EnableReward(BracketOf(reward.First(), lastLimit), isPlayers, reward.rewards);
    labelRankLocked->SetText(missing ? Texts::Format("k_POP_REWARDS_SCORE_REQ", *missing) : "");
    // shown without a boost, since one that is running now won't count when the event ends
    for (const auto& each : m_rewards) each->objItem->ShowWithoutBonus();
}

void PanelPopupEventRewardsObject::EnableReward(const std::string& caption, bool isPlayers,
                                                const std::vector<RewardItem>& rewards)
{
    objRank->SetActive(true);
    objMilestone->SetActive(false);
    spriteBackground->SetEnabled(isPlayers);
    labelRank->SetText(caption);
    labelRankLocked->SetText("");
    // Rewards for ranks are never marked as claimed here, even in the player's own row; the
    // background marks that one.
    LoadRewards(rewards, false);
}

// Hides the row but leaves its contents. The next `LoadRewards` replaces them and shows the row
// again.
void PanelPopupEventRewardsObject::DisableRewards() { Object().SetActive(false); }
