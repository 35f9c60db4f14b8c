#pragma once

#include <exception>
#include <stdexcept>
#include <string>
#include <typeinfo>

namespace engine {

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
// Thrown when an object is used that was destroyed or never set.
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

// Returns the class name without its namespace, such as "InvalidOperationException".
std::string TypeName(const std::type_info& type);
std::string TypeName(const std::exception_ptr& error);
std::string Message(const std::exception_ptr& error);
// Returns the class name and the message, followed by those of the inner exceptions.
std::string Describe(const std::exception_ptr& error);

}  // namespace engine
