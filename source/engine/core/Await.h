#pragma once

// Awaits the result of a call in a task or a routine: `const bool saved = AWAIT(Save(name));`. Use it for every call
// that returns a Task, and for `Until(...)`.
//
// If the call is written directly after co_await, g++ 12 destroys some of its arguments twice. So this macro makes the
// call in a lambda, which returns before the wait begins.
#define AWAIT(...) (co_await [&] { return ::engine::ToAwait(__VA_ARGS__); }())
