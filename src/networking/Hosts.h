#pragma once

#include <QString>

class QUrl;

/// The addresses of the service, each `host` or `host:port`. They are read from the environment at start
/// (VYN_API_HOST, VYN_WEB_HOST, VYN_CONTENT_HOST, VYN_MAP_TILES, VYN_MAP_CREDIT) and are by default those
/// that the program was built for.
struct Hosts {
    QString api;
    QString web;
    QString content;
    /// Where the tiles of maps come from, such as "https://maps.example/{z}/{x}/{y}.png"; empty for the host
    /// of content.
    QString mapTiles = {};
    /// What that host asks to be told on each map.
    QString mapCredit = {};

    static Hosts& current();

    /// The web pages of the service are the same ones with "www." before their host and without.
    bool isWeb(const QUrl& url) const;
};

QString withoutWww(const QString& host);
