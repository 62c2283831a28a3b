#pragma once

#include <QDBusObjectPath>
#include <QProcess>
#include <QTemporaryDir>

/// The desktop's password store, open and empty, for tests of what really asks it. Without one of these the
/// tests' desktop has none.
class TestKeyring {
public:
    TestKeyring();
    ~TestKeyring();

    void lock() const;
    /// As on a desktop where nobody has ever kept a password.
    void removeCollection() const;
    /// What the person does when the desktop next asks for the password.
    void expectPassword() const;
    void expectRefusal() const;

    /// Where it keeps its files.
    QTemporaryDir folder;

private:
    QDBusObjectPath collection() const;

    QProcess daemon;
};
