// A map stored as two lists, sorted keys and their values, as data assets can hold them.
// At rest: a data asset with a map in it.
#pragma once

#include "engine/base/Fields.h"

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

template <class TKey, class TValue> class SerializableDictionary
{
public:
    SerializableDictionary() : SerializableDictionary(DefaultCapacity) {}
    explicit SerializableDictionary(size_t capacity)
    {
        _keys.reserve(capacity);
        _values.reserve(capacity);
    }
    /// Copies another map of any kind.
    template <class Map>
        requires requires { typename Map::mapped_type; }
    explicit SerializableDictionary(const Map& dictionary) : SerializableDictionary(dictionary.size())
    {
        for (const auto& [key, value] : dictionary) Add(key, value);
    }
    void Describe(Fields& f) { MEMBERS(f, _keys, _values); }

    int Count() const { return static_cast<int>(_keys.size()); }
    bool ContainsKey(const TKey& key) const { return Find(key) != nullptr; }
    /// Returns the key's value; null if there is none.
    const TValue* Find(const TKey& key) const
    {
        size_t place = PlaceOf(key);
        return HasAt(place, key) ? &_values[place] : nullptr;
    }
    TValue* Find(const TKey& key) { return const_cast<TValue*>(std::as_const(*this).Find(key)); }
    const TValue& At(const TKey& key) const
    {
        if (const TValue* value = Find(key)) return *value;
        throw std::out_of_range("a dictionary has no such key");
    }

    /// Adds a value. Returns false and changes nothing if the key exists already.
    bool Add(const TKey& key, TValue value)
    {
        size_t place = PlaceOf(key);
        if (HasAt(place, key)) return false;
        Insert(place, key, std::move(value));
        return true;
    }
    void Set(const TKey& key, TValue value)
    {
        size_t place = PlaceOf(key);
        if (HasAt(place, key))
            _values[place] = std::move(value);
        else
            Insert(place, key, std::move(value));
    }
    bool Remove(const TKey& key)
    {
        size_t place = PlaceOf(key);
        if (!HasAt(place, key)) return false;
        _keys.erase(_keys.begin() + static_cast<ptrdiff_t>(place));
        _values.erase(_values.begin() + static_cast<ptrdiff_t>(place));
        return true;
    }
    void Clear()
    {
        _keys.clear();
        _values.clear();
    }

    // Returns a copy of the keys, so that entries may be added and removed during a loop over them.
    std::vector<TKey> Keys() const { return _keys; }
    std::vector<TValue> Values() const { return _values; }

    /// Loops over the entries in the order of their keys. If entries are added or removed during the loop, an exception
    /// ends it.
    class Iterator
    {
    public:
        Iterator(const SerializableDictionary& dictionary, size_t place)
            : m_dictionary(dictionary), m_place(place), m_count(dictionary._keys.size())
        {}
        std::pair<const TKey&, const TValue&> operator*() const
        {
            if (m_dictionary._keys.size() != m_count) throw std::logic_error("Collection was modified.");
            return {m_dictionary._keys[m_place], m_dictionary._values[m_place]};
        }
        Iterator& operator++()
        {
            ++m_place;
            return *this;
        }
        bool operator==(const Iterator& other) const { return m_place == other.m_place; }

    private:
        const SerializableDictionary& m_dictionary;
        size_t m_place;
        size_t m_count;
    };
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, _keys.size()}; }

protected:
    std::vector<TKey> _keys; // the keys, in ascending order
    std::vector<TValue> _values;

private:
    static constexpr size_t DefaultCapacity = 4;

    size_t PlaceOf(const TKey& key) const
    {
        return static_cast<size_t>(std::lower_bound(_keys.begin(), _keys.end(), key) - _keys.begin());
    }
    bool HasAt(size_t place, const TKey& key) const { return place < _keys.size() && !(key < _keys[place]); }
    void Insert(size_t place, const TKey& key, TValue value)
    {
        _keys.insert(_keys.begin() + static_cast<ptrdiff_t>(place), key);
        _values.insert(_values.begin() + static_cast<ptrdiff_t>(place), std::move(value));
    }
};
