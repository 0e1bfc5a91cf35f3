// Logs which touches of a lockstep match became gestures of the fight. For each of the others, the log says where the
// touch was and what lay there, so that "I tapped and nothing happened" can be examined.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <map>
#include <string>
#include <vector>

enum class GestureKind : int;
struct Pointer;

class LocalMpTouchDiag
{
public:
    LocalMpTouchDiag();
    LocalMpTouchDiag(const LocalMpTouchDiag&) = delete;
    LocalMpTouchDiag& operator=(const LocalMpTouchDiag&) = delete;
    /// Logs how many touches became no gesture, and where they were.
    ~LocalMpTouchDiag();

    /// Follows the player's touches. Called once a frame.
    void Tick();

private:
    struct Finger
    {
        int id;
        int beganAt; // the step in which the touch began
        Vec2 position;
        std::string where;
        std::vector<GestureKind> gestures{}; // kinds of gestures that this touch became; each kind is listed once
        int framesSinceLift = -1;            // -1: the finger is still down
    };
    void RecordGesture(int finger, GestureKind kind);
    void RecordPointer(const Pointer& pointer);
    void Report(const Finger& finger);

    std::vector<Connection> m_hears;
    std::vector<std::pair<int, GestureKind>> m_heard; // fingers and their gestures since the last frame
    std::vector<Finger> m_fingers;
    int m_touches = 0;
    std::map<std::string, int> m_missedBy;
};
