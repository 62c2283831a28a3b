#include "Hosts.h"

#include <QUrl>

Hosts& Hosts::current() {
    const auto setting = [](const char* name, const QString& local) {
        return qEnvironmentVariable(name, local);
    };
    static Hosts hosts{.api = setting("VYN_API_HOST", "127.0.0.1:8443"),
                       .web = setting("VYN_WEB_HOST", "127.0.0.1:8443"),
                       .content = setting("VYN_CONTENT_HOST", "127.0.0.1:8443"),
                       .mapTiles = setting("VYN_MAP_TILES", {}),
                       .mapCredit = setting("VYN_MAP_CREDIT", {})};
    return hosts;
}

bool Hosts::isWeb(const QUrl& url) const {
    return withoutWww(url.authority().toLower()) == withoutWww(web.toLower());
}

QString withoutWww(const QString& host) {
    return host.startsWith(u"www.") ? host.sliced(4) : host;
}
