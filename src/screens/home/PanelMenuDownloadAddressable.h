// New content comes down before the player sees the old. He may go on without it: then it comes while he plays. Whoever
// has opened the screen goes on when it leaves.
#pragma once

#include "ui/framework/PanelBase.h"

#include <optional>

class Label;
class ProgressBar;

class PanelMenuDownloadAddressable : public PanelBase
{
public:
    Ref<SceneObject> m_ContinueBtn;
    Ref<ProgressBar> progressBar;
    Ref<Label> progressLabel, progressSizeLabel, downloadInfoLabel;

    void Describe(Fields& f) override;
    void OnButton_Accept();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    Routine Load();
    void Ask(int64_t bytes);
    void UpdateProgress(float progress, int64_t bytes);

    std::optional<bool> m_mayLoad; // as he has answered
};
