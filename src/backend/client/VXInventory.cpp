/*
 * Reads items from the backend's replies and keeps the local copies of the catalogue and of the
 * users' and groups' inventories in step with them. A Refresh() replaces a whole list, while a
 * request that changes one item merges the item from the reply into the map. Local items change
 * only when a reply is read, not when a request is sent. The reading functions hold the inventory
 * by shared_from_this(), so inventories must be owned by a shared_ptr.
 */
#include "backend/client/VXInventory.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXUserGroup.h"
#include "engine/data/Text.h"

namespace Groups = Vantorix::Events::Groups;
using Vantorix::Operation;
using Vantorix::Events::Inventory;

// Only the id is required. The other members may be absent from a reply, and update() then leaves
// them as they were.
void VXInventoryItem::Describe(Fields& f)
{
    f("id", id).Required();
    MEMBERS(f, name, description, type, level, status, attribs, total_units, available_units, default_distrib_units);
    MEMBERS(f, location, costs, related_items, parents, children, targets, timers, assets, progression);
    MEMBERS(f, max_transfer_units, transfer_rewards);
}

void VXOwnedItem::Describe(Fields& f)
{
    VXInventoryItem::Describe(f);
    MEMBERS(f, units, blocked, block_reason, resources, running_timers);
}

void VXInventoryItem::update(const Json& data)
{
    Reply::Into(*this, data);
    id = Reply::Id(id);
}

// Repeats the base's update() on purpose: neither update() nor Describe() is virtual, so the
// base's version would see a VXInventoryItem and skip units, resources and the other members of
// owned items.
void VXOwnedItem::update(const Json& data)
{
    Reply::Into(*this, data);
    id = Reply::Id(id);
}

// Starts from a new item, so values that the reply lacks get the struct's defaults, such as level
// 1 and unlimited units.
template <class Item> static Item ReadItem(const Json& json)
{
    Item item;
    item.update(json);
    return item;
}

/// Sends how an item of a user or a group has changed.
template <class Item, class... Results>
static void Send(Request<Results...> request, const Item& before, const VXOwnedItem::Change& change)
{
    // An absent member sends no field, but a map that is present and empty is sent.
    if (change.attribs) request.Add("attribs", ToJson(*change.attribs));
    if (change.resources) request.Add("resources", ToJson(*change.resources));
    if (change.location) request.Add("location", ToJson(*change.location));
    // The reply updates the function's own copy of the item, which is why it is mutable. Neither
    // the caller's item nor the one in an inventory changes. The result refers to that copy and so
    // must not outlive the function object.
    request.Execute([item = before](const Json& reply) mutable {
        item.update(Reply::Need(reply, "item"));
        return std::tie(item);
    });
}

void VXUserInventoryItem::UpdateState(const VXUser& owner, const Change& change, const ReplyTag& tag)
{
    Send(Request(Inventory::updateItem, {owner.mode, owner.id, id}, tag), *this, change);
}

void VXGroupInventoryItem::UpdateState(const VXUserGroup& group, const VXUser& initiator, const Change& change,
                                       const ReplyTag& tag)
{
    Send(Request(Groups::Inventory::updateItem, {group.Kind(), group.id, initiator.mode, initiator.id, id}, tag), *this,
         change);
}

void VXInventory::Refresh(const ReplyTag& tag)
{
    Request(Inventory::listGlobal, {}, tag).Execute([self = shared_from_this()](const Json& reply) {
        // The new list is complete before it is assigned, so a reply that can't be read leaves the
        // old items in place.
        self->items = Reply::ListOf(Reply::NeedList(reply, "items"), ReadItem<VXInventoryItem>);
        // The types are spelled out because deduction would copy the whole inventory instead of
        // referring to it.
        return std::tuple<VXInventory&, std::string>(*self, {});
    });
}

void VXInventory::FetchGlobalItemDetails(const std::string& item_id, const ReplyTag& tag)
{
    Request(Inventory::itemDetails, {item_id}, tag).Execute([](const Json& reply) {
        return ReadItem<VXInventoryItem>(Reply::Need(reply, "item"));
    });
}

void VXInventory::MakeItem(const std::string& name, const std::string& description, const ReplyTag& tag)
{
    Json item = Json::Members{{"name", name}, {"description", description}, {"parents", Json::List()}};
    item.Set("status", "ACTIVE");
    Request(Inventory::makeItem, {}, tag).Add("item", item).Execute();
}

