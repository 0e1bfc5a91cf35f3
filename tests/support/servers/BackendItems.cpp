// What the servers know of items: the catalogue, and who has how many.
#include "engine/data/Text.h"
#include "support/servers/BackendServer.h"

#include <algorithm>

/// With the player's own numbers, where he has any.
static Json ItemOf(const Json& item, const Json& owned)
{
    // The player's values replace those of the same name as a whole: if he has "attribs" of his
    // own, the catalogue's don't show through.
    Json whole = item;
    for (const auto& [name, value] : owned.AllMembers()) whole.Set(name, value);
    return whole;
}

// The result points into the catalogue itself, so writing through it would change the item for
// everybody.
Json* BackendServer::FindItem(const std::string& id)
{
    for (const Json& item : m_catalogue.AllItems())
        if (item["id"].Text() == id) return const_cast<Json*>(&item);
    return nullptr;
}

std::string BackendServer::AddItem(Json item)
{
    std::lock_guard guard(m_lock);
    return Enter(std::move(item));
}

// Names must be there and be unique, and an empty id tells the caller that the item was turned
// away. It takes no lock itself, which is why AddItem does so before calling it.
std::string BackendServer::Enter(Json item)
{
    const auto isSame = [&](const Json& each) { return each["name"] == item["name"]; };
    if (item["name"].Text().empty() || std::ranges::any_of(m_catalogue.AllItems(), isSame)) return {};
    const std::string id = NewId();
    item.Set("id", id);
    m_catalogue.Add(std::move(item));
    KeepCatalogue();
    return id;
}

void BackendServer::ServeItems()
{
    ForDevelopers("POST inventory/admin/item/new", [this](Call& call) {
        const std::string id = Enter(Json::Parse(call["item"]).ValueOr(Json()));
        return id.empty() ? Refuse(-60002, "E_ITEM_EXISTS", "There is one of that name.") : Reply({{"item_id", id}});
    });
    For("GET inventory/list", [this](Call&) { return Reply({{"items", m_catalogue}}); });
    For("GET inventory/item/*", [this](Call& call) {
        const Json* item = FindItem(call.parts[0]);
        return item ? Reply({{"item", *item}}) : Refuse(-60001, "E_NO_ITEM", "There is no such item.");
    });
    For("POST inventory/items", [this](Call& call) {
        Json items = Json::List();
        // The form may repeat item_id. Ids that aren't in the catalogue are passed over without an
        // error.
        for (const auto& [name, id] : call.fields)
            if (const Json* item = name == "item_id" ? FindItem(id) : nullptr) items.Add(*item);
        return Reply({{"items", std::move(items)}});
    });
    ForPlayer("GET inventory/user/*/*/list", [this](Call& call) { return ItemsOf(call.player); });
    ForPlayer("POST inventory/user/*/*/clear", [](Call& call) {
        if (call["item_ids"] == "all") call.player.Set("items", Json::Object());
        // The word "all" on its own isn't JSON, so after clearing everything the loop finds no
        // ids.
        const Json ids = Json::Parse(call["item_ids"]).ValueOr(Json());
        for (const Json& id : ids.AllItems()) Member(call.player, "items").Remove(id.Text());
        return Json::Object();
    });
    ForPlayer("POST inventory/user/*/*/*",
              [this](Call& call) { return ChangeItem(call.player, call.parts[2], StateOf(call)); });
    // Whoever is in a clan may send its other members something new.
    AboutPlayer("POST inventory/user/*/*/*/acquire", [this](Call& call) {
        const Json* clan = GroupOf(call.player, "clan");
        const bool isHis = IsTheirs(call.player, call.device);
        // A giver is only looked for when the device isn't the player's own; then it has to belong
        // to a member of his clan.
        const Json* giver = clan && !isHis ? MemberWith(call.device, *clan) : nullptr;
        if (!isHis && !giver) return Denied("Only members of his clan may give him something.");
        Json reply = AddUnits(call.player, call.parts[2], call.Number("units"), 1);
        if (giver && !reply.Has("error")) NameGiver(call.player, call.parts[2], *giver);
        Keep(call.player);
        return reply;
    });
    for (const auto& [name, sign] : {std::pair("credit", 1), {"release", -1}, {"debit", -1}})
        ForPlayer(std::string("POST inventory/user/*/*/*/") + name, [this, sign](Call& call) {
            // A call that comes twice counts once: a credit of 5 on 10 makes 15, and its
            // repetition only shows the 15. It's noted after success alone, so a refused one can
            // be tried again.
            if (WasDone(call)) return ChangeItem(call.player, call.parts[2], [](Json&) {});
            Json reply = AddUnits(call.player, call.parts[2], call.Number("units"), sign);
            if (!reply.Has("error")) NoteDone(call);
            return reply;
        });
    ForPlayer("POST inventory/user/*/*/*/transfer",
              [this](Call& call) { return Transfer(call, call.player, call.parts[2]); });

    // Here the path holds the group's id, then the member's mode and id, so an item's id is the
    // fourth part. Taking out and transferring need the debit right, while adding and changing
    // need the credit right.
    for (const std::string kind : {"clan", "faction"}) {
        const std::string path = "inventory/groups/" + kind + "/*/user/*/*/";
        ForMember("GET " + path + "list", "", [this](Call& call) { return ItemsOf(call.group); });
        ForMember("POST " + path + "credit", "inventory_credit",
                  [this](Call& call) { return AddUnits(call.group, call["item_id"], call.Number("units"), 1); });
        ForMember("POST " + path + "debit", "inventory_debit",
                  [this](Call& call) { return AddUnits(call.group, call["item_id"], call.Number("units"), -1); });
        ForMember("POST " + path + "transfer", "inventory_debit",
                  [this](Call& call) { return Transfer(call, call.group, call["item_id"]); });
        ForMember("POST " + path + "item/*", "inventory_credit",
                  [this](Call& call) { return ChangeItem(call.group, call.parts[3], StateOf(call)); });
    }
}

