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
    Ref<SceneObject> objCollection, objCommingSoon; // only one of them is shown
    Ref<Widget> objSelection;
    Ref<Label> labelTriumph, labelTitle, labelInfo;
    Ref<SceneObject> btnActivate, objActive, objCompleted, objLocked; // only one of them is shown
    Ref<Label> labelActivate, labelLocked;
    Ref<SceneObject> objNewBadge;
    Ref<ScrollView> scrollViewCharacter;
    Ref<Grid> gridCharacter, gridRewards;
    std::function<void()> onSelected, onActivate;

    void Describe(Fields& f) override;
    void EnableCollection(const TaskCollection& collection, const TaskCollection* selected);
    /// Updates the status of the same collection.
    void Refresh(const TaskCollection* selected);
    void ShowMoreToCome();
    void OnButton_Selected();
    void OnButton_Activate();

private:
    void ShowCharacters();
    void ShowStatus();

    const TaskCollection* m_collection = nullptr;
};
