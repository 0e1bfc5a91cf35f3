/*
 * Builds the lookup of synergies in stages: a table file fills a list, a smaller file may replace
 * entries of that list, and the list is then copied into shared read-only entries keyed by id. A
 * merge after the last stage would change the list but not what GetSynergy returns.
 */
#include "roster/synergies/SynergyCollection.h"

#include "core/data/LiteFile.h"
#include "engine/base/Fields.h"
#include "roster/DataTables.h"

#include <algorithm>

struct SynergyTable
{
    std::vector<SynergyData> m_SynergyList;

    void Describe(Fields& f) { MEMBERS(f, m_SynergyList); }
};

void SynergyCollection::Load()
{
    m_SynergyList = DataTables::Read<SynergyTable>("SynergyFiles/SynergyCollection.txt").m_SynergyList;
}

Routine SynergyCollection::CheckAndMergeSynergyCollectionLite()
{
    if (!IsInitialized() || LiteFile::IsOff("DISABLE_SYNERGY_LITE")) co_return;
    LiteFile file("SynergyFiles/SynergyCollectionLite.txt");
    co_await Until([&] { return file.HasArrived(); });
    SynergyTable lite;
    if (!file.Read(lite)) co_return;
    for (SynergyData& changed : lite.m_SynergyList) {
        // A changed synergy replaces the old entry as a whole, not field by field. If the id is
        // new, nothing is erased and the synergy is just added.
        std::erase_if(m_SynergyList, [&](const SynergyData& old) { return old.m_eSynergyID == changed.m_eSynergyID; });
        m_SynergyList.push_back(std::move(changed));
    }
}

void SynergyCollection::InitializeData()
{
    m_CollectionSynergies.clear();
    // The first entry of an id wins; later ones are only logged.
    for (const SynergyData& synergy : m_SynergyList)
        if (!m_CollectionSynergies.try_emplace(synergy.m_eSynergyID, std::make_shared<const SynergyData>(synergy))
                 .second)
            GameLog::Warn("A synergy is there twice: " + EnumText(synergy.m_eSynergyID));
}

std::shared_ptr<const SynergyData> SynergyCollection::GetSynergy(eSynergyID id) const
{
    const auto found = m_CollectionSynergies.find(id);
    return found == m_CollectionSynergies.end() ? nullptr : found->second;
}

int SynergyCollection::GetSynergyOrder(eSynergyID id)
{
    constexpr int besideTheTenth = 11;
    const int place = static_cast<int>(id);
    // Id 11 shares place 10 with id 10; every other id is its own place.
    return place == besideTheTenth ? place - 1 : place;
}

void SynergyData::Describe(Fields& f)
{
    MEMBERS(f, m_eSynergyID, m_eStatType, m_eReqShowType, m_eReqClassType, m_eReqGameMode, m_eAffectedCharacters,
            m_eBonusEnabledCharacters, m_fStatBoost, m_fStatBoostMax, m_fRatingBoost, m_fRatingBoostMax);
}
