// The look of a camera's picture at the best graphics level: bright light glows, and some moments have colours of their
// own.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>

class PostProcessingScriptable : public Component
{
public:
    std::string m_PPSettingsPath = "PostProcessSettings/PostProcessSettings";

    /// Sets the camera's look from the file at m_PPSettingsPath. Must be called after that path has changed.
    void RefreshAssets();

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    Connection m_listening;
};
