// Keeps a label's text in the player's language, until code gives it another one. Layouts add it for text="k_...".
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class TextKey : public Component
{
public:
    int lineLength = 0; // of right-to-left text; 0: as it is

    const std::string& Key() const { return m_key; }
    /// The label shows it at once, whatever it showed before; one that was never active does so when it becomes it.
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
