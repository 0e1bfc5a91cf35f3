// A function of the device's platform that can be called by name. Its parameters and result are plain values, lists or
// records.
#pragma once

#include "engine/data/JsonRecords.h"

#include <concepts>
#include <functional>
#include <string>
#include <tuple>

struct AndroidMethod
{
    template <class Function> AndroidMethod(std::string methodName, Function function)
        : name(std::move(methodName)), call(Wrap(std::function(std::move(function))))
    {}

    std::string name;
    /// Calls the function with a list of arguments. If one has the wrong type, the call fails before the function is
    /// reached.
    std::function<Result<Json>(const Json& arguments)> call;

    template <class... Args> static Json Pack(const Args&... args) { return Json::Items{PackOne(args)...}; }

private:
    template <class T> static Json PackOne(const T& value)
    {
        if constexpr (std::convertible_to<const T&, Json>)
            return value;
        else
            return ToJson(value);
    }
    template <class R, class... A> static auto Wrap(std::function<R(A...)> function)
    {
        return [function = std::move(function)](const Json& arguments) -> Result<Json> {
            std::tuple<std::decay_t<A>...> values;
            size_t index = 0;
            Result<void> taken;
            auto take = [&](auto& value) {
                taken = FromJson(arguments[index++], value);
                return static_cast<bool>(taken);
            };
            if (!std::apply([&](auto&... value) { return (take(value) && ...); }, values)) return taken.Why();
            if constexpr (!std::is_void_v<R>) return PackOne(std::apply(function, values));
            if constexpr (std::is_void_v<R>) std::apply(function, values);
            return Json();
        };
    }
};
