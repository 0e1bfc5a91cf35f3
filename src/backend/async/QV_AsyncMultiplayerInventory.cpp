// What the player owns at the backend.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXInventory.h"
#include "backend/client/VXUser.h"

using Vantorix::Events::Inventory, Vantorix::Events::Wallet;
using InventoryRef = std::shared_ptr<VXUserInventory>;

// Each handler first brings the local copies up to date and then raises the events, so listeners
// already see the new state. The methods below send requests and leave those copies to the
// handlers.
void QV_AsyncMultiplayer::RegisterInventoryHandlers()
{
    m_backend.Add(Inventory::OnGlobalInventoryRetrieved, this, [this](VXInventory& inventory, Text, Tag tag) {
        if (!player) return;
        globalInv->CopyFrom(inventory);
        OnSuccess(tag);
        OnGlobalInventroySuccessEvent(tag);
        // The player's items are fetched after the global ones, and just while none are held, so
        // refreshing the global inventory later doesn't load them again. Refresh is called
        // directly, which bypasses the waiting time of LoadUserInventory.
        if (!userInv->items.empty() || !QV_ServerLayer::VXPlayerInventory) return;
        if (const BusyCount::Gate gate = InitialCheck(tag)) QV_ServerLayer::VXPlayerInventory->Refresh(tag);
    });
    ListenForFailure(Inventory::OnGlobalInventoryListFailed, OnGlobalInventroyFailureEvent);
    m_backend.Add(Inventory::OnUserInventoryRetrieved, this, [this](const InventoryRef& inventory, Tag tag) {
        // Any answer ends the wait, even one for another user, which is why this comes before the
        // owner is checked. If a load was sent at 1000 and answered at 1002, the next may go out
        // at 1003 instead of 1006.
        m_inventoryAskedOn = 0;
        if (!ReceiveUserInventory(inventory)) return;
        OnSuccess(tag);
        OnUserInventroySuccessEvent(*userInv, tag);
        OnUserInventoryUpdated(*userInv, tag);
    });
    // A failure ends the wait too, so a retry can follow at once.
    m_backend.Add(Inventory::OnUserInventoryListFailed, this,
                  [this](const VXException&, Text) { m_inventoryAskedOn = 0; });
    ListenForFailure(Inventory::OnUserInventoryListFailed, OnUserInventroyFailureEvent);

    m_backend.Add(Inventory::OnUserInventoryItemAcquired, this,
                  [this](const InventoryRef& inventory, const VXUserInventoryItem& item, Tag tag) {
                      // The item may have been given to another user. Then the player's inventory
                      // stays untouched, but the success is still reported, with null in place of
                      // the inventory.
                      const bool isPlayers = ReceiveUserInventory(inventory);
                      OnSuccess(tag);
                      OnUserInventoryCreditedEvent(isPlayers ? userInv.get() : nullptr, QV_Item::Create(item), tag);
                      if (isPlayers) OnUserInventoryUpdated(*userInv, tag);
                  });
    ListenForFailure(Inventory::OnUserInventoryItemAcquisitionFailed, OnUserInventroyCreditFailureEvent);
    m_backend.Add(Inventory::OnUserInventoryItemDebited, this,
                  [this](const InventoryRef& inventory, const VXUserInventoryItem& item, Tag tag) {
                      // The backend sends the whole inventory along with the debited item, so the
                      // new quantity comes from the copy and nothing is subtracted here.
                      if (!ReceiveUserInventory(inventory)) return;
                      OnSuccess(tag);
                      OnUserInventoryDebitedEvent(*userInv, QV_Item::Create(item), tag);
                      OnUserInventoryUpdated(*userInv, tag);
                  });
    ListenForFailure(Inventory::OnUserInventoryItemDebitFailed, OnUserInventroyDebitFailureEvent);
    m_backend.Add(Inventory::OnUserInventoryItemUpdated, this, [this](const VXUserInventoryItem& item, Tag tag) {
        if (!userInv) return;
        // Only the single item arrives here, so both copies have to be patched: the backend
        // client's and the game's. The first gets the item even if it wasn't there; the second is
        // changed only if it already knows the id.
        if (QV_ServerLayer::VXPlayerInventory) QV_ServerLayer::VXPlayerInventory->items[item.id] = item;
        const QV_Item updated = QV_Item::Create(item);
        if (QV_Item* known = userInv->Find(item.id)) *known = updated;
        OnSuccess(tag);
        OnUpdateUserItemSuccessEvent(*userInv, updated, tag);
    });
    ListenForFailure(Inventory::OnUserInventoryItemUpdateFailed, OnUpdateUserItemFailureEvent);
    m_backend.Add(Inventory::OnUserInventoryClearSuccess, this,
                  [this](const InventoryRef& inventory, const std::shared_ptr<VXUser>&, Text, Tag tag) {
                      if (!ReceiveUserInventory(inventory)) return;
                      OnSuccess(tag);
                      OnUserInventoryItemsClearedEvent(*userInv, tag);
                      OnUserInventoryUpdated(*userInv, tag);
                  });
    ListenForFailure(Inventory::OnUserInventoryClearFailed, OnUserInventoryItemsClearFailureEvent);

    // One handler serves three wallet events. The second argument is a further event to raise
    // after the general one, or null. A credit thus raises OnGetWalletSuccessEvent first and
    // OnCreditWalletSuccessEvent second.
    const auto listen = [this](auto& told, auto* booked) {
        m_backend.Add(told, this, [this, booked](const VXWallet& wallet, Tag tag) {
            // Another user's wallet is copied into this temporary, so that it can't overwrite the
            // player's. It is gone when the handler ends, so listeners must copy what they want to
            // keep.
            QV_Wallet others;
            QV_Wallet& known = player && IsMatched(*wallet.owner) ? player->wallet : others;
            known.CopyFrom(wallet);
            OnSuccess(tag);
            OnGetWalletSuccessEvent(known, tag);
            if (booked) (*booked)(known, tag);
        });
    };
    // The cast is needed because a bare nullptr gives the compiler no type for the auto*
    // parameter.
    listen(Wallet::OnWalletUpdated, static_cast<decltype(&OnCreditWalletSuccessEvent)>(nullptr));
    listen(Wallet::OnWalletCreditSuccess, &OnCreditWalletSuccessEvent);
    listen(Wallet::OnWalletDebitSuccess, &OnDebitWalletSuccessEvent);
    ListenForFailure(Wallet::OnWalletUpdateFailed, OnGetWalletFailureEvent);
    ListenForFailure(Wallet::OnWalletCreditFailed, OnCreditWalletFailureEvent);
    ListenForFailure(Wallet::OnWalletDebitFailed, OnDebitWalletFailureEvent);
}

