#include "EarlierName.h"

#include "Defaults.h"
#include "Log.h"

#include <QFile>
#include <QFileInfo>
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

} // namespace

bool EarlierName::isOurs(const QString& launcher) {
    return !isInstalled() && QFileInfo(QFile::symLinkTarget(launcher)).fileName() == u"run";
}

void EarlierName::takeOverFiles(const QString& root) {
    const auto earlier = root + '/' + bundle, own = root + '/' + bundleIdentifier, beside = own + '~';
    if (!isOurs(root + "/vyn-os-start") || !QFile::exists(earlier) || QFile::exists(own))
        return;
    try {
        const auto native = [](const QString& path) { return QFile::encodeName(path).toStdString(); };
        Files::remove(beside);
        // An installed program may have kept its own there, too: that stays.
        std::filesystem::copy(native(earlier), native(beside), std::filesystem::copy_options::recursive);
        moveDrafts(beside);
        ::sync();
        Files::move(beside, own);
    } catch (const std::exception& failure) {
        Log("Storage").error("Earlier files can't be taken over. %1", failure.what());
    }
}
