// One method of the device's own side: a name, and a function whose parameters and result are plain values, lists or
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
    /// The arguments are a list. The problem names one that has another type; the function isn't called then.
    std::function<Json(const Json& arguments, std::string& problem)> call;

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
        return [function = std::move(function)](const Json& arguments, std::string& problem) -> Json {
            std::tuple<std::decay_t<A>...> values;
            size_t index = 0;
            auto take = [&](auto& value) { return FromJson(arguments[index++], value, &problem); };
            if (!std::apply([&](auto&... value) { return (take(value) && ...); }, values)) return {};
            if constexpr (!std::is_void_v<R>) return PackOne(std::apply(function, values));
            if constexpr (std::is_void_v<R>) std::apply(function, values);
            return {};
        };
    }
};
