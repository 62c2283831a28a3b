#include "NetworkClient.h"
#include "Awaiting.h"
#include "CapturedLog.h"
#include "NetworkError.h"
#include "TestService.h"

#include <QFile>
#include <QTemporaryDir>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::EndsWith;
using testing::StartsWith;

namespace {

class Client : public testing::Test {
protected:
    void answer(HTTPMethod method, const QString& path, const service::Response& response) {
        service.server.route(
            rawValue(method), "/api/v1" + path.toUtf8(),
            [response](const service::Request&, service::Reply reply) { reply.send(response); });
    }
    /// The message shown to the person, and the type of the error.
    std::pair<QString, QString> failureOf(const Endpoint& endpoint) {
        try {
            await(client.request<Acknowledgement>(endpoint));
        } catch (const std::exception& failure) {
            return {describe(failure), nameOf(failure)};
        }
        return {};
    }

    TestService service;
    NetworkClient client;
};

} // namespace

TEST_F(Client, DistinguishesErrorResponses) {
    using enum HTTPMethod;
    const QByteArray detail = R"({"detail":"That name is taken."})";
    const QByteArray refusal = R"({"error":{"type":"limit","message":"Five agents are the most."}})";
    const QByteArray lost = R"({"error":{"type":"worker_disconnected","details":)"
                            R"({"request_id":"r","message_id":"m","retryable":true}}})";
    const QString unavailable = "This is no longer available to your account.";
    const auto http = [](int status) { return QString("Request failed (HTTP %1). Try again.").arg(status); };
    const struct {
        HTTPMethod method;
        const char* path;
        int status;
        QByteArray body;
        QString shown;
        QString type;
    } cases[] = {
        {get, "/things", 400, detail, "That name is taken.", "NetworkError"},
        {get, "/things", 500, "<html>", http(500), "NetworkError"},
        {get, "/things", 503, detail, http(503), "NetworkError"},
        {get, "/things", 404, detail, unavailable, "NetworkError"},
        {post, "/me/assistants", 409, refusal, "Five agents are the most.", "APIRefusal"},
        {post, "/me/assistants", 409, "", http(409), "APIRefusal"},
        {post, "/me/assistants", 500, detail, http(500), "NetworkError"},
        {post, "/me/assistants", 401, refusal, "Your session expired. Sign in again.", "NetworkError"},
        {get, "/users/me/agents/a/phone", 402, refusal, "Five agents are the most.", "APIRefusal"},
        {put, "/users/me/agents/a/mail", 409, refusal, "Five agents are the most.", "APIRefusal"},
        {post, "/users/me/agents/a/mail", 409, detail, "That name is taken.", "NetworkError"},
        {post, "/vyn/conversations/c/chat", 503, lost, "The message didn’t reach the agent. Try again.",
         "VynDeliveryFailure"},
        {post, "/vyn/conversations/c/chat", 503, refusal, http(503), "NetworkError"},
        {put, "/vault-items/v", 400, detail, http(400), "NetworkError"},
    };
    for (const auto& [method, path, status, body, shown, type] : cases) {
        answer(method, path, {.status = status, .body = body});
        EXPECT_EQ(failureOf({.path = path, .method = method}), std::pair(shown, type))
            << path << ' ' << status;
    }
}

TEST_F(Client, LogsARequestWithoutItsIds) {
    const CapturedLog log("API", {"secret"});
    const QString path = "/conversations/8f14e45f-ceea-467f-a8f9-3c5b3f7d2a10/things";
    answer(HTTPMethod::get, path, {.body = R"({"detail":1})"});
    EXPECT_THROW(await(client.request<QString>({.path = path}, "secret")), JsonFailure);
    std::vector<std::string> lines;
    for (const auto& line : log.lines())
        lines.push_back(line.toStdString());
    EXPECT_THAT(lines, ElementsAre(StartsWith("Starting conversations/{id}/things attempt "),
                                   StartsWith("HTTP 200 for "), EndsWith(" with JsonFailure code 4864")));

    for (const auto* const route : {"/users/public/", "/contacts/links/", "/auth/qr/status/"})
        EXPECT_FALSE(NetworkClient::logRoute(QString(route) + "secret").contains("secret")) << route;
}

TEST_F(Client, KeepsThePreviousFileUntilADownloadIsComplete) {
    const QTemporaryDir folder;
    const auto file = folder.filePath("picture");
    const auto content = [&] {
        QFile stored(file);
        return stored.open(QFile::ReadOnly) ? stored.readAll() : QByteArray("nothing");
    };
    const Endpoint picture{.path = "/picture", .downloadTo = file};
    answer(HTTPMethod::get, picture.path, {.body = "old"});
    await(client.request<Acknowledgement>(picture));
    for (const int status : {206, 500}) {
        answer(HTTPMethod::get, picture.path, {.status = status, .body = "new"});
        EXPECT_THROW(await(client.request<Acknowledgement>(picture)), NetworkError) << status;
        EXPECT_EQ(content(), "old") << status;
    }
}
