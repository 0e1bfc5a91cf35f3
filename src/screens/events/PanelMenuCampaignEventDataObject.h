// A chapter of a campaign: how hard it is, and how far the player is with it. A closed one tells why.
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
    Ref<Picture> textureImage; // who waits at its end
    Ref<Label> labelProgress;
    Ref<SceneObject> objLocked;

    void Describe(Fields& f) override;
    void EnableSeason(const std::shared_ptr<CampaignEventProgressionData>& campaign,
                      const std::shared_ptr<EventData>& event, int chapter);
    /// The player can enter the event and hasn't finished it.
    bool IsOnTheWay() const;
    void OnButton_Select();

private:
    std::shared_ptr<CampaignEventProgressionData> m_campaign;
    std::shared_ptr<EventData> m_event;
    int m_index = -1;
};
