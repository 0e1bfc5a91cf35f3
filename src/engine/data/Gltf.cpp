/*
 * Splits a binary glTF file into parsed JSON and a view of its binary chunk, then turns accessors
 * into plain lists of numbers. Floats and Numbers both go through Find, which follows an accessor
 * to its buffer view with At and Bytes and checks type, stride and extent before a value is read.
 * A missing item yields null JSON and then an empty view or an absent result, so lookups can be
 * chained. The bytes given to Open must outlive the Gltf.
 */
#include "engine/data/Gltf.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace {

// The codes by which a glTF accessor names the type of its parts.
constexpr int unsignedByte = 5121, signedShort = 5122, unsignedShort = 5123, unsignedInt = 5125, floatType = 5126;

size_t SizeOf(int partType)
{
    switch (partType) {
    case unsignedByte:
        return 1;
    case signedShort:
    case unsignedShort:
        return 2;
    case unsignedInt:
    case floatType:
        return 4;
    default:
        return 0; // values of other types, such as signed bytes, aren't read
    }
}

// Copies the bytes because a place in the file needn't be aligned. The lambda's argument only
// selects the type. Signed shorts come out as their unsigned bit pattern, which the caller has to
// convert back.
uint32_t NumberAt(const char* place, size_t size = 4)
{
    const auto read = [place]<class Number>(Number number) {
        std::memcpy(&number, place, sizeof number);
        return static_cast<uint32_t>(number);
    };
    return size == 1 ? read(uint8_t()) : size == 2 ? read(uint16_t()) : read(uint32_t());
}

float Part(const Json& list, int index, float otherwise)
{
    float value = list[index].Float(otherwise);
    return std::isfinite(value) ? value : otherwise;
}

}

Result<Gltf> Gltf::Open(std::string_view bytes)
{
    constexpr size_t header = 12, chunkHeader = 8;
    // The size is tested first: it makes the reads up to byte 20 valid.
    if (bytes.size() < header + chunkHeader || !bytes.starts_with("glTF") || NumberAt(bytes.data() + 4) != 2)
        return Failure{"no binary glTF 2.0 file"};
    bytes.remove_prefix(header);
    size_t textLength = NumberAt(bytes.data());
    // At least chunkHeader bytes are left after the check above, so the subtraction can't wrap.
    if (textLength > bytes.size() - chunkHeader || bytes.substr(4, 4) != "JSON") return Failure{"its header is broken"};
    Result<Json> json = Json::Parse(bytes.substr(chunkHeader, textLength));
    if (!json) return json.Why();
    Gltf file{std::move(*json), {}};
    bytes.remove_prefix(chunkHeader + textLength);
    // The binary chunk is optional. substr cuts a length that is too large down to the bytes
    // present, and Bytes later checks against that real size.
    if (bytes.size() >= chunkHeader) file.data = bytes.substr(chunkHeader, NumberAt(bytes.data()));
    return file;
}

// A number with a fraction or exponent isn't accepted, not even 2.0. Int limits huge values to the
// largest int.
int Gltf::Whole(const Json& json) { return json.IsInt() && json.Int64() >= 0 ? json.Int() : -1; }

Pose Gltf::PoseOf(const Json& node)
{
    const Json &place = node["translation"], &turn = node["rotation"], &scale = node["scale"];
    Pose pose;
    pose.position = FromFile(Vec3(Part(place, 0, 0), Part(place, 1, 0), Part(place, 2, 0)));
    pose.scale = {Part(scale, 0, 1), Part(scale, 1, 1), Part(scale, 2, 1)};
    // The file stores x, y, z, w, while the constructor takes w first. Without a rotation, this
    // gives 1, 0, 0, 0, which turns nothing.
    Quat rotation(Part(turn, 3, 1), Part(turn, 0, 0), Part(turn, 1, 0), Part(turn, 2, 0));
    // A rotation of almost no length can't be normalised without dividing by about zero, so the
    // pose keeps its default.
    if (glm::dot(rotation, rotation) > 0.01f) pose.rotation = FromFile(glm::normalize(rotation));
    return pose;
}

const Json& Gltf::At(std::string_view list, const Json& index) const
{
    int at = Whole(index);
    // SIZE_MAX lies past the end of any list, so a bad index gives null JSON.
    return json[list][at < 0 ? SIZE_MAX : static_cast<size_t>(at)];
}

