// Which button of a device's dialog was pressed.
#pragma once

enum class DialogButton : int
{
    NONE,
    POSITIVE,
    NEGATIVE,
    NEUTRAL,
    BACK_BUTTON
};
