#include "engine/data/Wildcards.h"

/// Compares byte by byte. On a mismatch, the pattern's last star takes one more byte, and the comparison goes on from
/// there.
bool Wildcards::Match(std::string_view text, std::string_view pattern)
{
    size_t at = 0, next = 0, star = std::string_view::npos, starAt = 0;
    while (at < text.size()) {
        if (next < pattern.size() && pattern[next] == '*') {
            star = next++;
            starAt = at;
        } else if (next < pattern.size() && (pattern[next] == '?' || pattern[next] == text[at])) {
            ++next;
            ++at;
        } else if (star != std::string_view::npos) {
            next = star + 1;
            at = ++starAt;
        } else {
            return false;
        }
    }
    return pattern.find_first_not_of('*', next) == std::string_view::npos;
}
