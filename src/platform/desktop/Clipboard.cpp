#include "Clipboard.h"

#include "Worker.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>

namespace {

QClipboard& clipboard() {
    return *QGuiApplication::clipboard();
}

} // namespace

void Clipboard::copy(const QString& text) const {
    clipboard().setText(text);
}

QString Clipboard::text() {
    return clipboard().text();
}

void Clipboard::copyFiles(const QList<QUrl>& files) {
    auto* const data = new QMimeData;
    data->setUrls(files);
    // File managers paste nothing without it. A line end after the last address would stand for one more.
    QByteArray copied = "copy";
    for (const auto& file : files)
        copied += '\n' + file.toEncoded();
    data->setData("x-special/gnome-copied-files", copied);
    clipboard().setMimeData(data);
}

int Clipboard::revision() {
    static int count = [] {
        QObject::connect(&clipboard(), &QClipboard::dataChanged, qApp, [] { ++count; });
        return 0;
    }();
    return count;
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
        co_return co_await inBackground([png] { return QImage::fromData(png, "PNG"); });
    co_return data->imageData().value<QImage>();
}

#include "moc_Clipboard.cpp"
