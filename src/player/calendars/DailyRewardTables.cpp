#include "player/calendars/DailyRewardTables.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"

using namespace QV_DailyRewards;

int64_t QV_DailyRewards::SecondsOf(const std::string& date)
{
    std::optional<DateTime> time = date.empty() ? std::nullopt : Utility::ParseDateTime(date);
    return time ? time->UnixSeconds() : 0;
}

/// Reads a date without a year, for the given year. Absent if the date contains a year.
static std::optional<int64_t> SecondsOf(const std::string& day, int year)
{
    std::optional<DateTime> time = DateTime::Parse(day + " " + std::to_string(year), "d MMM yyyy");
    return time ? std::optional(time->UnixSeconds()) : std::nullopt;
}

QV_RewardSetDataCollection::Time QV_RewardSetDataCollection::TimeIn(int64_t now) const
{
    const int year = DateTime::FromUnixSeconds(static_cast<double>(now)).Year();
    const auto begins = ::SecondsOf(StartDate, year), ends = ::SecondsOf(EndDate, year);
    if (!begins || !ends) return {QV_DailyRewards::SecondsOf(StartDate), QV_DailyRewards::SecondsOf(EndDate)};
    if (*begins < *ends) return {*begins, *ends};
    // A set of rewards may begin in one year and end in the next. From January until its end, it began in the year
    // before.
    if (now < *ends) return {::SecondsOf(StartDate, year - 1).value_or(*begins), *ends};
    return {*begins, ::SecondsOf(EndDate, year + 1).value_or(*ends)};
}

RewardItem CalendarItem::Reward() const
{
    const bool isPremium =
        ItemCat == eItemCategory::GACHA_SHARDS && SubType1 == static_cast<int>(GachaType::PREMIUM_SHARDS);
    return {ItemCat, isPremium ? static_cast<int>(premiumCase) : SubType1, SubType2, Quantity};
}

const std::vector<QV_RawRewardData>& QV_RewardSetDataCollection::Rewards() const
{
    static const std::vector<QV_RawRewardData> none;
    return SetDataCollection.empty() ? none : SetDataCollection.front().RewardsList;
}

size_t QV_RewardData::IndexOf(const std::string& setKey) const
{
    for (size_t i = 0; i < DailyRewardSetDataCollection.size(); ++i)
        if (DailyRewardSetDataCollection[i].SetKey == setKey) return i;
    return 0;
}

void CalendarItem::Describe(Fields& f) { MEMBERS(f, ItemCat, SubType1, SubType2, Quantity); }
void QV_RawRewardData::Describe(Fields& f)
{
    MEMBERS(f, key, index, isDoubler);
    f("item", item).Key("RewardItem");
}
void QV_RewardSetData::Describe(Fields& f) { MEMBERS(f, RewardsList); }
void QV_RewardSetDataCollection::Describe(Fields& f)
{
    MEMBERS(f, SetKey, ResetKey, StartDate, EndDate, SetDataCollection);
}
/// Lists what a calendar's table can set. How a reward is delivered isn't among it: a reward always waits on the
/// calendar until the player claims it.
void QV_DailyRewardConfig::Describe(Fields& f)
{
    MEMBERS(f, DailyRewardUnlockInterval, DailyRewardUserReturnDuration, CycleRestartSetKey, IsCalendarBased, StartTime,
            RewardTitle);
}
void QV_RewardData::Describe(Fields& f) { MEMBERS(f, Configuration, DailyRewardSetDataCollection); }
void DailyRewardIndex::Describe(Fields& f) { MEMBERS(f, FileNames); }
