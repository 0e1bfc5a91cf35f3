// A team member's card in a fight: what it can do, and how far its bar is filled. TagPlayer has it.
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
    float AABarProgress = 0.0f; // 0 to 1
    float nextCheck = 0.0f;     // when the computer thinks of it again, by the fight's clock

    bool IsPlayer() const;
    bool IsBarFull() const { return !AAList.empty() && AABarProgress >= 1.0f; }
    /// Null without such a one.
    const AssistAbility* GetAbility(AssistAbility::eCategory category, AssistAbility::eSubType subType) const;
    void AddBarUnits(float part);
    void ResetBar();

    void Describe(Fields& f) override;
};
