// A simulated player of a match's first side, who presses a fixed series of keys over and over. Shows whether such a
// habit wins too often.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <string>

class CallBackManager;
class ControlsScript;

class PressedKeys
{
public:
    /// Whether all these keys exist, in small letters: J, K, L, O, I, U, W, S and T for attacks, steps and taunts, Q
    /// for a tag, and B in place of the space bar, which blocks.
    static bool AreKnown(const std::string& keys);

    explicit PressedKeys(std::string keys);
    /// Must be called before each frame. Presses one key again and again until its move begins, or for a limited time;
    /// then goes on with the next key.
    void Press();

private:
    void ListenTo(const ControlsScript& fighter);
    void Block();
    void Next();

    std::string m_keys;
    size_t m_next = 0;
    int m_frames = 0; // frames since the simulated player began with this key
    bool m_hasBegun = false;
    Ref<CallBackManager> m_heard;
    Connection m_hears;
};
