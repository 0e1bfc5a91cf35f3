// A team member's assist card in a fight: its abilities, and how far its bar is filled. Belongs to the TagPlayer.
#pragma once

#include "engine/base/Heap.h"
#include "fight/abilities/assist/AssistAbility.h"

#include <vector>

class TagPlayer;
enum class AABarFillRate : int;

class AADetails : public HeapObject
{
public:
    Ptr<TagPlayer> TagPlayerRef;
    std::vector<AssistAbility> AAList;
    AABarFillRate m_eAABarFillRate{};
    float AABarProgress = 0.0f; // how full the card's bar is, from 0 to 1
    float nextCheck = 0.0f;     // when the computer considers the card again, by the fight's clock

    bool IsPlayer() const;
    bool IsBarFull() const { return !AAList.empty() && AABarProgress >= 1.0f; }
    /// Returns the card's ability of this kind; null if it has none.
    const AssistAbility* GetAbility(AssistAbility::eCategory category, AssistAbility::eSubType subType) const;
    void AddBarUnits(float part);
    void ResetBar();

    void Describe(Fields& f) override;
};
