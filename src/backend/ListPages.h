// Requests a long list from the game's servers page by page, until a page isn't full.
#pragma once

#include <cstddef>

class ListPages
{
public:
    explicit ListPages(int size) : m_size(size) {}

    int Size() const { return m_size; }
    int Start() const { return m_start; }
    bool IsRunning() const { return m_isOn; }

    void Begin() { m_start = 0, m_isOn = true; }
    void Stop() { m_isOn = false; }
    /// Called when a page with `count` entries has arrived. Returns true if another page must be requested.
    bool BeginNextPage(size_t count)
    {
        if (!m_isOn) return false;
        m_start += m_size;
        return m_isOn = count >= static_cast<size_t>(m_size);
    }

private:
    int m_size, m_start = 0;
    bool m_isOn = false;
};
