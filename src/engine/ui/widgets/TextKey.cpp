#include "engine/ui/widgets/TextKey.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Label.h"

void TextKey::Describe(Fields& f)
{
    f("key", m_key);
    MEMBERS(f, lineLength);
    // The text that this component has put into the label. It is copied with the component, which only replaces the
    // label's text if it is still this one.
    f("m_shown", m_shown);
    SKIPPED(f, m_onLanguageChanged);
}

void TextKey::OnCreated()
{
    m_onLanguageChanged = Texts::Changed().Connect([this] { ShowText(); });
}

void TextKey::SetKey(std::string key)
{
    m_key = std::move(key);
    if (auto* label = Get<Label>()) label->SetText(m_shown);
    if (m_onLanguageChanged) ShowText();
}

void TextKey::OnActivated() { ShowText(); }

void TextKey::ShowText()
{
    auto* label = Get<Label>();
    // does nothing while the key is empty, since code that adds the component sets its key afterwards
    if (m_key.empty() || !label || label->Text() != m_shown) return;
    m_shown = Texts::Get(m_key, lineLength);
    label->SetText(m_shown);
}
