// What the servers know of items: the catalogue, and who has how many.
#include "engine/data/Text.h"
#include "support/BackendServer.h"

#include <algorithm>

/// With the player's own numbers, where he has any.
static Json ItemOf(const Json& item, const Json& owned)
{
    // The player's values win: a catalogue item with 0 units and an owned entry with 3 gives 3.
    // The catalogue's own item stays unchanged.
    Json whole = item;
    for (const auto& [name, value] : owned.AllMembers()) whole.Set(name, value);
    return whole;
}

Json* BackendServer::FindItem(const std::string& id)
{
    // The cast is allowed since the catalogue itself isn't const. Don't hold on to the pointer
    // while items are added, which may move them.
    for (const Json& item : m_catalogue.AllItems())
        if (item["id"].Text() == id) return const_cast<Json*>(&item);
    return nullptr;
}

std::string BackendServer::AddItem(Json item)
{
    // Covers both the check and the addition, so that two callers can't add the same name. The
    // mutex isn't recursive: whoever holds it already must not call this.
    std::lock_guard guard(m_lock);
    const auto isSame = [&](const Json& each) { return each["name"] == item["name"]; };
    if (item["name"].Text().empty() || std::ranges::any_of(m_catalogue.AllItems(), isSame)) return {};
    const std::string id = NewId();
    // Replaces any id that the caller has set.
    item.Set("id", id);
    m_catalogue.Add(std::move(item));
    KeepCatalogue();
    return id;
}

void BackendServer::ServeItems()
{
    For("GET inventory/list", [this](Call&) { return Reply({{"items", m_catalogue}}); });
    For("GET inventory/item/*", [this](Call& call) {
        const Json* item = FindItem(call.parts[0]);
        return item ? Reply({{"item", *item}}) : Refuse(-60001, "E_NO_ITEM", "There is no such item.");
    });
    For("POST inventory/items", [this](Call& call) {
        Json items = Json::List();
        // The field may come several times, once for each item, so this goes through all fields
        // instead of asking for the first. Unknown ids are skipped.
        for (const auto& [name, id] : call.fields)
            if (const Json* item = name == "item_id" ? FindItem(id) : nullptr) items.Add(*item);
        return Reply({{"items", std::move(items)}});
    });
    ForPlayer("GET inventory/user/*/*/list", [this](Call& call) {
        Json items = Json::List();
        // Entries whose item the catalogue doesn't have are left out.
        for (const auto& [id, owned] : call.player["items"].AllMembers())
            if (const Json* item = FindItem(id)) items.Add(ItemOf(*item, owned));
        return Reply({{"items", std::move(items)}});
    });
    ForPlayer("POST inventory/user/*/*/clear", [](Call& call) {
        // The word "all" isn't JSON, so the list below is then empty and removes nothing more.
        if (call["item_ids"] == "all") call.player.Set("items", Json::Object());
        const Json ids = Json::Parse(call["item_ids"]).ValueOr(Json());
        for (const Json& id : ids.AllItems()) Member(call.player, "items").Remove(id.Text());
        return Json::Object();
    });
    ForPlayer("POST inventory/user/*/*/*", [this](Call& call) {
        return ChangeItem(call, [&](Json& owned) {
            // Merges: only the keys sent are changed, and a part that is missing or unreadable
            // stays as it was.
            for (const char* name : {"attribs", "resources", "location"}) {
                const Json changed = Json::Parse(call[name]).ValueOr(Json());
                for (const auto& [key, value] : changed.AllMembers()) Member(owned, name).Set(key, value);
            }
        });
    });
    const std::pair<const char*, int> changes[] = {
        {"acquire", 1}, {"credit", 1}, {"release", -1}, {"debit", -1}, {"transfer", -1}};
    // The sign is captured by value because the operation runs long after this loop and its table
    // are gone.
    for (const auto& [name, sign] : changes)
        ForPlayer(std::string("POST inventory/user/*/*/*/") + name, [this, sign](Call& call) {
            // With 5 units, a debit of 3 gives -3 and leaves 2, while one of 6 would leave -1 and
            // is refused. Amounts below 1 are refused, or a negative debit would add units.
            const int64_t asked = Text::ToInt64(call["units"]).value_or(0), units = sign * asked;
            if (asked < 1 || call.player["items"][call.parts[2]]["units"].Int64() + units < 0)
                return Refuse(-60003, "E_ITEM_TOO_FEW", "He has too few of them.");
            return ChangeItem(call, [&](Json& owned) { owned.Set("units", owned["units"].Int64() + units); });
        });
}

Json BackendServer::ChangeItem(Call& call, const std::function<void(Json& owned)>& change)
{
    const Json* item = FindItem(call.parts[2]);
    if (!item) return Refuse(-60001, "E_NO_ITEM", "There is no such item.");
    // Creates the player's entry if he has none, so the item must be looked up first: an unknown
    // id would otherwise leave an empty entry behind.
    Json& owned = Member(Member(call.player, "items"), call.parts[2]);
    change(owned);
    return Reply({{"item", ItemOf(*item, owned)}});
}
