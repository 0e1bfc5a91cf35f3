// A reward that the player earns over time or by actions. In layouts, the component Rewarder names the classes of its
// rewards. At rest: a class that implements this interface.
#pragma once

#include "core/wiring/ReferenceType.h"
#include "engine/data/Json.h"

#include <memory>
#include <string>
#include <vector>

class IReward
{
public:
    virtual ~IReward() = default;
    virtual double GetElapseDuration() const = 0; // seconds that the player has waited for the reward so far
    virtual void SetElapseDuration(double seconds) = 0;
    virtual Json GetAmount() const = 0;
    virtual std::string GetType() const = 0;
    virtual bool IsDeliverable() const = 0;

    virtual void Attempt(const std::string& parameter) = 0;
    virtual void Claim(bool skip) = 0;
    virtual void Reset() = 0;
    virtual void Update(double deltaSeconds) = 0;
    virtual void Deliver() = 0;
};

using RewardType = ReferenceType<IReward>;
using Rewards = std::vector<std::shared_ptr<IReward>>;

/// A reward that must be told the other rewards of its group before it can be used.
class IGroupInitializer
{
public:
    virtual ~IGroupInitializer() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize(const Rewards& group) = 0;
};
