// The pictures of events. An event's league names its picture.
#pragma once

#include <memory>

class EventData;
class Picture;
class Texture;

namespace EventBanner {

/// Returns the event's picture, or that of its kind if it has none.
std::shared_ptr<Texture> Of(const EventData& event);
/// Shows the event's picture. A picture from the web appears when it has been loaded.
void Show(Picture& where, const EventData& event);
/// Shows the picture on an event's card. A road to glory (an event for a single wrestler) can have another picture
/// there, which its episode names.
void ShowOnCard(Picture& where, const std::shared_ptr<EventData>& event);
/// Shows the icon that the event's league names; nothing if there is none.
void ShowIcon(Picture& where, const EventData& event);

}
