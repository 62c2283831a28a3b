#include "CallAudioRoutes.h"

#include "Awaiting.h"
#include "Clock.h"
#include "MediaFailure.h"
#include "TestSoundServer.h"

TEST(CallAudioRoutes, FollowTheSoundServerAndChangeItsDefaults) {
    if (QStandardPaths::findExecutable(QStringLiteral("pulseaudio")).isEmpty())
        GTEST_SKIP() << "PulseAudio is not installed here.";
    TestSoundServer server;
    CallAudioRoutes routes;
    EVENTUALLY(routes.outputs.value().size() == 2);
    const CallAudioRoutes::Routes outputs{{"desk", "Desk"}, {"head", "Headset"}};
    EXPECT_EQ(routes.outputs.value(), outputs);
    // Monitors of the loudspeakers aren't listed.
    const CallAudioRoutes::Routes inputs{{"voice", "Microphone"}, {"dead", "Dead"}};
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

TEST(SoundServer, ReconnectsEveryTwoSeconds) {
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
