// The tips of the loading screen: keys of texts, by the player's level and the mode.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/data/DataAsset.h"

NAMED_ENUM(eLoadingTipCategory, NONE, NEW, EARLY, MID, LATE, END, MAX)

NAMED_ENUM(eTipsType, GENERAL, STORY_MODE, PVE_EVENT, PVP_DEFENSE, PVP_EVENT, ALLIANCE, CAMPAIGN, MAX)

struct LoadingTip
{
    eTipsType TipType = eTipsType::GENERAL;
    std::vector<std::string> TipsList;
    void Describe(Fields& f);
};

struct LoadingTipData
{
    eLoadingTipCategory LoadingTipCategory = eLoadingTipCategory::NONE;
    std::vector<LoadingTip> LoadingTipList;
    int startLevel = 0; // the lowest and the highest level of players to whom these tips are shown
    int maxLevel = 0;
    void Describe(Fields& f);
};

class LoadingTipScript : public DataAsset
{
public:
    std::vector<LoadingTipData> m_loadingTipList;

    void Describe(Fields& f) override;
    /// Returns the tips for players of this level; null if there are none.
    const LoadingTipData* CategoryFor(int level) const;
};
