// Messages from a server for its players, such as news and gifts. The last answer is kept when the game ends.
// PlayerInbox stores what the player has read or collected, and the game's own messages. Main thread only.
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
    std::string rewardData; // says what the game does with the message: see InboxMessage
    std::string rwdUrl;     // the address of the message's picture
    std::string npc_name;   // name of the sender
    std::string npc_icon_url;
    int64_t createdTimeStamp = -1; // when the message is shown first
    // when the message expires; below 0: never, which is only possible for the game's own messages
    int64_t expiredTimeStamp = -1;
    int priority = 0;
    bool isLocal = false;               // whether the message is from the game itself
    std::string uniqueIdForDev;         // identifies one of the game's own messages, so that there is only one of each
    std::map<std::string, Words> words; // title and text in each language; if empty, the original ones are shown

    /// Sets the title and the text in all languages, by calling the function once for each.
    void SetTexts(const std::function<Words()>& write);
    /// Sets the title and the text in the player's language.
    void Translate();

    bool IsExpired() const;
    void Describe(Fields& f);
};

/// Requests the messages in that language, for all players and for the one with that account id, if it isn't empty. The
/// callback is always called. If the request fails, the last answer is kept, unless it was for another player.
void RefreshServerInboxData(std::function<void()> callback, const std::string& language,
                            const std::string& player = {});
/// Returns the messages of the last answer, in the server's order. If it wasn't for this player, there are none: people
/// who share a device never see each other's.
const std::vector<Reward>& GetServerRewards(const std::string& player);
/// Returns the ids of those messages in the last answer that have expired, for whomever it was.
std::vector<int64_t> ExpiredServerRewards();

}
