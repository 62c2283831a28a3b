#include "CallAudioRoutes.h"

#include "Awaiting.h"
#include "Clock.h"
#include "MediaFailure.h"

#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>

namespace {

/// A sound server with a microphone and two loudspeakers that nobody hears.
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
                      "module-null-source source_name=voice description=Microphone"});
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

} // namespace

TEST(CallAudioRoutes, followTheSoundServerAndChooseForTheDesktop) {
    if (QStandardPaths::findExecutable(QStringLiteral("pulseaudio")).isEmpty())
        GTEST_SKIP() << "PulseAudio is not installed here.";
    TestSoundServer server;
    CallAudioRoutes routes;
    EVENTUALLY(routes.outputs.value().size() == 2);
    const CallAudioRoutes::Routes outputs{{"desk", "Desk"}, {"head", "Headset"}};
    EXPECT_EQ(routes.outputs.value(), outputs);
    // What the loudspeakers play is no microphone.
    const CallAudioRoutes::Routes inputs{{"voice", "Microphone"}};
    EXPECT_EQ(routes.inputs.value(), inputs);

    for (const auto* chosen : {"head", "desk"}) {
        await(routes.select(QString::fromLatin1(chosen), false));
        EVENTUALLY(routes.output == QLatin1String(chosen));
    }
    EXPECT_THROW(await(routes.select(QStringLiteral("gone"), false)), MediaFailure);
    EXPECT_THROW(await(routes.select(QStringLiteral("desk"), true)), MediaFailure);

    server.stop();
    EVENTUALLY(routes.outputs.value().empty() && routes.output.value().isEmpty());
    EXPECT_THROW(await(routes.select(QStringLiteral("desk"), false)), MediaFailure);
    server.start();
    EVENTUALLY(routes.outputs.value() == outputs);
}

TEST(SoundServer, isTriedAgainOnceInTwoSecondsWhileThereIsNone) {
    qputenv("PULSE_SERVER", "unix:/nowhere");
    ManualClock clock;
    int failures = 0;
    const SoundServer server([&](const std::optional<SoundRoutes>&) { ++failures; });
    EVENTUALLY(failures == 1);
    for (int tries = 2; tries <= 10; ++tries) {
        clock.advance(2s);
        EVENTUALLY(failures == tries);
    }
    qunsetenv("PULSE_SERVER");
}
