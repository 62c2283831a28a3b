#include "Desktop.h"

#include "BusCall.h"
#include "DesktopFailure.h"
#include "FileKind.h"
#include "Files.h"
#include "Translated.h"
#include "Worker.h"

#include <QDesktopServices>
#include <QFileInfo>
#include <QStandardPaths>
#include <gio/gio.h>

namespace {

template <class Object>
using Held = std::unique_ptr<Object, decltype(&g_object_unref)>;

template <class Object>
Held<Object> hold(Object* object) {
    return {object, &g_object_unref};
}

bool isHarmless(const QUrl& address) {
    const auto scheme = address.scheme();
    return scheme == u"mailto" || ((scheme == u"https" || scheme == u"http") && !address.host().isEmpty());
}

/// Whether a program can open addresses of this scheme. `QDesktopServices::openUrl` returns true even without
/// one.
bool hasProgram(const QString& scheme) {
    // Debian's default browser, for desktops that have no list of programs.
    return hold(g_app_info_get_default_for_uri_scheme(qUtf8Printable(scheme))) ||
           (scheme != u"mailto" && !QStandardPaths::findExecutable("x-www-browser").isEmpty());
}

/// Returns the media type that the desktop detects. The desktop also chooses the program by it, so the check
/// for harmful files has to use the same type.
QByteArray kindOf(GFile* file, const QString& path) {
    const auto info = hold(g_file_query_info(file, G_FILE_ATTRIBUTE_STANDARD_CONTENT_TYPE,
                                             G_FILE_QUERY_INFO_NONE, nullptr, nullptr));
    if (!info)
        throw FileFailure(path, ENOENT);
    return g_file_info_get_content_type(info.get());
}

void launch(GFile* file, const QByteArray& kind, const QString& failure) {
    const auto program = hold(g_app_info_get_default_for_type(kind.constData(), false));
    GList files{file, nullptr, nullptr};
    if (!program || !g_app_info_launch(program.get(), &files, nullptr, nullptr))
        throw DesktopFailure(failure);
}

/// Returns false, and doesn't open the file, if files of its type could do harm.
bool openHarmless(const QString& path) {
    const auto file = hold(g_file_new_for_path(QFile::encodeName(path).constData()));
    const auto kind = kindOf(file.get(), path);
    if (!FileKind::isHarmless(QString::fromUtf8(kind)))
        return false;
    launch(file.get(), kind,
           translated("No program on this computer opens “%1”.").arg(QFileInfo(path).fileName()));
    return true;
}

void openFolder(const QString& path) {
    const auto folder = hold(g_file_new_for_path(QFile::encodeName(path).constData()));
    launch(folder.get(), "inode/directory", translated("No file manager was found on this computer."));
}

} // namespace

bool openAddress(const QUrl& address) {
    return address.isValid() && isHarmless(address) && hasProgram(address.scheme()) &&
           QDesktopServices::openUrl(address);
}

Task<> openFile(QString path) {
    if (!co_await inBackground([path] { return openHarmless(path); }))
        co_await showInFolder({path});
}

Task<> showInFolder(QStringList paths) {
    const auto name = QStringLiteral("org.freedesktop.FileManager1");
    QStringList addresses;
    for (const auto& path : paths)
        addresses << QUrl::fromLocalFile(path).toString(QUrl::FullyEncoded);
    auto call = QDBusMessage::createMethodCall(name, "/org/freedesktop/FileManager1", name, "ShowItems");
    call << addresses << QString();
    try {
        co_await callOnBus(QDBusConnection::sessionBus(), call);
        co_return;
    } catch (const BusFailure&) {
        // Not every file manager can select files.
    }
    co_await inBackground([folder = QFileInfo(paths.value(0)).path()] { openFolder(folder); });
}
