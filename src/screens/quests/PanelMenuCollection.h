// The collections, of which the player works on one at a time, and the triumphs that several collections make up; each
// has a tab. At the first visit, the player is told how it works.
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
