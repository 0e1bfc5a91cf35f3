// Where the baked motion tables of a run come from.
#pragma once

#include "engine/base/Enum.h"

#include <string>

enum class MotionTablePlan : int
{
    DeviceOnly
};
const EnumTable& NamesOf(MotionTablePlan);

namespace MotionTablePlans {

inline constexpr MotionTablePlan Default = MotionTablePlan::DeviceOnly;

/// What a file or a peer says; an unknown code is the default plan.
MotionTablePlan FromCode(int code);
std::string ShortName(MotionTablePlan plan);

}
