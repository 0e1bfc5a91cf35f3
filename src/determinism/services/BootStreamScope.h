// While it lives, a team's own random numbers serve the whole fight, so that what one team draws for its decks doesn't
// shift the other's. DeterminismMode::BootStream gives it.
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
    /// Puts back the source that it replaced, unless the run has ended meanwhile.
    ~BootStreamScope();

private:
    std::shared_ptr<IRandomSource> _stream;
    std::shared_ptr<IRandomSource> _saved;
};
