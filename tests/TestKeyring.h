#pragma once

#include <QDBusObjectPath>
#include <QProcess>
#include <QTemporaryDir>

/// Starts the desktop's real keyring, unlocked and empty. Without this object, tests run as if there were no
/// keyring.
class TestKeyring {
public:
    TestKeyring();
    ~TestKeyring();

    void lock() const;
    /// Simulates a desktop on which no password has ever been stored.
    void removeCollection() const;
    /// These set how the user reacts to the next password dialog.
    void expectPassword() const;
    void expectRefusal() const;

    /// The folder in which the keyring stores its files.
    QTemporaryDir folder;

private:
    QDBusObjectPath collection() const;

    QProcess daemon;
};
