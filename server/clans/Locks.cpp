// Locks of a clan, which let only one member at a time do something, such as fighting at a node of a map.
#include "backend/clans/ClanLockKey.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/clans/EventTexts.h"
#include "server/clans/Groups.h"
#include "server/clans/NodeFights.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>

namespace Servers {

namespace {

// seconds for which a member holds a lock: if the request doesn't say how long, and at most; the game asks for up to
// ten minutes
constexpr int64_t usual = 60, longest = 15 * 60;

/// Members who wait for locks that others hold. This isn't stored, since it only matters for minutes.
class Waiting
{
public:
    /// Notes that a player asks for a lock that a member at the address `holder` has. Returns whether the player gets
    /// it: nobody waits for a lock for longer than they want to hold it themselves, `wanted` seconds. The wait begins
    /// anew for each address that takes the lock meanwhile, so that the next member can finish a fight, but only once:
    /// who gives the lock back and takes it again has held it all the time. In a large alliance, many could still pass
    /// it on to each other, so a player who asks every minute for `longest` seconds gets it, too.
    bool Ask(const std::string& player, const std::string& lock, double holder, int64_t wanted)
    {
        constexpr int64_t often = 60;
        const int64_t now = Now();
        std::erase_if(m_all, [now](const auto& each) {
            const Wait& wait = each.second;
            // the player has stopped asking for the lock, or the clock was put back
            return wait.askedAt + 2 * wait.wanted < now || wait.askedAt > now;
        });
        const auto isTheirs = [&](const auto& each) { return each.first.first == player; };
        const bool isKnown = m_all.contains({player, lock});
        if (!isKnown && std::ranges::count_if(m_all, isTheirs) >= Limits::locksOfOne) return false;
        Wait& wait = m_all[{player, lock}];
        if (wait.holders.insert(holder).second) wait.since = now;
        if (wait.askedAt + often < now) wait.asksSince = now;
        wait.askedAt = now;
        wait.wanted = wanted;
        return wait.since + wanted <= now || wait.asksSince + longest <= now;
    }
    void End(const std::string& player, const std::string& lock) { m_all.erase({player, lock}); }

private:
    struct Wait
    {
        std::set<double> holders; // addresses that have held the lock since the player began to wait
        int64_t since = 0;        // when the player was first refused this lock while the last of these held it
        int64_t asksSince = 0;    // since when the player has asked for it every minute, whoever held it
        int64_t askedAt = 0, wanted = 0;
    };
    std::map<std::pair<std::string, std::string>, Wait> m_all; // by player and lock
};

}

/// Returns the war or event in which a member fights with this lock: "Warx17" for "Warx17:_FightAccess:3" and, for a
/// node of an event, "LongNightx7" for "LongNightx7:2:0:4". Empty for other locks.
static std::string BattleOf(const std::string& key)
{
    constexpr size_t ofWar = 3, ofEvent = 4;
    const std::vector<std::string> parts = Text::Split(key, ":");
    const bool isFight = (parts.size() == ofWar && parts[1] == std::string("_") + ClanLockKey::warFight) ||
                         (parts.size() == ofEvent && Text::ToInt(parts.back()));
    return isFight ? parts.front() : std::string();
}

/// Whether a member needs this lock to fight for a node of an event's map.
static bool IsOfEventsNode(const std::string& key)
{
    return !BattleOf(key).empty() && !Text::Contains(key, ClanLockKey::warFight);
}

/// Releases the member's locks of other nodes in the same war or event, so that nobody can close the whole map to the
/// others. In an event, the last one stays, since the member's game may still write the fight's result.
static void LeaveOtherNodes(Json& locks, const Json& player, const std::string& key)
{
    std::vector<std::pair<int64_t, std::string>> held; // the locks with their times, the last one first
    for (const auto& [name, lock] : locks.AllMembers())
        if (lock["by"].Text() == IdOf(player) && !BattleOf(key).empty() && BattleOf(name) == BattleOf(key))
            held.emplace_back(lock["start"].Int64(), name);
    std::ranges::sort(held, std::greater());
    if (!held.empty() && IsOfEventsNode(key)) held.erase(held.begin());
    for (const auto& [start, name] : held) locks.Remove(name);
}

/// Whether the lock is reserved for another player's fights. If somebody else took it, that player couldn't fight at
/// all.
static bool IsOfOther(const Json& player, const std::string& key)
{
    const std::string_view prefix = ClanLockKey::ownFights;
    const std::vector<std::string> names = Players::UserNamesOf(player);
    return key.starts_with(prefix) && std::ranges::count(names, key.substr(prefix.size())) == 0;
}

/// Takes a lock for the player. If another member holds it, the answer tells who, and for how long. If the player holds
/// it already, it still ends at the same time as before. An empty key means the lock of the whole group. Leaders can
/// take the lock for changes of membership away from other members, so that nobody can keep them from removing members.
static Json Lock(Call& call, const std::string& key, Waiting& waiting)
{
    const auto refuse = [&](const char* why, Json extra) {
        return key.empty() ? Refuse(-130011, "E_GROUP_LOCK_FAILED", why, std::move(extra))
                           : Refuse(-140011, "E_GROUP_STATE_LOCK_FAILED", why, std::move(extra));
    };
    constexpr size_t most = 500;
    if (IsOfOther(call.player, key)) return Groups::Denied("That lock is another player's.");
    if (!EventTexts::MayEnter(call, key)) return Groups::Denied("Others play there.");
    const int64_t now = Now();
    Json& locks = Member(ToChange(call.documents, call.group), "locks");
    RemoveIf(locks, [now](const auto&, const Json& lock) {
        // a lock doesn't count if it is over, or if it begins in the future, since it was taken before the clock was
        // put back
        return lock["end"].Int64() <= now || lock["start"].Int64() > now;
    });
    const auto timesOf = [now](const Json& lock) {
        const int64_t start = lock["start"].Int64(), end = lock["end"].Int64();
        Json times = Json::Members{{"current_time", now}, {"start_time", start}, {"end_time", end}};
        times.Set("remaining_time", end - now);
        times.Set("timeout", end - start);
        return times;
    };
    const int64_t asked = call.Number("timeout"), lasts = asked > 0 ? std::min(asked, longest) : usual;
    const std::string self = IdOf(call.player), whole = IdOf(call.group) + key;
    const auto noteFight = [&](bool isNew) {
        Json& members = Member(ToChange(call.documents, call.group), "members");
        if (IsOfEventsNode(key)) NodeFights::Begin(Member(members, self), key, isNew);
    };
    Json held = locks[key];
    if (held["by"].Text() == self) {
        noteFight(false);
        return Reply({{"new_lock", false}, {"lock_time", timesOf(held)}});
    }
    const Json* holder = held.IsNull() ? nullptr : Players::Read(call.documents, held["by"].Text());
    const auto removes = [&](const Json& who) { return Groups::May(call.group, who, "kick"); };
    if (key == ClanLockKey::membership && holder && removes(call.player) && !removes(*holder)) held = Json();
    const auto homeOf = [&](const Json& lock) { return Players::ShareOf(call.documents, lock["by"].Text()).home; };
    if (!held.IsNull() && !waiting.Ask(self, whole, homeOf(held), std::max(lasts, usual))) {
        Json extra = Json::Members{{"key", key}, {"lock_time", timesOf(held)}};
        if (holder) extra.Set("cur_owner", Players::Shown(*holder)["attribs"]);
        return refuse("Somebody else has it.", std::move(extra));
    }
    const auto isOwn = [&](const Json::Member& lock) { return lock.second["by"].Text() == self; };
    if (std::ranges::count_if(locks.AllMembers(), isOwn) >= Limits::locksOfOne || key.size() > Limits::saveKey)
        return refuse("There are too many.", {});
    LeaveOtherNodes(locks, call.player, key);
    if (!locks.Has(key)) Players::MakeRoomIn(call.documents, locks, most);
    waiting.End(self, whole);
    noteFight(true);
    const Json lock = Json::Members{{"by", self}, {"start", now}, {"end", now + lasts}};
    locks.Set(key, lock);
    return Reply({{"new_lock", true}, {"lock_time", timesOf(lock)}});
}

static Json Unlock(Call& call, const std::string& key)
{
    const Json held = call.group["locks"][key];
    constexpr const char* name = "E_GROUP_STATE_UNLOCK_FAILED";
    if (held["end"].Int64() <= Now()) return Refuse(-140012, name, "Lock already removed");
    if (held["by"].Text() != IdOf(call.player)) return Refuse(-140012, name, "Somebody else has it.");
    Member(ToChange(call.documents, call.group), "locks").Remove(key);
    return Json::Object();
}

void ServeLocks(Operations& on)
{
    const std::string shared = "POST storage/groups/clan/*";
    const auto lock = [waiting = std::make_shared<Waiting>()](Call& call, const std::string& key) {
        return Lock(call, key, *waiting);
    };
    const Field key = Line("key"), timeout = Number("timeout", 0, Call::mostNumber);
    on.ForMember({shared + "/lock", key, timeout}, "", [=](Call& call) { return lock(call, call["key"]); });
    on.ForMember({shared + "/unlock", key}, "", [](Call& call) { return Unlock(call, call["key"]); });
    if (!on.IsForDevelopment()) return;
    // At rest: a lock of everything that a clan has.
    const std::string whole = "GET groups/clan/*/user/*/*";
    on.ForMember({whole + "/lock", timeout}, "", [=](Call& call) { return lock(call, ""); });
    on.ForMember(whole + "/unlock", "", [](Call& call) { return Unlock(call, ""); });
}

}
