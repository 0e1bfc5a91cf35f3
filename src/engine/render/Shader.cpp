#include "engine/render/Shader.h"

#include "engine/base/program/Log.h"

#include <epoxy/gl.h>

#include <string>

static GLuint Compile(GLenum stage, std::string_view name, std::string_view defines, std::string_view source)
{
    std::string text = "#version 330 core\n" + std::string(defines) + std::string(source);
    const char* start = text.c_str();
    GLuint shader = glCreateShader(stage);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (!isGood) {
        char message[2048] = "";
        glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
        Log::Error("shader " + std::string(name) + ": " + message);
    }
    ASSERT(isGood, "a shader doesn't compile");
    return shader;
}

Shader::Shader(std::string_view name, std::string_view defines, std::string_view vertex, std::string_view fragment)
{
    GLuint stages[] = {Compile(GL_VERTEX_SHADER, name, defines, vertex),
                       Compile(GL_FRAGMENT_SHADER, name, defines, fragment)};
    m_program = glCreateProgram();
    for (GLuint stage : stages) glAttachShader(m_program, stage);
    glLinkProgram(m_program);
    for (GLuint stage : stages) glDeleteShader(stage);
    GLint isGood = 0, count = 0;
    glGetProgramiv(m_program, GL_LINK_STATUS, &isGood);
    ASSERT(isGood, "a shader's stages don't fit together");

    glGetProgramiv(m_program, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char uniform[64] = "";
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(m_program, static_cast<GLuint>(i), sizeof(uniform), nullptr, &size, &type, uniform);
        std::string_view plain = uniform; // OpenGL lists arrays as "name[0]"
        m_uniforms.push_back({std::string(plain.substr(0, plain.find('['))), glGetUniformLocation(m_program, uniform)});
    }
}

Shader::~Shader() { glDeleteProgram(m_program); }

void Shader::Use() const { glUseProgram(m_program); }

int Shader::PlaceOf(std::string_view name) const
{
    for (const Uniform& uniform : m_uniforms)
        if (uniform.name == name) return uniform.place;
    return -1;
}

void Shader::Set(std::string_view name, int value) { glUniform1i(PlaceOf(name), value); }
void Shader::Set(std::string_view name, float value) { glUniform1f(PlaceOf(name), value); }
void Shader::Set(std::string_view name, Vec2 value) { glUniform2fv(PlaceOf(name), 1, &value.x); }
void Shader::Set(std::string_view name, Vec3 value) { glUniform3fv(PlaceOf(name), 1, &value.x); }
void Shader::Set(std::string_view name, Vec4 value) { glUniform4fv(PlaceOf(name), 1, &value.x); }
void Shader::Set(std::string_view name, const Mat4& value)
{
    glUniformMatrix4fv(PlaceOf(name), 1, GL_FALSE, &value[0].x);
}
void Shader::Set(std::string_view name, std::span<const Vec4> values)
{
    if (!values.empty()) glUniform4fv(PlaceOf(name), static_cast<GLsizei>(values.size()), &values[0].x);
}
