#include "LocalData.h"

#include "AppAppearance.h"
#include "Defaults.h"
#include "Files.h"

#include <QCoreApplication>

namespace {

QString folder(const QString& root, const QString& kind, const QString& account) {
    return root + '/' + bundleIdentifier + '/' + kind + '/' + Files::hashedName(account);
}

bool removeFolder(const QString& path) {
    try {
        Files::remove(path);
        return true;
    } catch (const FileFailure&) {
        return false;
    }
}

} // namespace

namespace LocalData {

std::optional<QString> remove(const QString& account) {
    auto& defaults = Defaults::standard();
    defaults.remove(AppAppearance::cacheKey(account));
    for (const auto* key : {"chat.emoji.", "message-reminders.", "unread.", "hiddenChats.",
                            "interruptedReads.", "askVyn.replies."})
        defaults.remove(key + account);

    removeFolder(folder(Files::caches(), "RecentChats", account));
    std::optional<QString> problem;
    if (!removeFolder(folder(Files::applicationSupport(), "Backgrounds", account)))
        problem = QCoreApplication::translate("LocalData", "Couldn’t remove chat backgrounds from this Mac.");
    if (!removeFolder(folder(Files::applicationSupport(), "Saves", account)))
        problem = QCoreApplication::translate("LocalData", "Couldn’t remove saved messages from this Mac.");
    return problem;
}

} // namespace LocalData
