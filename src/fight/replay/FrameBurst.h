// Pictures of consecutive frames of a fight, with a line about both fighters for each, in a folder beside the logs.
#pragma once

#include <string>

class FrameBurst
{
public:
    explicit FrameBurst(std::string folder);
    /// Whether the folder can be written to.
    bool IsOpen() const { return m_isOpen; }
    /// Saves the frame's picture and its line; without a window, only the line. Called at the end of a frame.
    void Capture();
    void SaveNotes() const;

private:
    std::string PathOf(const std::string& fileName) const;

    std::string m_folder;
    std::string m_notes;
    bool m_isOpen = false;
    int m_count = 0;
};
