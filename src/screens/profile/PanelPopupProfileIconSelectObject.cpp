#include "screens/profile/PanelPopupProfileIconSelectObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/profile/PanelPopupProfileIconSelect.h"
#include "ui/framework/PanelTooltip.h"

LISTED_COMPONENT(PanelPopupProfileIconSelectObject);

void PanelPopupProfileIconSelectObject::Describe(Fields& f)
{
    MEMBERS(f, TextureIcon, spriteSelected, objLock);
    MEMBERS(f, &PanelPopupProfileIconSelectObject::OnButton_Select);
    SKIPPED(f, _index, m_lock);
}

void PanelPopupProfileIconSelectObject::EnableIcon(int index, std::shared_ptr<Texture> texture, std::string lock)
{
    constexpr float dimmed = 0.35f;
    _index = index;
    m_lock = std::move(lock);
    if (texture) TextureIcon->SetTexture(std::move(texture));
    TextureIcon->SetAlpha(m_lock.empty() ? 1.0f : dimmed);
    objLock->SetActive(!m_lock.empty());
    SelectIcon(false, true);
}

void PanelPopupProfileIconSelectObject::SelectIcon(bool isSelected, bool instant)
{
    TweenAlpha::Begin(spriteSelected->Object(), instant ? 0.0f : 0.25f, isSelected ? 1.0f : 0.0f);
}

void PanelPopupProfileIconSelectObject::OnButton_Select()
{
    if (!m_lock.empty())
        return PanelTooltip::AttemptShowTooltip(
            Object(), m_lock, {.offset = 64.0f, .seconds = 1.5f, .follow = PanelTooltip::Follow::UntilMoved});
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    if (auto* popup = Object().GetInParents<PanelPopupProfileIconSelect>()) popup->OnIconSelect(_index);
}
