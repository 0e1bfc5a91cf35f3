// Two tabs: collections, of which the player works on one at a time, and triumphs, each of which consists of several
// collections. At the first visit, a popup explains this.
#pragma once

#include "engine/base/NamedEnum.h"
#include "ui/framework/PanelBase.h"

/// The tabs of the screen.
NAMED_ENUM(eCollectionState, COLLECTION, TRIUMPH)

class PanelMenuCollectionTask;
class PanelMenuTriumph;
class TaskCollection;

class PanelMenuCollection : public PanelBase
{
public:
    Ref<PanelMenuCollectionTask> panelCollection;
    Ref<PanelMenuTriumph> panelTriumph;

    /// Opens the list of collections with this one chosen.
    static void ShowCollection(TaskCollection* chosen = nullptr);

    void Describe(Fields& f) override;
    void OnButton_Info();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    PanelBase& PanelOf(eCollectionState state) const;
    bool ChangeState(eCollectionState state);

    eCollectionState _state = eCollectionState::COLLECTION;
};
