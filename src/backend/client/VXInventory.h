// Items at the backend: the catalogue of all of them, and the inventories of users and groups. Ids are 32 hexadecimal
// digits.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/Fields.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Json;
class VXUser;
class VXUserGroup;

struct VXInventoryItem
{
    static constexpr int64_t INFINITE = -1;
    using Texts = std::map<std::string, std::string>;
    using Numbers = std::map<std::string, float>;

    std::string id;
    std::string name, description, type, status;
    int64_t level = 1;
    Texts attribs;
    int64_t total_units = INFINITE, available_units = INFINITE, default_distrib_units = 1;
    Texts location;
    Numbers costs; // the item's price in each currency
    Texts related_items;
    std::vector<std::string> parents; // ids of the items to which this one belongs
    Texts children;                   // the items that belong to this one, by their ids
    Texts targets;
    Numbers timers;
    Texts assets;
    Texts progression; // ids of the progressions to which the item belongs at the backend
    int64_t max_transfer_units = INFINITE;
    Numbers transfer_rewards;

    void Describe(Fields& f);
    /// Copies the item's values from the backend's reply. Values that the reply lacks stay unchanged.
    void update(const Json& data);
};

/// An item that a user or a group has.
struct VXOwnedItem : VXInventoryItem
{
    /// Changes to an owned item. What is absent here stays as it is in the item.
    struct Change
    {
        std::optional<Texts> attribs;
        std::optional<std::map<std::string, int64_t>> resources;
        std::optional<Texts> location;
    };

    int64_t units = 0; // how many pieces of the item the owner has
    bool blocked = false;
    std::string block_reason;
    std::map<std::string, int64_t> resources;
    Texts running_timers; // ids of the item's running timers

    void Describe(Fields& f);
    void update(const Json& data);
};

struct VXUserInventoryItem : VXOwnedItem
{
    void UpdateState(const VXUser& owner, const Change& change, const ReplyTag& tag);
};

struct VXGroupInventoryItem : VXOwnedItem
{
    void UpdateState(const VXUserGroup& group, const VXUser& initiator, const Change& change, const ReplyTag& tag);
};

class VXInventory : public std::enable_shared_from_this<VXInventory>
{
public:
    std::vector<VXInventoryItem> items;

    void Refresh(const ReplyTag& tag);
    // At rest: code that needs some items only; Refresh() fetches all.
    static void FetchGlobalItemDetails(const std::string& item_id, const ReplyTag& tag);
    static void FetchMultipleItems(const std::vector<std::string>& item_ids, const ReplyTag& tag);
    /// For developers: adds an item to the catalogue.
    static void MakeItem(const std::string& name, const std::string& description, const ReplyTag& tag);
};

class VXUserInventory : public std::enable_shared_from_this<VXUserInventory>
{
public:
    explicit VXUserInventory(std::shared_ptr<VXUser> user) : owner(std::move(user)) {}

    const std::shared_ptr<VXUser> owner;
    std::map<std::string, VXUserInventoryItem> items; // the user's items, by their ids

    void Refresh(const ReplyTag& tag);
    void AcquireItem(const std::string& item_id, int64_t units, const ReplyTag& tag);
    /// Gives items to another user, who reads that the owner has given them.
    void AcquireItem(const VXUser& user, const std::string& item_id, int64_t units, const ReplyTag& tag,
                     const std::string& once);
    // At rest: a player who gives an item back
    void ReleaseItem(const std::string& item_id, int64_t units, const ReplyTag& tag);
    void CreditItem(const std::string& item_id, int64_t units, const ReplyTag& tag);
    /// Takes some pieces of an item from the user. With a key in `once`, the server does so only once, however often
    /// the request is sent.
    void DebitItem(const std::string& item_id, int64_t units, const ReplyTag& tag, const std::string& once = {});
    void TransferItem(const std::string& target_type, const std::string& target_id, const std::string& item_id,
                      int64_t units, const ReplyTag& tag);
    /// Removes the items with these ids from the user's inventory. If the user lacks one of them, nothing is removed,
    /// and the result is false. The second function takes the ids as a JSON list, or "all".
    bool ClearInventory(const std::vector<std::string>& item_ids, const ReplyTag& tag);
    void ClearInventory(const std::string& item_ids, const ReplyTag& tag);
};

/// The inventory that the members of a group share. `initiator` is the member who changes it.
class VXGroupInventory : public std::enable_shared_from_this<VXGroupInventory>
{
public:
    explicit VXGroupInventory(std::shared_ptr<VXUserGroup> group) : owner(std::move(group)) {}

    const std::shared_ptr<VXUserGroup> owner;
    std::map<std::string, VXGroupInventoryItem> items; // the items that the group's members share, by their ids

    void Refresh(const std::shared_ptr<VXUser>& initiator, const ReplyTag& tag);
    void CreditItem(const std::shared_ptr<VXUser>& initiator, const std::string& item_id, int64_t units,
                    const ReplyTag& tag); // At rest: items that belong to a whole clan
    void DebitItem(const std::shared_ptr<VXUser>& initiator, const std::string& item_id, int64_t units,
                   const ReplyTag& tag);
    void TransferItem(const std::shared_ptr<VXUser>& initiator, const std::string& target_type,
                      const std::string& target_id, const std::string& item_id, int64_t units, const ReplyTag& tag);
};
