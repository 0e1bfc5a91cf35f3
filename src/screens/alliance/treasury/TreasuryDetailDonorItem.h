// A member's donations to the treasury in this week.
#pragma once

#include "engine/scene/Component.h"

class Label;
struct WalletDonation;

class TreasuryDetailDonorItem : public Component
{
public:
    Ref<Label> labelName, labelCash, labelHustle, labelMatchChips;

    void Describe(Fields& f) override;
    void EnableDonorMember(const WalletDonation& donation);
};
