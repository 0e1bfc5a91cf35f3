// A value, or the failure that says why there is none. It can't be ignored, and its receiver decides what to log.
// Functions without a value to return use Result<void>:
//
//     Result<void> sent = socket.Send(to, bytes);
//     if (!sent) Log::Warning(sent.Error());
#pragma once

#include <optional>
#include <string>
#include <utility>

struct Failure
{
    std::string message;
    int code = 0; // the system's error number, if a system call failed
};

template <class T> class [[nodiscard]] Result
{
public:
    Result(T value) : m_value(std::move(value)) {}
    Result(Failure failure) : m_failure(std::move(failure)) {}

    explicit operator bool() const { return m_value.has_value(); }
    T& operator*() { return *m_value; }
    const T& operator*() const { return *m_value; }
    T* operator->() { return &*m_value; }
    const T* operator->() const { return &*m_value; }
    T ValueOr(T otherwise) && { return m_value ? std::move(*m_value) : std::move(otherwise); }

    /// The failure's message; empty when there is a value.
    const std::string& Error() const { return m_failure.message; }
    const Failure& Why() const { return m_failure; }

private:
    std::optional<T> m_value;
    Failure m_failure;
};

template <> class [[nodiscard]] Result<void>
{
public:
    Result() = default; // a success, without a value
    Result(Failure failure) : m_failure(std::move(failure)) {}

    explicit operator bool() const { return !m_failure; }
    /// The failure's message; empty on success.
    const std::string& Error() const { return m_failure ? m_failure->message : Nothing().message; }
    const Failure& Why() const { return m_failure ? *m_failure : Nothing(); }

private:
    static const Failure& Nothing()
    {
        static const Failure nothing;
        return nothing;
    }
    std::optional<Failure> m_failure;
};
