// The small games of skill for quick-time events, such as the meter of a pin. Shows the one for the running event, and
// reports each result to the fight.
#pragma once

#include "fight/flow/QuickTimeEvents.h"
#include "ui/framework/PanelBase.h"

class PanelGameQTEObject;

class PanelGameQTE : public PanelBase, public QuickTimeEvents
{
public:
    // The small games, each for certain kinds of quick-time events. The layout contains them.
    Ref<PanelGameQTEObject> panelSwing;
    Ref<PanelGameQTEObject> panelMatch;
    Ref<PanelGameQTEObject> panelCircle;
    Ref<PanelGameQTEObject> panelDamageBar;
    // replaces the damage bar for specials that spin the opponent, which the player continues by tapping
    Ref<PanelGameQTEObject> panelTap;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    void OnFrame() override;
    std::vector<PanelGameQTEObject*> Games() const;
    PanelGameQTEObject* GameFor(EventType type) const;
    void OnQTEInit(const QTEInfo& info);
    void OnQTEDisplay(EventType type, float health, const QTECallback& callback, int counted = 0);
    void OnQTEResult(EventType type, EventResult result, int pinCount, bool reset);
    void OnQTEHandOver(int count);
    void OnQTEReset();
    void OnQTEAbort();

    QTECallback _callback;
    EventType _activeType = EventType::NULL_;
};
