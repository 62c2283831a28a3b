#pragma once

#include <QFunctionPointer>

/// Loads a library when it is first needed, to keep the start fast, and returns one of its functions. Throws
/// `MediaFailure` if the library isn't installed.
QFunctionPointer functionOf(const char* library, const char* name, int version = 0);
