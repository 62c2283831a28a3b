#include "ServerAddresses.h"

#include <QRegularExpression>
#include <QUrl>

ServerAddresses::ServerAddresses(const std::vector<PeopleCallICEServer>& servers) {
    static const QRegularExpression form(
        QStringLiteral(R"(^(stun|turns?):([\w.-]+|\[[0-9a-f:.]+\])(:\d{1,5})?(\?transport=(?:udp|tcp))?$)"),
        QRegularExpression::CaseInsensitiveOption);
    const auto encoded = [](const std::optional<QString>& text) {
        return QUrl::toPercentEncoding(text.value_or(QString()));
    };
    for (const auto& server : servers)
        for (const auto& url : server.urls) {
            const auto parts = form.match(url);
            if (!parts.hasMatch())
                continue;
            const auto kind = parts.captured(1).toLower().toLatin1();
            const auto port = parts.captured(3).isEmpty() ? QByteArray(kind == "turns" ? ":5349" : ":3478")
                                                          : parts.captured(3).toLatin1();
            const auto place = parts.captured(2).toLatin1() + port;
            if (kind != "stun")
                relays.push_back(kind + "://" + encoded(server.username) + ":" + encoded(server.credential) +
                                 "@" + place + parts.captured(4).toLower().toLatin1());
            else if (finder.isEmpty())
                finder = "stun://" + place;
        }
}
