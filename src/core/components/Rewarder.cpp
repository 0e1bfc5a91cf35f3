/*
 * Creates the rewards from their types, passes elapsed time on to them and reports when the answer
 * to "can one be collected?" changes. Each TimelyUpdate first initializes the rewards, then
 * updates them and polls last, so a change is reported in the same update that caused it.
 */
#include "core/components/Rewarder.h"

#include "engine/base/Fields.h"

#include <algorithm>
#include <iterator>

static bool IsDeliverable(const std::shared_ptr<IReward>& reward) { return reward->IsDeliverable(); }

void Rewarder::Describe(Fields& f)
{
    MEMBERS(f, rewardTypes, &Rewarder::ClaimAvaliablity, &Rewarder::Attempt, &Rewarder::Claim);
    SKIPPED(f, rewards, RewardAvaliblity, RewardDelivery, poller);
    f.Skip("ITimer", static_cast<ITimer&>(*this));
}

void Rewarder::OnCreated()
{
    for (RewardType& type : rewardTypes)
        if (type.isValid()) rewards.push_back(type.GetInstance());
    // The poller reads the starting value right here, so the rewards must exist already. It
    // reports only changes: when a second reward becomes deliverable beside a first, the event
    // isn't raised again.
    poller.Add(*this, &Rewarder::rewardsAvaliable, {}, [this](bool isAvailable) { RewardAvaliblity(isAvailable); });
}

void Rewarder::OnActivated()
{
    InitializeRewards();
    // Raised even without a change, so that listeners learn the present state on activation.
    RewardAvaliblity(rewardsAvaliable());
}

bool Rewarder::rewardsAvaliable() const { return std::any_of(rewards.begin(), rewards.end(), IsDeliverable); }

void Rewarder::TimelyUpdate(double seconds)
{
    InitializeRewards();
    for (const auto& reward : Rewards(rewards)) reward->Update(seconds);
    poller.Poll();
}

// Only hands the deliverable rewards to the listeners, without claiming them. If there are none,
// the event isn't raised.
void Rewarder::ClaimAvaliablity()
{
    Rewards deliverable;
    std::copy_if(rewards.begin(), rewards.end(), std::back_inserter(deliverable), IsDeliverable);
    if (!deliverable.empty()) RewardDelivery(deliverable);
}

// These functions loop over a copy of the list, since a reward may remove itself from the list.
void Rewarder::Attempt(std::string parameter)
{
    for (const auto& reward : Rewards(rewards)) reward->Attempt(parameter);
}
void Rewarder::Claim(bool cancel)
{
    for (const auto& reward : Rewards(rewards)) reward->Claim(cancel);
}

// Runs before every update too, so a reward that joins the list later is also told its group.
// Those already initialized are skipped.
void Rewarder::InitializeRewards()
{
    for (const auto& reward : Rewards(rewards)) {
        auto* member = dynamic_cast<IGroupInitializer*>(reward.get());
        if (member && !member->IsInitialized()) member->Initialize(rewards);
    }
}
