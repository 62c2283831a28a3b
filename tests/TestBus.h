#pragma once

#include <QProcess>

/// Gives this test program a message bus of its own, in place of the person's session bus and the system's.
/// Nothing starts by itself on it.
void startTestBus();

/// Makes a process end with this program, however that ends.
void endWithThisProgram(QProcess& process);
