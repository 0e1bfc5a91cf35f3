// Keeps a label's text in the player's language, until code gives it another one. Layouts add it for text="k_...".
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class TextKey : public Component
{
public:
    std::string key;
    int lineLength = 0; // of right-to-left text; 0: as it is

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;

private:
    void ShowText();

    std::string m_shown;
    Connection m_onLanguageChanged;
};
