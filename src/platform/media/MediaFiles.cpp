#include "MediaFiles.h"

#include "MediaFailure.h"
#include "SandboxedPicture.h"
#include "Worker.h"

#include <QFile>

namespace {

/// Only a few threads, because each decoder needs a lot of memory.
QThreadPool& readers() {
    static QThreadPool pool;
    pool.setMaxThreadCount(2);
    return pool;
}

/// Decodes the file in the sandboxed program.
VideoPoster decode(const QString& path, const PictureRequest& question) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        throw MediaFailure(file.errorString());
    SandboxedPicture decoder(file.handle(), SandboxedPicture::Kind::video);
    PictureReply answer;
    const auto picture = decoder.read(question, answer);
    if (decoder.hasEnded())
        throw DecoderFailure();
    if (picture.isNull())
        throw MediaFailure(QStringLiteral("The file contains nothing of this kind."));
    return {picture, std::max(0, answer.number) / 1000.0};
}

Task<VideoPoster> decodeInTurn(QString path, PictureRequest question) {
    struct Cancellation {
        std::shared_ptr<std::atomic_bool> flag = std::make_shared<std::atomic_bool>();
        ~Cancellation() { *flag = true; }
    } const cancellation;
    co_return co_await Worker::runIn(readers(), [path, question, isCancelled = cancellation.flag] {
        if (*isCancelled)
            throw MediaFailure(QStringLiteral("The task was cancelled."));
        return decode(path, question);
    });
}

} // namespace

Task<VideoPoster> readPoster(QString path) {
    return decodeInTurn(std::move(path), {.what = PictureRequest::still, .room = {720, 720}});
}

Task<SoundSummary> readSound(QString path) {
    const auto sound = co_await decodeInTurn(std::move(path), {.what = PictureRequest::sound});
    SoundSummary summary{.duration = sound.duration};
    for (int fortieth = 0; fortieth < sound.picture.width(); ++fortieth)
        summary.levels.push_back(qGray(sound.picture.pixel(fortieth, 0)) / 255.0);
    co_return summary;
}

Task<double> checkSound(QString path) {
    co_return (co_await decodeInTurn(std::move(path), {.what = PictureRequest::soundStart})).duration;
}
