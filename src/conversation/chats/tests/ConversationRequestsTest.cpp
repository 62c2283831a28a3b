#include "ConversationRequests.h"

#include "Chat.h"
#include "Json.h"
#include "MessageToSend.h"
#include "MultipartUpload.h"
#include "NetworkError.h"
#include "SharedPart.h"

#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

const Chat group{.conversationId = "c1", .type = "group"};
const Chat direct{.conversationId = "c1", .type = "direct"};
const Chat agent{.conversationId = "c1", .type = "direct", .assistantId = "as1"};
const QUuid someId("{6F1C2A30-1B2C-4D3E-8F40-5A6B7C8D9E0F}");

QJsonValue bodyOf(const APIRequest& request) {
    return parseJson(request.body.value());
}

QJsonValue sent(const Chat& chat, const MessageToSend& message) {
    return bodyOf(ConversationRequests::send(chat, message));
}

QJsonValue sentContent(const MessageToSend& message) {
    return sent(direct, message)["content"];
}

QJsonValue json(const char* text) {
    return parseJson(text);
}

class UploadTest : public testing::Test {
protected:
    QString makeFile(const QString& name, qint64 size) {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly) && file.resize(size));
        return file.fileName();
    }
    QString refusal(const QString& file, bool asFile = false) {
        try {
            ConversationRequests::validateUpload(file, asFile);
            return {};
        } catch (const NetworkError& error) {
            return error.description();
        }
    }

    QTemporaryDir folder;
};

} // namespace

TEST(ConversationRequestsTest, Pages) {
    EXPECT_EQ(ConversationRequests::inbox().queryParameters,
              (Parameters{{"folder", "inbox"}, {"limit", "50"}}));
    EXPECT_EQ(ConversationRequests::inbox("next").queryParameters->at("cursor"), "next");
    const auto history = ConversationRequests::history("c1", "17", 100);
    EXPECT_EQ(history.path, "/conversations/c1/messages");
    EXPECT_EQ(history.queryParameters, (Parameters{{"limit", "100"}, {"before_seq", "17"}}));
    EXPECT_EQ(history.headers, (Parameters{{"Content-Type", "application/json"}, {"platform", "macos"}}));
    EXPECT_EQ(history.body, std::nullopt);
}

TEST(ConversationRequestsTest, Groups) {
    EXPECT_EQ(bodyOf(ConversationRequests::group({}, " \n", "ABC")),
              json(R"({"type": "group", "request_id": "ABC", "member_ids": []})"));
    EXPECT_EQ(bodyOf(ConversationRequests::group({"b", "a"}, " Friends ", "ABC")),
              json(R"({"type": "group", "request_id": "ABC", "member_ids": ["b", "a"], "name": "Friends",
                       "name_is_custom": true})"));
}

TEST(ConversationRequestsTest, IdsCannotChangeTheRoute) {
    const auto path = [](const QString& id) {
        return ConversationRequests::history(id, std::nullopt, 1)
            .urlRequest(std::nullopt)
            .url.path(QUrl::FullyEncoded);
    };
    EXPECT_EQ(path("9f-A_1.b"), "/api/v1/conversations/9f-A_1.b/messages");
    EXPECT_EQ(path("a/../b?c#d"), "/api/v1/conversations/a%2F..%2Fb%3Fc%23d/messages");
    EXPECT_EQ(path("100%2F"), "/api/v1/conversations/100%252F/messages");
    for (const auto* id : {"", ".", ".."})
        EXPECT_THROW(path(id), NetworkError) << id;
}

