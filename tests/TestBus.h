#pragma once

#include <QProcess>

/// Starts a separate message bus for this test program, which replaces the session bus and the system bus. It
/// doesn't start any services.
void startTestBus();

/// Makes the kernel end a process when this program ends, even if it crashes.
void endWithThisProgram(QProcess& process);
