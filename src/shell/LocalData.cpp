#include "LocalData.h"

#include "AppAppearance.h"
#include "AskReplyLinks.h"
#include "DecisionAnswers.h"
#include "Defaults.h"
#include "Files.h"
#include "RecentChats.h"

#include <QCoreApplication>

namespace {

/// What one feature keeps of an account.
bool removeFolder(const QString& feature, const QString& account) {
    try {
        Files::remove(Files::applicationSupport() + '/' + bundleIdentifier + '/' + feature + '/' +
                      Files::hashedName(account));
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
    defaults.remove(AskReplyLinks::key(account));
    for (const auto* key : {"chat.emoji.", "message-reminders.", "unreadable-message-reminders.", "unread.",
                            "hiddenChats.", "interruptedReads."})
        defaults.remove(key + account);
    for (const auto& key : defaults.keys(DecisionAnswers::keyPrefix(account)))
        defaults.remove(key);

    RecentChats(account).removeAll();
    std::optional<QString> problem;
    if (!removeFolder("Backgrounds", account))
        problem =
            QCoreApplication::translate("LocalData", "Couldn’t remove chat backgrounds from this computer.");
    if (!removeFolder("Saves", account))
        problem =
            QCoreApplication::translate("LocalData", "Couldn’t remove saved messages from this computer.");
    return problem;
}

} // namespace LocalData
