#include "MessageElements.h"

#include "ChatDecision.h"
#include "ForwardedHistory.h"
#include "MessageDocuments.h"
#include "MessageFeature.h"
#include "SignedInUser.h"

namespace {

using Part = ChatMessage::Part;

Part file(const QString& type) {
    return {.type = type, .url = "https://example.com/" + type, .filename = type};
}

const Part text{.type = "text", .text = "Hello"};
const Part artifact{.type = "artifact", .artifactId = QUuid::createUuid(), .title = "Plan"};
const Part expired{.type = "expired_attachment"};

ChatMessage message(std::vector<Part> parts) {
    return {.author = {.role = "user"}, .content = {.contentType = "text", .parts = std::move(parts)}};
}

class MessageElementsTest : public testing::Test {
protected:
    /// Returns the kinds of the elements, or the names of files.
    QString elements(const ChatMessage& message) {
        MessageDocuments documents;
        QStringList kinds;
        for (const auto& element : messageElements({message, *conversation}, documents)) {
            const auto fields = element.toMap();
            const auto kind = fields["kind"].toString();
            kinds += kind == "photo" || !fields.contains("name") ? kind : fields["name"].toString();
        }
        return kinds.join(' ');
    }

    SignedInUser nora;
    const std::shared_ptr<Conversation> conversation =
        makeSharedDeletedLater<Conversation>(Chat(), nora.session());
};

} // namespace

TEST_F(MessageElementsTest, ShowsEverythingOnce) {
    const std::pair<std::vector<Part>, const char*> cases[] = {
        {{text}, "text"},
        {{file("image")}, "photo"},
        {{text, file("image"), file("video")}, "text photo video"},
        {{file("image"), file("image_content"), file("video"), file("image"), expired},
         "photos video photo note"},
        // Without a text, the first file comes first, and artifacts follow.
        {{artifact, file("video"), file("voice")}, "video artifact voice"},
        {{artifact, artifact}, "artifact artifact"},
        {{expired}, "note"},
        {{}, "missing"},
        {{{.type = "text", .text = QString(100'000, '\t')}}, "missing"},
    };
    for (const auto& [parts, expected] : cases)
        EXPECT_EQ(elements(message(parts)), expected);

    auto decision = message({file("video")});
    decision.content.decision = ChatDecision{.question = "Shall I?"};
    EXPECT_EQ(elements(decision), "decision video");

    auto invitation = message({text, file("video")});
    invitation.metadata =
        ChatMessage::Metadata{.groupInvitation = MessageMetadata::InvitationLink{QUuid::createUuid()}};
    EXPECT_EQ(elements(invitation), "text video") << "Groups only show the text.";
    conversation->chat = Chat{.type = "direct"};
    EXPECT_EQ(elements(invitation), "invitation video");
    invitation.content.parts = {{.type = "text", .text = "https://example.com/join"}};
    EXPECT_EQ(elements(invitation), "invitation") << "A card for the link would be redundant.";

    auto deleted = message({text, file("video")});
    deleted.deletedAt = "2026-01-01T00:00:00Z";
    EXPECT_FALSE(elements(deleted).contains("video"));
}

TEST_F(MessageElementsTest, ShowsLongCodeInItsBox) {
    const QString code = QString("return 1;\n").repeated(25'000);
    MessageDocuments documents;
    const auto elements = messageElements(
        {message({{.type = "text", .text = "```\n" + code + "```"}}), *conversation}, documents);
    const auto parts = elements.front().toMap()["parts"].toList();
    EXPECT_EQ(parts.front().toMap()["kind"], "code");
}

TEST_F(MessageElementsTest, ScreenReadersAnnounceForwardedMessages) {
    auto forwarded = message({});
    forwarded.content.contentType = "chat_history";
    MessageMetadata metadata;
    metadata.chatHistory = ForwardedHistory();
    forwarded.metadata = metadata;
    EXPECT_EQ(spokenRow({forwarded, *conversation}, "Elis", QString()), "Elis: Chat history");
}
