#include "TestBus.h"

#include <signal.h>
#include <sys/prctl.h>

namespace {

const auto configuration = QStringLiteral(R"(
    <busconfig>
        <type>session</type>
        <listen>unix:dir=%1</listen>
        <auth>EXTERNAL</auth>
        <policy context="default">
            <allow send_destination="*" eavesdrop="true"/>
            <allow eavesdrop="true"/>
            <allow own="*"/>
        </policy>
    </busconfig>)");

} // namespace

TestBus::TestBus() {
    QFile file(folder.filePath("bus.conf"));
    file.open(QFile::WriteOnly);
    file.write(configuration.arg(folder.path()).toUtf8());
    file.close();

    endWithThisProgram(daemon);
    daemon.start("dbus-daemon", {"--nofork", "--print-address", "--config-file", file.fileName()});
    if (!daemon.waitForReadyRead())
        qFatal("No message bus for the tests: %s", qUtf8Printable(daemon.errorString()));
    const auto address = daemon.readLine().trimmed();
    qputenv("DBUS_SESSION_BUS_ADDRESS", address);
    qputenv("DBUS_SYSTEM_BUS_ADDRESS", address);
}

TestBus::~TestBus() {
    daemon.kill();
    daemon.waitForFinished();
}

void endWithThisProgram(QProcess& process) {
    process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
}
