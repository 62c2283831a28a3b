#pragma once

#include <QQmlComponent>
#include <QQmlEngine>
#include <QTimer>
#include <memory>
#include <optional>

class AppStateViewModel;

/// The QML engine and the windows of the program. Their types are compiled in the background while the
/// program starts.
class ProgramViews {
public:
    ProgramViews();

    /// Creates the windows as soon as the saved sign-in is known, or if reading it takes too long. Returns
    /// false on failure.
    bool open(AppStateViewModel& model, bool hidden = false);

private:
    std::unique_ptr<QQmlEngine> engine;
    /// Deleted after the windows have been created, because they would keep everything that was needed to
    /// compile them.
    std::optional<QQmlComponent> controls;
    std::optional<QQmlComponent> types;
    std::unique_ptr<QObject> program;
    /// Runs while the program is inactive.
    QTimer rest;
};
