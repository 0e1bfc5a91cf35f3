// The quick-time events of pins, submissions, ladders and damage bars: which one runs, and what their panel is told.
#pragma once

#include "engine/base/Event.h"
#include "fight/hud/QTEInfo.h"

// At rest: the panel.
class PanelGameQTE
{
public:
    enum class EventResult : int
    {
        NULL_,
        SUCCESS,
        CRITICAL,
        FAIL
    };

    /// The kind, and the pinned one's health as a part of the whole, or how many seconds a damage bar lasts. Whoever
    /// shows it answers with PanelGameInput::OnQTEResult.
    static Event<QTEInfo::EventType, float>& OnQTEDisplayEvent;
    static Event<>& OnQTEResetEvent;

    // Rewound with the fight.
    static inline QTEInfo _info;
    static inline int _ladderCount = -1; // reversals left on the ladder; -1: nobody climbs

    static void DescribeStatics(Fields& f);
};
