#include "MediaFiles.h"

#include "GStreamer.h"
#include "SoundLevels.h"
#include "Worker.h"

#include <QDeadlineTimer>
#include <QFile>
#include <atomic>

namespace {

constexpr auto patience = std::chrono::seconds(5);

/// Few at a time: each decoder takes a lot of memory.
QThreadPool& readers() {
    static QThreadPool pool;
    pool.setMaxThreadCount(2);
    return pool;
}

/// A pipeline that decodes one file and ends in an appsink called "end".
class FileReader {
public:
    FileReader(const QString& path, const QByteArray& rest, const std::atomic_bool& isCancelled)
        : pipeline(makeElement("filesrc name=file ! " + rest))
        , end(partOf(pipeline, "end"))
        , isCancelled(isCancelled) {
        g_object_set(partOf(pipeline, "file").get(), "location", QFile::encodeName(path).constData(),
                     nullptr);
        limitThreads(pipeline);
    }
    ~FileReader() { gst.element_set_state(pipeline.get(), GST_STATE_NULL); }
    FileReader(const FileReader&) = delete;

    SamplePointer first() {
        gst.element_set_state(pipeline.get(), GST_STATE_PAUSED);
        auto sample = pull("try-pull-preroll");
        if (!sample)
            throw MediaFailure(QStringLiteral("Nothing in it can be decoded."));
        return sample;
    }
    /// None at the end, and where the file is damaged.
    SamplePointer next() {
        gst.element_set_state(pipeline.get(), GST_STATE_PLAYING);
        return pull("try-pull-sample");
    }
    double duration() const {
        gint64 duration = 0;
        gst.element_query_duration(pipeline.get(), GST_FORMAT_TIME, &duration);
        return std::max(0.0, double(duration) / GST_SECOND);
    }

private:
    SamplePointer pull(const char* signal) const {
        const QDeadlineTimer deadline(patience);
        while (!deadline.hasExpired() && !isCancelled) {
            GstSample* sample = nullptr;
            g_signal_emit_by_name(end.get(), signal, 20 * GST_MSECOND, &sample);
            if (sample)
                return SamplePointer(sample);
            gboolean isOver = false;
            g_object_get(end.get(), "eos", &isOver, nullptr);
            if (isOver || hasFailed())
                return nullptr;
        }
        throw MediaFailure(QStringLiteral("It takes too long."));
    }
    bool hasFailed() const {
        GstBus* const bus = gst.element_get_bus(pipeline.get());
        const MessagePointer error(gst.bus_timed_pop_filtered(bus, 0, GST_MESSAGE_ERROR));
        gst.object_unref(bus);
        return bool(error);
    }

    ElementPointer pipeline;
    ElementPointer end;
    const std::atomic_bool& isCancelled;
};

template <class Read>
auto readFile(QString path, QByteArray rest, Read read) -> Task<std::invoke_result_t<Read, FileReader&>> {
    struct Cancellation {
        std::shared_ptr<std::atomic_bool> flag = std::make_shared<std::atomic_bool>();
        ~Cancellation() { *flag = true; }
    } const cancellation;
    co_return co_await Worker::runIn(
        readers(), [path = std::move(path), rest = std::move(rest), read, isCancelled = cancellation.flag] {
            if (*isCancelled)
                throw MediaFailure(QStringLiteral("Nobody waits for it."));
            startGStreamer();
            FileReader file(path, rest, *isCancelled);
            return read(file);
        });
}

QByteArray soundDecoder() {
    return "decodebin expose-all-streams=false caps=audio/x-raw ! audioconvert ! "
           "audio/x-raw,format=F32LE,layout=interleaved ! appsink name=end sync=false max-buffers=64";
}

} // namespace

Task<VideoPoster> readPoster(QString path) {
    return readFile(std::move(path),
                    "decodebin ! videoflip video-direction=auto ! videoconvertscale ! "
                    "video/x-raw,format=BGRx,width=[1,720],height=[1,720],pixel-aspect-ratio=1/1 ! "
                    "appsink name=end",
                    [](FileReader& file) {
                        const QImage picture = pictureOf(file.first());
                        if (picture.isNull())
                            throw MediaFailure(QStringLiteral("The picture is damaged."));
                        return VideoPoster{picture.copy(), file.duration()};
                    });
}

Task<SoundSummary> readSound(QString path) {
    return readFile(std::move(path), soundDecoder(), [](FileReader& file) {
        SoundLevels levels;
        int rate = 0;
        while (auto sample = file.next()) {
            const SampleContent content(std::move(sample));
            const int channels = content.number("channels");
            rate = content.number("rate");
            if (channels <= 0 || rate <= 0)
                break;
            levels.add(reinterpret_cast<const float*>(content.data()),
                       std::size_t(content.size()) / sizeof(float) / std::size_t(channels),
                       std::size_t(channels));
        }
        if (levels.frames() == 0)
            throw MediaFailure(QStringLiteral("There is no sound in it."));
        return SoundSummary{levels.levels(), double(levels.frames()) / rate};
    });
}

Task<double> checkSound(QString path) {
    return readFile(std::move(path), soundDecoder(), [](FileReader& file) {
        file.first();
        return file.duration();
    });
}
