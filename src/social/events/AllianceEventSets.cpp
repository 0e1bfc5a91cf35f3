// How a set of an alliance's event begins and ends. Both happen once for all members, together with the payment.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanRewardKey.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Rounding.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Time.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "player/profile/PlayerProfileData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"
#include "social/alliance/MemberNames.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/EventSetRewards.h"
#include "social/season/AllianceMilestones.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

static constexpr double pauseAfterFailure = 10.0; // seconds until a failed request is repeated

// --- Starting a set

bool AllianceEventProgressionData::CanActivate()
{
    const auto clan = AllianceManager::MyClan();
    return clan && (clan->membersStartEvents || Backend::Instance()->player->LeadsClan());
}

/// Whether the event lasts long enough for a fight in a new set. Otherwise the alliance would pay for a set that is
/// over at once.
bool AllianceEventProgressionData::HasTimeForFight() const
{
    return EventSetData::Duration(m_event.league->endTimeStamp) >=
           GameVariables::Instance().m_AllianceBGConstants.MaxFightDurationInSeconds;
}

void AllianceEventProgressionData::ActivateNewEventSet(const Answer& answer)
{
    constexpr double longestWait = 10.0;
    const EventSetData& set = ActiveEventSet();
    const bool canBegin = CanActivate() && m_event.Status() == QV_LeagueStatus::Started && HasTimeForFight() &&
                          !set.HasBegun() && !set.m_BattleGroupList.empty() && !m_setLock.IsAsked() &&
                          !m_setLock.IsHeld();
    if (!canBegin) return MainThread::Post([answer] { answer(false); });
    const auto end = [this, answer](bool isDone) {
        m_setLock.Release();
        answer(isDone);
    };
    const auto begin = [this, end](const HeldClanLock::Answer& told) {
        const bool isHeld = told.result == HeldClanLock::Result::Held;
        isHeld ? Refresh(Bind(this, [this, end](bool isThere) { isThere ? PayForSet(end) : end(false); })) : end(false);
    };
    m_setLock = HeldClanLock(KeyOfSet(), GameVariables::Instance().m_AllianceBGConstants.ActivateSetDurationInSeconds,
                             longestWait, Bind(this, begin));
}

/// Starts the set in the same write as its payment, so that neither happens without the other.
void AllianceEventProgressionData::PayForSet(const Answer& answer)
{
    const EventSetData& set = ActiveEventSet();
    if (set.HasBegun() || set.m_BattleGroupList.empty() || !CanActivate() || !HasTimeForFight())
        // another leader has already started the set, the player is no longer a leader, or the event ends soon
        return answer(false);
    std::string once = AllianceManager::MyClan()->id + ":" + KeyOfSet();
    for (const BattleGroupData& group : set.m_BattleGroupList) once += ":" + std::to_string(group.m_mapIndex);
    EventSetData begun = set;
    begun.Scoring.Begin(begun.id > 0 ? &m_EventSetList[m_EventSetList.size() - 2].Scoring : nullptr,
                        AllianceManager::MyClan()->profileScores.Prestige());
    begun.Activate(m_event.league->endTimeStamp);
    const std::string text = PackEventSets(begun);
    const auto end = [this, text, answer](bool isPaid) { isPaid ? WriteSet(text, answer) : answer(false); };
    AllianceManager::Instance()->wallet.AttemptDebit(set.GetCosting(), Bind(this, end), once, {{m_shared.Key(), text}});
}

/// Deletes the members' results in sets that are over.
void AllianceEventProgressionData::ClearFights(const Saved& saved, Saved& changes) const
{
    for (const auto& [event, text] : saved) {
        if (!event.ends_with(":")) continue;
        for (const EventSetData& set : SetsIn(text)) {
            const std::string fights = event + std::to_string(set.id) + ":";
            for (const auto& [key, fight] : saved)
                if (set.m_Status == eEventSetStatus::EXPIRED && key.starts_with(fights)) changes[key] = "";
        }
    }
}

