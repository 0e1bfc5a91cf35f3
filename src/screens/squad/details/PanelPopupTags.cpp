/*
 * Groups a wrestler's tags by category and shows a row for each category, plus a last row that
 * tells whether the tags are of use. ShowPopup takes the wrestler's own tags and looks up their
 * categories in the SuperStarTags resource. AreAskedFor compares the same tags with the entry
 * conditions of the events to decide about the last row.
 */
#include "screens/squad/details/PanelPopupTags.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventManager.h"
#include "roster/CharacterDetails.h"
#include "roster/master/SuperStarTags.h"
#include "ui/shared/LivingGuest.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupTags);
LISTED_COMPONENT(PanelPopupTagsObject);

void PanelPopupTags::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, objContent, objComingSoon);
}
void PanelPopupTagsObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, labelCategory, labelTags);
}

/// Whether a running or upcoming event admits wrestlers with one of these tags.
static bool AreAskedFor(const std::vector<eCharacterTag>& tags)
{
    // One shared tag in one event is enough. An event without a tag list never matches here.
    return std::ranges::any_of(EventManager::Current().All(), [&](const EventManager::EventPtr& event) {
        return std::ranges::any_of(event->modeData.entry.characterTagList,
                                   [&](eCharacterTag asked) { return std::ranges::count(tags, asked) > 0; });
    });
}

void PanelPopupTags::ShowPopup(const CharacterDetails& details)
{
    LivingGuest::GuestBeside(*this).Show(details);
    const std::vector<eCharacterTag>& own = details.m_characterTagList;
    const auto tags = Resources::Load<SuperStarTags>("02_PlayerData/SuperStarTags");
    // A resource that fails to load is treated like a wrestler without tags, so the loop below can
    // rely on it.
    const bool hasTags = tags && !own.empty();
    objComingSoon->SetActive(!hasTags);
    if (!hasTags) return;
    // The value 0 is no category to show, so the rows start at 1. If MAX were 8, there would be 7
    // categories, 1 to 7, in rows 0 to 6, and row 7 would be the extra one.
    constexpr int count = static_cast<int>(eTagCategory::MAX) - 1;
    const auto rows = Templates::MakeMany<PanelPopupTagsObject>("03_UI_Assets/Prefabs/Popup/PanelPopupTagsObject",
                                                                objContent->Object(), count + 1, "Category_{0}");
    for (int i = 0; i < count; ++i) {
        const auto category = static_cast<eTagCategory>(i + 1);
        std::string names;
        // The names follow the order of the resource, not that of the wrestler's list. Two tags A
        // and B become "#A  #B".
        for (const TagCategoryMap& entry : tags->tagDict)
            if (entry.category == category && std::ranges::count(own, entry.tag) > 0)
                names += (names.empty() ? "#" : "  #") + Texts::Get("k_" + EnumText(entry.tag));
        rows[static_cast<size_t>(i)]->labelCategory->SetText(Texts::Get("k_TAGS_CATEGORY_" + EnumText(category)));
        rows[static_cast<size_t>(i)]->labelTags->SetText(names.empty() ? Texts::Get("k_NO_TAGS") : names);
        // Hides a category to which the resource assigns no tag at all. One that has tags, but
        // none of this wrestler's, stays visible with the text for no tags.
        const bool isUsed = std::ranges::count(tags->tagDict, category, &TagCategoryMap::category) > 0;
        rows[static_cast<size_t>(i)]->Object().SetActive(isUsed);
    }
    rows.back()->Object().SetActive(AreAskedFor(own));
    rows.back()->labelCategory->SetText(Texts::Get("k_TAGS_USE"));
    rows.back()->labelTags->SetText(Texts::Get("k_TAGS_USE_INFO"));
    objContent->Reposition();
}
