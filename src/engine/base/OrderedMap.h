// A map that keeps its entries in the order in which they were added, whatever their keys hash to. Its functions have
// the names of std::map's, so that either can stand for the other.
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

template <class Key, class T> class OrderedMap
{
public:
    using key_type = Key;
    using mapped_type = T;
    using value_type = std::pair<Key, T>; // the key must not be changed
    using iterator = typename std::vector<value_type>::iterator;
    using const_iterator = typename std::vector<value_type>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries)
    {
        for (const auto& [key, value] : entries) try_emplace(key, value);
    }

    iterator begin() { return m_entries.begin(); }
    iterator end() { return m_entries.end(); }
    const_iterator begin() const { return m_entries.begin(); }
    const_iterator end() const { return m_entries.end(); }
    size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }

    template <class K> iterator find(const K& key) { return begin() + static_cast<ptrdiff_t>(IndexOf(key)); }
    template <class K> const_iterator find(const K& key) const
    {
        return begin() + static_cast<ptrdiff_t>(IndexOf(key));
    }
    template <class K> bool contains(const K& key) const { return IndexOf(key) < size(); }
    template <class K> T& at(const K& key) { return m_entries[Existing(key)].second; }
    template <class K> const T& at(const K& key) const { return m_entries[Existing(key)].second; }
    T& operator[](const Key& key) { return try_emplace(key).first->second; }

    template <class... Args> std::pair<iterator, bool> try_emplace(const Key& key, Args&&... args)
    {
        size_t index = IndexOf(key);
        bool isNew = index == size();
        if (isNew) {
            m_entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key),
                                   std::forward_as_tuple(std::forward<Args>(args)...));
            if (!m_buckets.empty()) Enter(index);
        }
        return {begin() + static_cast<ptrdiff_t>(index), isNew};
    }
    template <class Value> void insert_or_assign(const Key& key, Value&& value)
    {
        (*this)[key] = std::forward<Value>(value);
    }
    /// Removes an entry; the entries behind it move up.
    template <class K> size_t erase(const K& key)
    {
        size_t index = IndexOf(key);
        if (index == size()) return 0;
        erase(begin() + static_cast<ptrdiff_t>(index));
        return 1;
    }
    iterator erase(iterator entry)
    {
        m_buckets.clear();
        return m_entries.erase(entry);
    }
    void clear()
    {
        m_entries.clear();
        m_buckets.clear();
    }
    bool operator==(const OrderedMap& other) const { return m_entries == other.m_entries; }

private:
    // up to this many entries are searched one by one, which is faster than hashing
    static constexpr size_t fewEntries = 8;

    /// The index of the key's entry, or size() if there is none.
    template <class K> size_t IndexOf(const K& key) const
    {
        if (size() <= fewEntries) {
            size_t index = 0;
            while (index < size() && !(m_entries[index].first == key)) ++index;
            return index;
        }
        if (m_buckets.size() < 2 * size()) Rebuild();
        for (size_t at = BucketOf(key);; at = (at + 1) % m_buckets.size()) {
            if (m_buckets[at] == 0) return size();
            if (m_entries[m_buckets[at] - 1].first == key) return m_buckets[at] - 1;
        }
    }
    template <class K> size_t Existing(const K& key) const
    {
        size_t index = IndexOf(key);
        if (index == size()) throw std::out_of_range("a map has no such key");
        return index;
    }
    template <class K> size_t BucketOf(const K& key) const
    {
        using Hashed = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;
        // Spreads the hashes, since whole numbers hash to themselves.
        return std::hash<Hashed>()(key) * 0x9E3779B97F4A7C15u >> 20 & (m_buckets.size() - 1);
    }
    void Enter(size_t index) const
    {
        // there are too few buckets for a search by hash; the next search makes new ones
        if (m_buckets.size() < 2 * size()) return;
        size_t at = BucketOf(m_entries[index].first);
        while (m_buckets[at] != 0) at = (at + 1) % m_buckets.size();
        m_buckets[at] = static_cast<uint32_t>(index + 1);
    }
    void Rebuild() const
    {
        size_t count = 32;
        while (count < 4 * size()) count *= 2;
        m_buckets.assign(count, 0);
        for (size_t i = 0; i < size(); ++i) Enter(i);
    }

    std::vector<value_type> m_entries;
    mutable std::vector<uint32_t> m_buckets; // 0: free, else the entry's index + 1; empty while there are few entries
};
