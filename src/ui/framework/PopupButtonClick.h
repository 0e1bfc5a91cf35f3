// What a popup's buttons report to whoever opened it.
#pragma once

#include "engine/base/Enum.h"

#include <functional>
#include <string>

class PopUpBase;

enum class PopupButtonClick : int
{
    None,
    LeftButtonClick,
    CenterButtonClick,
    RightButtonClick,
    CloseButtonClick
};
const EnumTable& NamesOf(PopupButtonClick);

/// The tag is the one that the popup was opened with.
using PopupManagerButtonDelegate =
    std::function<void(const std::string& tag, PopupButtonClick clicktype, PopUpBase* popupobj)>;
