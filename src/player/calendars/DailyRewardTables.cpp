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

int64_t QV_RewardSetDataCollection::Begins() const { return SecondsOf(StartDate); }
int64_t QV_RewardSetDataCollection::Ends() const { return SecondsOf(EndDate); }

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
void QV_DailyRewardConfig::Describe(Fields& f)
{
    MEMBERS(f, DailyRewardUnlockInterval, DailyRewardUserReturnDuration, NumberOfRewardsToShow, CycleRestartSetKey,
            IsCalendarBased, StartTime, RewardTitle);
}
void QV_RewardData::Describe(Fields& f) { MEMBERS(f, Configuration, DailyRewardSetDataCollection); }
void DailyRewardIndex::Describe(Fields& f) { MEMBERS(f, FileNames); }
