#pragma once

#include <QQmlComponent>
#include <QQmlEngine>
#include <QTimer>
#include <memory>
#include <optional>

class AppStateViewModel;

/// The program's windows. Their types are loaded beside whatever else the start has to do.
class ProgramViews {
public:
    ProgramViews();

    /// Makes them once it is known who is signed in, or that this takes longer. False where they can't be
    /// made.
    bool open(AppStateViewModel& model, bool hidden = false);

private:
    std::unique_ptr<QQmlEngine> engine;
    /// Until the windows are made: they would go on to hold all that they needed for that.
    std::optional<QQmlComponent> controls;
    std::optional<QQmlComponent> types;
    std::unique_ptr<QObject> program;
    /// Since the program was last in front.
    QTimer rest;
};
