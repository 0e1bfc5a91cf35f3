// A value, or the message that says why there is none. It can't be ignored, and whoever takes it decides what to log.
#pragma once

#include <optional>
#include <string>
#include <utility>

struct Failure
{
    std::string message;
};

template <class T> class [[nodiscard]] Result
{
public:
    Result(T value) : m_value(std::move(value)) {}
    Result(Failure failure) : m_error(std::move(failure.message)) {}

    explicit operator bool() const { return m_value.has_value(); }
    T& operator*() { return *m_value; }
    const T& operator*() const { return *m_value; }
    T* operator->() { return &*m_value; }
    const T* operator->() const { return &*m_value; }
    T ValueOr(T otherwise) && { return m_value ? std::move(*m_value) : std::move(otherwise); }

    /// Empty when there is a value.
    const std::string& Error() const { return m_error; }

private:
    std::optional<T> m_value;
    std::string m_error;
};
