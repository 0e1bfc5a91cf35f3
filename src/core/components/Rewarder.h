// Measures its rewards' waiting times with the Timer beside it, and tells the screen around it when one can be
// collected.
// At rest: a layout that uses this component; loot cases are the only rewards with a waiting time.
#pragma once

#include "core/components/IReward.h"
#include "core/components/ITimer.h"
#include "core/components/Poller.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class Rewarder : public Component, public ITimer
{
public:
    std::vector<RewardType> rewardTypes; // classes of the rewards that this component creates at first
    Rewards rewards;
    Event<bool> RewardAvaliblity;
    Event<const Rewards&> RewardDelivery; // raised with the rewards that can be collected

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
