#pragma once

#include <QQmlEngine>
#include <memory>

/// An engine for views of the program. Each has a `Theme` of its own.
std::unique_ptr<QQmlEngine> makeViewEngine();
