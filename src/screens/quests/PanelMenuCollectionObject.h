// A collection in the list: its name, its progress, the required wrestlers and the rewards.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Grid;
class Label;
class ScrollView;
class TaskCollection;
class Widget;

class PanelMenuCollectionObject : public Component
{
public:
    // the collection, or the announcement of more collections; the other object is hidden
    Ref<SceneObject> objCollection, objCommingSoon;
    Ref<Widget> objSelection;
    Ref<Label> labelTriumph, labelTitle, labelInfo;
    // the collection's status; only one of these objects is shown
    Ref<SceneObject> btnActivate, objActive, objCompleted, objLocked;
    Ref<Label> labelActivate, labelLocked;
    Ref<SceneObject> objNewBadge;
    Ref<ScrollView> scrollViewCharacter;
    Ref<Grid> gridCharacter, gridRewards;
    std::function<void()> onSelected, onActivate;

    void Describe(Fields& f) override;
    void EnableCollection(const TaskCollection& collection, const TaskCollection* selected);
    /// Updates the collection's status. `selected` is the collection whose tasks are shown.
    void Refresh(const TaskCollection* selected);
    void ShowMoreToCome();
    void OnButton_Selected();
    void OnButton_Activate();

private:
    void ShowCharacters();
    void ShowStatus();

    const TaskCollection* m_collection = nullptr;
};
