/*
 * Translates the names of layers into their numbers through a table that is built at the first
 * call.
 */
#include "engine/scene/Layers.h"

#include "engine/base/EnumTable.h"

int Layers::Find(std::string_view name)
{
    static const EnumTable names{{"Default", Default},
                                 {"TransparentFX", TransparentFX},
                                 {"UI", UI},
                                 {"Character", Character},
                                 {"Ground", Ground},
                                 {"MirrorViewProps", MirrorViewProps},
                                 {"Displays", Displays}};
    // 0 can't stand for a failure, since it is the number of Default: "Ground" gives 10, an
    // unknown name -1.
    return names.Value(name).value_or(-1);
}
