#include "DownloadLifetime.h"

#include "Dates.h"
#include "Files.h"
#include "MessagePart.h"

#include <QFileInfo>
#include <cmath>
#include <cstring>
#include <map>
#include <mutex>

namespace {

const QString attribute = bundleIdentifier + ".expires";

/// The deadlines of files on file systems without extended attributes. They are only kept in memory, because
/// the messages contain them, too.
class UnmarkedFiles {
public:
    std::optional<DownloadLifetime::Moment> deadline(const QString& file) const {
        const std::lock_guard guard(access);
        const auto known = deadlines.find(file);
        return known == deadlines.end() ? std::nullopt : std::optional(known->second);
    }
    void record(const QString& file, DownloadLifetime::Moment deadline) {
        const std::lock_guard guard(access);
        deadlines[file] = deadline;
    }

private:
    mutable std::mutex access;
    std::map<QString, DownloadLifetime::Moment> deadlines;
};

UnmarkedFiles& unmarkedFiles() {
    static UnmarkedFiles files;
    return files;
}

} // namespace

bool DownloadLifetime::isPreview(const QString& file) {
    const QFileInfo info(file);
    return (info.suffix() == u"thumb" || info.suffix() == u"poster") &&
           QFileInfo(info.path()).suffix() != u"files";
}

std::optional<DownloadLifetime::Moment> DownloadLifetime::deadline(const QString& file) {
    const auto value = Files::attribute(file, attribute);
    Moment moment;
    if (!value)
        return unmarkedFiles().deadline(file);
    if (value->size() != sizeof moment)
        return std::nullopt;
    std::memcpy(&moment, value->constData(), sizeof moment);
    return std::isfinite(moment) ? std::optional(moment) : std::nullopt;
}

bool DownloadLifetime::removable(const QString& file, const QDateTime& now) {
    return isPreview(file) || deadline(file) > Moment(now.toMSecsSinceEpoch()) / 1000;
}

void DownloadLifetime::record(const QString& file, Moment deadline) {
    static std::mutex writes;
    if (isPreview(file))
        return;
    const std::lock_guard guard(writes);
    const auto known = DownloadLifetime::deadline(file);
    if (known && *known <= deadline)
        return;
    const QByteArray value(reinterpret_cast<const char*>(&deadline), sizeof deadline);
    if (!Files::setAttribute(file, attribute, value) && QFileInfo::exists(file))
        unmarkedFiles().record(file, deadline);
}

DownloadLifetime::Moment DownloadLifetime::deadline(const MessagePart& part) {
    const auto end = part.expired() || !part.expiresAt ? std::nullopt : dateFromIso(*part.expiresAt);
    return end ? Moment(end->toMSecsSinceEpoch()) / 1000 : distantPast;
}

void DownloadLifetime::record(const QString& file, const MessagePart& part) {
    if (part.expired() || part.expiresAt)
        record(file, deadline(part));
}
