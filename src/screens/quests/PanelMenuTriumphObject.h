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
    Ref<SceneObject> objTriumph, objCommingSoon; // only one of them is shown
    Ref<Label> labelTitle, labelActive;
    Ref<SceneObject> objActive, objCompleted, objNewBadge;
    Ref<Grid> gridCollection, gridRewards;

    void Describe(Fields& f) override;
    /// Null: announces more triumphs.
    void EnableTriumph(int id, const Triumph* triumph);
};

/// A collection of the triumph.
class PanelMenuTriumphCollectionObject : public Component
{
public:
    Ref<Label> labelTitle, labelActive, labelLocked;
    Ref<SceneObject> objActivate, objActive, objLocked, objCompleted; // only one of them is shown

    void Describe(Fields& f) override;
    void EnableCollection(const TaskCollection& collection);
};
