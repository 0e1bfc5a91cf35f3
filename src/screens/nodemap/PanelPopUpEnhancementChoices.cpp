/*
 * Fills a popup with one row per enhancement. A tap on a row reports its enhancement to the caller
 * and then closes the popup.
 */
#include "screens/nodemap/PanelPopUpEnhancementChoices.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/nodemap/PanelPopUpEnhancementChoicesObject.h"

LISTED_COMPONENT(PanelPopUpEnhancementChoices);

void PanelPopUpEnhancementChoices::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridActive);
}

void PanelPopUpEnhancementChoices::ShowPopup(const std::vector<EnhancementData>& choices, Choose choose)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    const auto rows = Templates::MakeMany<PanelPopUpEnhancementChoicesObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopUpEnhancementChoicesObject", gridActive->Object(), choices.size(),
        "Choice_{0}");
    for (size_t i = 0; i < rows.size(); ++i) {
        // The row keeps this function after ShowPopup has returned, so it holds copies of the
        // callback and the enhancement rather than references to the arguments.
        const auto pick = [this, choose, chosen = choices[i]] {
            choose(chosen);
            ClosePopup(true);
        };
        // An empty function makes the row hide its button.
        rows[i]->EnableEnhancementChoiceObject(choices[i], choose ? pick : std::function<void()>());
    }
    gridActive->Reposition();
}