TEST(SendTest, Texts) {
    EXPECT_EQ(
        sent(direct, {.requestId = "ABC", .text = "Hi", .mentions = {"u1"}}),
        json(
            R"({"request_id": "ABC", "content": {"content_type": "text", "parts": [{"type": "text", "text": "Hi"}]}})"));
    EXPECT_EQ(sent(direct, {.requestId = "ABC"}),
              json(R"({"request_id": "ABC", "content": {"content_type": "text", "parts": []}})"));

    const auto reply =
        sent(group, {.text = "Hi", .parentId = "m0", .mentions = {"b", "a", "b"}, .quotedPost = someId});
    EXPECT_EQ(reply["parent_id"], "m0");
    EXPECT_EQ(reply["mentions"], json(R"([{"user_id": "a"}, {"user_id": "b"}])"));
    EXPECT_EQ(reply["quote"], json(R"({"kind": "post", "id": "6f1c2a30-1b2c-4d3e-8f40-5a6b7c8d9e0f"})"));

    const MessageLink link{.url = "https://example.com/a"};
    EXPECT_EQ(sentContent({.text = "See https://example.com/a.", .linkPreview = link})["link_preview"],
              json(R"({"url": "https://example.com/a", "dismissed": false})"));
    EXPECT_TRUE(sentContent({.text = "See https://example.com/b.", .linkPreview = link})["link_preview"]
                    .isUndefined());
}

TEST(SendTest, FilesAndStickers) {
    const UploadedFile photo{
        .mediaId = "p", .url = "https://a.example/p", .mimeType = "image/png", .width = 4};
    const UploadedFile voice{
        .mediaId = "v", .url = "https://a.example/v", .mimeType = "audio/mp4", .duration = 2.5};
    const auto photoPart =
        QJsonObject{{"type", "image"}, {"media_id", "p"}, {"url", "https://a.example/p"}, {"width", 4}};
    const auto inlinePart = QJsonObject{{"type", "image"}, {"media_id", "q"}};

    const auto withPhoto = sentContent({.text = "Hi", .file = photo, .inlineParts = {inlinePart}});
    EXPECT_EQ(withPhoto["content_type"], "text");
    EXPECT_EQ(withPhoto["parts"],
              QJsonValue(QJsonArray{QJsonObject{{"type", "text"}, {"text", "Hi"}}, inlinePart, photoPart}));
    EXPECT_EQ(sentContent({.file = voice})["content_type"], "voice");

    const auto plain = sentContent({.file = photo, .asFile = true});
    EXPECT_EQ(plain["content_type"], "file");
    EXPECT_EQ(plain["parts"][0],
              json(R"({"type": "file", "media_id": "p", "url": "https://a.example/p", "filename": "File",
                                          "mime_type": "image/png"})"));

    EXPECT_EQ(sentContent({.text = "Hi", .inlineParts = {inlinePart}, .stickerId = someId})["parts"],
              json(R"([{"type": "image", "sticker_id": "6F1C2A30-1B2C-4D3E-8F40-5A6B7C8D9E0F"}])"));
}

TEST(SendTest, TextsForAgentsUseAnotherRoute) {
    const UploadedFile photo{.mimeType = "image/png"}, voice{.mimeType = "audio/mp4"};
    const auto text = ConversationRequests::send(agent, {.text = "Hi", .file = photo});
    EXPECT_EQ(text.path, "/vyn/conversations/c1/chat");
    EXPECT_TRUE(text.asksAgent);
    EXPECT_EQ(bodyOf(text)["assistant_id"], "as1");
    EXPECT_EQ(bodyOf(text)["mode"], "personal");

    const auto inGroup = Chat{.conversationId = "c1", .type = "group", .assistantId = "as1"};
    const auto copied = MessageToSend{.text = "Hi", .parentId = "m0", .copy = std::vector<SharedPart>()};
    for (const auto& other :
         {ConversationRequests::send(agent, {.file = voice}),
          ConversationRequests::send(inGroup, {.text = "Hi"}), ConversationRequests::send(agent, copied)}) {
        EXPECT_EQ(other.path, "/conversations/c1/messages");
        EXPECT_FALSE(other.asksAgent);
        EXPECT_TRUE(bodyOf(other)["mode"].isUndefined());
    }
    EXPECT_EQ(sent(agent, copied), json(R"({"request_id": "", "metadata": {"forwarded": true}, "content":
        {"content_type": "text", "parts": [{"type": "text", "text": "Hi"}]}})"));
}

TEST_F(UploadTest, Sizes) {
    constexpr qint64 megabyte = 1 << 20;
    EXPECT_EQ(refusal(makeFile("a.PNG", 10 * megabyte)), "");
    const auto large = makeFile("b.png", 10 * megabyte + 1);
    EXPECT_EQ(refusal(large), "Choose a image under 10 MB.");
    EXPECT_EQ(refusal(large, true), "");
    EXPECT_EQ(refusal(makeFile("c.mov", 100 * megabyte + 1)), "Choose a video under 100 MB.");
    EXPECT_EQ(refusal(makeFile("d.m4a", 25 * megabyte + 1)), "Choose a audio under 25 MB.");
    EXPECT_EQ(refusal(makeFile("e", 256 * megabyte + 1)), "Choose a file under 256 MB.");
    EXPECT_EQ(refusal(folder.path()), "Choose a file.");
    EXPECT_THROW(ConversationRequests::validateUpload(folder.filePath("missing.png"), false), std::exception);
}

TEST_F(UploadTest, Bodies) {
    const auto file = makeFile("a\"b.png", 3);
    const auto request = ConversationRequests::upload(file, "c/1");
    EXPECT_EQ(request.path, "/media/image");
    EXPECT_EQ(request.queryParameters, (Parameters{{"conversation_id", "c/1"}}));

    const auto type = request.headers->at("Content-Type");
    ASSERT_TRUE(type.startsWith("multipart/form-data; boundary="));
    const auto boundary = type.section('=', 1).toUtf8();
    // The file may be deleted while it is being uploaded.
    QFile::remove(file);
    QFile content(request.uploadFile->file());
    ASSERT_TRUE(content.open(QIODevice::ReadOnly));
    EXPECT_EQ(request.uploadFile->header + content.readAll() + request.uploadFile->footer,
              "--" + boundary +
                  "\r\nContent-Disposition: form-data; name=\"file\"; filename=\"a_b.png\"\r\n"
                  "Content-Type: image/png\r\n\r\n" +
                  QByteArray(3, '\0') + "\r\n--" + boundary + "--\r\n");

    const auto other = makeFile("other", 3);
    EXPECT_EQ(ConversationRequests::upload(other, "c", "text/plain").path, "/media/file");
    EXPECT_THROW(ConversationRequests::upload(other, "c", "text/plain\r\nX: y"), NetworkError);

    auto bare = APIRequest("/users/me/avatar", HTTPMethod::post);
    bare.headers.reset();
    const auto small = bare.multipart("a.png", "image/png", "data");
    EXPECT_EQ(small.headers, std::nullopt);
    EXPECT_TRUE(small.body->contains("\r\n\r\ndata\r\n--"));
}
