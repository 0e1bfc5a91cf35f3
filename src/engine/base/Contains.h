// Tells whether a range contains a value, or whether a value is one of several.
#pragma once

#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <type_traits>

template <class List, class T> bool Contains(const List& list, const T& value)
{
    return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

template <class T> bool IsOneOf(const T& value, std::initializer_list<std::type_identity_t<T>> all)
{
    return Contains(all, value);
}
