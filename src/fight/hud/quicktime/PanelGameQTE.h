// The quick-time events of pins, submissions, ladders and damage bars. Whoever needs one sets it up (OnQTEInitEvent),
// begins it (OnQTEDisplayEvent) and closes it once he has acted on its last result (OnQTEResetEvent). The panel shows
// the game that belongs to its kind and hands each result to whoever asked; it never changes the fight itself.
#pragma once

#include "engine/base/Event.h"
#include "engine/input/SwipeDirection.h"
#include "fight/hud/quicktime/QTEInfo.h"
#include "ui/framework/PanelBase.h"

#include <functional>

class PanelGameQTEObject;

class PanelGameQTE : public PanelBase
{
public:
    using EventType = QTEInfo::EventType;
    enum class EventResult : int
    {
        NULL_,
        SUCCESS,
        CRITICAL,
        FAIL
    };
    /// What it counts depends on the kind: to three in pins, percent in damage bars.
    using QTECallback = std::function<void(EventType, EventResult, int count)>;

    static Event<const QTEInfo&>& OnQTEInitEvent;
    /// The kind, and the pinned one's health as a part of the whole, or how many seconds a damage bar lasts.
    static Event<EventType, float, const QTECallback&>& OnQTEDisplayEvent;
    /// Of one of the games; true with its last one.
    static Event<EventType, EventResult, int, bool>& OnQTEResultEvent;
    static Event<>& OnQTEResetEvent;
    /// It ends here and now, without a result.
    static Event<>& OnQTEAbortEvent;
    /// For whoever teaches: one begins, and the player has done something right.
    static Event<EventType>& OnQTEMeterLiveEvent;
    static Event<EventType>& OnQTEValidInputEvent;
    static inline bool InputFrozen = false; // by whoever teaches

    // Of a controller: its button, and its stick. With the number of its player.
    static Event<int>& OnControllerPinPress;
    static Event<int, SwipeDirection>& OnControllerQTESwipe;

    // Rewound with the fight.
    static inline QTEInfo _info;
    static inline int _ladderCount = -1; // reversals left on the ladder; -1: nobody climbs
    static void DescribeStatics(Fields& f);

    // One game for each kind, of the layout.
    Ref<PanelGameQTEObject> panelSwing;
    Ref<PanelGameQTEObject> panelMatch;
    Ref<PanelGameQTEObject> panelCircle;
    Ref<PanelGameQTEObject> panelDamageBar;
    Ref<PanelGameQTEObject> panelTap; // in place of the damage bar, for those that spin

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    std::vector<PanelGameQTEObject*> Games() const;
    PanelGameQTEObject* GameFor(EventType type) const;
    void OnQTEInit(const QTEInfo& info);
    void OnQTEDisplay(EventType type, float health, const QTECallback& callback);
    void OnQTEResult(EventType type, EventResult result, int pinCount, bool reset);
    void OnQTEReset();
    void OnQTEAbort();

    QTECallback _callback;
    EventType _activeType = EventType::NULL_;
};
