// The reward lists of an event as its author has them in an asset, and as a league takes them.
//
//     play --event-rewards PrizeNight.json
#pragma once

#include "engine/data/DataAsset.h"

struct RwdConfig
{
    std::string rwItem, subType1, subType2;
    int qty = 0;

    void Describe(Fields& f);
};

/// Whoever meets the condition gets all of it.
struct RwdsContainer
{
    std::vector<RwdConfig> rwds;
    std::string cond; // "top;<=;1"
    int m_selectedCondType = 0, m_selectedOpType = 0, m_CondLimitVal = 0, m_CondOutOfVal = 0;

    void Describe(Fields& f);
};

/// The same with one thing.
struct RwdContainer
{
    std::string cond;
    RwdConfig rwd;
    int m_selectedCondType = 0, m_selectedOpType = 0, m_CondLimitVal = 0, m_CondOutOfVal = 0;

    void Describe(Fields& f);
};

class EventConfigSO : public DataAsset
{
public:
    std::vector<RwdContainer> rankRewards;
    std::vector<RwdsContainer> allianceRewards;
    std::vector<RwdContainer> progressRewards;

    void Describe(Fields& f) override;
    /// Without what only the author needs.
    std::string Pack() const;
};
