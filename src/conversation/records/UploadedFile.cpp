#include "UploadedFile.h"

#include <cmath>

namespace {

template <class T>
void set(QJsonObject& object, const char* key, const std::optional<T>& value) {
    if (value)
        object.insert(QLatin1String(key), *value);
}

} // namespace

QString UploadedFile::kind() const {
    const auto family = mimeType ? mimeType->section('/', 0, 0, QString::SectionSkipEmpty) : QString();
    if (family == u"audio")
        return "voice";
    return family == u"image" || family == u"video" ? family : "file";
}

QJsonObject UploadedFile::part(const QString& kind) const {
    QJsonObject part{{"media_id", mediaId}, {"url", url}, {"type", kind}};
    if (kind == u"file") {
        part.insert("filename", filename.value_or("File"));
        set(part, "mime_type", mimeType);
        set(part, "file_size", fileSize);
        return part;
    }
    set(part, "width", width);
    set(part, "height", height);
    if (kind != u"voice")
        set(part, "duration", duration);
    else if (duration && std::abs(*duration) < 0x1p63)
        part.insert("duration", std::max(qint64(1), qint64(std::llround(*duration))));
    return part;
}
