// At rest: the fonts.
#pragma once
class TextLayout
{};
