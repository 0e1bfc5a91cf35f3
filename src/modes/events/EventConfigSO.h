// The reward lists of an event as an asset that its author edits. They are converted to the form that leagues use:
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

/// A condition and several rewards. A player who meets the condition gets all of them.
struct RwdsContainer
{
    std::vector<RwdConfig> rwds;
    std::string cond; // the condition for the rewards, for example "top;<=;1"; see RwdCondition
    int m_selectedCondType = 0, m_selectedOpType = 0, m_CondLimitVal = 0, m_CondOutOfVal = 0;

    void Describe(Fields& f);
};

/// A condition and a single reward.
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
    /// Writes the asset without what only its author needs.
    std::string Pack() const;
};
