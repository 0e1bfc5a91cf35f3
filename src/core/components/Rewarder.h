// Lets its rewards ripen with the time that the Timer beside it measures, and tells the screen around it when one can
// be collected.
// At rest: a layout with one; what ripens here are loot cases.
#pragma once

#include "core/components/IReward.h"
#include "core/components/ITimer.h"
#include "core/components/Poller.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class Rewarder : public Component, public ITimer
{
public:
    std::vector<RewardType> rewardTypes; // of the rewards that it begins with
    Rewards rewards;
    Event<bool> RewardAvaliblity;
    Event<const Rewards&> RewardDelivery; // those that can be collected

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;

    bool rewardsAvaliable() const;
    void TimelyUpdate(double seconds) override;
    void ClaimAvaliablity();
    void Attempt(std::string parameter);
    void Claim(bool cancel);

private:
    void InitializeRewards();

    Poller poller;
};
