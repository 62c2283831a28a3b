#include "Awaiting.h"
#include "CallPeer.h"
#include "MediaDevices.h"
#include "PeopleCallRemoteVideo.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QProcess>
#include <deque>

namespace {

/// Starts the program like the service does, and calls it with simulated devices.
class CallerTest : public testing::Test {
protected:
    CallerTest() {
        // The sound ends after 2 s, and the call then starts the microphone again.
        MediaDevices::current().microphone = "audiotestsrc is-live=true wave=saw num-buffers=100 "
                                             "samplesperbuffer=441 ! audio/x-raw,rate=22050";
        MediaDevices::current().loudspeaker = "fakesink sync=true";
        QObject::connect(&peer, &CallPeer::received, [this](const QByteArray& text) {
            events.push_back(QJsonDocument::fromJson(text).object());
        });
    }
    void call(QJsonObject part, const QString& offer) {
        part["to"] = "Nora";
        part["voice"] = "f3";
        part["sdp"] = offer;
        program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        // Ignore leaks, because GLib never frees its first table.
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert("ASAN_OPTIONS", "detect_leaks=0");
        program.setProcessEnvironment(environment);
        program.start(QCoreApplication::applicationDirPath() + "/vyn-caller", QStringList());
        program.write(QJsonDocument(part).toJson(QJsonDocument::Compact) + '\n');
        EVENTUALLY(program.canReadLine());
        await(peer.apply(QJsonDocument::fromJson(program.readLine())["sdp"].toString()));
    }
    /// Returns the next event of this type, and drops those before it.
    QJsonObject receive(const QString& type) {
        QJsonObject found;
        EVENTUALLY([&] {
            while (found.isEmpty() && !events.empty()) {
                if (events.front()["type"] == type)
                    found = events.front();
                events.pop_front();
            }
            return !found.isEmpty();
        }());
        return found;
    }
    void expectEnd() {
        EVENTUALLY(program.state() == QProcess::NotRunning);
        EXPECT_EQ(program.exitStatus(), QProcess::NormalExit);
        EXPECT_EQ(program.exitCode(), 0);
    }

    PeopleCallRemoteVideo video;
    CallPeer peer{{.remoteVideo = &video}};
    std::deque<QJsonObject> events;
    QProcess program;
};

} // namespace

TEST_F(CallerTest, SpeaksForAgents) {
    peer.openChannel("oai-events");
    call({{"plays", "agent"}, {"name", "Atlas"}}, await(peer.voiceOffer()));
    receive("session.started");

    // Skip the first utterance if its beginning is missing, because the call wasn't connected yet.
    QJsonObject heard;
    while (heard["delta"] != "(2 seconds of speech)" && !HasFailure())
        heard = receive("session.input_transcript.delta");
    EXPECT_NEAR(heard["end_ms"].toDouble() - heard["start_ms"].toDouble(), 2000, 500);
    const auto request = receive("session.delegation.created");
    EXPECT_EQ(request["delegation"]["target"], "client");
    EXPECT_GE(request["offset_ms"].toDouble(), heard["start_ms"].toDouble());

    peer.send(R"({"type": "session.commentary.append", "content": "Vyn update (reply)\nSeven trains."})");
    QString said;
    while (!said.contains("Seven trains. ") && !HasFailure())
        said += receive("session.output_transcript.delta")["delta"].toString();
    EXPECT_FALSE(said.contains("update"));
    EXPECT_GT(await(peer.audioBytes()).received, 0);

    peer.send(R"({"type": "session.close"})");
    receive("session.closed");
    peer.close();
    expectEnd();
}

TEST_F(CallerTest, ShowsAndSpeaksForPeople) {
    call({{"plays", "person"}, {"greeting", "Hi %1!"}, {"shows", true}}, await(peer.offer()));
    EVENTUALLY(video.hasFrames);
    EXPECT_EQ(video.picture().size(), QSize(640, 360));
    program.closeWriteChannel();
    expectEnd();
}
