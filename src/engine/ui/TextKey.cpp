/*
 * Puts a key's text into the label of the same object, on activation and whenever the language
 * changes.
 */
#include "engine/ui/TextKey.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

void TextKey::Describe(Fields& f)
{
    f("key", key);
    f("lineLength", lineLength);
    f.Skip("m_shown", m_shown);
    f.Skip("m_onLanguageChanged", m_onLanguageChanged);
}

void TextKey::OnCreated()
{
    m_onLanguageChanged = Texts::Changed().Connect([this] { ShowText(); });
}

void TextKey::OnActivated() { ShowText(); }

void TextKey::ShowText()
{
    auto* label = Get<Label>();
    // Text that differs from what was last set here came from elsewhere and is kept.
    if (!label || label->Text() != m_shown) return;
    m_shown = Texts::Get(key, lineLength);
    label->SetText(m_shown);
}
