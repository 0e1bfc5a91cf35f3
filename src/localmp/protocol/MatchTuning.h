// The host's numbers for a lockstep match, which the joiner plays by. They are sent in pieces before the match starts.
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
    std::string_view data; // of the message
};

/// Their messages, in order. None for data that can't be sent: they are empty, or too many.
std::vector<std::string> BuildMatchTuning(std::string_view data);
std::optional<MatchTuningChunk> TryReadMatchTuningChunk(std::string_view message);
/// As the start of the match carries it.
int64_t MatchTuningHash(std::string_view data);

/// What the joiner has got of them.
class MatchTuningPieces
{
public:
    void Take(std::string_view message);
    /// All of them, or what is wrong.
    Result<std::string> Join(int bytes, int64_t hash) const;

private:
    std::vector<std::optional<std::string>> m_pieces;
};

}
