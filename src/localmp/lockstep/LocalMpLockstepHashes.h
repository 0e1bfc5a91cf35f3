// Detects whether both devices of a lockstep match compute the same fight. Each device tells the other one the hash of
// every 25th step, and before the first step a hash of both fighters' values and cards.
#pragma once

#include <cstdint>
#include <functional>
#include <map>

class LocalMpLockstepHashes
{
public:
    static constexpr int HashEvery = 25;
    static constexpr int Kept = 1000; // number of steps whose hashes are kept

    /// Notes this device's hash of both fighters. If the other device's hash differs, the match ends; if `isEnforced`
    /// is false, the difference is only logged.
    void NoteFighters(uint64_t fingerprint, bool isEnforced);
    void NoteLocal(int frame, uint64_t hash);
    /// Notes a hash that the other device has sent. It may arrive late, and several times for the same step.
    void NotePeer(int frame, uint64_t hash);
    /// Reports that the two devices compute different fights, although no hash has shown it.
    void ReportDesync(int frame, const std::string& why);

    /// Called once in a match, if the two devices compute different fights: with the first step that differs, or 0 if
    /// the fighters already differ before the first step.
    std::function<void(int frame)> OnDesync;

    // The newest step whose hash is known. Every packet contains this step and its hash.
    int LastCheckpoint() const { return m_local.empty() ? -1 : m_local.rbegin()->first; }
    uint64_t LastHash() const { return m_local.empty() ? 0 : m_local.rbegin()->second; }

    int Matched = 0;
    int Blips = 0; // how often a hash differed although the next one was equal again
    int DesyncFrame = -1;
    enum class Check : int
    {
        Open = 0,
        Same = 1,
        Different = -1
    };
    Check FighterCheck = Check::Open;
    bool FightersDiffer = false;

private:
    void Compare(int frame);
    void CompareFighters(uint64_t mine, uint64_t theirs);
    void CompareSteps(int frame, uint64_t mine, uint64_t theirs);
    void RaiseDesync(int frame, const std::string& message);

    std::map<int, uint64_t> m_local, m_peer; // hashes by step: this device's own, and the other device's
    struct Suspect
    {
        int frame = -1;
        uint64_t mine = 0, theirs = 0;
    };
    Suspect m_suspect; // the last hash that differed; it counts only if the next one differs, too
    bool m_isEnforced = true;
};
