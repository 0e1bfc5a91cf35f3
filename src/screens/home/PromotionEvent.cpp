/*
 * Reads promotions from remote variables, decides which are due, shows the most important one that
 * can be shown and counts its appearance. Load() joins the remote list with what the device
 * remembers, and IsDue() judges the result. ShowAvailablePriorityPromotion() sorts the due ones
 * and tries them in turn. Only the one that was shown goes to Remember(), which writes the counts
 * back for the next Load().
 */
#include "screens/home/PromotionEvent.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "screens/events/PanelPopupNewsEvent.h"
#include "screens/store/PanelMenuStore.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

/// Where the kinds are listed, and where it is kept what was seen of them.
struct Source
{
    const char* payload;
    const char* seen;
};
static Source SourceOf(ePromotionType type)
{
    switch (type) {
    case ePromotionType::WHATS_NEW:
        return {"WHATSNEW_PROMO_PAYLOAD", "whatsnew_promo_data"};
    case ePromotionType::EVENT:
        return {"EVENT_PROMO_PAYLOAD", "event_promo_data"};
    // Offers use the default, and so would any kind added later without a case of its own.
    default:
        return {"OFFER_PROMO_PAYLOAD", "offer_promo_data"};
    }
}

bool Promotion::IsDue(int64_t now) const
{
    constexpr int64_t hour = 3600;
    const bool isAlways = AppearingTimeRangeMin == -1 && AppearingTimeRangeMax == -1;
    // Both limits are exclusive: with 100 and 200, a promotion can appear from 101 to 199. A
    // minimum of -1 alone leaves the start open.
    const bool isInRange = isAlways || (AppearingTimeRangeMin < now && now < AppearingTimeRangeMax);
    // The division drops incomplete hours. With an interval of 72, 259199 seconds make 71 hours,
    // which is too soon, and 259200 are enough. The first appearance needs no rest.
    const bool hasRested = AppearedCount == 0 || (now - AppearedLastTime) / hour >= AppearingInterval;
    return isInRange && AppearedCount < AppearingCount && hasRested;
}

// --- Lists

static int64_t NumberIn(const std::vector<std::string>& fields, size_t place)
{
    // A missing field and one that isn't a number both give 0.
    return place < fields.size() ? Text::ToInt64(fields[place]).value_or(0) : 0;
}

static std::vector<std::vector<std::string>> Rows(const std::string& text, const char* between)
{
    std::vector<std::vector<std::string>> rows;
    // Empty rows are left out, so that callers can read the first field of each row.
    for (const std::string& row : Text::Split(text, "~"))
        if (!row.empty()) rows.push_back(Text::Split(row, between));
    return rows;
}

std::vector<Promotion> PromotionEvent::Load(ePromotionType type)
{
    constexpr size_t needed = 8;
    const std::string payload = PluginsManager::GetVariableValue(SourceOf(type).payload);
    // A row here is the id, the count and the time, as in "1_2_5000". Ids must therefore contain
    // neither "_" nor "~".
    const auto seen = Rows(PlayerPrefsManager::GetString(SourceOf(type).seen), "_");
    std::vector<Promotion> all;
    for (const std::vector<std::string>& fields : Rows(payload, ";")) {
        if (fields.size() < needed) continue; // "-1" where there are none
        all.push_back({.PromoType = type,
                       .PromoID = fields[0],
                       .Subject = fields[1],
                       .AppearingCount = static_cast<int>(NumberIn(fields, 2)),
                       .AppearingInterval = static_cast<int>(NumberIn(fields, 3)),
                       .AppearingTimeRangeMin = NumberIn(fields, 4),
                       .AppearingTimeRangeMax = NumberIn(fields, 5),
                       .DescriptionStr = fields[6],
                       .Priority = static_cast<int>(NumberIn(fields, 7)),
                       .ImageURL = fields.size() > needed ? fields[needed] : ""});
        const auto known = std::ranges::find_if(seen, [&](const auto& row) { return row.front() == fields[0]; });
        // A promotion without a record keeps the defaults, a count of 0 and a last time of -1, and
        // so counts as not shown yet.
        if (known == seen.end()) continue;
        all.back().AppearedCount = static_cast<int>(NumberIn(*known, 1));
        all.back().AppearedLastTime = NumberIn(*known, 2);
    }
    return all;
}

/// Those that are no longer listed are forgotten.
void PromotionEvent::Remember(const Promotion& shown)
{
    std::string seen;
    // Loads the list afresh and writes all of it, since one string holds the records of the whole
    // kind. If promotion 1 of two unseen ones is shown at 5000, the result is "1_1_5000~2_0_-1".
    for (const Promotion& each : Load(shown.PromoType)) {
        const bool isIt = each.PromoID == shown.PromoID;
        seen +=
            Text::Format("{0}{1}_{2}_{3}", seen.empty() ? "" : "~", each.PromoID, each.AppearedCount + (isIt ? 1 : 0),
                         isIt ? GameManager::TimeInSeconds() : each.AppearedLastTime);
    }
    PlayerPrefsManager::SetString(SourceOf(shown.PromoType).seen, seen);
}

// --- On the screen

/// Events of the calendar come again and again, with a number behind their name each time.
static EventManager::EventPtr EventOf(const Promotion& promotion)
{
    const auto isIt = [&](const EventManager::EventPtr& event) {
        const bool isNew = !event->bIsSelected || event->mode == eGameMode::QUEST; // quests begin by themselves
        return event->Status() == QV_LeagueStatus::Started && isNew && event->IsPlayerLevelEligible() &&
               (event->league->id == promotion.Subject || event->league->id.starts_with(promotion.Subject + "_"));
    };
    const EventManager::Events& events = EventManager::Current().All();
    const auto event = std::ranges::find_if(events, isIt);
    return event == events.end() ? nullptr : *event;
}

// Returns false if the event or product can't be shown now, so that the caller can try the next
// promotion.
static bool Show(const Promotion& promotion)
{
    if (promotion.PromoType == ePromotionType::EVENT) {
        const EventManager::EventPtr event = EventOf(promotion);
        if (event) PanelPopupNewsEvent::Promote(event, promotion.DescriptionStr);
        return event != nullptr;
    }
    const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(promotion.Subject);
    if (!product || !product->GetItemValid()) return false;
    PanelMenuStore::OnStoreAttemptInfo(*product);
    return true;
}

bool PromotionEvent::ShowAvailablePriorityPromotion()
{
    std::vector<Promotion> due;
    for (ePromotionType type : {ePromotionType::EVENT, ePromotionType::OFFER}) {
        // Below the level that unlocks events, only offers are considered.
        const bool isTooEarly =
            type == ePromotionType::EVENT && PlayerData::Level() < GameVariables::Instance().PvEEventUnlockLevel;
        if (!isTooEarly) std::ranges::copy(Load(type), std::back_inserter(due));
    }
    std::erase_if(due, [now = GameManager::TimeInSeconds()](const Promotion& each) { return !each.IsDue(now); });
    // The sort is stable, so with equal priorities events stay ahead of offers, and each kind
    // keeps its listed order.
    std::ranges::stable_sort(due, {}, &Promotion::Priority);
    // The search itself does the showing: it calls Show() on one promotion after another and stops
    // at the first success, so at most one appears.
    const auto shown = std::ranges::find_if(due, Show);
    if (shown == due.end()) return false;
    PromotionEvent::Remember(*shown);
    return true;
}
