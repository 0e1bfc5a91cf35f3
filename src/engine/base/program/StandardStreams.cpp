/*
 * Plugs closed descriptors from 0 to 2, and checks that buffered output was written.
 */
#include "engine/base/program/StandardStreams.h"

#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

void StandardStreams::FillGaps()
{
    // open takes the lowest free descriptor. If only 1 is closed, the loop opens 1, then 3, and
    // closes 3 again.
    int opened = 0;
    while (opened >= 0 && opened <= STDERR_FILENO) opened = open("/dev/null", O_RDONLY | O_CLOEXEC);
    if (opened >= 0) close(opened);
}

bool StandardStreams::HaveArrived()
{
    if (std::fflush(stdout) == 0 && std::ferror(stdout) == 0) return true;
    std::perror("The output is incomplete");
    return false;
}
