#include "server/accounts/Known.h"

#include "backend/clans/ClanRewardKey.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "server/accounts/Owners.h"
#include "server/accounts/Players.h"
#include "server/accounts/Saves.h"
#include "server/clans/Groups.h"

#include <algorithm>

namespace Servers {

namespace {

/// Whom the documents of a kind are about.
enum class About
{
    Nobody,
    Owner,   // the player whose id the document's id begins with or contains
    Named,   // the player who is named anywhere in the document, which is about nobody else
    Authors, // each entry is about the player whom its key names, or who has written it
    Others   // each entry is about all players who are named in it
};

struct Kind
{
    std::string_view name;
    About about;
    // where a document has its entries: names of members, one inside of the other. "*" stands for all members, and an
    // empty text for the document itself.
    std::vector<std::string> places = {};
};

/// All kinds of documents. The parts of a player that are stored apart have the player's id, so they are about the
/// player whatever stands here; the places are for what they tell of others.
const std::vector<Kind>& AllKinds()
{
    static const auto& kinds = *new std::vector<Kind>{
        {"player", About::Authors, {"friends", "friend_requests", "clan_invites"}},
        {"states", About::Authors, {"*"}}, // saves with chat lines that others have left, and what alliances share
        {"history", About::Others, {""}},
        {"trail", About::Others, {""}},
        {"messages", About::Others, {""}},
        {"long message", About::Owner}, // belongs to an entry of "messages"
        {"gift_requests", About::Authors, {""}},
        {"letters", About::Owner},
        {"letter", About::Owner},
        {"inbox", About::Owner},
        {"sponsors", About::Owner},
        {"standings", About::Owner},
        {"late scores", About::Owner},
        {"claim", About::Owner},
        {"code", About::Authors, {""}},
        {"challenge", About::Named},
        {"invite", About::Named},
        {"done", About::Named},
        {"former name", About::Nobody}, // only that nobody may have it
        {"receiver", About::Nobody},    // only hashes
        // signing in
        {"password", About::Owner},
        {"token", About::Named},
        {"sign-in", About::Named},
        {"proof", About::Named},
        // talk
        {"chat password", About::Named},
        {"talk", About::Authors, {""}},
        {"told", About::Authors, {"lines"}},
        {"ticker", About::Authors, {""}},
        // alliances and events
        {"clan", About::Authors, {"members", "requests", "locks", "attributes"}},
        {"left by clan", About::Authors, {"members", "events"}},
        {"activities", About::Authors, {""}},
        {"league group", About::Authors, {"members"}},
        {"wins seen", About::Authors, {"wins"}},
        {"war", About::Authors, {"late", "clans/*/fighters"}},
        {"war side", About::Authors, {"late", "fighters", "begun", "beaten", "wishes"}},
        {"shared", About::Authors, {"*/left since"}}, // the leagues
        {"item", About::Nobody}};
    return kinds;
}

const Kind& KindNamed(const std::string& name)
{
    static const Kind unknown{"", About::Named};
    const auto found = std::ranges::find(AllKinds(), name, &Kind::name);
    return found == AllKinds().end() ? unknown : *found;
}

/// Calls `use` for each list or object at this place of a document.
void EachAt(Json& document, const std::string& place, const std::function<void(Json& entries)>& use)
{
    if (place.empty()) return use(document);
    const size_t end = std::min(place.find('/'), place.size());
    const std::string name = place.substr(0, end), rest = place.substr(std::min(end + 1, place.size()));
    const Json::Members members = document.AllMembers();
    for (const auto& [member, value] : members)
        if (name == "*" || name == member) EachAt(Member(document, member), rest, use);
}

/// Whether a text that an alliance's members share belongs to all of them, and ends with an event. Boosts and the like
/// belong to who has won them; only the rewards of events have ids like "LongNightx7^2" and "AllianceSeasonx7_3".
bool IsOfAll(const std::string& key)
{
    constexpr std::string_view reward = ClanRewardKey::prefix;
    return key.starts_with(reward) ? key.find_first_of("^_", reward.size()) != std::string::npos
                                   : Groups::IsOfEvents(key);
}

/// Returns the texts of an entry that tell whose it is: an object's own texts without what was said or saved.
std::string SignatureOf(const Json& entry)
{
    std::string signature = entry.Text();
    for (const auto& [name, value] : entry.AllMembers())
        if (name != "value" && name != "text") signature += value.Text() + "\n";
    return signature;
}

}

Known::Known(Documents& documents, const Json& player) : m_id(IdOf(player))
{
    constexpr size_t shortest = 12; // a shorter text may stand in other players' documents by chance
    m_marks = {m_id};
    // Sisters may have signed in with the same account, or share a device. What names these is about both.
    const std::vector<std::string> claims = Owners::ClaimsTo(documents, player);
    if (!claims.empty() && Owners::BelongsTo(documents, claims.front(), player)) m_marks.push_back(claims.front());
    const auto add = [&](const std::string& device) {
        std::vector<std::string> ids = documents.IdsWhere("player", {{"device", "=", device}}, 2);
        std::erase(ids, m_id);
        if (ids.empty()) m_marks.push_back(device);
    };
    for (const std::string& device : Owners::OwnDevicesOf(documents, player)) add(device);
    std::erase_if(m_marks, [](const std::string& mark) { return mark.size() < shortest; });
    m_names = Players::UserNamesOf(player);
    std::erase(m_names, "");
    for (const std::string& name : m_names)
        // as the chat's lines and the members of other players' records have it
        for (const std::string& written :
             {"!username-" + name + "@", R"("username":")" + name + "\"", R"("mode":"username","id":")" + name + "\""})
            m_marks.push_back(written);
}

