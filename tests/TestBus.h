#pragma once

#include <QProcess>
#include <QTemporaryDir>

/// A message bus for this test program alone, in place of the person's session bus and the system's. Nothing
/// starts by itself on it.
class TestBus {
public:
    TestBus();
    ~TestBus();

private:
    QTemporaryDir folder;
    QProcess daemon;
};

/// Makes a process end with this program, however that ends.
void endWithThisProgram(QProcess& process);
