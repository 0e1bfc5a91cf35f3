#include "screens/home/PanelMenuDownloadAddressable.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "services/analytics/Reports.h"
#include "services/assetpacks/QVAssetOnDemand.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuDownloadAddressable);

void PanelMenuDownloadAddressable::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, m_ContinueBtn, progressBar, progressLabel, progressSizeLabel, downloadInfoLabel);
    SKIPPED(f, m_mayLoad);
    MEMBERS(f, &PanelMenuDownloadAddressable::OnButton_Accept);
}

static double Megabytes(int64_t bytes) { return static_cast<double>(bytes) / (1 << 20); }

void PanelMenuDownloadAddressable::PrepareEnablePanel(bool) { StartRoutine(Load()); }

Routine PanelMenuDownloadAddressable::Load()
{
    const int64_t bytes = QVAssetOnDemand::TotalDownloadSize();
    if (bytes < 1) co_return;
    UpdateProgress(0.0f, bytes);
    AskToDownload(bytes);
    co_await Until([this] { return m_mayLoad.has_value(); });
    if (*m_mayLoad) {
        const std::shared_ptr<QVAsyncOperationHandler> load = QVAssetOnDemand::DownloadAllOnDemandAssetPacks();
        while (!load->IsDone()) {
            UpdateProgress(load->Progress(), bytes);
            co_await NextFrame();
        }
    }
    Disable(true);
}

/// Asks before the download, since the player may have to pay for the data.
void PanelMenuDownloadAddressable::AskToDownload(int64_t bytes)
{
    if (!QVAssetOnDemand::CanShowConsentPopupForDownload()) {
        m_mayLoad = true;
        return;
    }
    auto onAnswer = Bind(this, [this](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        m_mayLoad = click == PopupButtonClick::RightButtonClick;
        if (*m_mayLoad) QVAssetOnDemand::SetConsentPopupShownToUser();
        popup->ClosePopup(true);
    });
    Popups::Ask<PanelPopupYesNo>(
        "Download", onAnswer,
        PanelPopupYesNo::Question{.title = Texts::Get("k_DOWNLOAD_TITLE"),
                                  .info = Texts::Format("k_DOWNLOAD_QUESTION", Megabytes(bytes)),
                                  .left = Texts::Get("k_DOWNLOAD_LATER"),
                                  .right = Texts::Get("k_DOWNLOAD_NOW"),
                                  .positive = true,
                                  .hasCloseButton = false});
}

void PanelMenuDownloadAddressable::UpdateProgress(float progress, int64_t bytes)
{
    constexpr float percent = 100.0f;
    progressBar->SetValue(progress);
    progressLabel->SetText(Texts::Fill("{0:F0}%", progress * percent));
    progressSizeLabel->SetText(
        Texts::Fill("{0:F1} / {1:F1} MB", Megabytes(bytes) * static_cast<double>(progress), Megabytes(bytes)));
}

void PanelMenuDownloadAddressable::OnButton_Accept()
{
    if (GetInTransition()) return;
    Reports::Record("AABGoAhead", {{"percent", static_cast<int>(progressBar->Value() * 100.0f)}});
    Disable(true);
}
