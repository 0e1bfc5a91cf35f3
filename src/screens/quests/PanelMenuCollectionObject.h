// A collection among all: what it is called, how far the player is, whom it asks for, and what it gives.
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
    Ref<SceneObject> objCollection, objCommingSoon; // one of them shows
    Ref<Widget> objSelection;
    Ref<Label> labelTriumph, labelTitle, labelInfo;
    Ref<SceneObject> btnActivate, objActive, objCompleted, objLocked; // one of them, too
    Ref<Label> labelActivate, labelLocked;
    Ref<SceneObject> objNewBadge;
    Ref<ScrollView> scrollViewCharacter;
    Ref<Grid> gridCharacter, gridRewards;
    std::function<void()> onSelected, onActivate;

    void Describe(Fields& f) override;
    void EnableCollection(const TaskCollection& collection, const TaskCollection* selected);
    /// Shows the same collection as it stands now.
    void Refresh(const TaskCollection* selected);
    void ShowMoreToCome();
    void OnButton_Selected();
    void OnButton_Activate();

private:
    void ShowCharacters();
    void ShowStatus();

    const TaskCollection* m_collection = nullptr;
};
