/*
 * Fills a triumph's card and the collection rows inside it. EnableTriumph makes one row per
 * collection and one prize per reward, hands each row its collection, and sets the badges from the
 * triumph's state. A row remembers its collection, so that a press can pass it on to
 * PanelMenuCollection. Texts and statuses are those of the last fill, so a change in the data
 * shows only after EnableTriumph runs again.
 */
#include "screens/quests/PanelMenuTriumphObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/ItemInfo.h"
#include "modes/quests/CollectionManager.h"
#include "screens/quests/PanelMenuCollection.h"
#include "ui/shared/PanelMenuRewardObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuTriumphObject);
LISTED_COMPONENT(PanelMenuTriumphCollectionObject);

void PanelMenuTriumphObject::Describe(Fields& f)
{
    MEMBERS(f, objTriumph, objCommingSoon, labelTitle, labelActive, objActive, objCompleted, objNewBadge,
            gridCollection, gridRewards);
}

// `id` counts from 0 but the title counts from 1, so id 2 is titled as number 3. Without a triumph
// the function stops early; the hidden part keeps its old contents until the card is filled again.
void PanelMenuTriumphObject::EnableTriumph(int id, const Triumph* triumph)
{
    objTriumph->SetActive(triumph != nullptr);
    objCommingSoon->SetActive(!triumph);
    if (!triumph) return;
    labelTitle->SetText(Texts::Format("k_COLLECTION_TASK", id + 1, Texts::Get(triumph->TriumphDefn.m_strTriumphID)));
    const auto rows = Rows::MakeRows<PanelMenuTriumphCollectionObject>(
        *gridCollection, "03_UI_Assets/Prefabs/Menu/PanelMenuTriumphCollectionObject", triumph->Collections.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableCollection(*triumph->Collections[i]);
    gridCollection->Reposition();
    const std::vector<RewardItem>& rewards = triumph->TriumphDefn.m_CompletionRwds.m_ItemList;
    const auto prizes = Rows::MakeRows<PanelMenuRewardObject>(
        *gridRewards, "03_UI_Assets/Prefabs/Menu/PanelMenuRewardObject", rewards.size());
    // The rewards belong to the triumph as a whole, so they are all marked as claimed together,
    // once the last collection is completed.
    for (size_t i = 0; i < prizes.size(); ++i)
        prizes[i]->EnableReward(ItemInfo(rewards[i]), triumph->IsAllCollectionCompleted());
    gridRewards->Reposition();
    objNewBadge->SetActive(triumph->IsNew);
    objCompleted->SetActive(triumph->IsAllCollectionCompleted());
    objActive->SetActive(!triumph->IsAllCollectionCompleted());
    const std::string progress =
        Text::Format("{0}/{1}", triumph->CollectionCompletedCount(), triumph->Collections.size());
    labelActive->SetText(Texts::Format("k_PROGRESS_COMPLETED", progress));
}

void PanelMenuTriumphCollectionObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, labelActive, labelLocked, objActivate, objActive, objLocked, objCompleted,
            &PanelMenuTriumphCollectionObject::OnButton_Show);
    SKIPPED(f, m_collection);
}

void PanelMenuTriumphCollectionObject::EnableCollection(TaskCollection& collection)
{
    // The row only points to the collection and doesn't own it, so the collection must stay alive
    // for as long as the row can be pressed.
    m_collection = &collection;
    const bool isDone = collection.IsAllTaskCompleted(), isUnlocked = collection.IsUnlocked();
    const bool wasActivated = collection.State != eCollnState::NONE;
    labelTitle->SetText(Texts::Get(collection.m_CollnDefn.m_strCollnID));
    labelActive->SetText(Text::Format("{0}/{1}", collection.TaskCompletedCount(), collection.m_CollnTasks.size()));
    labelLocked->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", collection.m_CollnDefn.m_UnlockLevel));
    // Completion goes before the lock, and the lock before activation, so exactly one of the four
    // objects is shown. A completed collection, for instance, shows only objCompleted, even if
    // isUnlocked is false.
    objCompleted->SetActive(isDone);
    objLocked->SetActive(!isDone && !isUnlocked);
    objActive->SetActive(!isDone && isUnlocked && wasActivated);
    objActivate->SetActive(!isDone && isUnlocked && !wasActivated);
}

void PanelMenuTriumphCollectionObject::OnButton_Show()
{
    // Until EnableCollection has run there is no collection, and a press does nothing.
    if (m_collection) PanelMenuCollection::ShowCollection(m_collection);
}
