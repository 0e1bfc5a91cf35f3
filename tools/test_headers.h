// Precompiled headers of the tests.
#include "common_headers.h"

#include <gmock/gmock.h>
