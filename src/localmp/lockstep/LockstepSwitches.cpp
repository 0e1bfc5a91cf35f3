#include "localmp/lockstep/LockstepSwitches.h"

#include "determinism/run/DeterminismArming.h"
#include "engine/data/Files.h"

#include <iterator>
#include <sstream>

bool LockstepSwitches::IsOn(const char* file) { return Files::Exists(DeterminismArming::PathFor(file)); }

std::vector<std::string> LockstepSwitches::Read(const char* file)
{
    const Result<std::string> text = Files::Read(DeterminismArming::PathFor(file));
    return text ? Words(*text) : std::vector<std::string>();
}

std::vector<std::string> LockstepSwitches::Words(const std::string& text)
{
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}
