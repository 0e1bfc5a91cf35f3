// Keeps a label's text in the player's language, until code sets another text. Layouts add it for text="k_...".
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class TextKey : public Component
{
public:
    int lineLength = 0; // characters per line of right-to-left text; 0: no new line breaks

    const std::string& Key() const { return m_key; }
    /// Sets the label's text at once; a label that was never active gets it when it is activated.
    void SetKey(std::string key);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;

private:
    void ShowText();

    std::string m_key;
    std::string m_shown;
    Connection m_onLanguageChanged;
};
