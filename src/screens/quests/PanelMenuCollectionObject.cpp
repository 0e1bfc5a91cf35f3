/*
 * Fills one row of the collection list, which the list binds to different collections as it
 * scrolls. EnableCollection sets everything that depends on the collection alone, then calls
 * Refresh, which can be repeated cheaply for the selection, the badge and the status. The row
 * keeps a plain pointer, so the collection has to outlive the binding. In the row that announces
 * more collections the pointer is null, and Refresh and both buttons do nothing.
 */
#include "screens/quests/PanelMenuCollectionObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/TaskRules.h"
#include "player/PlayerData.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuCollectionObject);

void PanelMenuCollectionObject::Describe(Fields& f)
{
    MEMBERS(f, objCollection, objCommingSoon, objSelection, labelTriumph, labelTitle, labelInfo, btnActivate,
            labelActivate, objActive, objCompleted, objLocked, labelLocked, objNewBadge, scrollViewCharacter,
            gridCharacter, gridRewards, &PanelMenuCollectionObject::OnButton_Selected,
            &PanelMenuCollectionObject::OnButton_Activate);
    SKIPPED(f, onSelected, onActivate, m_collection);
}

void PanelMenuCollectionObject::ShowMoreToCome()
{
    // Clears a former binding, so that later calls of Refresh and clicks don't act on the
    // collection that this row showed before.
    m_collection = nullptr;
    objSelection->SetEnabled(false);
    objCollection->SetActive(false);
    objCommingSoon->SetActive(true);
}

void PanelMenuCollectionObject::EnableCollection(const TaskCollection& collection, const TaskCollection* selected)
{
    m_collection = &collection;
    objCollection->SetActive(true);
    objCommingSoon->SetActive(false);
    labelTriumph->SetText(Texts::Get(collection.m_Triumph.TriumphDefn.m_strTriumphID));
    labelTitle->SetText(Texts::Get(collection.m_CollnDefn.m_strCollnID));
    ShowCharacters();
    const std::vector<RewardItem>& rewards = collection.m_CollnDefn.m_CompletionRwds.m_ItemList;
    PanelMenuItemObject::ShowAll(*gridRewards, {rewards.begin(), rewards.end()});
    Refresh(selected);
}

/// Shows the required wrestlers; those whom the player doesn't have are dimmed.
void PanelMenuCollectionObject::ShowCharacters()
{
    const std::vector<TaskCharacter> asked = m_collection->GetTaskCharacters();
    std::vector<ItemInfo> items;
    for (const auto& [name, rarity] : asked)
        items.emplace_back(eItemCategory::CHARACTERS, static_cast<int>(name), static_cast<int>(rarity), 0, 0);
    // an empty list is hidden, since it would receive touches that are meant for the rewards
    scrollViewCharacter->Object().Parent()->SetActive(!asked.empty());
    PanelMenuItemObject::ShowAll(*gridCharacter, items);
    // Tiles are matched to wrestlers by position, so they are fetched after ShowAll has filled the
    // grid, and tile i must show asked[i].
    const auto tiles = gridCharacter->Object().GetAllInChildren<PanelMenuItemObject>();
    for (size_t i = 0; i < asked.size(); ++i)
        tiles[i]->SetInactive(!PlayerData::Current().GetOwnedCharacter(asked[i].Name, asked[i].Rarity));
    // The row may have been scrolled sideways while it showed another collection.
    scrollViewCharacter->ResetPosition();
}

void PanelMenuCollectionObject::Refresh(const TaskCollection* selected)
{
    if (!m_collection) return;
    objSelection->SetEnabled(m_collection == selected);
    // A new collection gets its badge only once it is unlocked.
    objNewBadge->SetActive(m_collection->IsNew && m_collection->IsUnlocked());
    ShowStatus();
}

void PanelMenuCollectionObject::ShowStatus()
{
    const TaskCollection& it = *m_collection;
    // With 2 of 5 tasks done, a paused collection shows "2/5" in the paused text, and an active or
    // finished one shows it in the progress text. In other states no number appears.
    const bool isActive = it.State == eCollnState::ACTIVE, isPaused = it.State == eCollnState::INACTIVE;
    const std::string progress = Text::Format("{0}/{1}", it.TaskCompletedCount(), it.m_CollnTasks.size());
    labelInfo->SetText(isPaused                  ? Texts::Format("k_COLLECTION_PAUSED", progress)
                       : isActive || it.IsDone() ? Texts::Format("k_PROGRESS_COMPLETED", progress)
                                                 : Texts::Get("k_COLLECTION_NOT_ACTIVE"));
    labelActivate->SetText(Texts::Get(isPaused ? "k_COLLECTION_RESUME" : "k_COLLECTION_START"));
    // Completion comes first, then the lock, then the button: a finished collection shows neither
    // lock nor button, and a locked one has no button. An active collection has no button either,
    // as there is nothing to start.
    objCompleted->SetActive(it.IsDone());
    objLocked->SetActive(!it.IsDone() && !it.IsUnlocked());
    labelLocked->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", it.m_CollnDefn.m_UnlockLevel));
    btnActivate->SetActive(!it.IsDone() && it.IsUnlocked() && !isActive);
    objActive->SetActive(isActive);
}

void PanelMenuCollectionObject::OnButton_Selected()
{
    if (m_collection) onSelected();
}
void PanelMenuCollectionObject::OnButton_Activate()
{
    if (m_collection) onActivate();
}
