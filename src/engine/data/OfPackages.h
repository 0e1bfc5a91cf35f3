// A value made from packaged files, once, and again after packages were added or removed.
//
//     static auto& skins = *new OfPackages<Skins>(ReadSkins);
//     return skins.GetOrMake();
#pragma once

#include "engine/data/Resources.h"

#include <mutex>
#include <vector>

template <class T> class OfPackages
{
public:
    explicit OfPackages(std::function<T()> make = [] { return T(); }) : m_make(std::move(make)) {}

    T& GetOrMake()
    {
        std::lock_guard guard(m_lock);
        const int changes = Resources::Changes();
        if (m_made.empty() || changes != m_madeAfter) m_made.push_back(std::unique_ptr<T>(new T(m_make())));
        m_madeAfter = changes;
        return *m_made.back();
    }

private:
    std::mutex m_lock;
    std::function<T()> m_make;
    // every value made so far: other code may still point to those that are out of date
    std::vector<std::unique_ptr<T>> m_made;
    int m_madeAfter = 0;
};

/// The record of a packaged file, read once; a default one if it can't be read.
template <class T> const T& PackagedRecord(const char* path)
{
    static auto& record = *new OfPackages<std::shared_ptr<const T>>([path] {
        const std::shared_ptr<const T> packaged = Resources::Load<T>(path);
        return packaged ? packaged : std::make_shared<const T>();
    });
    return *record.GetOrMake();
}
