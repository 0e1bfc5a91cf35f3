// Reads the game's tables from its remote data files. Where the server's copy can't be read, the packaged one counts,
// and where there is none either, the values stay as they are.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

#include <functional>

class iCDNEngineJSON : public ISynchronizeProtocol
{
public:
    using ISynchronizeProtocol::GetObject;
    /// From a text that the caller has; the flag only tells it from a path.
    template <class T> std::optional<T> GetObject(std::string_view json, bool isString)
    {
        std::optional<T> object(std::in_place);
        if (!Read(json, {&FieldTypeOf<T>(), &*object, {}}, "a table")) object.reset();
        return object;
    }
    /// Replaces what the file names and keeps the rest. False when there was nothing to be read.
    template <class T>
        requires(!std::is_same_v<T, MemberPlace>)
    bool GetObject(const std::string& path, T& obj)
    {
        return GetObject(path, MemberPlace::Of(obj));
    }
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;
    /// A new one from the first copy that passes the check, which may finish it. Null where none does.
    template <class T> std::shared_ptr<T> GetFitObject(const std::string& path, const std::function<bool(T&)>& isFit)
    {
        std::shared_ptr<T> object;
        const auto isRead = [&](const std::string& json) {
            object = std::make_shared<T>();
            return Read(json, MemberPlace::Of(*object), path) && isFit(*object);
        };
        return AnyCopy(path, isRead) ? object : nullptr;
    }
    /// The game never writes them.
    [[nodiscard]] bool SetObject(const MemberPlace&, const std::string&) override { return false; }

    /// From the text of one copy of that file. An empty list is nothing to be read.
    bool Read(std::string_view json, const MemberPlace& object, const std::string& path);

    std::string key;       // of the file, only what stands under it is read; all of it without one
    bool calcHash = false; // whether the hash of each text that is read is kept
    int hash = 0;

private:
    /// The server's, or the packaged one where that doesn't serve.
    static bool AnyCopy(const std::string& path, const std::function<bool(const std::string& json)>& serves);
};
