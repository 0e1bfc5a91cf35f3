// What a popup's buttons report to whoever opened it.
#pragma once

#include "engine/base/NamedEnum.h"

#include <functional>
#include <string>

class PopUpBase;

NAMED_ENUM(PopupButtonClick, None, LeftButtonClick, CenterButtonClick, RightButtonClick, CloseButtonClick)

/// The tag is the one that the popup was opened with.
using PopupManagerButtonDelegate =
    std::function<void(const std::string& tag, PopupButtonClick clicktype, PopUpBase* popupobj)>;
