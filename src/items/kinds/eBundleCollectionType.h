// The bundles of the store.
#pragma once

#include "engine/base/Enum.h"

enum class eBundleCollectionType : int
{
    BUNDLE_1,
    BUNDLE_2,
    BUNDLE_3,
    BUNDLE_4,
    BUNDLE_5,
    MAX = 3002
};
const EnumTable& NamesOf(eBundleCollectionType);