Json BackendServer::ItemsOf(const Json& owner)
{
    Json items = Json::List();
    for (const auto& [id, owned] : owner["items"].AllMembers())
        if (const Json* item = FindItem(id)) items.Add(ItemOf(*item, owned));
    return Reply({{"items", std::move(items)}});
}

// Merges key by key, so whatever isn't sent stays as it was. The function refers to the call
// instead of copying it and must be used before the call ends.
std::function<void(Json& owned)> BackendServer::StateOf(const Call& call)
{
    return [&call](Json& owned) {
        for (const char* name : {"attribs", "resources", "location"}) {
            const Json changed = Json::Parse(call[name]).ValueOr(Json());
            for (const auto& [key, value] : changed.AllMembers()) Member(owned, name).Set(key, value);
        }
    };
}

// The catalogue is checked first, so an unknown id leaves no entry with the owner. For a known one
// the entry is made if he has none, even if the change does nothing. Keeping the owner is up to
// the caller.
Json BackendServer::ChangeItem(Json& owner, const std::string& id, const std::function<void(Json& owned)>& change)
{
    const Json* item = FindItem(id);
    if (!item) return Refuse(-60001, "E_NO_ITEM", "There is no such item.");
    Json& owned = Member(Member(owner, "items"), id);
    change(owned);
    return Reply({{"item", ItemOf(*item, owned)}});
}

// Serves players and groups alike, with a sign of 1 to add and -1 to take. Taking 3 from 10 leaves
// 7, while taking 3 from 2 is refused and changes nothing. The limit is for a single change, not
// for the total.
Json BackendServer::AddUnits(Json& owner, const std::string& id, int64_t units, int sign)
{
    constexpr int64_t most = 1'000'000'000;
    const int64_t before = owner["items"][id]["units"].Int64();
    if (units < 1 || units > most || (sign < 0 && before < units))
        return Refuse(-60003, "E_ITEM_TOO_FEW", "There are too few of them.");
    return ChangeItem(owner, id, [&](Json& owned) { owned.Set("units", before + sign * units); });
}

// There is one name for the whole entry, not for each unit, so the next giver replaces the last.
void BackendServer::NameGiver(Json& taker, const std::string& id, const Json& giver)
{
    (void)ChangeItem(taker, id,
                     [&](Json& owned) { Member(owned, "attribs").Set("User", giver["attribs"]["username"]); });
}

/// To a player, whom the form names as JSON, or to a clan.
Json BackendServer::Transfer(Call& call, Json& owner, const std::string& id)
{
    const std::string &kind = call["target_type"], &target = call["target_id"];
    const Json user = Json::Parse(target).ValueOr(Json());
    Json* to = kind == "user" ? Find(user["mode"].Text(), user["id"].Text()) : FindGroup(kind, target);
    const Json* clan = GroupOf(owner, "clan");
    // A player may give to another only within the same clan. An owner with a "kind" is a group
    // and isn't bound by that, nor is anything that goes to a group.
    const bool isNear = kind != "user" || owner.Has("kind") || (to && clan && clan == GroupOf(*to, "clan"));
    if (!to || to == &owner || !isNear) return Refuse(-60004, "E_NO_RECEIVER", "He isn't there to take it.");
    // Taken from the owner before the receiver gets anything, so that too few units leave both as
    // they were. After that the credit has a known item and a valid number, so it isn't checked.
    Json reply = AddUnits(owner, id, call.Number("units"), -1);
    if (reply.Has("error")) return reply;
    (void)AddUnits(*to, id, call.Number("units"), 1);
    // Only the receiver is kept here, because the route knows nothing of him; the owner is left to
    // whoever called.
    kind == "user" ? Keep(*to) : KeepGroup((*to)["id"].Text());
    return reply;
}
