#include "engine/gfx/shader_program.h"

#include <epoxy/gl.h>

#include <glm/gtc/type_ptr.hpp>

#include "engine/core/log.h"
#include "engine/gfx/device.h"

namespace engine {
namespace {

unsigned Compile(std::string_view name, GLenum kind, std::string_view source) {
    const std::string_view head =
        epoxy_is_desktop_gl()
            ? "#version 330 core\n"
            : "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2D;\n";
    const char* parts[] = {head.data(), source.data()};
    const GLint lengths[] = {static_cast<GLint>(head.size()), static_cast<GLint>(source.size())};
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 2, parts, lengths);
    glCompileShader(shader);
    GLint isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (isGood) return shader;
    char text[2000] = "";
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    LogError("Shader \"" + std::string(name) + (kind == GL_VERTEX_SHADER ? "\" (vertex): " : "\" (fragment): ") + text);
    glDeleteShader(shader);
    return 0;
}

}  // namespace

ShaderProgram::ShaderProgram(std::string_view name, std::string_view vertex, std::string_view fragment,
                             std::initializer_list<const char*> attributes) {
    if (!Device::Current()) return;
    m_generation = Device::Current()->Generation();
    const unsigned first = Compile(name, GL_VERTEX_SHADER, vertex);
    const unsigned second = Compile(name, GL_FRAGMENT_SHADER, fragment);
    if (first && second) {
        m_program = glCreateProgram();
        glAttachShader(m_program, first);
        glAttachShader(m_program, second);
        unsigned location = 0;
        for (const char* attribute : attributes) glBindAttribLocation(m_program, location++, attribute);
        glLinkProgram(m_program);
        GLint isGood = 0;
        glGetProgramiv(m_program, GL_LINK_STATUS, &isGood);
        if (!isGood) {
            char text[2000] = "";
            glGetProgramInfoLog(m_program, sizeof text, nullptr, text);
            LogError("Shader \"" + std::string(name) + "\": " + text);
            glDeleteProgram(std::exchange(m_program, 0));
        }
    }
    glDeleteShader(first);
    glDeleteShader(second);
}

ShaderProgram::~ShaderProgram() {
    if (m_program && Device::Current() && Device::Current()->Generation() == m_generation) glDeleteProgram(m_program);
}

void ShaderProgram::Use() const {
    glUseProgram(m_program);
}

int ShaderProgram::Location(std::string_view uniform) {
    if (!m_program) return -1;
    std::string name(uniform);
    if (const auto found = m_locations.find(name); found != m_locations.end()) return found->second;
    const int location = glGetUniformLocation(m_program, name.c_str());
    m_locations.emplace(std::move(name), location);
    return location;
}

void ShaderProgram::Set(std::string_view uniform, int value) {
    glUniform1i(Location(uniform), value);
}
void ShaderProgram::Set(std::string_view uniform, float value) {
    glUniform1f(Location(uniform), value);
}
void ShaderProgram::Set(std::string_view uniform, const glm::vec2& value) {
    glUniform2fv(Location(uniform), 1, glm::value_ptr(value));
}
void ShaderProgram::Set(std::string_view uniform, const glm::vec3& value) {
    glUniform3fv(Location(uniform), 1, glm::value_ptr(value));
}
void ShaderProgram::Set(std::string_view uniform, const glm::vec4& value) {
    glUniform4fv(Location(uniform), 1, glm::value_ptr(value));
}
void ShaderProgram::Set(std::string_view uniform, const glm::mat3& value) {
    glUniformMatrix3fv(Location(uniform), 1, GL_FALSE, glm::value_ptr(value));
}
void ShaderProgram::Set(std::string_view uniform, const glm::mat4& value) {
    glUniformMatrix4fv(Location(uniform), 1, GL_FALSE, glm::value_ptr(value));
}

}  // namespace engine
