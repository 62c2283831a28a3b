#pragma once

#include "Installation.h"

/// Integrates the program into the desktop: its entry in the list of programs (if it isn't installed), the
/// addresses that it opens, its actions for files, and the entry that starts it at login. Desktops hide these
/// once the program has been deleted. Can be used on any thread, and throws `FileFailure`.
class DesktopEntry {
public:
    /// Uses the current user's folders.
    static DesktopEntry standard();
    /// Uses other folders, for tests.
    DesktopEntry(QString data, QString configuration, QString name = desktopName);

    /// A link with a fixed name that starts the program, so that its entries stay valid when it is moved. It
    /// points to `VYN_LAUNCHER`, if that is set.
    QString launcher() const;
    /// Updates the files that are out of date.
    void install() const;

    bool startsAtLogin() const;
    void setStartsAtLogin(bool starts) const;

private:
    void linkLauncher() const;
    /// Returns the installed program's entry, changed so that it starts this program.
    QString entry() const;
    /// Returns whether the list of the user's programs has changed.
    bool renewEntry() const;
    /// Adds the program's actions for files to the menus of GNOME's, KDE's and Xfce's file managers.
    void offerActions() const;
    bool opensAddresses(const QStringList& types) const;
    QString loginFile() const;
    /// Runs one of the desktop's tools for these folders, and returns false if it fails.
    bool run(const QString& program, const QStringList& arguments) const;

    QString data;
    QString configuration;
    QString name;
    bool isInstalled;
};
