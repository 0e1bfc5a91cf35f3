#include "localmp/protocol/MatchTuning.h"

#include "engine/base/Fnv1a.h"
#include "engine/data/Text.h"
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

void MatchTuningPieces::AddPiece(std::string_view message)
{
    const std::optional<MatchTuningChunk> chunk = TryReadMatchTuningChunk(message);
    if (!chunk) return;
    if (chunk->index == 0 || chunk->count != m_pieces.size()) m_pieces.assign(chunk->count, std::nullopt);
    m_pieces[chunk->index] = chunk->data;
}

Result<std::string> MatchTuningPieces::Join(int bytes, int64_t hash) const
{
    if (bytes < 1) return Failure{"the host sent no match data"};
    if (m_pieces.empty()) return Failure{"the host's match data did not arrive"};
    std::string data;
    for (size_t i = 0; i < m_pieces.size(); ++i) {
        if (!m_pieces[i])
            return Failure{Text::Format("the host's match data arrived incomplete (chunk {0} of {1} missing)", i,
                                        m_pieces.size())};
        data += *m_pieces[i];
    }
    if (data.size() != static_cast<size_t>(bytes))
        return Failure{Text::Format("the host's match data has the wrong size ({0} vs {1})", data.size(), bytes)};
    if (MatchTuningHash(data) != hash) return Failure{"the host's match data failed its check"};
    return data;
}

}
