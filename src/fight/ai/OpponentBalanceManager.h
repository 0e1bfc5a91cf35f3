// The balance table: one row for each behaviour of the computer opponent. It ships with the game, and a remote data
// file may replace it.
#pragma once

#include "engine/data/DataAsset.h"
#include "fight/ai/OpponentBalanceInfo.h"

class OpponentBalanceManager : public DataAsset
{
public:
    /// The table in force: the packaged one, or the remote one where that is sound.
    static OpponentBalanceManager Current();

    std::vector<OpponentBalanceInfo> m_OppBalInfoList;

    /// A behaviour without a row plays as the normal one does.
    OpponentBalanceInfo GetBalanceInfo(eAiBalanceInfo key) const;
    void Load();

    void Describe(Fields& f) override;
};
