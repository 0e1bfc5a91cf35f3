// The fight of a match between two devices: both make the same two fighters from what each has told of his own, and go
// into the ring by the same way as every other mode. It costs nothing and brings nothing.
#pragma once

#include "engine/base/Result.h"
#include "fight/flow/ModeProgression.h"

class CharacterDetails;

namespace LocalMpProtocol {
struct FighterSpec;
struct StartMatchPayload;
}

class LocalMpExhibition final : public ModeProgression
{
public:
    static constexpr int DefaultRarity = 0;

    /// Where somebody has told nothing, a wrestler whom everybody knows stands in for his.
    static void FillDefaultCharacters(LocalMpProtocol::StartMatchPayload& start);
    /// Fails with the reason, and then nothing has changed.
    static Result<void> Start(const LocalMpProtocol::StartMatchPayload& start, bool isHost);
    /// Null where the roster doesn't know him.
    static std::shared_ptr<CharacterDetails> BuildSpecFighter(int character, int rarity,
                                                              const LocalMpProtocol::FighterSpec& spec);

    MatchOutcome HandleWin() override { return {}; }
    /// The other one is asked.
    bool HasNextMatch() const override { return true; }
    void BeginNextMatch() override;
    const char* GetNextMatchText(bool) const override { return "k_MP_BUTTON_REMATCH"; }
};