/// Writes the set into the alliance's data, which also tells the other members. If the set had a price, the payment has
/// already written the same text.
void AllianceEventProgressionData::WriteSet(const std::string& text, const Answer& answer)
{
    const auto merge = [this, self = Ref(this), text](const ClanWrite::Texts& saved) {
        ClanWrite::Texts changes;
        const bool isWritten = self.Get() && ClanWrite::TextAt(saved, m_shared.Key()) == text;
        if (!self.Get() || (ActiveEventSet().HasBegun() && !isWritten)) return changes;
        ClearFights(saved, changes);
        changes[m_shared.Key()] = text;
        return changes;
    };
    const auto end = [this, answer](bool isWritten) {
        const EventSetData& set = ActiveEventSet();
        const bool hasBegun = isWritten && set.HasBegun();
        const int minutes = EventSetData::MinutesOf(set.m_EndTimeStamp - set.m_StartTimeStamp);
        if (hasBegun)
            AllianceMessage::PostSet(ActivityType::CLAN_EVENT_START,
                                     {set.id + 1, minutes, static_cast<int>(set.m_BattleGroupList.size())},
                                     m_event.league->id, set.GetCosting());
        answer(hasBegun);
    };
    ClanWrite::Run(m_shared.Key(), {}, merge, Bind(this, end));
}

// --- Ending a set

/// Whether somebody still fights in the set. Players who have left the alliance don't count, since they can't report
/// the end of their fights. `alliance` is null if its members aren't known.
bool AllianceEventProgressionData::IsFought(const EventSetData& set, const QV_Clan* alliance)
{
    const auto isFought = [alliance](const auto& node) {
        const BattleGroupNodeData& data = node.second;
        return data.IsTaken() && !MemberNames::HasLeft(alliance, data.activeUserName);
    };
    return std::ranges::any_of(set.m_BattleGroupList, [&](const BattleGroupData& group) {
        return std::ranges::any_of(group.userBattleGroupScore, isFought);
    });
}

/// Ends the set and returns its reward, which the servers keep until all participants have got it.
QV_ClanReward AllianceEventProgressionData::Close(EventSetData& set) const
{
    constexpr int64_t never = 0;
    QV_ClanReward reward =
        QV_ClanReward::Create(RewardOf(set), EventSetRewards::Of(set, *Episode()), EventSetRewards::type, never);
    set.End();
    return reward;
}

/// Closes a set whose time is up. All members' games try this; the first one that gets the lock does it for all, but
/// not before the last fight of the set is over.
void AllianceEventProgressionData::CloseSet()
{
    const auto isFought = [this] { return IsFought(ActiveEventSet(), AllianceManager::MyClan().get()); };
    if (isFought()) return;
    m_isClosing = true;
    // how much of the set's maps the alliance has taken, in percent; absent unless this game is the one that ends the
    // set, and so announces this
    const auto taken = std::make_shared<std::optional<int>>();
    const auto merge = [this, self = Ref(this), isFought, taken](const ClanWrite::Texts& saved) {
        // The set is up to date here: ClanWrite has just read it.
        if (!self.Get() || !ActiveEventSet().IsExpired() || ActiveEventSet().m_Status == eEventSetStatus::EXPIRED ||
            isFought())
            return ClanWrite::Texts();
        EventSetData ended = ActiveEventSet();
        const QV_ClanReward reward = Close(ended);
        *taken = ended.PercentageTaken();
        ClanWrite::Texts changes{{m_shared.Key(), PackEventSets(ended)}};
        // Only its writer may change a reward. It needn't be right, since each game works out what it pays.
        if (const std::string key = ClanRewardKey::Of(reward.id); !saved.contains(key)) changes[key] = reward.Pack();
        return changes;
    };
    const auto end = [this, taken, set = ActiveEventSet().id](bool isWritten) {
        m_isClosing = false;
        m_nextTry = isWritten ? 0.0 : Time::RealSinceStart() + pauseAfterFailure;
        constexpr float toRead = 4.0f;
        if (!isWritten || !*taken) return;
        const std::string text =
            AllianceMessage::PostSet(ActivityType::CLAN_EVENT_END, {set + 1, **taken, 0}, m_event.league->id);
        // the player gets the same message as the other members
        PanelNotification::AddMessage("", Texts::Get("k_NAV_ALLIANCE"), text, toRead).Opens(eGameMode::ALLIANCE_EVENT);
    };
    ClanWrite::Run(m_shared.Key(), m_shared.Keys(), merge, Bind(this, end));
}

