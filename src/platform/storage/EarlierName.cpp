#include "EarlierName.h"

#include "Defaults.h"
#include "Log.h"

#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>
#include <filesystem>
#include <unistd.h>

namespace {

/// Drafts name their files by whole paths.
void moveDrafts(const QString& folder) {
    Defaults defaults(folder + "/defaults.sqlite");
    const auto inside = [](const QString& name) { return ('/' + name + "/Drafts/").toUtf8(); };
    for (const auto& key : defaults.keys("draft."))
        if (auto draft = defaults.data(key))
            defaults.setData(key, draft->replace(inside(EarlierName::bundle), inside(bundleIdentifier)));
}

/// There is a whole one or none.
void copy(const QString& folder, const QString& to) {
    const auto native = [](const QString& path) { return QFile::encodeName(path).toStdString(); };
    const auto beside = to + '~';
    Files::remove(beside);
    std::filesystem::copy(native(folder), native(beside), std::filesystem::copy_options::recursive);
    moveDrafts(beside);
    ::sync();
    Files::move(beside, to);
}

} // namespace

bool EarlierName::isOurs(const QString& launcher) {
    return !isInstalled() && QFileInfo(QFile::symLinkTarget(launcher)).fileName() == u"run";
}

bool EarlierName::areShared() {
    return !QStandardPaths::findExecutable("vyn-os").isEmpty();
}

void EarlierName::takeOverFiles(const QString& root, const QString& caches, bool areShared) {
    const auto earlier = root + '/' + bundle, own = root + '/' + bundleIdentifier;
    if (!isOurs(root + "/vyn-os-start"))
        return;
    try {
        if (QFile::exists(earlier) && !QFile::exists(own))
            copy(earlier, own);
        if (areShared)
            return;
        Files::remove(earlier);
        Files::remove(caches + '/' + bundle);
    } catch (const std::exception& failure) {
        Log("Storage").error("Earlier files can't be taken over. %1", failure.what());
    }
}
