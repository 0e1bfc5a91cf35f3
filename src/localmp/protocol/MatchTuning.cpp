#include "localmp/protocol/MatchTuning.h"

#include "determinism/snapshot/Fnv1a.h"
#include "engine/data/bytes/ByteWriter.h"
#include "localmp/protocol/LocalMpProtocol.h"

namespace LocalMpProtocol {

constexpr auto messageType = static_cast<uint8_t>(MessageType::MatchTuning);

std::vector<std::string> BuildMatchTuning(std::string_view data)
{
    size_t count = (data.size() + MatchTuningChunkBytes - 1) / MatchTuningChunkBytes;
    if (count > MatchTuningMaxChunks) return {};
    std::vector<std::string> messages;
    for (size_t index = 0; index < count; ++index) {
        ByteWriter message;
        message.Write(messageType);
        message.Write(static_cast<uint8_t>(index));
        message.Write(static_cast<uint8_t>(count));
        message.WriteBytes(data.substr(index * MatchTuningChunkBytes, MatchTuningChunkBytes));
        messages.push_back(message.TakeBytes());
    }
    return messages;
}

std::optional<MatchTuningChunk> TryReadMatchTuningChunk(std::string_view message)
{
    ByteReader bytes(message);
    bool isChunk = bytes.Read<uint8_t>() == messageType;
    MatchTuningChunk chunk;
    chunk.index = bytes.Read<uint8_t>();
    chunk.count = bytes.Read<uint8_t>();
    chunk.data = bytes.Rest();
    bool canBe = chunk.index < chunk.count && chunk.count <= MatchTuningMaxChunks;
    return isChunk && bytes.IsWhole() && canBe ? std::optional(chunk) : std::nullopt;
}

int64_t MatchTuningHash(std::string_view data) { return static_cast<int64_t>(Fnv1a::Hash64(data)); }

}
