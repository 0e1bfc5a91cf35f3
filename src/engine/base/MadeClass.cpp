#include "engine/base/MadeClass.h"

#include <algorithm>

static std::vector<MadeClass>& Classes()
{
    static auto* classes = new std::vector<MadeClass>;
    return *classes;
}
const std::vector<MadeClass>& MadeClass::All() { return Classes(); }

bool MadeClass::Add(const MadeClass& added)
{
    // A class that the code creates with different arguments is listed several times, but kept only once.
    bool isKnown = std::any_of(Classes().begin(), Classes().end(),
                               [&](const MadeClass& known) { return *known.type == *added.type; });
    if (!isKnown) Classes().push_back(added);
    return true;
}