// --- Rewards

std::string AllianceEventProgressionData::KeyOfPaidSet(const std::string& set) const
{
    return m_event.KeyOf("set/" + set);
}
std::string AllianceEventProgressionData::KeyOfFormer(const std::string& alliance) const
{
    return m_event.KeyOf("left/" + alliance);
}

/// Works out a set that another game has closed, by the members' results at its nodes. Returns false if these don't
/// exist any more, since another set has begun. Then only what the other game has written is known.
bool AllianceEventProgressionData::Recount(EventSetData& set, const Saved& saved) const
{
    std::vector<BattleGroupData> groups = set.m_BattleGroupList;
    bool isThere = false;
    for (BattleGroupData& group : groups) {
        group.Status = eBattleGroupStatus::NONE;
        ReceiveGroup(group, saved);
        isThere |= !group.userBattleGroupScore.empty();
    }
    if (!isThere) return false;
    set.m_BattleGroupList = std::move(groups);
    set.Scoring.AddPointsOfNodes(set.m_BattleGroupList);
    return true;
}

/// Sends the player the rewards of finished sets in which they have earned points, once for each set.
void AllianceEventProgressionData::AddExpiredEventSetRewardToInbox(const std::vector<EventSetData>& sets,
                                                                   const std::string& alliance, const Saved& saved)
{
    static constexpr std::pair<const char*, const char*> texts[] = {
        {"k_EVENT_SET_PART_TITLE", "k_EVENT_SET_PART_REWARD"},
        {"k_EVENT_SET_WHOLE_TITLE", "k_EVENT_SET_WHOLE_REWARD"},
        {"k_EVENT_SET_CONQUEROR_TITLE", "k_EVENT_SET_CONQUEROR_REWARD"}};
    using EventSetRewards::itemEnd, EventSetRewards::listEnd;
    RewardLedger& ledger = RewardLedger::Current();
    for (EventSetData set : sets) {
        const auto reward = saved.find(ClanRewardKey::Of(RewardOf(set)));
        // The ledger's key contains the set's start, because servers that were restored may give the same id to a later
        // set. Older versions of the game have noted only the id, so both keys are checked.
        const std::string played = Text::Format("{0}:{1}", alliance, set.m_StartTimeStamp), key = KeyOfPaidSet(played);
        const bool wasPaid =
            ledger.IsPaid(key) || ledger.IsPaid(KeyOfPaidSet(Text::Format("{0}:{1}", alliance, set.id)));
        // The reward's text comes together with the set's end. If it is missing once everything has been read, somebody
        // else's game has left it out.
        const bool isRead = reward != saved.end() || m_shared.IsKnown();
        if (set.m_Status != eEventSetStatus::EXPIRED || !isRead || wasPaid) continue;
        const bool isKnown = Recount(set, saved);
        if (set.Scoring.PointsOf(Backend::userName) <= 0.0) continue;
        ledger.MarkAsPaid(key);
        const std::vector<std::string> told =
            Text::Split(reward == saved.end() ? "" : QV_ClanReward::Load(reward->second).customData, listEnd);
        const bool isConquered = !isKnown && told.size() > 2 && !told[2].empty();
        const std::vector<std::string> lists = Text::Split(EventSetRewards::Of(set, *Episode(), isConquered), listEnd);
        const auto isWhole = [](const BattleGroupData& group) {
            return group.PercentageCompletion >= EventSetRewards::whole;
        };
        if (auto* profile = GameManager::Manager<PlayerProfileData>())
            profile->AllianceBGEventsComplete += std::ranges::any_of(set.m_BattleGroupList, isWhole);
        for (size_t i = 0; i < std::min(lists.size(), std::size(texts)); ++i) {
            std::vector<RewardItem> items;
            for (const std::string& item : Text::SplitWithoutEmpty(lists[i], itemEnd)) items.emplace_back(item);
            const auto& [title, info] = texts[i];
            const auto write = [&, title, info] {
                m_event.league->Translate();
                return Inbox::Words{Texts::Format(title, set.id + 1),
                                    Texts::Format(info, m_event.league->name, set.PercentageTaken())};
            };
            const std::string message = Text::Format("{0}:{1}:{2}", m_event.league->id, played, i);
            ledger.PayOnce(Text::Format("{0}/{1}", key, i), items,
                           {message, write, AllianceMilestones::ClaimableUntil(m_event)});
        }
    }
}

