#include "MediaPlayer.h"

#include "Clock.h"
#include "DecoderLimits.h"
#include "MediaDevices.h"
#include "VideoFrames.h"

#include <QSet>
#include <QUrl>

namespace {

QSet<MediaPlayer*>& players() {
    static QSet<MediaPlayer*> players;
    return players;
}

/// Without a sound server, videos are played silently, but sound files fail.
ElementPointer makeLoudspeaker(const QByteArray& description, bool video) {
    auto loudspeaker = makeElement(description);
    if (gst.element_set_state(loudspeaker.get(), GST_STATE_READY) != GST_STATE_CHANGE_FAILURE)
        return loudspeaker;
    gst.element_set_state(loudspeaker.get(), GST_STATE_NULL);
    if (!video)
        throw MediaFailure(QStringLiteral("There is no sound server."));
    return makeElement("fakesink sync=true");
}

} // namespace

MediaPlayer::MediaPlayer(QObject* parent)
    : VideoSource(parent) {
    players().insert(this);
    volume = 1;
    file.onChange(this, &MediaPlayer::reload);
    playing.onChange(this, &MediaPlayer::play);
    volume.onChange(this, &MediaPlayer::setVolume);
    muted.onChange(this, &MediaPlayer::setVolume);
}

MediaPlayer::~MediaPlayer() {
    players().remove(this);
}

void MediaPlayer::pauseAll() {
    const auto all = players();
    for (auto* const player : all)
        player->playing = false;
}

QImage MediaPlayer::picture() const {
    return frames ? frames->newest() : QImage();
}

void MediaPlayer::reload() {
    close();
    failed = false;
    // The task starts in the event loop, after the view has set all other properties.
    if (!file.value().isEmpty())
        opening = scope.start(open());
}

void MediaPlayer::close() {
    opening.reset();
    following.reset();
    pipeline.reset();
    frames.reset();
    seeking = false;
    target.reset();
    atEnd = false;
    ready = false;
    position = 0;
    duration = 0;
    Q_EMIT pictureChanged();
}

Task<> MediaPlayer::open() {
    // `file` may have changed before this task started.
    checkCancelled();
    if (video)
        frames = std::make_shared<VideoFrames>();
    seeking = true;
    pipeline = std::make_unique<Pipeline>(
        [address = QUrl::fromLocalFile(file).toEncoded(), frames = frames,
         loudspeaker = MediaDevices::current().loudspeaker](const Pipeline::EventHandler& onEvent) {
            auto player = makeElement("playbin");
            gst.util_set_object_arg(G_OBJECT(player.get()), "flags",
                                    frames ? "video+audio+soft-volume" : "audio+soft-volume");
            g_object_set(
                player.get(), "uri", address.constData(), "audio-sink",
                makeLoudspeaker(loudspeaker.isEmpty() ? "pulsesink" : loudspeaker, bool(frames)).get(),
                nullptr);
            if (frames)
                g_object_set(player.get(), "video-sink", VideoFrames::makeSink(frames, onEvent).get(),
                             nullptr);
            limitDecoders(player);
            return player;
        },
        [this](const PipelineEvent& event) { receive(event); });
    setVolume();
    play();
    // Damaged files can block the pipeline forever. Start the timeout after GStreamer has started, which
    // takes long the very first time.
    co_await pipeline->times();
    co_await sleepFor(10s);
    if (!ready)
        fail();
}

void MediaPlayer::receive(const PipelineEvent& event) {
    switch (event.kind) {
    case PipelineEvent::Ready:
        seeking = false;
        if (target)
            startSeek();
        else
            follow();
        break;
    case PipelineEvent::Ended:
        // During a seek, this is the end of what was played before.
        if (seeking)
            break;
        atEnd = true;
        playing = false;
        position = duration.value();
        Q_EMIT ended();
        break;
    case PipelineEvent::Failed:
        fail();
        break;
    case PipelineEvent::Picture:
        Q_EMIT pictureChanged();
        break;
    case PipelineEvent::Level:
        break;
    }
}

void MediaPlayer::fail() {
    close();
    playing = false;
    failed = true;
}

void MediaPlayer::play() {
    if (failed)
        playing = false;
    if (!pipeline)
        return;
    if (playing && atEnd)
        seek(0);
    pipeline->setState(playing ? GST_STATE_PLAYING : GST_STATE_PAUSED);
    if (!seeking)
        follow();
}

void MediaPlayer::setVolume() {
    if (!pipeline)
        return;
    // GStreamer's volume is linear, but the perceived loudness is about its cube root.
    pipeline->run([loudness = std::pow(std::clamp(volume.value(), 0.0, 1.0), 3),
                   muted = muted.value()](GstElement* player) {
        g_object_set(player, "volume", loudness, "mute", gboolean(muted), nullptr);
    });
}

void MediaPlayer::seek(double seconds) {
    if (file.value().isEmpty() || failed)
        return;
    target = std::max(seconds, 0.0);
    if (ready)
        target = std::min(*target, duration.value());
    position = *target;
    following.reset();
    atEnd = false;
    if (pipeline && !seeking)
        startSeek();
}

void MediaPlayer::startSeek() {
    seeking = true;
    pipeline->seek(*std::exchange(target, {}));
}

void MediaPlayer::follow() {
    following.reset();
    following = scope.start(followPosition());
}

Task<> MediaPlayer::followPosition() {
    // The pipeline may have been closed before this task started.
    checkCancelled();
    for (;;) {
        const auto times = co_await pipeline->times();
        if (times.duration)
            duration = *times.duration;
        if (times.position && !atEnd)
            position = *times.position;
        ready = true;
        if (!playing)
            co_return;
        co_await sleepFor(80ms);
    }
}

#include "moc_MediaPlayer.cpp"
