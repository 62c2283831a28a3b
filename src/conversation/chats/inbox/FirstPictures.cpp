#include "FirstPictures.h"

#include "Answer.h"
#include "GroupAvatars.h"
#include "Inbox.h"
#include "PictureCache.h"
#include "ServiceText.h"

#include <QGuiApplication>

namespace {

/// More than a window shows of them.
constexpr qsizetype chatCount = 16;
/// Of a chat's picture in its row. Others of the same shape begin with it.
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

Task<std::monostate> readFirstPictures(Session session) {
    const int pixels = qRound(side * qGuiApp->devicePixelRatio());
    std::vector<Task<std::monostate>> readings;
    for (const auto& address : addresses(session))
        if (const auto url = secureURL(address))
            readings.push_back(PictureCache::shared().recall(*url, {{pixels, pixels}, pixels / 2}));
    co_await all(std::move(readings));
    co_return {};
}
