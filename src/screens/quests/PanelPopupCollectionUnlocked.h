// The player's new level has opened collections to him.
#pragma once

#include "screens/frame/PanelPopupModeUnlocked.h"

class TaskCollection;

class PanelPopupCollectionUnlocked : public PanelPopupModeUnlocked
{
public:
    /// Those that his levels since that one have opened; false where there are none.
    static bool ShowCollectionUnlocked(int levelBefore);

    void ShowPopup(const std::vector<const TaskCollection*>& collections);
};
