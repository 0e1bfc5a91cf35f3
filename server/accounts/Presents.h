// The messages that the operator has written for players' inboxes: files in the folder "inbox", each for everybody or
// for a single player. A game's question takes as long with thousands of them as with one.
#pragma once

#include "server/accounts/Players.h"
#include "server/data/WrittenFiles.h"

#include <set>

namespace Servers {

class Presents
{
public:
    /// `serversFolder` is the folder with the servers' data; empty: there are no messages.
    explicit Presents(const std::string& serversFolder)
        : m_serversFolder(serversFolder), m_folder(serversFolder.empty() ? "" : serversFolder + "/inbox")
    {}

    /// Reads all files and tells their authors of slips. Called when the servers start, so that no player has to wait
    /// for that, and every hour. Also notes the player for whom each file is: whoever is called so later doesn't get
    /// it.
    void ReadAll(Documents& documents);
    /// Returns the messages for these players, in the order of the files' names.
    Json For(Documents& documents, const std::vector<std::string>& players);

    /// Time in milliseconds for messages that never expire: the year 9999.
    static constexpr int64_t never = 253'370'764'800'000;

private:
    void LookForChanges(Documents& documents);
    void Forget(const std::string& name);
    /// Looks up the receiver of one of the files that have changed, and tells its author if nobody has that name.
    void CheckOne(Documents& documents);
    void NoteReceivers(Documents& documents);
    /// Whether the file, whose receiver is called like this player, is for them.
    bool IsFor(Documents& documents, const std::string& name, const std::string& player);
    /// Tells a file's author why no player gets the message.
    void TellOfNobody(const std::string& name, const std::string& reason) const;
    /// Returns the message as games read it.
    Json Told(const WrittenFile& file) const;

    std::string m_serversFolder;
    WrittenFolder m_folder;
    std::map<std::string, std::string> m_receivers;     // whom each file is for, in small letters; empty: for everybody
    std::map<std::string, std::set<std::string>> m_for; // the same the other way round: the files for each receiver
    std::set<std::string> m_unchecked;                  // files whose receiver wasn't looked up yet
    std::set<std::string> m_unnoted;                    // files whose receiver isn't noted in the documents yet
};

}
