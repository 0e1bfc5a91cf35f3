// Downloads new content before the player sees the old. The player may go on without it; it is then downloaded during
// play. Code that opens this screen continues when the screen closes.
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
    void AskToDownload(int64_t bytes);
    void UpdateProgress(float progress, int64_t bytes);

    std::optional<bool> m_mayLoad; // the player's answer; absent until there is one
};
