// The texts that the members of an alliance share, such as the state of an event, or their defenders in a war. One
// table lists all kinds of them: how their keys look, who may write and delete them, and what becomes of a text that a
// member's game sends. Games tell what their own players have done. What follows from that is worked out here.
#pragma once

#include "server/accounts/Saves.h"

namespace Servers {

/// What a member's game wants to do with one text.
struct TextChange
{
    const Call& call;
    const Json& kept;            // all texts of the alliance, as they are stored
    const Saves::Believed& next; // what other texts of the same request become, as far as it is known yet
    std::string key, text;       // an empty text deletes the key

    const std::string& Before() const { return kept[key]["value"].Text(); }
    /// Returns what another text is after the request.
    const std::string& Next(const std::string& other) const
    {
        const auto found = next.find(other);
        return found == next.end() ? kept[other]["value"].Text() : found->second;
    }
    bool IsOwnName(const std::string& userName) const;
    /// Whether the member has written the stored text.
    bool IsOwn() const { return kept[key]["by"].Text() == IdOf(call.player); }
    bool IsByLeader() const;
};

namespace SharedTexts {

/// Returns what the texts in a request become, by key; an empty text is deleted. Where the servers or other members
/// know more than the sender, that differs from what was sent. Such texts aren't refused, since honest games send them,
/// too, if they haven't heard of the latest changes. Fails if the member has no right to a change, or if it would begin
/// or end something that can't begin or end now.
Result<Saves::Believed> After(const Call& call, const Json& kept, const Json& sent);

}

}
