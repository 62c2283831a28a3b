#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

class QJSEngine;
class QQmlEngine;

/// Where any part of the program asks for one of its windows. Who has that window shows it.
class ProgramWindows : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    static ProgramWindows& shared();
    static ProgramWindows* create(QQmlEngine*, QJSEngine*);

    /// Makes the window when it isn't there, and brings it to the front.
    Q_INVOKABLE void open(const QString& name) { Q_EMIT wanted(name); }
    /// The same for the settings, at one of their pages.
    Q_INVOKABLE void openSettings(const QString& page) { Q_EMIT settingsWanted(page); }

Q_SIGNALS:
    void wanted(const QString& name);
    void settingsWanted(const QString& page);

private:
    ProgramWindows() = default;
};
