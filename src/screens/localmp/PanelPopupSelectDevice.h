// Lists the hosts nearby whom the player can join. The lobby searches for them and fills the list.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <vector>

class Grid;
class Label;
class ScrollView;
struct DiscoveredPeer;

class PanelPopupSelectDevice : public PopUpBase
{
public:
    static constexpr double EmptyStatePatienceSeconds = 8.0;

    Ref<ScrollView> scrollDevices;
    Ref<Grid> gridDevices;
    Ref<SceneObject> objListEmpty, objSpinner, buttonRetry;
    Ref<Label> labelListEmpty;

    void Describe(Fields& f) override;
    void ShowPopup(std::function<void(const DiscoveredPeer&)> connect, std::function<void()> retry);
    /// Shows the hosts. If there are none, a text says why; `hasLastFoundOpponent`: the last host has found another
    /// opponent.
    void SetDevices(const std::vector<DiscoveredPeer>& devices, bool hasLastFoundOpponent = false);
    /// Starts the search again.
    void OnButton_Retry();
    void OnFrame() override;

private:
    enum class DeviceListEmptyState : int
    {
        None, // no reason is shown, since the list isn't empty
        Searching,
        NothingFound,
        HostsDisappeared,
        HostFoundOpponent
    };
    void Begin();
    DeviceListEmptyState EmptyState() const;
    void ShowEmptyState();

    std::function<void(const DiscoveredPeer&)> m_connect;
    std::function<void()> m_retry;
    double m_openedAt = 0.0;
    size_t m_listedCount = 0;
    bool m_sawAnyDevice = false;
    bool m_hasLastFoundOpponent = false;
    DeviceListEmptyState m_emptyState = DeviceListEmptyState::None;
};
