#include "backend/client/VXInventory.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

using Vantorix::Operation;
using Vantorix::Events::Inventory;

void VXInventoryItem::Describe(Fields& f)
{
    f("id", id).Required();
    MEMBERS(f, name, description, type, level, status, attribs, total_units, available_units, default_distrib_units);
    MEMBERS(f, location, costs, related_items, parents, children, targets, timers, assets, progression);
    MEMBERS(f, max_transfer_units, transfer_rewards);
}

void VXUserInventoryItem::Describe(Fields& f)
{
    VXInventoryItem::Describe(f);
    MEMBERS(f, units, blocked, block_reason, resources, running_timers);
}

/// Servers write ids in several forms.
static void Normalize(std::string& id)
{
    std::erase_if(id, [](char c) { return c == '-' || c == '{' || c == '}'; });
    id = Text::ToLower(id);
}

void VXInventoryItem::update(const Json& data)
{
    Reply::Into(*this, data);
    Normalize(id);
}

void VXUserInventoryItem::update(const Json& data)
{
    Reply::Into(*this, data);
    Normalize(id);
}

template <class Item> static Item ReadItem(const Json& json)
{
    Item item;
    item.update(json);
    return item;
}

void VXUserInventoryItem::UpdateState(const VXUser& owner, const std::optional<Texts>& new_attribs,
                                      const std::optional<std::map<std::string, int64_t>>& new_resources,
                                      const std::optional<Texts>& new_locations, const std::string& tag)
{
    Request request(Inventory::updateItem, {owner.mode, owner.id, id}, tag);
    if (new_attribs) request.Add("attribs", ToJson(*new_attribs));
    if (new_resources) request.Add("resources", ToJson(*new_resources));
    if (new_locations) request.Add("location", ToJson(*new_locations));
    request.Execute([item = *this](const Json& reply) mutable {
        item.update(Reply::Need(reply, "item"));
        return std::tie(item);
    });
}

void VXInventory::Refresh()
{
    Request(Inventory::listGlobal, {}, {}).Execute([self = shared_from_this()](const Json& reply) {
        self->items = Reply::ListOf(Reply::NeedList(reply, "items"), ReadItem<VXInventoryItem>);
        return std::tuple<VXInventory&, std::string>(*self, {});
    });
}

void VXInventory::FetchGlobalItemDetails(const std::string& item_id, const std::string& tag)
{
    Request(Inventory::itemDetails, {item_id}, tag).Execute([](const Json& reply) {
        return ReadItem<VXInventoryItem>(Reply::Need(reply, "item"));
    });
}

void VXInventory::FetchMultipleItems(const std::vector<std::string>& item_ids, const std::string& tag)
{
    Request request(Inventory::globalItems, {}, tag);
    for (const std::string& id : item_ids) request.Add("item_id", id);
    request.Execute(
        [](const Json& reply) { return Reply::ListOf(Reply::NeedList(reply, "items"), ReadItem<VXInventoryItem>); });
}

void VXUserInventory::Refresh(const std::string& tag)
{
    Request(Inventory::listOfUser, owner->Path(), tag).Execute([self = shared_from_this()](const Json& reply) {
        self->items.clear();
        for (const auto& item : Reply::ListOf(Reply::NeedList(reply, "items"), ReadItem<VXUserInventoryItem>))
            self->items[item.id] = item;
        return self;
    });
}

/// Of one item, whose new state the reply tells.
template <class... Results> static Request<Results...> Change(const Operation<Results...>& operation,
                                                              VXUserInventory& inventory, const std::string& item_id,
                                                              int64_t units, const std::string& tag)
{
    const VXUser& owner = *inventory.owner;
    Request request(operation, {owner.mode, owner.id, item_id}, tag);
    request.Add("units", units);
    request.WhenUnclear([self = inventory.shared_from_this()] { return self->Refresh({}), false; });
    return request;
}

static auto ItemReader(VXUserInventory& inventory, const std::string& item_id)
{
    return [self = inventory.shared_from_this(), item_id](const Json& reply) {
        VXUserInventoryItem item = self->items[item_id];
        item.update(Reply::Need(reply, "item"));
        self->items[item_id] = item;
        return std::tuple(self, item);
    };
}

void VXUserInventory::AcquireItem(const std::string& item_id, int64_t units, const std::string& tag)
{
    Change(Inventory::acquire, *this, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXUserInventory::AcquireItem(const VXUser& user, const std::string& item_id, int64_t units, const std::string& tag)
{
    Request(Inventory::acquire, {user.mode, user.id, item_id}, tag).Add("units", units).Execute([](const Json& reply) {
        return std::tuple(std::shared_ptr<VXUserInventory>(),
                          ReadItem<VXUserInventoryItem>(Reply::Need(reply, "item")));
    });
}

void VXUserInventory::ReleaseItem(const std::string& item_id, int64_t units, const std::string& tag)
{
    Change(Inventory::release, *this, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXUserInventory::CreditItem(const std::string& item_id, int64_t units, const std::string& tag)
{
    Change(Inventory::credit, *this, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXUserInventory::DebitItem(const std::string& item_id, int64_t units, const std::string& tag)
{
    Change(Inventory::debit, *this, item_id, units, tag).Execute(ItemReader(*this, item_id));
}

void VXUserInventory::TransferItem(const std::string& target_type, const std::string& target_id,
                                   const std::string& item_id, int64_t units, const std::string& tag)
{
    Change(Inventory::transfer, *this, item_id, units, tag)
        .Add("target_type", target_type)
        .Add("target_id", target_id)
        .Execute([=, read = ItemReader(*this, item_id)](const Json& reply) {
            return std::tuple(std::get<VXUserInventoryItem>(read(reply)), target_type, target_id);
        });
}

bool VXUserInventory::ClearInventory(const std::vector<std::string>& item_ids, const std::string& tag)
{
    for (const std::string& id : item_ids) {
        if (items.contains(id)) continue;
        Log::Error(Text::Format("Item id {0} not found in inventory", id));
        return false;
    }
    ClearInventory(ToJson(item_ids).Write(), tag);
    return true;
}

void VXUserInventory::ClearInventory(const std::string& item_ids, const std::string& tag)
{
    Request(Inventory::clear, owner->Path(), tag)
        .AddIfAny("item_ids", item_ids)
        .Execute([self = shared_from_this(), item_ids](const Json&) {
            if (item_ids == "all") self->items.clear();
            if (const Result<Json> ids = Json::Parse(item_ids))
                for (const Json& id : ids->AllItems()) self->items.erase(id.Text());
            return std::tuple(self, self->owner, item_ids);
        });
}
