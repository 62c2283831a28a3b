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

/// What `Clipboard::revision` gives.
int revisions = 0;

QMimeData* dataOf(const QList<QUrl>& files) {
    auto* const data = new QMimeData;
    data->setUrls(files);
    // File managers paste nothing without it. A line end after the last address would stand for one more.
    QByteArray copied = "copy";
    for (const auto& file : files)
        copied += '\n' + file.toEncoded();
    data->setData("x-special/gnome-copied-files", copied);
    return data;
}

/// Empty when it is no picture.
QByteArray pngOf(const QString& file) {
    // As large as a document has use for.
    constexpr QSize room(4096, 4096);
    // The more it is packed, the longer it takes.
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
    // Made when somebody asks for it, the window would stand still: some desktops do so at once.
    const auto png = co_await onPictureThread([file] { return pngOf(file); });
    // It goes with what is copied next.
    if (png.isEmpty() || !copied)
        co_return;
    auto* const data = dataOf(files);
    data->setData("image/png", png);
    // It is still the same that is copied: who waits for another file to copy goes on.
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
    // Qt would decode it here and now, while the window stands still.
    if (const auto png = data->data("image/png"); !png.isEmpty())
        co_return co_await onPictureThread([png] { return PictureReader(png).read(); });
    co_return data->imageData().value<QImage>();
}

#include "moc_Clipboard.cpp"
