#pragma once

#include <QFunctionPointer>

/// A function of a library that is no part of the program's start: it is loaded with the first one. Throws
/// `MediaFailure` when it is not installed.
QFunctionPointer functionOf(const char* library, const char* name, int version = 0);
