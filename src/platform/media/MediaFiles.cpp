#include "MediaFiles.h"

#include "ConfinedPicture.h"
#include "MediaFile.h"
#include "SoundLevels.h"
#include "Worker.h"

#include <QFile>

namespace {

/// Few at a time: each decoder takes a lot of memory.
QThreadPool& readers() {
    static QThreadPool pool;
    pool.setMaxThreadCount(2);
    return pool;
}

/// The work gets a flag that tells whether it has been cancelled.
template <class Work>
auto inTurn(Work work) -> Task<std::invoke_result_t<Work, const std::atomic_bool&>> {
    struct Cancellation {
        std::shared_ptr<std::atomic_bool> flag = std::make_shared<std::atomic_bool>();
        ~Cancellation() { *flag = true; }
    } const cancellation;
    co_return co_await Worker::runIn(readers(), [work = std::move(work), isCancelled = cancellation.flag] {
        if (*isCancelled)
            throw MediaFailure(QStringLiteral("Nobody waits for it."));
        return work(*isCancelled);
    });
}

template <class Read>
auto readSoundOf(QString path, Read read) -> Task<std::invoke_result_t<Read, MediaFile&>> {
    return inTurn([path = std::move(path), read](const std::atomic_bool& isCancelled) {
        startGStreamer();
        MediaFile file("filesrc name=file ! decodebin expose-all-streams=false caps=audio/x-raw ! "
                       "audioconvert ! audio/x-raw,format=F32LE,layout=interleaved ! "
                       "appsink name=end sync=false max-buffers=64",
                       isCancelled);
        g_object_set(partOf(file.pipeline, "file").get(), "location", QFile::encodeName(path).constData(),
                     nullptr);
        return read(file);
    });
}

} // namespace

Task<VideoPoster> readPoster(QString path) {
    return inTurn([path = std::move(path)](const std::atomic_bool&) {
        QFile file(path);
        if (!file.open(QFile::ReadOnly))
            throw MediaFailure(file.errorString());
        constexpr PictureQuestion question{.what = PictureQuestion::still, .room = {720, 720}};
        PictureAnswer answer;
        const auto picture =
            ConfinedPicture(file.handle(), ConfinedPicture::Kind::video).read(question, answer);
        if (picture.isNull())
            throw MediaFailure(QStringLiteral("There is no picture in it."));
        return VideoPoster{picture, std::max(0, answer.number) / 1000.0};
    });
}

Task<SoundSummary> readSound(QString path) {
    return readSoundOf(std::move(path), [](MediaFile& file) {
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
    return readSoundOf(std::move(path), [](MediaFile& file) {
        file.first();
        return file.duration();
    });
}
