// A triumph: its collections with their status, and the rewards for all of them.
#pragma once

#include "engine/scene/SceneObject.h"

class Grid;
class Label;
class TaskCollection;
class Triumph;

class PanelMenuTriumphObject : public Component
{
public:
    // the triumph, or the announcement of more triumphs; the other object is hidden
    Ref<SceneObject> objTriumph, objCommingSoon;
    Ref<Label> labelTitle, labelActive;
    Ref<SceneObject> objActive, objCompleted, objNewBadge;
    Ref<Grid> gridCollection, gridRewards;

    void Describe(Fields& f) override;
    /// Shows the triumph. If it is null, the card announces more triumphs.
    void EnableTriumph(int id, const Triumph* triumph);
};

/// The row of one collection in a triumph's card. A press leads to the collection's tasks.
class PanelMenuTriumphCollectionObject : public Component
{
public:
    Ref<Label> labelTitle, labelActive, labelLocked;
    // the collection's status; only one of these objects is shown
    Ref<SceneObject> objActivate, objActive, objLocked, objCompleted;

    void Describe(Fields& f) override;
    void EnableCollection(TaskCollection& collection);
    void OnButton_Show();

private:
    TaskCollection* m_collection = nullptr;
};
