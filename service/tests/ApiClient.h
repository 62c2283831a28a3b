#pragma once

#include "Awaiting.h"
#include "Service.h"

#include <QJsonDocument>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTest>
#include <QWebSocket>
#include <deque>
#include <gmock/gmock.h>

inline void PrintTo(const QJsonValue& value, std::ostream* stream) {
    *stream << QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact).constData();
}

/// Sends requests like a simple client, and waits for the responses.
class ApiClient {
public:
    struct Answer {
        int status = 0;
        QByteArray body;
        QByteArray location;

        QJsonValue operator[](const QString& key) const {
            return QJsonDocument::fromJson(body).object()[key];
        }
        QJsonArray list() const { return QJsonDocument::fromJson(body).array(); }
    };

    explicit ApiClient(Service& service, const QString& name = {})
        : service(service) {
        auto tls = QSslConfiguration::defaultConfiguration();
        tls.addCaCertificates(service.server.authority());
        configuration = tls;
        if (!name.isEmpty())
            token = service.signIn(name).accessToken;
    }

    Answer get(const QString& path) { return send("GET", path); }
    Answer post(const QString& path, const QJsonObject& body = {}) { return send("POST", path, body); }
    Answer patch(const QString& path, const QJsonObject& body) { return send("PATCH", path, body); }
    Answer remove(const QString& path) { return send("DELETE", path); }

    Answer send(const QByteArray& method, const QString& path, const QJsonObject& body = {}) {
        const auto text = body.isEmpty() ? QByteArray() : QJsonDocument(body).toJson();
        return send(method, "/api/v1" + path, text, "application/json");
    }
    /// Uploads a file as a form.
    Answer upload(const QString& path, const QByteArray& name, const QByteArray& type,
                  const QByteArray& bytes, const std::map<QByteArray, QByteArray>& headers = {}) {
        return send("POST", "/api/v1" + path,
                    "--edge\r\nContent-Disposition: form-data; name=\"file\"; filename=\"" + name +
                        "\"\r\nContent-Type: " + type + "\r\n\r\n" + bytes + "\r\n--edge--\r\n",
                    "multipart/form-data; boundary=edge", headers);
    }
    Answer send(const QByteArray& method, const QString& path, const QByteArray& body, const QByteArray& type,
                const std::map<QByteArray, QByteArray>& headers = {}) {
        QNetworkRequest request("https://" + service.server.host() + path);
        request.setSslConfiguration(configuration);
        request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
        request.setRawHeader("Content-Type", type);
        for (const auto& [name, value] : headers)
            request.setRawHeader(name, value);
        if (!token.isEmpty())
            request.setRawHeader("Authorization", "Bearer " + token.toUtf8());
        const std::unique_ptr<QNetworkReply> reply(network.sendCustomRequest(request, method, body));
        EXPECT_TRUE(waitUntil([&] { return reply->isFinished(); }));
        return {reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(), reply->readAll(),
                reply->rawHeader("Location")};
    }

    QString token;

private:
    Service& service;
    QSslConfiguration configuration;
    QNetworkAccessManager network;
};

/// A client of the realtime channel.
class ChannelClient {
public:
    ChannelClient(Service& service, const QString& token, const QString& path = "/ws") {
        QObject::connect(&socket, &QWebSocket::textMessageReceived, [this](const QString& text) {
            frames.push_back(QJsonDocument::fromJson(text.toUtf8()).object());
        });
        auto tls = QSslConfiguration::defaultConfiguration();
        tls.addCaCertificates(service.server.authority());
        socket.setSslConfiguration(tls);
        socket.open(QUrl("wss://" + service.server.host() + path));
        EXPECT_TRUE(waitUntil([&] { return socket.isValid(); }));
        if (!token.isEmpty())
            send("auth", {{"token", token}, {"identity_scope", "actor"}});
    }
    /// Opens the channel and waits for the sign-in.
    ChannelClient(Service& service, const ApiClient& client)
        : ChannelClient(service, client.token) {
        EXPECT_FALSE(receive("connected").isUndefined());
    }

    /// Returns the request's id.
    QString send(const QString& type, const QJsonObject& payload, const QJsonObject& more = {}) {
        const auto request = service::newId().toUpper();
        const bool isEvent = type.startsWith("typing.") || type == "call.signal";
        QJsonObject frame{{"v", 1},
                          {"id", service::newId().toUpper()},
                          {"type", type},
                          {"kind", isEvent ? "event" : "request"},
                          {"ts", "2025-01-31T09:30:00Z"},
                          {"request_id", request},
                          {"payload", payload}};
        for (auto entry = more.begin(); entry != more.end(); ++entry)
            frame[entry.key()] = entry.value();
        socket.sendTextMessage(QString::fromUtf8(QJsonDocument(frame).toJson()));
        return request;
    }
    /// Returns the next frame of this type, and drops those before it. Undefined if none arrives in time.
    QJsonValue receive(const QString& type, std::chrono::milliseconds timeout = std::chrono::seconds(5)) {
        QJsonValue found(QJsonValue::Undefined);
        std::ignore = QTest::qWaitFor(
            [&] {
                while (found.isUndefined() && !frames.empty()) {
                    if (frames.front()["type"] == type)
                        found = frames.front();
                    frames.pop_front();
                }
                return !found.isUndefined();
            },
            int(timeout.count()));
        return found;
    }

    int closeCode() const { return socket.closeCode(); }

    QWebSocket socket;
    std::deque<QJsonObject> frames;
};
