/*
 * Gives the plans their names and reads them from codes; whatever the code, the result is
 * DeviceOnly.
 */
#include "determinism/services/MotionTablePlan.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(MotionTablePlan)
{
    static const EnumTable table{{"DeviceOnly", 0}};
    return table;
}

MotionTablePlan MotionTablePlans::FromCode(int) { return MotionTablePlan::DeviceOnly; } // there is no other yet

std::string MotionTablePlans::ShortName(MotionTablePlan plan)
{
    // A value without a name is shown as its number.
    return plan == MotionTablePlan::DeviceOnly ? "DEVICE" : std::to_string(static_cast<int>(plan));
}
