// A program on the graphics side. Internal to rendering: made and destroyed while a window can draw.
#pragma once

#include "engine/base/Math.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

class Shader
{
public:
    /// Makes a program from two sources. `defines` are lines of "#define NAME", which are put before both.
    Shader(std::string_view name, std::string_view defines, std::string_view vertex, std::string_view fragment);
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    // Sets a value of the program in use; unknown names are ignored.
    void Set(std::string_view name, int value);
    void Set(std::string_view name, float value);
    void Set(std::string_view name, Vec2 value);
    void Set(std::string_view name, Vec3 value);
    void Set(std::string_view name, Vec4 value);
    void Set(std::string_view name, const Mat4& value);
    void Set(std::string_view name, std::span<const Vec4> values);

private:
    struct Uniform
    {
        std::string name;
        int place;
    };
    int PlaceOf(std::string_view name) const;

    unsigned m_program = 0;
    std::vector<Uniform> m_uniforms;
};
