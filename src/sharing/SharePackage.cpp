#include "SharePackage.h"

#include "Files.h"
#include "Json.h"
#include "JsonCodecs.h"

#include <QFileInfo>
#include <cerrno>

namespace {

QString idText(const QUuid& id) {
    return id.toString(QUuid::WithoutBraces).toUpper();
}

bool isName(const QString& name) {
    return !name.isEmpty() && name != u"." && name != u".." && !name.contains('/') &&
           !name.contains(QChar::Null);
}

/// Returns whether this is a real file in the folder, and not a link to a file elsewhere.
bool isInPlace(const QString& file, const QString& folder, const QString& place) {
    return QFileInfo(file).isFile() &&
           QFileInfo(file).canonicalFilePath() == QFileInfo(folder).canonicalFilePath() + place;
}

} // namespace

QString SharePackage::container() {
    return Files::applicationSupport() + '/' + bundleIdentifier + "/Incoming";
}

QString SharePackage::link(const QUuid& id) {
    return "vynos-share://draft/" + idText(id);
}

std::optional<QUuid> SharePackage::identifier(const QString& link) {
    const auto id = QUuid::fromString(link.section('/', -1));
    return !id.isNull() && link == SharePackage::link(id) ? std::optional(id) : std::nullopt;
}

SharePackage SharePackage::read(const QUuid& id, const QString& container) {
    const auto folder = container + '/' + idText(id);
    const auto list = folder + "/items.json";
    const auto manifest = Files::read(list);
    if (!manifest)
        throw FileFailure(list, ENOENT);
    const auto contents = decodeJson<Contents>(*manifest);
    if (contents.names.empty() && contents.text.trimmed().isEmpty())
        throw FileFailure(list, EINVAL);
    SharePackage package{.id = id, .folder = folder, .text = contents.text};
    for (const auto& name : contents.names) {
        const auto place = '/' + QString::number(package.files.size()) + '/' + name;
        const auto file = folder + place;
        if (!isName(name) || !isInPlace(file, folder, place))
            throw FileFailure(file, EINVAL);
        package.files += file;
    }
    return package;
}

void SharePackage::discard() const {
    try {
        Files::remove(folder);
    } catch (const FileFailure&) {
        // `stageShare` deletes the rest later.
    }
}
