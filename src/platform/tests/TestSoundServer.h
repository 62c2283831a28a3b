#pragma once

#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <gtest/gtest.h>

/// A sound server with two silent loudspeakers and two microphones: one records silence, and the other
/// nothing at all.
class TestSoundServer {
public:
    TestSoundServer() {
        const QByteArray folder = home.path().toUtf8();
        qputenv("PULSE_SERVER", "unix:" + folder + "/native");
        start();
    }
    ~TestSoundServer() {
        stop();
        qunsetenv("PULSE_SERVER");
    }
    void start() {
        auto environment = QProcessEnvironment::systemEnvironment();
        for (const char* name : {"XDG_RUNTIME_DIR", "PULSE_RUNTIME_PATH", "HOME"})
            environment.insert(QString::fromLatin1(name), home.path());
        environment.remove(QStringLiteral("PULSE_SERVER"));
        server.setProcessEnvironment(environment);
        server.start(QStringLiteral("pulseaudio"),
                     {"-n", "--daemonize=no", "--exit-idle-time=-1", "--use-pid-file=no", "--log-level=error",
                      "-L", "module-native-protocol-unix auth-anonymous=1 socket=" + home.path() + "/native",
                      "-L", "module-null-sink sink_name=desk sink_properties=device.description=Desk", "-L",
                      "module-null-sink sink_name=head sink_properties=device.description=Headset", "-L",
                      "module-null-source source_name=voice description=Microphone", "-L",
                      "module-pipe-source source_name=dead source_properties=device.description=Dead file=" +
                          home.path() + "/dead"});
        ASSERT_TRUE(server.waitForStarted());
    }
    void stop() {
        server.kill();
        server.waitForFinished();
    }

private:
    QTemporaryDir home;
    QProcess server;
};
