// What a server has for its players: news, gifts and the like. The last answer lasts over restarts. How far the player
// has come with it, and what the game itself tells him, belongs to PlayerInbox. Main thread only.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

class Fields;

namespace Inbox {

struct Words
{
    std::string title, text;
    void Describe(Fields& f);
};

/// One message, with or without a reward. Times are in milliseconds since 1970.
struct Reward
{
    int64_t rewardId = 0;
    std::string rewardName;
    std::string description;
    std::string rewardData; // what the game makes of it: see InboxMessage
    std::string rwdUrl;     // of its picture
    std::string npc_name;   // who sent it
    std::string npc_icon_url;
    int64_t createdTimeStamp = -1; // from when it is shown
    int64_t expiredTimeStamp = -1; // below 0, one of the game's own doesn't expire
    int priority = 0;
    bool isLocal = false;       // from the game itself
    std::string uniqueIdForDev; // by which the game finds it again; there is one of each
    std::map<std::string, Words> words; // by language; where there are none, it stays as it was written

    /// Title and text, which are asked for in each language.
    void Say(const std::function<Words()>& write);
    /// Into the player's language.
    void Translate();

    bool IsExpired() const;
    void Describe(Fields& f);
};

/// Asks for what there is in that language for whoever plays, by the id of his account; empty: for everybody. The
/// callback comes in any case: without an answer the last one counts, unless that was somebody else's.
void RefreshServerInboxData(std::function<void()> callback, const std::string& language,
                            const std::string& player = {});
/// As they were answered last, in the order that the server wants.
const std::vector<Reward>& GetServerRewards();

}
