// The player's new level has opened collections to him.
#pragma once

#include "screens/frame/PanelPopupModeUnlocked.h"

class TaskCollection;

class PanelPopupCollectionUnlocked : public PanelPopupModeUnlocked
{
public:
    /// Shows the collections that the player's levels since that one have opened; false where there are none.
    static bool ShowCollectionUnlocked(int levelBefore);

    void ShowPopup(const std::vector<const TaskCollection*>& collections);
};
