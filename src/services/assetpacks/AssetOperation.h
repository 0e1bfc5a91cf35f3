// A load or download by key, in progress or done. It is shared between the code that requested it and the code that
// releases it; the loaded objects stay in memory until both have released them.
#pragma once

#include "engine/base/Event.h"
#include "engine/data/Resources.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class AssetOperation : public std::enable_shared_from_this<AssetOperation>
{
public:
    virtual ~AssetOperation() = default;

    bool IsDone() const { return m_isDone; }
    /// Returns why the operation has failed; empty if it hasn't.
    const std::string& Error() const { return m_error; }
    /// Lets the work begin in one of the next frames, as soon as there is time.
    void Start();
    /// Waits until the operation is done, with co_await.
    Until WaitUntilDone();
    /// Does the remaining work at once, instead of in later frames.
    void WaitForCompletion();
    /// Releases the loaded objects. An operation that hasn't started yet never will.
    void Release();

    /// Raised once, when the operation is done.
    Event<AssetOperation&> Completed;

protected:
    /// Loads or downloads what was requested. Returns why that has failed, or an empty text.
    virtual std::string Run() = 0;
    virtual void Drop() {}

private:
    void Finish(std::string error);

    bool m_isDone = false;
    std::string m_error;
};

/// Loads all assets that the keys name.
template <class T> class AssetLoad : public AssetOperation
{
public:
    explicit AssetLoad(std::vector<std::string> keys) : m_keys(std::move(keys)) {}

    /// Returns the first loaded asset; null if there is none, or it was released.
    std::shared_ptr<T> Result() const { return m_results.empty() ? nullptr : m_results.front(); }
    const std::vector<std::shared_ptr<T>>& Results() const { return m_results; }

protected:
    std::string Run() override
    {
        std::string missing;
        for (const std::string& key : m_keys)
            if (auto asset = Resources::Load<T>(key))
                m_results.push_back(std::move(asset));
            else
                missing += (missing.empty() ? "no asset has the key " : ", ") + key;
        return missing;
    }
    void Drop() override { m_results.clear(); }

private:
    std::vector<std::string> m_keys;
    std::vector<std::shared_ptr<T>> m_results;
};
