// The picture of an event, as its league names it.
#pragma once

#include <memory>

class EventData;
class Picture;
class Texture;

namespace EventBanner {

/// Where there is none of its own, it gets that of its kind.
std::shared_ptr<Texture> Of(const EventData& event);
/// One of the web follows once it is there.
void Show(Picture& where, const EventData& event);
/// There, a road to glory's episode may name another one.
void ShowOnCard(Picture& where, const std::shared_ptr<EventData>& event);
/// Before its picture; nothing where its league names none.
void ShowIcon(Picture& where, const EventData& event);

}
