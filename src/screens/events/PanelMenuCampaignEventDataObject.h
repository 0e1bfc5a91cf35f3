// A chapter of a campaign: its difficulty and the player's progress. A tap on a closed one tells why it is closed.
#pragma once

#include "engine/scene/SceneObject.h"

class CampaignEventProgressionData;
class EventData;
class Label;
class Picture;
class Sprite;

class PanelMenuCampaignEventDataObject : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<Sprite> spriteButton;
    Ref<Picture> textureImage; // shows the chapter's last opponent
    Ref<Label> labelProgress;
    Ref<SceneObject> objLocked;

    void Describe(Fields& f) override;
    void EnableSeason(const std::shared_ptr<CampaignEventProgressionData>& campaign,
                      const std::shared_ptr<EventData>& event, int chapter);
    /// Whether the player can enter the event and hasn't finished it.
    bool IsUnfinished() const;
    void OnButton_Select();

private:
    std::shared_ptr<CampaignEventProgressionData> m_campaign;
    std::shared_ptr<EventData> m_event;
    int m_index = -1;
};
