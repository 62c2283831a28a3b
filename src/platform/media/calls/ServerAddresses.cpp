#include "ServerAddresses.h"

#include <QRegularExpression>
#include <QUrl>

ServerAddresses::ServerAddresses(const std::vector<PeopleCallICEServer>& servers) {
    // Skip relays with TLS ("turns"), because GStreamer doesn't support them and trying would take time.
    static const QRegularExpression form(
        QStringLiteral(R"(^(stun|turn):([\w.-]+|\[[0-9a-f:.]+\])(:\d{1,5})?(\?transport=(?:udp|tcp))?$)"),
        QRegularExpression::CaseInsensitiveOption);
    const auto encoded = [](const std::optional<QString>& text) {
        return QUrl::toPercentEncoding(text.value_or(QString()));
    };
    for (const auto& server : servers)
        for (const auto& url : server.urls) {
            const auto parts = form.match(url);
            if (!parts.hasMatch())
                continue;
            const auto port = parts.captured(3).isEmpty() ? QStringLiteral(":3478") : parts.captured(3);
            const auto place = (parts.captured(2) + port).toLatin1();
            if (parts.captured(1).compare(u"stun", Qt::CaseInsensitive) != 0)
                relays.push_back("turn://" + encoded(server.username) + ":" + encoded(server.credential) +
                                 "@" + place + parts.captured(4).toLower().toLatin1());
            else if (finder.isEmpty())
                finder = "stun://" + place;
        }
}
