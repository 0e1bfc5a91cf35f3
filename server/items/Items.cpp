// The catalogue of items, and the operations on inventories.
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/clans/Groups.h"
#include "server/items/Inventories.h"

namespace Servers {

// --- The catalogue

std::string Inventories::Enter(Documents& documents, Json item)
{
    const std::string name = item["name"].Text();
    if (name.empty() || !documents.IdBy("item", "name", name).empty()) return {};
    const std::string id = NewId();
    item.Set("id", id);
    documents.Make("item", id) = std::move(item);
    return id;
}

static Json NoItem() { return Refuse(-60001, "E_NO_ITEM", "There is no such item."); }

static void ServeCatalogue(Operations& on)
{
    on.ForDevelopers({"POST inventory/admin/item/new", Data("item", 100, 5)}, [](Call& call) {
        const std::string id = Inventories::Enter(call.documents, call.Parsed("item"));
        return id.empty() ? Refuse(-60002, "E_ITEM_EXISTS", "There is one of that name.") : Reply({{"item_id", id}});
    });
    on.For("GET inventory/list", [](Call& call) {
        constexpr int64_t most = 10'000;
        Json items = Json::List();
        for (const std::string& id : call.documents.IdsWhere("item", {}, most))
            items.Add(*call.documents.Find("item", id));
        return Reply({{"items", std::move(items)}});
    });
    if (!on.IsForDevelopment()) return;
    // At rest: code that needs some items only; games fetch all.
    on.For("GET inventory/item/*", [](Call& call) {
        const Json* item = call.documents.Find("item", call.parts[0]);
        return item ? Reply({{"item", *item}}) : NoItem();
    });
    on.For({"POST inventory/items", Line("item_id").Times(100)}, [](Call& call) {
        Json items = Json::List();
        for (const auto& [name, id] : call.fields)
            if (const Json* item = call.documents.Find("item", id)) items.Add(*item);
        return Reply({{"items", std::move(items)}});
    });
}

// --- Inventories

/// Returns an item of the catalogue as its owner has it: the values of the owner's piece replace the general ones.
static Json ItemOf(const Json& item, const Json& owned)
{
    Json whole = item;
    for (const auto& [name, value] : owned.AllMembers()) whole.Set(name, value);
    return whole;
}

Json Inventories::ItemsOf(Documents& documents, const Json& owner)
{
    Json items = Json::List();
    for (const auto& [id, owned] : owner["items"].AllMembers())
        if (const Json* item = documents.Find("item", id)) items.Add(ItemOf(*item, owned));
    return Reply({{"items", std::move(items)}});
}

Json Inventories::Change(Documents& documents, Json& owner, const std::string& id,
                         const std::function<void(Json& owned)>& change)
{
    const Json* item = documents.Find("item", id);
    if (!item) return NoItem();
    Json& owned = Member(Member(owner, "items"), id);
    change(owned);
    return Reply({{"item", ItemOf(*item, owned)}});
}

Json Inventories::AddUnits(Documents& documents, Json& owner, const std::string& id, int64_t units, int sign)
{
    constexpr int64_t most = 1'000'000'000; // nobody has more, so that games can count them
    const int64_t before = std::min(owner["items"][id]["units"].Int64(), most);
    if (units < 1 || units > most || (sign < 0 && before < units))
        return Refuse(-60003, "E_ITEM_TOO_FEW", "There are too few of them.");
    return Change(documents, owner, id,
                  [&](Json& owned) { owned.Set("units", std::min(before + sign * units, most)); });
}

void Inventories::NameGiver(Documents& documents, Json& taker, const std::string& id, const Json& giver)
{
    const Json shown = Players::NameOf(giver);
    const char* name = shown["name"].Text().empty() ? "id" : "name";
    (void)Change(documents, taker, id, [&](Json& owned) { Member(owned, "attribs").Set("User", shown[name]); });
}

bool Inventories::MayGive(Documents& documents, const Json& giver, int64_t units)
{
    const int64_t today = Now() / 86400;
    Json& given = Member(ToChange(documents, giver), "given");
    const int64_t before = given["day"].Int64() == today ? given["gifts"].Int64() : 0;
    given = Json::Members{{"day", today}, {"gifts", before + 1}};
    return before < Limits::giftsADay && units <= Limits::inGift;
}

Json Inventories::GivesTooMuch() { return Refuse(-90003, "E_GIFT_QUOTA_EXCEEDED", "Nobody gives that much in a day."); }

static constexpr const char* partsOfState[] = {"attribs", "resources", "location"};
static std::vector<Field> State()
{
    std::vector<Field> fields;
    for (const char* part : partsOfState) fields.push_back(Data(part, 100, 3));
    return fields;
}

/// Changes the attributes, resources and location of an item as the request says. `owner` is the player or clan that
/// has the item, `id` the item's id.
static Json SetState(Call& call, Json& owner, const std::string& id)
{
    Json reply = Inventories::Change(call.documents, owner, id, [&](Json& owned) {
        for (const char* name : partsOfState) {
            const Json changed = call.Parsed(name);
            for (const auto& [key, value] : changed.AllMembers()) Member(owned, name).Set(key, value);
        }
    });
    const bool isTooLong = owner["items"][id].Write().size() > Limits::itemState;
    return isTooLong ? Refuse(-60005, "E_ITEM_TOO_LONG", "That is too long.") : reply;
}

/// Moves units of the item `id` from `owner`, a player or a clan, to the receiver that the request names: a player or a
/// clan.
static Json Transfer(Call& call, Json& owner, const std::string& id)
{
    const bool isPlayer = call["target_type"] == "user";
    const Json* to = isPlayer ? Players::Named(call.documents, Json::Parse(call["target_id"]).ValueOr(Json()))
                              : Groups::Find(call.documents, call["target_id"]);
    const Json* clan = owner.Has("kind") ? &owner : Groups::Of(call.documents, owner);
    const bool isNear = to && (isPlayer ? clan && Groups::IsIn(*clan, *to) : Groups::IsIn(*to, owner));
    if (!isNear || to == &owner) return Refuse(-60004, "E_NO_RECEIVER", "The receiver isn't in the same clan.");
    if (!Inventories::MayGive(call.documents, owner, call.Number("units"))) return Inventories::GivesTooMuch();
    Json reply = Inventories::AddUnits(call.documents, owner, id, call.Number("units"), -1);
    if (!IsRefused(reply))
        (void)Inventories::AddUnits(call.documents, ToChange(call.documents, *to), id, call.Number("units"), 1);
    return reply;
}

/// Returns the member of the player's clan who gives the player something, and whom the request names. Games from
/// before 2027 don't name anybody: then it is the first member who plays on the device. Null if the players take it
/// themselves.
static const Json* GiverOf(const Call& call, const Json* clan)
{
    if (!clan) return nullptr;
    if (call["id"].empty())
        return Players::IsTheirs(call.player, call.device) ? nullptr
                                                           : Groups::MemberWith(call.documents, call.device, *clan);
    const Json* giver = Players::Named(call);
    const bool mayGive = giver && giver != &call.player && Players::IsTheirs(*giver, call.device);
    return mayGive && Groups::IsIn(*clan, *giver) ? giver : nullptr;
}

static Field Units() { return Number("units", 1, Call::mostNumber); }

static void ServeOwned(Operations& on)
{
    on.ForPlayer("GET inventory/user/*/*/list",
                 [](Call& call) { return Inventories::ItemsOf(call.documents, call.player); });
    // Members of a clan may send each other new items.
    on.AboutPlayer({"POST inventory/user/*/*/*/acquire", Units(), Player()}, Who::IsChecked, [](Call& call) {
        const Json* clan = Groups::Of(call.documents, call.player);
        const Json* giver = GiverOf(call, clan);
        const bool isOwn = !giver && Players::IsTheirs(call.player, call.device);
        if (!isOwn && !giver) return Groups::Denied("Only members of the player's clan may give something.");
        if (giver && !Inventories::MayGive(call.documents, *giver, call.Number("units")))
            return Inventories::GivesTooMuch();
        const std::string& id = call.parts[2];
        Json& player = ToChange(call.documents, call.player);
        Json reply = Inventories::AddUnits(call.documents, player, id, call.Number("units"), 1);
        if (giver && !IsRefused(reply)) Inventories::NameGiver(call.documents, player, id, *giver);
        return reply;
    });
    const auto change = [&](const char* what, int sign) {
        on.ForPlayer({std::string("POST inventory/user/*/*/*/") + what, Units()}, [sign](Call& call) {
            Json& player = ToChange(call.documents, call.player);
            return Inventories::AddUnits(call.documents, player, call.parts[2], call.Number("units"), sign);
        });
    };
    change("debit", -1);
    if (!on.IsForDevelopment()) return;
    // At rest: items that the servers change, or that players give back or give each other out of their own.
    change("credit", 1);
    change("release", -1);
    on.ForPlayer({"POST inventory/user/*/*/clear", Lines("item_ids", Limits::giftItems)}, [](Call& call) {
        Json& player = ToChange(call.documents, call.player);
        if (call["item_ids"] == "all") player.Set("items", Json::Object());
        const Json ids = Json::Parse(call["item_ids"]).ValueOr(Json());
        for (const Json& id : ids.AllItems()) Member(player, "items").Remove(id.Text());
        return Json::Object();
    });
    on.ForPlayer({"POST inventory/user/*/*/*", State()},
                 [](Call& call) { return SetState(call, ToChange(call.documents, call.player), call.parts[2]); });
    on.ForPlayer({"POST inventory/user/*/*/*/transfer", Units(), Line("target_type"), Line("target_id")},
                 [](Call& call) { return Transfer(call, ToChange(call.documents, call.player), call.parts[2]); });
}

/// At rest: items that belong to a whole clan.
static void ServeItemsOfClans(Operations& on)
{
    const std::string path = "inventory/groups/clan/*/user/*/*/";
    const Field item = Line("item_id");
    on.ForMember("GET " + path + "list", "",
                 [](Call& call) { return Inventories::ItemsOf(call.documents, call.group); });
    for (const auto& [name, right, sign] :
         {std::tuple("credit", "inventory_credit", 1), {"debit", "inventory_debit", -1}})
        on.ForMember({"POST " + path + name, item, Units()}, right, [sign](Call& call) {
            Json& group = ToChange(call.documents, call.group);
            return Inventories::AddUnits(call.documents, group, call["item_id"], call.Number("units"), sign);
        });
    on.ForMember({"POST " + path + "transfer", item, Units(), Line("target_type"), Line("target_id")},
                 "inventory_debit",
                 [](Call& call) { return Transfer(call, ToChange(call.documents, call.group), call["item_id"]); });
    on.ForMember({"POST " + path + "item/*", State()}, "inventory_credit",
                 [](Call& call) { return SetState(call, ToChange(call.documents, call.group), call.parts[3]); });
}

void ServeItems(Operations& on)
{
    ServeCatalogue(on);
    ServeOwned(on);
    if (on.IsForDevelopment()) ServeItemsOfClans(on);
}

}
