/*
 * Turns the backend's gift messages into gifts and requests, and answers which of them are still
 * open at a given time. A gift or request carries its content as JSON attributes plus an expiry
 * time, and that time decides, together with bClaimed or bReplied, what counts as open. Callers
 * pass the time in, so that one moment applies to a whole count.
 */
#include "backend/QV_Gifts.h"

#include "backend/Countdown.h"
#include "backend/QV_Item.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/client/VXGifts.h"
#include "engine/data/Text.h"

#include <algorithm>

// --- The content

QV_GiftData::QV_GiftData(const QV_Item& item, const std::string& requestId, int64_t asked, int64_t received)
{
    customData.Set("item", item.id);
    customData.Set("quantity", item.quantity);
    customData.Set("request_id", requestId);
    // Without a request, the quantity given also counts as the quantity asked for: 5 items and an
    // empty requestId yield "5", whatever asked is. With a request, asked is written as it is.
    customData.Set("req_qty", std::to_string(requestId.empty() ? item.quantity : asked));
    customData.Set("recv_qty", std::to_string(received));
}

QV_GiftData::QV_GiftData(const VXGiftRequest& request) : expiryTimeStamp(std::max<int64_t>(request.expiry_timestamp, 0))
{
    if (request.items.empty()) return;
    customData = request.items.front().attribs;
    const Json& expiry = customData["expiry"];
    // The request's own expiry takes precedence. Only if it is zero or negative does the item's
    // attribute count, which may be a text or a number.
    if (expiryTimeStamp == 0) expiryTimeStamp = Text::ToInt64(expiry.Text()).value_or(expiry.Int64());
}

std::string QV_GiftData::TimeRemainingStr(int64_t now) const
{
    const int64_t left = expiryTimeStamp - now;
    // Agrees with IsExpired at the boundary: with an expiry of 100, a gift is still valid at 100
    // with 0 seconds left, and expired at 101.
    return expiryTimeStamp == 0 || left < 0 ? "" : CountdownText(left);
}

VXGiftItem QV_GiftData::ToBackend() const { return {.attribs = customData, .auto_process = true}; }

// --- Gifts

QV_Gift QV_Gift::Create(const VXGiftRequest& sent)
{
    return {.id = sent.request_id, .fromUser = QV_User::Create(*sent.sender), .giftData = QV_GiftData(sent)};
}

void QV_Gifts::AddGift(const VXGiftRequest& sent)
{
    auto known = std::ranges::find(giftList, sent.request_id, &QV_Gift::id);
    if (known == giftList.end()) known = giftList.emplace(known);
    // Create returns an unclaimed gift, so the mark has to survive the assignment; otherwise a
    // gift that is sent twice could be claimed twice.
    const bool wasClaimed = known->bClaimed;
    *known = QV_Gift::Create(sent);
    known->bClaimed = wasClaimed;
}

std::optional<QV_GiftData> QV_Gifts::ClaimGift(const std::string& id, int64_t now)
{
    const auto gift = std::ranges::find(giftList, id, &QV_Gift::id);
    if (gift == giftList.end() || gift->bClaimed || gift->giftData.IsExpired(now)) return std::nullopt;
    gift->bClaimed = true;
    return gift->giftData;
}

int QV_Gifts::UnClaimedGifts(int64_t now) const
{
    return static_cast<int>(std::ranges::count_if(
        giftList, [=](const QV_Gift& gift) { return !gift.bClaimed && !gift.giftData.IsExpired(now); }));
}

// --- Requests of others

QV_GiftRequest QV_GiftRequest::Create(const VXGiftRequest& request)
{
    return {.id = request.request_id, .user = QV_User::Create(*request.sender), .giftData = QV_GiftData(request)};
}

VXGiftRequest QV_GiftRequest::ToBackend() const
{
    return {.request_id = id, .sender = user->GetVXUser(), .items = {giftData.ToBackend()}};
}

int QV_GiftRequests::PendingReplies(int64_t now) const
{
    return static_cast<int>(std::ranges::count_if(requestList, [=](const QV_GiftRequest& request) {
        return !request.bReplied && !request.giftData.IsExpired(now);
    }));
}

void QV_GiftRequests::StartPoolingRequests()
{
    // While pages are still arriving, another call mustn't start over.
    if (pages.IsRunning() || !QV_ServerLayer::IsGiftingEnabled) return;
    pages.Begin();
    QV_AsyncMultiplayer::Instance()->friends.GetPendingGiftRequests(pages.Start(), pages.Size(), {});
}
