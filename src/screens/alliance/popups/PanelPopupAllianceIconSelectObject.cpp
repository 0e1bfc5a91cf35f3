/*
 * A cell that shows one crest and a mark over it. It doesn't decide about the selection: a tap
 * goes to the popup above it with the crest's number, and the popup then tells its cells through
 * SelectIcon which of them is marked.
 */
#include "screens/alliance/popups/PanelPopupAllianceIconSelectObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/popups/PanelPopupAllianceIconSelect.h"

LISTED_COMPONENT(PanelPopupAllianceIconSelectObject);

void PanelPopupAllianceIconSelectObject::Describe(Fields& f)
{
    MEMBERS(f, TextureIcon, spriteSelected, &PanelPopupAllianceIconSelectObject::OnButton_Select);
    SKIPPED(f, _index);
}

void PanelPopupAllianceIconSelectObject::EnableIcon(int index, bool isSelected)
{
    _index = index;
    TextureIcon->SetTexture(AlliancePictures::Crest(AlliancePictures::CrestName(index)));
    // Sets the mark without a fade, so that a cell given another crest doesn't show the previous
    // mark fading out.
    SelectIcon(isSelected, true);
}

void PanelPopupAllianceIconSelectObject::SelectIcon(bool isSelected, bool instant)
{
    TweenAlpha::Begin(spriteSelected->Object(), instant ? 0.0f : 0.25f, isSelected ? 1.0f : 0.0f);
}

void PanelPopupAllianceIconSelectObject::OnButton_Select()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    // Without such a popup among its parents, the cell just plays the sound.
    if (auto* popup = Object().GetInParents<PanelPopupAllianceIconSelect>()) popup->OnIconSelect(_index);
}
