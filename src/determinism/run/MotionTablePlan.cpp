#include "determinism/run/MotionTablePlan.h"

MotionTablePlan MotionTablePlans::FromCode(int) { return MotionTablePlan::DeviceOnly; } // the only plan so far

std::string MotionTablePlans::ShortName(MotionTablePlan plan)
{
    return plan == MotionTablePlan::DeviceOnly ? "DEVICE" : std::to_string(static_cast<int>(plan));
}
