// What members share about events that their alliance plays in sets: the sets, the nodes of their maps, who plays
// where, and what each set has brought. Members tell which fights they have won. The servers know when each can have
// fought, and work out the rest: nobody can end a set early, change its maps, or write what anybody has earned.
#pragma once

#include "server/clans/SharedTexts.h"

namespace Servers::EventTexts {

/// These functions tell of which kind a text is.
bool IsNode(const TextChange& change);
bool IsMember(const TextChange& change);
bool IsState(const TextChange& change);
bool IsReward(const TextChange& change);
/// Whether the text is about an event that the servers don't know, for which newer games write it.
bool IsOfOther(const TextChange& change);

/// Whether the sets can have gone on as they are told: known ones end when their time is up, and new ones have just
/// begun.
bool CanGoOn(const TextChange& change);
bool MayWriteOther(const TextChange& change);
bool MayDeleteOther(const TextChange& change);

/// These functions return what the text becomes.
std::string NodeAfter(const TextChange& change);
std::string MemberAfter(const TextChange& change);
std::string StateAfter(const TextChange& change);
std::string RewardAfter(const TextChange& change);

/// Whether the player may fight for a node, given by its key: latecomers and members of other groups would only keep
/// others out.
bool MayEnter(const Call& call, const std::string& node);
/// Returns when the player's alliance has begun its first set of an event, before which nobody wins anything there; the
/// highest number if it hasn't. Absent if the event has no sets, or if the servers may have forgotten some.
std::optional<int64_t> FirstSetOf(Documents& documents, const Json& player, const std::string& league);
/// Returns the highest price, by currency, of the set that begins with the sent texts; empty if none does.
std::map<std::string, double> PriceOf(Documents& documents, const Json& kept, const Json& sent);
/// Whether servers that were restored from a copy may have forgotten something that has begun in the last `minutes`,
/// such as a set, and still goes on.
bool MayBeForgotten(Documents& documents, int64_t minutes);
/// Whether an event is of this kind, given by the name in its settings.
bool IsOfKind(Documents& documents, const std::string& league, const char* kind);
/// Returns the numbers with which the texts about an event begin: those of its mode and kind, such as "8~9~".
std::string BeginOf(Documents& documents, const std::string& league);
// seconds by which the clocks of players' devices may differ from that of the servers
inline constexpr int64_t apart = 60;

}
