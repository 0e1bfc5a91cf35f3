#include "screens/quests/PanelPopupCollectionUnlocked.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "modes/quests/CollectionManager.h"
#include "player/PlayerData.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupCollectionUnlocked);

bool PanelPopupCollectionUnlocked::ShowCollectionUnlocked(int levelBefore)
{
    std::vector<const TaskCollection*> opened;
    for (const TaskCollection* collection : CollectionManager::Current().Collections())
        if (const int level = collection->m_CollnDefn.m_UnlockLevel;
            levelBefore < level && level <= PlayerData::Level())
            opened.push_back(collection);
    return !opened.empty() && Popups::Open<PanelPopupCollectionUnlocked>(opened);
}

/// Shows the popup, which names the first two of these collections.
void PanelPopupCollectionUnlocked::ShowPopup(const std::vector<const TaskCollection*>& collections)
{
    constexpr size_t named = 2;
    std::vector<std::string> names;
    for (const TaskCollection* collection : collections)
        if (names.size() < named) names.push_back(Texts::Get(collection->m_CollnDefn.m_strCollnID));
    if (collections.size() > named) names.back() += " " + Texts::Get("k_AND_MORE");
    Show(Texts::Get(collections.size() > 1 ? "k_COLLECTION_UNLOCED_DESC_PLUR" : "k_COLLECTION_UNLOCED_DESC"),
         {Texts::Listed(names), Texts::Get("k_COLLECTION_UNLOCED_INFO")}, "Popup/ObjCollectionInfoTriumph");
}
