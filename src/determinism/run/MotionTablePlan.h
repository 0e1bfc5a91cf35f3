// Tells where a run gets its motion tables from.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>

NAMED_ENUM(MotionTablePlan, DeviceOnly)

namespace MotionTablePlans {

inline constexpr MotionTablePlan Default = MotionTablePlan::DeviceOnly;

/// Returns the plan with this number, which comes from a file or from the other device; the default plan for an unknown
/// number.
MotionTablePlan FromCode(int code);
std::string ShortName(MotionTablePlan plan);

}
