// Reads the game's tables from its remote data files. If the server's copy can't be read, the packaged one counts;
// without either, values stay as they are.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

#include <functional>

class iCDNEngineJSON : public ISynchronizeProtocol
{
public:
    using ISynchronizeProtocol::GetObject;
    /// Reads an object from a JSON text. `isString` only distinguishes this function from the one that takes a path.
    template <class T> std::optional<T> GetObject(std::string_view json, bool isString)
    {
        std::optional<T> object(std::in_place);
        if (!Read(json, {&FieldTypeOf<T>(), &*object, {}}, "a table")) object.reset();
        return object;
    }
    /// Sets the members that the file contains, and keeps the others. Returns false if there was nothing to read.
    template <class T>
        requires(!std::is_same_v<T, MemberPlace>)
    bool GetObject(const std::string& path, T& obj)
    {
        return GetObject(path, MemberPlace::Of(obj));
    }
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;
    /// Reads an object from the server's copy of a file. If `isFit` refuses it, reads the packaged copy. `isFit` may
    /// also complete the object. Null if it refuses both.
    template <class T> std::shared_ptr<T> GetFitObject(const std::string& path, const std::function<bool(T&)>& isFit)
    {
        std::shared_ptr<T> object;
        const auto isRead = [&](const std::string& json) {
            object = std::make_shared<T>();
            return Read(json, MemberPlace::Of(*object), path) && isFit(*object);
        };
        return ReadAnyCopy(path, isRead) ? object : nullptr;
    }
    /// Always false: the game never writes these files.
    [[nodiscard]] bool SetObject(const MemberPlace&, const std::string&) override { return false; }

    /// Reads the object from the text of a file. Returns false if there was nothing to read, which includes an empty
    /// list.
    bool Read(std::string_view json, const MemberPlace& object, const std::string& path);

    std::string key;       // key of the part of the file that is read; empty: all of it
    bool calcHash = false; // whether `hash` becomes the hash of the text that was read last
    int hash = 0;

private:
    /// Calls `serves` with the text of the server's copy; if it returns false, with the text of the packaged copy.
    static bool ReadAnyCopy(const std::string& path, const std::function<bool(const std::string& json)>& serves);
};
