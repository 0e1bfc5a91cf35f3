#include "ui/framework/popups/Popups.h"

#include <algorithm>

static std::vector<Popups::Example>& Examples()
{
    static auto& examples = *new std::vector<Popups::Example>;
    return examples;
}

const std::vector<Popups::Example>& Popups::All() { return Examples(); }

void Popups::List(Example example)
{
    if (!std::ranges::count(Examples(), example.name, &Example::name)) Examples().push_back(std::move(example));
}
