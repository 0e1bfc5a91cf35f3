// Names of classes as the code has them, for log lines and registries.
#pragma once

#include <string>
#include <typeinfo>

/// From what typeid(...).name() says.
std::string TypeName(const char* compilerName);
inline std::string TypeName(const std::type_info& type) { return TypeName(type.name()); }
