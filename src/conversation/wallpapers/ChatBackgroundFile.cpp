#include "ChatBackgroundFile.h"

#include "Chat.h"
#include "ChatDetails.h"
#include "Files.h"
#include "LocalData.h"

#include <QDir>
#include <cerrno>

namespace {

const QString direct = QStringLiteral("direct-");
const QString group = QStringLiteral("group-");

QString folderOf(const QString& account) {
    return Files::applicationSupport() + '/' + bundleIdentifier + "/Backgrounds/" +
           Files::hashedName(account);
}

const LocalData ownBackgrounds([](const QString& account) { Files::remove(folderOf(account)); },
                               QT_TRANSLATE_NOOP("Vyn",
                                                 "Couldn’t remove chat backgrounds from this computer."));

/// The other person of a direct chat, or empty if there isn't exactly one.
QString peerOf(const Chat& chat, const std::optional<ChatDetails>& details, const QString& account) {
    QStringList others;
    if (details && details->members)
        for (const auto& member : *details->members)
            others += member.userId;
    else
        others = chat.memberIds.value_or(QStringList());
    others.removeAll(account);
    return others.size() == 1 ? others.front() : QString();
}

} // namespace

std::optional<ChatBackgroundFile> ChatBackgroundFile::ofAllChats(const QString& account) {
    if (account.isEmpty())
        return std::nullopt;
    return ChatBackgroundFile{folderOf(account) + "/all"};
}

std::optional<ChatBackgroundFile> ChatBackgroundFile::ofChat(const Chat& chat,
                                                             const std::optional<ChatDetails>& details,
                                                             const QString& account) {
    if (account.isEmpty() || !chat.visible() || chat.conversationId.isEmpty() ||
        (details && details->id != chat.conversationId))
        return std::nullopt;
    const bool isDirect = chat.type == u"direct";
    const auto owner = isDirect ? peerOf(chat, details, account) : chat.conversationId;
    if (owner.isEmpty())
        return std::nullopt;
    return ChatBackgroundFile{folderOf(account) + '/' + (isDirect ? direct : group) +
                              Files::hashedName(owner)};
}

void ChatBackgroundFile::removeOverrides(const QString& account) {
    const QDir folder(folderOf(account));
    if (folder.exists() && !folder.isReadable())
        throw FileFailure(folder.path(), EACCES);
    for (const auto& name : folder.entryList({direct + '*', group + '*'}, QDir::Files | QDir::CaseSensitive))
        Files::remove(folder.filePath(name));
}

void ChatBackgroundFile::write(const ChatWallpaper& wallpaper) const {
    if (wallpaper.isStandard()) {
        Files::remove(path);
        return;
    }
    Files::makeFolder(QFileInfo(path).path());
    Files::write(path, wallpaper.encoded());
}

ChatWallpaper ChatBackgroundFile::read() const {
    try {
        return ChatWallpaper::decoded(Files::read(path).value_or(QByteArray()));
    } catch (const FileFailure&) {
        return {};
    }
}
