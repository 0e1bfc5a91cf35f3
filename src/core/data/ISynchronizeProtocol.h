// Reads and writes objects. Each derived class does so at the paths of one kind of source, such as packaged files. Data
// name the class that they need: see SyncProtocol.
//
//     std::optional<Boosts> boosts = iCDNEngineJSON().GetObject<Boosts>("ItemCollections/Boosts/BoostCollection.txt");
#pragma once

#include "core/wiring/MemberPlace.h"
#include "core/wiring/ReferenceType.h"

#include <optional>

class ISynchronizeProtocol
{
public:
    virtual ~ISynchronizeProtocol() = default;
    /// Reads the object at `path` into the given place, whatever its type. If it can't be read, the place keeps its
    /// value.
    [[nodiscard]] virtual bool GetObject(const std::string& path, const MemberPlace& object) = 0;
    [[nodiscard]] virtual bool SetObject(const MemberPlace& object, const std::string& path) = 0;

    /// Reads the object at `path`; absent if there is none, or it can't be read.
    template <class T> std::optional<T> GetObject(const std::string& path)
    {
        std::optional<T> object(std::in_place);
        if (!GetObject(path, MemberPlace{&FieldTypeOf<T>(), &*object, {}})) object.reset();
        return object;
    }
};

using SyncProtocol = ReferenceType<ISynchronizeProtocol>;
