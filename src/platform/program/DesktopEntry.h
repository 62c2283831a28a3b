#pragma once

#include <QString>

/// How the desktop knows and starts this program, without an installation: its entry among the person's
/// programs, with the addresses that it opens, and the one that starts it at login. The files may be read and
/// written on any thread; failures are `FileFailure`s.
class DesktopEntry {
public:
    /// Of this person.
    static DesktopEntry standard();
    /// In other folders than the person's own.
    DesktopEntry(QString data, QString configuration);

    /// Starts the program wherever it lies now: a link of a fixed name, so that a moved program needs no new
    /// entries. `VYN_LAUNCHER` names what it points to, where the program can't be started by itself.
    QString launcher() const;
    /// Renews what is out of date.
    void install() const;

    bool startsAtLogin() const;
    void setStartsAtLogin(bool starts) const;

private:
    void linkLauncher() const;
    QString loginFile() const;
    /// One of the desktop's own programs, for the person that these folders belong to. False when it fails.
    bool run(const QString& program, const QStringList& arguments) const;

    QString data;
    QString configuration;
};
