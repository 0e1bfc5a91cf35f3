// While it lives, the whole fight uses one team's own random numbers, so that the draws for one team's decks don't
// shift those of the other. Created by DeterminismMode::BootStream.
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
