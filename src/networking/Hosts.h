#pragma once

#include <QString>

class QUrl;

/// The addresses of the service, each as `host` or `host:port`. The environment variables VYN_API_HOST,
/// VYN_WEB_HOST, VYN_CONTENT_HOST, VYN_MAP_TILES and VYN_MAP_CREDIT override those that the program was built
/// with.
struct Hosts {
    QString api;
    QString web;
    QString content;
    /// The URL of map tiles, such as "https://maps.example/{z}/{x}/{y}.png". If empty, `content` provides
    /// them.
    QString mapTiles = {};
    /// The attribution that the provider of the maps requires.
    QString mapCredit = {};

    static Hosts& current();

    /// Whether the URL is on the service's web host, with or without "www.".
    bool isWeb(const QUrl& url) const;
};

QString withoutWww(const QString& host);
