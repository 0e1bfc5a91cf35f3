// The bundles of the store.
#pragma once

#include "engine/base/NamedEnum.h"

// Numbers the bundles from 0, so BUNDLE_15 is 14; MAX lies far above.
NAMED_ENUM(eBundleCollectionType, BUNDLE_1, BUNDLE_2, BUNDLE_3, BUNDLE_4, BUNDLE_5, BUNDLE_6, BUNDLE_7, BUNDLE_8,
           BUNDLE_9, BUNDLE_10, BUNDLE_11, BUNDLE_12, BUNDLE_13, BUNDLE_14, BUNDLE_15, MAX = 3002)
