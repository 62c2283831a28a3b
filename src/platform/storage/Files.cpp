#include "Files.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QUuid>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <sys/xattr.h>
#include <system_error>
#include <unistd.h>

namespace {

QString root(QStandardPaths::StandardLocation location, const char* name) {
    if (!QStandardPaths::isTestModeEnabled())
        return QStandardPaths::writableLocation(location);
    static const QTemporaryDir folder;
    return folder.filePath(QLatin1String(name));
}

/// An open file, which is closed automatically.
class Handle {
public:
    Handle(const QString& path, int flags, mode_t mode = 0)
        : path(path)
        , number(::open(QFile::encodeName(path).constData(), flags | O_CLOEXEC, mode)) {
        check(number >= 0);
    }
    ~Handle() { ::close(number); }
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;

    QByteArray read() const {
        struct stat status;
        check(::fstat(number, &status) == 0);
        // One byte more than the file contains, so that the buffer isn't enlarged only to find the end.
        QByteArray content(qsizetype(status.st_size) + 1, Qt::Uninitialized);
        qsizetype size = 0;
        while (const auto count =
                   done(::read(number, content.data() + size, size_t(content.size() - size)))) {
            size += count;
            if (size == content.size())
                content.resize(size * 2);
        }
        content.truncate(size);
        return content;
    }
    /// Reads as much as fits into `room`, and returns the number of bytes. It is 0 at the end of the file.
    qsizetype read(QByteArray& room) const { return done(::read(number, room.data(), size_t(room.size()))); }
    void write(QByteArrayView content) const {
        while (!content.isEmpty())
            content = content.sliced(done(::write(number, content.data(), size_t(content.size()))));
    }
    void flush() const { check(::fsync(number) == 0); }
    /// Flushes the whole file system that the file is on.
    void flushAll() const { check(::syncfs(number) == 0); }
    void setMode(mode_t mode) const { check(::fchmod(number, mode) == 0); }

private:
    void check(bool succeeded) const {
        if (!succeeded)
            throw FileFailure(path, errno);
    }
    /// Returns the number of bytes that were read or written, or throws the error.
    qsizetype done(ssize_t count) const {
        check(count >= 0);
        return count;
    }

    QString path;
    int number;
};

std::filesystem::path native(const QString& path) {
    return QFile::encodeName(path).toStdString();
}

QString folderOf(const QString& path) {
    return QFileInfo(path).absolutePath();
}

/// Returns a new, hidden name in the same folder.
QString sideOf(const QString& path) {
    return folderOf(path) + "/." + QUuid::createUuid().toString(QUuid::Id128);
}

/// Renames a file, but never replaces another one. Returns the error, or 0.
int renameToNew(const QString& from, const QString& to) {
    const auto source = QFile::encodeName(from);
    const auto target = QFile::encodeName(to);
    if (::renameat2(AT_FDCWD, source.constData(), AT_FDCWD, target.constData(), RENAME_NOREPLACE) == 0)
        return 0;
    // Some network file systems don't support this flag, so check whether the target exists.
    if (errno != EINVAL)
        return errno;
    if (QFileInfo::exists(to))
        return EEXIST;
    return ::rename(source.constData(), target.constData()) == 0 ? 0 : errno;
}

void copyToNew(const QString& from, const QString& to) {
    const auto side = sideOf(to);
    std::error_code error;
    std::filesystem::copy(
        native(from), native(side),
        std::filesystem::copy_options::recursive | std::filesystem::copy_options::copy_symlinks, error);
    if (!error) {
        Handle(folderOf(to), O_RDONLY).flushAll();
        error.assign(renameToNew(side, to), std::system_category());
    }
    if (error) {
        Files::remove(side);
        throw FileFailure(to, error.value());
    }
}

void replace(const QString& path, const QByteArray& content, bool flushes) {
    const auto side = sideOf(path);
    try {
        const Handle file(side, O_WRONLY | O_CREAT | O_EXCL, 0666);
        struct stat old;
        if (::stat(QFile::encodeName(path).constData(), &old) == 0)
            file.setMode(old.st_mode & 0777);
        file.write(content);
        if (flushes)
            file.flush();
        if (::rename(QFile::encodeName(side).constData(), QFile::encodeName(path).constData()) != 0)
            throw FileFailure(path, errno);
        if (flushes)
            Handle(folderOf(path), O_RDONLY).flush();
    } catch (const FileFailure& failure) {
        ::unlink(QFile::encodeName(side).constData());
        throw FileFailure(path, failure.error);
    }
}

} // namespace

