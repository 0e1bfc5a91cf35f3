#include "determinism/run/MotionTablePlan.h"

// there is only one plan so far, whatever the number
MotionTablePlan MotionTablePlans::FromCode(int) { return MotionTablePlan::DeviceOnly; }

std::string MotionTablePlans::ShortName(MotionTablePlan plan)
{
    return plan == MotionTablePlan::DeviceOnly ? "DEVICE" : std::to_string(static_cast<int>(plan));
}
