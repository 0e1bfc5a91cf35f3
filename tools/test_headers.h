// The same for tests.
#include "common_headers.h"

#include <gmock/gmock.h>
