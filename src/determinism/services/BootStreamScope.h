// While this object exists, the whole fight uses one team's own random numbers. So it doesn't matter for a team's decks
// how many random numbers the other team's decks have used up. Created by DeterminismMode::BootStream.
#pragma once

#include <memory>

class IRandomSource;

class [[nodiscard]] BootStreamScope
{
public:
    BootStreamScope() = default;
    explicit BootStreamScope(std::shared_ptr<IRandomSource> stream);
    BootStreamScope(BootStreamScope&&) = default;
    BootStreamScope& operator=(BootStreamScope&&) = delete;
    /// Restores the fight's usual random numbers, unless the run has ended.
    ~BootStreamScope();

private:
    std::shared_ptr<IRandomSource> _stream;
    std::shared_ptr<IRandomSource> _saved;
};
