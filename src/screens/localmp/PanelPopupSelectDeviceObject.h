// Another player nearby: a host whom this player can join, or somebody who wants to join.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>

class Label;
class Picture;
struct DiscoveredPeer;
struct LocalJoinRequest;

// At rest: a phone version. This row would then also show icons for phones, which desktop computers don't meet.
class PanelPopupSelectDeviceObject : public Component
{
public:
    Ref<Picture> textureIcon;
    Ref<Label> labelName, labelStatus, labelConnect;
    Ref<SceneObject> objButtonConnect;

    void Describe(Fields& f) override;
    /// Shows a player nearby. A host who isn't available can't be chosen.
    void EnableDevice(const DiscoveredPeer& device, bool isAvailable, std::function<void()> select);
    void EnableRequest(const LocalJoinRequest& request, std::function<void()> select);
    void OnButton_Connect();

private:
    void Show(const std::string& name, const std::string& profileIcon, std::string_view status, bool isAvailable);

    std::string m_shownProfileIcon = "?"; // the profile picture that is shown; "?": none yet
    std::function<void()> m_select;
};
