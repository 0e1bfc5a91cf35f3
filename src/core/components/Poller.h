// Watches values that raise no event: each poll reads them again, and calls back for those that have changed. Belongs
// to the object that made it.
//
//     poller.Add(*this, &PanelHUDButton::ctaFlag, {}, [this](bool isOn) { StartCTAAnimation(isOn); });
#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

class IPoll
{
public:
    virtual ~IPoll() = default;
    virtual void PollState(bool updateWithPrevious) = 0;
};

/// One watched value. If it becomes null, that doesn't count as a change.
template <class T, class V> class Poll final : public IPoll
{
public:
    using Predicate = std::function<V(T&)>;

    Poll(T& watched, Predicate valueOf, std::function<void()> onChange, std::function<void(V)> onNewState)
        : predicate(std::move(valueOf)), callback(std::move(onChange)), callbackState(std::move(onNewState)),
          component(&watched), preValue(predicate(watched))
    {}

    bool hasChanged(V& previous)
    {
        previous = preValue;
        if (!component) return false;
        V current = predicate(*component);
        if (IsNull(current) || current == preValue) return false;
        preValue = std::move(current);
        return true;
    }
    void PollState(bool updateWithPrevious) override
    {
        V previous = preValue;
        if (!hasChanged(previous)) return;
        V state = updateWithPrevious ? previous : preValue;
        if (callback) callback();
        if (callbackState) callbackState(std::move(state));
    }

private:
    static bool IsNull(const V& value)
    {
        if constexpr (std::is_constructible_v<bool, V> && !std::is_arithmetic_v<V> && !std::is_enum_v<V>)
            return !value;
        else
            return false;
    }

    Predicate predicate;
    std::function<void()> callback;
    std::function<void(V)> callbackState;
    std::conditional_t<std::is_base_of_v<Tracked, T>, Ref<T>, T*> component;
    V preValue;
};

class Poller
{
public:
    /// Watches a value: `predicate` is a member or a function of the watched object that returns it. If both callbacks
    /// are set, the one without a parameter is called first.
    template <class T, class Predicate, class V = std::decay_t<std::invoke_result_t<Predicate, T&>>>
    Poller& Add(T& component, Predicate predicate, std::type_identity_t<std::function<void()>> callback,
                std::type_identity_t<std::function<void(V)>> callbackState = {})
    {
        polls.push_back(std::make_unique<::Poll<T, V>>(component, std::move(predicate), std::move(callback),
                                                       std::move(callbackState)));
        return *this;
    }
    /// Reads the values, and calls the callbacks of those that have changed. Callbacks with a parameter get the new
    /// value, or the previous one if `updateWithPrevious` is set.
    void Poll(bool updateWithPrevious = false)
    {
        for (size_t i = 0; i < polls.size(); ++i) polls[i]->PollState(updateWithPrevious);
    }

private:
    std::vector<std::unique_ptr<IPoll>> polls;
};
