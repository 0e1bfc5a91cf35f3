// The quick-time events of pins, submissions, ladders and damage bars, and their effect on the fight: whether a pin
// holds, a fighter gives up, or a ladder is climbed. An event is set up (OnQTEInit), begins (OnQTEDisplay) and has
// results. The panels that show it to the player handle these events and report each result, but never change the fight
// themselves.
#pragma once

#include "engine/base/Event.h"
#include "engine/input/SwipeDirection.h"
#include "fight/flow/QTEInfo.h"
#include "fight/kinds/eQTEType.h"

#include <functional>

/// The event that is waiting for its results.
struct RunningQuickTimeEvent
{
    QTEInfo::EventType type = QTEInfo::EventType::NULL_;
    float value = 0.0f; // the pinned fighter's health from 0 to 1, or the seconds of a damage bar
    int sinceFrame = 0; // the run's step in which the event began

    bool operator==(const RunningQuickTimeEvent&) const = default;
    void Describe(Fields& f);
};

struct QuickTimeEvents
{
    using EventType = QTEInfo::EventType;
    enum class EventResult : int
    {
        NULL_,
        SUCCESS,
        CRITICAL,
        FAIL
    };
    static constexpr int fullCount = 3; // the referee's full count
    /// The meaning of `count` depends on the kind: the referee's count in pins, percent in damage bars.
    using QTECallback = std::function<void(EventType, EventResult, int count)>;

    [[clang::no_destroy]] static inline constinit Event<const QTEInfo&> OnQTEInitEvent;
    /// Raised when an event begins, with its kind, and the pinned fighter's health from 0 to 1 or the seconds of a
    /// damage bar.
    [[clang::no_destroy]] static inline constinit Event<EventType, float, const QTECallback&> OnQTEDisplayEvent;
    /// Raised with a result of the running event. The last value is true for the final one.
    [[clang::no_destroy]] static inline constinit Event<EventType, EventResult, int, bool> OnQTEResultEvent;
    /// Raised once the fight has reacted to the last result.
    [[clang::no_destroy]] static inline constinit Event<> OnQTEResetEvent;
    /// The computer has taken over from the player, or the player from the computer, and now decides the rest of the
    /// event. The value is the count that a pin has reached.
    [[clang::no_destroy]] static inline constinit Event<int> OnQTEHandOverEvent;
    /// Ends the event at once, without a result.
    [[clang::no_destroy]] static inline constinit Event<> OnQTEAbortEvent;
    /// Raised for lessons when an event begins; the event below, when the player has made a correct input.
    [[clang::no_destroy]] static inline constinit Event<EventType> OnQTEMeterLiveEvent;
    [[clang::no_destroy]] static inline constinit Event<EventType> OnQTEValidInputEvent;

    // Raised when the player with this number presses a controller's button; the event below, when the player moves its
    // stick.
    [[clang::no_destroy]] static inline constinit Event<int> OnControllerPinPress;
    [[clang::no_destroy]] static inline constinit Event<int, SwipeDirection> OnControllerQTESwipe;

    /// Ends an event that was left open by the last match, or by the last attempt at a drill.
    static void EndOpenEvent();
    static void OnQTEInit(const QTEInfo& info);
    static void OnQTEDisplay(ControlsScript& fighter);
    /// Whether the fighter's special waits for the damage bar that is shown.
    static bool HasDamageBar(const ControlsScript& fighter);
    static void OnQTEResult(EventType type, EventResult result, int count);
    /// Called when the player sees that a pin holds for the full count. The pin's result follows when the meter has run
    /// out, but the match is decided from here on.
    static void OnPinHeld(EventType type, EventResult result, int count);
    static void ApplyPinHeld(EventType type, EventResult result, int count);
    /// Applies a result to the fight, in the step that begins with it.
    static void ApplyQTEResult(EventType type, EventResult result, int count);
    /// How the winner has won. A forced pin counts as a pin, too, though the fighter's m_qteType doesn't say so.
    static eQTEType FinishOf(const ControlsScript& winner);
    /// Called in each step: takes the health that a hold costs the held fighter.
    static void HurtHeld(float seconds);

    // These values are rewound with the fight.
    static inline QTEInfo _info;
    static inline float s_holdDamage = 0.0f; // health that the current hold takes in a second
    static inline bool s_isEscaping = false; // an ability frees the pinned fighter in spite of the full count
    static inline RunningQuickTimeEvent _running;
    static void DescribeStatics(Fields& f);

    /// Seconds that the player has left for the small game of a hold, as the screen shows them. Only sounds may depend
    /// on this number: in a match between two devices, the two screens don't show the same.
    static inline float s_matchTimer = 0.0f;

    /// True in matches between two devices. There, LocalMpLockstepQte shows the events instead of this class: a step
    /// that runs again may begin or end an event once more, and only one of the players decides the event.
    static inline bool IsShownByOthers = false;
};
