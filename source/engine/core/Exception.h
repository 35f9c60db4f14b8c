#pragma once

#include <exception>
#include <stdexcept>
#include <string>

namespace engine {

// Base of our own failures; may carry the one that caused it.
class Exception : public std::runtime_error {
public:
    explicit Exception(const std::string& message = {}, std::exception_ptr inner = nullptr)
        : std::runtime_error(message), inner(std::move(inner)) {}
    const std::exception_ptr inner;
};

class InvalidOperationException : public Exception {
    using Exception::Exception;
};
class ArgumentException : public Exception {
    using Exception::Exception;
};
class FormatException : public Exception {
    using Exception::Exception;
};
// Something that was destroyed, or never set, was used.
class MissingReference : public Exception {
    using Exception::Exception;
};
class OperationCanceledException : public Exception {
    using Exception::Exception;
};
class TaskCanceledException : public OperationCanceledException {
public:
    TaskCanceledException() : OperationCanceledException("A task was canceled.") {}
};

// "InvalidOperationException": the class name without its namespace.
std::string TypeName(const std::exception_ptr& error);
std::string Message(const std::exception_ptr& error);
// Class name and message, followed by those of the inner failures.
std::string Describe(const std::exception_ptr& error);

}  // namespace engine
