#include "modes/events/EventConfigSO.h"

#include "engine/base/Fields.h"
#include "engine/data/Json.h"

void RwdConfig::Describe(Fields& f) { MEMBERS(f, rwItem, subType1, subType2, qty); }
void RwdsContainer::Describe(Fields& f)
{
    MEMBERS(f, rwds, cond, m_selectedCondType, m_selectedOpType, m_CondLimitVal, m_CondOutOfVal);
}
void RwdContainer::Describe(Fields& f)
{
    MEMBERS(f, cond, rwd, m_selectedCondType, m_selectedOpType, m_CondLimitVal, m_CondOutOfVal);
}
void EventConfigSO::Describe(Fields& f) { MEMBERS(f, rankRewards, allianceRewards, progressRewards); }

// Packs a reward with the keys that the data of leagues uses.
static Json Packed(const RwdConfig& reward)
{
    return Json::Members{
        {"rwItem", reward.rwItem}, {"subType1", reward.subType1}, {"subType2", reward.subType2}, {"qty", reward.qty}};
}
static Json Packed(const RwdContainer& entry)
{
    return Json::Members{{"cond", entry.cond}, {"rwd", Packed(entry.rwd)}};
}
template <class Entry> static Json Packed(const std::vector<Entry>& entries)
{
    Json list = Json::List();
    for (const Entry& entry : entries) list.Add(Packed(entry));
    return list;
}
static Json Packed(const RwdsContainer& entry)
{
    return Json::Members{{"rwds", Packed(entry.rwds)}, {"cond", entry.cond}};
}

std::string EventConfigSO::Pack() const
{
    return Json(Json::Members{{"rankRewards", Packed(rankRewards)},
                              {"allianceRewards", Packed(allianceRewards)},
                              {"progressRewards", Packed(progressRewards)}})
        .WriteIndented();
}
