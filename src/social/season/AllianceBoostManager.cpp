/*
 * Works out which boosts count for the player's alliance, and starts waiting ones. Nothing is
 * cached but the text of the shared list: Running and GetWaiting derive their results from the
 * alliance's data on each call, and the multiplier follows from the number of running boosts.
 * TryUseBoostItem moves a boost from the rewards to the shared list, then publishes the new
 * multiplier. Whatever changes the boosts ends in OnMultiplierChanged, on which displays can rely
 * to ask again.
 */
#include "social/season/AllianceBoostManager.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanRewardKey.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "game/GameManager.h"
#include "player/rewards/PendingRewards.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/MemberNames.h"

#include <algorithm>
#include <cmath>
#include <map>

using Backend = QV_AsyncMultiplayer;

static constexpr const char *boostsLock = "BoostsUpdate", *boostsTimeKey = "BoostItemsTimestamp";
// the multiplier is stored in the alliance's score "e1", which has this index
static constexpr size_t multiplierSlot = 0;

AllianceBoostManager::AllianceBoostManager()
{
    // The same handler serves reads and updates, whose events have the same form. Data of other
    // alliances is ignored.
    const auto follow = [this](const auto& clan, const auto&, const std::string&) {
        if (clan == AllianceManager::MyClan()) OnSharedBoosts();
    };
    m_listening.Add(Backend::OnGetClanSavedDataSuccessEvent, this, follow);
    m_listening.Add(Backend::OnUpdateClanSavedDataSuccessEvent, this, follow);
    // Changes to the rewards affect the waiting boosts, so they are reported by the same event as
    // changes to the running ones.
    m_listening.Add(QV_ClanPerformanceRewards::OnRefreshRewards, this, [] { OnMultiplierChanged(); });
    m_listening.Add(QV_ClanPerformanceRewards::OnRewardsAdded, this, [](auto&&...) { OnMultiplierChanged(); });
}

AllianceBoostManager* AllianceBoostManager::Instance() { return GameManager::Manager<AllianceBoostManager>(); }

/// Takes over the running boosts when the alliance's data has arrived. Since the alliance can be reached now, it also
/// gets the rewards that had to wait for this.
void AllianceBoostManager::OnSharedBoosts()
{
    const auto clan = AllianceManager::MyClan();
    if (!clan) return;
    // Comes before the comparison below, so rewards are claimed even if the boosts haven't
    // changed.
    PendingRewards::Current().ClaimRewards();
    const std::string now = ClanWrite::TextAt(clan->savedData, AllianceBoostItem::sharedKey);
    // The exchange stores the new text and returns the old one. Data that arrives repeatedly with
    // the same boosts thus raises no event.
    if (now == std::exchange(m_known, now)) return;
    OnMultiplierChanged();
}

// --- Running and waiting boosts

/// Whether the boost's owner is still in the alliance. Otherwise, the boost doesn't count.
static bool IsOfMember(const QV_Clan& clan, const AllianceBoostItem& boost)
{
    return !MemberNames::HasLeft(&clan, boost.m_UserName);
}

static bool RunsFor(const QV_Clan& clan, const AllianceBoostItem& boost)
{
    // All conditions are checked anew on each call, so a boost stops counting as soon as its time
    // is over or its owner leaves, without any write to the shared list.
    return boost.m_eState == AllianceBoostItem::State::ACTIVE && boost.IsPossible() && !boost.IsExpired() &&
           IsOfMember(clan, boost);
}

std::vector<AllianceBoostItem> AllianceBoostManager::Running()
{
    const auto clan = AllianceManager::MyClan();
    if (!clan) return {};
    // Nobody wins more in the time in which a boost can be started. The list comes from other members' games.
    constexpr int mostOfOne = 10;
    std::map<std::string, int> count;
    std::vector<AllianceBoostItem> running = AllianceBoostItem::Of(*clan);
    // The order of the two conditions matters: a boost that doesn't run is dropped before it is
    // counted, so old entries don't use up a member's ten. Of more than ten running ones, the
    // first ten in the list stay.
    std::erase_if(running, [&](const AllianceBoostItem& boost) {
        return !RunsFor(*clan, boost) || ++count[boost.m_UserName] > mostOfOne;
    });
    std::ranges::stable_sort(running, {}, &AllianceBoostItem::TimeRemaining);
    return running;
}

std::vector<AllianceBoostManager::Waiting> AllianceBoostManager::GetWaiting()
{
    const auto clan = AllianceManager::MyClan();
    if (!clan) return {};
    // The whole shared list is taken, not only what runs, so a boost that has ended doesn't appear
    // as waiting again while its entry is there.
    const std::vector<AllianceBoostItem> used = AllianceBoostItem::Of(*clan);
    std::vector<Waiting> waiting;
    for (const QV_ClanReward& reward : clan->rewards.GetRewards(AllianceBoostItem::RewardType())) {
        const AllianceBoostItem boost = AllianceBoostItem::Load(reward.customData);
        // This works because the reward's id is stored as `m_ID` when the boost is started.
        const bool isUsed = std::ranges::find(used, reward.id, &AllianceBoostItem::m_ID) != used.end();
        if (!isUsed && !reward.IsExpired() && IsOfMember(*clan, boost)) waiting.push_back({reward, boost});
    }
    std::ranges::stable_sort(waiting, {}, [](const Waiting& each) { return each.reward.TimeRemaining(); });
    return waiting;
}

