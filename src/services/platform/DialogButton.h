// The buttons of a device's dialog.
#pragma once

enum class DialogButton : int
{
    NONE,
    POSITIVE,
    NEGATIVE,
    NEUTRAL,
    BACK_BUTTON
};
