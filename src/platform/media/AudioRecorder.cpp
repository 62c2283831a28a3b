#include "AudioRecorder.h"

#include "Clock.h"
#include "MediaDevices.h"
#include "MediaFiles.h"
#include "Pipeline.h"
#include "SoundServer.h"

#include <QFile>
#include <QFileInfo>
#include <filesystem>

namespace {

/// Returns the desktop's default microphone, or any other if there is no default.
Task<QByteArray> findMicrophone() {
    const SharedPromise<SoundRoutes> answer;
    const SoundServer server([answer](const std::optional<SoundRoutes>& routes) {
        answer.resolve(routes.value_or(SoundRoutes()));
    });
    const auto routes = co_await answer;
    if (routes.inputs.empty())
        throw MediaFailure(QStringLiteral("There is no microphone."));
    const auto id = routes.input.isEmpty() ? routes.inputs.front().id : routes.input;
    co_return "pulsesrc device=\"" + id.toUtf8() + '"';
}

ElementPointer makeRecorder(const QByteArray& microphone, const QString& path) {
    auto recorder = makeElement(
        microphone + " ! queue ! audioconvert ! audioresample ! audio/x-raw,rate=44100,channels=1 ! "
                     "level interval=80000000 ! voaacenc bitrate=64000 ! aacparse ! "
                     // Write fragments, so that an incomplete file can be played.
                     "mp4mux fragment-duration=1000 fragment-mode=first-moov-then-finalise ! "
                     "filesink name=file");
    g_object_set(partOf(recorder, "file").get(), "location", QFile::encodeName(path).constData(), nullptr);
    return recorder;
}

/// Whether there is enough space for finishing the file. That adds an index of the whole recording, and
/// destroys the file if there is no space for it.
bool hasRoomForEnd(const QString& path, double seconds) {
    std::error_code error;
    const auto space = std::filesystem::space(QFile::encodeName(path).toStdString(), error);
    return error || double(space.available) > 64'000 + seconds * 250;
}

} // namespace

AudioRecorder::AudioRecorder() = default;

AudioRecorder::~AudioRecorder() = default;

Task<> AudioRecorder::start(QString path) {
    this->path = path;
    length = 0;
    cannotWrite = false;
    begun = {};
    ended = {};
    try {
        auto microphone = MediaDevices::current().microphone;
        if (microphone.isEmpty())
            microphone = co_await findMicrophone();
        // Throws if `discard` has been called in the meantime.
        if (begun.isResolved())
            co_await begun;
        pipeline = std::make_unique<Pipeline>(
            [microphone, path](const Pipeline::EventHandler&) { return makeRecorder(microphone, path); },
            [this](const PipelineEvent& event) { receive(event); });
        pipeline->setState(GST_STATE_PLAYING);
        // Wait until GStreamer has started before the timeout begins. The very first start takes long.
        co_await pipeline->times();
        expectSoundWithin(10s);
        co_await begun;
        recording = true;
    } catch (...) {
        discard();
        throw;
    }
}

Task<double> AudioRecorder::stop() {
    if (!pipeline)
        co_return 0;
    recording = false;
    waiting.reset();
    cannotWrite = cannotWrite || !hasRoomForEnd(path, length);
    // If the disk is full, keep the fragments, which can be played as they are.
    if (!cannotWrite) {
        pipeline->run([](GstElement* element) { gst.element_send_event(element, gst.event_new_eos()); });
        // The pipeline may never end if the microphone has been unplugged.
        waiting = scope.start([answer = ended]() -> Task<> {
            co_await sleepFor(2s);
            answer.resolve({});
        });
        co_await ended;
        waiting.reset();
    }
    co_await pipeline->close();
    pipeline.reset();
    try {
        co_return cannotWrite ? (co_await readSound(path)).duration : co_await checkSound(path);
    } catch (const DecoderFailure&) {
        co_return length;
    } catch (const MediaFailure&) {
        if (cannotWrite)
            throw writingFailure();
        co_return 0;
    }
}

FileFailure AudioRecorder::writingFailure() const {
    return {path, QFileInfo(QFileInfo(path).path()).isWritable() ? ENOSPC : EACCES};
}

void AudioRecorder::discard() {
    recording = false;
    waiting.reset();
    begun.fail(std::make_exception_ptr(Interrupted()));
    ended.fail(std::make_exception_ptr(Interrupted()));
    if (pipeline)
        // Don't delete the file before the pipeline is closed, because it could create the file again.
        pipeline->run([path = path](GstElement* element) {
            gst.element_set_state(element, GST_STATE_NULL);
            QFile::remove(path);
        });
    else if (!path.isEmpty())
        QFile::remove(path);
    pipeline.reset();
}

void AudioRecorder::receive(const PipelineEvent& event) {
    switch (event.kind) {
    case PipelineEvent::Level:
        length += event.seconds;
        begun.resolve({});
        if (!recording)
            break;
        expectSoundWithin(1s);
        Q_EMIT levelMeasured(event.decibels);
        break;
    case PipelineEvent::Failed:
        cannotWrite = cannotWrite || event.cannotWrite;
        interrupt();
        break;
    case PipelineEvent::Ended:
        ended.resolve({});
        break;
    case PipelineEvent::Ready:
    case PipelineEvent::Picture:
        break;
    }
}

void AudioRecorder::expectSoundWithin(Clock::duration time) {
    waiting.reset();
    waiting = scope.start([this, time]() -> Task<> {
        // If this program itself was blocked, it hasn't processed the latest sound yet, so wait again.
        for (bool late = true; late;) {
            const auto due = Clock::now() + time;
            co_await sleepFor(time);
            late = Clock::now() > due + 100ms;
        }
        interrupt();
    });
}

void AudioRecorder::interrupt() {
    begun.fail(cannotWrite ? std::make_exception_ptr(writingFailure())
                           : std::make_exception_ptr(
                                 MediaFailure(QStringLiteral("No sound comes from the microphone."))));
    if (std::exchange(recording, false))
        Q_EMIT interrupted();
}

#include "moc_AudioRecorder.cpp"
