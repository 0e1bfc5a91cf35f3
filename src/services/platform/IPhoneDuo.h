// For devices that fold: which of their displays is in use. A desktop has no hinge, so only its window changes size.
// At rest: a device that folds.
#pragma once

#include "engine/base/Event.h"
#include "engine/render/Screen.h"

enum class FoldStatus : int
{
    NoHinge,
    Unknown,
    Closed,
    PartiallyOpen,
    FullyOpen
};

class IPhoneDuo
{
public:
    static inline FoldStatus Status = FoldStatus::NoHinge;
    static bool IsFoldable() { return Status != FoldStatus::NoHinge; }
    static bool IsOnOuterDisplay() { return Status == FoldStatus::Closed; }
    static bool IsOnInnerDisplay() { return Status == FoldStatus::PartiallyOpen || Status == FoldStatus::FullyOpen; }

    [[clang::no_destroy]] static inline constinit Event<FoldStatus> StatusChanged;
    [[clang::no_destroy]] static inline constinit Event<> Changed;
    static inline auto& ScreenSizeChanged = Screen::SizeChanged();
};
