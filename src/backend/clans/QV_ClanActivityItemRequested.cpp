/*
 * Keeps the account of one request for items: what was asked, who has given how much, and how long
 * it stays open. Parse reads the request, AddAnswer adds one answer at a time to the senders and
 * the sums, and Refresh and Update derive the remaining time from the clock. The item comes from
 * the catalogue, which may not be there yet; until it is found, answers are turned down and the
 * request doesn't count as open.
 */
#include "backend/clans/QV_ClanActivityItemRequested.h"

#include "backend/QV_Gifts.h"
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Reply.h"
#include "backend/client/VXGifts.h"
#include "engine/data/Text.h"

#include <algorithm>

using Manager = QV_AsyncMultiplayer;

// --- Reading and writing

/// Reads a quantity of items. It has an upper limit, so that sums can't overflow, whatever other players' games send.
static int64_t NumberOf(const Json& told)
{
    // Text that isn't a number and negative values become 0. At the limit of 253402300799, it
    // would take about 36 million answers to overflow a sum. Times pass through here too, so a
    // missing expiry time becomes 0, which means that the request never expires.
    return std::clamp<int64_t>(Text::ToInt64(Reply::Text(told)).value_or(0), 0, QV_ClanJoinRequest::never);
}

/// Reads an item's id and quantity.
static std::pair<std::string, int64_t> ItemOf(const Json& told)
{
    const Json& item = told["extra"][0]["item"];
    return {Reply::Text(item["item"]), NumberOf(item["quantity"])};
}

/// Returns the user whom the attributes name; null if they name none.
static std::shared_ptr<QV_User> UserOf(const QV_Clan& clan, const Json& attribs)
{
    const std::string name = Reply::Text(attribs["username"]);
    // A member is returned as the clan knows it. The attributes are only read for a user who isn't
    // in the clan.
    if (const auto member = clan.GetMember(name); member || name.empty()) return member;
    const auto user = QV_User::Create(name);
    for (const auto& [key, value] : attribs.AllMembers())
        (void)QV_Account::FillAttribute(FieldsOf<QV_Account>(), static_cast<QV_Account*>(user.get()), key,
                                        Reply::Text(value));
    return user;
}

void QV_ClanActivityItemRequested::Parse(const QV_Clan& clan, const Json& extraData)
{
    const Json& request = extraData["request"];
    customData = Reply::Text(extraData["customData"]);
    id = Reply::Text(request["id"]);
    expiryTimeStamp = NumberOf(request["expiry_time"]["timestamp"]);
    requestTimeStamp = NumberOf(request["req_time"]["timestamp"]);
    user = UserOf(clan, request["sender"]["attribs"]);
    if (user) role = user->clanRole;
    // The id and quantity are kept, so that Refresh and Update can look for the item again if the
    // catalogue isn't there yet.
    std::tie(tempItemId, tempQty) = ItemOf(request);
    FindItem();
}

std::optional<QV_ClanActivityItemRequested::Gift> QV_ClanActivityItemRequested::AddAnswer(const QV_Clan& clan,
                                                                                          const Json& response)
{
    const auto [given, amount] = ItemOf(response);
    const User giver = UserOf(clan, response["respondent"]["attribs"]);
    // A refused answer leaves no trace in the sums or in idList, so it can still be added later,
    // once the item is known.
    if (!giver || !item || given != item->id || amount < 1) return std::nullopt;
    const PastMoment time = NumberOf(response["reply_time"]["timestamp"]);
    // An answer that is already known also yields a gift, but with isNews false.
    const bool isNews = AddSender(giver, amount, time, Reply::Text(response["id"]));
    return Gift{.giver = giver, .amount = amount, .isNews = isNews};
}

// Keeps one entry for each giving member, and counts each of that member's answers once, by its
// id. If a member gives 3 with answer a1 and 2 with a2, there is one entry with quantity 5, and
// itemsReceived grows by 5. If a1 comes again, the sums stay and the result is false. The item
// must be known, as AddAnswer makes sure.
bool QV_ClanActivityItemRequested::AddSender(const User& sender, int64_t qty, int64_t timestamp,
                                             const std::string& answerId)
{
    // Answers may come in any order, so an older one mustn't set the time back.
    replyTimeStamp = std::max<int64_t>(replyTimeStamp, timestamp);
    auto known =
        std::ranges::find_if(senders, [&](const QV_ItemSender& one) { return one.user->IsMatched(sender->userName); });
    if (known == senders.end())
        known = senders.insert(known, {.user = sender, .itemName = item->name, .lastTimestamp = timestamp});
    else if (std::ranges::find(known->idList, answerId) != known->idList.end())
        return false;
    known->idList.push_back(answerId);
    known->quantity += qty;
    itemsReceived += qty;
    if (Manager::IsMatched(sender->userName)) itemsGiven += qty;
    if (AllItemsReceived()) timeRemaining = 0;
    // An answer from before the login isn't news, even if the game sees it now for the first time.
    return timestamp > Manager::Instance()->player->loggedInOn;
}

// --- Answers and expiry

/// Looks up the requested item in the catalogue, which may arrive after the request.
void QV_ClanActivityItemRequested::FindItem()
{
    const Manager* backend = Manager::Instance();
    if (!item && backend && backend->globalInv)
        item = backend->globalInv->CreateItem(backend->globalInv->GetItemName(tempItemId), tempQty);
}

void QV_ClanActivityItemRequested::Refresh()
{
    FindItem();
    // Without both times, the remaining time stays as it is. IsValid ignores it if there is no
    // expiry time.
    if (std::min(expiryTimeStamp, requestTimeStamp) < 1) return;
    timeRemaining = expiryTimeStamp - Manager::TimeInSeconds();
    // Only a request that is still open by its own expiry time gets the extra seconds: if it
    // expires at 1000, the result is 40 at 990, but 0 at 1000.
    if (timeRemaining > 0) timeRemaining += TimeOffset;
    if (AllItemsReceived()) timeRemaining = 0;
}

void QV_ClanActivityItemRequested::Update()
{
    FindItem();
    // Counts down what Refresh has set, extra seconds included: with expiry at 1000, 20 are left
    // at 1010. A request that has reached 0 isn't opened again here.
    if (timeRemaining > 0)
        timeRemaining = std::max<int64_t>(expiryTimeStamp + TimeOffset - Manager::TimeInSeconds(), 0);
    if (AllItemsReceived()) timeRemaining = 0;
}

bool QV_ClanActivityItemRequested::IsValid() const
{
    return (expiryTimeStamp < 1 || timeRemaining > 0) && item && itemsReceived < item->quantity;
}

bool QV_ClanActivityItemRequested::IsMine() const { return user && Manager::IsMatched(user->userName); }

bool QV_ClanActivityItemRequested::CanDonate() const
{
    const Manager* backend = Manager::Instance();
    // IsValid also ensures that the item is known, which the lines below need.
    if (!IsValid() || IsMine() || !backend || !backend->userInv) return false;
    const QV_Item* own = backend->userInv->GetItem(item->name);
    return own && own->quantity > 0;
}

std::optional<VXGiftRequest> QV_ClanActivityItemRequested::Answer(const QV_Item& given) const
{
    // The limit is the whole quantity asked for, not what is still missing: for a request of 10
    // with 7 received, an answer with 5 is possible.
    if (id.empty() || !user || !item || given.quantity < 1 || given.quantity > item->quantity) return std::nullopt;
    return VXGiftRequest{.request_id = id,
                         .sender = user->GetVXUser(),
                         .items = {QV_GiftData(given, id, item->quantity, itemsReceived).ToBackend()}};
}
