// Functions for lists: first and last items, and random ones.
#pragma once

#include "engine/base/Random.h"

#include <cstddef>
#include <vector>

namespace IEnumeratorExtension {

/// Returns whether the item is the list's first one. If the list is empty, returns whether the item has the default
/// value.
template <class T> bool IsFirst(const std::vector<T>& items, const T& item)
{
    return items.empty() ? item == T{} : items.front() == item;
}
template <class T> bool IsLast(const std::vector<T>& items, const T& item)
{
    return items.empty() ? item == T{} : items.back() == item;
}
// At rest: a list whose first and last rows look different
template <class T> bool IsFirstOrLast(const std::vector<T>& items, const T& item)
{
    return IsFirst(items, item) || IsLast(items, item);
}

/// Chooses an item at random. Its probability is its weight divided by `maxValue`. If the weights add up to less than
/// `maxValue`, the rest goes to the last item with a weight. Null if there is none.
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
/// Chooses an item of the list at random; all have the same probability.
template <class T> const T* Random(const std::vector<T>& source)
{
    return source.empty() ? nullptr : &source[static_cast<size_t>(::Random::Range(0, static_cast<int>(source.size())))];
}

/// Removes all items after the first `length`.
template <class T> void Trim(std::vector<T>& list, size_t length)
{
    if (list.size() > length) list.erase(list.begin() + static_cast<ptrdiff_t>(length), list.end());
}

}
