/*
 * Extracts class names and messages from exception pointers, for which it must rethrow the
 * exception and catch it again. A null pointer gives an empty text.
 */
#include "engine/core/Exception.h"

#include <boost/core/demangle.hpp>

namespace engine {
namespace {

// Calls `use` inside the handler, with null if the exception doesn't derive from std::exception.
// The pointer must not outlive that call, so callers return copies.
template <class Use>
auto With(const std::exception_ptr& error, Use use) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return use(&known);
    } catch (...) {
        return use(static_cast<const std::exception*>(nullptr));
    }
}

}  // namespace

std::string TypeName(const std::type_info& type) {
    const std::string name = boost::core::demangle(type.name());
    // Without a colon, rfind returns npos, and adding 1 wraps around to 0, which keeps the whole
    // name.
    return name.substr(name.rfind(':') + 1);
}

std::string TypeName(const std::exception_ptr& error) {
    if (!error) return {};
    return With(error, [](const std::exception* known) { return known ? TypeName(typeid(*known)) : "Unknown"; });
}

std::string Message(const std::exception_ptr& error) {
    if (!error) return {};
    return With(error, [](const std::exception* known) { return std::string(known ? known->what() : ""); });
}

std::string Describe(const std::exception_ptr& error) {
    if (!error) return {};
    std::string text = TypeName(error) + ": " + Message(error);
    // The cast gives null for foreign exceptions, which ends the recursion.
    const std::exception_ptr inner = With(error, [](const std::exception* known) {
        const auto* ours = dynamic_cast<const Exception*>(known);
        return ours ? ours->inner : nullptr;
    });
    return inner ? text + " ---> " + Describe(inner) : text;
}

}  // namespace engine