void VXInventory::FetchMultipleItems(const std::vector<std::string>& item_ids, const ReplyTag& tag)
{
    Request request(Inventory::globalItems, {}, tag);
    // Adds the same field once for each id rather than one field with a list.
    for (const std::string& id : item_ids) request.Add("item_id", id);
    request.Execute(
        [](const Json& reply) { return Reply::ListOf(Reply::NeedList(reply, "items"), ReadItem<VXInventoryItem>); });
}

// --- Inventories of users and groups

template <class Inventory> static auto ListReader(std::shared_ptr<Inventory> inventory)
{
    // Works for users and groups alike: the type of the map's values decides which kind of item is
    // read.
    return [inventory](const Json& reply) {
        using Item = typename decltype(inventory->items)::mapped_type;
        // All items are read before the map is cleared, so an exception on the way doesn't lose
        // the known items. Clearing then drops those that the owner no longer has.
        const std::vector<Item> items = Reply::ListOf(Reply::NeedList(reply, "items"), ReadItem<Item>);
        inventory->items.clear();
        for (const Item& item : items) inventory->items[item.id] = item;
        return inventory;
    };
}

template <class Inventory> static auto ItemReader(Inventory& inventory, const std::string& item_id)
{
    return [self = inventory.shared_from_this(), item_id](const Json& reply) {
        typename decltype(self->items)::mapped_type item;
        // Starts from the known item, so a partial reply keeps the rest. If an item named "Sword"
        // has 5 units and the reply contains only its id and 7 units, the result is "Sword" with
        // 7. An unknown item starts from the defaults.
        if (const auto known = self->items.find(item_id); known != self->items.end()) item = known->second;
        item.update(Reply::Need(reply, "item"));
        // The key is the id that the caller passed, not the one from the reply. It must be written
        // exactly like the ids that ListReader() uses as keys, or the item appears as a second
        // entry.
        self->items[item_id] = item;
        return std::tuple(self, item);
    };
}

template <class Inventory> static auto TransferReader(Inventory& inventory, const std::string& target_type,
                                                      const std::string& target_id, const std::string& item_id)
{
    // Runs ItemReader() for its effect on the inventory too, then returns the item with the
    // target's type and id, which are the caller's arguments and not taken from the reply.
    return [=, read = ItemReader(inventory, item_id)](const Json& reply) {
        return std::tuple(std::get<1>(read(reply)), target_type, target_id);
    };
}

void VXUserInventory::Refresh(const ReplyTag& tag)
{
    Request(Inventory::listOfUser, owner->Path(), tag).Execute(ListReader(shared_from_this()));
}

/// A request about one item, whose reply contains the item's new state.
template <class... Results> static Request<Results...> Change(const Operation<Results...>& operation,
                                                              VXUserInventory& inventory, const std::string& item_id,
                                                              int64_t units, const ReplyTag& tag)
{
    const VXUser& owner = *inventory.owner;
    Request request(operation, {owner.mode, owner.id, item_id}, tag);
    request.Add("units", units);
    // If it's unclear whether the server has made the change, the local units may be wrong, so the
    // whole inventory is fetched again. Nothing is sent yet: the callers can add fields before
    // they call Execute().
    request.WhenUnclear([self = inventory.shared_from_this()] { self->Refresh({}); });
    return request;
}

