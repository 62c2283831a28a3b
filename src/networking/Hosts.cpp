#include "Hosts.h"

#include <QUrl>

Hosts& Hosts::current() {
    const auto setting = [](const char* name, const char* built = "") {
        return qEnvironmentVariable(name, QString::fromLatin1(built));
    };
    static Hosts hosts{.api = setting("VYN_API_HOST", VYN_API_HOST),
                       .web = setting("VYN_WEB_HOST", VYN_WEB_HOST),
                       .content = setting("VYN_CONTENT_HOST", VYN_CONTENT_HOST),
                       .mapTiles = setting("VYN_MAP_TILES"),
                       .mapCredit = setting("VYN_MAP_CREDIT")};
    return hosts;
}

bool Hosts::isWeb(const QUrl& url) const {
    return withoutWww(url.authority().toLower()) == withoutWww(web.toLower());
}

QString withoutWww(const QString& host) {
    return host.startsWith(u"www.") ? host.sliced(4) : host;
}
