/*
 * Lists the devices that were found and, while there are none, says why. ShowPopup and the retry
 * button both start a search through Begin, and SetDevices then replaces the rows with each new
 * result. The message for an empty list depends on time as well as on the devices, so OnFrame
 * keeps checking it.
 */
#include "screens/localmp/PanelPopupSelectDevice.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "localmp/session/LocalMpVersionGate.h"
#include "localmp/transports/DiscoveredPeer.h"
#include "screens/localmp/PanelPopupSelectDeviceObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupSelectDevice);

void PanelPopupSelectDevice::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, scrollDevices, gridDevices, objListEmpty, objSpinner, buttonRetry, labelListEmpty,
            &PanelPopupSelectDevice::OnButton_Retry);
    SKIPPED(f, m_connect, m_retry, m_openedAt, m_listedCount, m_sawAnyDevice, m_hasLastFoundOpponent, m_emptyState);
}

void PanelPopupSelectDevice::ShowPopup(std::function<void(const DiscoveredPeer&)> connect, std::function<void()> retry)
{
    m_connect = std::move(connect);
    m_retry = std::move(retry);
    Begin();
}

void PanelPopupSelectDevice::Begin()
{
    // The time and the flag are reset before SetDevices, which reads both through ShowEmptyState.
    // With the old values, a retry could report at once that nothing was found. Unscaled time also
    // runs on while the game is paused.
    m_openedAt = Time::UnscaledNow();
    m_sawAnyDevice = false;
    SetDevices({});
}

void PanelPopupSelectDevice::SetDevices(const std::vector<DiscoveredPeer>& devices, bool hasLastFoundOpponent)
{
    m_hasLastFoundOpponent = hasLastFoundOpponent;
    const LocalMpVersionGate gate;
    const auto rows = Rows::MakeRows<PanelPopupSelectDeviceObject>(
        *gridDevices, "03_UI_Assets/Prefabs/Popup/PanelPopupSelectDeviceObject", devices.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        const DiscoveredPeer& device = devices[i];
        // Only a device that carries a version is checked by the gate; any other counts as
        // available. A device that fails still gets its row, marked as not available.
        const bool isAvailable = !device.CarriesPeerVersion || gate.TryValidate(device.ProtocolVersion);
        // The callback holds its own copy of the device, because the list it came from may be
        // replaced before the press.
        rows[i]->EnableDevice(device, isAvailable, [this, device] { m_connect(device); });
    }
    gridDevices->Reposition();
    // The rows have changed, so the old bounds no longer hold. The scrolling decisions below need
    // the new ones.
    scrollDevices->InvalidateBounds();
    // The list begins at its top if it was empty before, or if all devices fit into it. Otherwise it keeps its
    // position, and a player who is dragging it isn't disturbed.
    if (std::exchange(m_listedCount, devices.size()) == 0 || !scrollDevices->CanScroll(false))
        scrollDevices->ResetPosition();
    else if (!scrollDevices->IsDragging())
        scrollDevices->RestrictWithinBounds(true);
    // Stays true until the next Begin, even if later lists are empty. ShowEmptyState must come
    // after this, since it reads the flag and the count.
    m_sawAnyDevice |= !devices.empty();
    ShowEmptyState();
}

// --- While nobody is there

PanelPopupSelectDevice::DeviceListEmptyState PanelPopupSelectDevice::EmptyState() const
{
    if (m_listedCount > 0) return DeviceListEmptyState::None;
    // If the list falls from 2 devices to 0, the player learns at once that the hosts are gone or
    // that the last one has found an opponent, however long the search has lasted.
    if (m_sawAnyDevice)
        return m_hasLastFoundOpponent ? DeviceListEmptyState::HostFoundOpponent
                                      : DeviceListEmptyState::HostsDisappeared;
    // Time counts only if no device has appeared since Begin. Once EmptyStatePatienceSeconds have
    // fully passed, the search counts as failed.
    const bool isPatient = Time::UnscaledNow() - m_openedAt < EmptyStatePatienceSeconds;
    return isPatient ? DeviceListEmptyState::Searching : DeviceListEmptyState::NothingFound;
}

void PanelPopupSelectDevice::ShowEmptyState()
{
    using enum DeviceListEmptyState;
    const DeviceListEmptyState state = EmptyState();
    // OnFrame comes here in every frame, so an unchanged message isn't set again. None is
    // excepted: a filled list hides the message with each call, even if the state was None before.
    if (std::exchange(m_emptyState, state) == state && state != None) return;
    objListEmpty->SetActive(state != None);
    objSpinner->SetActive(state == Searching);
    buttonRetry->SetActive(state != Searching);
    if (state != None)
        labelListEmpty->SetText(Texts::Get(state == Searching           ? "k_MP_SEARCHING_DEVICES"
                                           : state == NothingFound      ? "k_MP_NO_DEVICES_FOUND"
                                           : state == HostFoundOpponent ? "k_MP_HOST_FOUND_OPPONENT"
                                                                        : "k_MP_HOSTS_DISAPPEARED"));
}

void PanelPopupSelectDevice::OnFrame()
{
    // Until ShowPopup has set m_connect, no search has begun and there is no start time to measure
    // from.
    if (m_connect && m_listedCount == 0) ShowEmptyState();
}

void PanelPopupSelectDevice::OnButton_Retry()
{
    // Begin clears the list first. If it came after m_retry, it could wipe out devices that the
    // new search has already reported.
    Begin();
    m_retry();
}
