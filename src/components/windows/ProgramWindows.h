#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

class QJSEngine;
class QQmlEngine;

/// Lets every part of the program open one of its windows. The windows listen to these signals.
class ProgramWindows : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    static ProgramWindows& shared();
    static ProgramWindows* create(QQmlEngine*, QJSEngine*);

    /// Creates the window if necessary, and brings it to the front.
    Q_INVOKABLE void open(const QString& name) { Q_EMIT windowRequested(name); }
    /// Opens the settings at one of their pages.
    Q_INVOKABLE void openSettings(const QString& page) { Q_EMIT settingsWanted(page); }

Q_SIGNALS:
    void windowRequested(const QString& name);
    void settingsWanted(const QString& page);

private:
    ProgramWindows() = default;
};