/// Stores the inventory that the backend has sent. Returns false if it belongs to another user.
bool QV_AsyncMultiplayer::ReceiveUserInventory(const InventoryRef& inventory)
{
    // The order matters: the owner can be read only after the pointer has been found not to be
    // null.
    if (!player || !inventory || !IsMatched(*inventory->owner)) return false;
    userInv->CopyFrom(*inventory, TimeInSeconds());
    return true;
}

// The answer comes to the handler of OnGlobalInventoryRetrieved, which may go on to load the
// player's own items under the same tag.
void QV_AsyncMultiplayer::LoadGlobalInventory(Tag tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) QV_ServerLayer::VXGlobalInventory->Refresh(tag);
}

void QV_AsyncMultiplayer::UpdateUserInventoryItem(const QV_Item& item,
                                                  const std::map<std::string, std::string>& attribs, Tag tag)
{
    // This check also protects the lookup below, since operator[] on a missing id would insert an
    // empty item into the client's inventory.
    if (!HasPlayer() || !QV_ServerLayer::VXPlayerInventory->items.contains(item.id)) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        QV_ServerLayer::VXPlayerInventory->items[item.id].UpdateState(*currentPlayerUser, {.attribs = attribs}, tag);
}

// Takes items from the player. Without a value in once, the held stock must cover the quantity:
// with 2 held, a debit of 3 is dropped silently. With a value, the request goes out whatever is
// held here.
void QV_AsyncMultiplayer::DebitUserInventory(const QV_Item& item, Tag tag, Text once)
{
    if (!HasPlayer() || item.quantity < 1) return;
    const QV_Item* owned = userInv->GetItem(item.name);
    if (once.empty() && (!owned || owned->quantity < item.quantity)) return;
    // The item is found by name, and the id of the held entry is preferred. The caller's id is
    // used when nothing is held under that name, which can get this far only if once is set.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        QV_ServerLayer::VXPlayerInventory->DebitItem(owned ? owned->id : item.id, item.quantity, tag, once);
}

