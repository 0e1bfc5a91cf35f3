// A triumph: its collections and how they stand, and what all of them together give.
#pragma once

#include "engine/scene/SceneObject.h"

class Grid;
class Label;
class TaskCollection;
class Triumph;

class PanelMenuTriumphObject : public Component
{
public:
    Ref<SceneObject> objTriumph, objCommingSoon; // one of them shows
    Ref<Label> labelTitle, labelActive;
    Ref<SceneObject> objActive, objCompleted, objNewBadge;
    Ref<Grid> gridCollection, gridRewards;

    void Describe(Fields& f) override;
    /// Null for the promise of more.
    void EnableTriumph(int id, const Triumph* triumph);
};

/// One of its collections.
class PanelMenuTriumphCollectionObject : public Component
{
public:
    Ref<Label> labelTitle, labelActive, labelLocked;
    Ref<SceneObject> objActivate, objActive, objLocked, objCompleted; // one of them shows

    void Describe(Fields& f) override;
    void EnableCollection(const TaskCollection& collection);
};
