#pragma once

// Awaits what a call returns, in a task or a routine: `const bool saved = AWAIT(Save(name));`. Use it for every call
// that returns a Task, and for `Until(...)`.
//
// g++ 12 destroys some arguments of a call twice if the call is written after co_await. This macro makes the call in a
// lambda, which has returned before the wait begins.
#define AWAIT(...) (co_await [&] { return ::engine::ToAwait(__VA_ARGS__); }())
