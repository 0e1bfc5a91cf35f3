/*
 * Joins texts into a row, with the Arabic comma for right-to-left languages.
 */
#include "engine/data/Lists.h"

#include "engine/data/Text.h"
#include "engine/data/Texts.h"

std::string Texts::Listed(const std::vector<std::string>& parts)
{
    return Text::Join(parts, IsRightToLeft() ? "، " : ", ");
}