double AllianceBoostManager::AllianceMultiplier()
{
    if (!AllianceManager::MyClan()) return 1.0;
    const AllianceEvtScoreConfig& config = GameVariables::Instance().m_AllianceEvtScoreConfig;
    // With a start of 1, an increase of 0.25 and three running boosts, the factor is 1.75.
    const double factor =
        config.AllianceMultiplierStart + config.AllianceMultiplierIncrease * static_cast<double>(Running().size());
    // Rounding to two decimals removes the small errors of the calculation, so that SendMultiplier
    // can compare the factor with the stored one exactly.
    return std::nearbyint(factor * 100.0) / 100.0;
}

bool AllianceBoostManager::IsLimitReached()
{
    return Running().size() >=
           static_cast<size_t>(GameVariables::Instance().m_allianceData.m_AlliancePointMultiplierMaxLimit);
}

bool AllianceBoostManager::MayUse(const AllianceBoostItem& boost)
{
    return AllianceManager::MyClan() &&
           (Backend::IsMatched(boost.m_UserName) || Backend::Instance()->player->LeadsClan());
}

// --- Starting a boost

/// Starts the boost and removes it from the alliance's rewards in a single write, so that it can't be used twice.
void AllianceBoostManager::TryUseBoostItem(const std::string& id, const Answer& answer)
{
    const auto clan = AllianceManager::MyClan();
    // The answer is posted instead of called, which keeps the promise that it never comes before
    // this method has returned.
    if (m_isBusy || !clan || !clan->rewards.GetReward(id)) return MainThread::Post([answer] { answer(false); });
    m_isBusy = true;
    const std::string key = ClanRewardKey::Of(id);
    // Carries the outcome from `merge` to `end`: a successful write alone doesn't tell whether the
    // boost was started.
    const auto runs = std::make_shared<bool>(false);
    // Works only on the texts that it is given, not on the alliance's data in memory, which may be
    // older. It sets `runs` again whenever it gets as far as activating the boost.
    const auto merge = [clan, key, id, runs](const ClanWrite::Texts& saved) -> ClanWrite::Texts {
        const std::string reward = ClanWrite::TextAt(saved, key);
        if (reward.empty()) return {}; // another member has used the boost already
        std::vector<AllianceBoostItem> boosts =
            AllianceBoostItem::LoadList(ClanWrite::TextAt(saved, AllianceBoostItem::sharedKey));
        AllianceBoostItem boost = AllianceBoostItem::Load(QV_ClanReward::Load(reward).customData);
        // Needed by GetWaiting, which recognizes started boosts by this id.
        boost.m_ID = id;
        *runs = IsOfMember(*clan, boost) && boost.Activate();
        // If the owner has left or the boost can't be activated, no texts are returned, so the
        // reward isn't taken away.
        if (!*runs) return {};
        boosts.push_back(boost);
        // The three texts belong together: the longer list, the time of the change, and the empty
        // text that removes the reward.
        return {{AllianceBoostItem::sharedKey, AllianceBoostItem::PackList(boosts)},
                {boostsTimeKey, std::to_string(GameManager::TimeInSeconds())},
                {key, ""}};
    };
    const auto end = [this, runs, id, answer](bool isWritten) {
        // Cleared before the event and the answer, so that either of them may start the next
        // boost.
        m_isBusy = false;
        Reports::Record("MultiplerDebugQVA", {{"boost", id},
                                              {"tag", "BoostsUpdate_AA"},
                                              {"state", *runs ? "ACTIVE" : "INACTIVE"},
                                              {"what", isWritten ? "written" : "lost"}});
        // Comes after the write, since the multiplier is calculated from the alliance's running
        // boosts.
        if (isWritten && *runs) SendMultiplier();
        // Raised even if nothing was started, since IsBusy has changed and a display may have to
        // enable its buttons again.
        OnMultiplierChanged();
        answer(isWritten && *runs);
    };
    // The keys name all texts that `merge` reads or changes; one that is added there must be added
    // here too.
    ClanWrite::Run(boostsLock, {AllianceBoostItem::sharedKey, boostsTimeKey, key}, merge, Bind(this, end));
}

/// Writes the multiplier to the alliance's public scores, for players who aren't members.
void AllianceBoostManager::SendMultiplier()
{
    const auto clan = AllianceManager::MyClan();
    const double factor = AllianceMultiplier();
    // Nothing is sent if the public score has this value already.
    if (!clan || clan->profileScores.e[multiplierSlot] == factor) return;
    Backend::Instance()->clanData.UpdateClanProfileScores({{"e1", Text::Exact(factor)}}, {}, boostsLock);
}
