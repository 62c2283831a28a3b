#pragma once

#include <QQmlEngine>
#include <memory>

/// Creates an engine for the program's views. Each engine has its own `Theme`.
std::unique_ptr<QQmlEngine> makeViewEngine();
