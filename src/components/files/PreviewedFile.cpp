#include "PreviewedFile.h"

#include "Desktop.h"
#include "Failure.h"
#include "PictureReader.h"
#include "PictureThreads.h"

#include <QFile>
#include <QFileInfo>
#include <QLocale>
#include <QMimeDatabase>
#include <QStringDecoder>

namespace {

/// In bytes. People don't read longer texts in a preview.
constexpr qint64 maxTextLength = 50'000;

struct Look {
    PreviewedFile::Kind kind = PreviewedFile::Other;
    QString amount;
    QSize size;
    QString text;
};

/// Decodes a text file. Files from other computers are often not in UTF-8.
QString readText(const QByteArray& bytes) {
    if (const auto marked = QStringDecoder::encodingForData(bytes))
        return QStringDecoder(*marked)(bytes);
    // A character that is cut off at the end is no error.
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString text = utf8(bytes);
    if (!utf8.hasError())
        return text;
    // Most other texts are in Windows-1252. Some systems only support Latin-1, which has the same letters.
    QStringDecoder western("windows-1252");
    return western.isValid() ? western(bytes) : QString::fromLatin1(bytes);
}

Look lookAt(const QString& path) {
    Look look{.amount = QLocale().formattedDataSize(QFileInfo(path).size(), 1, QLocale::DataSizeSIFormat)};
    const PictureReader picture(path);
    if (picture.format()) {
        look.kind = PreviewedFile::Picture;
        look.size = picture.size();
        return look;
    }
    const auto type = QMimeDatabase().mimeTypeForFile(path);
    if (type.name().startsWith(u"video/")) {
        look.kind = PreviewedFile::Video;
    } else if (type.name().startsWith(u"audio/")) {
        look.kind = PreviewedFile::Sound;
    } else if (type.inherits("application/pdf")) {
        look.kind = PreviewedFile::Pages;
    } else if (type.inherits("text/plain")) {
        QFile file(path);
        look.kind = PreviewedFile::Text;
        if (file.open(QIODevice::ReadOnly))
            look.text = readText(file.read(maxTextLength));
    }
    return look;
}

} // namespace

PreviewedFile::PreviewedFile() {
    name.setBinding([this] { return QFileInfo(path).fileName(); });
    path.onChange(this, [this] {
        kind = Unknown;
        opening.error = QString();
        looking.reset();
        if (!path.value().isEmpty())
            looking = scope.start(inspect(path));
    });
}

Task<> PreviewedFile::inspect(QString path) {
    const auto look = co_await onPictureThread([path] { return lookAt(path); });
    amount = look.amount;
    size = look.size;
    text = look.text;
    kind = look.kind;
}

void PreviewedFile::open() {
    // This is the program's own copy. If another program changed it, the changed file would be sent as if it
    // were the original.
    QFile::setPermissions(path, QFile::ReadOwner);
    opening.begin([this] { return openFile(path); });
}

#include "moc_PreviewedFile.cpp"
