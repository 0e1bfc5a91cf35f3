// What a popup's buttons report to the code that has opened it.
#pragma once

#include "engine/base/NamedEnum.h"

#include <functional>
#include <string>

class PopUpBase;

NAMED_ENUM(PopupButtonClick, None, LeftButtonClick, CenterButtonClick, RightButtonClick, CloseButtonClick)

/// A callback for a popup's buttons. `tag` is the tag with which the popup was opened.
struct PopupManagerButtonDelegate
    : std::function<void(const std::string& tag, PopupButtonClick clicktype, PopUpBase* popupobj)>
{
    using function::function;
    /// Whether the question still makes sense; empty: always.
    std::function<bool()> stillHolds;
};

/// Makes a popup close by itself as soon as `stillHolds` returns false; the callback isn't called then. Used for
/// questions about something that may end before the player answers, such as an event, an offer or the screen that has
/// opened the popup.
///
///     Popups::Ask<PanelPopupYesNo>("Quit", While(StillOpen(), Bind(this, &PanelMenuNodeSelect::OnAnswer)), question);
inline PopupManagerButtonDelegate While(std::function<bool()> stillHolds, PopupManagerButtonDelegate callback)
{
    callback.stillHolds = std::move(stillHolds);
    return callback;
}

/// Calls `then` only if the player presses the popup's right-hand button, which means yes. Both answers close the popup
/// first.
PopupManagerButtonDelegate IfYes(std::function<void()> then);
