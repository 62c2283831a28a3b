#include "StickerPicture.h"

#include "ConnectionErrors.h"
#include "PictureReader.h"
#include "PictureThreads.h"
#include "ServiceText.h"

#include <QCoreApplication>
#include <QPainter>

namespace {

struct Source {
    HttpSession session;
    ScaledPictureCache pictures{8 << 20};

    static Source& shared() {
        static std::unique_ptr<Source> program;
        if (!program) {
            program = std::make_unique<Source>();
            // Connections have to end while the application still exists.
            qAddPostRoutine([] { program.reset(); });
        }
        return *program;
    }
};

/// Scales the whole picture to this size, with transparent margins if it has another shape.
QImage whole(const PictureReader& reader, const QSize& size) {
    const auto picture = reader.read(size);
    if (picture.isNull())
        return {};
    QImage shown(size, QImage::Format_ARGB32_Premultiplied);
    shown.fill(Qt::transparent);
    QPainter painter(&shown);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    QRectF place(QPointF(), QSizeF(picture.size()).scaled(size, Qt::KeepAspectRatio));
    place.moveCenter(QRectF(shown.rect()).center());
    painter.drawImage(place, picture);
    return shown;
}

} // namespace

QImage StickerPicture::cached(const PictureForm& form) const {
    return Source::shared().pictures.cached(source, form);
}

Task<QImage> StickerPicture::read(PictureForm form) {
    const auto address = source.value();
    const auto answer = co_await Source::shared().session.send({.url = *secureURL(address)});
    requireReachable(answer.status);
    const auto picture = co_await onPictureThread(
        [content = answer.body, size = form.size] { return whole(PictureReader(content), size); });
    if (answer.status != 200 || picture.isNull())
        throw TransportFailure(TransportFailure::Reason::badAnswer);
    Source::shared().pictures.insert(address, form, picture);
    co_return picture;
}

#include "moc_StickerPicture.cpp"
