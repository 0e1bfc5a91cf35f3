// The quick-time events of pins, submissions, ladders and damage bars, and what they decide in the fight: whether a pin
// holds, somebody gives up, a ladder is climbed. One is set up (OnQTEInit), begins (OnQTEDisplay) and has its results.
// What shows it to the player hears the events, hands each result to whoever asked, and never changes the fight itself.
#pragma once

#include "engine/base/Event.h"
#include "engine/input/SwipeDirection.h"
#include "fight/flow/QTEInfo.h"
#include "fight/kinds/eQTEType.h"

#include <functional>

/// The one that is waiting for its results.
struct RunningQuickTimeEvent
{
    QTEInfo::EventType type = QTEInfo::EventType::NULL_;
    float value = 0.0f; // as in OnQTEDisplayEvent
    int sinceFrame = 0; // the fixed frame of a run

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
    static constexpr int fullCount = 3; // of the referee
    /// What it counts depends on the kind: to the full count in pins, percent in damage bars.
    using QTECallback = std::function<void(EventType, EventResult, int count)>;

    [[clang::no_destroy]] static inline constinit Event<const QTEInfo&> OnQTEInitEvent;
    /// The kind, and the pinned one's health as a part of the whole, or how many seconds a damage bar lasts.
    [[clang::no_destroy]] static inline constinit Event<EventType, float, const QTECallback&> OnQTEDisplayEvent;
    /// The result of one of the event's games; true with the last one.
    [[clang::no_destroy]] static inline constinit Event<EventType, EventResult, int, bool> OnQTEResultEvent;
    /// The fight has acted on its last result.
    [[clang::no_destroy]] static inline constinit Event<> OnQTEResetEvent;
    /// He has let the computer play, or plays himself again: whoever plays now decides what is left of it. Pins have
    /// been counted so far.
    [[clang::no_destroy]] static inline constinit Event<int> OnQTEHandOverEvent;
    /// The event ends here and now, without a result.
    [[clang::no_destroy]] static inline constinit Event<> OnQTEAbortEvent;
    /// For whoever teaches: one begins, and the player has done something right.
    [[clang::no_destroy]] static inline constinit Event<EventType> OnQTEMeterLiveEvent;
    [[clang::no_destroy]] static inline constinit Event<EventType> OnQTEValidInputEvent;

    // Of a controller: its button, and its stick. With the number of its player.
    [[clang::no_destroy]] static inline constinit Event<int> OnControllerPinPress;
    [[clang::no_destroy]] static inline constinit Event<int, SwipeDirection> OnControllerQTESwipe;

    /// The last match, or attempt at a drill, may have been left in the middle of one.
    static void Forget();
    static void OnQTEInit(const QTEInfo& info);
    static void OnQTEDisplay(ControlsScript& fighter);
    /// His special waits for the bar that is up.
    static bool HasDamageBar(const ControlsScript& fighter);
    static void OnQTEResult(EventType type, EventResult result, int count);
    /// In the step that begins with it.
    static void ApplyQTEResult(EventType type, EventResult result, int count);
    /// How somebody has won. A forced pin is one, too, though it leaves no kind with him.
    static eQTEType FinishOf(const ControlsScript& winner);
    /// In each step: what a hold takes from whoever is in it.
    static void HurtHeld(float seconds);

    // Rewound with the fight.
    static inline QTEInfo _info;
    static inline float s_holdDamage = 0.0f; // a second, while a hold lasts
    static inline RunningQuickTimeEvent _running;
    static void DescribeStatics(Fields& f);

    /// Seconds left on the panel of a hold, for what is only heard.
    static inline float s_matchTimer = 0.0f;

    /// Somebody else lets the screens follow what runs: in a match between two devices, a step that runs again may
    /// begin or end it, and only one of the players decides.
    static inline bool IsShownByOthers = false;
};
