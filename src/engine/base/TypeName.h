// Names of classes as they are written in the code, for log lines and registries.
#pragma once

#include <string>
#include <typeinfo>

/// Returns a readable name for the text that typeid(...).name() gives.
std::string TypeName(const char* compilerName);
inline std::string TypeName(const std::type_info& type) { return TypeName(type.name()); }
