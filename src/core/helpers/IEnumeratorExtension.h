// Lists of anything: their ends, and one item by chance.
#pragma once

#include "engine/base/Random.h"

#include <cstddef>
#include <vector>

namespace IEnumeratorExtension {

/// An empty list begins and ends with an item that is like new.
template <class T> bool IsFirst(const std::vector<T>& items, const T& item)
{
    return items.empty() ? item == T{} : items.front() == item;
}
template <class T> bool IsLast(const std::vector<T>& items, const T& item)
{
    return items.empty() ? item == T{} : items.back() == item;
}
template <class T> bool IsFirstOrLast(const std::vector<T>& items, const T& item)
{
    return IsFirst(items, item) || IsLast(items, item);
}

/// The items are drawn as often as their weights say, out of the sum of all. What a larger sum leaves over belongs to
/// the last one that has a weight. Null when there is none.
template <class T, class Weight> const T* Random(const std::vector<T>& source, const Weight& predicate, float maxValue)
{
    float drawn = ::Random::Range(0.0f, maxValue), sum = 0.0f;
    const T* last = nullptr;
    for (const T& item : source) {
        float weight = static_cast<float>(predicate(item));
        if (weight <= 0.0f) continue;
        last = &item;
        sum += weight;
        if (drawn < sum) break;
    }
    return last;
}
/// All of them alike.
template <class T> const T* Random(const std::vector<T>& source)
{
    return source.empty() ? nullptr : &source[static_cast<size_t>(::Random::Range(0, static_cast<int>(source.size())))];
}

/// Without what stands behind so many items.
template <class T> void Trim(std::vector<T>& list, size_t length)
{
    if (list.size() > length) list.erase(list.begin() + static_cast<ptrdiff_t>(length), list.end());
}

}
