// Tells the player that a new level has opened collections.
#pragma once

#include "screens/frame/PanelPopupModeUnlocked.h"

class TaskCollection;

class PanelPopupCollectionUnlocked : public PanelPopupModeUnlocked
{
public:
    /// Shows the collections that have opened since the player had this level; false if there are none.
    static bool ShowCollectionUnlocked(int levelBefore);

    void ShowPopup(const std::vector<const TaskCollection*>& collections);
};
