#include "determinism/run/MotionTablePlan.h"

MotionTablePlan MotionTablePlans::FromCode(int) { return MotionTablePlan::DeviceOnly; } // there is no other yet

std::string MotionTablePlans::ShortName(MotionTablePlan plan)
{
    return plan == MotionTablePlan::DeviceOnly ? "DEVICE" : std::to_string(static_cast<int>(plan));
}
