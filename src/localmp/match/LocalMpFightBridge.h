// Connects the fight's screens with the session while a match between two devices runs: pauses and quits go through it,
// so that both devices do the same.
#pragma once

#include "fight/flow/FightPause.h"

class LocalMpFightBridge final : public FightPause::Partner
{
public:
    // so many keepalives must have arrived from the other device during a pause before the fight may resume
    static constexpr int MinKeepalivesToResume = 2;
    static constexpr float ResumeFreshSeconds = 1.0f;

    /// Connects the fight's pauses with the session. Called at the start of the game.
    static void Install();
    /// Ends the match without a winner, as if the player had quit.
    static void EndLocalMpFightShipped();

    std::string GetName() const override;
    void Request(bool paused) override;
    bool MayResume() const override;
    bool HasPaused() const override;
    int SecondsLeft() const override;
    void Quit() override;
};
