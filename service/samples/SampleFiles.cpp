#include "SampleFiles.h"

#include "KeptFiles.h"

#include <QFile>
#include <QFileInfo>

namespace service {

namespace {

QString pathOf(const QString& name) {
    return QStringLiteral(SAMPLE_FOLDER "/") + name;
}

QString typeOf(const QString& name) {
    static const std::map<QString, QString> types{
        {"jpg", "image/jpeg"}, {"png", "image/png"},       {"webp", "image/webp"},     {"mp4", "video/mp4"},
        {"m4a", "audio/mp4"},  {"pdf", "application/pdf"}, {"zip", "application/zip"}, {"csv", "text/csv"}};
    return types.at(QFileInfo(name).suffix());
}

} // namespace

QByteArray SampleFiles::read(const QString& name) {
    QFile file(pathOf(name));
    if (!file.open(QFile::ReadOnly))
        throw std::runtime_error("The sample data lacks " + file.fileName().toStdString());
    return file.readAll();
}

const Media& SampleFiles::operator[](const QString& name) {
    if (const auto known = kept.find(name); known != kept.end())
        return *world.media.find(known->second);
    const auto& media = keepAttachment(
        world, {.id = newId(), .name = QFileInfo(name).fileName(), .type = typeOf(name)}, read(name));
    kept[name] = media.id;
    // The thumbnail of a video is a separate file, because this service can't decode videos.
    if (const auto poster = name + ".jpg"; QFile::exists(pathOf(poster)))
        world.media.edit(media.id).thumbnail = (*this)[poster].id;
    return media;
}

} // namespace service
