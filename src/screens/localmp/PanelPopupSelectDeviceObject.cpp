/*
 * Fills one row of a list of nearby players, either a host to join or somebody who asks to join.
 * Both Enable methods pass name, picture and status through Show, then set the button's text and
 * store the callback that OnButton_Connect runs. A row can be filled again and again, so each fill
 * replaces all that the last one left, except an unchanged picture.
 */
#include "screens/localmp/PanelPopupSelectDeviceObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "localmp/transports/DiscoveredPeer.h"
#include "localmp/transports/LocalMpProfileIcon.h"

LISTED_COMPONENT(PanelPopupSelectDeviceObject);

void PanelPopupSelectDeviceObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, textureIcon, labelName, labelStatus, labelConnect, objButtonConnect,
            &PanelPopupSelectDeviceObject::OnButton_Connect);
    SKIPPED(f, m_shownProfileIcon, m_select);
}

/// Returns the other player's picture, or a neutral one if this game doesn't know it.
static std::shared_ptr<Texture> PictureOf(const std::string& profileIcon)
{
    const std::string folder = "03_UI_Assets/Textures/";
    std::shared_ptr<Texture> picture;
    // The picture stays null if the text can't be parsed, and also if the load yields nothing;
    // both cases end at the neutral picture.
    if (const auto icon = LocalMpProfileIcon::TryParse(profileIcon))
        picture = Resources::Load<Texture>(
            folder + (icon->kind == LocalMpProfileIconKind::Custom ? "Profile/" : "Characters/") + icon->textureName);
    return picture ? picture : Resources::Load<Texture>(folder + "Characters/None");
}

void PanelPopupSelectDeviceObject::Show(const std::string& name, const std::string& profileIcon,
                                        std::string_view status, bool isAvailable)
{
    static const Color green(0.4f, 0.85f, 0.35f), grey(0.6f, 0.6f, 0.6f);
    // Stores the new icon and compares the old one with it, so refilling a row with the same
    // player loads nothing. The initial "?" differs even from an empty icon, which thus gets the
    // neutral picture on the first fill.
    if (std::exchange(m_shownProfileIcon, profileIcon) != profileIcon) textureIcon->SetTexture(PictureOf(profileIcon));
    labelName->SetText(name);
    labelStatus->SetText(Texts::Get(status));
    labelStatus->SetColor(isAvailable ? green : grey);
    // This is what keeps an unavailable host from being chosen: EnableDevice stores the callback
    // in either case.
    objButtonConnect->SetActive(isAvailable);
}

void PanelPopupSelectDeviceObject::EnableDevice(const DiscoveredPeer& device, bool isAvailable,
                                                std::function<void()> select)
{
    Show(device.DisplayLabel(), device.ProfileIcon, isAvailable ? "k_MP_DEVICE_AVAILABLE" : "k_MP_DEVICE_UNAVAILABLE",
         isAvailable);
    labelConnect->SetText(Texts::Get("k_MP_DEVICE_CONNECT"));
    m_select = std::move(select);
}

void PanelPopupSelectDeviceObject::EnableRequest(const LocalJoinRequest& request, std::function<void()> select)
{
    const bool hasName = !request.DisplayName.empty();
    Show(hasName ? request.DisplayName : Texts::Get("k_MP_UNKNOWN_PLAYER"), request.ProfileIcon,
         "k_MP_JOIN_REQUEST_WANTS", true);
    labelConnect->SetText(Texts::Get("k_BUTTON_ACCEPT"));
    m_select = std::move(select);
}

/// Uses a copy, since the list may be filled again during the call.
void PanelPopupSelectDeviceObject::OnButton_Connect()
{
    if (const std::function<void()> select = m_select) select();
}
