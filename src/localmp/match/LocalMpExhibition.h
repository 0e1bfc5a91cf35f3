// The fight of a match between two devices: both devices create the same two fighters from what each has told about its
// own, and enter the ring in the same way as every other mode. It costs nothing and earns nothing.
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

    /// Gives a well-known wrestler to each player whose device has named no fighter.
    static void FillDefaultCharacters(LocalMpProtocol::StartMatchPayload& start);
    /// Opens the fight. If it fails, the result has the reason, and nothing has changed.
    static Result<void> Start(const LocalMpProtocol::StartMatchPayload& start, bool isHost);
    /// Builds the fighter that a device has described. Null if the roster doesn't know the wrestler.
    static std::shared_ptr<CharacterDetails> BuildSpecFighter(int character, int rarity,
                                                              const LocalMpProtocol::FighterSpec& spec);

    MatchOutcome HandleWin() override { return {}; }
    /// After each match there can be another one: a rematch, for which the other player is asked.
    bool HasNextMatch() const override { return true; }
    void BeginNextMatch() override;
    const char* GetNextMatchText(bool) const override { return "k_MP_BUTTON_REMATCH"; }
};
