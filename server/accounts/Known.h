// What the servers know of a player, in documents of every kind: for players who ask for it, and for those who want to
// be forgotten. Known.cpp lists all kinds of documents, and whom each is about; documents of other kinds can't be made.
#pragma once

#include "server/Call.h"

#include <set>

namespace Servers {

class Known
{
public:
    Known(Documents& documents, const Json& player);

    /// The texts by which documents name the player: ids, devices, accounts and names. Documents without any of them
    /// say nothing about the player. Others may contain one by chance, such as "|12|" for a player called "12".
    std::vector<std::string> Marks() const;
    /// Returns what the document says about the player; null if that is nothing.
    Json ToldBy(const std::string& kind, const std::string& id, const Json& document) const;
    /// Removes what the document says about the player. Presents that the player has sent stay until they are
    /// collected.
    void RemoveFrom(Documents& documents, const std::string& kind, const std::string& id) const;

    /// Returns all kinds of documents that the servers store.
    static std::set<std::string> Kinds();

private:
    /// Takes the player's entries out of a document, and returns them.
    Json TakeOut(const std::string& kind, Json& document) const;
    bool IsWhollyAbout(const std::string& kind, const std::string& id, const Json& document) const;
    bool IsNamedIn(const std::string& text) const;
    /// Whether an entry with this key is the player's: a chat line in another player's save, or a note in an alliance's
    /// attributes.
    bool IsKeyOf(const std::string& key) const;

    std::string m_id;
    std::vector<std::string> m_marks; // those that only stand where the player is meant
    std::vector<std::string> m_names; // present and former user names
};

}