FileFailure::FileFailure(QString path, int error)
    : path(std::move(path))
    , error(error) {}

QString FileFailure::description() const {
    const auto tr = [](const char* text) { return QCoreApplication::translate("FileFailure", text); };
    const auto name = QFileInfo(path).fileName();
    switch (error) {
    case ENOENT:
        // Names from old archives may contain invalid UTF-8, and Qt can't open these files.
        return name.contains(QChar::ReplacementCharacter)
                   ? tr("“%1” can’t be read. Rename the file first.").arg(name)
                   : tr("“%1” doesn’t exist.").arg(name);
    case EEXIST:
        return tr("“%1” already exists.").arg(name);
    case EACCES:
    case EPERM:
    case EROFS:
        return tr("You don’t have permission to use “%1”.").arg(name);
    case ENOSPC:
    case EDQUOT:
        return tr("There isn’t enough space for “%1”.").arg(name);
    default:
        return tr("“%1” couldn’t be used: %2.").arg(name, qt_error_string(error));
    }
}

QString Files::applicationSupport() {
    return root(QStandardPaths::GenericDataLocation, "data");
}

QString Files::caches() {
    return root(QStandardPaths::GenericCacheLocation, "cache");
}

void Files::makeFolder(const QString& path) {
    if (QFileInfo(path).isDir())
        return;
    makeFolder(folderOf(path));
    const auto name = QFile::encodeName(path);
    if (::mkdir(name.constData(), S_IRWXU) == 0) {
        // The umask may have removed permissions of the owner.
        ::chmod(name.constData(), S_IRWXU);
    } else if (const int error = errno; !QFileInfo(path).isDir()) {
        throw FileFailure(path, error);
    }
}

std::optional<QByteArray> Files::read(const QString& path) {
    try {
        return Handle(path, O_RDONLY).read();
    } catch (const FileFailure& failure) {
        if (failure.error == ENOENT || failure.error == ENOTDIR)
            return std::nullopt;
        throw;
    }
}

void Files::write(const QString& path, const QByteArray& content) {
    replace(path, content, true);
}

void Files::writeCache(const QString& path, const QByteArray& content) {
    replace(path, content, false);
}

void Files::remove(const QString& path) {
    std::error_code error;
    std::filesystem::remove_all(native(path), error);
    if (error)
        throw FileFailure(path, error.value());
}

bool Files::copy(const QString& from, const QString& to, const std::function<bool()>& isWanted) {
    const Handle source(from, O_RDONLY);
    const Handle target(to, O_WRONLY | O_CREAT | O_EXCL, 0666);
    auto unfinished = qScopeGuard([&] { ::unlink(QFile::encodeName(to).constData()); });
    QByteArray part(1 << 20, Qt::Uninitialized);
    while (isWanted()) {
        const auto size = source.read(part);
        if (size == 0) {
            unfinished.dismiss();
            return true;
        }
        target.write(QByteArrayView(part).first(size));
    }
    return false;
}

void Files::move(const QString& from, const QString& to) {
    const int error = renameToNew(from, to);
    if (error == EXDEV) {
        copyToNew(from, to);
        remove(from);
    } else if (error != 0) {
        throw FileFailure(error == EEXIST ? to : from, error);
    }
}

std::optional<QByteArray> Files::attribute(const QString& path, const QString& name) {
    QByteArray value(XATTR_SIZE_MAX, Qt::Uninitialized);
    const auto size = ::lgetxattr(QFile::encodeName(path).constData(), ("user." + name.toUtf8()).constData(),
                                  value.data(), size_t(value.size()));
    if (size < 0)
        return std::nullopt;
    value.truncate(size);
    value.squeeze();
    return value;
}

bool Files::setAttribute(const QString& path, const QString& name, const QByteArray& value) {
    return ::lsetxattr(QFile::encodeName(path).constData(), ("user." + name.toUtf8()).constData(),
                       value.constData(), size_t(value.size()), 0) == 0;
}

QString Files::hashedName(const QString& text) {
    return QString::fromLatin1(QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256).toHex());
}
