// A call that is made later: a method of a component or heap object, or a static function, with its arguments. It is a
// plain value, so it can be compared, and saved and restored with the object that keeps it.
//
//     KRN::DelaySynchronizedAction({loser, &ControlsScript::EndRound}, 3.0f);
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Ref.h"

#include <array>
#include <cstring>
#include <type_traits>
#include <utility>

class Action
{
public:
    Action() = default;
    template <class Owner, class C, class R, class... Params, class... Args>
        requires std::is_base_of_v<C, Owner>
    Action(Owner* owner, R (C::*method)(Params...), Args... args)
    {
        static_assert(sizeof...(Params) == sizeof...(Args), "an action brings every argument of its method");
        if constexpr (std::is_base_of_v<Tracked, Owner>)
            m_component = AnyRef(owner);
        else
            m_record = Ptr<Owner>(owner);
        Keep(0, method);
        KeepAll<Params...>(std::index_sequence_for<Params...>(), args...);
        m_call = [](const Action& action) { action.CallMethod<Owner, R (C::*)(Params...), Params...>(); };
    }
    template <class Owner, class... Rest> Action(const Ref<Owner>& owner, Rest... rest) : Action(owner.Get(), rest...)
    {}
    template <class Owner, class... Rest> Action(const Ptr<Owner>& owner, Rest... rest) : Action(owner.Get(), rest...)
    {}
    template <class R, class... Params, class... Args> Action(R (*function)(Params...), Args... args)
    {
        static_assert(sizeof...(Params) == sizeof...(Args), "an action brings every argument of its function");
        Keep(0, function);
        KeepAll<Params...>(std::index_sequence_for<Params...>(), args...);
        m_call = [](const Action& action) { action.CallFunction<R (*)(Params...), Params...>(); };
    }

    /// Calls the method. Does nothing if the action was never set, or if its owner is gone.
    void operator()() const
    {
        if (m_call) m_call(*this);
    }
    explicit operator bool() const { return m_call != nullptr; }
    /// Calls the function with the heap objects to which the action refers: its owner and its arguments. Some may be
    /// null.
    template <class Function> void ForEachObject(Function function) const
    {
        function(m_record.Target());
        for (size_t place = 2; place < 2 + maxArguments; ++place)
            if (m_pointers >> place & 1) function(Kept<AnyPtr>(place).Target());
    }
    /// Calls the function once for each part of the action, so that logs and saved states can write the parts down: the
    /// owner, the pointer to the method as two numbers, and the arguments. Each part is an AnyRef, an AnyPtr or a plain
    /// number.
    template <class Function> void ForEachPart(Function function) const
    {
        m_record ? function(m_record) : function(m_component);
        for (size_t place = 0; place < 2 + maxArguments; ++place) {
            if (m_pointers >> place & 1)
                function(Kept<AnyPtr>(place));
            else if (m_refs >> place & 1)
                function(Kept<AnyRef>(place));
            else
                function(Kept<uint64_t>(place));
        }
    }
    /// True if both actions call the same method of the same owner with the same arguments.
    bool operator==(const Action& other) const
    {
        return m_call == other.m_call && m_component.Serial() == other.m_component.Serial() &&
               m_record.Target() == other.m_record.Target() && m_kept == other.m_kept;
    }

private:
    // `m_kept` consists of units of 8 bytes: two for the method, and one for each argument.
    static constexpr size_t placeSize = 8, maxArguments = 3;
    template <class T> void Keep(size_t place, const T& value)
    {
        std::memcpy(m_kept.data() + place * placeSize, &value, sizeof value);
        if constexpr (std::is_base_of_v<AnyPtr, T>) m_pointers |= static_cast<uint16_t>(1u << place);
        if constexpr (std::is_base_of_v<AnyRef, T>) m_refs |= static_cast<uint16_t>(1u << place);
    }
    template <class T> T Kept(size_t place) const
    {
        T value;
        std::memcpy(&value, m_kept.data() + place * placeSize, sizeof value);
        return value;
    }
    template <class... Params, size_t... index, class... Args>
    void KeepAll(std::index_sequence<index...>, const Args&... args)
    {
        static_assert(sizeof...(Params) <= maxArguments, "too many arguments for an action");
        static_assert(
            ((sizeof(std::decay_t<Params>) <= placeSize && std::is_trivially_copyable_v<std::decay_t<Params>>) && ...),
            "an action's arguments are numbers, enumerators and references");
        (Keep(index + 2, static_cast<std::decay_t<Params>>(args)), ...);
    }
    template <class Owner, class Method, class... Params> void CallMethod() const
    {
        Owner* owner = nullptr;
        if constexpr (std::is_base_of_v<Tracked, Owner>)
            owner = static_cast<Owner*>(m_component.Target());
        else
            owner = static_cast<Owner*>(m_record.Target());
        if (owner)
            [&]<size_t... index>(std::index_sequence<index...>) {
                (owner->*Kept<Method>(0))(Kept<std::decay_t<Params>>(index + 2)...);
            }(std::index_sequence_for<Params...>());
    }
    template <class Function, class... Params> void CallFunction() const
    {
        [&]<size_t... index>(std::index_sequence<index...>) {
            Kept<Function>(0)(Kept<std::decay_t<Params>>(index + 2)...);
        }(std::index_sequence_for<Params...>());
    }

    AnyRef m_component;
    AnyPtr m_record;
    void (*m_call)(const Action&) = nullptr;
    uint16_t m_pointers = 0; // bit i is set if unit i of `m_kept` is a Ptr
    uint16_t m_refs = 0;     // bit i is set if unit i of `m_kept` is a Ref
    std::array<std::byte, (2 + maxArguments) * placeSize> m_kept{};
};
