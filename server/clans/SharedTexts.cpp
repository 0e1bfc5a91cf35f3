#include "server/clans/SharedTexts.h"

#include "backend/ScoreNames.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "player/rewards/AllianceBoostItem.h"
#include "server/boards/Leagues.h"
#include "server/clans/DefenderTexts.h"
#include "server/clans/EventTexts.h"
#include "server/clans/Groups.h"
#include "server/clans/OpponentTexts.h"
#include "server/clans/RewardTexts.h"
#include "server/wars/Sides.h"
#include "social/war/WarPersistentData.h"

#include <algorithm>
#include <iterator>

namespace Servers {

bool TextChange::IsOwnName(const std::string& userName) const
{
    return Contains(Players::UserNamesOf(call.player), userName);
}

bool TextChange::IsByLeader() const { return Groups::May(call.group, call.player, "update_attribs"); }

// --- Who may change a text

static bool Anybody(const TextChange&) { return true; }
static bool Leaders(const TextChange& change) { return change.IsByLeader(); }

// --- What becomes of a text

static std::string AsSent(const TextChange& change) { return change.text; }

static std::string TimeOfBoostAfter(const TextChange&) { return std::to_string(Now()); }

static std::string WarMapAfter(const TextChange& change)
{
    return Wars::ProgressAfter(change.call.documents, change.call.group, change.key, change.text);
}

/// The rating after a war, and the one before, is that which the servers have computed. It changes once for each war.
static std::string WarRatingAfter(const TextChange& change)
{
    WarPersistentData known, told;
    const bool isKnown = known.Load(change.Before());
    if (!told.Load(change.text)) return change.Before();
    const auto hasEnded = [&](const Json& league) {
        const int64_t end = Wars::EndOf(league, "war_end_ts");
        return end > known.Timestamp && end <= Now();
    };
    constexpr int64_t day = 86400; // the list of all wars since an earlier time might be long
    const bool isRecent = isKnown && known.Timestamp > Now() - day;
    if (isRecent && std::ranges::none_of(Leagues::All(change.call.documents, known.Timestamp), hasEnded))
        return change.Before();
    return WarPersistentData{.Timestamp = Now(),
                             .LastCompletedRating = change.call.group["profile_scores"][ScoreNames::warRating].Double(),
                             .RatingBefore = isKnown ? known.LastCompletedRating : told.RatingBefore}
        .Pack();
}

/// Adds the phases of events that a member's game has announced, such as "4~LongNightx7". Games may know events that
/// the servers don't.
static std::string PhasesAfter(const TextChange& change)
{
    constexpr size_t most = 30;
    std::vector<std::string> phases = Text::SplitWithoutEmpty(change.Before(), " ");
    for (const std::string& told : Text::SplitWithoutEmpty(change.text, " ")) {
        change.call.documents.CheckWork();
        const std::vector<std::string> parts = Text::Split(told, "~");
        if (parts.size() != 2 || !Text::ToInt(parts[0]) || Contains(phases, told)) continue;
        const auto when = Leagues::When(change.call.documents, parts[1]);
        if (!when || (when->begins <= Now() + EventTexts::apart && Now() < when->ends)) phases.push_back(told);
    }
    if (phases.size() > most) phases.erase(phases.begin(), phases.end() - static_cast<ptrdiff_t>(most));
    return Text::Join(phases, " ");
}

// --- The table

namespace {

struct Kind
{
    const char* example;                  // a key of this kind
    bool (*is)(const TextChange& change); // null if there is only this key
    bool (*mayWrite)(const TextChange& change);
    bool (*mayDelete)(const TextChange& change); // if it is Anybody, `becomes` decides whether the text is deleted
    std::string (*becomes)(const TextChange& change);
};

// If a request contains several texts, they are worked out in this order, since some depend on others.
constexpr Kind kinds[] = {
    // events in sets: a node of a group's map, a member of the group, all sets, and the reward for one
    {"LongNightx7:2:0:4", EventTexts::IsNode, Anybody, Anybody, EventTexts::NodeAfter},
    {"LongNightx7:2:0:_ann", EventTexts::IsMember, Anybody, Anybody, EventTexts::MemberAfter},
    {"LongNightx7:", EventTexts::IsState, EventTexts::CanGoOn, Leaders, EventTexts::StateAfter},
    {"PERFRWD::LongNightx7^2", EventTexts::IsReward, Anybody, RewardTexts::MayDeleteOfAll, EventTexts::RewardAfter},
    // opponents whom all members wear down together
    {"TheWallx7:", OpponentTexts::Are, Anybody, Leaders, OpponentTexts::After},
    // boosts that run, and when one was started last; rewards for all members; boosts that wait, and other rewards
    {"BoostItems", nullptr, Anybody, Leaders, RewardTexts::RunningBoostsAfter},
    {"BoostItemsTimestamp", nullptr, Anybody, Leaders, TimeOfBoostAfter},
    {"PERFRWD::AllianceSeasonx7_3", RewardTexts::AreMilestones, Anybody, RewardTexts::MayDeleteOfAll,
     RewardTexts::MilestoneAfter},
    {"PERFRWD::7d0c", RewardTexts::Are, RewardTexts::MayWrite, RewardTexts::MayDelete, RewardTexts::After},
    // wars: a member's defenders, the captured nodes, and the alliance's rating
    {"Warx7:_MemInfo-ann", DefenderTexts::Are, DefenderTexts::MayWrite, DefenderTexts::MayDelete, AsSent},
    {"Warx7:_WarMap", [](const TextChange& change) { return Wars::IsProgress(change.key); }, Anybody, Anybody,
     WarMapAfter},
    {"|<WAR>|-Data", nullptr, Anybody, Leaders, WarRatingAfter},
    // which phases of events were announced in the alliance's feed
    {"EventPhases", nullptr, Anybody, Leaders, PhasesAfter},
    // events that only newer games know
    {"Otherx7:", EventTexts::IsOfOther, EventTexts::MayWriteOther, EventTexts::MayDeleteOther, AsSent}};

/// A text of a request. `kind` is null if it is of none, and can only be deleted.
struct Entry
{
    const Kind* kind;
    std::string key, text;
};

}

static const Kind* KindOf(const TextChange& change)
{
    const auto found = std::ranges::find_if(
        kinds, [&](const Kind& kind) { return kind.is ? kind.is(change) : change.key == kind.example; });
    return found == std::end(kinds) ? nullptr : found;
}

static bool MayChange(const TextChange& change, const Kind* kind)
{
    if (!kind) return change.text.empty() && (change.IsOwn() || change.IsByLeader());
    return (change.text.empty() ? kind->mayDelete : kind->mayWrite)(change);
}

Result<Saves::Believed> SharedTexts::After(const Call& call, const Json& kept, const Json& sent)
{
    Saves::Believed after;
    std::vector<Entry> entries;
    for (const Json& entry : sent.AllItems()) {
        call.documents.CheckWork();
        const std::string out = Saves::TakenOut(entry);
        const TextChange change{call, kept, after, out.empty() ? entry["key"].Text() : out, entry["value"].Text()};
        const Kind* kind = KindOf(change);
        const bool isSame = change.text == change.Before();
        if (!isSame && !MayChange(change, kind))
            return Failure{"The member has no right to change \"" + change.key + "\" so."};
        entries.push_back({kind, change.key, change.text});
    }
    std::ranges::stable_sort(entries, {}, &Entry::kind);
    for (const auto& [kind, key, text] : entries) {
        call.documents.CheckWork();
        const bool isWorkedOut = kind && (!text.empty() || kind->mayDelete == Anybody);
        after[key] = isWorkedOut ? kind->becomes({call, kept, after, key, text}) : text;
    }
    return after;
}

}