std::string_view Gltf::Bytes(const Json& viewIndex) const
{
    const Json& view = At("bufferViews", viewIndex);
    int64_t begin = view["byteOffset"].Int64(), length = view["byteLength"].Int64(), size = std::ssize(data);
    // Subtracts rather than adds, since begin + length could overflow. With 100 bytes, begin 90
    // and length 20, 20 > 10 is refused.
    if (begin < 0 || length < 0 || begin > size || length > size - begin) return {};
    return data.substr(static_cast<size_t>(begin), static_cast<size_t>(length));
}

// The width must be 1 to 4, or 16 for a matrix; the names of the types are looked up by it.
std::optional<Gltf::Values> Gltf::Find(const Json& accessorIndex, size_t width) const
{
    static constexpr const char* types[] = {"", "SCALAR", "VEC2", "VEC3", "VEC4"};
    const Json& accessor = At("accessors", accessorIndex);
    std::string_view bytes = Bytes(accessor["bufferView"]);
    Values values;
    values.partType = accessor["componentType"].Int();
    values.partSize = SizeOf(values.partType);
    values.isNormalized = accessor["normalized"].Bool();
    const char* type = width == 16 ? "MAT4" : types[std::min<size_t>(width, 4)];
    // Sparse accessors are refused, because the values that they replace aren't read here.
    if (values.partSize == 0 || accessor["type"].Text() != type || accessor.Has("sparse")) return std::nullopt;

    size_t size = width * values.partSize;
    int64_t offset = accessor["byteOffset"].Int64();
    int count = Whole(accessor["count"]), stride = Whole(At("bufferViews", accessor["bufferView"])["byteStride"]);
    // Without a stride, the elements follow each other directly.
    values.stride = stride > 0 ? static_cast<size_t>(stride) : size;
    // A count of 0 must be refused here, or the count - 1 below would wrap.
    if (offset < 0 || offset > std::ssize(bytes) || count <= 0 || values.stride < size) return std::nullopt;
    bytes.remove_prefix(static_cast<size_t>(offset));
    values.count = static_cast<size_t>(count);
    // Tests by dividing, since the product of two numbers from a file may overflow.
    if (bytes.size() < size || (bytes.size() - size) / values.stride < values.count - 1) return std::nullopt;
    // The last element needs its own size but no full stride. Three elements of 12 bytes at stride
    // 16 need 2 * 16 + 12 = 44 bytes: (44 - 12) / 16 = 2 passes, while 43 bytes give 1 and fail.
    values.first = bytes.data();
    return values;
}

std::optional<std::vector<float>> Gltf::Floats(const Json& accessorIndex, size_t width) const
{
    std::optional<Values> found = Find(accessorIndex, width);
    if (!found || (found->partType != floatType && !found->isNormalized)) return std::nullopt;
    // Find has checked the count against the bytes present, so a false count can't demand huge
    // memory.
    std::vector<float> values(found->count * width);
    float largest = found->partSize == 1 ? 255.0f : 65535.0f;
    if (found->partType == floatType) {
        for (size_t i = 0; i < found->count; ++i)
            std::memcpy(&values[i * width], found->first + i * found->stride, width * sizeof(float));
    } else {
        // Relies on ForEachPart going element by element, since the pointer just moves on. Signed
        // shorts give -1 to 1: -32768 / 32767 falls slightly below -1 and is raised to it.
        found->ForEachPart(width, [&, value = values.data()](const char* place) mutable {
            *value++ = found->partType == signedShort
                           ? std::max(static_cast<float>(static_cast<int16_t>(NumberAt(place, 2))) / 32767.0f, -1.0f)
                           : static_cast<float>(NumberAt(place, found->partSize)) / largest;
        });
    }
    // One NaN or infinity makes the whole accessor absent, so callers needn't test the values.
    bool isSound = std::all_of(values.begin(), values.end(), [](float value) { return std::isfinite(value); });
    return isSound ? std::optional(std::move(values)) : std::nullopt;
}

std::optional<std::vector<uint32_t>> Gltf::Numbers(const Json& accessorIndex, size_t width) const
{
    std::optional<Values> found = Find(accessorIndex, width);
    // Signed shorts are refused because NumberAt would turn -1 into 65535.
    if (!found || found->partType == floatType || found->partType == signedShort) return std::nullopt;
    std::vector<uint32_t> values;
    values.reserve(found->count * width);
    found->ForEachPart(width, [&](const char* place) { values.push_back(NumberAt(place, found->partSize)); });
    return values;
}
