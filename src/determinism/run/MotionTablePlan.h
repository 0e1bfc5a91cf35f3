// Where the baked motion tables of a run come from.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>

NAMED_ENUM(MotionTablePlan, DeviceOnly)

namespace MotionTablePlans {

inline constexpr MotionTablePlan Default = MotionTablePlan::DeviceOnly;

/// Converts the number from a file or from the other device; an unknown one stands for the default plan.
MotionTablePlan FromCode(int code);
std::string ShortName(MotionTablePlan plan);

}
