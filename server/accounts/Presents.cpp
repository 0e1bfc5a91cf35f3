/*
 * Keeps an index of the message files in the inbox folder and answers which messages given players
 * get. Changed files are first dropped from the index, then checked, and entered again under their
 * receiver's name in small letters, with an empty name standing for everybody. Both ways in, the
 * full reading and a game's question, begin with this update, and the lookups after it rely on
 * each indexed name still having a file. Receivers are looked up separately: all at once in the
 * full reading, one per question otherwise. Noted hashes then bind a file to one player, even if
 * the name changes hands.
 */
#include "server/accounts/Presents.h"

#include "engine/data/Text.h"
#include "player/inbox/InboxMessage.h"

#include <algorithm>

namespace Servers {

static constexpr const char *receiver = "for", *picture = "rwd_img_url";

/// Returns what is wrong with a message; empty if it is valid. Its rewards are read as games read them, so that no
/// player gets an empty gift.
static std::string ProblemOf(const Json& message)
{
    if (message["rwd_name"].Text().empty()) return "has no \"rwd_name\"";
    // A time that is missing or zero passes; only a positive one in the wrong unit is refused.
    for (const char* time : {"create_ts", "expire_ts"})
        if (const int64_t when = message[time].Int64(); when > 0 && !IsInMilliseconds(when))
            return Text::Format("has \"{0}\" in seconds, in place of milliseconds", time);
    const std::vector<std::string> fields = Text::Split(message["rwd_data"].Text(), ",");
    constexpr size_t goods = 4;
    if (fields.size() <= goods) return "has no \"rwd_data\" that games can read";
    // The goods are the fifth field: "YES,a,b,c,X~Y" is checked as X and Y, whereas "YES,a,b,c"
    // has only four fields and was refused above. Goods are looked up only if the first field is
    // "YES".
    for (const std::string& each : Text::SplitWithoutEmpty(fields[goods], "~"))
        if (fields[0] == "YES" && !each.starts_with("INBOX_PROGRESSION;") && !InboxMessage::ReadItem(each))
            return "gives what there isn't, \"" + each + "\"";
    return {};
}

// The entry in m_receivers is the only way back to the file's set in m_for, so it goes last. A set
// left empty goes too.
void Presents::Forget(const std::string& name)
{
    m_unchecked.erase(name);
    m_unnoted.erase(name);
    const auto known = m_receivers.find(name);
    if (known == m_receivers.end()) return;
    if (std::set<std::string>& files = m_for[known->second]; files.erase(name) > 0 && files.empty())
        m_for.erase(known->second);
    m_receivers.erase(known);
}

void Presents::LookForChanges(Documents& documents)
{
    const Documents::ForAll all(documents);
    for (const std::string& name : m_folder.Changes()) {
        // Comes before the search for the file, so that a deleted file leaves nothing behind and a
        // changed receiver doesn't keep the old entry.
        Forget(name);
        const WrittenFile* file = m_folder.Find(name);
        if (!file) continue;
        const std::string path = m_serversFolder + "/inbox/" + name;
        if (const std::string problem = ProblemOf(file->content); !problem.empty()) {
            TellAuthor(path, problem + ", and reaches nobody");
            continue;
        }
        const std::string problem = ProblemOfPicture(m_serversFolder, file->content[picture].Text());
        // Unlike the problems above, a bad picture is only reported: the message is still
        // delivered.
        if (!problem.empty()) TellAuthor(path, problem);
        const std::string who = m_receivers[name] = Text::ToLower(file->content[receiver].Text());
        m_for[who].insert(name);
        if (who.empty()) continue;
        m_unchecked.insert(name);
        m_unnoted.insert(name);
    }
}

void Presents::TellOfNobody(const std::string& name, const std::string& reason) const
{
    TellAuthor(m_serversFolder + "/inbox/" + name, "reaches nobody: " + reason);
}

void Presents::CheckOne(Documents& documents)
{
    if (m_unchecked.empty()) return;
    const auto next = m_unchecked.begin();
    const Result<std::string> player = Players::Called(documents, m_folder.Find(*next)->content[receiver].Text());
    if (!player) TellOfNobody(*next, player.Error());
    // Removed whatever the result, so an unknown receiver is reported here once per change of the
    // file.
    m_unchecked.erase(next);
}

void Presents::ReadAll(Documents& documents)
{
    LookForChanges(documents);
    while (!m_unchecked.empty()) CheckOne(documents);
    NoteReceivers(documents);
}

// The document has hashes of the name in the file, and of the player's id.
static constexpr const char* receiverKind = "receiver";

void Presents::NoteReceivers(Documents& documents)
{
    // Files whose receiver isn't found stay in the set and are tried again at the next full
    // reading.
    std::erase_if(m_unnoted, [&](const std::string& name) {
        const std::string called = Hidden(m_receivers[name]);
        // An existing note for the same name is kept, so its player stays the receiver. If the
        // file now names somebody else, the hashes differ and a new note is made.
        if (const Json* noted = documents.Find(receiverKind, name); noted && (*noted)["called"].Text() == called)
            return true;
        const Result<std::string> player = Players::Called(documents, m_receivers[name]);
        if (player) documents.Make(receiverKind, name) = Json::Members{{"called", called}, {"player", Hidden(*player)}};
        return static_cast<bool>(player);
    });
}

bool Presents::IsFor(Documents& documents, const std::string& name, const std::string& player)
{
    const std::string& called = m_receivers[name];
    // A matching note decides alone. If "ann" was noted for player 1 and player 2 takes that name
    // later, player 2's id has another hash and the answer is no.
    if (const Json* noted = documents.Find(receiverKind, name); noted && (*noted)["called"].Text() == Hidden(called))
        return (*noted)["player"].Text() == Hidden(player);
    const Result<std::string> who = Players::Called(documents, called);
    // a name that several players have reaches none of them, perhaps since somebody has only just taken it
    if (!who) TellOfNobody(name, who.Error());
    return who && *who == player;
}

Json Presents::Told(const WrittenFile& file) const
{
    Json message = file.content;
    // Defaults for what the author left out. The file's time is capped at the present, so a file
    // dated in the future doesn't give a message created later than now.
    const std::pair<const char*, int64_t> usual[] = {
        {"rwd_id", file.Id(6)}, {"create_ts", std::min(file.time, Now() * 1000)}, {"expire_ts", never}};
    for (const auto& [key, value] : usual)
        if (!message.Has(key)) message.Set(key, value);
    message.Set(picture, AddressOfPicture(m_serversFolder, message[picture].Text()));
    message.Remove(receiver);
    return message;
}

Json Presents::For(Documents& documents, const std::vector<std::string>& players)
{
    LookForChanges(documents);
    CheckOne(documents); // the next requests check the others, so that none takes long
    // A copy, since the players' own files are added to it. Being a set, it holds a file once even
    // if several names lead to it.
    std::set<std::string> files = m_for.contains("") ? m_for.at("") : std::set<std::string>();
    for (const std::string& id : players) {
        const Json& player = *Players::Read(documents, id);
        std::vector<std::string> names = Players::UserNamesOf(player);
        names.insert(names.end(), {player["attribs"]["name"].Text(), id});
        for (const std::string& name : names) {
            // An empty name must not be looked up: that key holds the messages for everybody.
            const auto own = name.empty() ? m_for.end() : m_for.find(Text::ToLower(name));
            if (own == m_for.end()) continue;
            for (const std::string& file : own->second)
                if (IsFor(documents, file, id)) files.insert(file);
        }
    }
    Json messages = Json::List();
    for (const std::string& name : files) messages.Add(Told(*m_folder.Find(name)));
    return messages;
}

}
