#include "TestBus.h"

#include <QCoreApplication>
#include <QTemporaryFile>
#include <signal.h>
#include <sys/prctl.h>

namespace {

const auto configuration = QStringLiteral(R"(
    <busconfig>
        <type>session</type>
        <listen>unix:abstract=vyn-tests-%1</listen>
        <auth>EXTERNAL</auth>
        <policy context="default">
            <allow send_destination="*" eavesdrop="true"/>
            <allow eavesdrop="true"/>
            <allow own="*"/>
        </policy>
    </busconfig>)");

} // namespace

void startTestBus() {
    QTemporaryFile file;
    file.open();
    file.write(configuration.arg(QCoreApplication::applicationPid()).toUtf8());
    file.close();

    // Never stop the bus here, because GIO ends a program that loses its bus.
    static auto* const daemon = new QProcess;
    endWithThisProgram(*daemon);
    daemon->start("dbus-daemon", {"--nofork", "--print-address", "--config-file", file.fileName()});
    if (!daemon->waitForReadyRead())
        qFatal("No message bus for the tests: %s", qUtf8Printable(daemon->errorString()));
    const auto address = daemon->readLine().trimmed();
    qputenv("DBUS_SESSION_BUS_ADDRESS", address);
    qputenv("DBUS_SYSTEM_BUS_ADDRESS", address);
}

void endWithThisProgram(QProcess& process) {
    process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
}
