// What nearly every file includes, parsed once: it halves the time that a file takes to compile. Only headers from
// outside the project stand here: ours must name what they need.
#include <algorithm>
#include <array>
#include <functional>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>