void QV_AsyncMultiplayer::TransferItemGlobalToUserInventory(const QV_Item& item, Tag tag)
{
    if (!HasPlayer() || item.quantity < 1 || item.id.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        QV_ServerLayer::VXPlayerInventory->AcquireItem(item.id, item.quantity, tag);
}

// Gives an item to a user known by name. For someone other than the player, the success event
// later carries null instead of an inventory.
void QV_AsyncMultiplayer::TransferItemGlobalToUserInventory(const QV_Item& item, const QV_User& toUser, Tag tag,
                                                            Text once)
{
    if (!HasPlayer() || item.quantity < 1 || item.id.empty() || toUser.userName.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        QV_ServerLayer::VXPlayerInventory->AcquireItem(*VXUser::Make("username", toUser.userName), item.id,
                                                       item.quantity, tag, once);
}

void QV_AsyncMultiplayer::TransferItemFromUserToUserInventory(Text itemName, int64_t qty, Text toUserName, Tag tag)
{
    // The inventory is searched only when there is a player, so a missing player and an item that
    // isn't owned end in the same early return.
    const QV_Item* owned = HasPlayer() ? userInv->GetItem(itemName) : nullptr;
    if (!owned || qty < 1 || owned->quantity < qty || IsMatched(toUserName)) return;
    // gifts are only sent to members of the player's clan, since the server allows no others
    if (!PlayersClan() || !PlayersClan()->HasMember(toUserName)) return;
    // The receiver is passed on as JSON text, here with the user name as the id and a mode that
    // says so.
    const Json receiver = Json::Members{{"mode", "username"}, {"id", toUserName}};
    if (const BusyCount::Gate gate = InitialCheck(tag))
        QV_ServerLayer::VXPlayerInventory->TransferItem("user", receiver.Write(), owned->id, qty, tag);
}

// Loads the player's items, but at most once in six seconds while an answer is pending. After a
// load at 1000, a call at 1005 is dropped without an event and one at 1006 goes out.
void QV_AsyncMultiplayer::LoadUserInventory(Tag tag)
{
    constexpr int64_t apart = 6;
    const int64_t now = TimeInSeconds();
    if (!HasPlayer() || !QV_ServerLayer::VXPlayerInventory || now < m_inventoryAskedOn + apart) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    // This is set after the gate, so a refused call doesn't start the wait, and before the
    // refresh, so that an answer arriving during that call couldn't have its reset overwritten.
    m_inventoryAskedOn = now;
    QV_ServerLayer::VXPlayerInventory->Refresh(tag);
}

// Works for any user. The wallet handler decides by the owner whether the answer updates the
// player's wallet or is merely passed to listeners.
void QV_AsyncMultiplayer::GetWallet(Text uName, Tag tag)
{
    if (uName.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) GetUser(uName)->wallet.Refresh(tag);
}

// Converts the amounts one by one into the client's type. An empty map would give an empty result,
// but both callers turn that away beforehand.
static VXWallet::Currencies AmountsOf(const std::map<std::string, float>& currencies)
{
    VXWallet::Currencies amounts;
    for (const auto& [name, amount] : currencies) amounts[name] = amount;
    return amounts;
}

// The local wallet isn't touched here. The new balance arrives with the success event and is
// copied as a whole, so adding the amounts here as well would show them early.
void QV_AsyncMultiplayer::CreditWallet(const std::map<std::string, float>& currencies, Tag tag)
{
    if (!HasPlayer() || currencies.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->wallet.Credit(AmountsOf(currencies), tag);
}

// The amounts aren't compared with the local wallet. If the backend declines the debit, that is
// told through OnDebitWalletFailureEvent.
void QV_AsyncMultiplayer::DebitWallet(const std::map<std::string, float>& currencies, Tag tag)
{
    if (!HasPlayer() || currencies.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->wallet.Debit(AmountsOf(currencies), tag);
}
