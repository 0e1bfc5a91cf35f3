// Precompiled headers: what nearly every file includes, parsed once, which halves the time that a file takes to
// compile. Of the project's own headers, only basic ones that hardly ever change belong here: changing one recompiles
// everything.
#include <algorithm>
#include <array>
#include <atomic>
#include <coroutine>
#include <cstring>
#include <deque>
#include <functional>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "engine/base/Connections.h"
#include "engine/base/Fields.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/Result.h"
#include "engine/data/DateTime.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
