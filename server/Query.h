// A condition in a search, such as "level>=10".
#pragma once

#include "server/data/Documents.h"

namespace Servers {

struct Query
{
    std::string name, sign, value;

    static Query Of(const std::string& text);
    Documents::Condition AsCondition() const;
};

}