void VXUserInventory::AcquireItem(const std::string& item_id, int64_t units, const ReplyTag& tag)
{
    Change(Inventory::acquire, *this, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXUserInventory::AcquireItem(const VXUser& user, const std::string& item_id, int64_t units, const ReplyTag& tag,
                                  const std::string& once)
{
    // The path names the user who receives the items, and the owner is added as the giver. This
    // inventory stays unchanged, and the result has a null inventory because the receiver's isn't
    // at hand.
    Request(Inventory::acquire, {user.mode, user.id, item_id}, tag)
        .Add(*owner)
        .Add("units", units)
        .Once(once)
        .Execute([](const Json& reply) {
            return std::tuple(std::shared_ptr<VXUserInventory>(),
                              ReadItem<VXUserInventoryItem>(Reply::Need(reply, "item")));
        });
}

void VXUserInventory::ReleaseItem(const std::string& item_id, int64_t units, const ReplyTag& tag)
{
    Change(Inventory::release, *this, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXUserInventory::CreditItem(const std::string& item_id, int64_t units, const ReplyTag& tag)
{
    Change(Inventory::credit, *this, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXUserInventory::DebitItem(const std::string& item_id, int64_t units, const ReplyTag& tag, const std::string& once)
{
    Change(Inventory::debit, *this, item_id, units, tag).Once(once).Execute(ItemReader(*this, item_id));
}

void VXUserInventory::TransferItem(const std::string& target_type, const std::string& target_id,
                                   const std::string& item_id, int64_t units, const ReplyTag& tag)
{
    Change(Inventory::transfer, *this, item_id, units, tag)
        .Add("target_type", target_type)
        .Add("target_id", target_id)
        .Execute(TransferReader(*this, target_type, target_id, item_id));
}

bool VXUserInventory::ClearInventory(const std::vector<std::string>& item_ids, const ReplyTag& tag)
{
    // Checks every id against the local map before anything is sent. With items a and b, a call
    // for a and c logs c, returns false and leaves a alone. The map is only as recent as the last
    // reply, and an empty list passes the check.
    for (const std::string& id : item_ids) {
        if (items.contains(id)) continue;
        Log::Error(Text::Format("Item id {0} not found in inventory", id));
        return false;
    }
    ClearInventory(ToJson(item_ids).Write(), tag);
    return true;
}

void VXUserInventory::ClearInventory(const std::string& item_ids, const ReplyTag& tag)
{
    Request(Inventory::clear, owner->Path(), tag)
        .AddIfAny("item_ids", item_ids)
        .Execute([self = shared_from_this(), item_ids](const Json&) {
            // The word "all" isn't valid JSON, so the parsing below fails for it and only this
            // line takes effect. A list such as ["a", "b"] takes the other way and erases just
            // these two; ids that the map lacks do no harm.
            if (item_ids == "all") self->items.clear();
            if (const Result<Json> ids = Json::Parse(item_ids))
                for (const Json& id : ids->AllItems()) self->items.erase(id.Text());
            return std::tuple(self, self->owner, item_ids);
        });
}

static std::vector<std::string> PathOf(const VXGroupInventory& inventory, const VXUser& initiator)
{
    // Group requests name the group first and then the member who acts, so both must be known.
    return {inventory.owner->Kind(), inventory.owner->id, initiator.mode, initiator.id};
}

void VXGroupInventory::Refresh(const std::shared_ptr<VXUser>& initiator, const ReplyTag& tag)
{
    Request(Groups::Inventory::list, PathOf(*this, *initiator), tag).Execute(ListReader(shared_from_this()));
}

template <class... Results>
static Request<Results...> Change(const Operation<Results...>& operation, VXGroupInventory& inventory,
                                  const std::shared_ptr<VXUser>& initiator, const std::string& item_id, int64_t units,
                                  const ReplyTag& tag)
{
    Request request(operation, PathOf(inventory, *initiator), tag);
    // Unlike for a user's inventory, the item's id is a field here and not part of the path.
    request.Add("item_id", item_id).Add("units", units);
    // Keeps the initiator as well, since a group's Refresh() can't build its path without one.
    request.WhenUnclear([self = inventory.shared_from_this(), initiator] { self->Refresh(initiator, {}); });
    return request;
}

void VXGroupInventory::CreditItem(const std::shared_ptr<VXUser>& initiator, const std::string& item_id, int64_t units,
                                  const ReplyTag& tag)
{
    Change(Groups::Inventory::credit, *this, initiator, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXGroupInventory::DebitItem(const std::shared_ptr<VXUser>& initiator, const std::string& item_id, int64_t units,
                                 const ReplyTag& tag)
{
    Change(Groups::Inventory::debit, *this, initiator, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXGroupInventory::TransferItem(const std::shared_ptr<VXUser>& initiator, const std::string& target_type,
                                    const std::string& target_id, const std::string& item_id, int64_t units,
                                    const ReplyTag& tag)
{
    // As with users, only the giving inventory is updated locally; a target that is also loaded
    // needs its own Refresh() to show the units.
    Change(Groups::Inventory::transfer, *this, initiator, item_id, units, tag)
        .Add("target_type", target_type)
        .Add("target_id", target_id)
        .Execute(TransferReader(*this, target_type, target_id, item_id));
}
