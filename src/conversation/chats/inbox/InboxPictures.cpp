#include "InboxPictures.h"

#include "GroupAvatars.h"
#include "Inbox.h"
#include "PictureCache.h"
#include "ServiceText.h"
#include "SharedPromise.h"

#include <QGuiApplication>

namespace {

/// More rows than fit into the window.
constexpr qsizetype chatCount = 16;
/// The size of the pictures in the inbox. Other views show a picture of this size until their own is ready.
constexpr int side = 40;

QSet<QString> addresses(const Session& session) {
    QSet<QString> wanted{session.currentProfile().avatarUrl.value_or(QString())};
    const auto& chats = session.get<Inbox>().chats.value();
    for (qsizetype row = 0; row < std::min(chats.size(), chatCount); ++row) {
        wanted.insert(chats[row].avatarUrl.value_or(QString()));
        for (const auto& tile : session.get<GroupAvatars>().tiles(chats[row]))
            wanted.insert(tile.url);
    }
    return wanted;
}

} // namespace

Task<std::monostate> preloadInboxPictures(Session session) {
    const int pixels = qRound(side * qGuiApp->devicePixelRatio());
    std::vector<Task<std::monostate>> readings;
    for (const auto& address : addresses(session))
        if (const auto url = secureURL(address))
            readings.push_back(PictureCache::shared().recall(*url, {{pixels, pixels}, pixels / 2}));
    co_await all(std::move(readings));
    co_return {};
}
