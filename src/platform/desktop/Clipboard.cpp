#include "Clipboard.h"

#include "PictureReader.h"
#include "PictureThreads.h"

#include <QBuffer>
#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <QPointer>

namespace {

QClipboard& clipboard() {
    return *QGuiApplication::clipboard();
}

/// Returned by `Clipboard::revision`.
int revisions = 0;

QMimeData* dataOf(const QList<QUrl>& files) {
    auto* const data = new QMimeData;
    data->setUrls(files);
    // File managers only paste files from this format. A newline after the last address would add an empty
    // one.
    QByteArray copied = "copy";
    for (const auto& file : files)
        copied += '\n' + file.toEncoded();
    data->setData("x-special/gnome-copied-files", copied);
    return data;
}

/// Returns the picture as a PNG, or empty if the file isn't a picture.
QByteArray pngOf(const QString& file) {
    // Larger pictures are scaled down, because documents don't need more pixels.
    constexpr QSize room(4096, 4096);
    // Qt's quality for PNG: the higher it is, the less it compresses, and the faster.
    constexpr int loosely = 85;
    const auto picture = PictureReader(file).read(room);
    QByteArray png;
    QBuffer buffer(&png);
    buffer.open(QIODevice::WriteOnly);
    return !picture.isNull() && picture.save(&buffer, "PNG", loosely) ? png : QByteArray();
}

} // namespace

void Clipboard::copy(const QString& text) const {
    clipboard().setText(text);
}

QString Clipboard::text() {
    return clipboard().text();
}

void Clipboard::copyFiles(const QList<QUrl>& files) {
    clipboard().setMimeData(dataOf(files));
}

Task<> Clipboard::copyFile(QString file) {
    const QList files{QUrl::fromLocalFile(file)};
    const QPointer copied(dataOf(files));
    clipboard().setMimeData(copied);
    // Convert the picture now, on another thread. Converting it on request would block the window, and some
    // desktops request it immediately.
    const auto png = co_await onPictureThread([file] { return pngOf(file); });
    // `copied` is null if something else has been copied in the meantime.
    if (png.isEmpty() || !copied)
        co_return;
    auto* const data = dataOf(files);
    data->setData("image/png", png);
    // The same file is still on the clipboard, so keep the revision: a slow copy that compares it may still
    // finish.
    const int before = revision();
    clipboard().setMimeData(data);
    revisions = before;
}

int Clipboard::revision() {
    static const auto counting =
        QObject::connect(&clipboard(), &QClipboard::dataChanged, qApp, [] { ++revisions; });
    Q_UNUSED(counting)
    return revisions;
}

QList<QUrl> Clipboard::files() {
    const auto* const data = clipboard().mimeData();
    auto files = data ? data->urls() : QList<QUrl>();
    files.removeIf([](const QUrl& file) { return !file.isLocalFile(); });
    return files;
}

bool Clipboard::holdsPicture() {
    const auto* const data = clipboard().mimeData();
    return data && !data->hasText() && (data->hasImage() || data->hasFormat("image/png"));
}

Task<QImage> Clipboard::picture() {
    if (!holdsPicture())
        co_return QImage();
    const auto* const data = clipboard().mimeData();
    // Decode the PNG on another thread, because `imageData` would block the window.
    if (const auto png = data->data("image/png"); !png.isEmpty())
        co_return co_await onPictureThread([png] { return PictureReader(png).read(); });
    co_return data->imageData().value<QImage>();
}

#include "moc_Clipboard.cpp"
