// What a synergy gives, who benefits from it, and who activates it.
#pragma once

#include "game/kinds/eGameMode.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "roster/kinds/eCharStatTypeID.h"
#include "roster/kinds/eShowType.h"
#include "roster/kinds/eSynergyID.h"

#include <vector>

class Fields;

struct SynergyData
{
    eSynergyID m_eSynergyID = eSynergyID::None;
    eCharStatTypeID m_eStatType = eCharStatTypeID::None;

    // Which wrestlers benefit from the synergy
    eShowType m_eReqShowType = eShowType::NONE;                       // NONE: of any show
    eCharacterColors m_eReqClassType = eCharacterColors::TRANSPERENT; // TRANSPERENT: of any class
    eGameMode m_eReqGameMode = eGameMode::NONE;                       // NONE and MAX: all modes
    std::vector<eCharacterNames> m_eAffectedCharacters;               // empty: all wrestlers

    std::vector<eCharacterNames> m_eBonusEnabledCharacters; // the wrestlers who activate the synergy

    // What the synergy adds, in percent: each first value is for the lowest number of stars, each second one for the
    // highest
    float m_fStatBoost = 0.0f;
    float m_fStatBoostMax = 0.0f;
    float m_fRatingBoost = 0.0f;
    float m_fRatingBoostMax = 0.0f;

    void Describe(Fields& f);
};
