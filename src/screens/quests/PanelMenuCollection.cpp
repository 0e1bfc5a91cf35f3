/*
 * Switches between two child panels, one for each value of _state. PanelOf maps the state to its
 * panel, and enabling, disabling and changing tabs all go through it. ShowCollection hands over
 * the choice and the tab before the screen opens, because PrepareEnablePanel reads them. The
 * badges are set on opening and again whenever CollectionManager reports a change.
 */
#include "screens/quests/PanelMenuCollection.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "screens/quests/PanelMenuCollectionTask.h"
#include "screens/quests/PanelMenuTriumph.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/Badge.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelPopupInfoList.h"

using enum eCollectionState;

LISTED_COMPONENT(PanelMenuCollection);

void PanelMenuCollection::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelCollection, panelTriumph, &PanelMenuCollection::OnButton_Info);
    SKIPPED(f, _state);
}

void PanelMenuCollection::ShowCollection(TaskCollection* chosen)
{
    MenuScreens::Use<PanelMenuCollection>([chosen](PanelMenuCollection& screen) {
        if (chosen) screen.panelCollection->Choose(*chosen);
        // The screen is already shown, so switching the tab is enough. Otherwise _state has to be
        // set before the transition.
        if (UIManager::GetStateMenu() == UIManager::MenuState::COLLECTION)
            return PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(COLLECTION));
        screen._state = COLLECTION;
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::COLLECTION);
    });
}

void PanelMenuCollection::InitializePanel()
{
    panelCollection->Initialize(false);
    panelTriumph->Initialize(false);
}

static void Explain()
{
    PanelPopupInfoList::Pages pages;
    // The number in the text key is the count of keys so far plus one: "Base" gets 1 and "Triumph"
    // gets 8. Reordering these names therefore pairs pictures with other texts.
    for (const char* about : {"Base", "Use", "PowerStat", "Upgrade", "Task", "Activate", "TaskSeq", "Triumph"}) {
        pages.keys.push_back("k_POP_OBJ_COLLECTION_INFO_" + std::to_string(pages.keys.size() + 1));
        pages.textures.push_back(std::string("ObjCollectionInfo") + about);
    }
    pages.onButton = [](const char* button) { Reports::Record("OnCollection_Info", {{"button", button}}); };
    Popups::Open<PanelPopupInfoList>(Texts::Get("k_POP_OBJ_COLLECTION_TITLE"), pages);
}

void PanelMenuCollection::OnButton_Info()
{
    if (!GetInTransition()) Explain();
}

static void ShowCollectionBadges()
{
    const CollectionManager& manager = CollectionManager::Current();
    for (auto [tab, count] : {std::pair{COLLECTION, manager.GetNewCollections()}, {TRIUMPH, manager.GetNewTriumphs()}})
        PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(tab), Badge::Dot(count));
}

void PanelMenuCollection::PrepareEnablePanel(bool instant)
{
    constexpr const char* COLLECTION_NEW_BADGE = "COLLECTION_NEW_BADGE";
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, false);
    // The labels must stand in the order of eCollectionState, since the index of a tab is cast to
    // it.
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        static_cast<int>(_state), {Texts::Get("k_COLLECTIONS"), Texts::Get("k_TRIUMPHS")},
        [this](int tab) { return ChangeState(static_cast<eCollectionState>(tab)); });
    PanelOf(_state).Enable(instant);
    ShowCollectionBadges();
    sinceFilled.Add(CollectionManager::OnChanged, this, ShowCollectionBadges);
    // After the first visit the method ends here, so steps that every opening needs belong above.
    // The flag is stored before the popup opens.
    if (PlayerPrefsManager::GetInt(COLLECTION_NEW_BADGE) == 1) return;
    PlayerPrefsManager::SetInt(COLLECTION_NEW_BADGE, 1);
    Explain();
}

void PanelMenuCollection::PrepareDisablePanel(bool instant) { PanelOf(_state).Disable(instant); }

PanelBase& PanelMenuCollection::PanelOf(eCollectionState state) const
{
    // The cast gives both branches a common type, as the two panels are of different classes.
    return state == TRIUMPH ? static_cast<PanelBase&>(*panelTriumph) : *panelCollection;
}

bool PanelMenuCollection::ChangeState(eCollectionState state)
{
    // The old panel must be disabled before _state changes, because PanelOf would otherwise return
    // the new one.
    PanelOf(_state).Disable(true);
    _state = state;
    PanelOf(_state).Enable(false);
    if (state == TRIUMPH) QuestCallbackManager::VisitSection(eQuestVisitSectionType::TRIUMPHS);
    return true;
}
