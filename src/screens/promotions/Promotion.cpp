#include "screens/promotions/Promotion.h"

#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

/// The remote variable that lists promotions of a kind, and the setting that stores how often the player has seen them.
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
    case ePromotionType::MORE_GAMES:
        return {"MORE_GAMES_PROMO_PAYLOAD", "more_games_promo_data"};
    default:
        return {"OFFER_PROMO_PAYLOAD", "offer_promo_data"};
    }
}

bool Promotion::IsInRange(int64_t now) const
{
    const bool isAlways = AppearingTimeRangeMin == -1 && AppearingTimeRangeMax == -1;
    return isAlways || (AppearingTimeRangeMin < now && now < AppearingTimeRangeMax);
}

bool Promotion::IsDue(int64_t now) const
{
    constexpr int64_t hour = 3600;
    // whether enough hours have passed since the last appearance; if that lies in the future, the device's clock was
    // wrong, and it doesn't count
    const bool hasRested =
        AppearedCount == 0 || now < AppearedLastTime || (now - AppearedLastTime) / hour >= AppearingInterval;
    return IsInRange(now) && AppearedCount < AppearingCount && hasRested && !IsActionTapped;
}

// --- Lists

static int64_t NumberIn(const std::vector<std::string>& fields, size_t place, int64_t otherwise = 0)
{
    return place < fields.size() ? Text::ToInt64(fields[place]).value_or(otherwise) : otherwise;
}

static std::vector<std::vector<std::string>> RowsOf(const std::string& text, const char* between)
{
    std::vector<std::vector<std::string>> rows;
    for (const std::string& row : Text::Split(text, "~"))
        if (!row.empty()) rows.push_back(Text::Split(row, between));
    return rows;
}

/// Returns the promotion's id without "_", which separates the fields of the stored setting.
static std::string KeyOf(const std::string& id) { return Text::Replace(id, "_", "-"); }

std::vector<Promotion> Promotion::Load(ePromotionType type)
{
    constexpr size_t needed = 8;
    const std::string payload = PluginsManager::GetVariableValue(SourceOf(type).payload);
    const auto seen = RowsOf(PlayerPrefsManager::GetString(SourceOf(type).seen), "_");
    std::vector<Promotion> all;
    for (const std::vector<std::string>& fields : RowsOf(payload, ";")) {
        if (fields.size() < needed) continue; // a list without promotions is "-1", which has too few fields
        all.push_back({.PromoType = type,
                       .PromoID = fields[0],
                       .Subject = fields[1],
                       .AppearingCount = static_cast<int>(NumberIn(fields, 2)),
                       .AppearingInterval = static_cast<int>(NumberIn(fields, 3)),
                       // the first day on which the promotion may appear; -1: there is none, so the promotion is always
                       // valid
                       .AppearingTimeRangeMin = NumberIn(fields, 4, -1),
                       .AppearingTimeRangeMax = NumberIn(fields, 5, -1),
                       .DescriptionStr = fields[6],
                       .Priority = static_cast<int>(NumberIn(fields, 7)),
                       .ImageURL = fields.size() > needed ? fields[needed] : ""});
        const auto known = std::ranges::find_if(seen, [&](const auto& row) { return row.front() == KeyOf(fields[0]); });
        if (known == seen.end()) continue;
        all.back().AppearedCount = static_cast<int>(NumberIn(*known, 1));
        all.back().AppearedLastTime = NumberIn(*known, 2, -1);
        all.back().IsActionTapped = known->size() > 3 && (*known)[3] == "1";
    }
    return all;
}

/// Changes what is stored about a promotion. Promotions that are no longer listed are forgotten.
template <class Change> static void ChangeRecord(const Promotion& which, const Change& change)
{
    if (which.PromoID.empty()) return;
    std::vector<std::string> seen;
    for (Promotion& each : Promotion::Load(which.PromoType)) {
        if (each.PromoID == which.PromoID) change(each);
        seen.push_back(Text::Format("{0}_{1}_{2}", KeyOf(each.PromoID), each.AppearedCount, each.AppearedLastTime));
        if (which.PromoType == ePromotionType::MORE_GAMES) seen.back() += each.IsActionTapped ? "_1" : "_0";
    }
    PlayerPrefsManager::SetString(SourceOf(which.PromoType).seen, Text::Join(seen, "~"));
}

void Promotion::CountAppearance() const
{
    ChangeRecord(*this, [](Promotion& it) {
        ++it.AppearedCount;
        it.AppearedLastTime = GameManager::TimeInSeconds();
    });
}

void Promotion::StoreVisit() const
{
    ChangeRecord(*this, [](Promotion& it) { it.IsActionTapped = true; });
}
