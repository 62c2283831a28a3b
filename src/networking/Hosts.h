#pragma once

#include <QString>

/// The addresses of the service, each `host` or `host:port`. They are read from the environment at start
/// (VYN_API_HOST, VYN_WEB_HOST, VYN_CONTENT_HOST) and are those of the local service by default.
struct Hosts {
    QString api;
    QString web;
    QString content;

    static Hosts& current();
};
