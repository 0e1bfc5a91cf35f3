// The host's balancing numbers for a lockstep match, which the joiner uses, too. They are sent in pieces before the
// match starts.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace LocalMpProtocol {

inline constexpr size_t MatchTuningChunkBytes = 1000;
inline constexpr size_t MatchTuningMaxChunks = 64;

struct MatchTuningChunk
{
    uint8_t index = 0;
    uint8_t count = 0;
    std::string_view data; // the piece's bytes, which are part of the message that was read
};

/// Splits the data into messages, in order. Empty if the data can't be sent, because it is empty or too large.
std::vector<std::string> BuildMatchTuning(std::string_view data);
std::optional<MatchTuningChunk> TryReadMatchTuningChunk(std::string_view message);
/// The hash of the data. The start message contains it, so that the joiner can check what has arrived.
int64_t MatchTuningHash(std::string_view data);

/// The pieces of the host's balancing numbers that the joiner has received so far.
class MatchTuningPieces
{
public:
    void AddPiece(std::string_view message);
    /// Joins the pieces. Fails with the reason if the result doesn't have this size and this hash.
    Result<std::string> Join(int bytes, int64_t hash) const;

private:
    std::vector<std::optional<std::string>> m_pieces;
};

}
