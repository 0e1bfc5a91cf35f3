// The picture of an event, which its league names.
#pragma once

#include <memory>

class EventData;
class Picture;
class Texture;

namespace EventBanner {

/// Returns the event's picture, or that of its kind if it has none.
std::shared_ptr<Texture> Of(const EventData& event);
/// Shows the picture. One from the web appears when it is loaded.
void Show(Picture& where, const EventData& event);
/// Shows the picture on an event's card, where the episode of a road to glory may have another one.
void ShowOnCard(Picture& where, const std::shared_ptr<EventData>& event);
/// Shows the icon that the event's league names; nothing if there is none.
void ShowIcon(Picture& where, const EventData& event);

}
