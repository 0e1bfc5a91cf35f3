// Collections, of which the player works on one at a time, and the triumphs that they make up: a tab for each. At his
// first visit he reads how it works.
#pragma once

#include "engine/base/NamedEnum.h"
#include "ui/framework/PanelBase.h"

/// Its tabs.
NAMED_ENUM(eCollectionState, COLLECTION, TRIUMPH)

class PanelMenuCollectionTask;
class PanelMenuTriumph;
class TaskCollection;

class PanelMenuCollection : public PanelBase
{
public:
    Ref<PanelMenuCollectionTask> panelCollection;
    Ref<PanelMenuTriumph> panelTriumph;

    /// At the collections themselves, with that one chosen.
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
