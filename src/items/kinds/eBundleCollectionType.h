// The bundles of the store.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eBundleCollectionType, BUNDLE_1, BUNDLE_2, BUNDLE_3, BUNDLE_4, BUNDLE_5, MAX = 3002)
