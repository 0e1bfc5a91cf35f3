// A binary glTF 2.0 file: its description as JSON, and its binary data. Every offset and count in it is checked before
// use. The file's x axis points the other way than the world's: positions and rotations that are read from it must pass
// through FromFile.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"
#include "engine/data/Json.h"

#include <optional>
#include <string_view>
#include <vector>

struct Gltf
{
    Json json;
    std::string_view data; // points into the bytes that Open was given

    static Result<Gltf> Open(std::string_view bytes);

    /// An index or count from the file; -1 when it is missing or makes no sense.
    static int Whole(const Json& json);
    static Pose PoseOf(const Json& node);
    static Vec3 FromFile(Vec3 place) { return {-place.x, place.y, place.z}; }
    static Quat FromFile(Quat turn) { return {turn.w, turn.x, -turn.y, -turn.z}; }
    /// The item of a list such as "nodes" at an index from the file; null JSON if there is none.
    const Json& At(std::string_view list, const Json& index) const;

    // Values of an accessor, `width` numbers each; absent if it has another type or reaches outside the file.
    // Normalised integers become 0 to 1.
    std::optional<std::vector<float>> Floats(const Json& accessorIndex, size_t width) const;
    std::optional<std::vector<uint32_t>> Numbers(const Json& accessorIndex, size_t width) const;
    /// The bytes of a buffer view; empty if it reaches outside the file.
    std::string_view Bytes(const Json& viewIndex) const;

private:
    struct Values
    {
        const char* first = nullptr;
        size_t count = 0, stride = 0, partSize = 0;
        int partType = 0;
        bool isNormalized = false;

        template <class Take> void ForEachPart(size_t width, Take take) const
        {
            for (size_t i = 0; i < count; ++i)
                for (size_t part = 0; part < width; ++part) take(first + i * stride + part * partSize);
        }
    };
    std::optional<Values> Find(const Json& accessorIndex, size_t width) const;
};
