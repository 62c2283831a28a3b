#pragma once

#include "Installation.h"

/// How the desktop knows and starts this program: its entry among the person's programs, where no
/// installation has brought one, the addresses that it opens, what it does with files, and the entry that
/// starts it at login. Desktops hide them once the program has gone. The files may be read and written on any
/// thread; failures are `FileFailure`s.
class DesktopEntry {
public:
    /// Of this person.
    static DesktopEntry standard();
    /// In other folders than the person's own.
    DesktopEntry(QString data, QString configuration, QString name = desktopName);

    /// Starts the program wherever it lies now: a link of a fixed name, so that a moved program needs no new
    /// entries. `VYN_LAUNCHER` names what it points to, where the program can't be started by itself.
    QString launcher() const;
    /// Renews what is out of date.
    void install() const;

    bool startsAtLogin() const;
    void setStartsAtLogin(bool starts) const;

private:
    void linkLauncher() const;
    /// The entry that an installation would have, for the program where it is.
    QString entry() const;
    /// Gives whether the list of the person's own programs has changed.
    bool renewEntry() const;
    /// Has the file managers of the larger desktops offer what the program does with files.
    void offerActions() const;
    bool opensAddresses(const QStringList& types) const;
    QString loginFile() const;
    /// One of the desktop's own programs, for the person that these folders belong to. False when it fails.
    bool run(const QString& program, const QStringList& arguments) const;

    QString data;
    QString configuration;
    QString name;
    bool isInstalled;
};
