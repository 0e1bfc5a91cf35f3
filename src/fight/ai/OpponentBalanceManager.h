// The balance table: one row for each behaviour of the computer opponent. It ships with the game, and a remote data
// file may replace it.
#pragma once

#include "engine/data/DataAsset.h"
#include "fight/ai/OpponentBalanceInfo.h"

class OpponentBalanceManager : public DataAsset
{
public:
    /// The table in use: the remote one if it is valid, else the packaged one.
    static OpponentBalanceManager Current();

    std::vector<OpponentBalanceInfo> m_OppBalInfoList;

    /// Returns a behaviour's row of the balance table; that of the normal behaviour if it has none.
    OpponentBalanceInfo GetBalanceInfo(eAiBalanceInfo key) const;
    void Load();

    void Describe(Fields& f) override;
};