std::vector<std::string> Known::Marks() const
{
    std::vector<std::string> marks = m_marks;
    for (const std::string& name : m_names) // as keys have it, see IsKeyOf
        for (const std::string& written : {"|" + name + "|", Groups::statsOfMember + Text::ToLower(name) + "\""})
            marks.push_back(written);
    return marks;
}

bool Known::IsKeyOf(const std::string& key) const
{
    return IsNamedIn(key) || std::ranges::any_of(m_names, [&](const std::string& name) {
               return Saves::SenderOfLine(key) == name || key == Groups::statsOfMember + Text::ToLower(name);
           });
}

std::set<std::string> Known::Kinds()
{
    std::set<std::string> kinds;
    for (const Kind& kind : AllKinds()) kinds.emplace(kind.name);
    return kinds;
}

bool Known::IsNamedIn(const std::string& text) const
{
    return std::ranges::any_of(m_marks, [&](const std::string& mark) { return Text::Contains(text, mark); });
}

bool Known::IsWhollyAbout(const std::string& kind, const std::string& id, const Json& document) const
{
    const About about = KindNamed(kind).about;
    return about != About::Nobody && (IsNamedIn(id) || (about == About::Named && IsNamedIn(document.Write())));
}

Json Known::TakeOut(const std::string& kind, Json& document) const
{
    const Kind& its = KindNamed(kind);
    const auto isTheirs = [&](const std::string& key, const Json& entry) {
        if (IsOfAll(key)) return false;
        return IsKeyOf(key) || IsNamedIn(its.about == About::Others ? entry.Write() : SignatureOf(entry));
    };
    Json taken = Json::List();
    for (const std::string& place : its.places)
        EachAt(document, place, [&](Json& entries) {
            RemoveIf(entries, [&](const std::string& key, const Json& entry) {
                return isTheirs(key, entry) && (taken.Add(Json::Members{{key, entry}}), true);
            });
            Json::Items items = entries.AllItems();
            const auto end = std::stable_partition(items.begin(), items.end(),
                                                   [&](const Json& entry) { return !isTheirs("", entry); });
            if (end == items.end()) return;
            for (auto each = end; each != items.end(); ++each) taken.Add(*each);
            items.erase(end, items.end());
            entries = std::move(items);
        });
    return taken;
}

Json Known::ToldBy(const std::string& kind, const std::string& id, const Json& document) const
{
    if (IsWhollyAbout(kind, id, document)) return document;
    Json copy = document;
    Json taken = TakeOut(kind, copy);
    return taken.Count() > 0 ? taken : Json();
}

void Known::RemoveFrom(Documents& documents, const std::string& kind, const std::string& id) const
{
    const Json* document = documents.Find(kind, id);
    if (!document) return;
    if (IsWhollyAbout(kind, id, *document)) return documents.Remove(kind, id);
    if (const Json* receiver = kind == "messages" ? Players::Read(documents, id) : nullptr)
        return Players::DropMessages(documents, *receiver,
                                     [&](const Json& message) { return IsNamedIn(message.Write()); });
    Json rest = *document;
    if (TakeOut(kind, rest).Count() > 0) documents.Make(kind, id) = std::move(rest);
}

}
