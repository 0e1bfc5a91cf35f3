// The open message, with its rewards and a button to the place that it is about.
#pragma once

#include "engine/scene/SceneObject.h"
#include "player/inbox/InboxMessage.h"

class CountdownLabel;
class Grid;
class Label;
class Picture;
class PanelMenuAllianceClanObject;
class PanelMenuRewardObject;
class ScrollView;

class PanelMenuSocialInboxMessage : public Component
{
public:
    Ref<SceneObject> objMessage;
    Ref<Label> labelTitle, labelDesc, labelURL;
    Ref<Picture> textureMessage; // the message's picture, below its text
    Ref<ScrollView> scrollMessage;
    Ref<SceneObject> objTimer;
    Ref<CountdownLabel> countdown;
    Ref<Grid> gridItems;
    Ref<PanelMenuAllianceClanObject> objClan; // the alliance that has sent an invitation
    Ref<SceneObject> buttonClaim, buttonDelete, buttonNavigate, buttonURL;
    Ref<Label> labelNavigate;

    void Describe(Fields& f) override;
    /// Shows a message; null: none is open.
    void EnableMessage(std::shared_ptr<InboxMessage> message);
    void OnButton_Collect();
    void OnButton_Delete();
    void OnButton_URL();
    void OnButton_Navigate();

private:
    void FitHeight();
    void LoadPicture();
    void LoadItems();
    void LoadClan();

    std::shared_ptr<InboxMessage> _message;
    std::vector<Ref<PanelMenuRewardObject>> itemObjects;
};
