// What a popup's buttons report to whoever opened it.
#pragma once

#include "engine/base/NamedEnum.h"

#include <functional>
#include <string>

class PopUpBase;

NAMED_ENUM(PopupButtonClick, None, LeftButtonClick, CenterButtonClick, RightButtonClick, CloseButtonClick)

/// The tag is the one that the popup was opened with.
struct PopupManagerButtonDelegate
    : std::function<void(const std::string& tag, PopupButtonClick clicktype, PopUpBase* popupobj)>
{
    using function::function;
    /// Whether there still is what he is asked about. None: always.
    std::function<bool()> stillHolds;
};

/// For whoever asks about what may end before he is answered: an event, an offer, his own screen. As soon as it doesn't
/// hold any more, the popup closes by itself, and no answer comes.
///
///     Popups::Ask<PanelPopupYesNo>("Quit", While(StillOpen(), Bind(this, &PanelMenuNodeSelect::OnAnswer)), question);
inline PopupManagerButtonDelegate While(std::function<bool()> stillHolds, PopupManagerButtonDelegate callback)
{
    callback.stillHolds = std::move(stillHolds);
    return callback;
}

/// For whoever has only to hear a yes, which is the right button. Either answer closes the popup first.
PopupManagerButtonDelegate IfYes(std::function<void()> then);