/// Asks alliances that the player has left, or that no longer exist, for rewards that weren't paid yet. Once all sets
/// that were over at that time are paid, the alliance isn't asked again.
void AllianceEventProgressionData::AskFormerAlliances()
{
    constexpr double pause = 300.0;
    const double now = Time::RealSinceStart();
    const auto clan = AllianceManager::MyClan();
    RewardLedger& ledger = RewardLedger::Current();
    // the player has returned to this alliance, which may therefore owe them rewards again
    if (clan) ledger.Forget(KeyOfFormer(clan->id));
    if (now < m_nextAsk || !Backend::IsNetworkAvailable()) return;
    const auto isOpen = [&](const std::string& id) {
        return !id.empty() && !(clan && clan->id == id) && !ledger.IsPaid(KeyOfFormer(id));
    };
    // the player has left this alliance while the game didn't run
    if (isOpen(m_event.clanId)) m_formerAlliances.insert(m_event.clanId);
    for (const std::string& id : m_formerAlliances) {
        if (!isOpen(id)) continue;
        m_nextAsk = now + pause;
        AskFormerAlliance(id);
    }
}

void AllianceEventProgressionData::AskFormerAlliance(const std::string& id)
{
    const auto former = std::make_shared<QV_Clan>();
    former->id = id;
    std::vector<std::string> keys = m_shared.Keys();
    keys.emplace_back(ClanRewardKey::left);
    const auto take = [this, id = id](const auto&, const Saved& saved) { PayForFormer(id, saved); };
    Backend::Instance()->clanData.GetClanSavedData(
        former, keys, ReplyTag("SETS").When(Backend::OnGetClanSavedDataSuccessEvent, Bind(this, take)));
}

void AllianceEventProgressionData::PayForFormer(const std::string& alliance, const Saved& saved)
{
    const int64_t left = Text::ToInt64(ClanWrite::TextAt(saved, ClanRewardKey::left)).value_or(0);
    std::vector<EventSetData> sets = SetsIn(ClanWrite::TextAt(saved, m_shared.Key()));
    std::erase_if(sets, [left](const EventSetData& set) { return set.m_EndTimeStamp > left; });
    Saved known = saved;
    for (EventSetData& set : sets) {
        if (set.m_Status == eEventSetStatus::EXPIRED) {
            (void)known[ClanRewardKey::Of(RewardOf(set))]; // pays the set even if its reward was left out
            continue;
        }
        // This game closes the set itself, since the alliance may have no members left.
        for (BattleGroupData& group : set.m_BattleGroupList) ReceiveGroup(group, saved);
        set.Scoring.AddPointsOfNodes(set.m_BattleGroupList);
        if (IsFought(set, nullptr)) return;
        const QV_ClanReward reward = Close(set);
        known[ClanRewardKey::Of(reward.id)] = reward.Pack();
    }
    AddExpiredEventSetRewardToInbox(sets, alliance, known);
    RewardLedger::Current().MarkAsPaid(KeyOfFormer(alliance));
}

std::string AllianceEventProgressionData::RewardOf(const EventSetData& set) const
{
    return Text::Format("{0}^{1}", m_event.league->id, set.id);
}
